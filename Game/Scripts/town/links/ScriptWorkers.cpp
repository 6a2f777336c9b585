// How scripted play sees who works: expect worker 2021 = "MaiTun", expect faces MaiTun = 1
#include "town/links/TaskClickTips.h"
#include "town/grid/CellObject.h"
#include "figures/SkeletonAnimation.h"
#include "script/Script.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/links/SceneUnitLinkWorkSkAnim.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

using Modules = ModuleControl;

/// Who is seen at work at the first building of that kind; none while it rests
static const ScriptEye worker("worker", [](const string& buildingId) -> Value {
    for (auto& house : Modules::SceneBuildModule->GetCellObjects(buildingId))
        for (auto& link : Modules::SceneBuildLinkModule->GetCellObjectLinkWorkUnits(house))
            for (auto& work : link->workAnimations)
                if (work->IsActiveAndEnabled() && work->skAnimation->skeleton && work->skAnimation->skeleton->color.a > 0.5f)
                    return work->unitId;
    return {};
});

/// How often a friend is seen on the island
static const ScriptEye faces("faces", [](const string& unitId) -> Value {
    return Modules::UnitModule->GetSceneUnits(unitId)
        .Where([](auto& unit) {
        return unit->IsActiveAndEnabled() && unit->animCtl->skAnim && unit->animCtl->skAnim->skeleton->color.a > 0.5f;
    }).Count();
});

/// expect arrow 2010 = 2: over which of those buildings the arrow of a task stands
static const ScriptEye arrowOver("arrow", [](const string& buildingId) -> Value {
    const auto tips = FindInScene<SceneBuildClickTips>();
    if (tips)
        for (auto& [task, tip] : tips->_buildingClickTips) {
            if (!tip || !tip->entity->IsActiveInScene()) continue;
            const auto all = ModuleControl::SceneBuildModule->GetCellObjects(buildingId);
            for (int i = 0; i < all.Count(); ++i)
                if (glm::distance(all[i]->entity->Position(), tip->entity->Position()) < 4) return i + 1;
        }
    return {};
});
