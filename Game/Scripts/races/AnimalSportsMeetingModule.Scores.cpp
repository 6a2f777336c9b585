/*
 * Chooses the event of a race and works out how both teams stand in it. InitNextSport comes first:
 * it rebuilds the player's team, picks the event and measures the best single score, which the
 * bar's length rests on. Scores are computed afresh from the attributes the current event names.
 * While a race runs, progress is read from the track; for a skipped one the summed scores of the
 * teams stand in for it. The last part turns attributes into texts, icons and colours.
 */
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "config/animals/SportSeasonRelatedInfoCfg.h"
#include "localization/LocalizationManager.h"
#include "races/AnimalSportSettings.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/CompetitionScene.h"
#include "races/ParticipateAnimalDisplay.h"
#include "races/ParticipateInfo.h"
#include "races/SportMeetingTrack.h"
#include "resources/Resources.h"
#include "scene/ClimateModule.h"
#include "util/ListEx.h"

// What a race is about, and how good everybody is at it

DESCRIBE(AnimalSportSceneSO, Object, winTime, minMaxRunningTime);
DESCRIBE(AnimalSportQTESO, Object, addPercent, pointerSpeed, duration);
DESCRIBE(AnimalSportsMVPValue, Object, animalId, animalType, score);

Ref<AnimalSportSceneSO> AnimalSportSceneSO::Instance() {
    return SettingsOf<AnimalSportSceneSO>("Config/ScriptableObjects/AnimalSportSceneSO");
}
Ref<AnimalSportQTESO> AnimalSportQTESO::Instance() {
    return SettingsOf<AnimalSportQTESO>("Config/ScriptableObjects/AnimalSportQTESO");
}

using Attribute = AnimalAttributeType;
using Side = ParticlpateAnimalType;

// ---- the subject

void AnimalSportsMeetingModule::InitNextSport(const string& itemId) {
    // The order counts: the player's scores are read through this team info, and the event must be
    // chosen before any score can be taken for singleMaxScore.
    GetSelfParticipateInfo();    // as the team stands now
    SetRandomSportsItem(itemId);
    singleMaxScore = std::max(GetSelfMaxScore(), GetOpponentMaxScore());
    hasOneTeamFinished = false;
}
void AnimalSportsMeetingModule::SetRandomSportsItem(const string& itemId) {
    const auto all = AnimalSportsItemCfg::Instance()->ConfigList().Select([](auto& row) { return row->SportsItemEnum; });
    // An event asked for by id is taken as it is and is not remembered among those already held.
    if (!itemId.empty()) currentSportsItem = itemId;
    else if (std::exchange(isFirstRandomSportsItem, false)) {
        // The first random pick favours the season's event with even odds. Of five events it comes
        // up half the time and the other four share the rest, 12.5% each; if it is the only one,
        // it is certain.
        const string liked = SportSeasonRelatedInfoCfg::Instance()->GetRandomUpSportsItem(CurrentSportSeasonIndex());
        const auto others = all.Where([&](auto& id) { return id != liked; });
        currentSportsItem = !liked.empty() && (Random(0.0f, 1.0f) < 0.5f || others.IsEmpty()) ? liked : ListEx::GetRandom(others);
    } else {
        // Later picks avoid events already held. Once all of them have been held, every event can
        // come up again.
        const auto fresh = all.Where([&](auto& id) { return !holdedSports.Contains(id); });
        currentSportsItem = ListEx::GetRandom(fresh.IsEmpty() ? all : fresh);
    }
    if (itemId.empty()) holdedSports.AddOnce(currentSportsItem);
    Log("当前项目: {0}", currentSportsItem);
}
CompetitionRunningTrackType AnimalSportsMeetingModule::GetTrackType() const {
    // None until an event has been chosen, so this can be asked before InitNextSport.
    return currentSportsItem.empty() ? CompetitionRunningTrackType::None
                                     : AnimalSportsItemCfg::Instance()->GetData(currentSportsItem)->RunningTrack;
}
CompetitionRunningType AnimalSportsMeetingModule::GetCurrentRunningType() const {
    return currentSportsItem.empty() ? CompetitionRunningType::None
                                     : AnimalSportsItemCfg::Instance()->GetData(currentSportsItem)->RunningType;
}
void AnimalSportsMeetingModule::SetClimate() const {
    // Needs a chosen event, unlike the two getters above. An event without a climate, or a missing
    // scene, leaves the weather alone.
    const string climate = AnimalSportsItemCfg::Instance()->GetData(currentSportsItem)->ClimateId;
    const auto scene = CompetitionScene::Instance();
    if (!climate.empty() && scene) ClimateModule->StartClimateTrigger(climate, scene->rainParent);
}

// ---- scores

CalculateScores AnimalSportsMeetingModule::BuildCalculateScores(const string& itemId) {
    // Returns a function bound to one event, so it keeps scoring that event even if the current
    // one changes later. Each call also rewrites CurrentSportsItemCalculateText, whichever animal
    // is scored.
    return {Weak(this), [this, itemId](Ref<AnimData> animal) {
        const auto attributes = AnimalSportsItemCfg::Instance()->GetData(itemId)->GetAttributes();
        CurrentSportsItemCalculateText = GetSportsItemCalculateText(attributes);
        if (animal) return animal->GetAttributesScores(attributes);
        // An animal without data scores 0, so sums and maxima still work without it.
        LogError("animData is null.");
        return 0;
    }};
}
int AnimalSportsMeetingModule::GetCurrentSportScoreByAnimalId(const string& id, Side side) const {
    // -1 marks a side that does not race, as opposed to 0 for an animal without data.
    if (side != Side::Self && side != Side::Opponent) return -1;
    // The player's friends are looked up live in AnimalModule, the others in the opponent's team
    // as it was fetched.
    return CalculateScoresByCurrentSport()(side == Side::Self ? AnimalModule->GetAnimalData(id) : OpponentAnimal.Get(id));
}
List<int> AnimalSportsMeetingModule::GetScores(Side side) const {
    // For the player's side SelfParticipateInfo must exist already; GetSelfParticipateInfo makes
    // it.
    const auto& animals = side == Side::Opponent ? OpponentAnimal : SelfParticipateInfo->animalInfo;
    return animals.Keys().Select([&](auto& id) { return GetCurrentSportScoreByAnimalId(id, side); });
}
static int Sum(const List<int>& scores) { return std::accumulate(scores.begin(), scores.end(), 0); }
// An empty team gives 0, because max_element would return the end, which must not be read.
static int Most(const List<int>& scores) { return scores.IsEmpty() ? 0 : *std::max_element(scores.begin(), scores.end()); }
int AnimalSportsMeetingModule::GetSelfSumScore() const { return Sum(GetScores(Side::Self)); }
int AnimalSportsMeetingModule::GetOpponentSumScore() const { return Sum(GetScores(Side::Opponent)); }
int AnimalSportsMeetingModule::GetSelfMaxScore() const { return Most(GetScores(Side::Self)); }
int AnimalSportsMeetingModule::GetOpponentMaxScore() const { return Most(GetScores(Side::Opponent)); }
float AnimalSportsMeetingModule::GetMaxBarValue() const {
    const auto scene = CompetitionScene::Instance();
    // Leaves room above the best single score: with a maxRate of 1 and a best of 200 the bar
    // reaches 400. Without a scene it is 200.
    return ((scene ? scene->maxRate : 0) + 1) * float(singleMaxScore);
}

/// The last of a team comes first: he runs the shortest time.
Dictionary<string, int> AnimalSportsMeetingModule::GetScoreRank(Side side) const {
    const auto ids = (side == Side::Opponent ? OpponentAnimal : SelfParticipateInfo->animalInfo).Keys();
    Dictionary<string, int> ranks;
    for (int i = ids.Count() - 1; i >= 0; --i) ranks[ids[i]] = i;
    return ranks;
}
int AnimalSportsMeetingModule::GetScoreRankByIndex(int index, Side side) const {
    const int count = GetScoreRank(side).Count();
    // Turns the order of the team round: of four runners, index 3 gets rank 0 and index 0 gets
    // rank 3. An index outside the team gives 0. The scores play no part.
    return index < 0 || index >= count ? 0 : count - 1 - index;
}
float AnimalSportsMeetingModule::GetAthleteRunningNeedTime(int index, Side side) const {
    const int rank = GetScoreRankByIndex(index, side);
    Log("排名 [{0}] {1} => {2}", NameOf(side), index, rank);
    // Each rank adds a quarter of the span between the shortest and the longest time. With 4 and 8
    // seconds, rank 0 takes 4 and rank 3 takes 7.
    return AnimalSportSceneSO::Instance()->GetRunningNeedTimeByPropertyRank(rank);
}

std::pair<float, float> AnimalSportsMeetingModule::GetStrengths() const {
    // The player's sum counts for only 80% when a race is decided without being run.
    return {float(GetSelfSumScore()) * 0.8f, float(GetOpponentSumScore())};
}
MatchResults AnimalSportsMeetingModule::ResultOnSkip() const {
    const auto [own, rival] = GetStrengths();
    // A tie after the 80% goes to the player, and there is no draw. Against 200, a sum of 250
    // counts as 200 and wins; 240 counts as 192 and fails.
    return own >= rival ? ::MatchResults::Win : ::MatchResults::Fail;
}
std::pair<float, float> AnimalSportsMeetingModule::GetWays() const {
    const auto scene = CompetitionScene::Instance();
    const auto track = scene ? scene->GetCurrentTrack() : nullptr;
    if (!track) return {};
    const std::pair ways{track->WayOf(Side::Self), track->WayOf(Side::Opponent)};
    // The real ways hold while the race runs or once a team has all but arrived. Otherwise the
    // race was not run to its end, and the strengths below take their place.
    if (isOnPlaying || std::max(ways.first, ways.second) > 0.99f) return ways;
    const auto [own, rival] = GetStrengths();
    // The stronger side gets the full way and the other its share: strengths of 200 and 100 give 1
    // and 0.5. The 1 in the list prevents a division by 0 when both teams score nothing.
    const float most = std::max({own, rival, 1.0f});
    return {own / most, rival / most};
}
void AnimalSportsMeetingModule::SetFinalResultOnSkip() {
    finalMatchResult = ResultOnSkip();
    Log("FinalMatchResult: {0}", NameOf(finalMatchResult));
}

List<Ref<AnimalSportsMVPValue>> AnimalSportsMeetingModule::GetMVP() const {
    const auto scene = CompetitionScene::Instance();
    const auto track = scene ? scene->GetCurrentTrack() : nullptr;
    if (!track) return {};
    // The same threshold as in GetWays tells a race that was run from a skipped one.
    const bool hasFinished = std::max(track->WayOf(Side::Self), track->WayOf(Side::Opponent)) > 0.99f;    // else it was skipped
    Ref<AnimalSportsMVPValue> best;
    for (auto [side, athletes] : {std::pair{Side::Self, &track->selfAthletes}, {Side::Opponent, &track->opponentAthletes}}) {
        // The way times the team's size tells how many legs have begun. At 0.5 with four athletes
        // it is 2, so indices 0 and 1 can be chosen and 2 and 3 cannot.
        const float reached = hasFinished ? track->WayOf(side) * float(athletes->Count())
                                          : float(athletes->Count());    // who has not run is not the best
        for (int i = 0; i < athletes->Count(); ++i) {
            const auto& athlete = (*athletes)[i];
            if (!athlete->IsShown() || reached <= float(i)) continue;
            const int score = GetCurrentSportScoreByAnimalId(athlete->UnitId(), side);
            if (best && score <= best->score) continue;    // of equal ones the player's
            best = New<AnimalSportsMVPValue>();
            best->animalId = athlete->UnitId();
            best->animalType = side;
            best->score = score;
        }
    }
    // Holds one entry at most, and is empty when nobody qualifies.
    return best ? List{best} : List<Ref<AnimalSportsMVPValue>>();
}
void AnimalSportsMeetingModule::GetCompetitionScene(int& selfSum, int& opponentSum) const {
    // Cleared before the track is looked for, so the caller gets 0 : 0 even when there is none.
    selfSum = opponentSum = 0;
    const auto scene = CompetitionScene::Instance();
    const auto track = scene ? scene->GetCurrentTrack() : nullptr;
    if (!track) return LogError("CompetitionScene为空");
    for (auto [sum, athletes] : {std::pair{&selfSum, &track->selfAthletes}, {&opponentSum, &track->opponentAthletes}})
        for (auto& athlete : *athletes) {
            *sum += athlete->finalScore;
            Log("[{0}] {1} finalScore: {2}", NameOf(athlete->type), athlete->UnitId(), athlete->finalScore);
        }
    Log("最终分数： {0} : {1}", selfSum, opponentSum);
}

// ---- how attributes look

string AnimalSportsMeetingModule::GetAttributesText(Attribute type) {
    switch (type) {
    case Attribute::Power: return Localized("力量");
    case Attribute::Speed: return Localized("速度");
    case Attribute::Skill: return Localized("技巧");
    case Attribute::Produce: return Localized("生产");
    case Attribute::Expedition: return Localized("综合能力");
    case Attribute::Vitality: return Localized("体力");
    case Attribute::ThrowDistance: return Localized("抛竿距离");
    case Attribute::Strength: return Localized("鱼线强度");
    case Attribute::ShipSpeed: return Localized("船只速度");
    case Attribute::TakeUpSpeed: return Localized("收线速度");
    case Attribute::VITTimes: return Localized("协助次数");
    default: return {};
    }
}
string AnimalSportsMeetingModule::GetAttributesName(Attribute tagType) {
    // Only these three attributes name a type of animal; any other gives an empty text.
    return tagType == Attribute::Power   ? Localized("力量型")
           : tagType == Attribute::Speed ? Localized("速度型")
           : tagType == Attribute::Skill ? Localized("技巧型")
                                         : string();
}
Ref<Sprite> AnimalSportsMeetingModule::GetAttributesIcon(Attribute type) {
    // Five attributes borrow the icon of another one. The type is replaced first, because its name
    // becomes the file name: ThrowDistance loads the icon called Power.
    switch (type) {
    case Attribute::ThrowDistance:
    case Attribute::TakeUpSpeed: type = Attribute::Power; break;
    case Attribute::Strength: type = Attribute::Skill; break;
    case Attribute::ShipSpeed: type = Attribute::Speed; break;
    case Attribute::VITTimes: type = Attribute::Vitality; break;
    default: break;
    }
    return Load<Sprite>("Icon/MainAttributesIcon/" + NameOf(type));
}
Color AnimalSportsMeetingModule::GetAttributesColor(Attribute type) {
    switch (type) {
    case Attribute::Power:
    case Attribute::ThrowDistance:
    case Attribute::TakeUpSpeed: return {1, 0.43f, 0.43f, 1};
    case Attribute::Speed:
    case Attribute::Strength: return {0.49f, 0.78f, 0.82f, 1};
    case Attribute::Skill:
    case Attribute::ShipSpeed: return {0.36f, 0.81f, 0.23f, 1};
    case Attribute::Produce: return {1, 0.6f, 0, 1};
    case Attribute::Expedition: return {0.49f, 0.49f, 1, 1};
    case Attribute::Vitality:
    case Attribute::VITTimes: return {0.73f, 0.88f, 0.22f, 1};
    // Plain white for attributes without a colour of their own.
    default: return {1, 1, 1, 1};
    }
}
string AnimalSportsMeetingModule::GetSportsItemCalculateText(const List<Attribute>& attributes) {
    // Power and Speed, for instance, read 力量×速度 in Chinese.
    return Join(attributes.Select([](auto type) { return GetAttributesText(type); }), "×");
}
