/*
 * Puts red marks on unread chat, letters, finished guild tasks, and people or guilds that await an
 * answer. The checks subscribe in OnStartListenEvent and work their marks out again from the
 * modules in OnInitRedPoint, so most events need only ask for a new look. Guild requests go a
 * shorter way: their events renew just the row concerned, and invitations are first fetched anew
 * through NetModule.
 */
#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "social/chat/ChatModule.h"
#include "social/mail/EmailModule.h"
#include "ui/redpoints/RedPointGameEventListen.h"

// What others want from the player
namespace {
struct RedPoint_ChatInfo : BaseRedCheck {
    void OnStartListenEvent() override {
        Listen(ChatModule->OnReadMessage, {this, [this] { CheckSoon(); }});
        Listen(ChatModule->ChatEvent, ChatEventName::ChatMessageCountChanged, {this, [this] { CheckSoon(); }});
        Listen(NetModule->OnLoginEnd, {this, [this] { CheckSoon(); }});
    }
    void OnInitRedPoint() override { SetRedPointCount(RedPath::ChatInfo, ChatModule->CountNewMessages()); }
};

struct RedPoint_Email : BaseRedCheck {
    void OnStartListenEvent() override {}    // its module hears of letters by itself
    void OnInitRedPoint() override { EmailModule->CheckEmailRedPoint(false, true); }
};

/// What he has done for his guild, and not been thanked for yet.
struct RedPoint_GuildTask : BaseRedCheck {
    void OnStartListenEvent() override {
        Listen(GuildModule->TaskEvent, TaskEventName::MarkCompleteTaskEvent, {this, [this](const string&) { CheckSoon(); }});
        Listen(GuildModule->GuildEventCenter, GuildEvevName::GuildItemInfoChange, {this, [this] { CheckSoon(); }});
    }
    void OnInitRedPoint() override {
        // Without a guild the empty list goes in, so that tasks of a guild he has left are covered
        // as well. With one, only tasks both unpaid and complete remain.
        RedPointModule::Instance()->SetRedPointsBelow(RedPath::Guild_TaskDone,
            !GuildModule->GetCacheInfoData() ? List<string>() : GuildModule->GetUnpaidGuildTasks().Where([](auto& id) {
            return GuildModule->IsCompleteGuildTask(id);
        }));
        if (!GuildModule->GetCacheInfoData())
            for (auto* left : {RedPath::Guild_TaskRefresh, RedPath::Guild_ItemHelpMember})
                SetRedPointActive(left, false);    // he can't look there any more
    }
};

/// Who would like to join the player's guild, and which guilds would like to have him.
struct RedPoint_NewMemberVerification : BaseRedCheck {
    void OnStartListenEvent() override {
        Listen(GuildModule->GuildEventCenter, GuildEvevName::GuildItemInfoChange, {this, [this] { CheckApplicants(); }});
        Listen(GuildModule->GuildEventCenter, GuildEvevName::NewMemberVerificationChange, {this, [this] { CheckApplicants(); }});
        Listen(GuildModule->GuildEventCenter, GuildEvevName::FriendInviteGuildChange, {this, [this] { ReloadInvitations(); }});
        Listen(GuildModule->GuildEventCenter, GuildEvevName::ClearVerificationInviteRedPoint, {this, [] {
            ClearRedPointActive(RedPath::Guild_NewMemberVerif);
            ClearRedPointActive(RedPath::Guild_NewFriendInterview);
        }});
    }
    void OnInitRedPoint() override {    // signing in has brought both rows
        CheckApplicants();
        CheckInvitations(NetModule->GetSystemUser());
    }
private:
    // Only the leader may answer applicants. Anyone else, or a player without a guild, gets an
    // empty list, which also covers marks from a time when he led.
    void CheckApplicants() {
        const auto guild = GuildModule->GetCacheInfoData();
        const bool mayAnswer = guild && guild->IsLeader(GuildModule->UserSystemId());
        ShowNew(RedPath::Guild_NewMemberVerif, mayAnswer ? guild->waitMembers.GetPendingMembers() : List<string>());
    }
    // A missing user changes nothing, so older marks stay. The id joins friend and guild: friend
    // "a" inviting to guild "g" gives "ag", and two friends asking him into one guild count as
    // two.
    void CheckInvitations(const Ref<LCUserData>& own) {
        if (own)
            ShowNew(RedPath::Guild_NewFriendInterview,
                own->FriendInviteGuilds().Select([](auto& one) { return one.friendUserId + one.guildId; }));
    }
    // An id already looked at is left out, though the request itself may still be open.
    static void ShowNew(const string& path, const List<string>& waiting) {
        RedPointModule::Instance()->SetRedPointsBelow(
            path, waiting.Where([](auto& id) { return !GuildModule->HasViewedVerificationMember(id); }));
    }
    Task<> ReloadInvitations() {
        // Remembered before the wait, since somebody else may have signed in by the time the
        // answer comes; his marks must not show the former player's invitations.
        const string player = NetModule->GetUserWendleGameSystemId();
        try {
            const auto own = co_await NetModule->GetReCachePlayerLC();
            if (player == NetModule->GetUserWendleGameSystemId()) CheckInvitations(own);
        } catch (const std::exception& error) {
            LogWarning("检查好友邀请红点失败: {0}", error.what());
        }    // the marks stay as they are
    }
};
}    // namespace
DESCRIBE(RedPoint_ChatInfo, BaseRedCheck);
DESCRIBE(RedPoint_Email, BaseRedCheck);
DESCRIBE(RedPoint_GuildTask, BaseRedCheck);
DESCRIBE(RedPoint_NewMemberVerification, BaseRedCheck);
