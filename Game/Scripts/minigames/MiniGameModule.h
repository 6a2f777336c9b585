#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct DailyLevelData;
struct ExpeditionDailyLevelVO;
struct ExpeditionLevelVO;
struct ExpeditionLevelWindowData;
struct ItemCount;
struct MatchThreeGameEndParamData;
struct MatchThreeRound;
struct MiningGridSaveData;
struct Sprite;

/// Where the walker stands or goes: a walk's place on the map, or one of the day's.
struct RolePlace {
    bool isLevel = true;
    int levelIndex = 0;
    bool operator==(const RolePlace&) const = default;
};

struct MiniGameEventName {
    static constexpr Event<> UnlockMatchThreeLevel = "UnlockMatchThreeLevel", PassedDailyLevel = "PassedDailyLevel",
                             MatchThreeLevelStarChange = "MatchThreeLevelStarChange",
                             AddClaimedStarReward = "AddClaimedStarReward", AnimalGroupChange = "AnimalGroupChange",
                             ExpeditionDailyLevelBubbleTip = "ExpeditionDailyLevelBubbleTip";
    static constexpr Event<RolePlace> RoleMoveToLevel = "RoleMoveToLevel";
    static constexpr Event<> AddMiningGridData = "AddMiningGridData", RemoveMiningGridData = "RemoveMiningGridData";
    static constexpr Event<string> PuzzleCompleted = "PuzzleCompleted",
                                   AddPuzzleRewardRemoveCompleted = "AddPuzzleRewardRemoveCompleted";    // which fossil
    static constexpr Event<> ManualRewardChange = "ManualRewardChange";
};

/// Walks with their boards, the mine and the museum: what they change in the save, and who hears of it.
struct MiniGameModule : BaseModule {
    void Init() { CheckFirstLevel(); }    // at each sign-in
    void OnPlayerLeft() override;

    // The map: walks/ExpeditionScene.cpp
    void EnterExpeditionScene(const Ref<ExpeditionLevelWindowData>& where = nullptr);    // none: the farthest open place
    void ExitExpeditionScene();
    void ContinueNextLevel();    // the walker goes on to the next place

    // A walk, from the start to what came of it: MiniGameModule.Walks.cpp
    bool StartMatchThreeGame(bool isRestart = false);    // asks, pays, saves, opens the board; false: the player knows why
    bool CheckIsCanStartMatchThreeGame() const;          // false: the player knows why
    Ref<MatchThreeGameEndParamData> FinishMatchThreeGame(
        const MatchThreeRound& round);    // once for each: what it brings is in the save then
    void CheckFirstLevel();
    int UnlockLevelCount() const;
    string GetMaxUnlockLevelId() const;
    bool IsUnlockedMatchThreeLevel(const string& levelId) const;
    int PassedLevelCount() const;    // with all stars
    bool IsPassedMatchThreeLevel(const string& levelId) const;
    int GetLevelStar(const string& levelId) const;
    List<bool> GetMatchThreeLevelStarState(const string& levelId) const;    // which stars he has, from his best walk
    int GetHighestScore(const string& levelId) const;
    Ref<ExpeditionLevelVO> LevelVO() const;    // the chosen one
    int GetLevelDemanValue() const;            // what it asks of a team
    int GetDemandScore() const;                // points that win it, also one of the day's
    int GetCurrentStarCount() const;
    int GetNewUnclaimedStarRewardCount() const;
    int GetClaimedStarRewardCount() const;
    bool IsClaimedStarReward(const string& rewardId) const;
    void AddClaimedStarReward(const string& rewardId);
    bool IsRewardedFirstFullStar(const string& levelId) const;

    const List<string>& GetMatchThreeAnimalList() const;      // the team
    void CheckGroupAnimal(const List<string>& npcUnitIds);    // a new one
    void RemoveMatchThreeAnimal(const string& npcUnitId);
    bool IsMatchThreeAnimal(const string& npcUnitId) const;
    int GetExpeditionValue() const;                        // of the team
    List<int> GetAnimalValues() const;                     // of each friend's pieces
    Ref<Sprite> LoadUIIcon(const string& unitId) const;    // his face on them

    // Walks of the day: MiniGameModule.Days.cpp
    void CheckDailyLevelReset();
    void ResetDailyLevel();
    const List<Ref<DailyLevelData>>& GetDailyLevelDatas() const;
    int GetUnlockDailyLevelCount() const;
    List<int> GeTDailyRandomActiveList() const;    // places with one today
    bool IsRandomActiveLevel(int levelIndex) const;
    string GetDailyLevelIndexId() const;                        // place of the chosen one; none: it is no walk of the day
    int GetCurrentDailyLevelIndex() const;                      // the same; -1
    bool IsPassedDailyLevel(const string& dailyIndex) const;    // no pass is left
    int GetHighestDailyScore() const;
    Ref<ExpeditionDailyLevelVO> DailyLevelVO() const;
    int GetDemandValue() const;
    int GetDailyLevelScore() const;
    const List<Ref<ItemCount>>& GetDailyLevelRewardItems() const;

    // For trying things out: as if every walk were won
    bool IsTestMode() const;
    void UnlockAllMatchThreeLevel();
    void ClearMatchThreeLevelData();

    // The mine and the museum: MiniGameModule.Museum.cpp
    List<Ref<MiningGridSaveData>>& GetMiningGridData();
    void AddMiningGridData(const List<Ref<MiningGridSaveData>>& datas);
    void RemoveRowMiningGridData();
    void AddLineCount();
    int GetlineCount() const;
    List<Ref<ItemCount>> IdentifyFossils(string stoneId, int count);    // takes stones, gives pieces
    bool PutItemInPuzzle(
        string puzzleId, string slotName);    // takes the piece; the last one gives the fossil and clears the board
    bool IsPuzzling(const string& puzzleId) const;
    bool IsPutedItemInPuzzle(const string& puzzleId, const string& slotName) const;
    List<string> GetUnlockPuzzleManual() const;    // fossils that were ever complete
    DateTime GetPuzzleClaimTime(const string& puzzleId) const;
    bool IsClaimedPuzzle(const string& puzzleId) const;
    void AddClaimedPuzzles(const string& puzzleId);
    int GetLivability() const;

    // The lamp walk, a new board each evening: MiniGameModule.Lamps.cpp
    int LampWalkCount();             // boards that have come; tonight's does with this call
    bool HasDarkLampWalk() const;    // one waits
    bool IsLampWalkLit(const string& walkId) const;
    List<Ref<ItemCount>> LightLampWalk(const string& walkId);    // saves it, and gives its reward once

    string LevelIdCache;          // the chosen walk; for one of the day, whose board it has
    string DailyRewardIdCache;    // of the day's, while it is the chosen one
    int DailyLevelStage = 0;
    bool IsMining = false;
    string OriginalItemIdCache;                                   // the stone chosen in the museum
    Ref<EventCenter> MiniGameEventCenter = New<EventCenter>();    // MiniGameEventName

private:
    void ForgetExpeditionScene();
    void OpenMatchThreeGame(bool isRestart);
    void OpenMatchThreeGameWindow();
    void CheckLevelStar(const List<bool>& starStates);
    void UnlockNextMatchThreeLevel();
    List<Ref<ItemCount>> GetRewards(bool isFullStar) const;
    void AddPassedDailyLevel();
    void RefillMatchThreeTools();
    bool HasNewLampWalk() const;
    Ref<Entity> expeditionScene;           // the map, from the moment when the curtain begins to fall
    Ref<MatchThreeRound> startingRound;    // paid for; a curtain falls before its board
};
