#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "social/chat/ChatModule.h"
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
    void OnInitRedPoint() override {                         // signing in has brought both rows
        CheckApplicants();
        CheckInvitations(NetModule->GetSystemUser());
    }
private:
    void CheckApplicants() {
        const auto guild = GuildModule->GetCacheInfoData();
        const auto waiting = guild ? guild->waitMembers.GetPendingMembers() : List<string>();
        for (auto& id : RedPointModule::Instance()->GetOrCreateNode(RedPath::Guild_NewMemberVerif)->Children.Keys())
            if (!waiting.Contains(id)) SetRedPointActive(RedPath::Guild_NewMemberVerif + id, false);         // another officer has answered
        for (auto& id : waiting) SetRedPointActive(RedPath::Guild_NewMemberVerif + id, !GuildModule->HasViewedVerificationMember(id));
    }
    void CheckInvitations(const Ref<LCUserData>& own) {
        if (!own) return;
        for (auto& one : own->FriendInviteGuilds()) {
            const string key = one.friendUserId + one.guildId;
            SetRedPointActive(RedPath::Guild_NewFriendInterview + key, !GuildModule->HasViewedVerificationMember(key));
        }
    }
    Task<> ReloadInvitations() {
        const string player = NetModule->GetUserWendleGameSystemId();
        try {
            const auto own = co_await NetModule->GetReCachePlayerLC();
            if (player == NetModule->GetUserWendleGameSystemId()) CheckInvitations(own);
        } catch (const std::exception& error) { LogWarning("检查好友邀请红点失败: {0}", error.what()); }            // the marks stay as they are
    }
};
}  // namespace
DESCRIBE(RedPoint_ChatInfo, BaseRedCheck);
DESCRIBE(RedPoint_NewMemberVerification, BaseRedCheck);
