/*
 * Plays through the common windows the way a player meets them: questions, waits, notices, loading
 * screens, the skip button and the text input. Each test opens a window through its public entry,
 * lets frames pass with Frame::Run and then reads the labels or counts the callbacks. The times
 * matter, because queues, fades and cooldowns move on only while frames run. The windows are
 * shared instances, so most tests close what they opened.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/GameCenter.h"
#include "frame/Visitor.h"
#include "input/Input.h"
#include "progress/TimeModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/GameTutorialWindow.h"
#include "ui/InGameTipsWindow.h"
#include "ui/InputTextWindow.h"
#include "ui/LoadingWindow.h"
#include "ui/ShortLoadWindow.h"
#include "ui/SkipBtnWindow.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"

namespace {
struct CommonWindows : testing::Test {
    void SetUp() override { Visitor::Window.Get(); }    // the interface is there
};
}

// A closed window gives an empty text, so comparing with "" means that no question is open.
static string Asked() {
    auto window = AlertWindow::Instance();
    return window->IsOpen() ? window->Asset()->Find("descLabel")->GetComponent<LocalizationLabel>()->CurrentText() : "";
}
static void Press(const char* button) {
    AlertWindow::Instance()->Asset()->Find(button)->GetComponent<Button>()->Click();
    // Time for the closing and for the next question in the queue to appear.
    Frame::Run(0.1f);
}

TEST_F(CommonWindows, EachQuestionWaitsForItsAnswer) {
    string told;
    // Each action appends its word, so the final text shows the order as well as the number of
    // calls.
    const auto tell = [&](string what) { return Action<>(nullptr, [&told, what] { told += what + " "; }); };
    AlertWindow::Show(
        {.content = "一", .confirmAction = tell("yes1"), .cancleAction = tell("no1"), .closeAction = tell("closed1")});
    // The second one repeats a question that is already waiting and must be dropped, although its
    // action is a new object.
    for (int i = 0; i < 2; ++i) AlertWindow::Show({.content = "二", .confirmAction = tell("yes2")});
    AlertWindow::Show({.content = "三", .buttonType = AlertButtonType::onlyConfirmAndCancel, .cancleAction = tell("no3")});
    AlertWindow::Show({.content = "四"});
    EXPECT_EQ(Asked(), "一");
    Press("confirmObj");
    EXPECT_EQ(Asked(), "二");
    // The back key closes the second question without confirming it, so yes2 must not turn up in
    // the end.
    Visitor::GameCenter->UIBack();
    Frame::Run(0.1f);
    EXPECT_EQ(Asked(), "三");    // the same question came once
    // The key counts as handled even though the window stays.
    EXPECT_EQ(Visitor::GameCenter->UIBack(), true);
    EXPECT_EQ(Asked(), "三");    // only its buttons close it
    Press("cancleObj");
    EXPECT_EQ(Asked(), "四");
    // The fourth question brings no action, so there is nothing to cancel and the button is
    // hidden.
    EXPECT_FALSE(AlertWindow::Instance()->Asset()->Find("cancleObj")->IsActive());
    Press("confirmObj");
    EXPECT_EQ(Asked(), "");
    // The close action runs before the confirm action, and the cancel action of the first question
    // never does.
    EXPECT_EQ(told, "closed1 yes1 no3 ");
}

TEST_F(CommonWindows, AQuestionThatNobodyWantsAgain) {
    int count = 0;
    const auto ask = [&] {
        AlertWindow::Show({.content = "拆掉吗？", .confirmAction = {nullptr, [&] { ++count; }}, .tipKey = "Tear"});
    };
    ask();
    auto toggle = AlertWindow::Instance()->Asset()->Find("jumpToggle");
    ASSERT_TRUE(toggle->IsActiveInScene());
    // The toggle takes effect although the question is then answered with no.
    toggle->FindComponent<Toggle>(true)->IsOn(true);
    Press("cancleObj");
    EXPECT_EQ(count, 0);
    // Asked again under the same key, the window stays away and the confirm action runs by itself.
    ask();
    Frame::Run(0.1f);
    EXPECT_EQ(count, 1);
    EXPECT_EQ(Asked(), "");
}

TEST_F(CommonWindows, TheShortWaitStaysUntilTheLastJobHasEnded) {
    auto overlay = ShortLoadWindow::Instance();
    overlay->StartLoading("a", "");
    overlay->StartLoading("b", "正在保存……");
    // Jobs are counted by name: b has started twice and needs two ends.
    overlay->StartLoading("b", "正在保存……");
    const auto words = [&] { return overlay->Asset()->Find("showText")->GetComponent<LocalizationLabel>()->CurrentText(); };
    EXPECT_EQ(words(), "正在保存……");
    // The back key must not close the wait while jobs are running.
    Visitor::GameCenter->UIBack();
    overlay->EndLoading("a");
    overlay->EndLoading("b");
    EXPECT_TRUE(overlay->IsOpen());
    overlay->EndLoading("b");
    EXPECT_FALSE(overlay->IsOpen());
}

TEST_F(CommonWindows, NoticesComeOneAfterAnother) {
    const auto texts = [] {
        string all;
        for (auto& item : TopMiddleMessage::This()->FindComponents<TextUI>()) all += item->textUI->CurrentText();
        return all;
    };
    // The second 甲 falls within the two seconds and is dropped; the other three wait in line.
    for (auto* text : {"甲", "乙", "甲", "丙"}) TopMiddleMessage::Show(text);
    EXPECT_EQ(texts(), "甲");
    Frame::Run(0.28f);
    EXPECT_EQ(texts(), "甲乙");
    EXPECT_TRUE(TopMiddleMessage::This()->IsShowing());
    Frame::Run(0.5f);
    EXPECT_EQ(texts(), "甲乙丙");
    EXPECT_FALSE(TopMiddleMessage::This()->IsShowing());
    // With the 0.28 s and 0.5 s before, 2.28 s have passed since the first 甲, just over its
    // cooldown.
    Frame::Run(1.5f);
    TopMiddleMessage::Show("甲");    // it may come again after two seconds
    EXPECT_EQ(texts(), "甲乙丙甲");
    Frame::Run(1.05f);
    // The two oldest have gone after 3.33 s in all, while 丙, which came later, is still there.
    EXPECT_EQ(texts(), "丙甲");
}

TEST_F(CommonWindows, TheFirstPagesEndByThemselves) {
    int ended = 0;
    auto data = New<InGameTipsOpenData>();
    data->onClose = {nullptr, [&] { ++ended; }};
    InGameTipsWindow::Show(data);
    // The first showing has to last more than one second and end within four.
    Frame::Run(1);
    EXPECT_EQ(ended, 0);
    Frame::Run(3);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(InGameTipsWindow::Instance()->IsOpen());
    // The second showing of the same pages is over within 0.7 s.
    InGameTipsWindow::Show(data);
    Frame::Run(0.7f);
    EXPECT_EQ(ended, 2) << "who knows them doesn't wait";
}

TEST_F(CommonWindows, ALoadShowsItsPartOfTheBar) {
    LoadingWindow::DisplayProgressBar("前往小岛", "种下树木……", 0.456f, false);
    auto window = LoadingWindow::Instance();
    const auto value = [&] { return window->Asset()->Find("loadingValue")->GetComponent<LocalizationLabel>()->CurrentText(); };
    // The share is cut off and not rounded: 0.456 gives 45.
    EXPECT_EQ(value(), "45%");
    // Half of the part from 0.2 to 0.6 is 0.2 + 0.5 * 0.4 = 0.4 of the whole bar.
    LoadingWindow::DisplayProgressBar(0.2f, 0.6f, "前往小岛", "", 0.5f);
    EXPECT_EQ(value(), "40%");
    LoadingWindow::ClearProgressBar();
    Frame::Run(1);
    EXPECT_FALSE(window->IsOpen());

    LoadingWindow::DisplayProgressBar("前往小岛", "", 0.2f, false);    // the next one is cut off while it fades
    LoadingWindow::ClearProgressBar();
    Frame::Run(0.2f);
    Visitor::Window->CloseAll(true);
    EXPECT_FALSE(window->IsOpen());
    LoadingWindow::DisplayProgressBar("前往小岛", "", 0.2f, false);
    Frame::Run(1);
    // The window is used again after a fade that was cut off, so its transparency must have been
    // reset.
    EXPECT_EQ(window->Asset()->GetComponent<Group>()->alpha, 1);

    auto pictures = New<LoadingBgSO>();
    std::set<string> seen;
    // Three calls in a row must give three different pictures.
    for (int i = 0; i < 3; ++i) seen.insert(pictures->GetRandomNoRepetitiveLoadingBg()->name);
    EXPECT_EQ(seen.size(), 3u);
}

TEST_F(CommonWindows, TheBackKeyAsksToSkipAShow) {
    int asked = 0;
    auto param = New<SkipBtnUIParam>();
    param->onClickSkip = {nullptr, [&] { ++asked; }};
    SkipBtnWindow::Instance()->Show(param);
    SkipBtnWindow::Instance()->Internal_Back();
    // Long enough that a window about to close would have done so.
    Frame::Run(0.5f);
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(SkipBtnWindow::Instance()->IsOpen()) << "he may want to later";
}

TEST_F(CommonWindows, NamesCountByTheirWidth) {
    const struct {
        const char* text;
        int width;
    } cases[] = {{"ab", 2}, {"小岛", 4}, {"123", 6}, {"a小1", 5}};
    // A Latin letter counts 1, a Chinese character or a digit 2: "a小1" is 1 + 2 + 2 = 5.
    for (auto& c : cases) EXPECT_EQ(InputTextUI::GetTransCharNum(c.text), c.width) << c.text;
    string got;
    auto param = New<InputTextParam>();
    param->inputType = InputTextWindowType::Rename;
    param->closeWordFiltering = true;
    param->confirmAction = {nullptr, [&](string text) { got = text; }};
    InputTextWindow::Instance()->Show(param);
    Frame::Run(0.1f);
    auto ui = InputTextWindow::Instance()->Asset()->GetComponent<InputTextUI>();
    ui->inputField->Activate();
    Frame::Step();
    Input::Feed({.kind = InputKind::Text, .text = "潮汐小岛上的家"});
    Frame::Step();
    EXPECT_EQ(ui->inputField->Text(), "潮汐小岛上的");    // the seventh is refused
    // The label counts these characters as one each, not by the double width tested above.
    EXPECT_EQ(ui->maxLimitTipLabel->CurrentText(), "6/6");
    Input::Feed({.kind = InputKind::KeyDown, .key = Key::Backspace});
    Frame::Step();
    EXPECT_EQ(ui->maxLimitTipLabel->CurrentText(), "5/6");
    // The back key doesn't throw away a name that is being typed; only the confirmation below
    // hands it over.
    Visitor::GameCenter->UIBack();
    EXPECT_TRUE(InputTextWindow::Instance()->IsOpen());
    ui->ClickConfirm();
    EXPECT_EQ(got, "潮汐小岛上");
}

TEST_F(CommonWindows, AQuestionLiesAboveTheLoadingScreen) {
    // The second round proves that the question moves above the loading screen again after it has
    // been back in its usual container.
    for (int times = 0; times < 2; ++times) {
        LoadingWindow::DisplayProgressBar("检查更新", "", 0.2f, true);
        AlertWindow::Show({.content = "需要更新资源"});
        auto question = AlertWindow::Instance()->Asset(), wait = LoadingWindow::Instance()->Asset();
        EXPECT_EQ(question->Parent(), wait->Parent());
        // Under the same parent the later sibling lies on top.
        EXPECT_GT(question->SiblingIndex(), wait->SiblingIndex());
        Press("confirmObj");
        LoadingWindow::ClearProgressBar();
        Frame::Run(1);
        AlertWindow::Show({.content = "卖掉吗？"});
        // With the loading screen gone, the question belongs to the ordinary windows again.
        EXPECT_EQ(AlertWindow::Instance()->Asset()->Parent(), Visitor::Window->GetContainer());
        Press("confirmObj");
    }
}
