/*
 * Lists the fields of the save records and holds the longer methods: filling and trimming the mine
 * wall, judging and clearing fossils, keeping the best stars and scores. A best gives way only to
 * a greater value, and the result tells the caller whether it did.
 */
#include "minigames/MiniGameDiskData.h"
#include "config/minigames/MuseumPuzzleCfg.h"

DESCRIBE(MiningGridSaveData, Object, type, hp, itemId, itemCount);
DESCRIBE(DailyLevelData, Object, levelMapId, dailyLevelRewardId, dailyPassTimes);
DESCRIBE(MiniGameDiskData, BaseDiskData, LineCount, miningGridData, puzzleData, unlockPazzles, obtainedPuzzles, puzzleClaimTime,
    obtainedClaimedPuzzles, unlockedMatchThreeLevel, passedMatchThreeLevel, MatchThreeLevelStarCount, MatchThreeLevelStarState,
    MatchThreeLevelHighestScore, MatchThreeDailyLevelHighestScore, matchThreeAnimalList, firstFullStarRewarded, dailyLevelDatas,
    isPassedDailyLevel, RandomActiveDailyLevel, claimedStarRewardId, litLampWalks, lampWalkDay);

static Ref<MiningGridSaveData> WallCell(MiningGridType type, int hp) {
    auto cell = New<MiningGridSaveData>();
    cell->type = type;
    cell->hp = hp;
    return cell;
}
// Fills an empty wall with ten rows of seven, cells 0 to 27 open and 28 to 69 rock, and cuts
// anything past 200 cells from the bottom. Neither step marks the record dirty.
List<Ref<MiningGridSaveData>>& MiniGameDiskData::MiningGridData() {
    if (miningGridData.IsEmpty())    // a new wall: four open rows over six of rock
        for (int i = 0; i < 70; i++)
            miningGridData.Add(i < 28 ? WallCell(MiningGridType::Empty, 0) : WallCell(MiningGridType::OneHpGrid, 1));
    while (miningGridData.Count() > 200) miningGridData.RemoveAt(miningGridData.Count() - 1);
    return miningGridData;
}
void MiniGameDiskData::RemoveMiningGridData() {
    auto& cells = MiningGridData();
    // What was cell 7 becomes cell 0, so indexes kept from before are off by seven.
    for (int i = 0; i < 7 && !cells.IsEmpty(); i++) cells.RemoveAt(0);
    SetDirty();
}

bool MiniGameDiskData::IsPuzzleCompleted(const string& puzzleId) const {
    auto fossil = MuseumPuzzleCfg::Instance()->GetData(puzzleId);
    return fossil && puzzleData.Contains(puzzleId) && puzzleData.Get(puzzleId).Count() == fossil->PuzzleCount;
}
void MiniGameDiskData::AddPuzzleManual(const string& puzzleId) {
    // A fossil obtained again keeps the time of its first.
    if (!obtainedPuzzles.AddOnce(puzzleId)) return;
    puzzleClaimTime[puzzleId] = DateTime::Now();
    SetDirty();
}
void MiniGameDiskData::ClearPuzzleData() {
    puzzleData.Clear();
    unlockPazzles.Clear();
    obtainedPuzzles.Clear();
    puzzleClaimTime.Clear();
    obtainedClaimedPuzzles.Clear();
    SetDirty();
}

bool MiniGameDiskData::SetMatchThreeLevelStarState(const string& levelId, const List<bool>& starState) {
    if (starState.Count() != 3) throw Error("starState must be a list of three booleans");
    MatchThreeLevelStarState[levelId] = starState;
    SetDirty();
    // Reads back the state just stored, so it has to come after.
    return UpdateMatchThreeLevelStarCount(levelId);
}
bool MiniGameDiskData::UpdateMatchThreeLevelStarCount(const string& levelId) {
    int stars = 0;
    for (bool won : GetMatchThreeLevelStarState(levelId)) {
        // Stars count only up to the first one missed: won, missed, won gives 1.
        if (!won) break;
        ++stars;
    }
    int& best = MatchThreeLevelStarCount[levelId];
    if (stars <= best) return false;
    best = stars;
    SetDirty();
    return true;
}
bool MiniGameDiskData::CheckHighestScore(const string& levelId, int score) {
    int& best = MatchThreeLevelHighestScore[levelId];
    // Equalling the best is no new best and changes nothing.
    if (score <= best) return false;
    best = score;
    SetDirty();
    return true;
}
bool MiniGameDiskData::CheckHighestDailyScore(const string& dailyIndex, int score) {
    int& best = MatchThreeDailyLevelHighestScore[dailyIndex];
    if (score <= best) return false;
    best = score;
    SetDirty();
    return true;
}
