/*
 * Two dictionaries go through the same private Add and Remove, and BuiltInGameModule changes both
 * with each score. They part only at the resets: one game's total is set to 0, while the weekly
 * scores are cleared together.
 */
#pragma once
#include "save/BaseDiskData.h"

/// The points of each of the small games: in all, and this week.
struct BuiltInGamePointsDiskData : BaseDiskData {
    void AddScore(const string& gameId, int score) { Add(scoreSaveData, gameId, score); }
    void RemoveScore(const string& gameId, int score) { Remove(scoreSaveData, gameId, score); }
    int GetBuiltInGameScore(const string& gameId) const { return std::max(scoreSaveData.Get(gameId, 0), 0); }
    // Looks for the entry itself: a game that has never scored fails even for 0 points, though
    // GetBuiltInGameScore gives 0 for it.
    bool IsScoreEnough(const string& gameId, int point) const {
        auto* score = scoreSaveData.Find(gameId);
        return score && *score >= point;
    }
    void ResetBuiltInGamePoints(const string& gameId);
    void AddWeeklyScore(const string& gameId, int score) { Add(weeklyScoreSaveData, gameId, score); }
    void RemoveWeeklyScore(const string& gameId, int score) { Remove(weeklyScoreSaveData, gameId, score); }
    int GetWeeklyScore(const string& gameId) const { return weeklyScoreSaveData.Get(gameId, 0); }
    void ResetWeeklyScore();

    Dictionary<string, int> scoreSaveData, weeklyScoreSaveData;
private:
    void Add(Dictionary<string, int>& scores, const string& gameId, int score);
    void Remove(Dictionary<string, int>& scores, const string& gameId, int score);    // never below 0
};
