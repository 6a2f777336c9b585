// The sites that stand on a house while it is built and on a ruin while it is cleared.
#include "flow/BehaviorActionModule.h"
#include "modules/ModuleControl.h"
#include "player/PlayerModule.h"
#include "town/build/FootprintLooks.h"
#include "town/build/ObstacleConstructionSite.h"
#include "views/VokAssetModule.h"

/// Loads a site and puts it on the object; it begins in the next frame.
template <class Site> static void Attach(const Ref<CellObject>& object, Ref<Site>& site, bool& isLoading, const char* name) {
    if (site || isLoading) return;
    isLoading = true;
    ModuleControl::AssetModule->InstantiateAssetAsync<Site>(
        Format("Prefabs/Scene/{0}/{0}", name), {object, [&site, &isLoading, object = object.pointer, name](Ref<Site> made) {
        isLoading = false;
        site = made;
        if (!site) return LogError("加载 {0} 失败", name);
        const Ref<Entity> place = site->entity;
        place->SetParent(object->entity, false);
        place->localPosition = place->localRotation = Vector3(0);
        place->localScale = Vector3(1);
        place->SetActive(false);
        ::BehaviorActionModule::Instance()->NextFrame({Weak(site), [object, site = site.pointer] {
            site->entity->SetActive(true);
            for (auto& picture : site->template FindComponents<FootprintPicture>(true)) picture->Fit();
            site->Init(object);
        }});
    }});
}

void CellObject::SetToBuildingConstructionSite() {
    CheckGroup();
    if (!PlayerModule->IsBuildingTimeEnd(GetUId())) SetIsShowGroup(false);    // nobody sees it finished before it is
    Attach(Ref(this), buildingConstructionSite, isLoadingBuildingConstructionSite, "BuildingConstructionSite");
}
void CellObject::SetToBuildingConstructionPlane() {
    Attach(Ref(this), buildingConstructionPlane, isLoadingBuildingConstructionPlane, "BuildingConstructionPlane");
}
void CellObject::SetToObstacleConstructionSite() {
    Attach(Ref(this), obstacleConstructionSite, isLoadingObstacleConstructionSite, "ObstacleConstructionSite");
}
