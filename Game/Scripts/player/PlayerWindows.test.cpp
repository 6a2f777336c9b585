/*
 * Drives the windows for levels, rewards, unlocks and comfort wishes the way a player would, by
 * pressing buttons or calling their handlers and then running frames. Much of it is about order: a
 * reward has to be closed before the next one or the level-up tips may open, and queued actions
 * wait for the tips. The windows are shared instances, so a test reads its results from the same
 * object that the game code opened. Times in the Frame calls are part of what is tested, since
 * some taps count only after a while.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "player/LevelUpTipsWindow.h"
#include "player/LivabilityTaskWindow.h"
#include "player/LivabilityWindow.h"
#include "player/NextLevelRewardWindow.h"
#include "player/PlayerModule.h"
#include "production/WishDiskData.h"
#include "progress/TreasureRewardWindow.h"
#include "progress/UniqueRandomPackWindow.h"
#include "progress/UnlockFunctionTipWindow.h"
#include "progress/UnlockNewNPCWindow.h"
#include "progress/UpgradeTaskWindow.h"
#include "tasks/TaskModule.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"

static string TextOf(const Ref<VokWindow>& window, const char* name) {
    return window->Asset()->Find(name)->FindComponent<LocalizationLabel>(true)->CurrentText();
}
// Finds the button by the text it shows and clicks the first match. FAIL leaves only this helper,
// so the calling test is marked as failed but carries on.
static void Press(const Ref<VokWindow>& window, const char* text) {
    for (auto& button : window->Asset()->FindComponents<Button>())
        if (auto label = button->FindComponent<LocalizationLabel>(); label && label->CurrentText() == text)
            return button->Click();
    FAIL() << "no button " << text;
}

TEST(LevelUpTips, ShowWhatIsNewAndThenTheStoryGoesOn) {
    const HeardLog log{"对话数据对应的场景单位不存在：MuXu"};    // he speaks, but there is no island
    auto& player = ModuleControl::PlayerModule;
    // Adds exactly what the level needs, so the player arrives at level 2; the window for the next
    // level then speaks of level 3.
    player->AddExp(player->GetLevelUpNeedExp());
    Frame::Run(0.5f);
    auto tips = LevelUpTipsWindow::Instance();
    ASSERT_TRUE(tips->IsOpen());
    EXPECT_TRUE(Contains(TextOf(tips, "levelText"), "2"));
    EXPECT_GT(tips->Asset()->Find("levelUpTipsSelectUI_Building")->GetComponent<LevelUpTipsSelectUI>()->Count(), 0);
    Press(tips, "看看下一级");
    Frame::Run(0.5f);
    auto next = NextLevelRewardWindow::Instance();
    ASSERT_TRUE(next->IsOpen());
    EXPECT_TRUE(Contains(TextOf(next, "nextDescLabel"), "3级"));
    EXPECT_FALSE(tips->Asset()->IsActive());    // two windows on top of each other confuse
    next->Close();
    Frame::Run(0.5f);
    bool hasRun = false;
    // Queued while the tips are open, so it must not run until the player has pressed the last
    // button.
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [&hasRun](CheckActionEnd end) {
        hasRun = true;
        end();
    }});
    EXPECT_FALSE(hasRun);
    Press(tips, "太好了");
    // Waits at most 50 * 0.1 = 5 seconds and stops as soon as the action has run. If it never
    // runs, the check below fails instead of the loop hanging.
    for (int i = 0; i < 50 && !hasRun; ++i) Frame::Run(0.1f);
    EXPECT_TRUE(hasRun);
    EXPECT_FALSE(tips->IsOpen());
}

/// The second reward comes once the first has faded.
TEST(LevelUpTips, WaitForTheLastReward) {
    const auto tips = LevelUpTipsWindow::Instance();
    const auto rewards = TreasureRewardWindow::Instance();
    // Both rewards are asked for at once, and the level comes while they are still waiting. The
    // tips have to stand behind both, not just behind the one on screen.
    for (int reward = 1; reward <= 2; ++reward) TreasureRewardWindow::ShowRewards({ItemCount::Of(ItemId::Coin, reward)});
    ModuleControl::PlayerModule->AddExp(ModuleControl::PlayerModule->GetLevelUpNeedExp());
    for (int reward = 1; reward <= 2; ++reward) {
        // Sixty steps of 1/60 make one second, time enough for the next reward to open and for
        // tips that don't wait to show themselves.
        for (int i = 0; i < 60; ++i) Frame::Step(1 / 60.0f);
        EXPECT_TRUE(rewards->IsOpen()) << reward;
        EXPECT_FALSE(tips->IsOpen()) << reward;
        rewards->Close();
    }
    Frame::Run(1);
    EXPECT_TRUE(tips->IsOpen());
}

TEST(TreasureReward, EachOneIsSeen) {
    int ends = 0;
    const CheckActionEnd end = {nullptr, [&ends] { ++ends; }};
    auto window = TreasureRewardWindow::Instance();
    // "5001" comes twice and is added up, 10 + 20 = 30, so three entries make two cards. The
    // second call finds the window in use and has to wait its turn.
    TreasureRewardWindow::ShowRewards({ItemCount::Of("5001", 10), ItemCount::Of("5006", 5), ItemCount::Of("5001", 20)}, end);
    TreasureRewardWindow::ShowRewards({ItemCount::Of("1101", 0)}, end);
    auto cards = window->Asset()->FindComponent<TreasureRewardSelectUI>();
    ASSERT_EQ(cards->Count(), 2);
    EXPECT_EQ(cards->GetListAT()[0]->countText->CurrentText(), "x30");
    Frame::Run(0.3f);
    Press(window, "收下");    // so fast nobody has read it
    Frame::Run(0.3f);
    // The first press came after 0.3 seconds and did nothing. The next, at 0.6 seconds, closes the
    // reward and runs its end once.
    EXPECT_EQ(ends, 0);
    Press(window, "收下");
    Frame::Run(1);
    EXPECT_EQ(ends, 1);
    // The window is open again with the second reward, whose own end has not run yet. A count of 0
    // shows no number at all, not "x0".
    ASSERT_TRUE(window->IsOpen());
    EXPECT_EQ(cards->Count(), 1);
    EXPECT_EQ(cards->GetListAT()[0]->countText->CurrentText(), "");
}

// The first tip ends without a tap, somewhere between 2.8 and 3.8 seconds. The window for new
// neighbours waits for one, but doesn't take it too early.
TEST(UnlockTips, LeaveByThemselves) {
    auto param = New<UnlockFunctionTipUIParam>();
    bool hasEnded = false;
    param->funcName = "建造";
    param->onShowEnd = {nullptr, [&hasEnded] { hasEnded = true; }};
    UnlockFunctionTipWindow::Instance()->Show(param);
    Frame::Run(2.8f);
    EXPECT_FALSE(hasEnded);
    Frame::Run(1);
    EXPECT_TRUE(hasEnded);

    auto news = New<UnlockNewNPCParam>();
    news->npcId = {"XiaoHu", "TanTan"};
    auto window = UnlockNewNPCWindow::Instance();
    window->Show(news);
    Frame::Run(1);
    // A tap after one second is ignored. The same tap after 1 + 0.5 + 1 = 2.5 seconds closes the
    // window.
    window->Internal_ClickModal();
    Frame::Run(0.5f);
    EXPECT_TRUE(window->IsOpen());
    // Two neighbours share one label, with their names joined by this mark.
    EXPECT_TRUE(Contains(TextOf(window, "nameLabel"), "、"));
    Frame::Run(1);
    window->Internal_ClickModal();
    Frame::Run(0.5f);
    EXPECT_FALSE(window->IsOpen());
}

TEST(Comfort, AWishIsThankedForAndTheLevelItBringsWaits) {
    auto& tasks = ModuleControl::TaskModule;
    for (auto* id : {"W401", "W501"}) tasks->StartTaskEvent(id, false, false);
    BaseModule::WishDiskData()->RemoveWishWaitBuilding("4502");     // Cloverly has told it, Russet still waits
    BaseModule::WishDiskData()->wishWaitTaskEventIdList.Clear();    // also after a restart
    auto window = LivabilityTaskWindow::Instance();
    window->Show();
    Frame::Run(0.3f);
    // Asks for the list anew on each call, because the notes may change once a reward has been
    // taken.
    const auto notes = [&] { return window->Control()->livabilityTaskItemSelectUI->GetListAT(); };
    // The order is checked too. W401 was started as well but must not be listed.
    EXPECT_EQ(notes().Select([](auto& note) { return note->taskEventVO->TaskEventId; }), (List<string>{"W501", "W601", "W701"}));
    EXPECT_EQ(notes()[0]->rewardList->Count(), 2);
    EXPECT_TRUE(notes()[0]->jumpToBtn->IsActive());
    EXPECT_EQ(notes()[1]->levelLabel->CurrentText(), "6级");

    auto& player = ModuleControl::PlayerModule;
    // Leaves the player one point short: with a need of 100 and 30 already there, 69 are added and
    // he stands at 99. The wish's reward then tips him over.
    player->AddExp(player->GetLevelUpNeedExp() - player->GetExp() - 1);    // the next bit of experience brings a level
    const auto note = notes()[0];
    // The second tap falls on a note whose reward is already taken and must bring nothing more.
    for (int tap = 0; tap < 2; ++tap) note->OnClickGetReward();
    EXPECT_TRUE(notes()[0]->endTips->IsActive());
    Frame::Run(1.5f);
    ASSERT_TRUE(TreasureRewardWindow::Instance()->IsOpen());
    // The level has been reached by now, but its tips must not cover the open reward.
    EXPECT_FALSE(LevelUpTipsWindow::Instance()->IsOpen());
    TreasureRewardWindow::Instance()->Asset()->Find("Close")->GetComponent<Button>()->Click();
    Frame::Run(0.5f);
    // If the second tap had brought another reward, it would stand here in place of the first.
    EXPECT_FALSE(TreasureRewardWindow::Instance()->IsOpen());
    Frame::Run(2);    // the notice of the wish goes first
    EXPECT_TRUE(LevelUpTipsWindow::Instance()->IsOpen());
}
// Goes from the comfort window, which is empty at first, to its details and on to building. That
// last step is refused here, so the details stay open.
TEST(Comfort, ItsWindowsLeadToEachOther) {
    LivabilityWindow::Instance()->Show();
    Frame::Run(0.3f);
    EXPECT_TRUE(LivabilityWindow::Instance()->Control()->emptyTip->IsActive());
    LivabilityWindow::Instance()->Control()->OnClickDetailInfo();
    Frame::Run(0.3f);
    ASSERT_TRUE(LivabilityDetailWindow::Instance()->IsOpen());
    EXPECT_EQ(LivabilityDetailWindow::Instance()->Control()->wishBoardTipLabel->CurrentText(), "建造心愿建筑");
    LivabilityDetailWindow::Instance()->Control()->OnClickJumpToUI();
    EXPECT_TRUE(LivabilityDetailWindow::Instance()->IsOpen()) << "a newcomer can't build yet";
}
