/*
 * Lists the friends who have no guild, lets the player tick some and sends each of them an
 * invitation. Open builds the list and empties the selection; OnSelect keeps selectIdList in step
 * with the ticks, and the confirm button hands a copy of it to Send. After a round without
 * failures the list is built again, so friends who have joined a guild meanwhile drop out.
 */
#include "guild/help/GuildInviteFriendWindow.h"
#include "account/service/NetDataModule.h"
#include "guild/GuildDeed.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "online/TellSilence.h"
#include "player/PlayerModule.h"
#include "social/FriendModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(GuildInviteFriendUI, BaseObject, guildeInviteFriendSelectUI, localizationLabel, nullTip, send, OnClickConfirnBtn);

void GuildInviteFriendUI::Open() { TellSilence(UpdateMemberInfo()); }
Task<> GuildInviteFriendUI::UpdateMemberInfo() {
    const ShortLoadJob waiting(ShortLoadKey::ReloadFriendShowList, "加载中……");
    List<Ref<GuildInviteFriendItemData>> entries;
    for (auto& one : co_await FriendModule->GetFriendDataList(false))
        if (one->JoinGuildId().empty()) entries.Add(co_await GuildInviteFriendItemData::Of(one));
    // Cleared after the waits and just before the new list opens, so ticks made on the old list in
    // the meantime do not count for the new one.
    selectIdList.Clear();
    guildeInviteFriendSelectUI->Open({this, &GuildInviteFriendUI::OnSelect}, entries);
    nullTip->SetActive(entries.IsEmpty());
    send->SetActive(!entries.IsEmpty());
    ShowCount();
}
void GuildInviteFriendUI::ShowCount() {
    localizationLabel->ChangeText(Format(Localized("好友：{0}/{1}"), selectIdList.Count(), guildeInviteFriendSelectUI->Count()));
}
void GuildInviteFriendUI::OnSelect(Ref<GuildInviteFriendItem> item) {
    const string& id = item->GetIData()->membersID;
    if (item->SeTSelect()) selectIdList.AddOnce(id);
    else selectIdList.Remove(id);
    ShowCount();
}

void GuildInviteFriendUI::OnClickConfirnBtn() {
    if (selectIdList.IsEmpty()) return TopMiddleMessage::Show("请先选择要邀请的好友");
    const auto guild = GuildModule->GetCacheInfoData();
    if (!guild || guild->guildID.empty()) return TopMiddleMessage::Show("公会信息异常，请稍后重试");
    if (busy.IsDone()) busy = GuildDeed(Send(selectIdList, guild->guildID));
}
Task<> GuildInviteFriendUI::Send(List<string> friendIds, string guildId) {
    const string own = PlayerModule->GetWendleGameUserId();
    int sent = 0, failed = 0;
    {
        // The inner block ends this job before the message shows and UpdateMemberInfo starts its
        // own under the same key.
        const GuildJob job(ShortLoadKey::ReloadFriendShowList, "正在发送公会邀请...");
        for (auto& id : friendIds) {
            // Caught for each friend, so that one failed call does not keep the rest from being
            // asked.
            try {
                const auto user = co_await NetModule->FindUserDataBySystemId(id, true);
                if (!user) LogWarning("找不到好友数据: {0}", id);
                else if (!user->JoinGuildId().empty()) LogWarning("好友 {0} 已经在公会中，跳过邀请", id);
                else if (co_await user->AddFriendInviteGuild(own, guildId)) ++sent;
                else ++failed;
            } catch (const std::exception& problem) {
                LogWarning("邀请好友 {0} 失败: {1}", id, problem.what());
                ++failed;
            }
        }
        // With 3 ticked, 2 sent and 1 failed, this throws: no success message appears, and the
        // list stays with its ticks.
        if (failed > 0) throw WendleGameService::NoAnswer("{0} invitations have not arrived", failed);
    }
    TopMiddleMessage::Show(sent > 0 ? "邀请已发送！" : Localized("好友们都有自己的小屋了。", "UI_Guild_InviteNobody"));
    co_await UpdateMemberInfo();
}
