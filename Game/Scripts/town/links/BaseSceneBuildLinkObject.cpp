/*
 * Ties a thing to its building: Init stores the owner and then calls OnInit, so a subclass can use
 * ownerCellObject there, and later events lead to OnUpdateState. Listening starts in OnEnable,
 * which may come before Init, so an update must cope with a null owner.
 */
#include "town/links/BaseSceneBuildLinkObject.h"
#include "player/PlayerModule.h"
#include "town/build/BuildEvents.h"
#include "town/grid/CellObject.h"
#include "units/PlayModule.h"
#include "views/LevelSceneView.h"

DESCRIBE(BaseSceneBuildLinkObject, BaseObject);
DESCRIBE(WorkUnits, BaseSceneBuildLinkObject);

void BaseSceneBuildLinkObject::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::CompleteBuilding, {this, &BaseSceneBuildLinkObject::CompleteBuilding});
    Listen(BuildingNow::Events(), InputControlEventName::OnCellViewChangedByCheckId,
        {this, &BaseSceneBuildLinkObject::CellViewChanged});
}
void BaseSceneBuildLinkObject::ListenToScene(const Action<>& update) {
    Listen(PlayModule->PlayEventCenter, PlayEventName::PlayCGModeChanged, update);
    // Without a level view the other two events are still heard.
    if (auto view = LevelSceneView::Instance()) Listen(view->OnBuildingModeStateChanged, update);
    Listen(BuildingNow::Events(), InputControlEventName::PickUpBuildingChanged, update);
}
void BaseSceneBuildLinkObject::OnDestroy() {
    BaseObject::OnDestroy();
    ownerCellObject = nullptr;    // it holds what belongs to it
}
void BaseSceneBuildLinkObject::Init(Ref<CellObject> owner) {
    ownerCellObject = std::move(owner);
    OnInit();
}
void BaseSceneBuildLinkObject::CompleteBuilding(string uid) {
    if (ownerCellObject && ownerCellObject->GetUId() == uid) OnUpdateState();
}
void BaseSceneBuildLinkObject::CellViewChanged(string buildingObjectId) {
    // The id is not compared with the owner's, so a view change at one building updates the links
    // of others too.
    if (buildingObjectId != BuildingObjectId::Farm) OnUpdateState();
}
