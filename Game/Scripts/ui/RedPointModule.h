#pragma once
#include "core/Fresh.h"
#include "events/EventCenter.h"

/// Where red marks stand. What ends in "/" is followed by an id.
NAMES(RedPath, UIGroup, (UIGroup_Email, "UIGroup/Email/"), TodoList, (TaskEventCheck, "TaskEventCheck/"), Trade,
    (Building, "Building/"), (Building_SceneObject, "Building/SceneObject/"), (Building_GroundObject, "Building/GroundObject/"),
    (Building_MatFormation, "Building/MatFormation/"), (TodoList_GameStage_Main, "TodoList/GameStage/Main"),
    (TodoList_GameStage_CleanObstacle, "TodoList/GameStage/CleanObstacle"), (TodoList_Daily, "TodoList/Daily/"),
    (TodoList_DailyEvent, "TodoList/Daily/DailyEvent/"), (TodoList_AwardReward, "TodoList/Daily/AwardReward/"),
    (TodoList_Season, "TodoList/Season/"), (TodoList_Season_Sports, "TodoList/Season/Sports/"),
    (TodoList_Season_Sports_Task, "TodoList/Season/Sports/Task/"),
    (TodoList_Season_Sports_RankReward, "TodoList/Season/Sports/RankReward/"),
    (TodoList_Season_Fishing, "TodoList/Season/Fishing"), Activity, (Activity_DailyLogin, "Activity/DailyLogin"),
    (Activity_DailyLogin_Task, "Activity/DailyLogin/Task/"), (Activity_DailyLogin_Reward, "Activity/DailyLogin/Reward/"),
    (Activity_SevenDayLogin, "Activity/SevenDayLogin"), HasOrderEvent, ChatInfo, BattlePass,
    (BattlePass_Reward, "BattlePass/Reward"), (BattlePass_Reward_Item, "BattlePass/Reward/Item/"),
    (BattlePass_Task, "BattlePass/Task"), (BattlePass_Task_Item, "BattlePass/Task/Item/"),
    (BattlePass_Task_Item_Weekly, "BattlePass/Task/Item/Weekly/"), (BattlePass_Task_Item_Season, "BattlePass/Task/Item/Season/"),
    (Fishing_Reward, "TodoList/Season/Fishing/Reward/"), (Fishing_Reward_Task, "TodoList/Season/Fishing/Reward/Task/"),
    (Fishing_Reward_Week, "TodoList/Season/Fishing/Reward/Week/"),
    (Fishing_Reward_SeasonScore, "TodoList/Season/Fishing/Reward/SeasonScore/"),
    (Fishing_Catalog, "TodoList/Season/Fishing/Catalog/"), (AnimalInfo, "UIGroup/AnimalInfo"),
    (Achievement, "UIGroup/Achievement/"), (InstituteBuff, "InstituteBuff/"), (AnimalStarLevelUp, "UIGroup/AnimalEncyclopedia"),
    (Museum_Mu, "Museum/Mu/"), (Museum_Mu_Reward, "Museum/Mu/Reward/"), (Museum_Rp, "Museum/Rp/"),
    (Museum_Rp_Identify, "Museum/Rp/Identify/"), (Museum_Rp_Assembly, "Museum/Rp/Assembly/"), (Announcement, "Announcement/"),
    (Guild_ItemHelpMember, "Guild/ItemHelpMember"), (Guild_TaskRefresh, "Guild/TaskRefresh"), (Guild_TaskDone, "Guild/TaskDone/"),
    (Guild_NewMemberVerif, "Guild/NewMemberVerif/"), (Guild_NewFriendInterview, "Guild/NewFriendInterview/"),
    (Friend_FriendApplication, "Friend/FriendApplication/"));

struct RedPointEventName {
    static constexpr Event<> UpdateRedPointOnUIEnabled = "UpdateRedPointOnUIEnabled";    // a view would like to know anew
};

/// One step of a path.
struct RedPointNode : Object {
    bool IsShown() const { return IsActive || ActiveChildrenCount > 0; }
    string Name, FullPath;
    bool IsActive = false;
    int ActiveChildrenCount = 0;    // marks anywhere below
    int CountValue = 0;
    Weak<RedPointNode> Parent;
    Dictionary<string, Ref<RedPointNode>> Children;
};

/// What waits for the player to look at it, as a tree: "TodoList" has a mark as long as one stands anywhere below it.
/// It is never saved: the checkers of RedPointGameEventListen and some modules find it out anew.
struct RedPointModule : Object {
    static Ref<RedPointModule> Instance() { return InstanceOf<RedPointModule>(); }
    void SetRedPointActive(const string& path, bool isActive);
    void SetRedPointsBelow(const string& path, const List<string>& ids);    // of these, and of no others
    void SetRedPointCount(const string& path, int count);                   // and a mark, if there is any
    int GetRedPointCount(const string& path) const;                         // of all below; a mark without a number is one
    void ClearRedPointActive(const string& path);                           // there and below
    void ClearAll();
    bool GetRedPointActive(const string& path, const List<string>& linkPaths = {}) const;    // there, or at one of the others
    bool HasRedPoint(const string& path) const { return GetRedPointActive(path); }
    static string CheckPath(const string& path) { return path.ends_with('/') ? path.substr(0, path.size() - 1) : path; }
    Ref<RedPointNode> GetOrCreateNode(const string& path);
    const Dictionary<string, Ref<RedPointNode>>& GetPathToNode() const { return pathToNode; }
    Dictionary<string, Ref<RedPointNode>> GetRedPointDatas() const;    // the first steps that show
    List<string> GetAllActivePaths() const;
    void UpdateRedPointOnUIEnabled() { RedPointEventCenter->PostEvent(RedPointEventName::UpdateRedPointOnUIEnabled); }

    Action<string> OnRedPointStateChanged;
    Ref<EventCenter> RedPointEventCenter = New<EventCenter>();
private:
    static void Switch(const Ref<RedPointNode>& node, bool isActive);
    static void Clear(const Ref<RedPointNode>& node);
    Ref<RedPointNode> root = New<RedPointNode>();
    Dictionary<string, Ref<RedPointNode>> pathToNode;    // without "/" at their ends
};
