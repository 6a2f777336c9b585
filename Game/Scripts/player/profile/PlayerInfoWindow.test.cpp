/*
 * Plays two accounts against each other on the card: Slate visits Russet, likes and writes, then
 * Russet answers from the other side. The first test goes through the buttons as a player would
 * and makes single requests fail on the way. The second one skips the buttons and saves altered
 * records directly, to see what the service keeps. Meet has to run first, since it fills in both
 * ids.
 */
#include "player/profile/PlayerInfoWindow.h"
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "frame/Visitor.h"
#include "online/LCUserData.h"
#include "online/VokLCQuery.h"
#include "player/LCPlayerCustomization.h"
#include "player/PlayerModule.h"
#include "player/profile/BlacklistWindow.h"
#include "player/profile/PlayerInfoView.h"
#include "player/profile/PlayerMessageView.h"
#include "social/FriendModule.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "ui/lists/TabPages.h"

namespace {
struct PlayerCard : Online {
    /// Both have an account, and Slate is here.
    void Meet() {
        for (auto* name : {Russet, Slate}) SignUp(name);
        // Russet gets a name while signed in, and it has to be saved before the change, as Slate
        // will read it from outside.
        Change(Russet);
        russet = NetModule->SystemId();
        OwnServices::Get(PlayerModule->SetPlayerName("栗子"));
        EXPECT_TRUE(IsSaved());
        Change(Slate);
        slate = NetModule->SystemId();
    }
    // Closes what is open first, so the card is loaded anew even for the same player; Play then
    // gives the answers time to arrive.
    void Open(const string& id) {
        Visitor::Window->CloseAll(false);
        auto param = New<PlayerInfoUIParam>();
        param->wendleGameSystemId = id;
        PlayerInfoWindow::Instance()->Show(param);
        Play(2);
        page = PlayerInfoWindow::Instance()->Asset();
    }
    template <class T> Ref<T> View() { return page->FindComponent<T>(true); }
    string Words(const char* name) { return page->Find(name)->FindComponent<LocalizationLabel>(true)->CurrentText(); }
    // Goes the way of the send button. If a message from this sender is there already, it ends at
    // the question and needs Confirm.
    void Write(const string& text) {
        View<PlayerMessageView>()->messageInput->Text(text);
        View<PlayerMessageView>()->ClickSendMessage();
        Play(2);
    }
    // ASSERT_TRUE leaves just this helper, not the test that called it.
    static void Confirm() {
        ASSERT_TRUE(AlertWindow::Instance()->IsOpen());
        AlertWindow::Instance()->OnConfirm();
        Play(2);
    }
    // Asks for the messages anew, so it tells what is stored and not what the list on the card
    // shows.
    List<Ref<LCPlayerMessage>> Board() { return OwnServices::Get(PlayerModule->GetPlayerMessages(russet)); }
    string russet, slate;
    Ref<Entity> page;
};
}    // namespace

TEST_F(PlayerCard, OneLikeADayAndOneMessage) {
    const HeardLog log{"保存数据失败", "未找到数据"};
    Meet();
    Open(russet);
    EXPECT_EQ(Words("playerNameLabel"), "栗子");
    // To Slate, Russet is a stranger: she sees the visitor's panel and may add a friend, but gets
    // no chat, no editing and no experience.
    for (auto [name, isSeen] : {std::pair{"selfShowPanel", false}, {"visotorShowPanel", true}, {"addFriendBtn", true},
             {"chatBtn", false}, {"editName", false}, {"expLabel", false}})
        EXPECT_EQ(page->Find(name)->IsActive(), isSeen) << name;

    // The first like is refused, and a refused like must not use up the one for today.
    Fault("refuse", "insert");
    View<PlayerInfoView>()->ClickLike();
    Play(2);
    EXPECT_FALSE(PlayerModule->IsTodayLiked(russet)) << "nobody has heard of it";
    // No Play between the taps, so the second and third meet a deed still under way.
    for (int taps = 0; taps < 3; ++taps) View<PlayerInfoView>()->ClickLike();
    Play(2);
    EXPECT_TRUE(NetModule->IsSafe()) << "quitting would give her another like today";
    // This one comes after the like has gone through and is held back by the day's limit. Five
    // taps in all leave one like.
    View<PlayerInfoView>()->ClickLike();
    Play(2);
    EXPECT_EQ(Stored(Russet, "UserData", "Likes"), "1");
    EXPECT_EQ(Words("likesLabel"), "1");

    PlayerInfoWindow::Instance()->Control()->tagSelectUI->SelectIndex(2);
    Play(1);
    EXPECT_TRUE(page->Find("noMessageTip")->IsActive());
    // With the request refused nothing may be stored, and the text must stay in the box for
    // another try.
    Fault("refuse", "query");
    Write("你好");
    EXPECT_TRUE(Board().IsEmpty());
    EXPECT_EQ(View<PlayerMessageView>()->messageInput->Text(), "你好") << "what he has written stays";
    // The first message goes out directly, the second asks whether to replace it; after Confirm
    // one message is left, with the later text.
    Write("你好");
    Write("又来了");
    Confirm();
    ASSERT_EQ(Board().Count(), 1);
    EXPECT_EQ(Board()[0]->Content(), "又来了");
    EXPECT_EQ(View<PlayerMessageView>()->messageList->Count(), 1);

    // The owner reads it, blocks her, and takes it away
    Change(Russet);
    Open(russet);
    EXPECT_TRUE(page->Find("selfShowPanel")->IsActive());
    EXPECT_EQ(Words("likesLabel"), "1");
    SetLevel(10);
    // Opened again because OnInit is where the level is read. At 10 the label says that there is
    // no higher one.
    Open(russet);
    EXPECT_EQ(Words("levelLabel") + Words("expLabel"), "10（已满级）");
    PlayerInfoWindow::Instance()->Control()->tagSelectUI->SelectIndex(2);
    Play(1);
    EXPECT_EQ(Words("messageCountLabel"), "留言：1/100");
    Open(slate);
    View<PlayerInfoView>()->ClickBlock();
    Play(1);
    Confirm();
    // The label turns over without the card being opened again.
    EXPECT_EQ(View<PlayerInfoView>()->blockLabel->CurrentText(), "取消拉黑");
    BlacklistWindow::Instance()->Show();
    Play(2);
    EXPECT_EQ(BlacklistWindow::Instance()->Control()->blacklistSelectUI->Count(), 1);

    Change(Slate);
    Open(russet);
    // Gives Slate a new like for the day, so that the block alone can be what stops her. Both the
    // like and the message must leave no trace.
    DataFactory::Instance()->PlayerDiskData->RefreshDailyLikes();
    View<PlayerInfoView>()->ClickLike();
    Play(2);
    Write("还在吗");
    EXPECT_EQ(Stored(Russet, "UserData", "Likes"), "1");
    EXPECT_EQ(Board()[0]->Content(), "又来了");
}

/// What a changed game would send.
TEST_F(PlayerCard, NobodyWritesInAnothersName) {
    const HeardLog log{"保存数据失败", "重新加载数据"};
    Meet();
    // A proper message comes first, so that the board has one true entry to compare with later.
    ASSERT_TRUE(OwnServices::Get(PlayerModule->SendPlayerInfoMessage("你好", russet)));
    auto user = OwnServices::Get(NetModule->ReFindUserData(russet));
    // Slate is signed in and changes her copy of Russet's record. What counts is what is stored
    // afterwards: nothing, or the value from before.
    user->Likes(50);
    user->MessagePermission(PlayerMessagePermission::Disable);
    user->BlockedList({slate});
    user->Signature("evil");
    OwnServices::Get(user->TrySave());
    for (auto [column, kept] : {std::pair{"Likes", "0"}, {"Signature", ""}, {"MessagePermission", ""}, {"BlockedList", ""}})
        EXPECT_TRUE(Stored(Russet, "UserData", column).empty() || Stored(Russet, "UserData", column) == kept)
            << column << " " << Stored(Russet, "UserData", column);

    // Slate sends a message that names Russet as its sender. Whatever is on the board afterwards
    // has to carry Slate's id.
    auto forged = New<LCPlayerMessage>();
    forged->MessageId("m");
    forged->SenderId(russet);
    forged->ReceiverId(russet);
    forged->Content("我很笨");
    OwnServices::Get(forged->TrySave());
    for (auto& message : Board()) EXPECT_EQ(message->SenderId(), slate);

    Change(Russet);
    const auto note = Board()[0];
    const string written = note->Content();
    // Now the owner tries to change the words of a note left to him. Deleting it, further down, is
    // allowed.
    note->Content("改过的");
    OwnServices::Get(note->TrySave());
    EXPECT_EQ(Board()[0]->Content(), written) << "an owner may only take it away";
    OwnServices::Get(PlayerModule->DeletePlayerMessage(note));
    EXPECT_TRUE(Board().IsEmpty());
}
