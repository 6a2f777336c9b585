/*
 * Checks how a player's name is validated, stored and changed, and how the signature, avatar and
 * avatar frame are kept beside it. The fixture puts two fake services in place, then lets the real
 * modules and windows do the work. A test starts a change, runs some frames so that tasks and
 * windows can move on, and confirms where a window asks. The results are read from two places:
 * net->row stands for the online copy and record for the save on disk.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Shots.h"
#include "account/service/NetDataModule.h"
#include "config/progress/AvatarFrameCfg.h"
#include "config/progress/PlayerInfoCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "player/RenameWindow.h"
#include "player/StringValidator.h"
#include "save/DataFactory.h"
#include "town/build/InputControlModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/InputTextWindow.h"
#include "ui/WindowManager.h"

namespace {
/// The services know the player, unless they are away.
struct OwnRow : NetModule {
    // Being away shows as an error from the task. With isThrownOut set, the save is replaced while
    // the caller waits for the row, so the caller goes on with a record that is no longer the
    // current one.
    Task<Ref<LCUserData>> GetPlayerLC() override {
        if (isAway) throw Error("away");
        // exchange clears the flag as it reads it, so one call swaps the record and later calls
        // leave the new one alone.
        if (std::exchange(isThrownOut, false))
            DataFactory::Instance()->PlayerDiskData = New<::PlayerDiskData>();    // the next player has signed in
        co_return row;
    }
    Task<> UploadPlayerSaveData(bool) override { co_return; }
    Ref<LCUserData> row = New<LCUserData>();
    bool isAway = false, isThrownOut = false;
};
/// Takes whatever is sent.
struct Willing : WendleGameService::NetDataModule {
    // The same 200 answer goes out whatever was asked, with the body both in the reply and in
    // responseText.
    Task<WendleGameService::RequestOverData> Send(string, Ref<WendleGameService::JsonRequest>) override {
        const string body = R"({"code":"200","data":[{"objectId":"n1"}]})";
        co_return WendleGameService::RequestOverData{.message = ::WebReply{.status = 200, .body = body}, .responseText = body};
    }
};
// Members are initialised before the constructor body runs, so net exists when it is installed as
// the NetModule. record holds the save the test began with, even if DataFactory gets another one
// later.
struct Names : testing::Test, ModuleControl {
    Names() {
        Visitor::Window.Get();
        Visitor::IsReady(true);
        ModuleControl::NetModule = net;
        Visitor::NetDataModule = Ref<WendleGameService::NetDataModule>(New<Willing>());
    }
    Ref<OwnRow> net = New<OwnRow>();
    Ref<::PlayerDiskData> record = BaseModule::PlayerDiskData();
};
}    // namespace

// The limit of 12 counts a Chinese character as two: six fit, and a seventh is cut off. The return
// value speaks of length alone. "###" loses all its characters when onlyWords is set, yet counts
// as fitting with an empty rest, so callers must look at both results.
TEST_F(Names, OnlyWhatFitsIsTaken) {
    const struct {
        const char* text;
        bool onlyWords, fits;
        const char* rest;
    } cases[] = {{"abcdefghijkl", true, true, "abcdefghijkl"}, {"abcdefghijklm", true, false, "abcdefghijkl"},
        {"潮汐小岛上的", true, true, "潮汐小岛上的"}, {"潮汐小岛上的家", true, false, "潮汐小岛上的"},
        {"ab12", true, true, "ab12"}, {"abcdef가나다", true, true, "abcdef가나다"}, {"Sea side", true, true, "Seaside"},
        {"潮岛#1", true, true, "潮岛1"}, {"###", true, true, ""}, {"a b!", false, true, "a b!"}, {"é_.@-", true, true, "é_.@-"},
        {"岛🐿", true, true, "岛"}};
    for (auto& c : cases) {
        string rest;
        EXPECT_EQ(StringValidator::ValidateString(c.text, rest, 12, c.onlyWords), c.fits) << c.text;
        EXPECT_EQ(rest, c.rest);
    }
    EXPECT_EQ(StringValidator::GetErrorMessage(LanguageId::Chinese), "必须在6个汉字或12个字节以内。");
    // A language without a message of its own here, None, gets the English one.
    EXPECT_EQ(StringValidator::GetErrorMessage(LanguageId::None), "Must be within 12 characters.");
}

// The first name is free: it clears IsFirstSetName and leaves the rename count at 0. Names set
// after that are counted, and refused ones change nothing.
TEST_F(Names, OnlyNamesThatHeHasUseUpHisChanges) {
    int told = 0;
    const Action<> tell{nullptr, [&] { ++told; }};
    // Both are refused, the second for its 13 letters. The callback must stay silent and the free
    // first name must still be there.
    for (auto name : {"a/b", "abcdefghijklm"}) InputControlModule->OnSetRenameInfo(tell, name, net->row);
    EXPECT_TRUE(PlayerModule->IsFirstSetName());
    EXPECT_EQ(told, 0);
    // The space is dropped on the way, so "潮 岛" is stored as "潮岛" in the save and in the row.
    InputControlModule->OnSetRenameInfo(tell, "潮 岛", net->row);
    Frame::Run(0.5f);
    EXPECT_EQ(PlayerModule->GetPlayerName(), "潮岛");
    EXPECT_EQ(net->row->PlayerName(), "潮岛");
    EXPECT_FALSE(PlayerModule->IsFirstSetName());
    // Two checks in one number: told once and no rename counted gives 1 * 10 + 0 = 10.
    EXPECT_EQ(told * 10 + PlayerModule->GetReNamedCount(), 10);

    // Three tries, of which "x/y" in the middle is refused, so "ab0" and "ab2" bring the count to
    // 2. Confirm is tapped twice each time; if the second tap counted too, the result would be
    // higher.
    for (int i = 0; i < 3; ++i) {
        InputControlModule->OnSetRenameInfo(tell, i == 1 ? "x/y" : "ab" + Text(i), net->row);
        Frame::Run(0.5f);
        for (int taps = 0; taps < 2; ++taps) AlertWindow::Instance()->OnConfirm();
        Frame::Run(0.5f);
    }
    EXPECT_EQ(PlayerModule->GetReNamedCount(), 2);
    // This makes the third counted change, after which the input window must not open any more.
    record->AddRenameCount();
    InputControlModule->ShowRenameInput();
    EXPECT_FALSE(InputTextWindow::Instance()->IsOpen());
}

TEST_F(Names, WhoeverSignsInNextKeepsHisNameAndHisChanges) {
    // With a first name already given, the change has to be confirmed in the alert, as later names
    // are.
    record->NameSeted();
    net->isThrownOut = true;
    int told = 0;
    // No row is handed over, so it has to be fetched, and that fetch swaps the save. The name was
    // meant for the old player: the new record, the row and the callback must all stay untouched.
    InputControlModule->OnSetRenameInfo({nullptr, [&] { ++told; }}, "潮栖岛", nullptr);
    Frame::Run(0.5f);
    AlertWindow::Instance()->OnConfirm();
    Frame::Run(0.5f);
    EXPECT_NE(BaseModule::PlayerDiskData(), record);
    EXPECT_EQ(PlayerModule->GetReNamedCount(), 0);
    EXPECT_TRUE(PlayerModule->IsFirstSetName());
    EXPECT_NE(net->row->PlayerName(), "潮栖岛");
    EXPECT_EQ(told, 0);
}

// The second round shows that the window can be opened again and takes another name once one is
// set. Confirm is tapped twice in both rounds.
TEST_F(Names, ASmallWindowForAnotherName) {
    for (auto* name : {"abc", "def"}) {
        RenameWindow::Show();
        Frame::Run(0.5f);
        auto asked = RenameWindow::Instance()->Asset();
        // The field is emptied first because the button must be off while there is nothing to
        // confirm.
        asked->Find("inputField")->GetComponent<InputField>()->Text("");
        EXPECT_FALSE(asked->Find("confirmObj")->GetComponent<Button>()->interactable);
        asked->Find("inputField")->GetComponent<InputField>()->Text(name);
        Shots::Keep("rename");
        for (int taps = 0; taps < 2; ++taps) RenameWindow::Instance()->OnConfirm();
        Frame::Run(0.5f);
        EXPECT_EQ(PlayerModule->GetPlayerName(), name);
    }
}

// The same question is shown twice and confirmed twice each time. The count must equal the round,
// so the second tap is ignored, but opening the window again makes it answer once more.
TEST_F(Names, AHastySecondTapIsNoSecondAnswer) {
    int answers = 0;
    auto question = New<InputTextParam>();
    question->closeWordFiltering = true;
    question->confirmAction = {nullptr, [&](string) { ++answers; }};
    for (int round = 1; round <= 2; ++round) {
        InputTextWindow::Instance()->Show(question);
        Frame::Run(0.5f);
        for (int taps = 0; taps < 2; ++taps) InputTextWindow::Instance()->Asset()->GetComponent<InputTextUI>()->ClickConfirm();
        EXPECT_EQ(answers, round);
        Frame::Run(0.5f);
    }
}

TEST_F(Names, WithoutServicesTheSaveHasIt) {
    const HeardLog log{"the player's row keeps the old signature", "away"};
    // An empty signature is accepted, and the save then holds the default sentence instead of an
    // empty one.
    EXPECT_TRUE(PlayerModule->SetSignature("", nullptr).Result());
    EXPECT_EQ(record->GetSignature(), "小岛最近风平浪静。");
    net->isAway = true;
    // The error reaches whoever waits for the task, yet the new avatar is kept: the save must not
    // depend on the services answering.
    EXPECT_THROW(PlayerModule->SetPlayerAvatarId("XiaoHu").Result(), std::exception);
    EXPECT_EQ(PlayerModule->GetPlayerAvatarId(), "XiaoHu");
}

TEST_F(Names, PicturesAndRings) {
    // The order matters. Without a user there is no frame at first; asking for the player's frame
    // id gives him the first one of the config, and from then on the same call finds it.
    EXPECT_FALSE(PlayerModule->GetAvatarFrame(Ref<LCUserData>()));
    const string first = AvatarFrameCfg::Instance()->ConfigList()[0]->FrameId;
    EXPECT_EQ(PlayerModule->GetPlayerAvatarFrameId(), first);
    EXPECT_TRUE(PlayerModule->GetAvatarFrame(Ref<LCUserData>()));
    EXPECT_TRUE(PlayerModule->HasAvatarFrame(first));
    EXPECT_FALSE(PlayerModule->HasAvatarFrame("AF2"));
    // An empty id stays empty in the save, while the row gets the default avatar's id, so others
    // still see a picture.
    PlayerModule->SetPlayerAvatarId("");
    EXPECT_EQ(net->row->PlayerAvatarId(), PlayerModule->GetDefaultAvatarId());
    EXPECT_EQ(record->GetPlayerAvatarId(), "");

    // A config entry without a picture fails here with its id in the message.
    for (auto& avatar : TumbroAvatarCfg::Instance()->ConfigList()) EXPECT_TRUE(avatar->GetAvatarImage()) << avatar->AvatarId;
    for (auto& sticker : PlayerInfoStickerCfg::Instance()->ConfigList())
        EXPECT_TRUE(sticker->GetIcon(sticker->StickerId)) << sticker->StickerId;
    // An id that names a scene unit gives that unit's own icon.
    EXPECT_EQ(PlayerInfoStickerCfg::Instance()->GetIcon("XiaoHu"), SceneUnitCfg::Instance()->GetData("XiaoHu")->GetIcon());
    for (auto& background : PlayerInfoBackgroundCfg::Instance()->ConfigList())
        EXPECT_TRUE(background->GetIcon()) << background->BackgroundId;
}
