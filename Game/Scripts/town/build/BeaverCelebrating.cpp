/*
 * Shows the beavers that cheer at a building. Init must run first: it sets them to the left and
 * right, hides them and fills beaverSpines, which PlayCelebrating then goes through. Each beaver
 * fades in, plays its animation once and is put away after a delay.
 */
#include "town/build/BeaverCelebrating.h"
#include "figures/SkeletonAnimation.h"
#include "flow/BehaviorActionModule.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(BeaverCelebrating, BaseObject, beavers, celebratingAnimName);

void BeaverCelebrating::Init(float xSize, float ySize, ::BuildingType layer) {
    if (beavers.Count() < 2) return;
    // Counts pairs of cells. With cells 1 wide, a width of 2 gives 1 and leaves one beaver; a
    // width of 3 gives 1.5, rounds to 2 and keeps both.
    if (int(std::round(xSize / SceneBuildModule->GetCellSize().x / 2)) == 1) {    // there is room for one only
        beavers[beavers.Count() - 1]->SetActive(false);
        beavers.RemoveAt(beavers.Count() - 1);
    }
    const bool isRuin = layer == ::BuildingType::ObstacleObject;
    // At a width of 4 they stand 1 to each side of a ruin, but 2 to each side otherwise.
    const float aside = (isRuin ? 0.25f : 0.5f) * xSize;
    for (int i = 0; i < beavers.Count(); ++i) {
        beavers[i]->localPosition = {i == 0 ? -aside : aside, isRuin ? 0 : -0.5f * ySize, 0};
        beavers[i]->SetActive(false);
        auto spine = beaverSpines.Add(beavers[i]->FindComponent<SkeletonAnimation>(true));
        SceneBuildLinkModule->SetLinkObjectFade(beavers[i], FadeDuration::Normal, 1, 0, spine);
    }
}

void BeaverCelebrating::PlayCelebrating(Action<> ended) {
    for (auto& beaver : beavers) beaver->SetActive(true);
    for (auto& spine : beaverSpines) {
        SceneBuildLinkModule->SetLinkObjectFade(
            spine ? Ref<Entity>(spine->entity) : Ref<Entity>(entity), FadeDuration::Normal, 0, 1, spine);
        if (!spine) continue;
        spine->state->Set(0, celebratingAnimName, false);
        BehaviorActionModule::Instance()->WaitDelay(1.7f, {this, [this, spine, ended] { PutAway(spine, ended); }});
    }
}

void BeaverCelebrating::PutAway(const Ref<SkeletonAnimation>& spine, const Action<>& ended) {
    // The delay may end after this object has been destroyed.
    if (IsDestroyed()) return;
    SceneBuildLinkModule->SetLinkObjectFade(spine->entity, FadeDuration::Normal, 1, 0, spine, {this, [this, ended] {
        ended();
        entity->SetActive(false);
    }});
}
