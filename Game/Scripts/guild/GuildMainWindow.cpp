/*
 * Draws the guild's home page twice: at once from the cached guild, then again from a copy that a
 * coroutine fetches. Events of the guild module lead back into the same drawing while the page is
 * enabled, so it has to bear being repeated. A counter shared by the coroutine and OnDisable tells
 * an older fetch that it has been overtaken. The click handlers only lead on to other windows.
 */
#include "guild/GuildMainWindow.h"
#include "social/chat/ChatWindow.h"
#include "config/guild/GuildCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Sprite.h"
#include "guild/GuildInfoWindow.h"
#include "guild/GuildMemberVerificationWindow.h"
#include "guild/GuildMemberWindow.h"
#include "guild/GuildModule.h"
#include "guild/GuildSearchWindow.h"
#include "guild/help/GuildItemHelpWindow.h"
#include "guild/season/RankingList_Guilds.h"
#include "guild/tasks/GuildMainTaskSelectUI.h"
#include "guild/tasks/GuildRewardSelectUI.h"
#include "guild/tasks/GuildShopWindow.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/TellSilence.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(GuildMainUI, BaseObject, guildName, guildLeaderName, guildMemberCount, guildTagLabers, guildDesc, rank, guildIcon,
    rankIcon, guildRewardSelectUI, guildMainTaskSelectUI, nullTip, verificationBtn, redPoint, confetti, OnClickGuildInfo,
    OnClickGuildMemberBtn, OnClickGuildMemberVerificationBtn, OnClickChatBtn, OnClickGuildHelp, OnClickGuildTask,
    OnClickGuildShop, OnClickGuildRank);

// Looks at the cache alone, so the answer is there at once and no fetch is started.
bool GuildMainWindow::NeedsParam() const { return !ModuleControl::GuildModule->GetCacheInfoData(); }

void GuildMainUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(GuildModule->GuildEventCenter, GuildEvevName::KickedOutGuild, {this, &GuildMainUI::OnKickedOutGuild});
    Listen(GuildModule->GuildEventCenter, GuildEvevName::GuildItemInfoChange, {this, &GuildMainUI::Open});
    // Draws from the cache and fetches nothing. UpdataShow posts this very change, so calling Open
    // here would start one fetch after another.
    Listen(GuildModule->GuildEventCenter, GuildEvevName::NewMemberVerificationChange, {this, [this] {
        if (const auto known = GuildModule->GetCacheInfoData()) ShowGuild(known);
    }});
}
void GuildMainUI::OnDisable() {
    // A fetch still under way finds its number outdated when it resumes, and stops before it
    // touches the page or opens the search window.
    ++updates;
    confetti->SetActive(false);
    BaseObject::OnDisable();
}
void GuildMainUI::Celebrate() {
    confetti->SetActive(true);
    AudioModule->PlayEffect(AudioKey::Effect_Ribbon_Cutting);
}
void GuildMainUI::Open() {
    GuildModule->CheckGuildTaskInit();
    // Gives him something to look at while the fetch below is running. Without a cached guild the
    // page waits for that fetch.
    if (const auto known = GuildModule->GetCacheInfoData()) ShowGuild(known);
    TellSilence(UpdataShow());
}
void GuildMainUI::OnKickedOutGuild() {
    if (GuildMainWindow::Instance()->IsOpen()) Visitor::Window->CloseAll(true);
}    // not while it fades: the next one is there

// Each run takes a number and compares it after a wait. If Open runs twice, the first holds 1
// while the counter says 2, so the first gives up at its next check and can't write old data over
// new.
Task<> GuildMainUI::UpdataShow() {
    const int own = ++updates;
    const auto guild = co_await GuildModule->GetLcGuildItemInfo(true);
    if (own != updates) co_return;
    if (!guild) {
        GuildMainWindow::Instance()->Close();
        GuildSearchWindow::Instance()->Show();
        co_return;
    }
    // A guild can be found that no longer counts him among its members, so having one isn't
    // enough.
    if (!guild->IsMember(GuildModule->UserSystemId())) {
        co_await GuildModule->CheckIsInGuild(true);    // tells him, and closes the guild's windows
        co_return;
    }
    ShowGuild(guild);
    GuildModule->PostNewMemberVerificationChange();
    GuildModule->CheckShowTip();

    // The guild holds only the president's id, so the name takes a second lookup. The rest of the
    // page is drawn before it and doesn't wait. If nobody is found, the label keeps the text it
    // had.
    const auto president = co_await NetModule->FindUserDataBySystemId(guild->guildPresidentID, true);
    if (own != updates) co_return;
    if (president) guildLeaderName->ChangeText(president->PlayerName());
    else LogError("找不到会长数据：{0}", guild->guildPresidentID);

    // The result isn't used here: ShowRank reads PlayerGuildRank again once the list has come.
    co_await GuildModule->GetGuildRankingList();
    if (own != updates) co_return;
    ShowRank();
    // Nothing after this touches the page, so the number isn't compared again.
    co_await GuildModule->CheckGuildItemHelp();
    co_await GuildModule->CheckItemHelpRedPointTip();
}
void GuildMainUI::ShowGuild(const Ref<GuildItemInfo>& guild) {
    verificationBtn->SetActive(guild->IsLeader(GuildModule->UserSystemId()));
    // Lit as soon as one applicant hasn't been viewed yet. With three waiting and two of them
    // viewed it still shows.
    redPoint->SetActive(
        guild->waitMembers.GetPendingMembers().Any([](auto& id) { return !GuildModule->HasViewedVerificationMember(id); }));
    guildName->ChangeText(guild->guildName);
    guildMemberCount->ChangeText(Format(
        "{0}/{1}", guild->guildMembers.Count(), GlobalSettingCfg::Instance()->GetGlobalSettingData()->GuildMemberMaxCount));
    guildTagLabers->ChangeText(guild->GetLaberText());
    guildDesc->ChangeText(guild->Desc());
    guildIcon->sprite = GuildModule->GetGuildAvatar(guild->guildAvatarItemID);
    // The name of the league is the key of its row in the config.
    rankIcon->sprite = GuildSeasonRankRewardsCfg::Instance()->GetData(NameOf(guild->League()))->GetSprite();
    ShowRank();
    guildRewardSelectUI->UpdataValue(guild->guildIntegral);
    UpdateListInfo();
}
void GuildMainUI::ShowRank() {
    const int place = GuildModule->PlayerGuildRank;    // as it was last known
    // A place of 3 gives "第3名"; 0 or less means no rank, and the label is emptied so that no older
    // place stays there.
    rank->ChangeText(place > 0 ? Format(Localized("第{0}名"), place) : string());
}
void GuildMainUI::UpdateListInfo() {
    const auto running = GuildModule->GetUnpaidGuildTasks();
    // Each entry gets the id of its task and the config row for that id.
    guildMainTaskSelectUI->OpenEach(running, [](auto& id, auto& entry) {
        entry->taskID = id;
        entry->guildTaskItemVO = GuildTaskItemEventCfg::Instance()->GetData(id);
    });
    nullTip->SetActive(running.IsEmpty());
}

void GuildMainUI::OnClickGuildInfo() { GuildInfoWindow::Instance()->Show(); }
void GuildMainUI::OnClickGuildMemberBtn() { GuildMemberWindow::Instance()->Show(); }
void GuildMainUI::OnClickGuildMemberVerificationBtn() { GuildMemberVerificationWindow::Instance()->Show(); }
void GuildMainUI::OnClickChatBtn() {
    // Asked before anything is closed, so that a refusal leaves him on this page.
    if (!ChatWindow::MayTalk()) return;
    GuildMainWindow::Instance()->Close();
    ChatWindow::ShowChannel(ChatChannelId::Guild);
}
void GuildMainUI::OnClickGuildHelp() { GuildItemHelpWindow::Instance()->Show(); }
void GuildMainUI::OnClickGuildTask() { GuildTaskWindow::Instance()->Show(); }
void GuildMainUI::OnClickGuildShop() { GuildShopWindow::Instance()->Show(); }
void GuildMainUI::OnClickGuildRank() { RankingList_Guilds::Instance()->Show(); }
