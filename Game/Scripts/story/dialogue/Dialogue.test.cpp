/*
 * Plays talks through the real dialogue window and checks what the player would see and when the
 * callers hear of the end. Most cases go through three helpers of the fixture: Talk opens a chain
 * of lines and adds a name to a shared string when it closes, Read lets time pass and taps, and
 * Shown gives the text on the panel or a dash once the window is closed. That shared string
 * therefore holds both the number and the order of the endings. Later cases cover the windows for
 * told stories, films and comics, where a dot stands for each ending.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "audio/AudioSource.h"
#include "config/story/DialogueCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TreasureRewardWindow.h"
#include "settings/SettingsModule.h"
#include "story/CGVideoWindow.h"
#include "story/DialogueData.h"
#include "story/DynamicComicsWindow.h"
#include "story/TextCGWindow.h"
#include "story/dialogue/DialogueCGWindow.h"
#include "story/dialogue/DialogueUI.h"
#include "story/dialogue/DialogueWindow.h"
#include "story/dialogue/PlayTextUI.h"
#include "ui/Controls.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"
#include "ui/lists/GameSelectUI.h"

namespace {

/// Talks of lines without a speaker, so that no island is needed.
struct Talks : testing::Test {
    void SetUp() override {
        Visitor::Window.Get();
        New<Entity>("camera")->AddComponent<Camera>()->entity->tag = "MainCamera";
    }
    // Chains are built from the back: the following line has to exist before it can be passed in,
    // as in Line("一", Line("二")), which shows 一 first.
    static Ref<DialogueData> Line(const string& text, const Ref<DialogueData>& next = nullptr) {
        auto line = New<DialogueData>();
        line->Message = text;
        line->dialogueId = "test";
        line->nextDialogueData = next;
        return line;
    }
    // The name is added only when the close action runs, so "AB" means that A's caller was told
    // before B's, and an empty string that nobody has been told yet.
    void Talk(const Ref<DialogueData>& first, const string& name) {
        auto data = New<OpenDialogueData>();
        data->dialogueData = first;
        data->closeAction = {nullptr, [this, name] { ended += name; }};
        DialogueWindow::Show(data);
    }
    static Ref<DialogueUI> Panel() { return DialogueWindow::Instance()->dialogueUI; }
    // The dash lets one comparison check both things: that the window is open and which line
    // stands in it.
    static string Shown() {
        return DialogueWindow::Instance()->IsOpen() ? Panel()->textUI->localizationLabel->CurrentText() : "-";
    }
    /// A tap finishes the line, the next one goes on.
    static void Read() {
        // A whole second lets a short line finish typing, so the one tap goes on to the next line
        // instead of merely completing this one.
        Frame::Run(1);
        Panel()->OnClickPlayText();
        Frame::Run(0.1f);
    }
    string ended;
};

}    // namespace

// B is asked for while A is still at its first line. It must not replace that line but follow A's
// last one, and A's caller hears nothing until B has been read as well.
TEST_F(Talks, WhatFallsIntoATalkIsReadAfterIt) {
    Talk(Line("一", Line("二")), "A");
    EXPECT_EQ(Shown(), "一");
    Talk(Line("三"), "B");
    EXPECT_EQ(Shown(), "一");
    Read();
    EXPECT_EQ(Shown(), "二");
    Read();
    EXPECT_EQ(Shown(), "三");
    EXPECT_EQ(ended, "");
    Read();
    EXPECT_EQ(Shown(), "-");
    EXPECT_EQ(ended, "AB");

    Talk(Line("四"), "C");    // and the next one begins as ever
    EXPECT_EQ(Shown(), "四");
    Panel()->SetDialogueToEnd();
    EXPECT_EQ(Shown(), "-");
    EXPECT_EQ(ended, "ABC");
}

// The second talk is asked for from within the first one's close action, at the moment the window
// is about to go. The new line must be standing there right after the tap, and one more reading
// must close the window for good.
TEST_F(Talks, ATalkThatFollowsFromAnotherKeepsTheWindow) {
    auto data = New<OpenDialogueData>();
    data->dialogueData = Line("一");
    data->closeAction = {nullptr, [this] { Talk(Line("二"), "B"); }};
    DialogueWindow::Show(data);
    Read();
    EXPECT_EQ(Shown(), "二");
    Read();
    EXPECT_EQ(Shown(), "-");
    EXPECT_EQ(ended, "B");
}

TEST_F(Talks, AClosedTalkComesAgainWithWhatIsUnread) {
    int begun = 0;
    auto second = Line("二");
    // Counts how often the line's own deeds are done. The line comes on show twice below, but the
    // count must stay at 1.
    second->startDialogueAction = {nullptr, [&] { ++begun; }};
    Talk(Line("一", second), "A");
    Read();
    Visitor::Window->CloseAll(true);    // as the beginning of a show does
    // The forced closing is no ending: A's caller is told only after the unread line has come back
    // and been read.
    EXPECT_EQ(ended, "");
    Frame::Run(0.2f);
    EXPECT_EQ(Shown(), "二");
    EXPECT_EQ(begun, 1);
    Read();
    EXPECT_EQ(Shown(), "-");
    EXPECT_EQ(ended, "A");
}

TEST_F(Talks, FriendsWhoComeTogetherLeaveThePlayerABreak) {
    // No town is loaded here, so the speakers of these configured talks have no unit in the scene,
    // which is what this message says.
    HeardLog log{"对话数据对应的场景单位不存在"};
    const auto window = DialogueWindow::Instance();
    const auto another = OpenDialogueData::Of("M311_Start", {}), aWord = OpenDialogueData::Of("M212_End", {});
    EXPECT_TRUE(window->HasTimeFor(*another));
    DialogueWindow::Show(OpenDialogueData::Of("M301_Start", {}));
    EXPECT_FALSE(window->HasTimeFor(*another));
    EXPECT_TRUE(window->HasTimeFor(*aWord));
    Frame::Run(7);    // he reads it
    Panel()->SetDialogueToEnd();
    EXPECT_FALSE(window->HasTimeFor(*another));
    Frame::Run(1.1f);    // what comes later follows from something else
    EXPECT_TRUE(window->HasTimeFor(*another));
}

/// The second gift comes once the first has faded: a quick display has many frames until then.
TEST_F(Talks, BeginWhenTheLastGiftHasBeenTaken) {
    Town::Load();
    Frame::Run(2);
    Panel()->SetDialogueToEnd();    // the island greets him
    Frame::Run(2);
    for (const float frame : {1 / 144.0f, 1 / 60.0f, Frame::TestStep}) {
        // Steps by the frame length under test until the time is used up: one second takes about
        // 60 steps at 1/60 and about 144 at 1/144, so a gap of a few frames between two gifts
        // cannot slip by unseen.
        const auto play = [&](float seconds) {
            for (float passed = 0; passed < seconds; passed += frame) Frame::Step(frame);
        };
        const auto show = [](int gift, const CheckActionEnd& end) {
            TreasureRewardWindow::ShowRewards({ItemCount::Of(ItemId::Diamond, gift)}, end);
        };
        show(1, {});
        // The third gift is not asked for until the second one ends, so it comes later than the
        // talk requested on the next line and must still be shown before it.
        show(2, {nullptr, [show] { show(3, {}); }});    // something follows from it
        Talk(Line("一"), "A");
        for (int gift = 1; gift <= 3; ++gift) {
            play(1);
            EXPECT_TRUE(TreasureRewardWindow::Instance()->IsOpen()) << gift;
            // Checked with the gift on show: the talk has been asked for but must not have opened
            // its window yet.
            EXPECT_EQ(Shown(), "-") << gift << " " << frame;
            TreasureRewardWindow::Instance()->Close();
        }
        play(1);
        EXPECT_EQ(Shown(), "一");
        Panel()->SetDialogueToEnd();
        // Gives the closed windows time to go before the next frame length begins the same round
        // again.
        play(2);
    }
}

/// Or a lesson would come first where a frame takes long.
TEST_F(Talks, AreExpectedInEachFrame) {
    // Stands in for something that asks in its own update whether a talk is due, and keeps the
    // answer of the latest frame.
    struct Lesson : Component {
        void Update() override { isPatient = DialogueWindow::Instance()->IsComing(); }
        bool isPatient = false;
    };
    Town::Load();
    Frame::Run(2);
    Panel()->SetDialogueToEnd();    // the island greets him
    Frame::Run(2);
    // This gift is never closed, so the talk behind it stays due for the whole test, through three
    // short frames (about 0.02 seconds) as well as three long ones (0.9 seconds).
    TreasureRewardWindow::ShowRewards({ItemCount::Of(ItemId::Diamond, 1)});
    Talk(Line("一"), "A");
    const auto lesson = New<Entity>("lesson")->AddComponent<Lesson>();
    for (const float frame : {1 / 144.0f, 0.3f}) {
        for (int i = 0; i < 3; ++i) Frame::Step(frame);
        EXPECT_TRUE(lesson->isPatient) << frame;
    }
}

TEST_F(Talks, AnAnswerLeadsOn) {
    auto asked = New<DialogueData>();
    asked->LoadDialogueId("Arrive_2");
    int chosen = -1;
    asked->onSelect = {nullptr, [&](int index) { chosen = index; }};
    // Done after the row has been loaded, so that the question itself needs no speaker on an
    // island.
    asked->SceneUnitId.clear();
    HeardLog log{"对话数据对应的场景单位不存在"};
    Talk(asked, "A");
    // The answers open only once the question has been typed, hence the wait before looking for
    // them.
    Frame::Run(1);
    auto answers = Panel()->selectDataUI;
    ASSERT_TRUE(answers->IsOpen());
    // Joins the talk while an answer is awaited. It must neither push the question aside nor come
    // before the lines to which the answer leads.
    Talk(Line("后来"), "B");
    Panel()->OnClickPlayText();    // the question stays
    EXPECT_TRUE(answers->IsOpen());
    // One choice has four effects to check: the list closes, the caller gets the index, the choice
    // is kept under the question's id, and the talk goes on with the line for that answer.
    answers->Select(0);
    EXPECT_FALSE(answers->IsOpen());
    EXPECT_EQ(chosen, 0);
    EXPECT_TRUE(ModuleControl::ObjectStateModule->HasDialogueSelect("Arrive_2", 0));
    EXPECT_EQ(Shown(), DialogueCfg::Instance()->GetData("Arrive_3")->MessageLC());
    Read();
    Read();
    EXPECT_EQ(Shown(), "后来");
    Read();
    EXPECT_EQ(ended, "AB");
}

// The first line belongs to all and is spoken, the second is a thought. Going from one to the
// other must swap the backgrounds and marks both ways, leaving none of the first kind lit.
TEST_F(Talks, AllSpeakAsTheIslandAndAThoughtHasItsClouds) {
    auto thought = Line("二"), all = Line("一", thought);
    all->SceneUnitId = DialogueObjectId::All;
    thought->dialogueType = DialogueType::Mind;
    Talk(all, "A");
    const auto panel = Cast<DialogueUIV2>(Panel());
    const auto head = panel->headUI[0];
    EXPECT_EQ(head->textUI->CurrentText(), "全员");
    EXPECT_EQ(head->imageUI->sprite, DialogueObjectCfg::Instance()->GetHeadImage(DialogueObjectId::All));
    EXPECT_TRUE(panel->talkBG->IsActive() && panel->tip->IsActive());
    Read();
    EXPECT_TRUE(panel->mindBG->IsActive() && panel->thought->IsActive());
    EXPECT_FALSE(panel->talkBG->IsActive() || panel->tip->IsActive());
}

// An id listed in a colour entry gets that entry's colour, an unknown one the defaults.
TEST_F(Talks, NamesHaveTheirColours) {
    auto colors = DialogueNameColorSO::Instance();
    auto& first = colors->DialogueNameColorMap[0];
    EXPECT_EQ(colors->GetNameBgColor(first->sceneUnitId[0]), first->nameBgColor);
    EXPECT_EQ(colors->GetNameBgColor("nobody"), colors->defaultBgColor);
    EXPECT_EQ(colors->GetNameTextColor("nobody"), colors->defaultTextColor);
}

// Each way out must call the end exactly once: tapping past the last page, however often, closing
// the window from outside, and reading a list of talks to its end.
TEST_F(Talks, StoriesAreToldOnceAndEndOnce) {
    const Action<> end{nullptr, [this] { ended += "."; }};
    TextCGWindow::Show(end, {"甲", "乙"});
    auto tale = TextCGWindow::Instance()->textCGUI;
    const auto shown = [&] { return tale->playTextUI->localizationLabel->CurrentText(); };
    EXPECT_EQ(shown(), "甲");
    tale->ClickNext();    // finishes it
    EXPECT_EQ(shown(), "甲");
    tale->ClickNext();
    EXPECT_EQ(shown(), "乙");
    tale->ClickNext();
    EXPECT_EQ(ended, "");
    // The first of these taps ends the tale; the others arrive while it is closing and must not
    // report the end again.
    for (int i = 0; i < 3; ++i) tale->ClickNext();    // impatient taps
    Frame::Run(1);
    EXPECT_EQ(ended, ".");
    TextCGWindow::Show(end, {"丙"});
    EXPECT_EQ(shown(), "丙");
    TextCGWindow::Instance()->Close();    // by the back key
    Frame::Run(1);
    EXPECT_EQ(ended, "..");

    auto talks = New<DialogueCGWindowParam>();
    // An id without a row adds nothing to the list, while M101_Start brings its following line
    // along, so three lines remain.
    talks->Ids = {"M101_Start", "nothing", "M101_End"};
    talks->OnClosed = end;
    EXPECT_EQ(DialogueCGControl::GetAllList(talks->Ids), (List<string>{"M101_Start", "M101_Start_2", "M101_End"}));
    DialogueCGWindow::Instance()->Show(talks);
    // Three lines take six taps: the first line is typing already, so taps 1, 3 and 5 complete a
    // line, 2 and 4 bring the next, and 6 closes the window.
    for (int taps = 0; taps < 6; ++taps) DialogueCGWindow::Instance()->dialogueCGControl->ClickNext();
    Frame::Run(1);
    EXPECT_EQ(ended, "...");
}

// Whoever waits for a film or comic must be called even if its id is unknown, or the story would
// stand still. The film ends by itself, the comic when skip is pressed.
TEST_F(Talks, AMissingFilmOrComicHoldsUpNobody) {
    HeardLog log{"未找到视频路径", "动态漫画配置表中没有找到"};
    const Action<> end{nullptr, [this] { ended += "."; }};
    CGVideoWindow::Show(end, "nowhere");
    Frame::Run(1);
    EXPECT_EQ(ended, ".");
    EXPECT_FALSE(CGVideoWindow::Instance()->IsOpen());

    auto comic = New<OpenDynamicComicsData>();
    comic->dynamicComicsId = "nowhere";
    comic->closeAction = end;
    DynamicComicsWindow::Show(comic);
    DynamicComicsWindow::Instance()->dynamicComicsUI->OnClickSkip();
    EXPECT_EQ(ended, "..");
    EXPECT_FALSE(DynamicComicsWindow::Instance()->IsOpen());
}

TEST_F(Talks, AFilmLeavesTheVolumesAsThePlayerHasThem) {
    auto& settings = ModuleControl::SettingsModule;
    const Action<> end{nullptr, [this] { ended += "."; }};
    // The volume is what the film's own sound should get under these settings: full with nothing
    // muted, 0.8 with only the music muted, silent with everything muted.
    const struct {
        bool isAllMute, isBgmMute;
        float volume;
    } cases[] = {{false, false, 1}, {false, true, 0.8f}, {true, false, 0}};
    for (auto& [isAllMute, isBgmMute, volume] : cases) {
        settings->SetAllVolumeMuteState(isAllMute);
        settings->SetBgmMuteState(isBgmMute);
        CGVideoWindow::Show(end, "WayHome");
        EXPECT_FLOAT_EQ(CGVideoWindow::Instance()->CGVideoUIControl->audioSource->volume, volume);
        // Music and effects are muted while the film runs, whatever the player chose. Afterwards
        // the music must be back at his choice, not simply switched on.
        EXPECT_TRUE(settings->GetBgmMuteState() && settings->GetEffectMuteState());
        Frame::Run(13);
        EXPECT_FALSE(CGVideoWindow::Instance()->IsOpen());
        EXPECT_EQ(settings->GetBgmMuteState(), isBgmMute);
        EXPECT_FALSE(settings->GetEffectMuteState());
    }
    EXPECT_EQ(ended, "...");
}
