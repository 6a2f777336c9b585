/*
 * Holds the lasting progress of the mine, the museum, the walks and the team that goes on them.
 * Lists serve as sets through AddOnce, and dictionaries keep values by fossil or level. Methods
 * that change something mark the record dirty, but MiningGridData fills or trims the wall without
 * doing so. The clearing methods each cover a narrow group of fields, so forgetting a level
 * entirely takes several of them.
 */
#pragma once
#include "save/BaseDiskData.h"

ENUM(MiningGridType, Empty, OneHpGrid, TwoHpGrid, UnDestoryableGrid, FakeEmptyGrid);

// One cell of the wall. Type and hp are set separately and have to agree: a new wall pairs Empty
// with 0 and OneHpGrid with 1.
struct MiningGridSaveData : Object {
    MiningGridType type = MiningGridType::Empty;
    int hp = 0;
    string itemId;    // what lies behind; none: nothing
    int itemCount = 0;
};
struct DailyLevelData : Object {
    string levelMapId, dailyLevelRewardId;    // whose board, and its own row
    int dailyPassTimes = 0;                   // left today
};

/// What the walks, the mine and the museum remember of a player.
struct MiniGameDiskData : BaseDiskData {
    int NowSaveDataVer() const override { return 1; }
    // The mine
    List<Ref<MiningGridSaveData>>& MiningGridData();    // seven a row, the top one first
    // Even a read may change the wall, since an empty one is filled first. The list is the
    // record's own, so changes made through it need a SetDirty.
    List<Ref<MiningGridSaveData>>& GetMiningGridData() { return MiningGridData(); }
    void AddMiningGridData(const List<Ref<MiningGridSaveData>>& datas) {
        // New cells go in at the bottom. From 196 cells, seven more make 203, and the next access
        // drops the last three.
        MiningGridData().AddRange(datas);
        SetDirty();
    }
    void RemoveMiningGridData();    // the top row
    void SetMiningGridData(int index, const Ref<MiningGridSaveData>& data) {
        // The index runs through the whole wall: row 2, column 3, both from 0, is 17. It must lie
        // within the wall.
        MiningGridData()[index] = data;
        SetDirty();
    }
    void ClearMiningGridData() {
        // Clears the field itself, as the accessor would fill it again. The next access builds the
        // new wall.
        miningGridData.Clear();
        LineCount = 6;
        SetDirty();
    }
    void AddLineCount() {
        // Independent of the cells: adding or removing a row doesn't move it.
        ++LineCount;
        SetDirty();
    }
    int GetlineCount() const { return LineCount; }

    // The museum
    void PutItemInPuzzle(const string& puzzleId, const string& slotName) {
        // The first slot creates the fossil's list. AddOnce matters, because IsPuzzleCompleted
        // compares the number of slots and a repeated one would count twice.
        puzzleData[puzzleId].AddOnce(slotName);
        SetDirty();
    }
    bool IsPutedItemInPuzzle(const string& puzzleId, const string& slotName) const {
        return puzzleData.Get(puzzleId).Contains(slotName);
    }
    // Stays true once all places are filled, until the data is deleted.
    bool IsPuzzling(const string& puzzleId) const { return !puzzleData.Get(puzzleId).IsEmpty(); }
    bool IsPuzzleCompleted(const string& puzzleId) const;
    void UnlockPuzzle(const string& puzzleId) {
        unlockPazzles.AddOnce(puzzleId);
        SetDirty();
    }
    bool IsPuzzleUnlocked(const string& puzzleId) const { return unlockPazzles.Contains(puzzleId); }
    void AddPuzzleManual(const string& puzzleId);
    const List<string>& GetUnlockPuzzleManual() const { return obtainedPuzzles; }
    // Without a stored time this gives the present moment, which differs from call to call and
    // isn't saved.
    DateTime GetPuzzleClaimTime(const string& puzzleId) const { return puzzleClaimTime.Get(puzzleId, DateTime::Now()); }
    void AddClaimedPuzzles(const string& puzzleId) {
        obtainedClaimedPuzzles.AddOnce(puzzleId);
        SetDirty();
    }
    bool IsClaimedPuzzle(const string& puzzleId) const { return obtainedClaimedPuzzles.Contains(puzzleId); }
    // Forgets the filled places and the unlocking, but not that the fossil was obtained, when, or
    // that it was claimed. Put together again, it is therefore not new to AddPuzzleManual.
    // ClearPuzzleData forgets all five.
    void DeletePuzzleData(const string& puzzleId) {
        puzzleData.Remove(puzzleId);
        unlockPazzles.Remove(puzzleId);
        SetDirty();
    }
    void ClearPuzzleData();

    // Walks and their stars
    void UnlockMatchThreeLevel(const string& levelId) {
        unlockedMatchThreeLevel.AddOnce(levelId);
        SetDirty();
    }
    bool IsUnlockedMatchThreeLevel(const string& levelId) const { return unlockedMatchThreeLevel.Contains(levelId); }
    void ClearMatchThreeLevelData() {
        // Leaves passed levels, stars and scores as they are.
        unlockedMatchThreeLevel.Clear();
        SetDirty();
    }
    void AddPassedMatchThreeLevel(const string& levelId) {
        passedMatchThreeLevel.AddOnce(levelId);
        SetDirty();
    }
    bool IsPassedMatchThreeLevel(const string& levelId) const { return passedMatchThreeLevel.Contains(levelId); }
    void ClearPassedMatchThreeLevel() {
        passedMatchThreeLevel.Clear();
        SetDirty();
    }
    bool SetMatchThreeLevelStarState(const string& levelId, const List<bool>& starState);    // true: more stars than ever
    bool UpdateMatchThreeLevelStarCount(const string& levelId);
    // This is the last result and may show less than GetLevelStar: after three stars, a later try
    // with only the first won shows one here, while the best stays 3.
    List<bool> GetMatchThreeLevelStarState(const string& levelId) const {
        return MatchThreeLevelStarState.Get(levelId, {false, false, false});
    }
    int GetLevelStar(const string& levelId) const { return MatchThreeLevelStarCount.Get(levelId); }
    void ClearLevelStar() {
        // Both go together, for a state left behind would bring the stars back at the next
        // UpdateMatchThreeLevelStarCount.
        MatchThreeLevelStarCount.Clear();
        MatchThreeLevelStarState.Clear();
        SetDirty();
    }
    bool CheckHighestScore(const string& levelId, int score);    // true: a new best
    bool CheckHighestDailyScore(const string& dailyIndex, int score);
    int GetHighestScore(const string& levelId) const { return MatchThreeLevelHighestScore.Get(levelId); }
    int GetHighestDailyScore(const string& dailyIndex) const { return MatchThreeDailyLevelHighestScore.Get(dailyIndex); }
    void ClearLevelHighestScore() {
        MatchThreeLevelHighestScore.Clear();
        SetDirty();
    }
    void ClearLevelHighestDailyScore() {
        MatchThreeDailyLevelHighestScore.Clear();
        SetDirty();
    }
    // Kept apart from the stars, so clearing those doesn't make the reward due again.
    bool IsRewardedFirstFullStar(const string& levelId) const { return firstFullStarRewarded.Contains(levelId); }
    void AddFirstFullStarRewarded(const string& levelId) {
        firstFullStarRewarded.AddOnce(levelId);
        SetDirty();
    }
    void ClearFirstFullStarRewarded() {
        firstFullStarRewarded.Clear();
        SetDirty();
    }
    void AddClaimedStarReward(const string& rewardId) {
        claimedStarRewardId.AddOnce(rewardId);
        SetDirty();
    }
    bool IsClaimedStarReward(const string& rewardId) const { return claimedStarRewardId.Contains(rewardId); }
    void ClearClaimedStarReward() {
        claimedStarRewardId.Clear();
        SetDirty();
    }

    // The team
    const List<string>& GetMatchThreeAnimalList() const { return matchThreeAnimalList; }
    void AddMatchThreeAnimal(const string& animalId) {
        // No limit on the size of the team is kept here.
        matchThreeAnimalList.AddOnce(animalId);
        SetDirty();
    }
    bool IsMatchThreeAnimal(const string& animalId) const { return matchThreeAnimalList.Contains(animalId); }
    void RemoveMatchThreeAnimal(const string& animalId) {
        matchThreeAnimalList.Remove(animalId);
        SetDirty();
    }
    void ClearMatchThreeAnimal() {
        matchThreeAnimalList.Clear();
        SetDirty();
    }

    // Walks of the day
    void AddDailyLevelData(const Ref<DailyLevelData>& data) {
        // The place in this list is the index that AddDailyPassTimesCheckUseout takes, so the
        // order has to stay.
        dailyLevelDatas.Add(data);
        SetDirty();
    }
    const List<Ref<DailyLevelData>>& GetDailyLevelDatas() const { return dailyLevelDatas; }
    // Counts down in spite of its name: from 2 to 1 gives false, from 1 to 0 true. The index must
    // exist.
    bool AddDailyPassTimesCheckUseout(int index) {
        SetDirty();
        return --dailyLevelDatas[index]->dailyPassTimes < 1;
    }    // true: that was the last one
    void AddPassedDailyLevel(const string& dailyIndex) {
        isPassedDailyLevel.AddOnce(dailyIndex);
        SetDirty();
    }
    bool IsPassedDailyLevel(const string& dailyIndex) const { return isPassedDailyLevel.Contains(dailyIndex); }
    void ClearDailyLevelData() {
        // Walks and passed marks go together, since the marks are by place and would otherwise
        // fall on the next walks. The best daily scores stay and have a clearing method of their
        // own.
        dailyLevelDatas.Clear();
        isPassedDailyLevel.Clear();
        RandomActiveDailyLevel.Clear();
        SetDirty();
    }

    int LineCount = 6;
    List<Ref<MiningGridSaveData>> miningGridData;
    Dictionary<string, List<string>> puzzleData;    // filled places by fossil
    List<string> unlockPazzles, obtainedPuzzles;    // complete now; ever
    Dictionary<string, DateTime> puzzleClaimTime;
    List<string> obtainedClaimedPuzzles;
    List<string> unlockedMatchThreeLevel, passedMatchThreeLevel;    // passed: with all stars
    Dictionary<string, int> MatchThreeLevelStarCount;               // the best
    Dictionary<string, List<bool>> MatchThreeLevelStarState;        // the last
    Dictionary<string, int> MatchThreeLevelHighestScore, MatchThreeDailyLevelHighestScore;
    List<string> matchThreeAnimalList;
    List<string> firstFullStarRewarded;
    List<Ref<DailyLevelData>> dailyLevelDatas;
    List<string> isPassedDailyLevel;     // by place, as text
    List<int> RandomActiveDailyLevel;    // stays empty
    List<string> claimedStarRewardId;
    // No method here touches this or the day below, so whoever writes them has to call SetDirty.
    Dictionary<string, bool> litLampWalks;    // boards that have come, by row; true: all lit
    string lampWalkDay;                       // on which the newest came
};
