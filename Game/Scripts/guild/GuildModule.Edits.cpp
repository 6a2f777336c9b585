/*
 * Changes the player's own guild: who leads it, its name and what else it shows. An edit goes as a
 * callback to ChangeGuild, which hands it the guild to check and alter; returning false leaves the
 * guild as it is. So the right to do something is tested on the guild being edited, not on the
 * copy the player was looking at. The result goes to Keep, and PostInfoChangEven follows unless a
 * method has already stopped with a refusal.
 */
#include "account/service/NetDataModule.h"
#include "graphics/Sprite.h"
#include "guild/GuildData.h"
#include "guild/GuildDeed.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "online/LCUserData.h"
#include "player/StringValidator.h"
#include "resources/Device.h"
#include "social/SocialModule.h"
#include "ui/AlertWindow.h"
#include "ui/InputTextWindow.h"
#include "ui/LocalizationLabel.h"

constexpr int MostReNames = 3, NameLimit = 12;

// ---- who leads it

Task<> GuildModule::SetGuildAdminAsync(string memberId, bool isAddAdmin) {
    const GuildJob job(ShortLoadKey::GuildFLBtnOpr, "设置中...");
    // Both are shared pointers because the callback works on copies of what it captures, and the
    // code after the await has to read what it found.
    const auto refusal = std::make_shared<string>();
    const auto hasChanged = std::make_shared<bool>();
    // The refusal is set anew on each run, to empty text if nothing speaks against it. Somebody
    // who is no member leads to no change and no message, but the event still goes out.
    const auto guild = co_await ChangeGuild(OwnGuildId(), {this, [=, this](const auto& now) {
        *refusal = now->guildPresidentID != userSystemId ? "无权限"
                   : isAddAdmin && now->IsFullAddAdmin() ? "管理员数量已经满"
                                                         : "";
        *hasChanged = refusal->empty() && now->IsMember(memberId) &&
                      (isAddAdmin ? now->guildAdmins.AddOnce(memberId) : now->guildAdmins.Remove(memberId));
        if (*hasChanged)
            now->guildMembersIdentityInfo.AddInfo(
                memberId, userSystemId, isAddAdmin ? IdentityInfoType::Administrator : IdentityInfoType::RemoveAdministrator);
        return *hasChanged;
    }});
    Keep(guild);
    if (!refusal->empty()) co_return TopMiddleMessage::Show(*refusal);
    if (*hasChanged) {
        if (isAddAdmin) co_await Tell(ChatInfoType::AppointAdmin, memberId, {}, "发送任命管理员通知失败");
        else co_await Tell(ChatInfoType::RemoveAdmin, memberId, {}, "发送移除管理员通知失败");
    }
    PostInfoChangEven();
}
Task<> GuildModule::SetGuildPresidentAsync(string memberId, bool normal) {
    const GuildJob job(ShortLoadKey::GuildFLBtnOpr, "设置中...");
    // Read before the await: this is the president whom the player found gone. If the guild has
    // another one by the time of the callback, the choice is dropped.
    const string former = GetGuildPresidentID();
    const auto guild = co_await ChangeGuild(OwnGuildId(), {this, [=, this](const auto& now) {
        // Of several members who find the president gone, the first one has already chosen the next
        if (now->guildPresidentID != (normal ? userSystemId : former) || !now->IsMember(memberId)) return false;
        now->guildPresidentID = memberId;
        if (normal) now->guildMembersIdentityInfo.AddInfo(memberId, userSystemId, IdentityInfoType::President);
        // Otherwise the new president would still stand among the admins, whom GetNewPresidentID
        // tries first.
        now->guildAdmins.Remove(memberId);
        return true;
    }});
    Keep(guild);
    if (normal && guild && guild->guildPresidentID != memberId) co_return TopMiddleMessage::Show("无权限");
    if (normal) co_await Tell(ChatInfoType::TransferLeader, memberId, {}, "发送转让会长通知失败");
    PostInfoChangEven();
}

Task<> GuildModule::CheckPresident(Ref<GuildItemInfo> guild) {
    // As long as the president can be found, nothing happens. Otherwise the successor is set with
    // normal = false, which asks for no right and sends no notice.
    if (co_await FindPlayer(guild->guildPresidentID)) co_return;
    if (const string next = co_await GetNewPresidentID(); !next.empty()) co_await SetGuildPresidentAsync(next, false);
}
Task<string> GuildModule::GetNewPresidentID() {
    const auto guild = guildItemInfo;
    if (!guild) co_return string();
    const string admin = co_await GetHighestIntegralMember(guild->guildAdmins);
    // Admins come first whatever their points: one with 3 is chosen before a member with 50. The
    // members are tried only if no admin can be found, and empty text means that nobody was.
    co_return admin.empty() ? co_await GetHighestIntegralMember(guild->guildMembers) : admin;
}
Task<string> GuildModule::GetHighestIntegralMember(List<string> memberIds) {
    const auto points = guildItemInfo ? guildItemInfo->guildMembersIntegral : GuildMembersIntegral();
    // Stable, so equal points keep the order of the list. Accounts are then looked up one after
    // another: with a at 40, b at 10 and c at 5, where a is gone, b is returned and c is not
    // looked up.
    std::stable_sort(memberIds.begin(), memberIds.end(),
        [&](auto& one, auto& other) { return points.GetMemberIntegral(one) > points.GetMemberIntegral(other); });
    for (auto& id : memberIds)
        if (co_await FindPlayer(id)) co_return id;
    co_return string();
}

// ---- its name

void GuildModule::ReNameGuild() {
    if (GuildData()->GetReNameCount() >= MostReNames) return TopMiddleMessage::Show("本月修改次数已用完");
    auto question = New<InputTextParam>();
    question->inputType = InputTextWindowType::GuildName;
    question->content = GetCacheInfoData()->guildName;
    question->confirmAction = {this, &GuildModule::CheckReGuildName};
    question->downTip = "请输入1-6个中文字符以内的汉字或英文字母";
    question->checkContentOnInput = true;
    InputTextWindow::Instance()->Show(question);
}
void GuildModule::CheckReGuildName(string name) {
    const auto guild = GetCacheInfoData();
    if (!guild || name == guild->guildName) return TopMiddleMessage::Show("公会名称未修改");
    string fitting;
    // The name has to pass exactly as typed: if the validator yields another text in fitting, the
    // name is refused rather than replaced.
    if (!StringValidator::ValidateString(name, fitting, NameLimit, true) || name.empty() || fitting != name)
        return AlertWindow::Tell("请按照要求输入公会名称");
    AlertWindow::Show({.content = Format(Localized("是否将昵称修改为：<b>{0}</b>"), name) + "\n" +
                                  Format(Localized("本月还可以修改<color=#ff0000>{0}</color>次，确认修改将消耗次数"),
                                      MostReNames - GuildData()->GetReNameCount()),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, name] { GuildDeed(Rename(name)); }}});
    AlertWindow::Instance()->SetLabelType(LabelTextFontType::Desc);
}
Task<> GuildModule::Rename(string name) {
    co_await UpdateLcGuildItemInfo({nullptr, [name](const auto& guild) { guild->guildName = name; }});
    // UpdateLcGuildItemInfo returns no result, so success is read from the cached guild. A refused
    // rename thus uses up none of the three tries.
    if (const auto guild = GetCacheInfoData(); guild && guild->guildName == name) GuildData()->AddReNameCount();
}
void GuildModule::ReSetReNameCount() { GuildData()->ClearReNameCount(); }

// ---- what else it shows

Task<> GuildModule::UpdateLcGuildItemInfo(Action<Ref<GuildItemInfo>> edit) {
    const GuildJob job(ShortLoadKey::GuildFLBtnOpr, "设置中...");
    const auto guild = co_await ChangeGuild(OwnGuildId(), {this, [this, edit](const auto& now) {
        // Without the right, edit is not run. The guild that comes back is led by somebody else,
        // which gives the message below.
        if (now->guildPresidentID != userSystemId) return false;
        edit(now);
        return true;
    }});
    Keep(guild);
    if (!guild || guild->guildPresidentID != userSystemId) TopMiddleMessage::Show("无权限");
    PostInfoChangEven();
}

void GuildModule::ReDescGuild() {
    auto question = New<InputContentParam>();
    question->inputType = InputTextWindowType::GuildDesc;
    question->content = GetCacheInfoData()->Desc();
    question->maxLimit = GuildItemInfo::DescLimit;
    question->checkContentOnInput = true;
    question->confirmAction = {this, &GuildModule::ChangeDesc};
    InputContentWindow::Instance()->Show(question);
}
void GuildModule::ChangeDesc(string text) {
    GuildDeed(UpdateLcGuildItemInfo({nullptr, [text](const auto& guild) { guild->guildDesc = text; }}));
}
void GuildModule::ReGuildAvatar(string avatarName) {
    GuildDeed(UpdateLcGuildItemInfo({nullptr, [avatarName](const auto& guild) { guild->guildAvatarItemID = avatarName; }}));
}
void GuildModule::ReGuildLabels(List<string> labelIds) {
    GuildDeed(UpdateLcGuildItemInfo(
        {nullptr, [labelIds](const auto& guild) { guild->guildLabel = ConfigUtil::Array2Text(labelIds); }}));
}
void GuildModule::ReGuildJoinCondition(bool needPermission) {
    GuildDeed(
        UpdateLcGuildItemInfo({nullptr, [needPermission](const auto& guild) { guild->isNeedPermission = needPermission; }}));
}

// Has to exist in the folder of crests: it stands in for unknown names, and nothing stands in for
// it.
static constexpr const char* UsualCrest = "公会头像1";
/// Another guild may have chosen one that this game does not know.
Ref<Sprite> GuildModule::GetGuildAvatar(const string& avatarName) const {
    const string folder = "Icon/GuildAvatar/Avatar/";
    const auto crest = Load<Sprite>(folder + avatarName);
    return crest ? crest : Load<Sprite>(folder + UsualCrest);
}
// Also writes the usual name into the caller's variable, so that name and picture belong together.
Ref<Sprite> GuildModule::GetGuildDefaultAvatar(string& avatarName) const { return GetGuildAvatar(avatarName = UsualCrest); }
void GuildModule::CopyUIDNumberId(const string& uidNumber) {
    Device::Clipboard(uidNumber);
    TopMiddleMessage::Show("复制公会证成功！");
}
