/*
 * Drives windows through the real managers and compares what their hooks have written into one
 * string. After a window's name, + means shown, ?words shown with a question, - closed, h hidden
 * and u back again. Tests that read the string clear it first, as it outlives each of them.
 * Frame::Run and Frame::Step let time pass for fades, waiting questions and the clearing of
 * memory.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/GameCenter.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "resources/Device.h"
#include "resources/Template.h"
#include "ui/BaseGamePopupWindow.h"
#include "ui/Canvas.h"
#include "ui/Events.h"
#include "ui/LogicManager.h"
#include "ui/WindowManager.h"

namespace {

string told;

struct Question : Object, IUIParam {
    explicit Question(string words) : words(std::move(words)) {}
    bool WaitsItsTurn() const override { return true; }
    // What Open compares to drop a question that is already waiting.
    string Words() const override { return words; }
    string words;
};
struct Board : BaseGamePopupWindow {
    void OnShowing(Ref<IUIParam> param) override {
        BaseGamePopupWindow::OnShowing(param);
        auto question = As<Question>(param);
        told += name + (question ? "?" + question->words : "+") + " ";
    }
    void OnClosed() override {
        BaseGamePopupWindow::OnClosed();
        told += name + "- ";
    }
    void OnHide() override { told += name + "h "; }
    void OnUnHide() override { told += name + "u "; }
    bool AutoHideOtherWindow() const override { return hides; }
    // Without a tween closing ends at once, so the - is there as soon as Close returns. Soft below
    // turns it on to test the fade.
    bool IsUseTween() const override { return false; }
    string name;
    bool hides = false;
};
// The template is set by hand, so IsPrefabComplete holds and Open shows the board without waiting
// for a load.
Ref<Board> Make(const string& name, bool hides = false) {
    auto board = Visitor::Logic->Instance<Board>();
    board->name = name;
    board->hides = hides;
    board->SetPrefab(TemplateFromText("<ui><obj name=\"" + name + "\" size=\"100 100\"/></ui>", name));
    return board;
}

}    // namespace

TEST(Windows, TopModalOneHasTheBackdrop) {
    told.clear();
    auto a = Make("a"), b = Make("b");
    a->Show();
    // It is open already and brings no param, so Open returns and there is one a+ in the string.
    a->Show();
    b->Show();
    EXPECT_EQ(told, "a+ b+ ");
    auto layer = Visitor::Window->GetContainer();
    List<string> order = layer->Children().Select([](auto& child) { return child->name; });
    // Both are modal. b is the top one and a single window lies below it, so the backdrop gets
    // place 1.
    EXPECT_EQ(order, (List<string>{"a", "DarkModal", "b"}));
    // Longer than the fade of 0.2 seconds, so the alpha has reached its end.
    Frame::Run(0.3f);
    auto modal = layer->Find("DarkModal");
    EXPECT_FLOAT_EQ(modal->GetComponent<Group>()->alpha, 0.3f);
    EXPECT_TRUE(Visitor::GameCenter->UIBack());    // the back key closes the top one
    EXPECT_TRUE(Visitor::Window->IsTopWindow(a));
    Visitor::Window->CloseAll(false);
    EXPECT_FALSE(Visitor::GameCenter->UIBack());
    EXPECT_EQ(told, "a+ b+ b- a- ");
    Frame::Run(0.3f);
    // The callback of the fade to 0 has switched it off.
    EXPECT_FALSE(modal->IsActive());
}

/// The button of a window may lie beside it: there the second half of a double click would close it again.
TEST(Windows, StayOpenAfterADoubleClick) {
    auto a = Make("a"), b = Make("b");
    a->Show();
    auto modal = Visitor::Window->GetContainer()->Find("DarkModal");
    // Time goes on by 0.2 seconds before the click is sent, which counts in the sums below.
    const auto click = [&] {
        Frame::Run(0.2f);
        EventSystem::Send(modal->FindComponent<EventTrigger>()->entity, PointerKind::Click, New<PointerEvent>());
    };
    // 0.2 seconds after a came above the backdrop: less than 0.4, so it is ignored.
    click();
    EXPECT_TRUE(Visitor::Window->IsTopWindow(a));
    b->Show();
    Frame::Run(0.3f);
    // b has been there for 0.3 + 0.2 = 0.5 seconds and closes. The count starts anew for a.
    click();
    EXPECT_TRUE(Visitor::Window->IsTopWindow(a)) << "later it does";
    // a has had the backdrop for just 0.2 seconds.
    click();
    EXPECT_TRUE(Visitor::Window->IsTopWindow(a)) << "but not the next one, too";
    Frame::Run(0.3f);
    // 0.2 + 0.3 + 0.2 = 0.7 seconds for a, so now it closes.
    click();
    EXPECT_FALSE(Visitor::Window->HasShowWindow());
}

TEST(Windows, ComeBackWhenWhatHidThemCloses) {
    told.clear();
    auto a = Make("a"), b = Make("b", true), c = Make("c", true);
    a->Show();
    b->Show();
    EXPECT_FALSE(a->Asset()->IsActive());
    c->Show();
    // c parks b and then hides the whole queue from the top down, which is why a hears of it a
    // second time.
    EXPECT_EQ(told, "a+ ah b+ bh ah c+ ");
    a->Show();    // parked: nothing happens
    // b was parked by c, but a by b: one step comes back for each closing.
    c->Close();
    EXPECT_TRUE(b->Asset()->IsActive());
    EXPECT_FALSE(a->Asset()->IsActive());
    b->Close();
    // The parked window comes back before the closing one hears its OnClosed, hence bu before c-.
    EXPECT_EQ(told, "a+ ah b+ bh ah c+ bu c- au b- ");
}

/// What has come since stays in front of them.
TEST(Windows, ComeBackBehindWhatIsAbove) {
    auto a = Make("a"), b = Make("b", true), c = Make("c");
    for (auto& board : {a, b, c}) board->Show();
    // The list is [b, c] here. a takes the place of b, at 0, and not the top.
    b->Close();
    EXPECT_TRUE(Visitor::Window->IsTopWindow(c));
    List<string> order = Visitor::Window->GetContainer()->Children().Where([](auto& child) {
        // Leaves out b, which is closed and need not have left the container.
        return child->IsActive();
    }).Select([](auto& child) { return child->name; });
    EXPECT_EQ(order, (List<string>{"a", "DarkModal", "c"}));
}

/// Those of the upper layer don't push the backdrop over the others.
TEST(Windows, BackdropStaysBelowItsWindow) {
    struct High : Board {
        bool IsTopWindow() const override { return true; }
    };
    auto high = Visitor::Logic->Instance<High>();
    high->SetPrefab(TemplateFromText("<ui><obj name=\"high\" size=\"100 100\"/></ui>", "high"));
    high->Show();
    ASSERT_NE(high->Asset()->Parent(), Visitor::Window->GetContainer());
    Make("a")->Show();
    Make("b")->Show();
    List<string> order = Visitor::Window->GetContainer()->Children().Select([](auto& child) { return child->name; });
    // high is first in the list but lies in another layer, so it adds nothing to the count. Were
    // it counted, the backdrop would get place 2 and cover b.
    EXPECT_EQ(order, (List<string>{"a", "DarkModal", "b"}));
}

TEST(Windows, ClosedWhileHiddenStaysClosed) {
    told.clear();
    auto a = Make("a"), b = Make("b", true), c = Make("c", true);
    for (auto& board : {a, b, c}) board->Show();
    // a was parked by b and is now handed on to c.
    b->Close(true);
    told.clear();
    c->Close();
    // c brings back a, though b had hidden it, and there is no bu.
    EXPECT_EQ(told, "au c- ");
    EXPECT_FALSE(Visitor::Window->IsOpened(b));
    b->Show();
    EXPECT_TRUE(Visitor::Window->IsTopWindow(b));
    told.clear();
    Visitor::Window->CloseAll(false);    // those behind others, too
    // Showing b has parked a once more. Parked windows are closed first, so a ends without an au.
    EXPECT_EQ(told, "a- b- ");
    EXPECT_FALSE(Visitor::Window->HasShowWindow());
}

TEST(Windows, QuestionsWaitTheirTurn) {
    struct Once : Board {
        Once() {
            name = "once";
            isCache = false;
        }
    };    // gone after each closing
    const auto board = Make("a");
    // One board is kept over its closings, the other is destroyed by each and has to be found
    // anew. Both must give the same string.
    const std::function<Ref<Board>()> boards[] = {
        [&] { return board; }, [] { return Visitor::Logic->Singleton<Once>("UI/DarkModal"); }};
    for (auto& find : boards) {
        told.clear();
        // sell opens at once and buy waits. The second buy has the same words and is dropped, then
        // go waits behind the first.
        for (auto* words : {"sell", "buy", "buy", "go"}) find()->Show(New<Question>(words));
        // Brings no param, so it is dropped while the board is open and must not disturb the
        // queue.
        find()->Show();    // nothing is lost when this one is
        // Three rounds close sell, buy and go, and the time after each lets the next one open. The
        // fourth finds no window and shows that nothing more comes.
        for (int i = 0; i < 4; ++i) {
            if (auto top = As<Board>(Visitor::Window->TopWindow())) top->Close();
            Frame::Run(0.2f);
        }
        EXPECT_EQ(Replace(told, "once", "a"), "a?sell a- a?buy a- a?go a- ");
    }
}

TEST(Windows, EveryEndIsHeard) {
    struct Soft : Board {
        bool IsUseTween() const override { return true; }
    };
    told.clear();
    auto soft = Visitor::Logic->Instance<Soft>();
    soft->name = "s";
    soft->SetPrefab(TemplateFromText(
        "<ui><obj name=\"s\" size=\"100 100\"><Group/><VokPlayTween/><TweenAlpha from=\"0\" duration=\"0.2\"/></obj></ui>", "s"));
    soft->Show(New<Question>("one"));
    Frame::Run(0.4f);
    soft->Close();
    Frame::Step();
    EXPECT_EQ(told, "s?one ");    // it still fades
    // Open first cuts the fade short, so the s- of the first question is heard before the second
    // is shown.
    soft->Show(New<Question>("two"));
    EXPECT_EQ(told, "s?one s- s?two ");
    Frame::Run(0.4f);
    soft->Close();
    Frame::Run(0.4f);
    EXPECT_EQ(told, "s?one s- s?two s- ");

    soft->Show();
    Make("b", true)->Show();
    told.clear();
    // It would fade if it were shown, yet its end must be heard at once.
    soft->Close();    // no motion of a hidden one ever ends
    EXPECT_EQ(told, "s- ");
}

TEST(Logic, WishesWaitForTheAsset) {
    auto logic = New<VokComponent>();
    auto parent = New<Entity>("parent"), asset = New<Entity>("asset");
    New<Entity>("part", New<Entity>("panel", asset));
    int ends = 0;
    logic->AddListener(EventName::UI_DESTROY, {nullptr, [&] { ++ends; }});
    logic->SetActive(true);
    // Replaces the true of the line before, so the asset ends up off.
    logic->SetActive(false);
    logic->SetParent(parent);
    // Carries out the parked wishes, the active state first and then the parent.
    logic->SetAsset(asset);
    EXPECT_FALSE(asset->IsActive());
    EXPECT_EQ(asset->Parent(), parent);
    EXPECT_TRUE(logic->GetChild("panel/part"));
    EXPECT_FALSE(logic->GetComponent<Group>("nowhere"));
    logic->Destroy();
    logic->Destroy();
    // The second Destroy returns at its first line and sends no event.
    EXPECT_EQ(ends, 1);
}

TEST(Logic, OneForEachClassAndPath) {
    auto logics = Visitor::Logic.Get();
    auto first = logics->Singleton<VokComponent>("UI/DarkModal");
    // The template is there, but the asset comes later.
    EXPECT_TRUE(first->IsPrefabComplete() && !first->IsCreateComplete());
    EXPECT_EQ(logics->Singleton<VokComponent>("UI/DarkModal"), first);
    // The same path under another class is another object.
    EXPECT_NE(Ref<VokLogic>(logics->Singleton<PoolComponent>("UI/DarkModal")), Ref<VokLogic>(first));
    first->Destroy();
    // A destroyed one is not handed out again.
    EXPECT_NE(logics->Singleton<VokComponent>("UI/DarkModal"), first);
    HeardLog log;
    // No template has this path, so Open logs the error and the board never gets into the list.
    logics->Singleton<Board>("UI/Window/Nowhere")->Show();
    EXPECT_GE(log.Count("has no template"), 1);
    EXPECT_FALSE(Visitor::Window->IsOpened<Board>());
}

TEST(Windows, StaysWhenItsOwnEndOpensIt) {
    struct Once : Board {
        bool IsCache() const override { return false; }
        void OnClosed() override {
            Board::OnClosed();
            // Opens itself from within its own end. The flag makes that happen once, so the second
            // Close is final.
            if (!wasAgain) Show(New<Question>("next"));
            wasAgain = true;
        }
        bool wasAgain = false;
    };
    told.clear();
    auto once = Visitor::Logic->Instance<Once>();
    once->name = "a";
    once->SetPrefab(TemplateFromText("<ui><obj name=\"a\" size=\"100 100\"/></ui>", "a"));
    once->Show();
    once->Close();
    // It isn't cached and its closing would have destroyed it, but being open again it has to live
    // on.
    EXPECT_EQ(told, "a+ a- a?next ");
    EXPECT_TRUE(Visitor::Window->IsTopWindow(once));
    once->Close();
    EXPECT_TRUE(once->IsDistroyed());
}

/// What they have written stays in the language of that time.
TEST(Windows, AnotherLanguageTakesTheClosedOnes) {
    auto closed = Make("a"), shown = Make("b");
    closed->Show();
    closed->Close();
    shown->Show();
    // The manager hears CHANGED and forgets what is not shown. closed was kept in the cache until
    // then, while shown is on the screen.
    Visitor::Localization()->ChangeLanguage(LanguageId::English);
    EXPECT_TRUE(closed->IsDistroyed());
    EXPECT_FALSE(shown->IsDistroyed());
}

TEST(Windows, LowMemoryTakesTheHiddenOnes) {
    List<Ref<Board>> closed{Make("a"), Make("b"), Make("c")};
    for (auto& board : closed) {
        board->Show();
        board->Close();
    }
    auto letter = Make("f");
    letter->Show();
    letter->Asset()->AddComponent<InputField>()->Text("Dear ");
    letter->Close();
    // e hides d, so d is parked: not visible, but still open, and it has to survive.
    auto parked = Make("d"), shown = Make("e", true);
    parked->Show();
    shown->Show();
    HeardLog log;
    Device::LowMemory()();
    EXPECT_EQ(log.Count("清理内存完毕."), 1);
    closed[2]->Show();                 // before its turn has come
    // One is gone before the first step and a second after it. The third is on the screen again
    // when its turn comes, so the count stays at 2.
    for (int gone : {1, 2, 2, 2}) {    // one each frame
        EXPECT_EQ(closed.Where([](auto& board) { return board->IsDistroyed(); }).Count(), gone);
        Frame::Step();
    }
    EXPECT_FALSE(parked->IsDistroyed() || shown->IsDistroyed());
    // Its input field holds text, which keeps it although it is closed.
    EXPECT_FALSE(letter->IsDistroyed()) << "he may finish it";
}
