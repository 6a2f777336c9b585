/*
 * Tries the social marks with players who sign in one after the other: a friend request and a
 * guild application, unread chat, then letters and announcements. SocialMarks keeps one
 * RedPointGameEventListen across changes of player, and each change expects no mark to be left
 * once the former player is out. The marks are read from RedPointModule, either after some play
 * time or straight after the call that should change them.
 */
#include "Tests/OnlineGame.h"
#include "config/KeyRecords.h"
#include "guild/GuildData.h"
#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "online/VokLCIMConversation.h"
#include "progress/ObjectStateModule.h"
#include "social/FriendModule.h"
#include "social/chat/ChatModule.h"
#include "social/mail/EmailDiskData.h"
#include "social/mail/EmailModule.h"
#include "social/mail/LCEmailData.h"
#include "ui/redpoints/RedPointGameEventListen.h"

/// Two players on one device, one after the other.
struct SocialMarks : Online {
    void Change(const string& name) {
        // Logging out comes first, because the expectation below holds only while no player is
        // signed in.
        if (NetModule->IsInited()) OwnServices::Get(NetModule->CheckLogOut());
        EXPECT_TRUE(RedPointModule::Instance()->GetAllActivePaths().IsEmpty()) << "nobody is here";
        if (!marks)
            marks = New<Entity>("marks")->AddComponent<RedPointGameEventListen>();    // whoever leaves, leaves an empty scene
        Online::Change(name);
    }
    string Meet(const string& name) {
        SignUp(name);
        Change(name);
        return NetModule->GetUserWendleGameSystemId();
    }
    static bool IsShown(const string& path) { return RedPointModule::Instance()->HasRedPoint(path); }
    Ref<RedPointGameEventListen> marks;
};

TEST_F(SocialMarks, StandWhereSomebodyWaitsForAnAnswer) {
    // Russet signs up last and is therefore the one who founds the guild; Slate comes back later
    // as the applicant.
    const string slate = Meet(Slate), russet = Meet(Russet);
    auto plan = New<GuildItemInfo>();
    plan->guildName = "Snails";
    plan->guildLabel = "GT1";
    plan->isNeedPermission = true;
    OwnServices::Get(GuildModule->CreateGuild(plan));
    const string guild = GuildModule->GetCacheInfoData()->guildID;

    Change(Slate);
    EXPECT_TRUE(OwnServices::Get(FriendModule->RequestAddFriend(russet)));
    OwnServices::Get(GuildModule->CheckIsNeedPermission(guild));
    Play(1);
    for (auto* path : {RedPath::Friend_FriendApplication, "Guild"})
        EXPECT_FALSE(IsShown(path)) << "whoever asks has nothing to answer";

    Change(Russet);
    EXPECT_TRUE(IsShown(RedPath::Friend_FriendApplication + slate));
    marks->CheckInitRedPoint();    // the town can be seen, and the guild's row has come
    EXPECT_TRUE(IsShown(RedPath::Guild_NewMemberVerif + slate));
    OwnServices::Get(FriendModule->RefuseFriendRequest(slate));
    EXPECT_FALSE(IsShown(RedPath::Friend_FriendApplication));
    OwnServices::Get(GuildModule->RefuseGuildMember(slate));
    EXPECT_FALSE(IsShown("Guild"));
}

TEST_F(SocialMarks, CountWhatHasNotBeenRead) {
    Meet(Russet);
    const string channel = ChatModule->islandConversation ? ChatModule->islandConversation->ChannelId : string();
    ASSERT_FALSE(channel.empty());
    ChatModule->CheckPostNewMessage(channel, 3);
    Play(0.1f);
    EXPECT_EQ(RedPointModule::Instance()->GetRedPointCount(RedPath::ChatInfo), 3);
    // With this channel open in the chat, the same count of 3 must leave no mark, and the earlier
    // 3 must be gone too.
    ChatModule->IsChating = true;
    ChatModule->CurrentChannelId = channel;
    ChatModule->CheckPostNewMessage(channel, 3);
    Play(0.1f);
    EXPECT_FALSE(IsShown(RedPath::ChatInfo));
}

TEST_F(SocialMarks, NewsAreNewUntilTheyAreRead) {
    Meet(Russet);
    ObjectStateModule->SetUnlock(UnlockId::EMailButton, true);
    Play(0.1f);
    EXPECT_TRUE(IsShown(RedPath::UIGroup_Email));
    // Letters are read and their items taken too, so nothing in the mailbox should bring the mark
    // back at the next sign-in.
    for (auto& letter : OwnServices::Get(EmailModule->CheckEmailReceived(true))) {
        EmailModule->CheckReadEmail(letter->objectId);
        EmailModule->CheckGetEmailItem(letter->objectId);
    }
    auto& read = BaseModule::EmailDiskData()->readedAnnouncementIdList;
    // Emptying the list of read announcements makes them new again; the old list is kept to be put
    // back.
    const auto known = std::exchange(read, {});
    OwnServices::Get(EmailModule->CheckAnnouncementRedPoint());
    EXPECT_TRUE(IsShown(RedPath::Announcement));
    read = known;
    // The restored list has to be saved before the change of player, or the next sign-in could
    // count the announcements as new.
    BaseModule::EmailDiskData()->SetDirty();
    ASSERT_TRUE(IsSaved());

    Change(Russet);
    EXPECT_FALSE(IsShown(RedPath::UIGroup_Email));
    EXPECT_FALSE(IsShown(RedPath::Announcement));
    // A made-up mark is planted, to see that the check removes leftovers and doesn't only add.
    RedPointModule::Instance()->SetRedPointActive(RedPath::Announcement + string("old"), true);
    OwnServices::Get(EmailModule->CheckAnnouncementRedPoint());
    EXPECT_FALSE(IsShown(RedPath::Announcement))
        << "it has been taken down: " << Join(RedPointModule::Instance()->GetAllActivePaths(), " ") << " read "
        << Join(BaseModule::EmailDiskData()->readedAnnouncementIdList, " ");
}
