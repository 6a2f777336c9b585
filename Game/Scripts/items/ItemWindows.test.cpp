/*
 * Plays the item windows as a player would: a test fills the stock, shows a window, clicks its
 * controls, and checks the stock, the open windows and the callbacks. Most requests for missing
 * items go through RequiredItemWindow, which has a row for each item and in each row the sources
 * it can come from; a click there buys, trades or leads elsewhere. Windows are shared instances
 * that open and close over several frames, so frames must run between a click and the check of
 * what it brought about.
 */
#include "Tests/Shots.h"
#include <gtest/gtest.h>
#include "frame/Visitor.h"
#include "input/Input.h"
#include "items/ItemConversionWindow.h"
#include "items/ItemCountWindow.h"
#include "items/ItemInfoWindow.h"
#include "items/ItemModule.h"
#include "items/PropAlertWindow.h"
#include "items/RequiredItemWindow.h"
#include "items/StoreWindow.h"
#include "items/shop/ShopWindow.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TreasureRewardWindow.h"
#include "progress/UniqueRandomPackWindow.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/RectTransform.h"
#include "ui/ReferenceCollector.h"
#include "ui/UIExtensionModule.h"
#include "ui/WindowManager.h"

namespace {
struct ItemWindows : testing::Test, ModuleControl {
    void SetUp() override {
        Visitor::Window.Get();
        Visitor::IsReady(true);
        ObjectStateModule->SetUnlock(UnlockId::ShopingButton, true);
        // The sums below start from these 100 shells.
        ItemModule->AddItem(ItemId::Shell, 100);
    }
    Ref<RequiredItemOpenData> Missing(const List<Ref<ItemCount>>& items) {
        auto data = New<RequiredItemOpenData>();
        // Each callback adds its word to `told`, so the text shows which of them ran, how often
        // and in what order. They hold the fixture and must not run after it is gone.
        const auto tell = [this](const char* what) { return Action<>(nullptr, [this, what] { told += string(what) + " "; }); };
        data->needProp = items;
        data->onClose = tell("closed");
        data->triggerBuyAll = tell("all");
        data->triggerBuyAllOrOnlyOne = tell("any");
        return data;
    }
    string told;
};
}

TEST_F(ItemWindows, WhoBuysWhatIsMissingGoesOn) {
    auto window = RequiredItemWindow::Instance();
    window->Show(Missing({ItemCount::Of("1101", 5)}));
    auto list = window->Asset()->FindComponent<NeedPropSelectUI>();
    EXPECT_FALSE(list->buyButton->IsActive());    // there is only one
    auto sources = list->GetListAT()[0]->propRequiredSelectUI;
    // The last source in the row is the purchase for shells.
    sources->GetListAT()[sources->Count() - 1]->OnClick();
    Frame::Run(0.5f);
    // The window closes before the buyer goes on, so whatever he goes on to isn't covered by it.
    EXPECT_EQ(told, "closed any ");
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 5);

    told.clear();
    window->Show(Missing({ItemCount::Of("1101", 5), ItemCount::Of("1301", 2)}));
    Frame::Run(0.5f);
    EXPECT_TRUE(list->buyButton->IsActive());
    list->BuyAll();
    Frame::Run(0.5f);
    // Buying everything runs both callbacks, the one for all first; the single purchase above ran
    // only the second.
    EXPECT_EQ(told, "closed all any ");
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 10);
    // Both rounds are paid from the same 100 shells: five 1101 twice, and two 1301 once.
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell),
        100 - 2 * ItemModule->GetBuyPrice("1101", 5) - ItemModule->GetBuyPrice("1301", 2));
}

TEST_F(ItemWindows, WhatIsMissingFillsItsWindow) {
    List<Ref<ItemCount>> missing;
    float height = 0;
    for (auto item : {"1101", "1102", "1103", "1104"}) {
        missing.Add(ItemCount::Of(item, 1));
        RequiredItemWindow::Instance()->Show(Missing(missing));
        Frame::Run(0.5f);
        Shots::Keep("missing_" + Text(missing.Count()));
        // The old height comes out while the new one goes in. The first round has nothing to
        // compare with and checks the height against itself; the second and third rows add 176
        // each; with the fourth the panel stays as high as with three.
        const float before =
            std::exchange(height, RectTransform::Of(RequiredItemWindow::Instance()->Asset()->Find("Panel"))->Size().y);
        EXPECT_EQ(height - before, missing.Count() == 1 ? height : missing.Count() < 4 ? 176 : 0);
        RequiredItemWindow::CloseThis();
        Frame::Run(0.5f);
    }
}

/// Beams come with ships, and for shells; who has none changes diamonds for them.
TEST_F(ItemWindows, MaterialsAreSoldWhereTheyAreMissing) {
    // Looks for the sale by what it is, since its place among the sources may differ from row to
    // row. A failed ASSERT leaves only this lambda, not the test.
    const auto buy = [](int row) {
        const auto sources = RequiredItemWindow::Instance()
                                 ->Asset()
                                 ->FindComponent<NeedPropSelectUI>()
                                 ->GetListAT()[row]
                                 ->propRequiredSelectUI->GetListAT();
        const auto sale = sources.Find([](auto& one) { return one->template GetIData<PropRequiredSelectData>()->IsBought(); });
        ASSERT_TRUE(sale);
        EXPECT_TRUE(sale->buyBtn->IsActive());
        sale->OnClick();
    };
    auto window = RequiredItemWindow::Instance();
    window->Show(Missing({ItemCount::Of(ItemId::Beam, 2), ItemCount::Of(ItemId::JumpTime, 1)}));
    Frame::Run(0.5f);
    buy(0);
    Frame::Run(0.1f);
    // Row 0 again: the beams are bought and their row is gone, so the sandglass has moved up. Were
    // it still the beams, there would be four of them below.
    buy(0);
    Frame::Run(0.5f);
    // Told once for two purchases: the request is done only when its last row is.
    EXPECT_EQ(told, "closed any ");
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Beam), 2);

    told.clear();
    ItemModule->RemoveAllItem(ItemId::Shell);
    ItemModule->AddItem(ItemId::Diamond, 5);
    window->Show(Missing({ItemCount::Of(ItemId::Beam, 2)}));
    Frame::Run(0.5f);
    buy(0);
    Frame::Run(0.5f);
    ASSERT_TRUE(ItemConversionWindow::Instance()->IsOpen());
    // One yes does both steps: it changes the diamonds and finishes the purchase. Two of the five
    // diamonds go, and two beams join the two from before.
    ItemConversionWindow::Instance()->Control()->OnConfirm();
    Frame::Run(0.5f);
    EXPECT_EQ(told, "closed any ");
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Beam), 4);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Diamond), 3);
}

/// A new player hears when the shop opens, and stays with his question.
TEST_F(ItemWindows, WhatComesLaterStaysClosed) {
    ObjectStateModule->SetUnlock(UnlockId::ShopingButton, false);
    auto window = RequiredItemWindow::Instance();
    window->Show(Missing({ItemCount::Of(ItemId::Diamond, 1)}));
    window->Asset()->FindComponent<NeedPropSelectUI>()->GetListAT()[0]->propRequiredSelectUI->GetListAT()[0]->OnClick();
    // Called directly as well, so the lock must hold in the shop itself and not only in the button
    // that leads there.
    ShopWindow::ShowBuyDiamond();
    Frame::Run(0.5f);
    EXPECT_FALSE(ShopWindow::Instance()->IsOpen());
    EXPECT_TRUE(window->IsOpen());
}

TEST_F(ItemWindows, TheStoreShowsWhatCameSinceItsLastLook) {
    const auto shown = [] {
        StoreWindow::Instance()->Show();
        Frame::Run(0.5f);
        const int count = StoreWindow::Instance()->Control()->propSelectUI->Count();
        StoreWindow::Instance()->Close();
        Frame::Run(0.5f);
        return count;
    };
    // The shells from the setup are no goods on the shelf, so the list begins empty.
    EXPECT_EQ(shown(), 0);
    ItemModule->AddItem("1101", 3);
    EXPECT_EQ(shown(), 1);
}

TEST_F(ItemWindows, AFullStoreOffersToSellWhatHeHasMostOf) {
    // Gives the id on the card that the store opens by itself, or nothing if the card is hidden.
    const auto offered = [] {
        StoreWindow::Instance()->Show();
        Frame::Run(0.5f);
        const auto& info = StoreWindow::Instance()->Control()->itemInfoUI;
        const string id = info->entity->IsActive() ? info->itemId : string();
        StoreWindow::Instance()->Close();
        Frame::Run(0.5f);
        return id;
    };
    // The largest number is neither the first nor the last added, so the order of the adds can't
    // pass for the right answer.
    for (auto& [id, count] : {std::pair{"1101", 3}, {"1103", 5}, {"1102", 4}}) ItemModule->AddItem(id, count);
    EXPECT_EQ(offered(), "") << "he can make it larger, with shells for what is missing";
    // Without shells the way to a larger store is closed, and selling is what remains.
    ItemModule->RemoveAllItem(ItemId::Shell);
    EXPECT_EQ(offered(), "1103");
    StoreWindow::Instance()->Show();
    Frame::Run(0.5f);
    const auto& info = StoreWindow::Instance()->Control()->itemInfoUI;
    info->Hide();
    // No frame runs between the sale and the check, so the card has to come back within this call.
    ItemModule->SellItem("1103", 1);
    EXPECT_TRUE(info->entity->IsActive()) << "one sold is not enough";
}

/// So many packs are given and opened at once.
static void OpenAll(const string& packId, int count) {
    ModuleControl::ItemModule->AddItem(packId, count);
    ModuleControl::ItemModule->UseItem(packId);
    Frame::Run(0.3f);
    auto choice = ItemCountSelectWindow::Instance()->Control();
    // The slider decides how many are opened; set to the full count, it leaves no pack over.
    choice->slider->Value(float(count));
    choice->ClickConfirm();
    Frame::Run(0.5f);
}

TEST_F(ItemWindows, APackShowsAllThatWasInIt) {
    OpenAll("5501", 12);
    const auto cards = TreasureRewardWindow::Instance()->Control()->treasureRewardSelectUI->GetListAT();
    // Twelve packs make four cards, because equal things are added up on one card.
    EXPECT_EQ(cards.Count(), 4);
    for (auto& card : cards) {
        const auto shown = card->GetIData<TreasureRewardSelectData>();
        // A card knows its item only by name, so the id is looked up. The stock can equal the
        // number on the card only for things he had none of before.
        EXPECT_EQ(shown->count, ItemModule->GetItemCount(ItemCfg::Instance()->GetDataByName(shown->name)->ItemId)) << shown->name;
    }
}

TEST_F(ItemWindows, AStoneOpenedAtHomeCountsAsInTheMuseum) {
    OpenAll("10011", 3);
    EXPECT_EQ(ItemModule->GetItemCount("10011"), 0);
    EXPECT_TRUE(TreasureRewardWindow::Instance()->IsOpen());
    // Counted by the stone, not by the opening: three at once are three.
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::IdentificationFossils), 3);
}

TEST_F(ItemWindows, AWayToABuildingThatIsStillToComeSaysSo) {
    auto window = RequiredItemWindow::Instance();
    window->Show(Missing({ItemCount::Of("5217", 1)}));
    const auto sources = window->Asset()->FindComponent<NeedPropSelectUI>()->GetListAT()[0]->propRequiredSelectUI->GetListAT();
    // Found by its kind, because an item can have several sources.
    const auto fountain = sources.Find(
        [](auto& one) { return one->template GetIData<PropRequiredSelectData>()->sourceType == ItemSourceType::Building; });
    ASSERT_TRUE(fountain);
    fountain->OnClick();
    Frame::Run(0.5f);
    EXPECT_FALSE(window->IsOpen());
    EXPECT_TRUE(AlertWindow::Instance()->IsOpen());
    // The alert is a shared window and would otherwise stay open for the next test.
    AlertWindow::Instance()->Close();
}

TEST_F(ItemWindows, WhoTradesForWhatIsMissingStaysWhereHeIs) {
    // Opened first, so that it lies under the request and must outlast both windows above it.
    StoreWindow::Instance()->Show();
    auto window = RequiredItemWindow::Instance();
    window->Show(Missing({ItemCount::Of(ItemId::Pickaxe, 1)}));
    Frame::Run(0.5f);
    window->Asset()->FindComponent<NeedPropSelectUI>()->GetListAT()[0]->propRequiredSelectUI->GetListAT()[0]->OnClick();
    Frame::Run(0.5f);
    EXPECT_FALSE(window->IsOpen());
    ASSERT_TRUE(ItemConversionWindow::Instance()->IsOpen());
    ItemConversionWindow::Instance()->Control()->OnConfirm();
    Frame::Run(0.5f);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Pickaxe), 1);
    EXPECT_TRUE(StoreWindow::Instance()->IsOpen());
}

TEST_F(ItemWindows, ATradeThatIsTooDearOffersDiamonds) {
    auto window = ItemConversionWindow::Instance();
    window->Show(ItemModule->GetConversionWindowParam(ItemId::Shell, {}, true));
    window->Asset()->Find("unlockBtns")->GetComponent<Button>()->Click();
    EXPECT_TRUE(AlertWindow::Instance()->IsOpen());
    // The alert only asks; until he answers, all 100 shells are still his.
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 100);
    AlertWindow::Instance()->Close();
}

TEST_F(ItemWindows, AYesSpendsTheItemsOnce) {
    int count = 0;
    auto param = New<PropAlertParam>();
    param->itemCounts = {ItemCount::Of(ItemId::Shell, 10)};
    param->confirmAction = {nullptr, [&count] { ++count; }};
    PropAlertWindow::Instance()->ShowAddWindow(param);
    // The second call stands for a quick double tap. It must neither take another ten, which would
    // leave 80, nor run the action again.
    for (int i = 0; i < 2; ++i) PropAlertWindow::Instance()->OnConfirm();
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Shell), 90);
    EXPECT_EQ(count, 1);
}

TEST_F(ItemWindows, WhatIsMissingIsAskedForBeforeTheQuestion) {
    int count = 0;
    auto param = New<PropAlertParam>();
    param->itemCounts = {ItemCount::Of("1101", 2)};
    param->unEnoughtShowItems = true;
    param->confirmAction = {nullptr, [&count] { ++count; }};
    auto question = PropAlertWindow::Instance();
    question->ShowAddWindow(param);
    Frame::Run(0.5f);
    EXPECT_FALSE(question->IsOpen());
    ASSERT_TRUE(RequiredItemWindow::Instance()->IsOpen());
    auto sources =
        RequiredItemWindow::Instance()->Asset()->FindComponent<NeedPropSelectUI>()->GetListAT()[0]->propRequiredSelectUI;
    // Buys the two that are missing, after which the question comes back by itself.
    sources->GetListAT()[sources->Count() - 1]->OnClick();
    Frame::Run(1);
    ASSERT_TRUE(question->IsOpen());
    // Buying is not yet a yes: the action waits for the confirmation, which then takes the two
    // just bought.
    EXPECT_EQ(count, 0);
    question->OnConfirm();
    EXPECT_EQ(ItemModule->GetItemCount("1101"), 0);
    EXPECT_EQ(count, 1);
}

TEST_F(ItemWindows, ATapElsewherePutsTheCardAway) {
    ItemModule->AddItem("1101", 3);
    StoreWindow::Instance()->Show();
    Frame::Run(0.5f);
    auto control = StoreWindow::Instance()->GetComponent<PropListUIControl>();
    control->OnSelectProp(control->propSelectUI->GetListAT()[0]);
    Frame::Run(0.1f);
    // Down and up each get a frame of their own, so the input is handled as a real tap in the
    // middle of the place.
    const auto press = [](const Ref<Entity>& place) {
        for (auto kind : {InputKind::PointerDown, InputKind::PointerUp}) {
            Input::Feed({.kind = kind, .pointer = -1, .position = place->rect->WorldRect().Center()});
            Frame::Step();
        }
    };
    auto card = control->itemInfoUI;
    // A tap on the card itself must not close it, or its own controls could not be used.
    press(card->icon->entity);
    EXPECT_TRUE(card->entity->IsActive());
    // The tags lie outside the card, so this tap puts it away.
    press(control->propTagSelectUI->entity);
    EXPECT_FALSE(card->entity->IsActive());
}
