/*
 * Ends memberships: by leaving, by removal, by dissolving the guild, and by finding out that one
 * of these has happened elsewhere. The guild's row is changed first, then the player's own row,
 * then the kept copy. RemoveMembers writes only the guild's row; the removed player's own game
 * clears his JoinGuildId when CheckIsInGuild finds him missing there.
 */
#include "account/service/NetDataModule.h"
#include "guild/GuildData.h"
#include "guild/GuildDeed.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "guild/LCGuildData.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"

using WendleGameService::NoAnswer;

// How long somebody must wait afterwards before he joins or founds another one, the services see to.

Task<> GuildModule::ExitGuild() {
    const GuildJob job(ShortLoadKey::ExitGuild, "退出公会中");
    // Copied first, because the chat channel is left after Keep(nullptr) and still needs the id.
    const string guildId = OwnGuildId();
    co_await Tell(ChatInfoType::LeaveGuild, {}, {}, "发送离开公会通知失败");    // only members can say something there
    co_await ChangeGuild(guildId, {this, [this](const auto& now) {
        // The admin entry goes with the membership, else the guild would list an admin who isn't a
        // member.
        now->guildAdmins.Remove(userSystemId);
        return now->guildMembers.Remove(userSystemId);
    }});
    co_await LeaveGuildId(guildId);
    Keep(nullptr);
    co_await GuildDeed(ChatModule->ExitGuildChatChannel(guildId));
}

Task<> GuildModule::RemoveGuildMember(List<string> memberIds) {
    // Also guards memberIds[0] below.
    if (memberIds.IsEmpty()) throw Error("nobody to remove from the guild");
    const GuildJob job(ShortLoadKey::RemoveGuildMember, "移除中");
    co_await ChangeGuildMember(memberIds[0], false, memberIds);
    PostInfoChangEven();
}
Task<> GuildModule::RemoveMembers(List<string> memberIds) {
    const auto removed = std::make_shared<List<string>>();
    const auto guild = co_await ChangeGuild(OwnGuildId(), {this, [=, this](const auto& now) {
        // Emptied at the start of each run, so that a change that is tried again doesn't count
        // anybody twice.
        removed->Clear();
        // The right is tested on the guild as it is at the change, since he may have lost it after
        // the window opened.
        if (!now->IsLeader(userSystemId)) return false;
        for (auto& id : memberIds) {
            // The president can't be removed. With P as president and Y no longer a member, {P, X,
            // Y} leaves only X in `removed`, and only X is announced.
            if (id == now->guildPresidentID) continue;
            if (now->guildMembers.Remove(id)) removed->Add(id);
            now->guildAdmins.Remove(id);
            now->guildMembersIdentityInfo.RemoveInfo(id);
        }
        return true;
    }});
    Keep(guild);
    if (guild && !guild->IsLeader(userSystemId)) co_return TopMiddleMessage::Show("无权限");
    if (removed->IsEmpty()) co_return;
    co_await Tell(ChatInfoType::KickMembers, removed->First(), Text(removed->Count()), "发送踢出成员通知失败");
    // The members are out already, so a failed notice is logged and not thrown.
    try {
        co_await SocialModule->SendHideOperation(
            HideOperationType::KickOutGuild, ConfigUtil::Array2Text(*removed), HeadChannelType::Guild);
    } catch (const std::exception& problem) { LogError("发送踢出成员通知失败: {0}", problem.what()); }
}

Task<> GuildModule::DisbandGuild() {
    const GuildJob job(ShortLoadKey::DisbandGuild, "解散公会中");
    // Both are read while the guild is still kept: the president is needed for the notice after
    // UpdateGuildInfo(nullptr).
    const string guildId = OwnGuildId(), president = GetGuildPresidentID();
    if (const auto row = co_await FindRow(guildId)) co_await row->Delete();
    // Success is judged by looking again, not by the result of Delete. If the row was gone from
    // the start, the rest still runs, so a dissolution that broke off can be completed.
    if (co_await FindRow(guildId)) throw NoAnswer("the guild {0} is still there", guildId);
    co_await LeaveGuildId(guildId);
    GuildData()->UpdateGuildInfo(nullptr);
    SocialModule->CheckSelfShipHelp();
    co_await GuildDeed(SocialModule->SendHideOperation(HideOperationType::DissolveGuild, president, HeadChannelType::Guild));
    co_await GuildDeed(ChatModule->DeleteChannel());
    Log("解散完成");
}

Task<bool> GuildModule::CheckIsInGuild(bool postCloseEvent) {
    // Taken before the request, after which guildItemInfo may be empty. It is then the one id left
    // for leaving the chat.
    const string formerId = guildItemInfo ? guildItemInfo->guildID : string();
    const auto guild = co_await GetLcGuildItemInfo(true);
    if (guild && guild->IsMember(userSystemId)) co_return true;
    // No guild came back, but a copy is still kept or there is no sign of a dissolution: that
    // doesn't prove he is out, so he counts as in.
    if (!guild && (guildItemInfo || !GuildData()->HasDissolveTip())) co_return true;
    if (const string id = guild ? guild->guildID : formerId; !id.empty()) {
        GuildData()->RemoveFromApplicationList(id);    // he was let in and has never looked: he may knock there again
        co_await GuildDeed(ChatModule->ExitGuildChatChannel(id));
    }
    if (guild) {
        co_await LeaveGuildId(guild->guildID);
        if (GetCacheInfoData())
            TopMiddleMessage::Show(
                Format(Localized("您已被{0}公会移除"), guild->guildName));    // once, and only who knew that he was in
        Keep(nullptr);
    }
    // Callers that pass false get the result without the event.
    if (postCloseEvent) PostKickOutGuild();
    co_return false;
}
