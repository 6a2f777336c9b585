#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/GameCenter.h"
#include "frame/Visitor.h"
#include "resources/Template.h"
#include "ui/BaseGamePopupWindow.h"
#include "ui/Canvas.h"
#include "ui/LogicManager.h"
#include "ui/WindowManager.h"

namespace {

string told;

struct Question : Object, IUIParam {
    explicit Question(string words) : words(std::move(words)) {}
    bool WaitsItsTurn() const override { return true; }
    string Words() const override { return words; }
    string words;
};
struct Board : BaseGamePopupWindow {
    void OnShowing(Ref<IUIParam> param) override {
        BaseGamePopupWindow::OnShowing(param);
        auto question = As<Question>(param);
        told += name + (question ? "?" + question->words : "+") + " ";
    }
    void OnClosed() override { BaseGamePopupWindow::OnClosed(); told += name + "- "; }
    void OnHide() override { told += name + "h "; }
    void OnUnHide() override { told += name + "u "; }
    bool AutoHideOtherWindow() const override { return hides; }
    bool IsUseTween() const override { return false; }
    string name;
    bool hides = false;
};
Ref<Board> Make(const string& name, bool hides = false) {
    auto board = Visitor::Logic->Instance<Board>();
    board->name = name;
    board->hides = hides;
    board->SetPrefab(TemplateFromText("<ui><obj name=\"" + name + "\" size=\"100 100\"/></ui>", name));
    return board;
}

}  // namespace

TEST(Windows, TopModalOneHasTheBackdrop) {
    told.clear();
    auto a = Make("a"), b = Make("b");
    a->Show();
    a->Show();
    b->Show();
    EXPECT_EQ(told, "a+ b+ ");
    auto layer = Visitor::Window->GetContainer();
    List<string> order = layer->Children().Select([](auto& child) { return child->name; });
    EXPECT_EQ(order, (List<string>{"a", "DarkModal", "b"}));
    Frame::Run(0.3f);
    auto modal = layer->Find("DarkModal");
    EXPECT_FLOAT_EQ(modal->GetComponent<Group>()->alpha, 0.3f);
    EXPECT_TRUE(Visitor::GameCenter->UIBack());          // the back key closes the top one
    EXPECT_TRUE(Visitor::Window->IsTopWindow(a));
    Visitor::Window->CloseAll(false);
    EXPECT_FALSE(Visitor::GameCenter->UIBack());
    EXPECT_EQ(told, "a+ b+ b- a- ");
    Frame::Run(0.3f);
    EXPECT_FALSE(modal->IsActive());
}

TEST(Windows, ComeBackWhenWhatHidThemCloses) {
    told.clear();
    auto a = Make("a"), b = Make("b", true), c = Make("c", true);
    a->Show();
    b->Show();
    EXPECT_FALSE(a->Asset()->IsActive());
    c->Show();
    EXPECT_EQ(told, "a+ ah b+ bh ah c+ ");
    a->Show();                                           // parked: nothing happens
    c->Close();
    EXPECT_TRUE(b->Asset()->IsActive());
    EXPECT_FALSE(a->Asset()->IsActive());
    b->Close();
    EXPECT_EQ(told, "a+ ah b+ bh ah c+ bu c- au b- ");
}

TEST(Windows, ClosedWhileHiddenStaysClosed) {
    told.clear();
    auto a = Make("a"), b = Make("b", true), c = Make("c", true);
    for (auto& board : {a, b, c}) board->Show();
    b->Close(true);
    told.clear();
    c->Close();
    EXPECT_EQ(told, "au c- ");
    EXPECT_FALSE(Visitor::Window->IsOpened(b));
    b->Show();
    EXPECT_TRUE(Visitor::Window->IsTopWindow(b));
}

TEST(Windows, QuestionsWaitTheirTurn) {
    struct Once : Board { Once() { name = "once"; isCache = false; } };          // gone after each closing
    const auto board = Make("a");
    const std::function<Ref<Board>()> boards[] = {[&] { return board; }, [] { return Visitor::Logic->Singleton<Once>("UI/DarkModal"); }};
    for (auto& find : boards) {
        told.clear();
        for (auto* words : {"sell", "buy", "buy", "go"}) find()->Show(New<Question>(words));
        find()->Show();                                  // nothing is lost when this one is
        for (int i = 0; i < 4; ++i) {
            if (auto top = As<Board>(Visitor::Window->TopWindow())) top->Close();
            Frame::Run(0.2f);
        }
        EXPECT_EQ(Replace(told, "once", "a"), "a?sell a- a?buy a- a?go a- ");
    }
}

TEST(Logic, WishesWaitForTheAsset) {
    auto logic = New<VokComponent>();
    auto parent = New<Entity>("parent"), asset = New<Entity>("asset");
    New<Entity>("part", New<Entity>("panel", asset));
    int ends = 0;
    logic->AddListener(EventName::UI_DESTROY, {nullptr, [&] { ++ends; }});
    logic->SetActive(true);
    logic->SetActive(false);
    logic->SetParent(parent);
    logic->SetAsset(asset);
    EXPECT_FALSE(asset->IsActive());
    EXPECT_EQ(asset->Parent(), parent);
    EXPECT_TRUE(logic->GetChild("panel/part"));
    EXPECT_FALSE(logic->GetComponent<Group>("nowhere"));
    logic->Destroy();
    logic->Destroy();
    EXPECT_EQ(ends, 1);
}

TEST(Logic, OneForEachClassAndPath) {
    auto logics = Visitor::Logic.Get();
    auto first = logics->Singleton<VokComponent>("UI/DarkModal");
    EXPECT_TRUE(first->IsPrefabComplete() && !first->IsCreateComplete());
    EXPECT_EQ(logics->Singleton<VokComponent>("UI/DarkModal"), first);
    EXPECT_NE(Ref<VokLogic>(logics->Singleton<PoolComponent>("UI/DarkModal")), Ref<VokLogic>(first));
    first->Destroy();
    EXPECT_NE(logics->Singleton<VokComponent>("UI/DarkModal"), first);
    HeardLog log;
    logics->Singleton<Board>("UI/Window/Nowhere")->Show();
    EXPECT_GE(log.Count("has no template"), 1);
    EXPECT_FALSE(Visitor::Window->IsOpened<Board>());
}
