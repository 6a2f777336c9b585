#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct LCUserData;
struct RankingData;
enum class RankType : int;

ENUM(RankingType, Fishing, AnimalGames);

struct RankingEventName {
    static constexpr Event<> RankInitingEnd = "RankInitingEnd";    // the first places have been read, or nobody answered
};

/// The best of all players, at the races and at fishing.
struct RankingModule : BaseModule {
    void OnPlayerLeft() override;
    Task<> InitRankDatas();    // at each sign-in. Where nobody answered, the next one to look asks again
    bool InitingEnd() const { return InitRankData && !InitingRankData; }
    void ShowRankingWindow(RankingType type);

    // As the services know them now
    Task<List<Ref<RankingData>>> GetAnimalSportRankingList();
    Task<List<Ref<RankingData>>> GetRankingList(int count);    // of those who fish
    // As they were said last
    const List<Ref<RankingData>>& GetRankCache() const { return sportRankingDatas; }
    const List<Ref<RankingData>>& GetFishingRankCache() const { return fishingRankingDatas; }
    // The player's own, wherever he stands
    Task<Ref<RankingData>> GetUserRanking();
    Task<Ref<RankingData>> GetUserRankingSport();
    Task<Ref<RankingData>> GetDefaultRankingData();    // before he has any points

    /// Writes the player's points into his row. The score is asked for when it is written: while he goes on playing, it grows.
    Task<> Upload(RankingType type, Func<int> score);

    static RankType GetRankType(int score);    // the league that so many points in all have led to
    static int GetRankingMaxCount();

    Ref<EventCenter> RankingEventCenter = New<EventCenter>();
    bool InitRankData = false, InitingRankData = false;
    List<Ref<RankingData>> sportRankingDatas, fishingRankingDatas;
private:
    Task<List<Ref<RankingData>>> FindBest(string table, int most);
    Task<Ref<RankingData>> FindOwn(string table, RankType least);
    Task<> UploadAfter(Task<> before, RankingType type, Func<int> score);
    Task<> uploading;    // one after the other, else two make a row each
};
