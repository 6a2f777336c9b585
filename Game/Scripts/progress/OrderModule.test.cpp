/*
 * Plays the board through from the first order to the window: deliveries and their pay, opening
 * places, waiting times, special orders, buffs and drawn amounts. Each test starts with four
 * unlocked friends and one open place, and changes settings or saved data directly to reach the
 * state it needs. Goods are put into the store by hand before a delivery. The last test clicks
 * through the real window and lets frames run, because its lists and its guard against double taps
 * depend on them.
 */
#include "progress/OrderModule.h"
#include <gtest/gtest.h>
#include "Tests/Shots.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/animals/AnimalInfoCfg.h"
#include "config/items/ItemCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/OrderDiskData.h"
#include "progress/OrderWindow.h"
#include "progress/TimeModule.h"
#include "save/DataFactory.h"
#include "town/build/InputControlModule.h"
#include "ui/Controls.h"

namespace {
// The modules are reached through ModuleControl, as in the game's own code.
struct Orders : testing::Test, ModuleControl {
    void SetUp() override {
        // Friends and needs have to be set before CheckStartOrders: it fills the board at once and
        // draws only from unlocked friends.
        for (auto* unit : {"XiaoHu", "TanTan", "MuXu", "YuXue"}) AnimalModule->UnlockAnimal(unit);
        settings = GlobalSettingCfg::Instance()->GetGlobalSettingData();
        settings->OrderUnlockByLivability = {0, 1000, 2000};
        OrderModule->CheckStartOrders();
    }
    // Adds the full amount on top of what is in store, so the order is covered whatever was there
    // before.
    static void Have(const Ref<NPCOrderSaveData>& order) {
        for (auto& item : order->orderItemDatas) ItemModule->AddItem(item->itemId, item->itemCount);
    }
    // Without targets the rewards are paid but no tips are shown, so no window is needed.
    static bool Deliver(int index) {
        Have(OrderModule->GetOrder(index));
        return OrderModule->SubmitOrder(index, nullptr, nullptr, nullptr);
    }
    static string Goods(int index) {
        return Join(OrderModule->GetOrder(index)->orderItemDatas.Select(
                        [](auto& item) { return Format("{0}#{1}", item->itemId, item->itemCount); }),
            ";");
    }
    Ref<GlobalSettingData> settings;
};
}

/// The first orders teach the town. What is paid is what is shown, and experience is there at once.
TEST_F(Orders, TheFirstOnesThenWhatTheTownMakes) {
    EXPECT_EQ(Goods(0), "1101#4");
    EXPECT_FALSE(OrderModule->SubmitOrder(0, nullptr, nullptr, nullptr));
    ItemModule->AddItem("1101", 3);
    EXPECT_NEAR(OrderModule->GetOrderProgress(OrderModule->GetOrder(0)->orderItemDatas), 0.75f, 1e-5f);
    EXPECT_FALSE(OrderModule->SubmitOrder(0, nullptr, nullptr, nullptr));
    // A refused delivery must not take the three that were there.
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 3);
    ItemModule->AddItem("1101", 1);
    // Kept now, because the delivery puts another friend into the same order object.
    const string who = OrderModule->GetOrder(0)->npcId;
    const int coins = ItemModule->GetCoin();
    EXPECT_TRUE(OrderModule->SubmitOrder(0, nullptr, nullptr, nullptr));
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 0);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Exp), 4);
    EXPECT_EQ(ItemModule->GetCoin(), coins + 16);
    EXPECT_EQ(AnimalModule->GetAnimalData(who)->favorabilityExp, 1);
    // The effect carries the same pay that was booked, and the queue is empty after one delivery.
    EXPECT_EQ(ConfigUtil::KeyDatasToText(OrderModule->GetOrderEffect_Queue()->rewardItems), "5003#4;5001#16");
    EXPECT_FALSE(OrderModule->GetOrderEffect_Queue());
    // The rest of the first orders, in their fixed sequence. Each pass checks the order that the
    // delivery before it has brought.
    for (auto* next : {"1301#1", "1102#3", "1301#2", "1302#1;1101#2"}) {
        EXPECT_EQ(Goods(0), next);
        EXPECT_NE(OrderModule->GetOrder(0)->npcId, "MaiTun");    // who bakes does not order bread
        EXPECT_TRUE(Deliver(0));
    }
    // The fixed list is used up; a drawn order at place 0 has one kind of goods.
    EXPECT_EQ(OrderModule->GetOrder(0)->orderItemDatas.Count(), 1);
    EXPECT_EQ(OrderModule->GetDailySubmitOrderCount(), 5);
    // Five deliveries reach the first present only, which is known by the text "5".
    EXPECT_EQ(OrderModule->GetHasCollectRewardCount(), 1);
    OrderModule->CollectReward("5");
    EXPECT_FALSE(OrderModule->CheckHasCollectReward());
}

TEST_F(Orders, PlacesOpenWithComfortAndTheNextIsShown) {
    auto board = OrderModule->CheckOrders();
    // One open place and the preview of the next.
    ASSERT_EQ(board.Count(), 2);
    EXPECT_FALSE(board[1]->isUnlock);
    EXPECT_EQ(board[1]->needLivability, 1000);
    EXPECT_EQ(OrderModule->CheckOrders().Count(), 2);    // asked again, it does not grow
    // Lowering the need opens the place without touching the player's livability; the former
    // preview is filled and place 2 becomes the new one.
    settings->OrderUnlockByLivability = {0, 0, 2000};
    board = OrderModule->CheckOrders();
    ASSERT_EQ(board.Count(), 3);
    EXPECT_TRUE(board[1]->isUnlock);
    EXPECT_EQ(Goods(1), "1101#4");
    EXPECT_NE(board[0]->npcId, board[1]->npcId);

    // A friend whom the game no longer knows: his place gets another one, the others stay
    const string second = board[1]->npcId;
    // The board hands out the saved orders themselves, so this changes the record.
    board[0]->npcId = "Gone";
    board = OrderModule->CheckOrders();
    EXPECT_TRUE(NpcCfg::Instance()->HasData(board[0]->npcId));
    EXPECT_EQ(board[1]->npcId, second);
    // Goods and their amounts have to survive being written and read back.
    auto saved = FromJson<Ref<OrderDiskData>>(ToJson(DataFactory::Instance()->orderDiskData));
    EXPECT_EQ(saved->GetOrder(0)->orderItemDatas[0]->itemCount, 4);
}

/// More places than friends: nobody is called to a place where nobody stands.
TEST_F(Orders, WaitForSomebody) {
    // Six places for four friends. The last finds nobody and has no former friend to fall back on,
    // so its npcId stays empty.
    settings->OrderUnlockByLivability = {0, 0, 0, 0, 0, 0};
    EXPECT_TRUE(OrderModule->CheckOrders().Last()->npcId.empty());
    for (auto& order : OrderModule->WaitingOrders()) EXPECT_FALSE(order->npcId.empty());
}

/// An older game can't tell what such goods are worth.
TEST_F(Orders, ForGoodsOfANewerGameGiveWay) {
    const auto order = OrderModule->GetOrder(0);
    // Changed in the saved order itself; the next CheckOrders doesn't know the item and refills
    // the place.
    order->orderItemDatas[0]->itemId = "breadOfTomorrow";
    OrderModule->CheckOrders();
    EXPECT_NE(OrderModule->GetOrder(0)->orderItemDatas[0]->itemId, "breadOfTomorrow");
}

/// Each one that is sent away today makes the next wait a second longer. The same goods come back.
TEST_F(Orders, SentAwayTheyReturnLater) {
    // With equal bounds the random wait is always 30, so only the part added by the count can
    // vary.
    settings->OrderRefreshCD->min = settings->OrderRefreshCD->max = 30;
    for (int sent = 0; sent < 3; ++sent) {
        OrderModule->SendAway(0);
        const auto order = OrderModule->GetOrder(0);
        // Were the second tap accepted, the count would rise by two in each round and the next
        // wait would not be 30 + sent.
        OrderModule->SendAway(0);    // a second tap
        EXPECT_EQ(order->needTime, 30 + sent);
        // The goods are in store, so it is the cooling down alone that refuses.
        EXPECT_FALSE(Deliver(0));
        EXPECT_FALSE(OrderModule->HasNeedOrderItem("1101"));
        // Sixty seconds are longer than the longest wait here, 32, so the countdown is over when
        // it is checked.
        order->startTime -= 60;
        SLGModule->CheckNPCOrderCountdownTime(order);
        EXPECT_FALSE(order->isInCD);
        // The number was kept, so the same first order is built again.
        EXPECT_EQ(Goods(0), "1101#4");
    }
    OrderModule->ResetDailyOrder();
    EXPECT_EQ(OrderModule->GetRefreshOrderCount(), 0);
}

TEST_F(Orders, SpecialOnesPayDouble) {
    const auto order = OrderModule->GetOrder(0);
    // Only the flag is set: the pay depends on it alone, not on how the order was made. The extra
    // reward shows as 3 at the end.
    order->isSpecialOrder = true;
    EXPECT_EQ(ConfigUtil::KeyDatasToText(OrderModule->GetPay(*order)), "5003#8;5001#32;5002#3");
    const int shells = ItemModule->GetItemCount(ItemId::Shell);
    EXPECT_TRUE(Deliver(0));
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), shells + 3);
    EXPECT_EQ(DataFactory::Instance()->orderDiskData->submitSpecialOrderCount, 1);
    EXPECT_FALSE(OrderModule->HasSpecialOrder());    // nothing grants another one
}

/// What the cards, the academy and good friends promise.
TEST_F(Orders, PayMoreWithABuff) {
    for (auto* buff : {"Card_Income", "Pass_Experience"}) ObjectStateModule->SetUnlock(buff, true);
    // Compare with 4 and 16 without the buffs; preview and delivery must both give 18 coins.
    EXPECT_EQ(ConfigUtil::KeyDatasToText(OrderModule->GetPay(*OrderModule->GetOrder(0))), "5003#5;5001#18");
    const int coins = ItemModule->GetCoin();
    EXPECT_TRUE(Deliver(0));
    EXPECT_EQ(ItemModule->GetCoin(), coins + 18);
}

TEST_F(Orders, CropsGrowWithTheLevel) {
    // Levels 1 and 2 count as the same for the amounts and give exactly 4 crops; 11 gives 6 to 10.
    // The goods are random, hence the many tries.
    for (int level : {1, 2, 11}) {
        for (int tries = 0; tries < 30; ++tries) {
            for (auto& item : OrderModule->CreateOrderItemDatas(level, 4, false, {"1102"})) {
                EXPECT_NE(item->itemId, "1102");
                if (!StartsWith(item->itemId, "11")) EXPECT_EQ(item->itemCount, 1) << item->itemId;
                else if (level == 11) EXPECT_TRUE(item->itemCount >= 6 && item->itemCount <= 10) << item->itemCount;
                else EXPECT_EQ(item->itemCount, 4);
            }
        }
    }
}

/// The window with a full board: the ready one is chosen, the button rests after a delivery, and nothing is shown that
/// could not be taken.
TEST_F(Orders, TheWindowShowsWhatIsTaken) {
    // Seven friends for six places, so that the open ones can find somebody.
    for (auto* unit : {"XuXu", "ZhenBo", "LaoCha"}) AnimalModule->UnlockAnimal(unit);
    settings->OrderUnlockByLivability = {0, 0, 0, 0, 280, 400};
    PlayerModule->SetLevel(6);
    // Puts the counter past the first orders, so newly numbered ones are drawn from the recipes.
    DataFactory::Instance()->orderDiskData->buildOrderCount = 99;
    auto board = OrderModule->CheckOrders();
    board[2]->isSpecialOrder = true;
    // Makes a cooling place beside the waiting ones; the goods for place 2 then make it the one
    // the window should choose.
    OrderModule->SendAway(1);
    Have(board[2]);
    Visitor::Window.Get();
    Visitor::IsReady(true);
    InputControlModule->AddLastBuildingObjectId(BuildingObjectId::Order);    // he was sent away from here
    OrderWindow::Instance()->Show();
    Frame::Run(0.5f);
    EXPECT_TRUE(InputControlModule->GetLastBuildingObject().IsEmpty()) << "no way back is offered";
    auto control = OrderWindow::Instance()->Control();
    // One card for each need in the settings, whether its place is open or not.
    EXPECT_EQ(control->npcOrderSelectUI->Count(), 6);
    EXPECT_EQ(control->npcOrderSelectUI->SelectIndex(), 2);
    // Experience, coins and what a special order adds.
    EXPECT_EQ(control->orderRewardSelectUI->Count(), 3);
    Shots::Keep("orders");
    const int coins = ItemModule->GetCoin();
    const int shown = control->orderRewardSelectUI->GetListAT()[1]->GetIData()->itemCount;
    // The second click falls into the rest after the delivery and must pay nothing.
    control->submitBtn->Click();
    control->submitBtn->Click();
    EXPECT_EQ(ItemModule->GetCoin(), coins + shown);
    EXPECT_EQ(OrderModule->GetDailySubmitOrderCount(), 1);
    Frame::Run(0.1f);
    Shots::Keep("orders_delivered");
    const auto sendAway = [&] {
        control->updateBtn->Click();
        return OrderModule->GetRefreshOrderCount();
    };
    const int sent = sendAway();
    EXPECT_EQ(sendAway(), sent) << "a second tap: the next friend has come under the finger";
    // After a second the tap counts again, so the guard delays the button and does not block it
    // for good.
    Frame::Run(1);
    EXPECT_EQ(sendAway(), sent + 1);
    OrderWindow::Instance()->Close(false);
}
