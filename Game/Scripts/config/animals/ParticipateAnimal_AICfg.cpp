/*
 * Finds an opponent for a race among the teams that the online service has. A load fetches the
 * rows, keeps them by object id and sorts them into five leagues, each with a list of ids and a
 * list of points. The search waits for such a load, takes the teams nearest in points, drops the
 * player's own and lets the races module choose. The CSV table holds the game's own teams and
 * gives them their names in the player's language.
 */
#include "config/animals/ParticipateAnimal_AICfg.h"
#include "account/service/UserModule.h"
#include "animals/AnimData.h"
#include "online/NetModule.h"
#include "online/VokLCQuery.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/ParticipateInfo.h"

DESCRIBE(ParticipateAnimal_AIVO, Object, UsernameID, Avatar, Username, Integral, RankType);
DESCRIBE(ParticipateAnimal_AICfg, BaseConfig);

Ref<ParticipateAnimal_AIVO> ParticipateAnimal_AICfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = CSVConfig::OnDecodeCSVHandle(line, key);
    // The columns are numbered from 1, as in NpcUnit_1 and Level_1, and each row gets the same
    // number of animals.
    for (int i = 1; i <= AnimalSportsMeetingModule::maxParticipateAnimal; ++i) {
        auto animal = New<AnimData>();
        animal->npcUnit = line.GetString(Format("NpcUnit_{0}", i));
        animal->level = line.GetInt(Format("Level_{0}", i));
        row->AddData(animal);
    }
    return row;
}

// ---- what the services have

void ParticipateAnimal_AICfg::InitLCRankInfo() { loading = ReInitRankInfo(); }
Task<> ParticipateAnimal_AICfg::ReInitRankInfo() {
    constexpr int MostRows = 1000;
    // Stays false until the leagues are filled, so a search never picks from half a load.
    isFinish = false;
    Log("ReInitRankInfo");
    try {
        const auto rows =
            co_await New<VokLCQuery<::LCParticipateAnimal>>(LCClassName::ParticipateAnimal)->Limit(MostRows)->Find();
        LCParticipateAnimal.Clear();    // another load may have ended meanwhile
        for (auto& row : rows) LCParticipateAnimal[row->objectId()] = row;
        // New objects instead of emptied ones, so a second load doesn't add the same teams twice.
        for (auto league : {&bronzeInfo, &silverInfo, &goldInfo, &platinumInfo, &diamond}) *league = New<RankInfo>();
        for (auto& [id, row] : LCParticipateAnimal) {
            if (auto league = GetSuitableOpponent(row->RankType())) SetInfo(row, league);
            else LogError("缓存参赛信息失败: {0}", id);
        }
        isFinish = true;
    } catch (const std::exception&) {
        LogError("运动会加载对手失败");
        // Passed on so that the task ends as failed; the waiting search sees that it is done and
        // starts another.
        throw;
    }
}
void ParticipateAnimal_AICfg::SetInfo(const Ref<::LCParticipateAnimal>& row, const Ref<RankInfo>& league) const {
    // Both lists grow together: the same index means the same team in each.
    league->participateAnimalKeyIds.Add(row->objectId());
    league->integralList.Add(row->AnimalTeam()->integral);
}
Ref<ParticipateInfo> ParticipateAnimal_AICfg::GetDataByNet(const string& objectId) {
    const auto row = GetLCInfo(objectId);
    const auto team = row ? row->AnimalTeam() : nullptr;
    // The game's own teams are called as the player speaks
    if (team && HasData(row->WendleGameSystemUserId())) team->playerName = GetData(row->WendleGameSystemUserId())->Username;
    return team;
}

// ---- who fits

Ref<RankInfo> ParticipateAnimal_AICfg::GetSuitableOpponent(RankType rankType) const {
    switch (rankType) {
    case RankType::Bronze: return bronzeInfo;
    case RankType::Silver: return silverInfo;
    case RankType::Gold: return goldInfo;
    case RankType::Platinum: return platinumInfo;
    case RankType::Diamond: return diamond;
    default: return nullptr;
    }
}
// Picks up to four neighbours: two places below the found one, that place, and one above. With
// points 10, 20, 30, 40, 50 and a player at 30, the place is 2 and the teams with 10 to 40 are
// taken.
List<string> ParticipateAnimal_AICfg::GetSuitableOpponentIndex(int integral, const Ref<RankInfo>& league) const {
    auto& ids = league->participateAnimalKeyIds;
    auto& points = league->integralList;
    List<std::pair<int, string>> teams;
    // Points and ids are paired for sorting, so that they stay together; equal points are ordered
    // by id. The sorted lists are written back into the league, since lower_bound needs them in
    // order.
    for (int i = 0; i < ids.Count(); ++i) teams.Add({points[i], ids[i]});
    std::sort(teams.begin(), teams.end());
    for (int i = 0; i < ids.Count(); ++i) std::tie(points[i], ids[i]) = teams[i];

    // Above all points the search ends behind the list, so the place is pulled back to the last
    // team: 99 among those five takes 30, 40 and 50. In an empty league the place is -1 and the
    // loop takes nothing.
    const int first = int(std::lower_bound(points.begin(), points.end(), integral) - points.begin()),
              place = std::min(first, ids.Count() - 1);
    Log("index: {0}", place);
    List<string> near;
    for (int i = std::max(0, place - 2); i <= place + 1 && i < ids.Count(); ++i) near.Add(ids[i]);
    return near;
}
Task<Ref<ParticipateInfo>> ParticipateAnimal_AICfg::GetSuitableOpponent(RankType rankType, int integral) {
    constexpr float Patience = 10, Pause = 2;
    const double end = Frame::unscaledTime + Patience;
    double nextTry = Frame::unscaledTime;
    while (!isFinish && Frame::unscaledTime < end) {
        // The first try comes at once, later ones at least two seconds after the last began. A
        // load that is still running is waited for, not doubled.
        if (loading.IsDone() && Frame::unscaledTime >= nextTry) {    // there was none, or it has failed
            InitLCRankInfo();
            nextTry = Frame::unscaledTime + Pause;
        }
        co_await Seconds(0.1f);
    }
    // After ten seconds without a finished load there is no league, and the search ends with null.
    const auto league = isFinish ? GetSuitableOpponent(rankType) : nullptr;
    auto near = league ? GetSuitableOpponentIndex(integral, league) : List<string>();
    // Happens after the neighbours are picked and none are added, so fewer than four may be left,
    // or none at all.
    near.RemoveWhere([this](auto& id) {
        return GetLCInfo(id)->WendleGameSystemUserId() == ModuleControl::NetModule->SystemId();
    });    // nobody races against himself
    Log("玩家分数 => {0} AI: {1}", integral, LCParticipateAnimal.Count());
    if (near.IsEmpty()) {
        LogError("未找到匹配对手");
        co_return nullptr;
    }
    auto& meeting = ModuleControl::AnimalSportsMeetingModule;
    // When no id comes back, the cache stays as it was, and the opponent stored there is used.
    if (const string other = meeting->FindNonRepititiveOpponentId(near); !other.empty()) meeting->SetOpponentIdCache(other);
    co_return GetDataByNet(meeting->GetOpponentIdCache());
}
