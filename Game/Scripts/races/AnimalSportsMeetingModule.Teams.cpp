/*
 * Stores the player's team at the services and fetches a team to race against.
 * GetSelfParticipateInfo takes the snapshot that SaveTeamInfo uploads into the player's row. A
 * team read from a row is parsed once per text and brought within the game's limits before anybody
 * uses it. The player or the state of the race may change during a network wait, so both
 * directions look again afterwards before they store anything.
 */
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/animals/ParticipateAnimal_AICfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "localization/LocalizationManager.h"
#include "localization/RichTagManager.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "progress/TimeModule.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/ParticipateInfo.h"
#include "ui/ShortLoadWindow.h"
#include "util/ListEx.h"

// Each player's team waits at the services, so that others can race against it while he sleeps

DESCRIBE(ParticipateInfo, Object, avatar, avatarFrame, playerName, integral, rankType, animalInfo);
static const LCRow<LCParticipateAnimal> teams(LCClassName::ParticipateAnimal);

/// Other players wrote it: nobody is stronger than friends can be.
static void Check(ParticipateInfo& team) {
    constexpr int MaxNameLength = 20;
    // Tags go before the cut; otherwise they would use up the 20 characters, or be cut in half.
    team.playerName = Utf16Cut(RichTagManager::WithoutTags(team.playerName), 0, MaxNameLength);
    team.integral = std::max(0, team.integral);
    // The animals are taken out and only those that pass are put back: entries without data,
    // unknown ids and any beyond the team's maximum are dropped.
    const auto sent = std::exchange(team.animalInfo, {});
    for (auto& [id, animal] : sent) {
        if (!animal || !AnimalInfoCfg::Instance()->HasData(id) ||
            team.animalInfo.Count() == AnimalSportsMeetingModule::maxParticipateAnimal)
            continue;
        // The key under which the animal was sent decides who it is, whatever the entry itself
        // says.
        animal->npcUnit = id;
        animal->level = std::clamp(animal->level, 1, AnimData::AnimalMaxLevel());
        // Levels start at 1, so a table with 5 steps allows up to 6.
        animal->advancedLevel = std::clamp(animal->advancedLevel, 1, AnimData::GetAnimalGlobalData()->AdvancedLevel.Count() + 1);
        animal->starLevelUPCount = std::clamp(animal->starLevelUPCount, 0, animal->maxStarLevel());
        if (!animal->starLevelUpAddMaxValue) animal->starLevelUpAddMaxValue = New<StarLevelUpAddMaxValue>();
        team.animalInfo[id] = animal;
    }
}
Ref<ParticipateInfo> LCParticipateAnimal::AnimalTeam() const {
    const string text = GetString(ParticipateAnimalKey::AnimalTeam);
    // The parsed team is kept as long as the text stays the same, so repeated calls share one
    // object and a text that gave no team is not parsed again.
    if (text == teamText) return team;
    teamText = text;
    team = GetJsonObject<Ref<ParticipateInfo>>(ParticipateAnimalKey::AnimalTeam);
    if (team) Check(*team);
    if (team && team->animalInfo.IsEmpty()) team = nullptr;    // nobody to race against
    return team;
}
RankType LCParticipateAnimal::RankType() const {
    // A row without a usable team has no league either.
    const auto info = AnimalTeam();
    return info ? info->rankType : ::RankType::None;
}

// ---- the player's

Ref<ParticipateInfo> AnimalSportsMeetingModule::GetSelfParticipateInfo() {
    // A new object each time, so whoever holds the former one keeps that state. Ids for which
    // AnimalModule has no data are left out.
    auto team = SelfParticipateInfo = New<ParticipateInfo>();
    team->avatar = PlayerModule->GetPlayerAvatarId();
    team->avatarFrame = PlayerModule->GetPlayerAvatarFrameId();
    team->playerName = PlayerDiskData()->GetPlayerName();
    team->rankType = RankType();
    team->integral = IntegralValue();
    for (auto& id : SelfAnimal())
        if (auto animal = AnimalModule->GetAnimalData(id)) {
            Log("GetSelfParticipateInfo animalInfo {0} {1}", team->animalInfo.Count(), id);
            team->animalInfo[id] = animal;
        }
    return team;
}
// Each upload waits for the one before it. Two at once could both find no row and each make one.
Task<> AnimalSportsMeetingModule::SaveTeamInfo() { return savingTeam = UploadTeam(savingTeam); }
Task<> AnimalSportsMeetingModule::UploadTeam(Task<> before) {
    co_await Until([before] { return before.IsDone(); });    // it may just be making the row
    if (!NetModule->IsInited()) co_return;
    const string id = NetModule->GetUserWendleGameSystemId(), name = PlayerDiskData()->GetPlayerName();
    const auto find = [](const string& column, const string& value) {
        return New<VokLCQuery<LCParticipateAnimal>>(LCClassName::ParticipateAnimal)->WhereEqualTo(column, value)->First();
    };
    auto row = co_await find(ParticipateAnimalKey::WendleGameSystemUserId, id);
    // A row found by name is taken over only if it carries no user id or the player's own.
    if (!row) row = co_await find(ParticipateAnimalKey::UserName, name);
    if (!row || !(row->WendleGameSystemUserId().empty() || row->WendleGameSystemUserId() == id))
        row = New<LCParticipateAnimal>();                                  // a namesake's stays his
    // The queries took time: the row may be written only if the same player is still signed in and
    // has a team.
    if (!SelfParticipateInfo || id != NetModule->SystemId()) co_return;    // signed out meanwhile
    row->WendleGameSystemUserId(id);
    // Points and team are read after the waits, so the row gets their latest state and not that of
    // the call.
    row->OverlayIntegralValue(IntegralValue());
    row->UserName(name);
    row->AnimalTeam(SelfParticipateInfo);
    co_await row->Save();
}

// ---- the other one

Task<Ref<ParticipateInfo>> AnimalSportsMeetingModule::GetOpponentParticipateInfo(bool resetOpponent) {
    Log("GetOpponentParticipateInfo");
    // Without a reset the opponent found before stays, so the scoreboard and the race see the same
    // one.
    if (!resetOpponent && opponentParticipateInfo) co_return opponentParticipateInfo;
    if (!NetModule->IsInited()) throw Error("nobody is signed in");
    // Shows the loading notice only while the configured teams are not ready. As a local it lives
    // until this coroutine ends, also when it ends by an error.
    optional<ShortLoadJob> waiting;
    if (!ParticipateAnimal_AICfg::Instance()->IsFinish())
        waiting.emplace(ShortLoadKey::FindAnimalSportsOpponents, Localized("正在加载对手中……"));
    const string player = NetModule->SystemId();
    auto found = co_await GetSuitableOpponent(RankType(), AnimalSportsMeetingDiskData()->integral);
    // The answer belongs to the player who asked, so it must not become the opponent of another.
    if (player != NetModule->SystemId()) throw Error("somebody else plays now");
    if (IsMatchOpen()) co_return opponentParticipateInfo;    // too late: the race has begun against the one before
    // Stored even when nothing was found, so that the next call searches again.
    opponentParticipateInfo = found;
    if (!found) throw Error("nobody to race against in {0} at {1}", NameOf(RankType()), AnimalSportsMeetingDiskData()->integral);
    OpponentAnimal = found->animalInfo;
    co_return found;
}
Task<Ref<ParticipateInfo>> AnimalSportsMeetingModule::GetSuitableOpponent(::RankType rankType, int integral) {
    return ParticipateAnimal_AICfg::Instance()->GetSuitableOpponent(rankType, integral);
}
string AnimalSportsMeetingModule::FindNonRepititiveOpponentId(List<string> ids) const {
    // The list was passed by value, so the caller's own keeps the id.
    ids.Remove(opponentIdCache);
    return ListEx::GetRandom(ids);
}
void AnimalSportsMeetingModule::ResetOpponet() {
    // Both go together, so that the next GetOpponentParticipateInfo has to search, even without a
    // reset.
    opponentParticipateInfo = nullptr;
    OpponentAnimal.Clear();
}

void AnimalSportsMeetingModule::RecordRefreshTime() {
    AnimalSportsMeetingDiskData()->RecordRefreshTime(TimeModule->GetDateTime());
}
double AnimalSportsMeetingModule::GetRefreshOpponentRemainSeconds() const {
    const double passed = TimeModule->GetDateTime().SecondsSince(AnimalSportsMeetingDiskData()->GetLastRefreshOpponentTime());
    const double pause = GlobalSettingCfg::Instance()->GetGlobalSettingData()->AnimalSportsRefreshOpponentCD;
    // With a pause of 60, 25 seconds passed leave 35 and 80 leave 0. A negative time, say -30,
    // would otherwise make the player wait 90.
    return passed < 0 ? 0 : std::max(0.0, pause - passed);    // before the last one: a clock was wrong
}
