/*
 * Drives the console's pages in a running town as a developer would: a page is opened by its key,
 * an entry is chosen by its path, and the game's own values tell whether it worked. The fixture
 * prepares the town and the races, and its helpers choose entries, read the lists and bring the
 * game back to the town between two choices. One test tries the entries broadly, one compares
 * values before and after, and others look at saving, previews and the contents of lists. The last
 * test needs no town and checks only how things are laid out.
 */
#include "Tests/ConsoleHand.h"
#include "Tests/HeardLog.h"
#include "Tests/RaceGround.h"
#include "Tests/Town.h"
#include "animals/SeeAllAnimalAnimation.h"
#include "config/town/SceneObstacleConfig.h"
#include "config/units/SceneUnitCfg.h"
#include "fishing/FishingModule.h"
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "progress/TimeModule.h"
#include "resources/Profile.h"
#include "save/DataFactory.h"
#include "scene/DayNightModule.h"
#include "tasks/DailyActivityModule.h"
#include "town/build/InputControlModule.h"
#include "town/ground/BuildingRows.h"
#include "town/map/BuildingSaveData.h"
#include "ui/AlertWindow.h"
#include "ui/WindowManager.h"
#include "units/UnitModule.h"
#include "util/FileControll.h"

namespace {

constexpr KeyCode Items = KeyCode::Keypad7, Friends = KeyCode::Keypad6, Unlocks = KeyCode::Keypad2, Ground = KeyCode::Keypad0,
                  Sea = KeyCode::KeypadMultiply, Races = KeyCode::KeypadDivide, Walks = KeyCode::KeypadMinus, Days = KeyCode::F8;
constexpr const char *Wheat = "1101", *Fox = "XiaoHu";

struct ConsoleInTown : testing::Test, ConsoleHand, ModuleControl {
    void SetUp() override {
        WriteFileSafely(
            Profile::Path("Assets/Config/DefaultMap.json"), *LoadText("Config/DefaultMap"));    // one of its entries writes it
        AssetFolders::Add(Profile::Path("Assets"));
        AnimalModule->Init();
        AnimalSportsMeetingModule->Init();
        Town::Enter();
        RaceGround::Meet(3, 3);
    }
    // Hides the helper of the same name and lets the game run on afterwards, so that what the
    // entry sets off can take effect before anything is checked.
    static void Choose(KeyCode page, const string& path) {
        ConsoleHand::Choose(page, path);
        Frame::Run(1.2f);
    }
    /// What stands below it, in its order.
    static string Below(KeyCode page, const string& path) {
        // The answer is the last open column, joined by spaces. It is empty when the path cannot
        // be reached, so a comparison with a real list fails then too.
        const bool isThere = MoveTo(page, path);
        const string below =
            isThere ? Join(Shown().selectGroupData.Last().Select([](auto& entry) { return entry->path; }), " ") : string();
        Shown().Close();
        return below;
    }
    static void ComeHome() {
        // The order matters: the list goes first, then the outing, the windows and whatever is
        // being placed. The view is asked for only after some frames, and the town is entered anew
        // only if it is not showing by then.
        Shown().Close();
        if (Outing::IsAway()) Outing::GoHome();
        Visitor::Window->CloseAll(false);
        InputControlModule->CheckCancelUseing();
        Frame::Run(0.5f);
        if (!Visitor::View->IsCurrentView<LevelSceneView>()) Town::Enter();
    }
    /// Each entry of the first two columns, and the first one below it.
    static void Collect(const Ref<DropdownSelectData>& entry, const string& path, int depth, List<string>& found) {
        const auto children = DropdownSelectListWindow::BuildOpenData(entry->childList);
        if (children.IsEmpty()) found.Add(path);
        for (auto& child : children) {
            // The confirming entry keeps its own name instead of a star, because the sorting in
            // EachBranchWorks recognises it by the end of the path.
            Collect(child, path + "/" + (depth > 0 && child->path != DropdownSelectListWindow::Sure ? "*" : child->path),
                depth + 1, found);
            if (depth > 0) break;
        }
    }
};

int Count(const string& itemId) { return ModuleControl::ItemModule->GetItemCount(itemId); }
int FriendCount() { return ModuleControl::AnimalModule->GetUnlockAnimlist().Count(); }
Ref<AnimData> FoxData() { return ModuleControl::AnimalModule->GetAnimalData(Fox); }
string FirstRuin() { return SceneObstacleConfig::Instance()->GetSortedObstacles()[0]->uId; }
// A place without saved data counts as not cleared.
bool IsCleared() {
    const auto saved = ModuleControl::SceneBuildModule->GetStaticCellObjectSaveData(FirstRuin());
    return saved && saved->isRecovery;
}
bool HasFirstMark(const char* id) { return !ModuleControl::ObjectStateModule->GetIsFirstUnlock(id); }

}    // namespace

TEST_F(ConsoleInTown, EachBranchWorks) {
    const HeardLog log{"未登录，不能上传玩家存档数据"};    // nobody has signed in here
    for (auto page : {Items, Unlocks, Ground, Sea, Races, Walks, Days, Friends}) {
        GameDebugUI::Instance()->TriggerKey(page);
        List<string> paths;
        // The paths are gathered before any of them is chosen, since the choices change what the
        // lists offer.
        for (auto& entry : Shown().selectGroupData[0]) Collect(entry, entry->path, 0, paths);
        Shown().Close();
        // Plain entries rank 0, those with "所有" in their path 1, and confirmed ones 2. So "获得钻石"
        // runs before "解锁/解锁所有".
        paths.SortBy([](auto& path) {
            return path.ends_with(DropdownSelectListWindow::Sure) ? 2 : int(Contains(path, "所有"));
        });                                                                          // they leave nothing for others to do
        paths.RemoveWhere([](auto& path) { return Contains(path, "锁定动物"); });    // news of friends still wait to be shown
        for (auto& path : paths) {
            // Most entries have no value to compare here, so the path in the trace is what tells
            // which one failed.
            SCOPED_TRACE(path);
            Choose(page, path);
            ComeHome();
        }
    }
}

TEST_F(ConsoleInTown, EntriesDoWhatTheySay) {
    // The first ruin is cleared beforehand, so that restoring the land has something to undo:
    // IsCleared goes from 1 to 0, the expected -1.
    auto ruin = New<StaticCellObjectSaveData>();
    ruin->isRecovery = true;
    SceneBuildModule->SetStaticCellObjectSaveData(FirstRuin(), ruin);
    struct Case {
        KeyCode page;
        const char* path;
        int (*value)();
        // The difference, not the final value. A speed of 60 is expected to add 59 to a normal
        // speed of 1.
        int change;
    };
    // The cases build on one another, so their order counts. Experience gains 8 and is then
    // cleared by -8; the level goes up by 2 to 3, and setting it to 10 adds 7. Livability gains
    // 400 and then loses 200, because the second choice replaces the first instead of adding to
    // it. Locking all friends comes last, as earlier cases need the fox.
    for (auto& [page, path, value, change] : std::initializer_list<Case>{
             {Items, "增加经验值/8", [] { return PlayerModule->GetExp(); }, 8},
             {Items, "等级相关/清空等级经验/确定", [] { return PlayerModule->GetExp(); }, -8},
             {Items, "等级相关/提升至等级/3", [] { return PlayerModule->GetLevel(); }, 2},
             {Items, "等级相关/设置等级/10", [] { return PlayerModule->GetLevel(); }, 7},
             {Items, "增加每日活跃度/40", [] { return DailyActivityModule->GetDailyAward(); }, 40},
             {Items, "道具/添加道具/小麦/20个", [] { return Count(Wheat); }, 20},
             {Items, "获得钻石", [] { return Count(ItemId::Diamond); }, 10000},
             {Items, "充值", [] { return Count(ItemId::CharacterCard); }, 10000},
             {Items, "无限加速", [] { return int(SLGModule->UnlimitedJumpTime()); }, 1},
             {Items, "获得建筑物/工坊/磨坊", [] { return PlayerModule->GetStorageBuildingObjectCount("2031"); }, 1},
             {Items, "体力/扣除体力/钓鱼/7", [] { return BuiltInGameModule->GetCurrentVitality(BuiltInGameId::Fishing); }, -7},
             {Items, "体力/增加体力/钓鱼/3", [] { return BuiltInGameModule->GetCurrentVitality(BuiltInGameId::Fishing); }, 3},
             {Items, "临时宜居度/增加/400", [] { return PlayerModule->GetLivability(); }, 400},
             {Items, "临时宜居度/增加/200", [] { return PlayerModule->GetLivability(); }, -200},
             {Friends, "培养道具/获得神奇菌菇", [] { return Count(ItemId::Mushroom); }, 1000},
             {Friends, "等级/提升至等级/赤穗/满级", [] { return FoxData()->Level(); }, 27},
             {Friends, "好感度/增加好感度/赤穗/50", [] { return ToInt(FoxData()->favorabilityExp); }, 50},
             {Friends, "解锁或锁定/解锁动物/解锁所有动物", &FriendCount, 7},
             {Friends, "动画预览/开启", [] { return UnitModule->GetSceneUnits("YeLou").Count(); }, 1},
             {Friends, "动画预览/播放/*", [] { return 0; }, 0},
             {Friends, "动画预览/关闭", [] { return UnitModule->GetSceneUnits("YeLou").Count(); }, -1},
             {Unlocks, "解锁/测试模式", [] { return int(PlayerModule->IsTestMode()); }, 1},
             {Unlocks, "锁定/测试模式", [] { return int(PlayerModule->IsTestMode()); }, -1},
             {Unlocks, "解锁/夜晚/休息", [] { return int(ObjectStateModule->IsUnlock(UnlockId::RestToDay)); }, 1},
             {Unlocks, "解锁/解锁所有",
                 [] { return int(ObjectStateModule->IsUnlock(UnlockId::GuildTask) && HasFirstMark(UnlockId::GuildTask)); }, 1},
             {Ground, "还原地块/岛1/全部区域/确定", [] { return int(IsCleared()); }, -1},
             {Ground, "以布景模式放置所有建筑物", [] { return int(InputControlModule->IsLandscapingPlacementMode()); }, 1},
             {Sea, "钓鱼/增加鱼/银针鱼/10条", [] { return FishingModule->GetStorageFishCounts(); }, 10},
             {Sea, "钓鱼/奖牌/2000个", [] { return FishingModule->GetCurrentMedal(); }, 2000},
             {Sea, "钓鱼/水族馆", [] { return int(FishingModule->IsInFishingPool()); }, 1},
             {Races, "运动会/加减积分/加分/100", [] { return int(AnimalSportsMeetingModule->RankType()); }, 1},
             {Races, "运动会/选择项目/滑雪", [] { return int(Outing::IsAway()); }, 1},
             {Walks, "三消/打开主面板", [] { return int(Outing::IsAway()); }, 1},
             {Days, "订单速度/60倍", [] { return ToInt(TimeModule->GetOrderSpeed()); }, 59},
             {Days, "昼夜速度/27倍", [] { return ToInt(DayNightModule->GetTimeSpeed()); }, 27},
             {Days, "动物体力恢复速度/9倍", [] { return ToInt(TimeModule->GetTimeScale(TimeScaleKey::Vitality)); }, 8},
             {Friends, "解锁或锁定/锁定动物/锁定所有动物/确定", &FriendCount, -11},
         }) {
        const int before = value();
        Choose(page, path);
        // Compared before ComeHome, which would undo values such as being away on an outing.
        EXPECT_EQ(value() - before, change) << path;
        ComeHome();
    }
    EXPECT_FALSE(ObjectStateModule->IsUnlock(UnlockId::TestMode)) << "the tests' own stay as they were";
}

/// Everybody's first island becomes the one that is shown; the one before it stays in the profile.
TEST_F(ConsoleInTown, ANewFirstIslandKeepsTheLastOne) {
    const string before = *LoadText("Config/DefaultMap");
    const int count = SceneBuildModule->GetCellObjects().Count();
    // One object less makes the island differ from the default map, so the saved file can be told
    // from the old one by its count.
    SceneBuildModule->RecycleCellObject(SceneBuildModule->GetCellObjects()[0], false);
    Choose(Ground, "默认地图/保存");
    EXPECT_EQ(*LoadText("Config/DefaultMap"), before) << "it asks first";
    // Only the confirmation writes the file; the check above shows that choosing the entry alone
    // left it untouched.
    AlertWindow::Instance()->OnConfirm();
    Frame::Run(0.5f);
    const auto founders = SceneBuildModule->LoadDefaultMapData();
    EXPECT_EQ(founders->dynamicCellObjectSaveDatas.Count(), count - 1);
    // The saved map is to hold what was placed, but no state of the fixed objects.
    EXPECT_TRUE(founders->staticCellObjectSaveDatas.IsEmpty());
    const auto kept =
        FileControll::GetFolderFiles(Profile::Folder(), ".json").Where([](auto& path) { return Contains(path, "DefaultMap_"); });
    // An assertion that stops the test, because the next line reads the first file of the list.
    ASSERT_EQ(kept.Count(), 1);
    EXPECT_EQ(ReadFile(kept[0]), before);
}

/// The preview of a scene stands beside that of the page, on the same key.
TEST_F(ConsoleInTown, AScenesOwnPreviewShowsFriendsToo) {
    auto object = New<Entity>("Preview");
    // The object stays inactive until its fields are set, so the component does not start without
    // its target and container.
    object->SetActive(false);
    auto preview = object->AddComponent<SeeAllAnimalAnimation>();
    preview->followTarget = object;
    preview->playAnimalAnimationPreviewContainer.Parent(New<Entity>("Friends"));
    object->SetActive(true);
    Choose(Friends, "动画预览/开启");
    EXPECT_EQ(preview->playAnimalAnimationPreviewContainer.Count(), SceneUnitCfg::Instance()->ConfigList().Count());
    object->Destroy();
    // Some frames pass before the page is opened again, so that the destroyed preview no longer
    // adds its entries.
    Frame::Run(0.1f);
    EXPECT_EQ(Below(Friends, "动画预览"), "开启") << "the page's own is left";
}

/// What lists offer depends on how far the player is.
TEST_F(ConsoleInTown, ListsHoldWhatIsLeft) {
    DataFactory::Instance()->ItemDiskData->SetStoreItem(Wheat, 35);
    // Steps below the amount come first and the amount itself, 35, ends the list.
    EXPECT_EQ(Below(Items, "道具/移除道具/小麦"), "移除所有 移除至1个 移除至10个 移除至20个 移除至30个 移除至35个");
    Choose(Items, "道具/移除道具/小麦/移除至10个");
    EXPECT_EQ(Count(Wheat), 10);
    DataFactory::Instance()->ItemDiskData->SetStoreItem(Wheat, 5000);
    const auto steps = Split(Below(Items, "道具/移除道具/小麦"), " ");
    // A large stock does not lengthen the list without end: with 5000 it stops at 2000, after 22
    // entries.
    EXPECT_EQ(steps.Count(), 22);
    EXPECT_EQ(steps.Last(), "移除至2000个");

    PlayerModule->SetLevel(7);
    const auto levels = Split(Below(Items, "等级相关/提升至等级"), " ");
    // The list starts one above the present level, so level 7 offers 8 first.
    EXPECT_EQ(levels.First() + " " + levels.Last(), "8 28");
    // Static, so that the listener can reach it without a capture. It is set to 0 separately
    // because a static keeps its value if the test is repeated in one run.
    static int gained;
    gained = 0;
    // Added after the level was set to 7, so only the way from 7 to 10 is counted.
    PlayerModule->PlayerEvent->AddListener(PlayerEventName::AddExp, {nullptr, [](AddExpData gain) { gained += gain.exp; }});
    Choose(Items, "等级相关/提升至等级/10");
    EXPECT_EQ(gained, 37000);

    const auto fox = FoxData();
    fox->level = 3;
    fox->exp = 12;
    Choose(Friends, "等级/提升至等级/赤穗/5");
    EXPECT_EQ(fox->Level(), 5);
    // The 12 points left over from level 3 must not carry into the new level.
    EXPECT_EQ(fox->exp, 0);
    // This is 0.46 of the maximum, which leaves more to gain than to lose: the steps go up to 300
    // but only down to 250.
    fox->favorabilityExp = 2.3f / 5 * AnimData::FavorabilityLevelMaxNeedExp();
    EXPECT_EQ(Below(Friends, "好感度/增加好感度/赤穗"), "满好感度 50 100 150 200 250 300");
    EXPECT_EQ(Below(Friends, "好感度/减少好感度/赤穗"), "-50 -100 -150 -200 -250");
    Choose(Friends, "等级/提升至等级/赤穗/满级");
    // A friend at the top level has nothing left to reach and drops out of the list.
    EXPECT_FALSE(Contains(Below(Friends, "等级/提升至等级"), "赤穗"));
}

TEST(Console, PutsManyThingsInRows) {
    // Ten things stand in rows of four, 6 apart across and 7 apart downwards. Index 9 is 2 * 4 +
    // 1, so x is -9 + 6 = -3 and y is 7 - 2 * 7 = -7.
    const auto placeOf = [](int index) { return PlayAnimalAnimationPreviewContainer::PlaceOf(index, 10); };
    EXPECT_EQ(placeOf(0), Vector3(-9, 7, 0));
    EXPECT_EQ(placeOf(3), Vector3(9, 7, 0));
    EXPECT_EQ(placeOf(9), Vector3(-3, -7, 0));

    BuildingRows rows;
    string places;
    // One free cell separates neighbours: after a width of 10 at x 1 comes x 12. A fifth would
    // start at 45, which is too far, so it opens a row at y 1 + 2 + 1 = 4, below the tallest of
    // the first. The one 40 wide does not fit beside it and goes to y 4 + 3 + 1 = 8.
    for (auto size : {Point2D{10, 2}, {10, 1}, {10, 2}, {10, 1}, {10, 3}, {40, 1}}) places += rows.Add(size).ToText();
    EXPECT_EQ(places, "(1,1)(12,1)(23,1)(34,1)(1,4)(1,8)");
    EXPECT_EQ(rows.Height(), 14);
}
