#pragma once
#include "config/animals/RankType.h"
#include "save/BaseDiskData.h"

ENUM(MatchResults, None, Win, Draw, Fail);

/// The player's team, and how far it has come.
struct AnimalSportsMeetingDiskData : BaseDiskData {
    // The team
    void AddParticipateAnimal(const string& id) {
        participateAnimalNpcUnit.Add(id);
        SetDirty();
    }
    void RemoveParticipateAnimal(const string& id) {
        participateAnimalNpcUnit.Remove(id);
        SetDirty();
    }
    bool IsParticipateAnimal(const string& id) const { return participateAnimalNpcUnit.Contains(id); }
    List<string>& GetOrderAllParticipateAnimal() { return participateAnimalNpcUnit; }
    void SetParticipateAnimal(List<string> ids) {
        participateAnimalNpcUnit = std::move(ids);
        SetDirty();
    }

    // Points, leagues and seasons
    void UpdateIntegral(int value) {
        integral = value;
        SetDirty();
    }
    void UpdateRankType(RankType value) {
        rankType = value;
        SetDirty();
    }
    void ResetSeasonRankInfo();
    void AddRankRewardReceivedMark(RankType rank) {
        rankRewardReceivedMark.AddOnce(rank);
        SetDirty();
    }
    bool GetRankRewardReceivedMark(RankType rank) const { return rankRewardReceivedMark.Contains(rank); }
    void UpdateCurrentSportSeasonIndex(int offset);
    void AddCompleteMatchCount() {
        ++completeMatchCount;
        SetDirty();
    }

    void SetOpenMatch(MatchResults result) {
        openMatch = result;
        SetDirty();
    }
    void OweFavorability(float value) {
        owedFavorability += value;
        SetDirty();
    }
    float TakeOwedFavorability() {
        if (owedFavorability) SetDirty();
        return std::exchange(owedFavorability, 0.0f);
    }

    void RecordRefreshTime(const DateTime& time) { lastRefreshOpponentTime = time; }    // goes with the next change
    DateTime GetLastRefreshOpponentTime() const { return lastRefreshOpponentTime; }

    List<string> participateAnimalNpcUnit;
    List<RankType> rankRewardReceivedMark;    // this season
    RankType rankType = RankType::Bronze;
    int integral = 0;
    int currentSportSeasonIndex = 0;
    int completeMatchCount = 0;    // this season
    DateTime lastRefreshOpponentTime;
    MatchResults openMatch =
        MatchResults::None;        // how the race that is under way counts if the player leaves it; None: there is none
    float owedFavorability = 0;    // that each friend of the team gets back in town
};
