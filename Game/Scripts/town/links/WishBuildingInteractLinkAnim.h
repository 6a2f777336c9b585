#pragma once
#include "town/links/SceneUnitLinkObject.h"

/// A friend on a swing, a slide, in a pavilion: a figure of its own that is only there while it plays. Its tree says how long.
struct WishBuildingInteractLinkAnim : SceneUnitLinkObject {
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdateState() override {}    // whoever holds it decides when it shows
    void InitUnit(const List<string>& unitIds, const List<Ref<LinkUnitBones>>& bones) override;
    void FadeAnim(bool fadeIn, float duration = FadeDuration::Normal);

    List<Ref<SkeletonAnimation>> childAnimations;
};
