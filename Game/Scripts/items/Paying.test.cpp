/*
 * Tests that paying, buying, selling and hurrying take the right amount once, even when a button
 * is tapped twice. The fixture readies the window manager, unlocks buying and finishes a bakery;
 * the tests then set the stocks, drive the game's own windows through their singletons and compare
 * stocks afterwards. Some follow-up actions wait for the end of a frame, which is why Frame::Run
 * often stands between a tap and the checks.
 */
#include <gtest/gtest.h>
#include "frame/Visitor.h"
#include "items/ItemInfoWindow.h"
#include "items/ItemModule.h"
#include "items/JumpTimeWindow.h"
#include "items/PropAlertWindow.h"
#include "items/RequiredItemWindow.h"
#include "items/StoreWindow.h"
#include "items/shop/BaseShopItemDetailWindow.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "town/build/CleanObstacleWindow.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"

namespace {
constexpr const char *Bread = "1301", *Wheat = "1101";

struct Paying : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        Visitor::IsReady(true);
        ObjectStateModule->SetUnlock(UnlockId::ShopingButton, true);
        PlayerModule->OnAddBuildingObject("2021", "bakery");
        PlayerModule->CompleteBuilding("bakery");
    }
    // Sets the stock to exactly count, whatever an earlier test left behind; with 0 it just
    // empties it.
    static void Have(const string& itemId, int count) {
        ItemModule->RemoveAllItem(itemId);
        if (count > 0) ItemModule->AddItem(itemId, count);
    }
    static void LeaveAll() {
        Visitor::Window->CloseAll(false);
        Frame::Run(0.5f);
    }
    // T needs the fields itemCounts and confirmAction.
    template <class T> static Ref<T> Question(const List<Ref<ItemCount>>& costs, Action<> confirmed) {
        auto param = New<T>();
        param->itemCounts = costs;
        param->confirmAction = std::move(confirmed);
        return param;
    }
};
}    // namespace

/// Each tapped twice: with one too few nothing is taken, the player is asked once what he wants to buy, and gets
/// nothing. With enough he pays once.
TEST_F(Paying, TakesWhatIsShownAndOnlyOnce) {
    int confirmed = 0;
    const Action<> confirm{nullptr, [&confirmed] { ++confirmed; }};
    const struct {
        const char *name, *itemId;
        int price;
        // Whether a lack should open RequiredItemWindow.
        bool asks;
        Action<> tap;
        Func<int> bought;
    } purchases[] = {
        {"a store's next level", ItemId::Shell, 10, true,
            {nullptr,
                [=] {
        // With 9 shells, 4 and 6 are each affordable alone, so the lack shows only if the entries
        // are added up to 10.
        PropAlertWindow::Instance()->ShowAddWindow(
            Question<PropAlertParam>({ItemCount::Of(ItemId::Shell, 4), ItemCount::Of(ItemId::Shell, 6)}, confirm));
        for (int i = 0; i < 2; ++i) PropAlertWindow::Instance()->OnConfirm();
    }},
            {nullptr, [&] { return confirmed; }}},
        {"a ruin", ItemId::Coin, 80, true,
            {nullptr,
                [=] {
        CleanObstacleWindow::Instance()->ShowAddWindow(Question<CleanObstacleParam>({ItemCount::Of(ItemId::Coin, 80)}, confirm));
        for (int i = 0; i < 2; ++i) CleanObstacleWindow::Instance()->OnConfirm();
    }},
            {nullptr, [&] { return confirmed; }}},
        {"a slot", ItemId::Shell, SLGModule->GetUnlockProductFieldNeedShell(3), true,
            {nullptr,
                [] {
        ModuleControl::SLGModule->CheckUnlockProductField("bakery", 3);
        for (int i = 0; i < 2; ++i) AlertWindow::Instance()->OnConfirm();
    }},
            {nullptr, [] { return ModuleControl::SLGModule->GetProduceSequenceDatas("bakery").Count(); }}},
        {"a loaf", Wheat, 2, false,
            {nullptr,
                [] {    // its panel asks
        List<List<string>> helpers;
        for (int i = 0; i < 2; ++i) ModuleControl::SLGModule->AddProduceSequenceDatas("bakery", {Bread}, {0}, helpers);
    }},
            {nullptr,
                [] {
        // A loaf shows as a filled slot; the number of slots stays the same.
        return ModuleControl::SLGModule->GetProduceSequenceDatas("bakery").Where([](auto& slot) {
            return !slot->IsEmpty();
        }).Count();
    }}},
    };
    // First one short, then exact: at a price of 10 the stock of 9 stays 9 and nothing is bought,
    // then 10 falls to 0 and one is bought.
    for (auto& [name, itemId, price, asks, tap, bought] : purchases)
        for (const int lacking : {1, 0}) {
            Have(itemId, price - lacking);
            const int before = bought();
            tap();
            Frame::Run(0.5f);
            EXPECT_EQ(ItemModule->GetItemCount(itemId), lacking ? price - 1 : 0) << name;
            EXPECT_EQ(bought() - before, 1 - lacking) << name;
            EXPECT_EQ(RequiredItemWindow::Instance()->IsOpen(), asks && lacking) << name;
            // RequiredItemOpenData waits its turn, so a second request would show only after the
            // first is closed.
            Visitor::Window->Close(RequiredItemWindow::Instance(), false);
            Frame::Run(0.5f);
            EXPECT_FALSE(RequiredItemWindow::Instance()->IsOpen()) << name << " was asked for twice";
            LeaveAll();
        }
}

TEST_F(Paying, GoesOnWithWhatThePlayerBuysThere) {
    Have(ItemId::Shell, 100);
    int paid = 0;
    // Two entries for the same item make one need of 8, and the shells must fall by the price of
    // 8.
    const List<Ref<ItemCount>> costs{ItemCount::Of(Wheat, 5), ItemCount::Of(Wheat, 3)};
    const Action<> pay{nullptr, [&] { paid += ModuleControl::ItemModule->Pay(costs); }};
    EXPECT_FALSE(ItemModule->Pay(costs, pay));
    auto sources =
        RequiredItemWindow::Instance()->Asset()->FindComponent<NeedPropSelectUI>()->GetListAT()[0]->propRequiredSelectUI;
    // The last source in the list is taken as the one that sells. Its second tap finds the wheat
    // already off the list of needs and buys nothing.
    auto buy = sources->GetListAT()[sources->Count() - 1];
    for (int i = 0; i < 2; ++i) buy->OnClick();
    Frame::Run(0.5f);
    EXPECT_EQ(paid, 1);
    EXPECT_EQ(ItemModule->GetItemCount(Wheat), 0);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 100 - ItemModule->GetBuyPrice(Wheat, 8));
}

TEST_F(Paying, BuysNothingThatFindsNoRoom) {
    auto wheat = ItemCfg::Instance()->GetData(Wheat);
    Have(ItemId::Shell, 100);
    Have(Wheat, 4);
    // With 4 held and room for 5, buying 2 would make 6 and is refused with the shells untouched;
    // buying 1 fills the limit exactly.
    wheat->UpperLimit = 5;
    EXPECT_FALSE(ItemModule->BuyItem({ItemCount::Of(Wheat, 2)}));
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 100);
    EXPECT_TRUE(ItemModule->BuyItem({ItemCount::Of(Wheat, 1)}));
    EXPECT_EQ(ItemModule->GetItemCount(Wheat), 5);
    // The record is shared through ItemCfg, so the limit of 5 would reach later tests.
    wheat->UpperLimit = 0;
}

TEST_F(Paying, SellsOnlyWhatIsThere) {
    Have(Bread, 1);
    Have(ItemId::Coin, 10);
    StoreWindow::Instance()->Show();
    Frame::Run(0.5f);
    auto control = StoreWindow::Instance()->GetComponent<PropListUIControl>();
    control->OnSelectProp(control->propSelectUI->GetListAT()[0]);
    // The second round tries the sale again with no bread left, from a detail panel that is
    // already hidden. Four confirmations in all may sell the one loaf once.
    for (int i = 0; i < 2; ++i) {
        control->itemInfoUI->ClickSellBtn();
        EXPECT_FALSE(control->itemInfoUI->entity->IsActive());
        for (int tap = 0; tap < 2; ++tap) BaseShopItemDetailWindow::Instance()->Control()->ClickConfirm();
        Frame::Run(0.5f);
    }
    EXPECT_EQ(ItemModule->GetItemCount(Bread), 0);
    EXPECT_EQ(ItemModule->GetCoin(), 10 + ItemModule->GetSellItemCoin(Bread, 1));
}

/// While the question stands there, the panel below is hidden and doesn't count.
TEST_F(Paying, HurryingCostsTheTimeThatTheQuestionShows) {
    auto panel = Instantiate(New<Entity>("Panel"), Visitor::Window->GetContainer());
    auto hurry = panel->AddComponent<JumpTimeCountdownUI>();
    int done = 0;
    hurry->jumpEvent.Set({nullptr, [&done] { ++done; }});
    double left = 0;
    // The panel draws its time from left through this callback, so the test lets time pass by
    // changing left.
    hurry->owner = {nullptr, [&] { hurry->SetTimeRemainderTime(left); }};
    // Opens the question at the given time, lets 10 seconds pass while the panel is hidden, and
    // says yes twice. The price is the time left at the answer, not at the opening.
    const auto ask = [&](float seconds) {
        left = seconds;
        hurry->OnClickJump();
        panel->SetActive(false);
        left -= 10;
        TimeModule->TimeEvent->PostEvent(TimeEventName::OrderTimeCountdown);
        auto question = JumpTimeWindow::Instance()->GetComponent<JumpTimeUI>();
        EXPECT_EQ(question->remainderTime, seconds - 10);
        for (int i = 0; i < 2; ++i) question->OnClickJumpByWindow();
        panel->SetActive(true);
        LeaveAll();
    };
    ItemModule->AddItem(ItemId::JumpTime, 2);    // ten minutes
    // 300 - 10 = 290 of the 600 seconds are spent, which leaves 310.
    ask(300);
    EXPECT_EQ(SLGModule->GetItemFloatValue(ItemId::JumpTime), 310);
    EXPECT_EQ(done, 1);
    // 321 - 10 = 311 is more than the 310 held, so nothing is taken and nothing gets done.
    ask(321);    // a second too long
    EXPECT_EQ(SLGModule->GetItemFloatValue(ItemId::JumpTime), 310);
    EXPECT_EQ(done, 1);
    // 320 - 10 = 310 uses up the rest exactly.
    ask(320);
    EXPECT_EQ(done, 2);

    // Without an hourglass he goes shopping for some minutes. What has got ready meanwhile costs nothing
    const auto clock = [](int minute) {
        TimeModule->SetOverwriteTime(DateTime(2026, 5, 1, 10, minute, 0, TimeZone::Local));
        Frame::Run(0.1f);
        TimeModule->UpdateOATime();
    };
    // With the question switched off, a tap with too little time leads straight to
    // RequiredItemWindow.
    TimeModule->isJumpTimeTipsShow = false;
    // Both rounds add 600 seconds. After 2 minutes 480 are due, which leaves 120. After 11 minutes
    // left is -60, so nothing is taken, 120 + 600 = 720 stay, and done remains 3.
    for (auto& [minutes, kept] : {std::pair(2, 120.0f), {11, 720.0f}}) {
        clock(0);
        left = 600;
        hurry->OnClickJump();
        ASSERT_TRUE(RequiredItemWindow::Instance()->IsOpen());
        clock(minutes);
        left -= minutes * 60;
        ItemModule->AddItem(ItemId::JumpTime, 2);
        // Closes the window as if the last missing item had been bought, which takes up the
        // interrupted jump again.
        RequiredItemWindow::TriggerAllOrOne();
        LeaveAll();
        EXPECT_NEAR(SLGModule->GetItemFloatValue(ItemId::JumpTime), kept, 1);
        EXPECT_EQ(done, 3);
    }

    // Two quick taps: what comes next has moved under the finger
    for (int i = 0; i < 2; ++i) {
        left = 60;
        hurry->OnClickJump();
    }
    // The first tap takes 60 of the 720; a second charge would leave 600.
    EXPECT_NEAR(SLGModule->GetItemFloatValue(ItemId::JumpTime), 660, 1);
    EXPECT_EQ(done, 4);
}
