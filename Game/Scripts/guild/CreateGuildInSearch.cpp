/*
 * Runs the form for founding a guild, from the empty page to the finished guild. Each field
 * follows one path: a click opens a window with the present value, and the window's confirmation
 * stores the new value and redraws its label. OnEnable resets the form by calling those same
 * handlers with empty values. CreateGuild starts Ask, which checks the conditions and puts the
 * price to the player; his consent starts Create. The members creating and isAsking together keep
 * a second attempt out meanwhile.
 */
#include "guild/CreateGuildInSearch.h"
#include "config/ConfigUtil.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildAvatarWindow.h"
#include "guild/GuildDeed.h"
#include "guild/GuildLabelWindow.h"
#include "guild/GuildMainWindow.h"
#include "guild/GuildModule.h"
#include "guild/GuildSearchWindow.h"
#include "items/ItemModule.h"
#include "items/shop/ShopModule.h"
#include "localization/LocalizationManager.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "player/StringValidator.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/InputTextWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(CreateGuildInSearch, BaseObject, guildIcon, guildNameLabel, guildDescLabel, guildDescMaxTipsLabel,
    createGuildNeedCountLabel, labelSelectUI, nullLabelTip, needPermissionIconTip, unNeedPermissionIconTip, needPermissionLabel,
    unNeedPermissionLabel, tipColor, textColor, hintColor, ClickOpenGuildAvatarWindow, OnClickChangeGuildName,
    OnClickChangeGuildDesc, OnClickGuildLabel, OnClickNeedPermission, OnClickUnNeedPermission, CreateGuild);

// DescHint is more than a hint: Create also stores it as the description when the player has
// written none.
static const char *const NameHint = "请输入公会名字", *const DescHint = GuildItemInfo::NoDesc;

static int Price() { return GlobalSettingCfg::Instance()->GetGlobalSettingData()->CreateGuildNeedCount; }

void CreateGuildInSearch::OnEnable() {
    BaseObject::OnEnable();
    OnShow();
}
void CreateGuildInSearch::OnShow() {
    // The empty name passes through the same check as a typed one, so ValidateString has to accept
    // it; otherwise every opening of the page would bring up the alert.
    OnConfermName({});
    OnConfermDesc({});
    createGuildNeedCountLabel->ChangeText(Price());
    OnConfirmGuildLabel({});
    CheckJoinCondition(true);
    string crest;
    GuildModule->GetGuildDefaultAvatar(crest);
    // Also stores the default crest as the selected one, so a player who never opens the avatar
    // window still founds his guild with a crest.
    UpdateGuildIcon(crest);
}

// ---- the form

void CreateGuildInSearch::Show(const Ref<LocalizationLabel>& label, const string& text, const char* hint) {
    // An empty text shows the translated hint in hintColor; anything else is shown as the player
    // wrote it.
    label->ChangeText(text.empty() ? Localized(hint) : text);
    label->ChangeColor(text.empty() ? hintColor : textColor);
}
void CreateGuildInSearch::ClickOpenGuildAvatarWindow() {
    auto param = New<GuildAvatarParam>();
    param->avatarId = selectGuildAvatarItemID;
    param->onConfirm = {this, &CreateGuildInSearch::UpdateGuildIcon};
    GuildAvatarWindow::Instance()->Show(param);
}
void CreateGuildInSearch::UpdateGuildIcon(string avatarId) {
    selectGuildAvatarItemID = avatarId;
    guildIcon->sprite = GuildModule->GetGuildAvatar(avatarId);
}

void CreateGuildInSearch::OnClickChangeGuildName() {
    auto question = New<InputTextParam>();
    question->inputType = InputTextWindowType::GuildName;
    question->content = guildName;
    question->downTip = Localized("请输入1-6个中文字符以内的汉字或英文字母");
    question->confirmAction = {this, &CreateGuildInSearch::OnConfermName};
    InputTextWindow::Instance()->Show(question);
}
void CreateGuildInSearch::OnConfermName(string text) {
    string fitting;
    // A name counts only if the validator hands it back unchanged: had it dropped a single
    // character, fitting would differ from text. After a refusal the former name and its label
    // stay.
    if (!StringValidator::ValidateString(text, fitting, std::numeric_limits<int>::max(), true) || fitting != text)
        return AlertWindow::Tell("请按照要求输入公会名称");
    guildName = text;
    Show(guildNameLabel, text, NameHint);
}
void CreateGuildInSearch::OnClickChangeGuildDesc() {
    auto question = New<InputContentParam>();
    question->inputType = InputTextWindowType::GuildDesc;
    question->placeHolderText = Localized(DescHint);
    question->content = guildDesc;
    question->maxLimit = GuildItemInfo::DescLimit;
    question->confirmAction = {this, &CreateGuildInSearch::OnConfermDesc};
    InputContentWindow::Instance()->Show(question);
}
void CreateGuildInSearch::OnConfermDesc(string text) {
    guildDesc = text;
    Show(guildDescLabel, text, DescHint);
    // Counted in UTF-16 units, not bytes: 公会 counts as 2, and an emoji outside the basic plane
    // counts as 2 by itself.
    guildDescMaxTipsLabel->ChangeText(Format("{0}/{1}", Utf16Length(text), GuildItemInfo::DescLimit));
}

void CreateGuildInSearch::OnClickGuildLabel() {
    auto param = New<GuildLabelParam>();
    param->guildLaberList = labelList;
    param->confirmAction = {this, &CreateGuildInSearch::OnConfirmGuildLabel};
    GuildLabelWindow::Instance()->Show(param);
}
// Every change of the labels comes through here, which keeps the list, the tags shown and the tip
// for an empty list in step.
void CreateGuildInSearch::OnConfirmGuildLabel(List<string> tagIds) {
    labelList = tagIds;
    labelSelectUI->ShowTags(labelList, {Weak(this), &CreateGuildInSearch::OnRemove});
    nullLabelTip->SetActive(labelList.IsEmpty());
}
void CreateGuildInSearch::OnRemove(Ref<GuildLabelItem> item) {
    // Works on a copy and confirms it like a choice from the window. Removing the only label left
    // thus brings the tip back.
    auto left = labelList;
    left.Remove(item->GetIData()->tagId);
    OnConfirmGuildLabel(left);
}
// The chosen side gets a coloured icon behind white text; the other gets a transparent icon and
// coloured text.
void CreateGuildInSearch::CheckJoinCondition(bool needPermission) {
    const Color white(1, 1, 1, 1), clear(0, 0, 0, 0);
    isNeedPermission = needPermission;
    needPermissionIconTip->color = needPermission ? tipColor : clear;
    unNeedPermissionIconTip->color = needPermission ? clear : tipColor;
    needPermissionLabel->ChangeColor(needPermission ? white : tipColor);
    unNeedPermissionLabel->ChangeColor(needPermission ? tipColor : white);
}

// ---- the guild

void CreateGuildInSearch::CreateGuild() {
    // Two guards, because Ask is done as soon as its alert is open: isAsking covers the time the
    // question stands, creating the coroutines before and after it.
    if (!isAsking && creating.IsDone()) creating = GuildDeed(Ask());
}
Task<> CreateGuildInSearch::Ask() {
    const auto own = co_await NetModule->GetReCachePlayerLC();
    // A player who left a guild too recently hears how many hours remain, before the form is
    // looked at.
    if (own && co_await own->IsInGuildQuitCD())
        co_return TopMiddleMessage::Show(Format(Localized("{0}小时后可创建公会"), co_await own->GetGuildQuitCDRemain()));
    // The awaits above take time, and the player may have left the page meanwhile.
    if (!IsActiveAndEnabled()) co_return;
    // Name and at least one label are required; the description may stay empty.
    if (guildName.empty() || labelList.IsEmpty()) co_return TopMiddleMessage::Show("请完成公会名和标签填写");
    // Stays set until the alert's closeAction clears it.
    isAsking = true;
    // The price is captured together with the question, so Create works with the sum the player
    // was asked about.
    AlertWindow::Show({.content = Format(Localized("是否消耗{0}贝壳创建公会？"), Price()),
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [this, price = Price()] { creating = GuildDeed(Create(price)); }},
        .closeAction = {this, [this] { isAsking = false; }}});
}
/// The shells go once the guild stands.
Task<> CreateGuildInSearch::Create(int price) {
    const auto cost = ItemCount::Of(ItemId::Shell, price);
    // Too few shells lead to the shop's window, whose callback starts Create again at the same
    // price, and the balance is checked anew. Nothing is taken here: the price goes to
    // GuildModule->CreateGuild.
    if (!ItemModule->ItemEnough({cost}))
        co_return ShopModule->OnShellNotEnoughJumpWindow(price, {this, [this, price] { creating = GuildDeed(Create(price)); }});
    // Filled before the first await, so what the player changes on the page while the server
    // answers doesn't reach this guild.
    auto guild = New<GuildItemInfo>();
    guild->guildAvatarItemID = selectGuildAvatarItemID;
    guild->guildName = guildName;
    guild->guildLabel = ConfigUtil::Array2Text(labelList);
    guild->guildDesc = guildDesc.empty() ? DescHint : guildDesc;
    guild->isNeedPermission = isNeedPermission;
    if (co_await GuildModule->CheckIsWaitingForPermission() ||
        GuildModule->GetCacheInfoData()) {    // somebody has let him in meanwhile, or it stands already
        GuildSearchWindow::Instance()->Close();
        co_return GuildMainWindow::Instance()->Show();
    }
    // The id from before the long call is compared with the one after it; if the account has
    // changed, the windows are left alone.
    const string player = GuildModule->UserSystemId();
    co_await GuildModule->CreateGuild(guild, price);
    if (player != GuildModule->UserSystemId()) co_return;    // thrown out meanwhile
    GuildSearchWindow::Instance()->Close();
    GuildMainWindow::Instance()->Show();
    // Comes last, since it works on the window that has just been shown.
    GuildMainWindow::Instance()->Control()->Celebrate();
}
