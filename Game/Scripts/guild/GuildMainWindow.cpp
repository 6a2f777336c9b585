#include "guild/GuildMainWindow.h"
#include "social/chat/ChatWindow.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildInfoWindow.h"
#include "guild/GuildMemberVerificationWindow.h"
#include "guild/GuildMemberWindow.h"
#include "guild/GuildModule.h"
#include "guild/GuildSearchWindow.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(GuildMainUI, BaseObject, guildName, guildLeaderName, guildMemberCount, guildTagLabers, guildDesc, guildIcon, verificationBtn, redPoint, confetti,
         OnClickGuildInfo, OnClickGuildMemberBtn, OnClickGuildMemberVerificationBtn, OnClickChatBtn);

bool GuildMainWindow::NeedsParam() const { return !ModuleControl::GuildModule->GetCacheInfoData(); }

void GuildMainUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(GuildModule->GuildEventCenter, GuildEvevName::KickedOutGuild, {this, &GuildMainUI::OnKickedOutGuild});
    Listen(GuildModule->GuildEventCenter, GuildEvevName::GuildItemInfoChange, {this, &GuildMainUI::Open});
    Listen(GuildModule->GuildEventCenter, GuildEvevName::NewMemberVerificationChange, {this, [this] { if (const auto known = GuildModule->GetCacheInfoData()) ShowGuild(known); }});
}
void GuildMainUI::OnDisable() {
    ++updates;
    confetti->SetActive(false);
    BaseObject::OnDisable();
}
void GuildMainUI::Celebrate() {
    confetti->SetActive(true);
    AudioModule->PlayEffect(AudioKey::Effect_Ribbon_Cutting);
}
void GuildMainUI::Open() {
    if (const auto known = GuildModule->GetCacheInfoData()) ShowGuild(known);
    TellSilence(UpdataShow());
}
void GuildMainUI::OnKickedOutGuild() { if (GuildMainWindow::Instance()->IsOpen()) Visitor::Window->CloseAll(true); }      // not while it fades: the next one is there

Task<> GuildMainUI::UpdataShow() {
    const int own = ++updates;
    const auto guild = co_await GuildModule->GetLcGuildItemInfo(true);
    if (own != updates) co_return;
    if (!guild) {
        GuildMainWindow::Instance()->Close();
        GuildSearchWindow::Instance()->Show();
        co_return;
    }
    ShowGuild(guild);
    GuildModule->PostNewMemberVerificationChange();
    GuildModule->CheckShowTip();

    const auto president = co_await NetModule->FindUserDataBySystemId(guild->guildPresidentID, true);
    if (own != updates) co_return;
    if (president) guildLeaderName->ChangeText(president->PlayerName());
    else LogError("找不到会长数据：{0}", guild->guildPresidentID);
}
void GuildMainUI::ShowGuild(const Ref<GuildItemInfo>& guild) {
    verificationBtn->SetActive(guild->IsLeader(GuildModule->UserSystemId()));
    redPoint->SetActive(guild->waitMembers.GetPendingMembers().Any([](auto& id) { return !GuildModule->HasViewedVerificationMember(id); }));
    guildName->ChangeText(guild->guildName);
    guildMemberCount->ChangeText(Format("{0}/{1}", guild->guildMembers.Count(), GlobalSettingCfg::Instance()->GetGlobalSettingData()->GuildMemberMaxCount));
    guildTagLabers->ChangeText(guild->GetLaberText());
    guildDesc->ChangeText(guild->Desc());
    guildIcon->sprite = GuildModule->GetGuildAvatar(guild->guildAvatarItemID);
}

void GuildMainUI::OnClickGuildInfo() { GuildInfoWindow::Instance()->Show(); }
void GuildMainUI::OnClickGuildMemberBtn() { GuildMemberWindow::Instance()->Show(); }
void GuildMainUI::OnClickGuildMemberVerificationBtn() { GuildMemberVerificationWindow::Instance()->Show(); }
void GuildMainUI::OnClickChatBtn() {
    GuildMainWindow::Instance()->Close();
    ChatWindow::ShowChannel(ChatChannelId::Guild);
}
