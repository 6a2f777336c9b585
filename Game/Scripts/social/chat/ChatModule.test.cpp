/*
 * Plays the chat through with signed-up players and services whose answers can be made to fail,
 * then checks message texts and unread counts without signing in. Most tests start with Begin,
 * send with Say and let the game run with Play until messages have come in. They then compare what
 * ChatModule holds with what Heard reads from the services. ChatModule is shared by name, so tests
 * look at its state directly and also call its steps one by one.
 */
#include "social/chat/ChatModule.h"
#include "Tests/OnlineGame.h"
#include "Tests/Shots.h"
#include "config/settings/GlobalSettingCfg.h"
#include "online/VokIMSystem.h"
#include "online/VokLCIMConversation.h"
#include "social/chat/ChatDiskData.h"
#include "social/chat/ChatHeadItem.h"
#include "social/chat/ChatMessageItem.h"
#include "social/chat/ChatWindow.h"
#include "ui/LocalizationLabel.h"

namespace {
// Say hands back the running task, so a test can wait for it or look at what happens before it is
// done. Heard and Say both use the player's own island channel, which must be joined first.
struct Chat : Online {
    using Messages = List<Ref<VokLCIMMessage>>;
    // Also waits for the first reading of the messages, since a test that compares counts would
    // otherwise start from a half-filled channel. A failed ASSERT leaves only this method, not the
    // test that called it.
    void Begin(const string& name) {
        SignUp(name);
        SignIn(name);
        ASSERT_TRUE(Wait([] { return ChatModule->islandConversation && ChatModule->islandConversation->isInitMessage; }));
    }
    static Task<bool> Say(const string& text, int type = LCMessageType::Text) {
        return ChatModule->SendMessageText(text, type, HeadChannelType::Island);
    }
    /// What stands in the channel, for whoever comes anew.
    static string Heard() {
        // A fresh conversation shares just the name with the module's own, so its messages have to
        // come from the services and not from what the module has kept. They are joined newest
        // first.
        auto channel = New<VokLCIMConversation>();
        channel->ChannelName = ChatModule->islandConversation->ChannelName;
        OwnServices::Get(channel->QueryMessages());
        return Join(
            channel->vokLCIMMessage.Select([](auto& message) { return Cast<VokLCIMTextMessage>(message)->content; }), " ");
    }
};
}    // namespace

TEST_F(Chat, ALineArrivesOnceWhateverTheNetworkDoes) {
    const HeardLog log{"解析消息失败", "this is no valid JSON"};
    Begin(Russet);
    for (auto* fault : {"refuse", "garble", "hang"}) {
        // Taken anew in each round, as the lines of earlier rounds stay in the channel.
        const int heard = ChatModule->islandConversation->MessageCount;
        Fault(fault, "message");
        const auto sending = Say(fault);
        Wait([&] { return sending.IsDone(); });
        Wait([&] { return sending.IsDone(); });    // nobody answers for 20 s, and then the line is opened anew
        EXPECT_EQ(sending.Result(), string(fault) != "refuse") << "a refusal leaves it to the player";
        Play(6);
        // The bool counts as 0 or 1: after "refuse" the number stays the same, after "garble" and
        // "hang" it has grown by exactly one. A line sent twice would make it two.
        EXPECT_EQ(ChatModule->islandConversation->MessageCount, heard + sending.Result()) << fault;
    }
    // The refused line is missing, and the two others stand there once each, the newest first.
    EXPECT_EQ(Heard(), "hang garble");
}

TEST_F(Chat, WhatHeSaysHimselfIsRead) {
    Begin(Russet);
    for (auto* line : {"one", "two"}) EXPECT_TRUE(OwnServices::Get(Say(line)));
    // Gives the services time to send the player's own lines back, which must not turn them into
    // unread ones.
    Play(6);
    EXPECT_EQ(ChatModule->CountNewMessages(), 0);
    // The window was never opened, so the read count of 2 can only come from his having sent both
    // lines.
    EXPECT_EQ(ChatModule->GetChannelMessageCount(ChatModule->islandConversation->ChannelId), 2);
}

TEST_F(Chat, FindsItsChannelsLater) {
    SignUp(Russet);
    Fault("refuse", "message", 1000);    // while he signs in
    SignIn(Russet);
    // The sign-in itself succeeds: Try swallows the refusal, and Join leaves the pointer null.
    EXPECT_FALSE(ChatModule->islandConversation);
    ChatWindow::Instance()->Show();
    Play(2);
    const auto heads = ChatWindow::Instance()->Control()->chatHeadSelectUI;
    // A channel that is not joined must not get a head in the list either.
    EXPECT_EQ(heads->Count(), 0);
    Fault("refuse", "message", 0);
    ChatWindow::Instance()->Close();
    Play(1);
    // The fault is gone, but the channel is expected only once the window is shown again.
    ChatWindow::Instance()->Show();
    EXPECT_TRUE(Wait([&] { return heads->Count() == 1; }));
    EXPECT_TRUE(OwnServices::Get(Say("there you are")));
}

/// Whoever opens the window on a slow line would miss it there.
TEST_F(Chat, KeepsAChannelWhileItIsJoinedAgain) {
    Begin(Russet);
    const auto joining = ChatModule->ReloadVokLCIMMessage();
    // Proves that the join is still going on; otherwise the next check would say nothing about the
    // time in between.
    EXPECT_FALSE(joining.IsDone());
    EXPECT_TRUE(ChatModule->islandConversation);
    OwnServices::Get(joining);
    EXPECT_TRUE(OwnServices::Get(Say("still here")));
}

TEST_F(Chat, GoesOnWithTheNextPlayer) {
    Begin(Russet);
    EXPECT_TRUE(OwnServices::Get(Say("mine")));
    const string channel = ChatModule->islandConversation->ChannelId;
    OwnServices::Get(ChatModule->QueryMessages(HeadChannelType::Island));
    EXPECT_EQ(ChatModule->GetChannelMessageCount(channel), 1);
    ASSERT_TRUE(IsSaved());
    OwnServices::Get(NetModule->CheckLogOut());
    // Signing out has to empty the module, or Slate would begin with Russet's channel.
    EXPECT_FALSE(ChatModule->islandConversation);
    EXPECT_FALSE(VokIMSystem::Intance()->IsLinked());

    Begin(Slate);
    // Her channel is named after her own system id, so the line "mine" must not turn up in it.
    EXPECT_EQ(Heard(), "");
    int news = 0;
    ChatModule->ChatEvent->AddListener(ChatEventName::ReceiveMessage, {nullptr, [&](const auto&) { ++news; }});
    EXPECT_TRUE(OwnServices::Get(Say("hers")));
    Play(3);
    // Two sign-ins have run Init twice. If the handlers had been added twice, this would be 2.
    EXPECT_EQ(news, 1) << "each message is told once, also after a second sign-in";
    EXPECT_TRUE(OwnServices::Get(Say("again")));
    // Reads the messages at once, before the game has run on. The line may thus be known from the
    // reading when it arrives, and still has to be told exactly once.
    OwnServices::Get(ChatModule->QueryIslandMessages());
    Play(3);
    EXPECT_EQ(news, 2) << "and when a window reads it first";
}

/// Each of two friends may once have opened one of his own.
TEST_F(Chat, FollowsAFriendIntoTheirCommonChannel) {
    Begin(Russet);
    const string own = NetModule->SystemId(), ripple = "GM001";
    // Puts an id into the saved list that differs from the one the common channel will get. The
    // call after it has to replace the entry, since unread messages are counted by the id in the
    // list.
    BaseModule::ChatDiskData()->AddToChatList(ripple, "another");
    OwnServices::Get(ChatModule->CheckCreateChannelConversation(ripple, own, Format("Friend_{0}_{1}", own, ripple)));
    EXPECT_EQ(ChatModule->GetChatList().Get(ripple), ChatModule->GetFriendConversation(ripple)->ChannelId);
}

TEST_F(Chat, HidesWhatIsHidden) {
    Begin(Russet);
    OwnServices::Get(Say("first"));
    Play(5);
    string hidden;
    ChatModule->ChatEvent->AddListener(ChatEventName::HideMessage, {nullptr, [&](const string& id) { hidden = id; }});
    const string id = ChatModule->islandConversation->lastNewMessage;
    // Names the same message as the real request below, but with another operation type, so that
    // only the type decides whether it is hidden.
    OwnServices::Get(
        Say(HideOperationMessage::Create(HideOperationType::HelpStateChange, id)->ToSendString(), LCMessageType::HideOperation));
    EXPECT_EQ(Heard(), "first") << "anybody may say that; it hides nothing";
    OwnServices::Get(
        Say(HideOperationMessage::Create(HideOperationType::Hide, id)->ToSendString(), LCMessageType::HideOperation));
    OwnServices::Get(Say("second"));
    Play(2);
    EXPECT_EQ(hidden, id);
    EXPECT_EQ(Heard(), "second");
    // Neither the hidden line nor the two requests remain in the module's own list; only "second"
    // does.
    EXPECT_EQ(ChatModule->islandConversation->vokLCIMMessage.Count(), 1);
}

TEST_F(Chat, TellsWhatOthersDo) {
    Begin(Russet);
    const string own = NetModule->SystemId();
    // The same person is written as 我 when it is the player, and an id that nobody has becomes
    // 未知用户. The two KickMembers cases differ in the number alone: 3 is written out, 1 is left
    // away. Type 9 stands for one that the game does not know.
    const struct {
        ChatInfoType what;
        const char *toWhom, *extra, *text;
    } cases[] = {
        {ChatInfoType::JoinGuild, "", "", "我 加入公会"},
        {ChatInfoType::AppointAdmin, "gone", "", "我 将 未知用户 设置为管理员"},
        {ChatInfoType::TransferLeader, "gone", "", "我 将会长职位移交给 未知用户"},
        {ChatInfoType::KickMembers, "gone", "3", "我 将 未知用户 等3个人请离公会"},
        {ChatInfoType::KickMembers, "gone", "1", "我 将 未知用户 请离公会"},
        {ChatInfoType(9), "", "", "系统 未知操作通知"},
    };
    OwnServices::Get(ChatModule->QueryMessages(HeadChannelType::Island));
    for (auto& [what, toWhom, extra, text] : cases) {    // the services would take only what is true
        const Ref<VokLCIMMessage> notice =
            New<LCIMTextMessage_Tumbro_OperationNotify>(ChatInfoMessage::Create(what, own, toWhom, extra)->ToSendString());
        // The expected texts all differ, so each notice gets an id of its own.
        notice->id = text;
        notice->senderId = own;
        notice->param = VokLCIMMessageData::Of(LCMessageType::OperationNotify, Cast<VokLCIMTextMessage>(notice)->content);
        ChatModule->islandConversation->AddMessages(notice);
    }
    ChatWindow::Instance()->Show();
    const auto list = ChatWindow::Instance()->Control()->chatMessageSelectUI;
    ASSERT_TRUE(Wait([&] {
        // The number alone is not enough: the entries must be active, too, before their labels can
        // be read.
        return list->Count() == std::ssize(cases) && list->GetListAT().All([](auto& entry) { return entry->entity->IsActive(); });
    }));
    for (int i = 0; i < list->Count(); ++i) {
        List<string> words;
        const auto entry = list->GetListAT()[i];
        // The order is that of the sentence: who, what, to whom, the rest. Labels that are
        // switched off are skipped, which is why the JoinGuild case has just two words.
        for (auto& label : {entry->sendByLabel, entry->infoMessageA, entry->sendToLabel, entry->infoMessageB})
            if (label->entity->IsActiveInScene()) words.Add(label->CurrentText());
        EXPECT_EQ(Join(words, " "), cases[i].text);
    }
    Frame::Run(0.5f);
    Shots::Keep("notices");
}

TEST_F(Chat, RefusesEmptyAndEndlessLines) {
    Begin(Russet);
    // Read from the settings, so the test follows when the limit is changed.
    const int most = GlobalSettingCfg::Instance()->GetGlobalSettingData()->ChatInputCount;
    const struct {
        string line;
        bool isTaken;
    } cases[] = {
        {"", false}, {" \t\n\u200B", false}, {string(size_t(most) + 1, 'x'), false}, {" " + string(size_t(most), 'x'), true}};
    // The last two lines are equally long, yet only the one with the leading blank is taken. With
    // a limit of 40 both have 41 characters, so blanks at the edge must be cut off before
    // counting. The zero-width space counts as blank as well.
    for (auto& [line, isTaken] : cases) EXPECT_EQ(OwnServices::Get(Say(line)), isTaken) << line;
}

TEST(ChatMessages, AreWrittenAsOthersReadThem) {
    // Four fields with # between them; the last two are empty here and still keep their
    // separators, which gives the ## at the end.
    EXPECT_EQ(ChatInfoMessage::Create(ChatInfoType::JoinGuild, "u7")->ToSendString(), "3#u7##");
    const string text = HideOperationMessage::Create(HideOperationType::KickOutGuild, "u3;u9")->ToSendString();
    EXPECT_EQ(text, "2#{u3;u9}");
    const auto read = ConfigUtil::ParserToKeyData<HideOperationMessage>(text);
    EXPECT_EQ(read->hideOperationType, HideOperationType::KickOutGuild);
    // The braces belong to the written form alone: after parsing, the text is again what was
    // passed to Create.
    EXPECT_EQ(read->Text, "u3;u9");
}

TEST(ChatModule, CountsWhatHasNotBeenRead) {
    const auto chat = ModuleControl::ChatModule.Get();
    auto channel = New<VokLCIMConversation>();
    // Stands in for a joined friend: both dictionaries are filled by hand, as the way from the
    // channel id to the friend and on to his conversation needs both.
    channel->ChannelId = "c1";
    chat->FriendsConversationsCache["maple"] = channel;
    chat->FriendsConversationsIdCache["c1"] = "maple";
    chat->CheckPostNewMessage("c1", 3);
    // Nothing has been read in this channel yet, so 3 - 0 are new.
    EXPECT_EQ(chat->GetNewMessageCount("c1"), 3);
    EXPECT_EQ(chat->GetChatList().Get("maple"), "c1") << "who writes is in the list";
    chat->IsChating = true;
    chat->CurrentChannelId = "c1";
    // The window now shows this channel, so all 5 count as read at once.
    chat->CheckPostNewMessage("c1", 5);
    EXPECT_EQ(chat->GetNewMessageCount("c1"), 0);
    EXPECT_EQ(chat->GetChannelMessageCount("c1"), 5);
    chat->IsChating = false;
    chat->ForgetFriend("maple");
    // The id no longer leads to a friend, so nobody is put back into the list, and the sum leaves
    // out a channel that is not listed.
    chat->CheckPostNewMessage("c1", 6);
    EXPECT_FALSE(chat->GetChatList().Contains("maple")) << "what he couldn't read is not announced";
    EXPECT_EQ(chat->CountNewMessages(), 0);
}
