/*
 * Plays the message strips in running frames and checks what stands on the screen: gains,
 * production points, task rewards, favour, order tracking, achievements, the tip bubble and names
 * in rich text. The tests let a stretch of time pass with Frame::Run and then read the scene, so
 * their figures hang on the lengths of the tweens and on StaySeconds. Many end with
 * TipsModule->OnPlayerLeft, which removes the strip, so that the next test begins with a new one.
 */
#include <gtest/gtest.h>
#include "Tests/Shots.h"
#include "frame/PlayerLeft.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/UIExtensionModule.h"
#include "ui/messages/GetItemTips.h"
#include "ui/messages/AchievementMessage.h"
#include "ui/messages/AddFavorabilityMessage.h"
#include "ui/messages/OrderTrackingTips.h"
#include "ui/messages/PropDowningTip.h"
#include "config/story/DialogueCfg.h"
#include "config/tasks/AchievementCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "progress/OrderDiskData.h"
#include "production/SLGModule.h"
#include "progress/OrderModule.h"
#include "town/build/InputControlModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Canvas.h"
#include "ui/messages/TaskCompleteTips.h"
#include "config/tasks/TaskEventCfg.h"
#include "util/CheckActionList.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "localization/RichTagManager.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"

namespace {
struct Gains : testing::Test, ModuleControl {
    Gains() {
        // A layer that is already there is kept; only without one does the window's container
        // serve.
        if (!UIExtensionModule->GetMessageLayer()) UIExtensionModule->SetMessageLayer(Visitor::Window->GetContainer());
        layer = UIExtensionModule->GetMessageLayer();
    }
    // Gives null once the strip is gone, which the tests use to see that leaving has cleared it.
    Ref<GetItemTips> Strip() const { return layer->FindComponent<GetItemTips>(true); }
    Ref<BaseRightUpStoreTips> Card(RightUpStoreTipsType type) const {
        return Strip()->rightUpStoreTips.Find([&](auto& card) { return card->RightUpStoreTipsType == type; });
    }
    // Parked pictures must not be among these, since the tests expect 0 after the last landing.
    int InTheAir() const { return Strip()->fromTransform->FindComponents<GetItemTipsItemUI>().Count(); }
    Ref<Entity> layer;
    Vector3 field{600, 400, 0};
};
}    // namespace

TEST_F(Gains, FlyToTheirCardsAgainAndAgainAndInTheNextTown) {
    // The second time in a town uses pooled pictures and cards that have been open before; the
    // second town needs a whole new strip, since the first one went with the player.
    for (auto* town : {"first", "next"}) {
        for (int time = 1; time <= 2; ++time) {
            SCOPED_TRACE(Format("{0} town, time {1}", town, time));
            TipsModule->ShowGetItemTips("1101", 3, field);
            TipsModule->ShowGetItemTips(ItemId::Exp, 20, field);
            TipsModule->ShowGetItemTips(ItemId::Coin, 80, field);
            // After 0.6 seconds all three are still under way, though they were started in the
            // same frame.
            Frame::Run(0.6f);
            EXPECT_EQ(InTheAir(), 3);
            Frame::Run(0.4f);
            Shots::Keep(Format("gains_{0}_{1}", town, time));
            EXPECT_TRUE(Card(RightUpStoreTipsType::Store)->IsOpen());
            EXPECT_TRUE(Card(RightUpStoreTipsType::Exp)->IsOpen());
            EXPECT_TRUE(Card(RightUpStoreTipsType::Package)->IsOpen());
            // Each of the three items has a card of its own kind, so none falls through to Any.
            EXPECT_FALSE(Card(RightUpStoreTipsType::Any)->IsOpen());
            EXPECT_EQ(Card(RightUpStoreTipsType::Package)->storeCapacity->CurrentText(),
                Text(ItemModule->GetCoin()));    // what he holds
            // 1.7 seconds after the start all have landed, and only now have the cards counted
            // them.
            Frame::Run(0.7f);
            EXPECT_EQ(InTheAir(), 0);
            // Also 3 the second time and not 6: a card that has closed begins its count anew.
            EXPECT_EQ(Card(RightUpStoreTipsType::Store)->addCount, 3);
            EXPECT_EQ(Card(RightUpStoreTipsType::Exp)->storeCapacity->CurrentText(), "+20");
            Frame::Run(3);
            EXPECT_FALSE(Card(RightUpStoreTipsType::Store)->IsOpen());
        }
        TipsModule->ShowGetItemTips(ItemId::Coin, 80, field);
        // The coins are still flying here, so their end callback must cope with a strip that is
        // gone.
        TipsModule->OnPlayerLeft();    // what is in the air goes with the town
        Frame::Run(2);
        EXPECT_FALSE(Strip());
    }
}

TEST_F(Gains, ThePurseTellsWhatIsInItAfterEachOfThem) {
    for (int time = 0; time < 3; ++time) {    // the card is still there from the last one
        // The coins go into the purse before the tip is shown, because this card tells the whole
        // holding and not the gain of 10.
        ItemModule->AddItem(ItemId::Coin, 10, CurrencySourceType::OrderReward, "");
        TipsModule->ShowGetItemTips(ItemId::Coin, 10, field, Vector3(0), false);
        Frame::Run(1.4f);
        EXPECT_TRUE(Card(RightUpStoreTipsType::Package)->IsOpen());
        EXPECT_EQ(Card(RightUpStoreTipsType::Package)->storeCapacity->CurrentText(), Text(ItemModule->GetCoin()));
    }
    TipsModule->OnPlayerLeft();
}

TEST_F(Gains, ReachANamedPlace) {
    auto chest = New<Entity>("chest", layer);
    // Switched off while the component is added, so that path is set before OnAwake copies it to
    // initPath and OnEnable registers it.
    chest->SetActive(false);
    auto target = chest->AddComponent<GetItemTipTargetUI>();
    target->path = ShowGetItemTips_UIPath::Fishing_ChestUI;
    chest->SetActive(true);
    target->SetPathExtension("3");
    EXPECT_EQ(TipsModule->tipUIMap.Get("Fishing/ChestUI/3"), chest);

    List<string> arrived;
    // The listener is bound to the chest and writes to a local list, which is why the chest is
    // destroyed before the test ends.
    TipsModule->TipsEvent->AddListener(TipsEventName::ShowGetItemTips_UI, {chest, [&](string path) { arrived.Add(path); }});
    auto data = New<ShowGetItemTipsData_UI>();
    data->selfUI = New<Entity>("fish", layer);
    data->targetUIPath = target->path;
    for (int time = 1; time <= 2; ++time) {
        // Each flight ends with the piece switched off, so it must be switched on again for the
        // second one.
        data->selfUI->SetActive(true);
        TipsModule->ShowGetItemTips_UI(data, EaseMethod::linear);
        Frame::Run(1);
        EXPECT_FALSE(data->selfUI->IsActive());
        EXPECT_EQ(arrived.Count(), time);
    }
    auto gain = New<ShowGetItemTipsData>();    // an item with an end of its own feeds no card
    gain->ItemId = ItemId::Coin;
    // A point other than zero makes OnShowMessage skip CardOf, so even coins leave the Package
    // card closed. The arrival comes back as an event with targetUIPath.
    gain->ToPoint = {100, 100, 0};
    gain->targetUIPath = "there";
    TipsModule->ShowGetItemTips(gain);
    Frame::Run(2);
    EXPECT_EQ(arrived.Last(), "there");
    EXPECT_FALSE(Card(RightUpStoreTipsType::Package)->IsOpen());
    TipsModule->OnPlayerLeft();
    chest->Destroy();
}

TEST_F(Gains, ProductionPointsCountUp) {
    TipsModule->ShowProductionPointsTips(5, field);
    Frame::Run(0.5f);
    auto counter = Strip()->productionPointTipsUI;
    EXPECT_TRUE(counter->IsOpen());
    // Read while the points are still flying; 1.9 seconds after the start the counter must stand 5
    // higher, and one second later it has closed.
    const float before = counter->currentCount;
    Frame::Run(1.4f);
    EXPECT_EQ(counter->currentCount, before + 5);
    Frame::Run(1);
    EXPECT_FALSE(counter->IsOpen());
    TipsModule->OnPlayerLeft();
}

// Three gains, 0.2 seconds apart, raise the cache by 5, 8 and then 12 in all, while the counter
// keeps showing the old number because none has landed. Once all are down it shows 12 more, so a
// later gain must not overwrite an earlier one.
TEST_F(Gains, ProductionPointsOfASwipeAddUp) {
    const int before = SLGModule->ProductionPointsCache();
    for (int points : {5, 3, 4}) {
        SLGModule->ProductionPointsCache(SLGModule->ProductionPointsCache() + points);
        TipsModule->ShowProductionPointsTips(points, field);
        Frame::Run(0.2f);
        EXPECT_EQ(Strip()->productionPointTipsUI->currentCount, float(before));
    }
    Frame::Run(1.9f);
    EXPECT_EQ(Strip()->productionPointTipsUI->currentCount, float(before + 12));
    // Puts the cache back to where it was, as it would otherwise carry the 12 points into other
    // tests.
    SLGModule->ProductionPointsCache(before);
    TipsModule->OnPlayerLeft();
}

TEST_F(Gains, RewardsOfTasksShowThemselvesThenFly) {
    List<string> tasks, quiet;
    // Hidden tasks and tasks without rewards must raise no notice; the others must. The test needs
    // at least two of the latter.
    for (auto& row : TaskEventCfg::Instance()->ConfigList())
        (row->HideTask || row->RewardItemList.IsEmpty() ? quiet : tasks).Add(row->TaskEventId);
    auto notice = UIMes_TaskCompleteTips::Instance();
    if (!quiet.IsEmpty()) notice->OnCompleteTaskEvent(quiet[0]);
    EXPECT_TRUE(notice->taskEventId.empty());

    auto name = [&](int i) { return TaskEventCfg::Instance()->GetData(tasks[i])->GetSketch(); };
    notice->OnCompleteTaskEvent(tasks[0]);
    notice->OnCompleteTaskEvent(tasks[1]);    // waits until the first has been seen
    Frame::Run(0.5f);
    Shots::Keep("done");
    EXPECT_EQ(notice->message->taskName, name(0));
    // While the notice is being read nothing flies, so there is no strip yet.
    EXPECT_FALSE(Strip());
    Frame::Run(1.2f);
    Shots::Keep("done_flying");
    // 1.7 seconds in, each reward of the first task has a picture of its own in the air.
    EXPECT_EQ(InTheAir(), notice->message->itemCounts.Count());
    Frame::Run(0.6f);
    // At 2.3 seconds the second task, which was queued, has taken over the notice.
    EXPECT_EQ(notice->message->taskName, name(1));
    // The player leaves before the rewards of the second task have started, so three seconds later
    // there must still be no strip.
    TipsModule->OnPlayerLeft();
    Frame::Run(3);
    EXPECT_FALSE(Strip());    // nothing flies in the menu
    EXPECT_TRUE(UIMes_TaskCompleteTips::Instance());
    TipsModule->OnPlayerLeft();
    // Clears the list so that no notice left in it reaches the next test.
    CheckActionList::Clear();
}

TEST_F(Gains, FriendsShowThatTheyLikeThePlayerMore) {
    const auto gain = [](const string& unit, float value, const string& name) {
        auto data = New<AddFavorabilityData>();
        data->unitId = unit;
        data->favorability = value;
        data->overrideName = name;
        AddFavorabilityMessage::Show(data);
    };
    // One gain of each sort: a unit with its own name, and a text that stands in for it without
    // any unit.
    gain("MaiTun", 5, {});
    gain({}, 2.5f, "队伍");
    // The second card comes one interval after the first, so both must be there by now.
    Frame::Run(0.6f);
    Shots::Keep("friends");
    auto items = layer->FindComponents<AddFavorabilityItem>();
    ASSERT_EQ(items.Count(), 2);
    EXPECT_EQ(items[0]->unitName->CurrentText(), "麦囤");
    EXPECT_EQ(items[0]->addValue->CurrentText(), "+5");
    EXPECT_EQ(items[1]->overrideName->CurrentText(), "队伍");
    EXPECT_EQ(items[1]->addValue->CurrentText(), "+2.5");
    // Each card stays 3 seconds. At 3.6 seconds both are gone, provided the second came within the
    // first 0.6.
    Frame::Run(3);
    EXPECT_TRUE(layer->FindComponents<AddFavorabilityItem>().IsEmpty());

    gain("MaiTun", 5, {});    // the player leaves while it is shown, and comes back
    Frame::Run(0.6f);
    PlayerLeft::Leave();
    Frame::Run(0.1f);
    EXPECT_TRUE(layer->FindComponents<AddFavorabilityItem>().IsEmpty());
    gain("MaiTun", 5, {});
    Frame::Run(0.6f);
    // Exactly one: the new strip shows the new gain, and the card from before the player left has
    // not returned.
    EXPECT_EQ(layer->FindComponents<AddFavorabilityItem>().Count(), 1);
    TipsModule->OnPlayerLeft();
}

TEST_F(Gains, AnOrderSaysWhatItStillLacksAndMakesRoomForGains) {
    // The stock is fixed first: one of 1101 and none of 1102. The order wants 4 and 2, so 3 and 2
    // are missing.
    for (auto* id : {"1101", "1102"}) ItemModule->RemoveAllItem(id);
    ItemModule->AddItem("1101", 1);
    auto order = New<OrderTrackingTipsData>();
    order->npcId = NpcCfg::Instance()->ConfigList()[0]->NPCId;
    order->itemCounts = {ItemCount::Of("1101", 4), ItemCount::Of("1102", 2)};
    auto panel = UIMes_OrderTrackingTips::Instance();
    const auto missing = [&] {
        return panel->orderTrackingItemSelectUI->GetListAT().Select(
            [](auto& item) { return item->template GetIData<OrderTrackingItemSelectData>()->itemCount->Count; });
    };
    panel->ShowMessage(order);
    Frame::Run(0.5f);
    Shots::Keep("order");
    EXPECT_EQ(missing(), (List<int>{3, 2}));
    TipsModule->ShowGetItemTips(ItemId::Coin, 80, field);
    Frame::Run(0.5f);
    // The panel fades out for the gain and is back once the cards have gone.
    EXPECT_EQ(panel->canvasGroup->alpha, 0);
    Frame::Run(2);
    EXPECT_EQ(panel->canvasGroup->alpha, 1);
    for (auto* text : {"一", "二"}) {    // windows have their × there, and one may follow another
        AlertWindow::Tell(text);
        Frame::Run(0.3f);
        EXPECT_EQ(panel->canvasGroup->alpha, 0) << text;
        Visitor::Window->CloseAll(true);
        Frame::Run(0.4f);
        // Still hidden 0.4 seconds after the window closed, so that a second window following at
        // once does not make the panel flash up in between.
        EXPECT_EQ(panel->canvasGroup->alpha, 0) << text;
    }
    Frame::Run(0.5f);
    EXPECT_EQ(panel->canvasGroup->alpha, 1);
    // 1 + 3 covers the 4 wanted, so the first entry drops out and only the 2 of the other remain.
    // No frame runs in between: the list must follow the stock at once.
    ItemModule->AddItem("1101", 3);
    EXPECT_EQ(missing(), List<int>{2});
    ItemModule->AddItem("1102", 2);
    Frame::Run(0.5f);
    Shots::Keep("order_complete");
    EXPECT_EQ(panel->npcName->CurrentText(), "订单完成！");
    EXPECT_FALSE(panel->ItemPanel->IsActive());

    OrderModule->SetOrderTrackingTipsData(order);    // it stands beside fields and workshops only
    // Makes the panel look again at where the player is; outside those places it must hide even
    // with an order set.
    InputControlModule->InputControlEvent->PostEvent(InputControlEventName::OnCellViewChanged);
    Frame::Run(0.5f);
    EXPECT_FALSE(panel->tween->TweenTarget()->IsActive());
    TipsModule->OnPlayerLeft();
}

TEST_F(Gains, AchievementsShowTheirSteps) {
    const string achievement = AchievementCfg::Instance()->ConfigList()[0]->AchievementId;
    const auto steps = AchievementTaskEventCfg::Instance()->GetTaskIdsByGroupId(achievement);
    // The loop shows two different steps, so the first achievement needs at least two.
    ASSERT_GT(steps.Count(), 1);
    int ended = 0;
    for (int time = 0; time < 2; ++time) {
        auto tip = New<AchievementTipData>();
        tip->achievementId = achievement;
        tip->showingTaskId = steps[time];
        tip->onShowEnd = {nullptr, [&ended] { ++ended; }};
        AchievementMessage::Show(tip);
        Frame::Run(1.2f);
        Shots::Keep(Format("achievement_{0}", time));
        const auto stamps = layer->FindComponent<AchievementTipItem>()->progress->GetListAT();
        ASSERT_EQ(stamps.Count(), steps.Count());
        // Only the step just shown has its stamp. A step the player has completed would light up
        // too, so this holds for a player who has done none of them.
        for (int i = 0; i < steps.Count(); ++i) EXPECT_EQ(stamps[i]->completeIcon->IsActive(), i == time);
        // 4.2 seconds have passed, more than the 3.5 of StaySeconds. The card is destroyed, and
        // its OnDestroy calls onShowEnd once: 1 after the first card, 2 after the second.
        Frame::Run(3);
        EXPECT_EQ(ended, time + 1);
        EXPECT_FALSE(layer->FindComponent<AchievementTipItem>());
    }
}

TEST_F(Gains, NamesOfAchievementsFitInBothLanguages) {
    for (auto language : {LanguageId::Chinese, LanguageId::English}) {
        Visitor::Localization()->ChangeLanguage(language);
        auto tip = New<AchievementTipData>();
        tip->achievementId = AchievementCfg::Instance()->ConfigList()[0]->AchievementId;
        AchievementMessage::Show(tip);
        Frame::Run(0.5f);
        // One shown card serves as the measure: its label takes every title in turn, and the
        // height needed at the label's width must not exceed the height it has.
        const auto name = layer->FindComponent<AchievementTipItem>()->achievementName->SdfText();
        const Vector2 room = name->entity->rect->Size();
        for (auto& row : AchievementCfg::Instance()->ConfigList()) {
            name->text = row->AchievementTitle;
            EXPECT_LE(name->PreferredSize(room.x).y, room.y) << name->text;
        }
        // 4.5 seconds in all outlast the 3.5 of the card, so the next language does not find the
        // old one.
        Frame::Run(4);
    }
}

TEST_F(Gains, ABubbleHoldsWhatItShows) {
    auto bubble = PropDowningTip::Instance()->propTipInfo;
    // True if the part lies wholly within the message box; touching its edge is allowed.
    const auto holds = [&](const Rect& part) {
        const Rect whole = bubble->messageBox->rect->WorldRect();
        return part.x >= whole.x && part.Max().x <= whole.Max().x && part.y >= whole.y && part.Max().y <= whole.Max().y;
    };
    // Six first and then one: the box must fit again after shrinking, and no entry of the six may
    // be left over.
    for (int count : {6, 1}) {
        List<Ref<ItemCount>> items;
        for (int i = 0; i < count; ++i) items.Add(ItemCount::Of("1101", i + 1));
        bubble->ShowPropsTip(items, field);
        Frame::Run(0.1f);
        Shots::Keep(Format("bubble_{0}", count));
        auto shown = bubble->FindComponents<PropDowningTipsSelectItemUI>();
        EXPECT_EQ(shown.Count(), count);
        for (auto& item : shown) EXPECT_TRUE(holds(item->entity->rect->WorldRect())) << count;
    }
    bubble->ShowTip("小麦", "风一吹，整片田都在打哈欠。磨成面粉，烤成面包，大家就都醒了。", field);
    Frame::Run(0.1f);
    Shots::Keep("bubble_words");
    EXPECT_TRUE(holds(bubble->message->entity->rect->WorldRect()));
}

TEST(RichTagLoadData, NamesWhatThePlayerKnows) {
    const auto said = [](const string& text) { return RichTagManager::Instance()->CovertText(text); };
    string secret;
    // Looks for any item that unlocks above the player's level; the last one found is used.
    // Without such an item the assertion below ends the test.
    for (auto& [item, level] : BuildingObject_CombineCfg::Instance()->itemUnlockLevel)
        if (level > ModuleControl::PlayerModule->GetLevel()) secret = item;
    ASSERT_FALSE(secret.empty());
    // The name of an item still locked reads as three question marks, and the text after the tag
    // stays.
    EXPECT_EQ(said("<LoadData=ItemName#" + secret + ">!"), string(3, '?') + "!");
    // The content of the tag works with quotes as well as without them.
    EXPECT_EQ(said("<LoadData=\"ItemName#5001\">"), "金币");
    // A kind that is not known comes out as it was written, without the tag around it.
    EXPECT_EQ(said("<LoadData=\"Other#5001\">"), "Other#5001");
    // The name is set before the line is read, since the dialogue text puts the player's name into
    // its sentence.
    BaseModule::PlayerDiskData()->SetPlayerName("栗子");
    EXPECT_EQ(said(DialogueCfg::Instance()->GetData("FirstClick_YuXue_1")->MessageLC()), "给栗子的问好一份，请签收。");
}
