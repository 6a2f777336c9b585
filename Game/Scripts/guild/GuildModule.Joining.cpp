/*
 * Founds guilds, searches for them, and handles applications from both the applicant's and the
 * leader's side. Membership is written in two places, the guild's row (guildMembers, waitMembers)
 * and JoinGuildId in the player's own row, while GuildData keeps a local list of the guilds he has
 * knocked at. Changes to an existing guild go through ChangeGuild, whose lambda tests and alters
 * the guild and tells by its result whether it changed anything. The order of the two writes
 * matters: AcceptMember claims the player's row before the guild's, and
 * CheckIsWaitingForPermission later reads both to learn how an application ended.
 */
#include "account/service/NetDataModule.h"
#include "guild/GuildData.h"
#include "guild/GuildDeed.h"
#include "guild/GuildJob.h"
#include "guild/GuildModule.h"
#include "guild/LCGuildData.h"
#include "online/LCUserData.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "social/SocialModule.h"
#include "social/chat/ChatModule.h"
#include "tasks/TaskModule.h"
#include "tasks/conditions/BaseEventCompletionParameter.h"
#include "ui/UIExtensionModule.h"

using WendleGameService::NoAnswer;
using Query = VokLCQuery<LCGuildData>;

static Ref<Query> Guilds() { return New<Query>(LCClassName::LCGuildData); }

// ---- founding and finding one

Task<> GuildModule::CreateGuild(Ref<GuildItemInfo> info, int price) {
    GuildJob job(ShortLoadKey::CreateGuild, "创建公会中");
    if (price > 0) {
        GuildData()->foundingPrice = price;
        GuildData()->SetDirty();
        co_await NetModule->Keep();    // the game may end as soon as the guild stands
    }
    const auto row = New<LCGuildData>();
    // The founder is president and member before LoadData hands info to the row, so the first save
    // already carries both.
    info->guildPresidentID = userSystemId;
    info->guildMembers.AddOnce(userSystemId);
    row->GuildName(info->guildName);
    info->UIDNumber = co_await row->GetUIDNumber(false);
    row->LoadData(info);
    // A failed save ends the method before Keep, so the player isn't held to be in a guild that
    // was not founded. A refusal leaves its sentence in the job before the throw.
    if (!co_await row->TrySave()) {
        if (row->refusal) job.problem = row->refusal->Sentence();
        throw NoAnswer("the guild {0} could not be founded", info->guildName);
    }
    // Read back from the saved row: Keep and the steps below need info with its guildID filled in.
    info->guildID = row->objectId();
    info->UIDNumber = row->UIDNum();
    Keep(info);
    co_await GuildDeed(SetGuildId(info->guildID));    // the guild stands, whatever comes now: Init makes up for it
    co_await GuildDeed(ChatModule->CheckGuildChatChannel(info->guildID));
    co_await GuildDeed(CancelAllApllication(false));
    OnJoinGuild();
}
/// `former`: only while that one stands there.
static Task<> ChangeGuildId(string guildId, optional<string> former) {
    const auto own = co_await ModuleControl::NetModule->GetReCachePlayerLC();
    if (!own) throw NoAnswer("no row for the player");
    // The lambda leaves a row alone that already has the wanted value or, when `former` is given,
    // names some other guild. LeaveGuildId("A") turns "A" into an empty id, but a row that says
    // "B" by now stays "B".
    const bool isSaved = co_await own->ChangeShared({nullptr, [=] {
        if (own->JoinGuildId() == guildId || (former && own->JoinGuildId() != *former)) return false;
        own->JoinGuildId(guildId);
        return true;
    }});
    if (!isSaved) throw NoAnswer("the player's guild could not be saved");
}
// Overwrites whatever guild the row names, unlike LeaveGuildId, which clears it only while it
// still names the guild being left.
Task<> GuildModule::SetGuildId(string guildId) { return ChangeGuildId(guildId, {}); }
Task<> GuildModule::LeaveGuildId(string guildId) { return ChangeGuildId({}, guildId); }
void GuildModule::OnJoinGuild() { TaskModule->TriggerTaskEvent(TaskEventType::JoinTheGuild, {}); }

// Partial matches on name and number fill the list, then exact matches go in front. With count 10
// it asks for 5 by name and 5 by number, then for up to 10 exact ones, and cuts the whole to 10.
// An empty text finds nothing and sends no query.
Task<List<Ref<GuildItemInfo>>> GuildModule::GetGuildListBySearch(int count, string searchText) {
    List<Ref<GuildItemInfo>> found;
    if (searchText.empty()) co_return found;
    auto partial = co_await Guilds()->WhereContainsFind(GuildDataKey::GuildName, searchText, count / 2);
    partial.AddRange(co_await Guilds()->WhereContainsFind(GuildDataKey::UIDNum, searchText, count / 2));
    for (auto& row : partial) {
        const string number = co_await row->GetUIDNumber();
        // A guild can match by name and by number at once, so the second hit is dropped by its
        // UIDNumber.
        if (!found.Any([&](auto& guild) { return guild->UIDNumber == number; })) found.Add(row->CastData());
    }
    const auto exact = co_await Query::Or(
        {Guilds()->WhereEqualTo(GuildDataKey::GuildName, searchText), Guilds()->WhereEqualTo(GuildDataKey::UIDNum, searchText)})
                           ->Random()
                           ->Limit(count)
                           ->Find();
    for (auto& row : exact) {
        const string number = co_await row->GetUIDNumber();
        // An exact match may be in the list as a partial one already. Taking it out first moves it
        // to the front instead of showing it twice.
        found.RemoveWhere([&](auto& guild) { return guild->UIDNumber == number; });
        found.Insert(0, row->CastData());
    }
    // Cuts from the end, where the partial matches are. The min keeps the range inside a list
    // shorter than count.
    co_return found.Range(0, std::min(count, found.Count()));
}
Task<List<Ref<GuildItemInfo>>> GuildModule::GetGuildItemInfoList() {
    // Full guilds are sorted out only after the rows have arrived, so many more are asked for than
    // shown. Fewer than 4 come back when fewer have room.
    constexpr int MostAsked = 100, MostShown = 4;
    const GuildJob job(ShortLoadKey::GetLCGuildData, "查找公会信息中");
    List<Ref<GuildItemInfo>> open;
    for (auto& row : co_await Guilds()->WhereNotEqualTo(GuildDataKey::GuildName, "")->Random()->Limit(MostAsked)->Find()) {
        co_await row->GetUIDNumber();
        if (const auto guild = row->CastData(); !guild->guildName.empty() && !guild->IsFullMembers()) open.Add(guild);
    }
    co_return ListEx::GetRandoms(open, MostShown);
}

// ---- joining, knocking

Task<> GuildModule::CheckIsNeedPermission(string guildId) {
    // True means that an earlier application was accepted and he is a member now, so no new one is
    // sent.
    if (co_await CheckIsWaitingForPermission()) {
        UIExtensionModule->CloseWindow("GuildSearchWindow");
        UIExtensionModule->ShowWindow("GuildMainWindow");
        co_return;
    }
    const GuildJob job(ShortLoadKey::Apllication, "申请中...");
    const auto row = co_await FindRow(guildId);
    if (!row) co_return TopMiddleMessage::Show("已不存在该公会");
    const auto guild = row->CastData();
    if (guild->IsFullMembers()) co_return TopMiddleMessage::Show(Format(Localized("{0}公会成员已满"), guild->guildName));
    if (!guild->isNeedPermission) {
        // On false JoinGuild has already told him why. It leaves his own row alone, because its
        // other caller comes with a row that names the guild already, so SetGuildId follows here.
        if (!co_await JoinGuild(guildId, true)) co_return;
        co_await GuildDeed(SetGuildId(guildId));
    } else {
        // The guild's row takes the application first. If the guild is gone the result is null and
        // nothing enters the local list, which would otherwise make him wait for an answer from
        // nobody.
        const auto asked = co_await ChangeGuild(guildId, {this, [this](const auto& now) {
            now->waitMembers.SetWaitForPermission(userSystemId);
            return true;
        }});
        if (!asked) co_return TopMiddleMessage::Show("已不存在该公会");
        GuildData()->AddToApplicationList(guildId);
        OnWaitState();
    }
    TopMiddleMessage::Show("已加申请入公会");
}
Task<bool> GuildModule::JoinGuild(string guildId, bool checkShowWindows) {
    const GuildJob job(ShortLoadKey::JoinGuild, "加入公会中");
    // Room and permission are tested inside the change, on the guild as it stands then, and &&
    // keeps AddOnce from running when either fails. AddOnce gives false for somebody who is in
    // already, so nothing is changed for him.
    const auto guild = co_await ChangeGuild(guildId, {this, [this](const auto& now) {
        return !now->IsFullMembers() && !now->isNeedPermission && now->guildMembers.AddOnce(userSystemId);
    }});
    if (!guild) throw Error("the guild {0} is gone", guildId);
    // Judged by membership, not by whether the lambda changed something: a player whom a leader
    // has let in passes here even if the guild is full or asks for permission.
    if (!guild->IsMember(userSystemId)) {
        TopMiddleMessage::Show(guild->IsFullMembers() ? Format(Localized("{0}公会成员已满"), guild->guildName) : "无权限");
        co_return false;
    }
    Keep(guild);
    // He is a member by now, so trouble with the chat is logged and the join goes on.
    try {
        co_await ChatModule->CheckGuildChatChannel(guildId);
    } catch (const std::exception& problem) { LogError("加入公会聊天失败: {0}", problem.what()); }
    co_await Tell(ChatInfoType::JoinGuild, {}, {}, "发送加入公会通知失败");
    co_await GuildDeed(CancelAllApllication(false));
    if (checkShowWindows) {
        UIExtensionModule->CloseWindow("GuildSearchWindow");
        UIExtensionModule->ShowWindow("GuildMainWindow");
    }
    OnJoinGuild();
    co_return true;
}
Task<> GuildModule::CancelAllApllication(bool showMessage) {
    // Declared outside the if so that the job, when there is one, lasts until the method ends.
    // Calls that are part of another action pass false and start none of their own.
    optional<GuildJob> job;
    if (showMessage) job.emplace(ShortLoadKey::CancelAllApllication, "撤销申请中");
    // Walks a copy, since the list could change during a co_await. The list itself is cleared
    // after the loop, so an exception on the way leaves it whole for another try.
    for (auto& guildId : List(GuildData()->ApplicationList))
        co_await ChangeGuild(
            guildId, {this, [this](const auto& now) { return now->waitMembers.CheckRemoveWaitMember(userSystemId); }});
    GuildData()->ClearApplicationList();
    OnWaitState();
}
bool GuildModule::IsWaitPermission() const { return GuildData()->IsWaitPermission(); }
bool GuildModule::IsWaitingGuildId(const string& guildId) const { return GuildData()->IsWaitingGuildId(guildId); }
void GuildModule::RemoveFromApplicationList(const string& guildId) { GuildData()->RemoveFromApplicationList(guildId); }

// Settles what became of his applications and gives true only if he is in the guild that his row
// names. Without applications it checks his present membership instead and gives false whatever
// that finds.
Task<bool> GuildModule::CheckIsWaitingForPermission() {
    if (!IsWaitPermission()) {
        co_await CheckIsInGuild(true);
        co_return false;
    }
    const GuildJob job(ShortLoadKey::CheckApllicationInfo, "核对申请信息中");
    const auto own = co_await NetModule->GetReCachePlayerLC();
    const string guildId = own ? own->JoinGuildId() : string();
    if (guildId.empty()) co_return false;    // nobody has let him in yet
    const auto row = co_await FindRow(guildId);
    const auto guild = row ? row->CastData() : nullptr;
    const auto answer = guild ? guild->waitMembers.GetPermissonState(userSystemId) : PermissonState::None;
    const bool isIn = guild && guild->IsMember(userSystemId);
    // AcceptMember writes his row before the guild's, so a row that names the guild while the
    // answer is still Pending can mean an acceptance under way. Clearing it here would undo the
    // leader's claim.
    if (!isIn && (answer == PermissonState::Pending || answer == PermissonState::Refuse)) co_return false;
    if (isIn) {
        TopMiddleMessage::Show(Format(Localized("您已加入{0}公会"), guild->guildName));
        // He is in guildMembers already, so this changes nothing there; it is called for what
        // follows a join: keeping the guild, the chat channel, the notice and the task event.
        co_await JoinGuild(guildId, false);
    } else {
        // His row names a guild that is gone or doesn't count him as a member. Unless it is
        // cleared, AcceptMember of another guild would take him for somebody who belongs
        // elsewhere.
        co_await LeaveGuildId(guildId);
        Keep(nullptr);
        // AcceptMember sets Accept together with the membership, so Accept without membership
        // means that he was in and has been taken out since.
        TopMiddleMessage::Show(guild && answer == PermissonState::Accept
                                   ? Format(Localized("您已被{0}公会移除"), guild->guildName)
                                   : "您加入的公会已解散");
    }
    // The entry in this guild is removed by its id, since the local list need not hold it (any
    // more).
    if (guild)
        co_await ChangeGuild(
            guildId, {this, [this](const auto& now) { return now->waitMembers.CheckRemoveWaitMember(userSystemId); }});
    co_await CancelAllApllication(false);
    co_return isIn;
}
Task<> GuildModule::ShwoGuildPanel() {
    const GuildJob job(ShortLoadKey::GetLCGuildData, "查找公会信息中");
    // Called for its effects, not its result: it may join him, clear his row or empty the list,
    // and the next line reads what is left.
    co_await CheckIsWaitingForPermission();
    const bool isOutside = IsCanJoinGuild() || IsWaitPermission() || !co_await GetLcGuildItemInfo(false);
    UIExtensionModule->ShowWindow(isOutside ? "GuildSearchWindow" : "GuildMainWindow");
}

// ---- letting others in

Task<> GuildModule::AddGuildMember(string applicantId) {
    const GuildJob job(ShortLoadKey::AddGuildMember, "添加中");
    co_await ChangeGuildMember(applicantId, true);
    PostInfoChangEven();
}
// Adding looks at memberId alone, removing at removeMembers alone.
Task<> GuildModule::ChangeGuildMember(string memberId, bool isAddMember, List<string> removeMembers) {
    return isAddMember ? AcceptMember(memberId) : RemoveMembers(removeMembers);
}
Task<> GuildModule::AcceptMember(string applicantId) {
    const string guildId = OwnGuildId();
    const auto row = co_await FindRow(guildId);
    if (!row) throw Error("the guild {0} is gone", guildId);
    auto guild = row->CastData();
    Keep(guild);
    if (guild->IsFullMembers()) co_return TopMiddleMessage::Show("公会已满员");
    // Tested before his row is touched, so an application that has been withdrawn can't tie him to
    // this guild.
    if (guild->waitMembers.GetPermissonState(applicantId) == PermissonState::None)
        co_return TopMiddleMessage::Show("该申请信息已失效");

    // First his own row says where he belongs: only one guild can be the first to write there
    const auto applicant = co_await FindPlayer(applicantId);
    // Only an empty row is claimed, and it is loaded anew because the save alone doesn't tell who
    // won. If leaders of A and B both write and the reload shows A, A goes on to add him, while B
    // drops the application and says that he is in another guild.
    if (applicant && applicant->JoinGuildId().empty()) {
        applicant->JoinGuildId(guildId);
        if (!co_await applicant->TrySave() || co_await applicant->LoadAnew() != RowLoad::Done)
            throw NoAnswer("no answer about the applicant {0}", applicantId);
    }
    // Also true if his row named this guild from the start, so an acceptance that broke off after
    // the first write can be finished by accepting him again.
    const bool isOurs = applicant && applicant->JoinGuildId() == guildId;
    guild = co_await ChangeGuild(guildId, {nullptr, [applicantId, isOurs](const auto& now) {
        if (!isOurs) return now->waitMembers.CheckRemoveWaitMember(applicantId);
        if (now->waitMembers.GetPermissonState(applicantId) == PermissonState::None || now->IsFullMembers())
            return false;    // another leader was faster
        // Membership and Accept go into the same change, which CheckIsWaitingForPermission relies
        // on to tell a removed player from one who was never let in.
        now->guildMembers.AddOnce(applicantId);
        now->waitMembers.CheckSetAccept(applicantId);
        return true;
    }});
    Keep(guild);
    if (!isOurs)
        TopMiddleMessage::Show(applicant && !applicant->JoinGuildId().empty() ? "该用户已在其他公会中" : "该申请信息已失效");
    else if (guild && !guild->IsMember(applicantId))
        TopMiddleMessage::Show(guild->IsFullMembers() ? "公会已满员" : "该申请信息已失效");
}
Task<> GuildModule::RefuseGuildMember(string applicantId) {
    const GuildJob job(ShortLoadKey::AddGuildMember, "拒绝申请中");
    const auto applicant = co_await FindPlayer(applicantId);
    const bool isTaken = applicant && !applicant->JoinGuildId().empty();
    // Shared with the lambda, which holds copies. It starts as false, so if the guild is gone and
    // the lambda doesn't run, the application counts as lapsed.
    const auto wasThere = std::make_shared<bool>();
    const auto guild = co_await ChangeGuild(OwnGuildId(), {nullptr, [=](const auto& now) {
        *wasThere = now->waitMembers.GetPermissonState(applicantId) != PermissonState::None;
        // Somebody whose row names a guild needs no answer, so his entry just goes. Otherwise the
        // refusal stays in waitMembers, where GetPermissonState finds it.
        if (isTaken) now->waitMembers.CheckRemoveWaitMember(applicantId);
        else now->waitMembers.CheckSetRefuse(applicantId);
        return *wasThere;
    }});
    Keep(guild);
    if (isTaken || !*wasThere) TopMiddleMessage::Show("该申请信息已失效");
    PostInfoChangEven();
}
