#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct ItemCount;
struct Sprite;

NAMES(BuiltInGameId, Sport, Expedition, Fishing, Watering, EveningParty);
NAMES(BuiltInGameResourceId, FishingScene, FishingPoolScene, SportsMeetingScene, AnimalSportsMeeting_RelayRace, ExpeditionScene,
    AdventureScene);

/// Each says of which game.
struct BuiltInGameEventName {
    static constexpr Event<string> VITChanged = "VITChanged", ScoreChanged = "ScoreChanged",
                                   DailyExchangeVITCount = "DailyExchangeVITCount";
    static constexpr Event<string> CollectSeasonReward = "CollectSeasonReward";    // which reward
};

/// What all small games share: strength that comes back with time, its exchange for shells, points, levels and medals.
/// A game asks CheckIsCanStartGame, and pays with ReduceVITPerRound.
struct BuiltInGameModule : BaseModule {
    Ref<Entity> GetGameResouces(const string& builtInGamesId) const;    // the pattern of its scene

    // Points and levels
    void AddScore(const string& gameId, int score);
    void RemoveScore(const string& gameId, int score);
    void ResetPoints(const string& gameId);
    int GetCurrentScore(const string& gameId) const;
    bool CheckIsScoreEnough(const string& gameId, int point) const;
    int GetWeeklyScore(const string& gameId) const;
    void ResetWeeklyScore();
    int GetLevelUpNeedExp(const string& gameId) const;
    int GetCurrentLevel(const string& gameId) const;

    // Medals: only races and fishing have them
    string GetGameMedal(const string& gameId) const;
    void AddMedal(const string& gameId, int count);
    void RemoveMedal(const string& gameId, int count);
    int GetCurrentMedal(const string& gameId) const;
    void ResetMedal(const string& gameId);

    // Strength
    int GetCurrentVitality(const string& gameId) const;
    int GetMaxVIT(const string& gameId) const;
    static int GetReduceVitality(const string& gameId);    // what one play costs
    int GetVITRecoverTime(const string& gameId) const;     // seconds for one
    int GetReleaseVitality(const string& gameId) const {
        return GetMaxVIT(gameId) - GetCurrentVitality(gameId);
    }    // that it could still take
    bool CheckIsCanStartGame(const string& gameId) const { return GetCurrentVitality(gameId) >= GetReduceVitality(gameId); }
    bool ReduceVITPerRound(const string& gameId);    // false: there is not enough, nothing was taken
    bool ReduceVITByConst(const string& gameId, int vitality, bool isDebug = false);
    void RecoverVITByConst(const string& gameId, int vitality);
    void CheckVitalityTimeCountdown();
    void RecoverVITByAuto(const string& gameId);
    int GetNextRecoverRemainTime(const string& gameId) const;
    int GetNextRecoverAllRemainTime(const string& gameId) const;

    // What brings it back at once
    bool HasVITRecoveryItem(const string& gameId) const;
    Ref<ItemCount> GetVITRecoveryItem(const string& gameId) const;
    int GetVITItemRecoveryCount(const string& gameId) const;
    string GetVITItemRecoveryItemName(const string& gameId) const;
    Ref<Sprite> GetVITRecoveryItemIcon(const string& gameId) const;
    Ref<Sprite> GetVITIcon(const string& gameId) const;
    bool UseRecoveryItem(string gameId, const string& itemId, int count);
    int GetVITMaxUseCount(const string& gameId) const;    // more would be wasted

    // The exchange: each day a few times, and dearer each time
    int GetDailyVITExchangeLimit(const string& gameId) const;
    int GetDailyVITAddValue(const string& gameId) const;
    int GetDailyVITInitialDiamond(const string& gameId) const;
    int GetDailyVITIncreaseCount(const string& gameId) const;
    int GetDailyVITIncreaseDiamond(const string& gameId) const;
    int GetDailyExchangeVITCount(const string& gameId) const;
    int GetDailyVITRemainCount(const string& gameId) {
        return GetDailyVITExchangeLimit(gameId) - GetDailyExchangeVITCount(gameId);
    }
    bool IsReachedToDailyExchangeLimit(const string& gameId) { return GetDailyVITRemainCount(gameId) <= 0; }
    int GetVITForShells(const string& gameId) const;    // what it brings now: nothing goes beyond the most
    int GetDailyVITNeedShell(const string& gameId);     // for that much
    bool IsShellEnoughToExchange(const string& gameId);
    bool ExchangeVITByDiamond(string gameId);    // who calls it counts it, with SetDailyExchangeVITCount
    void SetDailyExchangeVITCount(const string& gameId, int count);
    void ResetExchangeCount();

    Ref<EventCenter> BuiltInGameEvent = New<EventCenter>();
private:
    void SetVitality(const string& gameId, int vitality);
};
