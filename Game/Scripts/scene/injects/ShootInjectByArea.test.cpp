/*
 * Runs the loaded town and watches what its areas set off. The first test samples butterflies,
 * fish and rings over 40 seconds and then keeps pictures of the harbour; the second turns the
 * scene off and on while a fish is out and expects it to be gone soon after.
 */
#include "scene/injects/ShootInjectByArea.h"
#include "Tests/Shots.h"
#include "Tests/Town.h"
#include "figures/SkeletonAnimation.h"
#include "scene/CameraMoveControl.h"
#include "scene/DayNightModule.h"
#include "scene/injects/BaseInject.h"
#include "town/grid/CellObject.h"

TEST(ShootInjectByArea, ButterfliesVisitTheSquareAndFishTheHarbour) {
    Town::Load();
    ModuleControl::DayNightModule->SetDayTimeM(10 * 60);
    std::set<string> skins;
    std::set<int> counts;
    int fish = 0, rings = 0;
    auto sumUp = [&](float seconds) {
        for (const double end = Frame::time + seconds; Frame::time < end;) {
            Frame::Run(0.5f);
            const auto butterflies = FindAllInScene<PrefabInject_Butterfly>();
            // Holds the different numbers seen, not a total: samples of 0, 1, 1, 2 make a set of
            // three.
            counts.insert(butterflies.Count());
            for (auto& one : butterflies) skins.insert(one->skeleton->initialSkinName);
            // Fish come and go between samples, so the highest count is kept.
            fish = std::max(fish, FindAllInScene<PrefabInject_Spine>().Count());
            rings = std::max(rings, FindAllInScene<PrefabInject_PlayTween>().Count());
        }
    };
    sumUp(40);
    Shots::Keep("flowers");
    EXPECT_EQ(skins.size(), 3);
    EXPECT_GE(counts.size(), 4) << "they don't all come at once";
    EXPECT_GE(fish, 1);
    EXPECT_GE(rings, 1);

    const auto wharf = ModuleControl::SceneBuildModule->GetCellObjects("3003")[0];
    FindInScene<CameraMoveControl>()->Focus(wharf->entity->Position() + Vector3(16, 0, 0), false, {}, false);
    Frame::Run(1);
    // These pictures are for the eye; nothing is checked after them.
    for (int i = 0; i < 3; ++i) {
        Frame::Run(1.2f);
        Shots::Keep(Format("harbour_{0}", i));
    }
}

TEST(ShootInjectByArea, NoFishStaysBehindAfterAnOuting) {
    Town::Load();
    const auto harbour = FindAllInScene<ShootInjectByArea>().Find([](auto& area) { return area->injectId == "FishShade"; });
    const auto count = [] { return FindAllInScene<PrefabInject_Spine>().Count(); };
    // Waits for a fish for at most 80 half seconds, 40 in all.
    for (int i = 0; i < 80 && count() == 0; ++i) Frame::Run(0.5f);
    ASSERT_GT(count(), 0);
    harbour->entity->Root()->SetActive(false);
    Frame::Run(1);
    harbour->entity->Root()->SetActive(true);
    // Drops the shot booked on enabling, so that a new fish is not taken for the old one.
    harbour->CancelInvoke();    // the next one takes its time
    Frame::Run(5);
    EXPECT_EQ(count(), 0);
}
