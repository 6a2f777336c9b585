#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"
#include "races/AnimalSportsMeetingDiskData.h"

struct AnimData;
struct ParticipateAnimalDisplay;
struct ParticipateInfo;
struct SceneUnit;
struct SportMeetingTrack;
struct Sprite;
enum class AnimalAttributeType : int;
enum class CompetitionRunningTrackType : int;
enum class CompetitionRunningType : int;

ENUM(RankUpdateResults, Up, Down, Constant);
/// On whose side a friend runs.
ENUM(ParticlpateAnimalType, None, Self, Opponent);

struct AnimalSportsMeetingEventName {
    static constexpr Event<> UpdateMatchResults = "UpdateMatchResults", Initialized = "Initialized",
                             EndCompetition = "EndCompetition", OneRoundEnd = "OneRoundEnd", InitEachRound = "InitEachRound",
                             HideQTE = "HideQTE", ShowQTE = "ShowQTE", OnSetParticipateAnimal = "OnSetParticipateAnimal",
                             QTERateChanged = "QTERateChanged", Skip = "Skip", QuickRace = "QuickRace",
                             RankScoreChanged = "RankScoreChanged", AddStamina = "AddStamina",
                             ResetSeasonInfo = "ResetSeasonInfo";
    static constexpr Event<string> StartCompetition = "StartCompetition";                    // which race
    static constexpr Event<string> ParticipateAnimalChanged = "ParticipateAnimalChanged";    // which friend
    static constexpr Event<RankType> ReceiveRankReward = "ReceiveRankReward";
    static constexpr Event<Ref<SceneUnit>> OpponentTouchScreenEdge = "OpponentTouchScreenEdge";
};
struct AnimalSportEventName_RelayRace {
    static constexpr Event<Ref<ParticipateAnimalDisplay>> OnExchangeAthlete = "OnExchangeAthlete",    // has the baton now
        OnExchangeAthleteBefore = "OnExchangeAthleteBefore",                                          // is about to hand it over
        OnReachedFinishLine = "OnReachedFinishLine";
};

/// Who ran best, and for whom.
struct AnimalSportsMVPValue : Object {
    string animalId;
    ParticlpateAnimalType animalType = ParticlpateAnimalType::None;
    int score = 0;
};

using CalculateScores = Func<int, Ref<AnimData>>;

/// The friends' relay races: the player's team against one that another player has left.
/// Whoever presses "start" has raced: however he leaves, the race counts, once.
struct AnimalSportsMeetingModule : BaseModule {
    void Init();    // at each sign-in, when the save has been read
    void OnPlayerLeft() override;

    // The team
    static constexpr int maxParticipateAnimal = 5;
    List<string>& SelfAnimal() const { return AnimalSportsMeetingDiskData()->GetOrderAllParticipateAnimal(); }
    List<string>& GetOrderSelfAnimall() const { return SelfAnimal(); }
    int GetSelfAnimalCount() const { return SelfAnimal().Count(); }
    bool IsCanAddParticipateAnimal() const { return GetSelfAnimalCount() < maxParticipateAnimal; }
    bool IsParticipateAnimal(const string& id) const { return AnimalSportsMeetingDiskData()->IsParticipateAnimal(id); }
    void AddParticipateAnimal(const string& id);
    void RemoveParticipateAnimal(const string& id);
    void SetParticipateAnimal(const List<string>& ids);

    // Stamina
    int StaminaStrength() const;
    int MaxStamina() const;
    bool CheckIsCanAddStamina() const { return StaminaStrength() < MaxStamina(); }
    void AddStamina(int count);
    void ReduceStamina();    // what a race costs

    // A match, in this order
    bool ShowAnimalSportScene(const string& sportItemId = {});
    void OnInitialize();
    void InitEachRound();
    void StartCompetition(const string& sportsItem);
    void SetCurrentRate(float rate);
    void OnExchangeNextAthleteBefore_RelayRace(const Ref<ParticipateAnimalDisplay>& runner);
    void OnExchangeNextAthlete_RelayRace(const Ref<ParticipateAnimalDisplay>& runner);
    void OnReachedFinishLine_RelayRace(const Ref<ParticipateAnimalDisplay>& runner);
    void OpponentTouchScreenEdge(const Ref<SceneUnit>& unit, bool isOut);
    void OneTeamReachedFinishLine(const Ref<ParticipateAnimalDisplay>& runner);
    void SkipAll();
    void OnCompetitionOneRoundEnd();
    bool CheckIsCompetitionEnd() const { return matchesNumber > 0; }
    void OnCompetitionEnd();
    void QuickRace();               // all of it at once, as a win
    void ExitAnimalSportScene();    // however he has come home
    /// Filled slots of a side: races/SportMeetingTrack.cpp
    void InitAthletes(
        const List<Ref<ParticipateAnimalDisplay>>& athletes, ParticlpateAnimalType side, const Ref<SportMeetingTrack>& track);

    float GetCurrentRate() const { return currentRate + 1; }
    float GetCurrentRateDecimal() const { return currentRate; }
    int GetMedalCount() const;
    Ref<AnimData> GetAnimalParticipateInfo(ParticlpateAnimalType side, const string& id);

    // The race's subject and everybody's scores in it: AnimalSportsMeetingModule.Scores.cpp
    CalculateScores BuildCalculateScores(const string& itemId);
    void InitNextSport(const string& itemId);
    CalculateScores CalculateScoresByCurrentSport() const { return scoresCalculateManager.Get(currentSportsItem); }
    int GetCurrentSportScoreByAnimalId(const string& id, ParticlpateAnimalType side) const;
    int GetSelfSumScore() const;
    int GetOpponentSumScore() const;
    int GetSelfMaxScore() const;
    int GetOpponentMaxScore() const;
    float GetMaxBarValue() const;
    Dictionary<string, int> GetScoreRank(ParticlpateAnimalType side) const;
    int GetScoreRankByUnitId(const string& id, ParticlpateAnimalType side) const { return GetScoreRank(side).Get(id); }
    int GetScoreRankByIndex(int index, ParticlpateAnimalType side) const;
    float GetAthleteRunningNeedTime(int index, ParticlpateAnimalType side) const;    // seconds
    void SetFinalResultOnSkip();
    /// How far both teams have come: 1 is the line. Who skips sees how far they would have come.
    std::pair<float, float> GetWays() const;
    List<Ref<AnimalSportsMVPValue>> GetMVP() const;
    void GetCompetitionScene(int& selfSum, int& opponentSum) const;
    CompetitionRunningTrackType GetTrackType() const;
    CompetitionRunningType GetCurrentRunningType() const;
    void SetClimate() const;
    static string GetAttributesText(AnimalAttributeType type);       // "速度"
    static string GetAttributesName(AnimalAttributeType tagType);    // "速度型"
    static Ref<Sprite> GetAttributesIcon(AnimalAttributeType type);
    static Color GetAttributesColor(AnimalAttributeType type);
    static string GetSportsItemCalculateText(const List<AnimalAttributeType>& attributes);

    // Points, leagues, seasons: AnimalSportsMeetingModule.Ranks.cpp
    ::RankType RankType() const { return AnimalSportsMeetingDiskData()->rankType; }
    int IntegralValue() const;    // the player's points
    static int GetRankMinScore(::RankType rank);
    static int GetRankNeedScore(::RankType rank);    // points that lead on from there; 0: nothing does
    static int GetNextRankIntegralValue(::RankType rank) { return GetRankNeedScore(rank); }
    int GetNextRankNeedScore() const { return GetRankNeedScore(RankType()); }
    int GetToNextRankNeedScore() const { return GetNextRankNeedScore() - IntegralValue(); }
    int AllIntegralValue() const;    // what the ranking shows
    int GetCompleteMatchCount() const { return AnimalSportsMeetingDiskData()->completeMatchCount; }
    int CurrentSportSeasonIndex() const { return AnimalSportsMeetingDiskData()->currentSportSeasonIndex; }
    int NextSportSeasonIndex() const;
    void UpdateIntegralRankType();
    void UpdateIntegral(int points);
    void UpdateRankScore(int change);    // for trying things out
    void ResetRankType();
    bool IsCanGetRankReward(::RankType rank) const;
    bool GetRankRewardReceivedMark(::RankType rank) const {
        return AnimalSportsMeetingDiskData()->GetRankRewardReceivedMark(rank);
    }
    void ReceiveRankReward(::RankType rank);
    void CheckIsRefreshAddSchedule();
    void UpdateSeasonInfo();
    Task<> UploadRankInfo();

    // Teams that wait at the services: AnimalSportsMeetingModule.Teams.cpp
    Ref<ParticipateInfo> GetSelfParticipateInfo();
    /// Throws when there is nobody to race against.
    Task<Ref<ParticipateInfo>> GetOpponentParticipateInfo(bool resetOpponent);
    Task<Ref<ParticipateInfo>> GetSuitableOpponent(::RankType rankType, int integral);
    string FindNonRepititiveOpponentId(List<string> ids) const;    // none: only the last one is left
    Task<> SaveTeamInfo();
    void RecordRefreshTime();
    bool CheckCanRefreshOpponent() const { return GetRefreshOpponentRemainSeconds() <= 0; }
    double GetRefreshOpponentRemainSeconds() const;
    void SetOpponentIdCache(const string& id) { opponentIdCache = id; }
    string GetOpponentIdCache() const { return opponentIdCache; }
    void ResetOpponet();

    Ref<::EventCenter> EventCenter = New<::EventCenter>();
    Dictionary<string, CalculateScores> scoresCalculateManager;    // by race
    ::MatchResults MatchResults{};                                 // of the last race that counted, and what it has changed
    ::RankUpdateResults RankUpdateResults = ::RankUpdateResults::Constant;
    int IntegralOffset = 0, MedalValueOffset = 0;
    string CurrentSportsItemCalculateText;    // "速度×技巧"
    Ref<ParticipateInfo> SelfParticipateInfo, opponentParticipateInfo;
    Dictionary<string, Ref<AnimData>> OpponentAnimal;
    bool isFirstRandomSportsItem = true;
    List<string> holdedSports;    // races of this visit
    bool isOnPlaying = false, isInitiated = false;
    int matchesNumber = 0;    // rounds that have ended
    ::MatchResults finalMatchResult{};
    int opponentScore = 0, selfScore = 0;    // rounds won
    float currentRate = 0;                   // of the bar
    string currentSportsItem;
    int singleMaxScore = 0;
    string opponentIdCache;    // the row of the last opponent
    Ref<Entity> animalSportScene;
    bool hasOneTeamFinished = false;
    bool isOpponentOutOfScreen = false;
    Ref<SceneUnit> CurrentRunningPlayer, CurrentRunningOpponent;

private:
    void TakeSeasonRewards();
    bool IsMatchOpen() const { return AnimalSportsMeetingDiskData()->openMatch != ::MatchResults::None; }
    void OpenMatch();
    Ref<Entity> GetScene(const string& sportItemId);
    void ShowScene();
    void TriggerSportTask();
    void PlayAnimOnEnd();
    void UpdateFinalResult(bool shouldReduceStamina);
    void SetScoreboardResult(::MatchResults result, int integral, int medals, bool shouldReduceStamina);
    void UpdateMedal(int change);
    void AddFavorability();
    void OnTownPlays();
    void SettleLeftMatch();
    void ForgetVisit();
    void SetRandomSportsItem(const string& itemId);
    std::pair<float, float> GetStrengths() const;    // by which a skipped race is decided
    ::MatchResults ResultOnSkip() const;
    List<int> GetScores(ParticlpateAnimalType side) const;
    void AddIntegral();
    void ReduceIntegral();
    int FallBelow(int points);
    bool RiseRank(int points);
    Task<> UploadTeam(Task<> before);
    Task<> savingTeam;
};
