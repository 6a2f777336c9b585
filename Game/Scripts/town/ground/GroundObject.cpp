#include "town/ground/GroundObject.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundChunkManager.h"
#include "town/ground/GroundObjectMap.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(GroundObject, BaseObject, point, showGroundId, picture);

void GroundObject::OnStart() {
    BaseObject::OnStart();
    entity->localPosition = SceneBuildModule->GetCellLayout(BuildingType::GroundObject)->GetPositionLocal(float(point.x) + 0.5f, float(point.y) + 0.5f);
    GroundChunkManager::Instance()->NotifyGroundObjectUpdate(this);
}
bool GroundObject::HasLinkPoint(Point2D cell) const {
    const auto ground = SceneBuildModule->GroundMap();
    return ground && ground->GetShowGroundId(cell) == showGroundId;
}
void GroundObject::UpdateShow() { picture->SetActive(HasLinkPoint(point)); }
