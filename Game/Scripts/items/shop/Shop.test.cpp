/*
 * Tests the shop from the tap on an entry to what is left in the bag, along with its daily limits,
 * the market stalls, the trade of diamonds for shells, the monthly card, packs and the record of
 * money spent. Most tests set exact amounts with Have, act through the real windows or modules,
 * run some frames so that windows can open, and then compare counts. Confirmations are often given
 * twice, because a double tap must not pay or give twice. Config rows are shared, so a changed
 * UpperLimit is set to 0 again at the end.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/items/ItemOrderCfg.h"
#include "config/items/ItemSourceCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "fishing/windows/FishingShopWindow.h"
#include "frame/Visitor.h"
#include "items/BuffModule.h"
#include "items/CurrencyFlowDiskData.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemDiskData.h"
#include "items/SelectPackWindow.h"
#include "items/shop/BaseShopItemDetailWindow.h"
#include "items/shop/MonthlyCardWindow.h"
#include "items/shop/ShopPurchase.h"
#include "items/shop/ShopWindow.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/TimeModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"
#include "ui/widgets/PeriodicRefreshUI.h"

namespace {
// Ids of shop rows, not of the items they sell: Beam_1 gives ItemId::Beam.
constexpr const char *Beam = "Beam_1", *Bag = "Shell_50";

struct Shop : testing::Test, ModuleControl {
    // The window manager has to exist, the game has to count as ready and the shop button has to
    // be unlocked before a test opens anything.
    void SetUp() override {
        Visitor::Window.Get();
        Visitor::IsReady(true);
        ObjectStateModule->SetUnlock(UnlockId::ShopingButton, true);
    }
    // Sets the exact amount whatever was there before; 0 just empties it.
    static void Have(const string& itemId, int count) {
        ItemModule->RemoveAllItem(itemId);
        if (count > 0) ItemModule->AddItem(itemId, count);
    }
    // Closing takes frames, so each round runs some. Five rounds at most keep a window that won't
    // close from hanging the test.
    static void LeaveAll() {
        for (int i = 0; i < 5 && Visitor::Window->TopWindow(); ++i) {
            Visitor::Window->CloseAll(false);
            Frame::Run(0.3f);
        }
    }
    // Opens the tab and finds the entry by its shop id. A missing entry throws with the id, so the
    // test fails here rather than on a null entry later.
    static Ref<ShopItemSelectItemUI> Goods(const char* tab, const string& id) {
        ShopWindow::ShowBuy(tab);
        Frame::Run(0.3f);
        auto control = ShopWindow::Instance()->Control();
        for (auto& entry : control->shopItemSelectUI->GetListAT())
            if (entry->GetIData<ShopItemSelectData>()->shopItemId == id) return entry;
        throw Error("{0} is not for sale", id);
    }
    // The second confirmation stands for a double tap and must have no effect.
    static void Answer() {
        for (int i = 0; i < 2; ++i) AlertWindow::Instance()->OnConfirm();
    }
};
}    // namespace

/// Everything tapped twice, also the answers. What the window shows is what goes; one too few buys nothing.
TEST_F(Shop, TakesWhatItShowsAndOnlyOnce) {
    const struct {
        const char *tab, *id, *currency, *gain;
        int count;
        // Whether a question has to be answered before the purchase goes through.
        bool asks;
    } purchases[] = {{ShopTagId::Item, Beam, ItemId::Shell, ItemId::Beam, 3, true},
        {ShopTagId::Item, Bag, ItemId::Diamond, ItemId::Shell, 1, false},
        {ShopTagId::Item, "Thanks_1", ItemId::FriendShipCoin, "5332", 2, false}};
    for (auto& [tab, id, currency, gain, count, asks] : purchases)
        for (const int lacking : {1, 0}) {
            const auto row = ShopItemCfg::Instance()->GetData(id);
            const int price = row->GetPrice(count);
            // Has to come before the currency is set: the bag of shells is paid in diamonds, and
            // the other order would wipe out its price. For the other goods it leaves no diamonds
            // to trade for what is missing.
            Have(ItemId::Diamond, 0);
            Have(currency, price - lacking);
            Have(gain, 0);
            Goods(tab, id)->OnClick();
            Frame::Run(0.3f);
            auto detail = BaseShopItemDetailWindow::Instance()->Control();
            detail->slider->Value(float(count));
            // One piece and several pieces show their price on different labels.
            EXPECT_EQ((count > 1 ? detail->sliderBuyNeedLabel : detail->singleBuyNeedLabel)->CurrentText(), Text(price)) << id;
            for (int i = 0; i < 2; ++i) detail->ClickConfirm();
            if (asks) Answer();
            Frame::Run(0.3f);
            // One too few leaves price - 1 untouched; the exact price leaves 0, even after two
            // taps.
            EXPECT_EQ(ItemModule->GetItemCount(currency), lacking ? price - 1 : 0) << id;
            EXPECT_EQ(ItemModule->GetItemCount(gain), lacking ? 0 : row->ShopItems[0]->Count * count) << id;
            LeaveAll();
        }
    // Of the rows above only the beams are paid in shells, and the failed try must not be
    // recorded, so the sum is the price of three.
    EXPECT_EQ(CurrencyFlowHelper::GetSummary(ItemId::Shell)->consumptionSummary.Get(CurrencyConsumptionType::ShopBuyItem),
        ShopItemCfg::Instance()->GetData(Beam)->GetPrice(3));
}

TEST_F(Shop, SellsSoManyADayAndNothingWithoutRoom) {
    auto beam = ItemCfg::Instance()->GetData(ItemId::Beam);
    EXPECT_EQ(ShopModule->GetCanBuyCount(Beam), 10);
    ShopModule->AddBuyCount(Beam, 9);
    EXPECT_EQ(ShopModule->GetCanBuyCount(Beam), 1);
    // Makes the refresh due. The count is cleared only when GetCanBuyCount next asks, which the
    // line below does.
    PeriodicRefreshModule->PreRefreshMark(PeriodicID::RefreshProductShop, Beam);    // a new day
    EXPECT_EQ(ShopModule->GetCanBuyCount(Beam), 10);

    Have(ItemId::Shell, 100);
    Have(ItemId::Beam, 4);
    // With 4 held and a limit of 5, one more fits, although two are asked for below.
    beam->UpperLimit = 5;
    Goods(ShopTagId::Item, Beam)->OnClick();
    Frame::Run(0.3f);
    auto detail = BaseShopItemDetailWindow::Instance()->Control();
    detail->slider->Value(2);
    detail->ClickConfirm();
    Answer();
    // The first round checks the purchase of two, cut down to one. Then another is tried with a
    // full bag, and the second round checks that it changed nothing.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 100 - ShopItemCfg::Instance()->GetData(Beam)->GetPrice(1));
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::Beam), 5) << "there is room for one of the two";
        ShopPurchase::Start(Beam, CfgShopType::NormalShop, 1);
        Answer();
    }
    // The row belongs to the shared config, so the limit is lifted again for the tests that
    // follow.
    beam->UpperLimit = 0;
}

TEST_F(Shop, OffersTheNextBoxWhenTheFirstIsSold) {
    // Each call asks anew, so the ids reflect what has been bought by then.
    const auto ids = [] {
        return ModuleControl::ShopModule->GetShopItemVOsByConditions(ShopItemCfg::Instance()->GetDatasByTag(ShopTagId::Discount))
            .Select([](auto& row) { return row->ShopItemId; });
    };
    EXPECT_TRUE(ids().Contains("Start_1"));
    EXPECT_FALSE(ids().Contains("Start_2"));
    // Buying Start_1 out uncovers Start_2. Start_3 stays hidden, since Start_2 can still be
    // bought.
    ShopModule->AddBuyCount("Start_1", 1);
    EXPECT_TRUE(ids().Contains("Start_2"));
    EXPECT_FALSE(ids().Contains("Start_3"));
}

TEST_F(Shop, KeepsTheStallsOfTheMarketOverARestart) {
    BaseModule::PlayerDiskData()->SetLevel(5);
    const auto stalls = ShopModule->GetProductShopItems();
    // An assert, because the comparison below means little if stalls are missing.
    ASSERT_EQ(stalls.Count(), ShopModule->GetProductCount());
    // Drops the rows made for the stalls, so the next call has to make them again from the save.
    ShopItemCfg::Instance()->BuildExVO({});    // what a restart leaves
    const auto again = ShopModule->GetProductShopItems();
    for (int i = 0; i < stalls.Count(); ++i) {
        EXPECT_EQ(again[i]->ShopItemId, stalls[i]->ShopItemId);
        const auto row = ShopItemCfg::Instance()->GetData(stalls[i]->ShopItemId);
        // Half the order's coins, rounded down but at least 1: 7 gives 3, and 1 gives 1 instead of
        // 0.
        EXPECT_EQ(row->GetPrice(1), std::max(ItemOrderCfg::Instance()->GetData(row->GetItemId())->OrderCoin / 2, 1));
    }
}

TEST_F(Shop, ANewStallBringsSomethingNew) {
    const auto known = BuildingObject_CombineCfg::Instance()->GetUnlockItemIds(PlayerModule->GetLevel()).Count();
    Have(ItemId::Shell, 1000);
    // Two rounds more than there are known goods, so it surely reaches the point where nothing new
    // is left to unlock.
    for (int i = 0; i < known + 2; ++i) {
        ShopModule->CheckUnlockProductShopField({});
        Answer();
    }
    List<string> goods;
    // AddOnce fails on a second stall with the same goods.
    for (auto& stall : ShopModule->GetProductShopItems()) EXPECT_TRUE(goods.AddOnce(stall->ShopItemId)) << stall->ShopItemId;
    EXPECT_EQ(goods.Count(), known);
    // Ten shells for each stall beyond those the player began with. Neither the second
    // confirmation nor the rounds with nothing new may cost any.
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell),
        1000 - 10 * (ShopModule->GetProductCount() -
                        GlobalSettingCfg::Instance()->GetGlobalSettingData()->OriginMarketProductCount));
}

/// 12 shells of 50: at ten for a diamond the missing 38 cost 4.
TEST_F(Shop, TradesOnlyWhatIsMissing) {
    for (const int diamonds : {3, 4}) {
        Have(ItemId::Shell, 12);
        Have(ItemId::Diamond, diamonds);
        int bought = 0;
        // The callback pays the 50 shells. Counting its successes shows both that it ran and that
        // it ran only once.
        ShopModule->OnShellNotEnoughJumpWindow(
            50, {nullptr, [&bought] { bought += ModuleControl::ItemModule->RemoveItem(ItemId::Shell, 50); }});
        Frame::Run(0.3f);
        // With 3 diamonds the trade can't cover the gap, so there is no window to confirm.
        if (diamonds == 4)
            for (int i = 0; i < 2; ++i) ItemConversionWindow::Instance()->Control()->OnConfirm();
        EXPECT_EQ(bought, diamonds == 4);
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::Diamond), diamonds == 4 ? 0 : 3);
        // The trade is expected to bring just the missing 38: 12 + 38 - 50 leaves 0, where a full
        // 40 would leave 2.
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), diamonds == 4 ? 0 : 12);
        LeaveAll();
    }
}

/// A surprise brings what the player doesn't have: when he has it all, he keeps his diamonds.
TEST_F(Shop, SellsNoSurpriseThatCantBeOpened) {
    const auto contents = RandomItemRulesCfg::Instance()->GetRuleUseItems("5503");
    Have("5503", 0);
    Have(ItemId::Diamond, 100);
    // Gives everything but the last thing, so a single surprise can still bring something new.
    for (auto& content : contents)
        if (content != contents.Last()) ItemModule->AddItem(content->ItemId, 1);
    for (const int bought : {1, 1}) {    // the first one needs the last thing itself
        // Clears the purchase limit, so that the second refusal can only come from the contents.
        ShopModule->ShopDiskData()->ClearBoughtCount("Surprise_1");
        ShopPurchase::Start("Surprise_1", CfgShopType::NormalShop, 1);
        EXPECT_EQ(ItemModule->GetItemCount("5503"), bought);
        // The first purchase takes 25 of 100. The second must take nothing, so both rounds see 75.
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::Diamond), 75);
    }
    // Opening the one pack uses it up and has to bring the only thing that was missing.
    ItemModule->OnUseUniqueRandomPackItem("5503", 1);
    EXPECT_EQ(ItemModule->GetItemCount("5503"), 0);
    EXPECT_TRUE(ItemModule->HasItem(contents.Last()->ItemId));
    LeaveAll();
}

/// The second card counts from its own beginning, and each day brings one crate.
TEST_F(Shop, CardsEndAndBeginAnew) {
    const auto card = MonthlyCardCfg::Instance()->GetData(ItemId::MonthlyCard);
    TimeModule->UpdateOATime();
    for (int cards = 0; cards < 2; ++cards) {
        Have(ItemId::Diamond, 0);
        // Makes the daily crate due, so the refusal below comes from the missing card and not from
        // the date.
        PeriodicRefreshModule->PreRefreshMark(PeriodicID::RefreshDailyLogin, ItemId::MonthlyCard);
        EXPECT_FALSE(ShopModule->GiveDailyCardReward());
        ItemModule->AddItem(ItemId::MonthlyCard, 1);
        // Five seconds of tolerance, as the clock runs on between buying and asking.
        EXPECT_NEAR(double(ItemModule->GetItemRemainTime(ItemId::MonthlyCard)), 30 * 86400, 5);
        EXPECT_TRUE(ShopModule->GiveDailyCardReward());
        EXPECT_FALSE(ShopModule->GiveDailyCardReward());
        // Checked before the extra crate below, so it proves that two calls brought just one.
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::Diamond), card->DailyReward[0]->Count);
        EXPECT_TRUE(ShopModule->GiveDailyCardReward(true));    // a card bought on the day the last one ended
        Frame::Run(0.3f);
        const auto thanks = BaseModule::BuffDiskData()->GetBuffValueData(card->LinkBuffId[0]);
        EXPECT_NEAR(BuffModule->GetBuffRemainTime(thanks->buffId), 30 * 86400, 5)
            << "nobody has noticed yet that the last one is over";
        // Moves the start back 31 days, one more than the card lasts, instead of waiting. The buff
        // and the card keep their own times, so both have to be moved.
        thanks->startTime = thanks->startTime.AddDays(-31);
        BaseModule::ItemDiskData()->itemEffectTimeSaveData[ItemId::MonthlyCard] -= 31 * 86400;
        EXPECT_FALSE(ItemModule->HasItem(ItemId::MonthlyCard));
        // The second card is left expired; the rest of the loop concerns only the first.
        if (cards == 1) break;
        // Setting the time forward again must bring the card back, so asking HasItem after its end
        // may not delete it. Then it is ended once more, so that the next round starts without a
        // card.
        BaseModule::ItemDiskData()->itemEffectTimeSaveData[ItemId::MonthlyCard] += 31 * 86400;
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::MonthlyCard), 1) << "only the clock was wrong";
        BaseModule::ItemDiskData()->itemEffectTimeSaveData[ItemId::MonthlyCard] -= 31 * 86400;
    }
}

/// A pack whose things find no room stays closed.
TEST_F(Shop, PacksLoseNothing) {
    const string pack = "5502";
    const auto first = ItemModule->GetItemVO(pack)->ItemList[0];
    auto content = ItemModule->GetItemVO(first->ItemId);
    for (const bool isFull : {true, false}) {
        Have(pack, 3);
        Have(first->ItemId, 1);
        // One is held already, so a limit of 1 means full, and 0 means no limit. The round with 0
        // comes last and leaves the row that way.
        content->UpperLimit = isFull ? 1 : 0;
        ItemModule->UseItem(pack);
        Frame::Run(0.3f);
        auto control = SelectPackWindow::Instance()->Control();
        control->slider->Value(2);
        control->OnClickConfirm();
        // Two of three packs are opened, which leaves 1 and adds twice the content to the one
        // held. When full, both counts stay.
        EXPECT_EQ(ItemModule->GetItemCount(pack), isFull ? 3 : 1);
        EXPECT_EQ(ItemModule->GetItemCount(first->ItemId), isFull ? 1 : 1 + 2 * first->Count);
        LeaveAll();
    }
}

/// A missing thing leads to the tab that sells it, or to the trade for it.
TEST_F(Shop, IsFoundFromWhatIsMissing) {
    const auto source = [](const char* id) { return ItemSourceCfg::Instance()->GetData(id); };
    // The source id may name a window or an item, as S19 does.
    EXPECT_EQ(source("S3")->GetSourceId(), "ShopWindow");
    EXPECT_EQ(source("S4")->GetSourceId(), "TodoListWindow");
    EXPECT_EQ(source("S19")->GetSourceId(), "5218");
    source("S3")->OnJumpTo();
    Frame::Run(0.3f);
    EXPECT_EQ(ShopWindow::Instance()->Control()->shopTagId, ShopTagId::Diamond);
    LeaveAll();
    source("S52")->OnJumpTo();
    Frame::Run(0.3f);
    const auto fishing = FishingShopWindow::Instance()->Control();
    // The fishing shop is asked for its selected index, which has to be looked up in its list of
    // tabs.
    EXPECT_EQ(fishing->shopTagIds[fishing->shopTagSelectUI->SelectIndex()], "Bait");
    LeaveAll();
    Have(ItemId::Shell, 10);
    source("S19")->OnJumpTo();
    Frame::Run(0.3f);
    auto trade = ItemConversionWindow::Instance()->Control();
    // 4 x 2 = 8 of the 10 shells go, which leaves 2.
    trade->slider->Value(4);    // two shells each
    trade->OnConfirm();
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 2);
    EXPECT_EQ(ItemModule->GetItemCount("5218"), 4);
    LeaveAll();
    Have(ItemId::Shell, 20);
    source("S23")->OnJumpTo();
    Frame::Run(0.3f);
    // Uses the control from the first trade, whose slider stood at 4. Opening it for another thing
    // has to set it back to 1.
    EXPECT_EQ(trade->slider->Value(), 1) << "what he chose for something else";
}

/// It is sold where it makes a difference.
TEST_F(Shop, OffersNewGoodsOnlyForAnEmptiedShelf) {
    const auto offer = [](const string& tab) {
        ShopWindow::ShowBuy(tab);
        Frame::Run(0.3f);
        return ShopWindow::Instance()->Control()->refreshButton->offer->IsActive();
    };
    // Nothing has been bought yet, so new goods would change nothing.
    EXPECT_FALSE(offer(ShopTagId::Item));
    // One piece bought is enough; the row needn't be sold out.
    ShopModule->AddBuyCount(Beam, 1);
    EXPECT_TRUE(offer(ShopTagId::Product));
    EXPECT_TRUE(offer(ShopTagId::Item));
    // Once the refresh is due, the count starts afresh and the offer has to vanish.
    PeriodicRefreshModule->PreRefreshMark(PeriodicID::RefreshProductShop, Beam);
    EXPECT_FALSE(offer(ShopTagId::Item));
}

TEST_F(Shop, KnowsWhereMoneyGoes) {
    auto record = New<::CurrencyFlowDiskData>();
    record->enableDetailedRecords = true;
    record->maxDetailedRecords = 3;
    // Sources of 1 to 6 add up to 21; the 20 spent below leave a net flow of 1.
    for (int i = 1; i <= 6; ++i) record->RecordSource(ItemId::Coin, i, CurrencySourceType(i), "");
    record->RecordConsumption(ItemId::Coin, 20, CurrencyConsumptionType::SpeedUp, "");
    // Goes through JSON and back, so the sums also prove that the record survives saving.
    const auto summary = FromJson<Ref<::CurrencyFlowDiskData>>(ToJson(record))->GetSummary(ItemId::Coin);
    EXPECT_EQ(summary->NetFlow(), 1);
    // The largest five of six, in falling order, so the 1 drops out.
    EXPECT_EQ(summary->TopSources().Select([](auto& row) { return row->Amount; }), (List<int>{6, 5, 4, 3, 2}));
    EXPECT_EQ(summary->TopConsumptions()[0]->Name, "加速");
    EXPECT_EQ(summary->TopConsumptions()[0]->Percentage, 100);
    // Seven entries were recorded, but no more than maxDetailedRecords are kept. The sums still
    // cover all seven.
    EXPECT_EQ(record->detailedRecords.Count(), 3);
    EXPECT_EQ(record->GetSummary("none")->NetFlow(), 0);
    // Asking for an unknown currency must not add a summary, so only the one for coins exists.
    EXPECT_EQ(record->currencyFlowSummaries.Count(), 1);
}
