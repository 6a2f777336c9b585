/*
 * Checks the reward bar of the harvest window from the first gift to a new season: which steps
 * stand out, that a gift is given once and only for enough points, and that points left over from
 * the last season buy nothing.
 */
#include <gtest/gtest.h>
#include "config/items/ItemCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "production/SLGModule.h"
#include "resources/Template.h"
#include "social/ranking/ProductionLeaderboardWindow.h"
#include "ui/Graphic.h"
#include "ui/WindowManager.h"

namespace {
struct PointsBar : testing::Test, ModuleControl {};
}

TEST_F(PointsBar, EachGiftIsTakenOnceAndTheNextStepStandsOut) {
    Visitor::Window.Get();
    Visitor::IsReady(true);
    const auto bar = Instantiate(LoadTemplate("UI/Window/ProductionLeaderboardWindow")->Find("rewardSelectUI"))
                         ->GetComponent<ProductionRewardSelectUI>();
    SLGModule->ProductionPointsCache(450);
    bar->UpdataValue(450);    // the steps need 100, 400, 1000 ..
    // One letter for each step: x is taken, N is next and waiting, G is waiting, n is next but
    // short of points, and a dot is none of these.
    const auto states = [&] {
        string found;
        for (auto& step : bar->GetListAT())
            found += step->getCollectEnd->IsActive() ? 'x'
                     : step->canGetTip->IsActive()   ? step->outline->IsActive() ? 'N' : 'G'
                     : step->outline->IsActive()     ? 'n'
                                                     : '.';
        return found;
    };
    EXPECT_EQ(states(), "NG...");
    EXPECT_GT(bar->processImage->fill, 0.2f) << "past the second of five";
    EXPECT_LT(bar->processImage->fill, 0.4f);

    const int coins = ItemModule->GetItemCount(ItemId::Coin), diamonds = ItemModule->GetItemCount(ItemId::Diamond);
    // The first step is tapped twice but pays its 200 coins once; the third needs 1000 points and
    // gives nothing for 450.
    for (int place : {0, 0, 2}) bar->GetListAT()[place]->OnClick();
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Coin), coins + 200);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Diamond), diamonds) << "too few points";
    bar->UpdataValue(450);
    EXPECT_EQ(states(), "xN...");
    SLGModule->ProductionPointsCache(0);
    SLGModule->ResetProductionCount();
    // The step still holds 450, but OnClick lowers it to the cached 0, which is below the 100 it
    // needs.
    bar->GetListAT()[0]->OnClick();
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Coin), coins + 200) << "the window still shows the points of the last season";
    bar->UpdataValue(0);
    EXPECT_EQ(states(), "n....") << "a new season";
}
