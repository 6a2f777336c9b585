/*
 * Drives the console's page of saves and checks the files on disk, the alerts and the player kept
 * by the services. Entries are picked through Choose, and Asked reads the alert that answers them.
 * CopySave goes through the longer dialogue of account, password and confirmation, and leaves the
 * last alert open for the test to check and confirm.
 */
#include <gtest/gtest.h>
#include "Tests/ConsoleHand.h"
#include "Tests/OnlineGame.h"
#include "Tests/SmallDisk.h"
#include "player/PlayerEventName.h"
#include "player/PlayerModule.h"
#include "resources/Preferences.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/InputTextWindow.h"
#include "util/FileControll.h"

namespace {
/// An entry of the page about saves.
void Choose(const string& path) { ConsoleHand::Choose(KeyCode::Keypad5, path); }
// Empty while no alert is open, which lets CopySave poll it until an answer has come.
string Asked() {
    auto window = AlertWindow::Instance();
    return window->IsOpen() ? window->Asset()->Find("descLabel")->GetComponent<LocalizationLabel>()->CurrentText() : "";
}
/// Names the other player, gives the operator's password, says yes.
void CopySave(const string& entry, const string& account, const string& password) {
    Choose(entry);
    auto ui = InputTextWindow::Instance()->Asset()->GetComponent<InputTextUI>();
    ui->inputField->Text(account);
    ui->ClickConfirm();
    // When this fails, ASSERT_TRUE leaves the helper alone; the calling test goes on with its next
    // line.
    ASSERT_TRUE(OwnServices::WaitUntil([] { return bool(Console::Find("password")); }));
    ConsoleHand::Press("password");
    Input::Feed({.kind = InputKind::Text, .text = password});
    Frame::Step();
    ConsoleHand::Press("继续");
    OwnServices::WaitUntil([] { return !Asked().empty(); });
}
}    // namespace

TEST_F(Online, EachLevelHasASaveOfItsOwn) {
    SignUp(Russet);
    Change(Russet);
    const string folder = Profile::Path("SaveData/LevelAutoSave");
    const auto reach = [](int level) {
        SetLevel(level);
        PlayerModule->PlayerEvent->PostEvent(PlayerEventName::LevelUp);
        Frame::Run(0.1f);
    };
    reach(7);
    // The file maps names of records to texts that are JSON themselves, hence the search inside
    // one value.
    const auto save = FromJson<Dictionary<string, string>>(*FileControll::ReadTxtFile(folder + "/7.json"));
    EXPECT_TRUE(Contains(save.Get("DataFactory_PlayerDiskData"), "\"level\":7"));
    Choose("关闭自动存档");
    reach(8);
    Choose("开启自动存档");
    reach(9);
    // 7.json and 9.json: level 8 was reached while autosave was off.
    EXPECT_EQ(FileControll::GetFolderFiles(folder).Count(), 2);
    FileControll::WriteTxtFile(Profile::Path("SaveData/empty.json"), "{}");    // it would be a new island
    Choose("读档/empty");
    EXPECT_TRUE(Contains(Asked(), "读不出来")) << Asked();
}

TEST_F(Online, AFullDiskKeepsTheSaveThatIsThere) {
    const HeardLog log{"can't be written"};
    SignUp(Russet);
    Change(Russet);
    SetLevel(7);
    Choose("快速存档");
    // Read before the level goes to 8, so that the last check compares with the save of level 7.
    const string path = Profile::Path("SaveData/快速存档.json"), old = *FileControll::ReadTxtFile(path);
    SetLevel(8);
    {
        const SmallDisk disk;
        Choose("快速存档");
    }
    EXPECT_TRUE(Contains(Asked(), "存档没有写成")) << Asked();
    EXPECT_EQ(*FileControll::ReadTxtFile(path), old);
}

TEST_F(Online, CopiesSavesBetweenAccountsForWhoeverRunsTheServices) {
    for (auto* name : {Russet, Slate}) {
        SignUp(name);
        Change(name);
        SetLevel(name == Russet ? 7 : 3);
        ASSERT_TRUE(IsSaved());
    }
    // Slate signed up last, so he is the one in play, with level 3. After a wrong password the
    // alert must not speak of giving, and his stored level must still be 3.
    CopySave("复制目标账号存档", Russet, "wrong");
    EXPECT_FALSE(Contains(Asked(), "Give")) << Asked();
    AlertWindow::Instance()->OnConfirm();
    // Leaves time for a copy to show up, had one been started in spite of the password.
    Play(1);
    EXPECT_TRUE(Contains(StoredPlayer(Slate), "\"level\":3"));

    Visitor::user->SaveAccountAndPassWord(Slate, Password);
    CopySave("复制目标账号存档", Russet, services.keeperPassword);
    EXPECT_TRUE(Contains(Asked(), "Give slate02")) << Asked();
    AlertWindow::Instance()->OnConfirm();
    EXPECT_TRUE(Wait([] { return NetModule->IsInited() && Level() == 7; })) << "he has signed in again";
    EXPECT_EQ(FileControll::GetFolderFiles(Profile::Path("SaveData")).Count(), 1) << "what he had is kept here, too";

    // Now the other way: the save in play, told apart by its level 5, goes to Russet.
    SetLevel(5);
    CopySave("复制当前存档到目标账号", Russet, services.keeperPassword);
    AlertWindow::Instance()->OnConfirm();
    EXPECT_TRUE(Wait([this] { return Contains(StoredPlayer(), "\"level\":5"); }));
}
