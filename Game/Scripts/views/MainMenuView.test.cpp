/*
 * Plays through the title screen as a player would: the tests press its buttons, let frames run
 * and read what the alert window asks. The fixture loads a default save and shows the menu before
 * each test. Where an account is needed, OwnServices must stand before SignUp, since registering
 * waits for its answer. Orders to the services make them refuse loads or saves, so that failures
 * and second attempts can be tried.
 */
#include "views/MainMenuView.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/OwnServices.h"
#include "Tests/Shots.h"
#include "account/AccountService.h"
#include "frame/TumbroFrameWork.h"
#include "frame/Visitor.h"
#include "online/NetModule.h"
#include "online/TumbroNetWork.h"
#include "player/PlayerDiskData.h"
#include "save/DataFactory.h"
#include "save/SaveDataManager.h"
#include "settings/GameSettingWindow.h"
#include "settings/SettingsModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/ShortLoadWindow.h"
#include "ui/ViewManager.h"
#include "ui/WindowManager.h"

using WendleGameService::AccountPasswordRegisterForm;

namespace {
struct MainMenu : testing::Test, ModuleControl {
    // The save data is loaded and registered before the menu is shown, and half a second of frames
    // lets the view come up before a test looks for its parts.
    MainMenu() {
        auto store = New<LightweightSaveData>();
        Visitor::SaveData()->Default(store);
        store->LoadData();
        store->RegisterSubData(GameSubSaveData::Instance());
        Visitor::View->ChangeView(MainMenuView::Instance());
        Frame::Run(0.5f);
    }
    static Ref<Entity> Place(const string& name) { return MainMenuView::Instance()->Asset()->Find(name); }
    static void Press(const Ref<Entity>& place) {
        place->GetComponent<Button>()->Click();
        // Gives the windows time to open or close, so the next line of a test sees the result of
        // the click.
        Frame::Run(0.4f);
    }
    static Ref<MainMenuViewControl> Buttons() { return MainMenuView::Instance()->Asset()->GetComponent<MainMenuViewControl>(); }
    // Empty text means that no alert is open, so tests can wait for a question as well as check
    // that there is none.
    static string Asked() {
        auto window = AlertWindow::Instance();
        return window->IsOpen() ? window->Asset()->Find("descLabel")->GetComponent<LocalizationLabel>()->CurrentText() : "";
    }
    // Returns void because ASSERT_TRUE needs that. A failed assertion leaves only this method, not
    // the test that called it.
    static void SignUp() {
        FindInScene<TumbroFrameWork>()->entity->AddComponent<TumbroNetWork>();
        bool isDone = false;
        Visitor::user->Register(
            New<AccountPasswordRegisterForm>("russet01", "acorn_2026", ""), {nullptr, [&](const auto&) { isDone = true; }});
        ASSERT_TRUE(OwnServices::WaitUntil([&] { return isDone; }));
        Visitor::user->SaveAccountAndPassWord("russet01", "");
    }
    static void Answer() { Press(AlertWindow::Instance()->Asset()->Find("confirmObj")); }
};
}    // namespace

TEST_F(MainMenu, StandsWithItsMusic) {
    Shots::KeepSizes("menu");
    EXPECT_FALSE(Place("loginOutButton")->IsActive());    // nobody has signed in
    Buttons()->OnClickSetting();
    EXPECT_TRUE(Visitor::Window->IsOpened<GameSettingWindow>());
    Visitor::Window->CloseAll(false);
    // Nobody is signed in, so a notice comes in place of the question about deleting.
    Buttons()->OnClickDeleteGameData();
    EXPECT_EQ(Asked(), "登录之后才能删除存档。");
}

TEST_F(MainMenu, WhoseGameCantBeReadMayTryAgainOrSignOut) {
    const HeardLog log{"未找到数据", "no answer about the rows of GameSaveData"};
    OwnServices services;
    SignUp();
    services.Order(R"({"order":"refuse","kind":"load","count":100})");
    Visitor::user->Login("russet01", "acorn_2026");
    ASSERT_TRUE(OwnServices::WaitUntil([] { return !Asked().empty(); }));
    EXPECT_EQ(Asked(), "暂时联系不上小岛，你的进度都好好地存着。要再试一次吗？");
    // The loading notice has to be gone while the question waits for an answer.
    EXPECT_TRUE(ShortLoadWindow::Instance()->GetLoadingMap().IsEmpty());
    EXPECT_TRUE(Place("loginOutButton")->IsActive());
    services.Order(R"({"order":"refuse","kind":"load","count":0})");
    // The refusal was lifted just before, so confirming the question tries the load again and it
    // succeeds.
    Answer();
    EXPECT_TRUE(OwnServices::WaitUntil([] { return NetModule->IsInited(); }));
}

TEST_F(MainMenu, ADeletedSaveIsGoneEverywhere) {
    const HeardLog log{"保存数据失败", "the save is not replaced"};
    OwnServices services;
    // Asks the services for the stored row rather than the game for its memory, so the checks show
    // what the cloud holds.
    const auto stored = [&] {
        return services
            .Order(
                R"({"order":"read","player":"russet01","table":"GameSaveData","column":"DataFactory_PlayerDiskData"})")["value"]
            .ToText();
    };
    SignUp();
    Visitor::user->Login("russet01", "acorn_2026");
    ASSERT_TRUE(OwnServices::WaitUntil([] { return NetModule->IsInited() && !NetModule->IsLogining; }));
    EXPECT_TRUE(Place("loginOutButton")->IsActive());
    // Level 7 marks the old save, since a new one begins at level 1. It must have reached the
    // cloud before the deletion, or its absence later would prove nothing.
    DataFactory::Instance()->PlayerDiskData->SetLevel(7);
    ASSERT_TRUE(OwnServices::WaitUntil([] { return NetModule->IsSaved(); }));
    ASSERT_TRUE(Contains(stored(), "\"level\":7"));

    // Without an answer the player hears that it is still there
    services.Order(R"({"order":"refuse","kind":"save","count":1})");
    // One save is refused, so this first deletion fails and the second one below gets through.
    Buttons()->OnClickDeleteGameData();
    EXPECT_EQ(Asked(), "是否删除存档？");
    Answer();
    // The question has closed during Answer, so the next text to appear is the message about the
    // failure.
    ASSERT_TRUE(OwnServices::WaitUntil([] { return !Asked().empty(); }));
    EXPECT_EQ(Asked(), "存档还没有从云端删除，请检查网络后再试一次。");
    EXPECT_TRUE(Contains(stored(), "\"level\":7"));
    // Puts the failure message away, so that Asked is not still reading it at the end.
    Answer();

    Buttons()->OnClickDeleteGameData();
    Answer();
    // The loading notice stands while the save is being replaced, so an empty map means that this
    // step is over.
    EXPECT_TRUE(OwnServices::WaitUntil([] { return ShortLoadWindow::Instance()->GetLoadingMap().IsEmpty(); }));
    EXPECT_FALSE(Contains(stored(), "\"level\":7"));
    EXPECT_EQ(DataFactory::Instance()->PlayerDiskData->GetLevel(), 1);
    // A deletion that worked raises no alert.
    EXPECT_EQ(Asked(), "");
}
