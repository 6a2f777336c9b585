/*
 * Drives the real launcher, game center and level manager through whole frames and checks what the
 * player would see. The first test walks from a missing network through two retries to the menu,
 * then raises service failures by hand. The others cover the game speed across a pause, and
 * windows and views after low memory. Frame::Run lets queued work and coroutines go on, so most
 * expectations follow such a run.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "account/AccountService.h"
#include "frame/GameCenter.h"
#include "frame/TumbroFrameWork.h"
#include "frame/Visitor.h"
#include "online/NetModule.h"
#include "resources/Device.h"
#include "resources/Level.h"
#include "save/DataFactory.h"
#include "save/SaveDataManager.h"
#include "script/Program.h"
#include "settings/GameSettingWindow.h"
#include "settings/SettingsModule.h"
#include "ui/AlertWindow.h"
#include "ui/ViewManager.h"
#include "ui/WindowManager.h"
#include "views/EmptyView.h"
#include "views/LevelSceneView.h"
#include "views/MainMenuView.h"

namespace {
// Answers the test of the link from isThere, which begins as false, so the launcher's first try
// fails.
struct FakeNet : NetModule {
    Task<bool> TestLink() override { co_return isThere; }
    bool isThere = false;
};
}    // namespace

TEST(Launcher, GoesToTheMenuOnceTheNetworkIsThere) {
    HeardLog log{"网络连接失败，请检查网络后重试！", "is no address", "未登录，不能上传玩家存档数据", "网络错误："};
    auto net = New<FakeNet>();
    // Put in place before the start level is loaded, since the launcher tests the link as soon as
    // it comes up.
    ModuleControl::NetModule = net;
    // Saved beforehand, so that the English alert below proves that the stored language applies
    // before any login.
    ModuleControl::SettingsModule->SetLanguage(LanguageId::English);    // last time
    ModuleControl::SettingsModule->SaveSettings();
    Level::LoadNow("Start");
    Frame::Run(0.2f);
    EXPECT_TRUE(Visitor::View->IsCurrentView<EmptyView>());
    EXPECT_TRUE(Visitor::Window->IsTopWindow<AlertWindow>());
    EXPECT_EQ(AlertWindow::Instance()->Asset()->Find("descLabel")->GetComponent<LocalizationLabel>()->CurrentText(),
        "No connection. Please check your network and try again!");
    EXPECT_FALSE(net->IsInitNetWork);

    Program::hostKeys = "{}";    // a guest, whose own network may be all right
    // Closing the alert runs its closeAction, which tests the link again. The fake still says no,
    // so a second alert comes, now with the text for guests.
    Visitor::GameCenter->UIBack();
    Frame::Run(0.5f);
    EXPECT_TRUE(AlertWindow::Instance()
            ->Asset()
            ->Find("descLabel")
            ->GetComponent<LocalizationLabel>()
            ->CurrentText()
            .starts_with("Your host's island does not answer."));
    Program::hostKeys = "";

    net->isThere = true;
    Visitor::GameCenter->UIBack();    // also who only closes the question gets another try
    Frame::Run(0.5f);
    EXPECT_TRUE(net->IsInitNetWork);
    DataFactory::SaveData();    // the records have their place in the store
    Frame::Run(6);
    EXPECT_TRUE(Visitor::SaveData()->Default()->HasKey(GameSubSaveData::DataFactorySaveKeys()));
    // Waits for at most 600 steps of 0.1, that is 60 seconds of game time, and stops as soon as
    // the menu is there.
    for (int i = 0; i < 600 && !Visitor::View->IsCurrentView<MainMenuView>(); ++i) Frame::Run(0.1f);
    EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>());

    // Sets a token, raises the failure and returns what is left of the token: "secret" means the
    // user was kept, an empty string that he was logged out.
    auto fail = [&](const char* code) {
        auto failure = New<WendleGameService::FailResponse>();
        failure->code = code;
        Visitor::user->Token("secret");
        WendleGameService::RequestManager::OnGlobalFailResponseHandle()(failure);
        return Visitor::user->Token();
    };
    // A view other than the menu and the empty one, so that NeedBackToMenu is true and the change
    // of view can be seen.
    Visitor::View->ChangeView(LevelSceneView::Instance());
    EXPECT_EQ(fail("999"), "secret");
    EXPECT_TRUE(Visitor::View->IsCurrentView<LevelSceneView>());
    EXPECT_EQ(fail("720"), "");
    EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>());
}

TEST(GameCenter, PauseKeepsTheSpeed) {
    auto center = Visitor::GameCenter.Get();
    center->GameSpeed(0.5f);
    center->PauseGame();
    // The second pause must not remember 0 as the speed to return to, or ResumeGame would leave
    // the game standing.
    center->PauseGame();
    EXPECT_EQ(Frame::timeScale, 0);
    center->ResumeGame();
    EXPECT_EQ(Frame::timeScale, 0.5f);
}

TEST(GameCenter, WhatLowMemoryTookComesBack) {
    Visitor::Window.Get();
    Frame::Run(1);    // the game has started
    // Two visits with two openings each: what low memory released after the first round has to
    // load again in the next.
    for (int visit = 0; visit < 2; ++visit) {
        Town::Enter();
        for (int i = 0; i < 2; ++i) {
            GameSettingWindow::Instance()->Show();
            Frame::Run(1);
            EXPECT_TRUE(Visitor::Window->IsTopWindow<GameSettingWindow>());
            GameSettingWindow::Instance()->Close();
            Frame::Run(1);
            Device::LowMemory()();
            Frame::Run(1);
        }
        EXPECT_TRUE(Visitor::View->IsCurrentView<LevelSceneView>());
        Visitor::Level()->BackToMenu();
        Device::LowMemory()();
        Frame::Run(1);
        EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>());
    }
}
