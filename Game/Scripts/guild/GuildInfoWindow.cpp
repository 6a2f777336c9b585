/*
 * Shows a guild's card, the player's own or another's, and passes his taps on to GuildModule. Open
 * sets isOwn, which decides between the two: the own card is drawn from the cache first, then from
 * what SetGuildInfo gets, and once more at each GuildItemInfoChange. Taps that change the guild do
 * not touch the card themselves; it follows when new info passes through ShowInfo. Leaving and
 * disbanding ask first and end in GoOutside, as does a SetGuildInfo that finds no guild.
 */
#include "guild/GuildInfoWindow.h"
#include "graphics/Sprite.h"
#include "guild/GuildAvatarWindow.h"
#include "guild/GuildDeed.h"
#include "guild/GuildLabelWindow.h"
#include "guild/GuildMainWindow.h"
#include "guild/GuildModule.h"
#include "guild/GuildSearchWindow.h"
#include "localization/LocalizationManager.h"
#include "online/TellSilence.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationId.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(GuildInfoUI, BaseObject, guildName, guildDesc, guildDescMaxTipsLabel, labelSelectUI, nullLabelTip, idLable,
    needPermissionIconTip, unNeedPermissionIconTip, needPermissionTextTip, unNeedPermissionTextTip, tipColor, guildIcon,
    disbandGuildBtn, exitGuildBtn, reAvatorButton, reNameButton, reDescButton, reLabelButton, jionConditionMask,
    ClickOpenGuildAvatarWindow, OnClickReNameGuild, OnClickReDescGuild, OnClickGuildLabel, ClickCopyNumberId,
    OnClickNeedPermission, OnClickUnNeedPermission, OnClickJoinconditionTip, ClickDisbandGuildBtn, ClickExitGuildBtn);

bool GuildInfoWindow::NeedsParam() const { return !ModuleControl::GuildModule->GetCacheInfoData(); }

void GuildInfoUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(GuildModule->GuildEventCenter, GuildEvevName::GuildItemInfoChange, {this, [this] {
        if (isOwn) TellSilence(SetGuildInfo());
    }});
}
void GuildInfoUI::Open(Ref<GuildUnJoinInfoParam> param) {
    isOwn = !param->guildInfo;
    ShowInfo(isOwn ? GuildModule->GetCacheInfoData() : param->guildInfo);
    if (isOwn) TellSilence(SetGuildInfo());
}
// Asks the module anew at each call, so the answer can differ from the one by which ShowInfo last
// set the buttons. That is why the taps for name, description and labels check it again.
bool GuildInfoUI::MayEdit() const { return isOwn && GuildModule->UserIsGuildPresident(); }

Task<> GuildInfoUI::SetGuildInfo() {
    const auto info = co_await GuildModule->GetLcGuildItemInfo(false);
    // During the wait the window may have closed or been opened for another guild. A late answer
    // must then neither overwrite that card nor send the player to the search.
    if (!isOwn || !IsActiveAndEnabled()) co_return;
    if (info) ShowInfo(info);
    else GoOutside();
}
void GuildInfoUI::ShowInfo(const Ref<GuildItemInfo>& info) {
    guildItemInfo = info;
    const bool mayEdit = MayEdit();
    // The president can only disband, another member can only exit, and on the card of a foreign
    // guild both buttons are hidden.
    exitGuildBtn->SetActive(isOwn && !mayEdit);
    disbandGuildBtn->SetActive(mayEdit);
    for (auto& button : {reAvatorButton, reNameButton, reDescButton, reLabelButton}) button->SetActive(mayEdit);
    jionConditionMask->SetActive(!mayEdit);
    // The cache may hold no guild when the own card opens. The buttons are set by then, and
    // SetGuildInfo, which follows, either shows the guild or goes outside.
    if (!info) return;

    guildIcon->sprite = GuildModule->GetGuildAvatar(info->guildAvatarItemID);
    guildName->ChangeText(info->guildName);
    const string desc = info->Desc();
    // Only the own card fills an empty description with the placeholder; a foreign one stays
    // blank. The counter below measures desc, not the text shown, so the placeholder still counts
    // as 0/500.
    guildDesc->ChangeText(desc.empty() && isOwn ? Localized(GuildItemInfo::NoDesc) : desc);
    guildDescMaxTipsLabel->ChangeText(Format("{0}/500", Utf16Length(desc)));
    labelList = info->GetLabels();
    // Without an action ShowTags hides the remove buttons, so only the president gets them.
    labelSelectUI->ShowTags(labelList, mayEdit ? Action<Ref<GuildLabelItem>>{this, &GuildInfoUI::OnRemove} : nullptr);
    nullLabelTip->SetActive(labelList.IsEmpty());
    isNeedPermission = info->isNeedPermission;
    CheckJoinCondition();
    idLable->ChangeText(Localized("编号：", LocalizationId::UI_Friend_UIDNumber) + info->UIDNumber);
}
void GuildInfoUI::CheckJoinCondition() {
    const Color white(1, 1, 1, 1), clear(0, 0, 0, 0);
    // The icon of the option not in force is made transparent rather than inactive. With
    // isNeedPermission true the first icon gets tipColor and the second clear, while the first
    // text turns white and the second tipColor.
    needPermissionIconTip->color = isNeedPermission ? tipColor : clear;
    unNeedPermissionIconTip->color = isNeedPermission ? clear : tipColor;
    needPermissionTextTip->ChangeColor(isNeedPermission ? white : tipColor);
    unNeedPermissionTextTip->ChangeColor(isNeedPermission ? tipColor : white);
}

// ---- changing it

void GuildInfoUI::ClickOpenGuildAvatarWindow() {
    auto param = New<GuildAvatarParam>();
    param->avatarId = guildItemInfo->guildAvatarItemID;
    // GuildAvatarUI calls this after closing its window, with the name of the chosen crest.
    param->onConfirm = {GuildModule.Get(), &::GuildModule::ReGuildAvatar};
    GuildAvatarWindow::Instance()->Show(param);
}
void GuildInfoUI::OnClickReNameGuild() {
    if (MayEdit()) GuildModule->ReNameGuild();
}
void GuildInfoUI::OnClickReDescGuild() {
    if (MayEdit()) GuildModule->ReDescGuild();
}
void GuildInfoUI::ClickCopyNumberId() { GuildModule->CopyUIDNumberId(guildItemInfo->UIDNumber); }
void GuildInfoUI::OnClickGuildLabel() {
    if (!MayEdit()) return;
    auto param = New<GuildLabelParam>();
    param->guildLaberList = labelList;
    param->confirmAction = {this, &GuildInfoUI::OnConfirmGuildLabel};
    GuildLabelWindow::Instance()->Show(param);
}
void GuildInfoUI::OnConfirmGuildLabel(List<string> labelIds) {
    // The label window can be confirmed with nothing chosen. It has closed by now, so the guild
    // keeps its labels and he has to open it again.
    if (labelIds.IsEmpty()) return TopMiddleMessage::Show("标签不能为空");
    GuildModule->ReGuildLabels(labelIds);
}
void GuildInfoUI::OnRemove(Ref<GuildLabelItem> item) {
    auto left = labelList;    // it changes once the services have it
    left.Remove(item->GetIData()->tagId);
    GuildModule->ReGuildLabels(left);
}
void GuildInfoUI::OnClickNeedPermission() {
    // A tap on the option already in force sends nothing. isNeedPermission itself changes only in
    // ShowInfo.
    if (!isNeedPermission) GuildModule->ReGuildJoinCondition(true);
}
void GuildInfoUI::OnClickUnNeedPermission() {
    if (isNeedPermission) GuildModule->ReGuildJoinCondition(false);
}
void GuildInfoUI::OnClickJoinconditionTip() { TopMiddleMessage::Show("非管理员无权限修改"); }

// ---- the end of it

void GuildInfoUI::ClickDisbandGuildBtn() { Ask("是否解散公会{0}", {GuildModule.Get(), &::GuildModule::DisbandGuild}); }
void GuildInfoUI::ClickExitGuildBtn() { Ask("是否退出公会{0}", {GuildModule.Get(), &::GuildModule::ExitGuild}); }
void GuildInfoUI::Ask(const string& question, Func<Task<>> act) {
    AlertWindow::Show({.content = Format(Localized(question), guildItemInfo->guildName),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, act] { GuildDeed(Leave(act)); }}});
}
// GoOutside is reached only if act ends without an exception. On NoAnswer the wait is broken off,
// GuildDeed logs it, and the windows stay open.
Task<> GuildInfoUI::Leave(Func<Task<>> act) {
    co_await act();
    GoOutside();
}
void GuildInfoUI::GoOutside() {
    GuildInfoWindow::Instance()->Close();
    GuildMainWindow::Instance()->Close();
    GuildSearchWindow::Instance()->Show();
}
