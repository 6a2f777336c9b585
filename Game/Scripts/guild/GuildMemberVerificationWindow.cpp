/*
 * Lists those who ask to join the guild and carries the leaders' answers to the guild module. Load
 * fetches the guild and its applicants and redraws everything; each answer ends in another Load,
 * so the rows are never patched one by one. Single answers and answers to all share one task,
 * which lets only one of them run at a time. Whether somebody is new is kept in the guild module
 * and mirrored in a red point for each applicant.
 */
#include "guild/GuildMemberVerificationWindow.h"
#include "config/settings/GlobalSettingCfg.h"
#include "guild/GuildDeed.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "player/ProfileWidgets.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"

DESCRIBE(GuildVerificationItem, BaseGuildMemberItem, acceptBtn, refuseBtn, fullMemberTip, redPoint, ClickAcceptMemberBtn,
    ClickRefuseMemberBtn);
DESCRIBE(GuildVerificationItemSelectUI, BaseScrollSelectUIAT);
DESCRIBE(GuildMemberVerificationUI, BaseObject, guildVerificationItemSelectUI, localizationLabel, nullTip, acceptAll, refuseAll,
    flBtns, OnClickAcceptAll, OnClickRefuseAll);

// The row, the loading and the answers all build the path here. It has to be the same one for all
// of them, or switching a mark would not reach the dot on its row.
static string ApplicantMark(const string& applicantId) { return RedPath::Guild_NewMemberVerif + applicantId; }

// ---- an applicant

string GuildVerificationItem::CheckPath() const { return ApplicantMark(IData->membersID); }
void GuildVerificationItem::OnLoadData() {
    BaseGuildMemberItem::OnLoadData();
    // A full guild hides both buttons, also the one for refusing, and shows the tip in their
    // place.
    const bool isFull = IData->guildInfo->IsFullMembers();
    fullMemberTip->SetActive(isFull);
    acceptBtn->SetActive(!isFull);
    refuseBtn->SetActive(!isFull);
    redPoint->SetRedPointPath(CheckPath());
}
// The row leaves the answer to the window, because the task that holds back a second answer lives
// there.
void GuildVerificationItem::ClickAcceptMemberBtn() {
    GuildMemberVerificationWindow::Instance()->Control()->Answer(IData->membersID, true);
}
void GuildVerificationItem::ClickRefuseMemberBtn() {
    GuildMemberVerificationWindow::Instance()->Control()->Answer(IData->membersID, false);
}

// ---- all of them

void GuildMemberVerificationUI::OnEnable() {
    BaseObject::OnEnable();
    flBtns->Close();
}
void GuildMemberVerificationUI::UpdateVerificationMemberInfo() { GuildDeed(Load()); }
// The newest load wins. If load 1 comes back after load 2 has begun, 1 != 2 and it leaves the list
// alone.
Task<> GuildMemberVerificationUI::Load() {
    const int load = ++loads;
    const GuildJob job(ShortLoadKey::GetguildMembers, "获取申请信息中");
    const auto guild = co_await GuildModule->GetLcGuildItemInfo(false);
    if (!guild || !guild->IsMember(GuildModule->UserSystemId())) {
        co_await GuildModule->CheckIsInGuild(true);    // tells him, and closes the guild's windows
        co_return;
    }
    const auto waiting = guild->waitMembers.GetPendingMembers();
    const int most = GlobalSettingCfg::Instance()->GetGlobalSettingData()->GuildMemberMaxCount;
    // Shows the end of the waiting list when it is too long: with 60 waiting and a maximum of 50
    // it starts at index 10, with 20 waiting at 0. The callback holds the window weakly, since
    // rows and fetches can outlast it.
    const auto people = co_await GuildMemberItemData::Load(
        guild, waiting.Range(std::max(waiting.Count() - most, 0), most), {Weak(this), &GuildMemberVerificationUI::OnSelect});
    if (load != loads) co_return;

    // Keeps all who wait and not just the rows shown, so that closing the window marks the others
    // as viewed too.
    applicants = waiting;
    for (auto& id : waiting)
        RedPointModule::Instance()->SetRedPointActive(ApplicantMark(id), !GuildModule->HasViewedVerificationMember(id));
    guildVerificationItemSelectUI->Open(people);
    for (auto& part : {refuseAll, acceptAll}) part->SetActive(!people.IsEmpty());
    nullTip->SetActive(people.IsEmpty());
    if (people.IsEmpty()) GuildModule->ClearViewedVerificationMembers();
    localizationLabel->ChangeText(Format(Localized("成员：{0}/{1}"), guild->guildMembers.Count(), most));
}
// A tap on somebody counts as having viewed him. That is recorded before the change is posted,
// because the main page counts the unviewed again when it hears of it. A tap on oneself just opens
// the card.
void GuildMemberVerificationUI::OnSelect(Ref<BaseGuildMemberItem> item) {
    const auto applicant = item->GetIData();
    if (applicant->membersID == GuildModule->UserSystemId()) return BaseFlBtnsGroup::ShowPlayerInfo(applicant->membersID);
    GuildModule->AddViewedVerificationMember(applicant->membersID);
    RedPointModule::Instance()->SetRedPointActive(ApplicantMark(applicant->membersID), false);
    GuildModule->PostNewMemberVerificationChange();
    flBtns->Show(item->avatarHeadUI->entity->Position(), applicant);
}
// Posts one change after the loop instead of one for each applicant. The list is cleared, so a
// second call marks nobody again.
void GuildMemberVerificationUI::MarkAllVerificationMembersAsViewed() {
    for (auto& id : applicants) {
        GuildModule->AddViewedVerificationMember(id);
        RedPointModule::Instance()->SetRedPointActive(ApplicantMark(id), false);
    }
    applicants.Clear();
    GuildModule->PostNewMemberVerificationChange();
}
void GuildMemberVerificationWindow::OnClosed() {
    WindowOf::OnClosed();
    Control()->MarkAllVerificationMembersAsViewed();
}

// ---- answers

Task<> GuildMemberVerificationUI::Say(string applicantId, bool isWelcome) {
    // The id comes by value because the coroutine goes on after its caller has returned. The mark
    // goes out only once the module has finished with the answer.
    if (isWelcome) co_await GuildModule->AddGuildMember(applicantId);
    else co_await GuildModule->RefuseGuildMember(applicantId);
    RedPointModule::Instance()->SetRedPointActive(ApplicantMark(applicantId), false);
}
// While an answer is running, further taps are dropped and not queued.
void GuildMemberVerificationUI::Answer(const string& applicantId, bool isWelcome) {
    if (answering.IsDone()) answering = GuildDeed(AnswerOne(applicantId, isWelcome));
}
Task<> GuildMemberVerificationUI::AnswerOne(string applicantId, bool isWelcome) {
    co_await Say(applicantId, isWelcome);
    GuildModule->PostNewMemberVerificationChange();
    GuildModule->PostInfoChangEven();
    // Waiting for the reload keeps the task unfinished until the list is fresh, so that nobody can
    // be answered a second time from an old row.
    co_await Load();
}
void GuildMemberVerificationUI::OnClickAcceptAll() {
    if (answering.IsDone()) answering = GuildDeed(AnswerAll(true));
}
void GuildMemberVerificationUI::OnClickRefuseAll() {
    if (answering.IsDone()) answering = GuildDeed(AnswerAll(false));
}
Task<> GuildMemberVerificationUI::AnswerAll(bool isWelcome) {
    // The ids are gathered before the first wait, so a redraw in between can't change what the
    // loop walks over. Only those in the list are answered.
    const auto people = guildVerificationItemSelectUI->gameSelectItems.Select(
        [](auto& entry) { return As<GuildMemberItemData>(entry)->membersID; });
    const GuildJob job(ShortLoadKey::GuildVerificationAcceptAll, "操作中...");
    for (auto& id : people) {
        // Read anew for each applicant, since every welcome can fill the guild. With one place
        // left and three applicants, the second round stops once the cache counts the new member.
        // Refusing goes on in a full guild.
        const auto guild = GuildModule->GetCacheInfoData();
        if (!guild || (isWelcome && guild->IsFullMembers())) break;
        co_await Say(id, isWelcome);
    }
    GuildModule->ClearViewedVerificationMembers();
    GuildModule->PostNewMemberVerificationChange();
    GuildModule->PostInfoChangEven();
    co_await Load();
}
