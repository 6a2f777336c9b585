/*
 * Dresses the figures below an entity as the given units, pairing them by index, and starts them
 * in one motion.
 */
#include "races/FriendsOnStage.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/SkeletonGraphic.h"

void FriendsOnStage::Show(const Ref<Entity>& stage, const List<string>& unitIds, const string& motion) {
    const auto figures = stage->FindComponents<SkeletonGraphic>(true);
    // Ids beyond the last figure are dropped without notice.
    for (int i = 0; i < figures.Count(); ++i) {
        const bool isThere = i < unitIds.Count();
        figures[i]->entity->SetActive(isThere);
        if (!isThere) continue;
        figures[i]->skeletonData = SceneUnitCfg::Instance()->GetSportUnitAni(unitIds[i]);
        figures[i]->startingAnimation = motion;
        figures[i]->Initialize();
    }
}
