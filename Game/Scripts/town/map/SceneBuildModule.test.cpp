/*
 * Loads the town scene in a running game, changes it and checks that three things agree: the saved
 * layout, the objects that stand and the ground that is shown. A test usually brings the scene up
 * with Town::Load or Level::LoadNow, acts through SceneBuildModule or InputControlModule, and lets
 * frames pass with Frame::Run or Town::Build before it looks. What stands reaches the layout
 * through CheckSave or when the scene is left, so a test that compares layouts has to save first.
 * The data lives in singletons that outlast a scene, and several tests load the scene or its
 * layout again halfway. The last two tests check plain data and need no scene.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/Shots.h"
#include "Tests/Town.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/SceneObstacleConfig.h"
#include "frame/Visitor.h"
#include "graphics/GroundMap.h"
#include "graphics/Renderer.h"
#include "graphics/Sprite.h"
#include "graphics/Texture.h"
#include "player/PlayerModule.h"
#include "resources/Level.h"
#include "resources/Profile.h"
#include "save/DataFactory.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObjectSaveData.h"
#include "town/grid/GridSystem.h"
#include "town/ground/GroundObject.h"
#include "town/ground/GroundObjectMap.h"
#include "town/ground/GroundTextureInfo.h"
#include "town/ground/SceneObstacleTool.h"
#include "town/map/BuildingDiskData.h"
#include "town/map/LCTextureData.h"
#include "town/map/PlayerBuildingDiskData.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"

namespace {
// The shortcuts ask the singletons at each call and keep nothing. A test that builds the island
// anew or puts up another layout would otherwise go on reading the earlier one.
struct TownMap : testing::Test, ModuleControl {
    static Ref<::BuildingDiskData> Store() { return DataFactory::Instance()->buildingDiskData; }
    static Ref<::PlayerBuildingDiskData> Owned() { return DataFactory::Instance()->PlayerBuildingDiskData; }
    static Ref<BuildingSaveData> Layout() { return Store()->GetBuildingSaveData(); }
    static Ref<GroundObjectMap> Ground() { return GroundObjectMap::Instance(); }

    // Takes the first match, so at least one such building has to stand. Tests that call it
    // several times for the same house count on the order of the list staying as it is.
    static Ref<CellObject> Movable() {
        return SceneBuildModule->FindCellObjects([](auto& one) {
            return !one->ConfigData()->NotMoveByRuntime && !one->IsWaterBuilding();
        }, BuildingType::SceneObject)[0];
    }
    /// The layout without what the scene adds to it: the places of the ruins, the names of the usual looks.
    static string TextOf(const Ref<BuildingSaveData>& layout) {
        // Works on a copy: clearing the ruins and the looks in the layout itself would change the
        // very island that is being tested.
        auto copy = layout->Copy();
        copy->staticCellObjectSaveDatas.Clear();
        for (auto& record : copy->GetBuildingInfoList()) record->buildingSkinId.clear();
        return ToJson(copy);
    }
    // Writes the record only. Nothing stands there until the scene is built from the layout again.
    static void Place(const string& uid, const string& buildingId, Point2D point) {
        auto record = New<DynamicCellObjectSaveData>();
        record->buildingObjectId = buildingId;
        record->point = point;
        Layout()->SetDynamicCellObjectSaveData(uid, record);
    }
};
}    // namespace

// The founders' map comes from a file, which may be damaged. The town must then stay closed with a
// message, without a grid and without a half-filled layout that could be saved later.
TEST_F(TownMap, OpensToNobodyWithoutItsFoundersMap) {
    const HeardLog log{"Config/DefaultMap.json读不出来", "没有找到默认地图数据"};
    const string file = Profile::Path("Assets/Config/DefaultMap.json");
    AssetFolders::Add(Profile::Path("Assets"));
    Visitor::Window.Get();
    Frame::Run(1);
    // One text breaks off in the middle, the other is empty. Both have to end in the same way, and
    // the second round also shows that the first left nothing behind.
    for (auto* text : {"{\"dynamic", ""}) {
        WriteFileSafely(file, text);
        Visitor::Level()->LoadScene(TumbroLevelManager::Town);
        Frame::Run(2);
        EXPECT_TRUE(AlertWindow::Instance()->IsOpen());
        EXPECT_FALSE(GridSystem::Instance());
        EXPECT_TRUE(Layout()->IsEmpty());
        AlertWindow::Instance()->Close();
        Frame::Run(1);
    }
    // With the damaged file gone the town opens in the same session, so a failed attempt must not
    // be remembered as a finished one.
    std::filesystem::remove(file);
    Town::Enter();
    EXPECT_FALSE(Layout()->dynamicCellObjectSaveDatas.IsEmpty());
}

// Building from the layout and saving back into it must be exact opposites. Any drift in a place,
// a flip or a number would grow with each visit.
TEST_F(TownMap, StandsAsItsFoundersLeftItAndIsSavedSo) {
    Town::Load();
    const auto founders = SceneBuildModule->LoadDefaultMapData();
    EXPECT_EQ(Replace(TextOf(founders), "null", "\"\""), TextOf(Layout()));
    ASSERT_EQ(SceneBuildModule->GetCellObjects().Count(), founders->dynamicCellObjectSaveDatas.Count());
    for (auto& object : SceneBuildModule->GetCellObjects()) {
        auto record = founders->GetDynamicCellObjectSaveData(object->GetUId());
        ASSERT_TRUE(record) << object->GetUId();
        EXPECT_EQ(object->buildingObjectId, record->buildingObjectId);
        EXPECT_EQ(object->Point(), record->point) << object->GetUId();
        EXPECT_EQ(object->isFlip, record->flip);
    }
    EXPECT_EQ(SceneBuildModule->GetCellObjects(BuildingType::ObstacleObject).Count(),
        SceneObstacleConfig::Instance()->obstacleInfoList.Count());

    // Saved once after loading and once after building anew. The second round would show things
    // that were doubled, lost or shifted by the ChangeBlueprint event.
    SceneBuildModule->CheckSave();
    EXPECT_EQ(TextOf(Layout()), TextOf(founders));
    SceneBuildModule->SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
    Town::Build();
    EXPECT_EQ(SceneBuildModule->GetCellObjects().Count(), founders->dynamicCellObjectSaveDatas.Count());
    SceneBuildModule->CheckSave();
    EXPECT_EQ(TextOf(Layout()), TextOf(founders));
}

// Two steps are enough for the grid to exist but not for its objects to stand. Saving now would
// take the half-empty scene for the island and drop the records of all that is still to come.
TEST_F(TownMap, IsNotSavedBeforeItStands) {
    Visitor::IsReady(true);
    Level::LoadNow("LevelScene_GridSystem");
    Frame::Step();
    Frame::Step();
    ASSERT_TRUE(GridSystem::Instance()->IsInitingCellObject());
    const string before = TextOf(Layout());
    SceneBuildModule->CheckSave();
    EXPECT_EQ(TextOf(Layout()), before);
    // Leaving the scene saves as well, so the same restraint has to hold on this way out.
    Level::LoadNow("Empty");    // the player goes back to the menu meanwhile
    Frame::Step();
    EXPECT_EQ(TextOf(Layout()), before);
}

// Cell {54, 17} tells the two islands apart: it is water at home and plain ground at the friend's,
// whose layout holds no ground records at all.
TEST_F(TownMap, KeepsItsGroundApartFromAFriends) {
    Town::Load();
    const string own = TextOf(Layout());
    ASSERT_EQ(Ground()->GetShowGroundId({54, 17}), GroundId::Water);
    // Cleared here so that GetDirty below answers for the visit alone and not for the loading
    // before it.
    Store()->ClearDirty();

    auto bare = New<BuildingSaveData>();
    // The same number as CurrentMapVer, so that the bare layout is not taken for an older one.
    bare->mapVerNumber = 4;
    SceneBuildModule->LoadMapByFriendMode(bare, true);
    Town::Build();
    EXPECT_TRUE(SceneBuildModule->IsVisitorFriend());
    EXPECT_TRUE(SceneBuildModule->GetCellObjects().IsEmpty());
    EXPECT_EQ(Ground()->GetShowGroundId({54, 17}), GroundId::Default);
    EXPECT_TRUE(Ground()->roadMapList.IsEmpty());
    EXPECT_FALSE(Store()->GetDirty());
    EXPECT_TRUE(PlayerModule->GetStorageBuildingObjects(PlayerModule->GetLinkBuildingId("1")).IsEmpty())
        << "at home the house still stands";

    // Coming home builds from the player's own layout again. Since CheckSave then writes down what
    // stands, the texts can only match if nothing of the friend's island was left in the scene.
    SceneBuildModule->ReLoadMapByPlayer();
    Town::Build();
    EXPECT_FALSE(SceneBuildModule->IsVisitorFriend());
    SceneBuildModule->CheckSave();
    EXPECT_EQ(TextOf(Layout()), own);
}

TEST_F(TownMap, PutsWhatCannotStandIntoTheStock) {
    const HeardLog log{"建筑物不可放置：仓库 3001", "找不到建筑物配置：ofTheNextVersion"};
    // The founders' layout has to be there before the scene is loaded, because the records below
    // are added to it and must meet its house.
    SceneBuildModule->CheckMapData();
    const Point2D free{44, 26};        // of the founders' house, uid 1
    Place("900", "3001", free);        // in the same place
    Place("901", "3001", {95, 95});    // out at sea
    Place("902", "ofTheNextVersion", {50, 40});
    // Empty entries, as a damaged save may have them. Loading has to get past them and still place
    // the rest.
    Layout()->dynamicCellObjectSaveDatas["903"] = nullptr;
    Layout()->groundObjectSaveDatas.Add(nullptr);
    // Runs by hand what follows a load, since these records never came from a save.
    DataFactory::Instance()->buildingDiskData->OnLoadAfter();
    Town::Load();
    EXPECT_TRUE(SceneBuildModule->GetCellObjectByUId("1"));
    // The record has to leave the layout and the uid has to turn up in the stock. Only one of the
    // two would mean that the player's building is lost or is there twice.
    for (const char* uid : {"900", "901"}) {
        EXPECT_FALSE(SceneBuildModule->GetCellObjectByUId(uid));
        EXPECT_FALSE(Layout()->GetDynamicCellObjectSaveData(uid));
        EXPECT_TRUE(PlayerModule->GetStorageBuildingObjects("3001").Contains(uid));
    }
    EXPECT_TRUE(Layout()->GetDynamicCellObjectSaveData("902"));    // a newer game knows it
    // Nothing stands for 902, yet saving must not take that as a sign that it was removed: its
    // record has to outlast CheckSave.
    SceneBuildModule->CheckSave();
    EXPECT_TRUE(Layout()->GetDynamicCellObjectSaveData("902"));
}

// IsMapOut must not reject a place where the placement tests let something stand, or a building at
// the shore would be put away on the next load.
TEST_F(TownMap, KeepsAtTheShoreWhatCouldBePlacedThere) {
    Town::Load();
    auto layout = SceneBuildModule->GetCellLayout(BuildingType::SceneObject);
    const Point2D map = SceneBuildModule->GetMapSize();
    const Vector2 size(2, 3);
    List<string> lost;
    // Whole cells, half cells to either side, and a remainder of rounding: at x = 0 the last
    // offset puts the left edge at -0.00001.
    for (const Vector2& offset : {Vector2(0), Vector2(0.5f, 0), Vector2(-0.5f, 0.5f), Vector2(-1e-5f, 0)})
        for (int y = 0; y < map.y; ++y)
            for (int x = 0; x < map.x; ++x)
                if (layout->IsMapOut(x, y, offset, size) &&
                    (layout->IsCanPlaceBuilding(x, y, offset, size) ||
                        !layout->IsBlockOther(float(x) + offset.x, float(y) + offset.y, size.x, size.y)))    // in older games
                    lost.Add(Point2D{x, y}.ToText());
    EXPECT_EQ(Join(lost, " "), "");
}

// The field starts in column 95, the last one, and reaches into column 96, which does not exist.
// It has to be reported and cut off there and not carried over into the next row.
TEST_F(TownMap, KnowsNothingBeyondItsEdges) {
    const HeardLog log{"建筑物超出索引：96,40", "建筑物超出索引：96,41"};
    Town::Load();
    const int last = SceneBuildModule->GetMapSize().x - 1;
    auto field = SceneBuildModule->CreateDynamicCellObject("2010", "", {last, 40}, "");
    field->UpdateToPosition();
    SceneBuildModule->AddSceneCellObject(field);
    EXPECT_TRUE(SceneBuildModule->HasCellObject({last, 40}));
    // With 96 cells to a row, counted through row by row, {-1, 41} would be 41 * 96 - 1 = 3935,
    // the same as {95, 40}, and {0, 41} the same as {96, 40}. So x has to be checked by itself and
    // not only the finished index.
    EXPECT_FALSE(SceneBuildModule->HasCellObject({-1, 41}));
    EXPECT_FALSE(SceneBuildModule->HasCellObject({0, 41}));
}

TEST_F(TownMap, SlidesAHouseOffTwoNeighboursOnce) {
    Town::Load();
    // Looks for an empty area of 6 by 5 cells, row after row, so that nothing but the two
    // neighbours can push the held field.
    Point2D meadow;
    while (SceneBuildModule->HasBlock(meadow, {6, 5})) meadow = meadow.x < 90 ? meadow + Point2D{1, 0} : Point2D{0, meadow.y + 1};
    auto field = [&](Point2D cell) {
        auto object = SceneBuildModule->CreateDynamicCellObject("2010", "", cell, "");
        object->UpdateToPosition();
        return object;
    };
    for (int y : {0, 2}) SceneBuildModule->AddSceneCellObject(field(meadow + Point2D{0, y}));
    // Unlike its neighbours it is not added to the scene, just as a thing in the hand does not yet
    // take up any ground.
    auto held = field(meadow + Point2D{4, 1});
    // Counted from the meadow's corner, the neighbours fill x from 0 to 2, one above the other.
    // The held field starts at 1.5 and, at y from 1 to 3, touches both of them.
    const Vector2 place(float(meadow.x) + 1.5f, float(meadow.y) + 1);    // half a cell inside both
    auto layout = SceneBuildModule->GetCellLayout(BuildingType::SceneObject);
    SceneBuildModule->UpdatePickUpBuilding(
        held, layout->GetAutoMoveToPosition(*held->entity, place.x, place.y, held->Size()), true, false);
    // It moves from 1.5 to 2 and then only touches them. If each neighbour pushed it by itself,
    // the half cell would be added twice and it would end at 2.5.
    EXPECT_EQ(held->LeftDownPos(), place + Vector2(0.5f, 0));
}

// Stops the first build at the moment when all ruins are made but the map is still loading. The
// limit of 2000 steps lets the test fail instead of hanging when that moment never comes.
TEST_F(TownMap, HasEachRuinOnceWhenItIsBuiltAnewMeanwhile) {
    Visitor::IsReady(true);
    Level::LoadNow("LevelScene_GridSystem");
    const int ruins = SceneObstacleConfig::Instance()->obstacleInfoList.Count();
    for (int i = 0;
        i < 2000 && (!SceneObstacleLoader::Instance() || SceneObstacleLoader::Instance()->obstacleList.Count() < ruins); ++i)
        Frame::Step();
    ASSERT_TRUE(SceneBuildModule->IsLoadingMap());
    // Asks for a new build while the first is still under way. Ruins left over from the first, or
    // still arriving from it, would make the count too high.
    SceneBuildModule->SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
    Town::Build();
    EXPECT_EQ(SceneBuildModule->GetCellObjects(BuildingType::ObstacleObject).Count(), ruins);
}

TEST_F(TownMap, IsCompleteThoughItWasHiddenMeanwhile) {
    Visitor::IsReady(true);
    Level::LoadNow("LevelScene_GridSystem");
    bool isSeen = false;
    SceneBuildModule->SceneBuildEvent->AddListener(SceneBuildEventName::GroundMapInited, {nullptr, [&isSeen] { isSeen = true; }});
    for (int i = 0; i < 2000 && !isSeen; ++i) Frame::Step();
    ASSERT_TRUE(Ground()->IsBuilding());
    const auto town = GridSystem::Instance()->entity->Root();
    // Hidden in the middle of the build. Loading must neither count as finished in the meantime
    // nor be given up: once the town is shown again the remaining ruins have to come.
    town->SetActive(false);    // he goes fishing at once
    Frame::Run(2);
    EXPECT_TRUE(SceneBuildModule->IsLoadingMap());
    town->SetActive(true);
    Town::Build();
    EXPECT_EQ(SceneBuildModule->GetCellObjects(BuildingType::ObstacleObject).Count(),
        SceneObstacleConfig::Instance()->obstacleInfoList.Count());
}

// Two entries of the save are of the wrong kind, a 7 among the ground and a "?" as building 6.
// Each is dropped by itself, and the good entries beside them stay.
TEST_F(TownMap, ShowsWhatIsLeftOfADamagedSaveAndDoesNotWriteOverIt) {
    const HeardLog log{"DataFactory_BuildingDiskData", "7 is no GroundObjectSaveData", "is no DynamicCellObjectSaveData"};
    const string key = "DataFactory_BuildingDiskData";
    const string text =
        R"({"buildingSaveDatas":{"0":{"groundObjectSaveDatas":[{"id":"Ground_Default","point":{"x":50,"y":35},"blendDatas":[{"layerName":"Path","groundId":"Ground_Road"}]},7],)"
        R"("dynamicCellObjectSaveDatas":{"5":{"point":{"x":50,"y":36},"buildingObjectId":"4001"},"6":"?"},"mapVerNumber":4}},"buildUId":9})";
    const Dictionary<string, string> save{{key, text}};
    DataFactory::LoadData(&save, false);
    SceneBuildModule->CheckMapData();
    EXPECT_EQ(Layout()->dynamicCellObjectSaveDatas.Keys(), List<string>{"5"});
    EXPECT_EQ(Layout()->groundObjectSaveDatas.Count(), 1);
    // What is in memory now is less than what was stored. If it were written back, the damaged
    // entries would be gone for good, so the stored text has to stay as it is, letter for letter.
    DataFactory::Instance()->CheckToSave();
    EXPECT_EQ(DataFactory::GetSaveJsonDataMap().Get(key), text);
}

// The first half brings one old layout through all the steps to version 4, the second checks only
// how overlapping things are moved apart.
TEST_F(TownMap, BringsOlderLayoutsUpToDate) {
    auto old = New<BuildingSaveData>();
    // Far below zero, so the upgrade cannot count up to 4 one version at a time; it has to treat
    // such a number like the oldest layout.
    old->mapVerNumber = -2'000'000'000;    // whoever shared it has made that up
    auto fixed = New<StaticCellObjectSaveData>();
    fixed->point = {50, 60};
    old->SetStaticCellObjectSaveData("somewhere", fixed);
    for (bool isPainted : {true, false}) {
        // Only the cell at {50, 60} has something painted on it. On the finer grid it turns into
        // the four cells from {0, 20} to {1, 21}, while the bare one at {50, 61} leaves no record.
        auto ground = old->groundObjectSaveDatas.Add(GroundObjectSaveData::Make(GroundId::Default, {50, isPainted ? 60 : 61}));
        if (isPainted) ground->SetBlendData("Path", GroundId::Road);
    }
    auto now = SceneBuildModule->CheckUpdateMapVer(old);
    EXPECT_EQ(now->mapVerNumber, 4);
    EXPECT_EQ(now->GetStaticCellObjectSaveData("somewhere")->point, (Point2D{1, 21}));
    EXPECT_EQ(now->groundObjectSaveDatas.Select([](auto& ground) { return ground->point; }),
        (List<Point2D>{{1, 21}, {1, 20}, {0, 21}, {0, 20}}));

    // Overlapping things move apart by the shortest way. Their kinds are unknown, so each takes one cell
    struct Case {
        List<V2D> before, after;
    };
    // In the first case the second thing overlaps by half a cell and moves from 0.5 to 1. In the
    // second both lie on {3, 3}, and the later one gives way by a whole cell to {2, 3}. The first
    // thing stays in each case.
    for (auto& [before, after] : List<Case>{
             {{{0, 0}, {0.5f, 0}}, {{0, 0}, {1, 0}}}, {{{3, 3}, {3, 3}}, {{3, 3}, {2, 3}}},
             {{{0, 0}, {1, 0}}, {{0, 0}, {1, 0}}},    // they only touch
         }) {
        auto layout = New<BuildingSaveData>();
        // From version 1 on the grid is already the finer one, so the places are not converted
        // again and the expected numbers can be compared directly.
        layout->mapVerNumber = 1;
        for (int i = 0; i < before.Count(); ++i) {
            auto record = New<DynamicCellObjectSaveData>();
            record->buildingObjectId = "unknown";
            record->point = {int(before[i].x), int(before[i].y)};
            // A record keeps the whole cell and the remainder apart: 0.5 becomes point 0 and
            // offset 0.5. The check below adds them up again.
            record->offset = before[i] - V2D{float(record->point.x), float(record->point.y)};
            layout->SetDynamicCellObjectSaveData(Text(i), record);
        }
        // The result is read from the layout that went in, so this upgrade has to change the
        // records in place.
        SceneBuildModule->CheckUpdateMapVer(layout);
        for (int i = 0; i < after.Count(); ++i) {
            auto record = layout->GetDynamicCellObjectSaveData(Text(i));
            EXPECT_EQ((V2D{float(record->point.x), float(record->point.y)} + record->offset), after[i]) << i;
        }
    }
}

// Painting shows at once, in the ground, the list of roads and the picture, but it reaches the
// layout only when it is confirmed. Cancelling has to undo it in all three.
TEST_F(TownMap, PaintsItsGroundAndTakesItBack) {
    Town::Load();
    auto picture = Ground()->groundChunkRoot->GetComponent<GroundMap>();
    // Plain ground without ruins, because the brush leaves cells with ruins alone.
    const Point2D meadow = Ground()
                               ->defaultGroundPointsList
                               .Find([](auto& cell) {
        return Ground()->GetShowGroundId(cell.point) == GroundId::Default && !SceneBuildModule->IsObstacle(cell.point);
    }).point;
    const unsigned before = picture->Get(meadow.x, meadow.y);
    const int roads = Ground()->roadMapList.Count();

    InputControlModule->SetUseingGroundId(GroundId::Road);
    Ground()->CheckFillGroundObject(meadow, GroundId::Road);
    EXPECT_EQ(Ground()->GetShowGroundId(meadow), GroundId::Road);
    EXPECT_EQ(Ground()->roadMapList.Count(), roads + 1);
    EXPECT_NE(picture->Get(meadow.x, meadow.y), before);
    EXPECT_EQ(
        Layout()->groundObjectSaveDatas.FindIndex([&](auto& record) { return record->point == meadow; }), -1);    // not saved yet
    // A second stroke with the same ground must neither take the road away nor forget what lay
    // there before it, or cancelling could not bring the meadow back.
    Ground()->CheckFillGroundObject(meadow, GroundId::Road);    // the brush stays a moment longer
    EXPECT_EQ(Ground()->GetShowGroundId(meadow), GroundId::Road);

    InputControlModule->CancelUseingGround();
    EXPECT_EQ(Ground()->GetShowGroundId(meadow), GroundId::Default);
    EXPECT_EQ(Ground()->roadMapList.Count(), roads);
    EXPECT_EQ(picture->Get(meadow.x, meadow.y), before);
    // The ground below the ruins has a layer of its own, which must still be there after the
    // cancelling.
    EXPECT_TRUE(
        Ground()->GetBlendGroundDatas({50, 60}).Any([](auto& ground) { return ground->groundId == GroundId::Default_Obstacle; }));
}

TEST_F(TownMap, ShowsWhatWasPaintedLast) {
    Town::Load();
    const auto picture = Ground()->groundChunkRoot->GetComponent<GroundMap>();
    const Point2D cell{45, 45};
    // Sand comes back after grass and after water, so a ground that was painted before has to get
    // on top again.
    for (const char* ground :
        {"Ground_Road", "Ground_Sand", "Ground_Grass", "Ground_Sand", "Ground_Water", "Ground_Sand", "Ground_Earth"}) {
        InputControlModule->SetUseingGroundId(ground);
        InputControlModule->CheckFillGroundObject(cell, ground);
        // The picture keeps one bit for each kind of ground, and the highest one that is set lies
        // on top. For a mask of binary 101 the width is 3, which gives kind 2. Kinds with a higher
        // bit must therefore be cleared when a lower one is painted over them.
        EXPECT_EQ(std::bit_width(picture->Get(cell.x, cell.y)) - 1, picture->KindOf(ground)) << ground;
    }
}

TEST_F(TownMap, HasLeavesOnItsMeadowOnly) {
    Town::Load();
    const auto leaves = FindInScene<GroundObject>();
    ASSERT_TRUE(leaves);
    EXPECT_TRUE(leaves->picture->IsActive());
    InputControlModule->SetUseingGroundId(GroundId::Road);
    InputControlModule->CheckFillGroundObject(leaves->point, GroundId::Road);
    EXPECT_FALSE(leaves->picture->IsActive());
    InputControlModule->CancelUseingGround();
    EXPECT_TRUE(leaves->picture->IsActive());

    // The hints belong to the brush and not to the cell: they show while the plain ground is being
    // painted and go away when the brush is put down.
    const auto tips = leaves->entity->GetComponent<GroundObjectTips>();
    EXPECT_FALSE(tips->tipsObject->IsActive());
    InputControlModule->SetUseingGroundId(GroundId::Default);
    EXPECT_TRUE(tips->tipsObject->IsActive() && tips->up->IsActive());
    Shots::Keep("leaves");
    InputControlModule->CancelUseingGround();
    EXPECT_FALSE(tips->tipsObject->IsActive());
}

TEST_F(TownMap, APieceOfGroundChangesItsPicture) {
    Town::Load();
    const auto leaves = FindInScene<GroundObject>();
    const auto shown = leaves->picture->GetComponent<SpriteRenderer>();
    const auto sand = Load<Sprite>("ground/sand");
    EXPECT_EQ(leaves->GetTexture(GroundTextureChannels::MainTex), shown->sprite);
    // Setting a texture only notes it down. NotifyChunkUpdate puts it on the screen, so several
    // changes can be shown together.
    leaves->SetTextureData(GroundTextureChannels::MainTex, sand, Vector2(0), {0.25f, 0});
    EXPECT_NE(shown->sprite, sand) << "not before it is told";
    leaves->NotifyChunkUpdate();
    EXPECT_EQ(shown->sprite, sand);
    EXPECT_EQ(leaves->picture->localScale, Vector3(1));
    EXPECT_EQ(leaves->picture->localPosition.x, 0.25f);
    // Clearing hides the picture at once, without NotifyChunkUpdate.
    leaves->ClearTexture(GroundTextureChannels::MainTex);
    EXPECT_FALSE(leaves->picture->IsActive());
    // A channel that cannot be shown here is reported and otherwise ignored; it must not end in an
    // exception.
    HeardLog log{"无效的贴图通道 '_MaskMap'"};
    leaves->SetTexture(GroundTextureChannels::MaskMap, sand, Vector2(1));

    // 2 to 1 and 1 to 1 give a scale of (2, 1). In the next line the width is 0, which nothing can
    // be divided by, so x falls back to 1.
    EXPECT_EQ(GroundTextureInfo::CreateWithCalculatedScale(sand, {2, 1}, {1, 1}, {})->uvScale, Vector2(2, 1));
    EXPECT_EQ(GroundTextureInfo::CreateWithCalculatedScale(sand, {2, 1}, {0, 1}, {})->uvScale, Vector2(1));
}

TEST_F(TownMap, KeepsItsBeach) {
    Town::Load();
    const auto picture = Ground()->groundChunkRoot->GetComponent<GroundMap>();
    auto shows = [&](Point2D cell, const char* ground) {
        // Moves the bit of this kind to the lowest place and looks at it alone: binary 110 moved
        // by 2 is 1, so kind 2 is shown.
        return bool(picture->Get(cell.x, cell.y) >> picture->KindOf(ground) & 1);
    };
    InputControlModule->SetUseingGroundId(GroundId::Default);
    for (const Point2D cell : {Point2D{36, 24}, {39, 24}}) {
        InputControlModule->CheckFillGroundObject(cell, GroundId::Default);
        EXPECT_EQ(Ground()->GetShowGroundId(cell), GroundId::Default);
    }
    // GetShowGroundId gives the plain ground for both cells, but the picture adds sand where water
    // is near. The beach is a matter of the picture and not of what was painted.
    EXPECT_TRUE(shows({36, 24}, "Ground_Sand")) << "the sea is next to it";
    EXPECT_FALSE(shows({39, 24}, "Ground_Sand"));
}

TEST_F(TownMap, IsSavedWithWhatWasPainted) {
    Town::Load();
    const Point2D path{45, 45};
    InputControlModule->SetUseingGroundId(GroundId::Road);
    InputControlModule->CheckFillGroundObject(path, GroundId::Road);
    // This stroke has no effect. If it had one, the last record in the layout would be {60, 60}
    // and not the path.
    InputControlModule->CheckFillGroundObject({60, 60}, GroundId::Road);    // ruins
    InputControlModule->ConfirmUseingGround();
    EXPECT_FALSE(InputControlModule->HasUseingGroundObject());
    EXPECT_EQ(Layout()->groundObjectSaveDatas.Last()->point, path);
}

// Both directions are refused: water under a house, and land under something that floats. The cell
// has to show the same ground as before the stroke.
TEST_F(TownMap, GivesNoHouseAPondAndNoWaterLilyALawn) {
    Town::Load();
    auto house = Movable();
    const auto lily =
        SceneBuildModule->FindCellObjects([](auto& one) { return one->IsWaterBuilding(); }, BuildingType::SceneObject);
    ASSERT_FALSE(lily.IsEmpty());
    for (auto& [cell, ground] : {std::pair{house->Point(), GroundId::Water}, {lily[0]->Point(), GroundId::Default}}) {
        const string before = Ground()->GetShowGroundId(cell);
        InputControlModule->SetUseingGroundId(ground);
        InputControlModule->CheckFillGroundObject(cell, ground);
        EXPECT_EQ(Ground()->GetShowGroundId(cell), before);
    }
}

TEST_F(TownMap, GoesBackToAnEarlierLayoutWithAllThatHappenedSince) {
    const HeardLog log{"未登录，不能上传玩家存档数据", "is no address", "未找到数据", "将蓝图预览图保存到云端失败"};
    Town::Load();
    EXPECT_FALSE(SceneBuildModule->LoadBuildingBlueprintData(1)) << "nothing was saved there";
    // The code is set before the layout is saved. Saving fills the slot with the present island
    // but has to keep the code that is already there.
    Store()->GetBuildingSaveData(1)->SetCode("TULIP");
    const auto saving = SceneBuildModule->SaveBuildingBlueprintData(1);
    Frame::Run(1);
    // False concerns the picture only. The layout itself is in the slot, as loading it further
    // down shows.
    EXPECT_FALSE(saving.Result()) << "no services, no picture";
    EXPECT_EQ(Store()->GetBuildingSaveData(1)->GetCode(), "TULIP");

    const string house = Movable()->GetUId();
    const Point2D home = Movable()->Point();
    const int standing = Layout()->dynamicCellObjectSaveDatas.Count();
    const string ruin = Layout()->staticCellObjectSaveDatas.Keys()[0];
    // Three things happen after the saving: a ruin is cleared, a house moves by one cell and a new
    // building is bought. Loading the slot may undo the move only.
    Layout()->GetStaticCellObjectSaveData(ruin)->isRecovery = true;
    Movable()->Point(home + Point2D{1, 0});
    const string tulip = SceneBuildModule->CreateBuildUId();
    Owned()->AddBuildingObject("4603", tulip);
    Place(tulip, "4603", {45, 46});
    const int owned = Owned()->linkBuildingDatas.Count();

    EXPECT_TRUE(SceneBuildModule->LoadBuildingBlueprintData(1));
    Town::Build();
    EXPECT_EQ(SceneBuildModule->GetCellObjectByUId(house)->Point(), home);
    EXPECT_EQ(Layout()->dynamicCellObjectSaveDatas.Count(), standing);
    EXPECT_FALSE(Layout()->GetDynamicCellObjectSaveData(tulip)) << "it lies in storage";
    EXPECT_EQ(PlayerModule->GetStorageBuildingObjects("4603"), List<string>{tulip});
    EXPECT_TRUE(Layout()->GetStaticCellObjectSaveData(ruin)->isRecovery) << "ruins do not come back";
    EXPECT_GE(Owned()->linkBuildingDatas.Count(), owned);
}

TEST_F(TownMap, TakesFromAStrangersLayoutOnlyWhatThePlayerHas) {
    const HeardLog log{"未登录，不能上传玩家存档数据"};
    Town::Load();
    // Buildings that cannot be moved stay where they are whatever a layout says, so they are left
    // out when the placed ones are counted below.
    auto fixed = SceneBuildModule
                     ->FindCellObjects([](auto& one) { return one->ConfigData()->NotMoveByRuntime; }, BuildingType::SceneObject)
                     .Select([](auto& one) { return one->GetUId(); });
    ASSERT_FALSE(fixed.IsEmpty());
    const string house = Movable()->buildingObjectId;
    const Point2D ruins{50, 60}, sea{0, 0}, lawn{45, 46};
    ASSERT_TRUE(SceneBuildModule->IsObstacle(ruins));
    Dictionary<Point2D, string> under;    // a bridge needs its stream
    for (auto& uid : fixed)
        for (auto& cell : SceneBuildModule->GetCellObjectPoints(SceneBuildModule->GetCellObjectByUId(uid)))
            under[cell] = Ground()->GetShowGroundId(cell);

    auto plan = New<BuildingSaveData>();
    plan->mapVerNumber = SceneBuildModule::CurrentMapVer;
    struct Case {
        const char* uid;
        string kind;
        Point2D point;
        V2D offset;
    };
    // 900 stands on ruins, 901 in the sea, 902 is of a kind nobody owns, and the offset of 904
    // leads far away from its cell. 906 wants nearly the same place as 905, so only one of the two
    // can stand.
    for (auto& [uid, kind, point, offset] :
        {Case{"900", house, ruins}, {"901", house, sea}, {"902", "9999999", lawn}, {"903", "1005", lawn},
            {"904", house, lawn, {70, -3}}, {"905", house, lawn, {-0.5f, 0.3f}}, {"906", house, lawn, {0, 0.3f}}}) {
        auto record = New<DynamicCellObjectSaveData>();
        record->buildingObjectId = kind;
        record->point = point;
        record->offset = offset;
        plan->SetDynamicCellObjectSaveData(uid, record);
    }
    // The lawn comes twice, and each cell gets its layer set twice. The later value of a layer
    // counts, so the lawn shows sand.
    for (Point2D cell : {lawn, ruins, sea, lawn}) {
        auto ground = plan->groundObjectSaveDatas.Add(GroundObjectSaveData::Make(GroundId::Default, cell));
        ground->SetBlendData("Land", "Ground_Lava");
        ground->SetBlendData("Land", "Ground_Sand");
    }
    SceneBuildModule->LoadNetWorkBlueprint(plan);
    Town::Build();
    for (auto& uid : fixed) EXPECT_TRUE(SceneBuildModule->GetCellObjectByUId(uid)) << uid << " belongs to the island";
    const auto placed = SceneBuildModule->GetCellObjects().Where([&](auto& one) { return !fixed.Contains(one->GetUId()); });
    ASSERT_EQ(placed.Count(), 1);
    EXPECT_EQ(placed[0]->buildingObjectId, house);
    // Cell {45, 46} with the offset {-0.5, 0.3} of 905. A place between the cells is kept as it is
    // and not rounded to halves.
    EXPECT_EQ(placed[0]->LeftDownPos(), Vector2(44.5f, 46.3f));
    EXPECT_EQ(Ground()->GetShowGroundId(lawn), "Ground_Sand");
    // Ground is taken for the lawn only. Ruins and the cells below fixed buildings keep what they
    // had, and nothing is laid into the sea.
    for (auto& cell : Layout()->groundObjectSaveDatas)
        EXPECT_TRUE(cell->point == lawn || under.Contains(cell->point) || SceneBuildModule->IsObstacle(cell->point))
            << cell->point.ToText();
    for (auto& [cell, ground] : under) EXPECT_EQ(Ground()->GetShowGroundId(cell), ground) << cell.ToText();

    const string before = TextOf(Layout());
    SceneBuildModule->LoadNetWorkBlueprint(New<BuildingSaveData>());
    Town::Build();
    EXPECT_EQ(TextOf(Layout()), before) << "an empty one would clear the island";
}

/// Fingers leave things half a cell to either side, designs put them on tenths, and each house may wear its own colours.
TEST_F(TownMap, ComesBackFromALayoutExactlyAsItWas) {
    const HeardLog log{"未登录，不能上传玩家存档数据", "is no address", "未找到数据", "将蓝图预览图保存到云端失败"};
    Town::Load();
    // More than four are needed: four are moved to odd places, and at least one stays where the
    // founders put it.
    auto fences = SceneBuildModule->GetCellObjects("4401");
    ASSERT_GT(fences.Count(), 4);
    const V2D offsets[] = {{-0.5f, 0}, {0.5f, -0.5f}, {0.3f, 0.1f}, {-0.2f, -0.4f}};
    Point2D lawn{44, 46};
    for (int i = 0; i < 4; ++i) {
        auto record = Layout()->GetDynamicCellObjectSaveData(fences[i]->GetUId());
        // Two cells apart, so the offsets cannot bring them together: the fences start at 43.5,
        // 46.5, 48.3 and 49.8. If they overlapped, the next build would put some into the stock.
        record->point = lawn + Point2D{2 * i, 0};
        record->offset = offsets[i];
    }
    const string cottage = SceneBuildModule->GetCellObject("1001")->GetUId();
    Layout()->GetDynamicCellObjectSaveData(cottage)->buildingSkinId = "CoralCottage_Salt";
    // The records were changed behind the back of the scene, so it has to be built from them
    // before anything is saved.
    SceneBuildModule->SceneBuildEvent->PostEvent(SceneBuildEventName::ChangeBlueprint);
    Town::Build();
    SceneBuildModule->SaveBuildingBlueprintData(1);
    Frame::Run(1);
    const auto saved = Layout()->Copy();
    for (auto& [uid, record] : Layout()->dynamicCellObjectSaveDatas)
        EXPECT_TRUE(SceneBuildModule->GetCellObjectByUId(uid)) << uid;

    // Makes the island differ from the saved one in both respects, the looks and the places. All
    // fences lie in the stock now.
    SceneBuildModule->GetCellObjectByUId(cottage)->ChangeSkin("CoralCottage");
    for (auto& fence : fences) SceneBuildModule->RecycleCellObject(SceneBuildModule->GetCellObjectByUId(fence->GetUId()), false);
    const int others = Layout()->dynamicCellObjectSaveDatas.Count();
    // Putting up a layout first keeps the present island in the slot LayoutBefore. So that slot
    // gives back the island without fences the first time and, since this in turn keeps the one
    // with fences, the full island the second time.
    for (auto [slot, standing] :
        {std::pair{1, saved->dynamicCellObjectSaveDatas.Count()}, {SceneBuildModule::LayoutBefore, others},
            {SceneBuildModule::LayoutBefore, saved->dynamicCellObjectSaveDatas.Count()}}) {
        EXPECT_TRUE(SceneBuildModule->LoadBuildingBlueprintData(slot));
        Town::Build();
        SceneBuildModule->CheckSave();
        EXPECT_EQ(Layout()->dynamicCellObjectSaveDatas.Count(), standing);
    }
    // Compared as text, record by record, so that an offset of 0.3 or a name of a look that
    // changed on the way would be noticed.
    for (auto& [uid, record] : saved->dynamicCellObjectSaveDatas)
        EXPECT_EQ(ToJson(Layout()->GetDynamicCellObjectSaveData(uid)), ToJson(record)) << uid;
    EXPECT_EQ(Layout()->groundObjectSaveDatas.Count(), saved->groundObjectSaveDatas.Count());
}

TEST_F(TownMap, IsSavedWhenThePlayerLeaves) {
    Town::Load();
    auto house = SceneBuildModule->GetCellObjectByUId("1");
    const Point2D place = house->Point() + Point2D{1, 0};
    house->Point(place);
    Store()->ClearDirty();
    // Nobody calls CheckSave here. Leaving the scene has to write down what stands while the
    // objects still exist, and to mark the store as changed.
    Level::LoadNow("Empty");
    EXPECT_EQ(Layout()->GetDynamicCellObjectSaveData("1")->point, place);
    EXPECT_TRUE(Store()->GetDirty());
    EXPECT_FALSE(GroundObjectMap::Instance());
}

TEST(PlayerBuildings, KnowEachHouseByItsUid) {
    // The save lists the uids under each building. The way back from a uid to its building is
    // ready only after OnLoadAfter.
    auto owned = FromJson<Ref<PlayerBuildingDiskData>>(R"({"buildingDatas":{"A":["1","2"]}})");
    owned->OnLoadAfter();
    EXPECT_EQ(owned->GetLinkBuildingId("2"), "A");
    EXPECT_FALSE(owned->HasBuildingObject("3"));
    // A uid belongs to one building only. The second owner is refused with an exception, and the
    // list of the first stays complete.
    EXPECT_THROW(owned->AddBuildingObject("B", "2"), Error);
    EXPECT_EQ(owned->GetBuildingObjectUIdList("A").Count(), 2);
    // An empty name means the usual look, which comes with the building and needs no entry.
    EXPECT_TRUE(owned->HasBuildingSkin("A", ""));
    EXPECT_FALSE(owned->HasBuildingSkin("A", "red"));
}

TEST(LayoutPictures, TravelAsText) {
    const HeardLog log{"无法从Base64数据加载Texture2D"};
    // Base64 turns three bytes into four characters and fills up the rest, so the end of the text
    // depends on the length of the data.
    for (int width : {1, 2, 3}) {    // each fills up the text in another way
        auto texture = New<Texture>(width, 1);
        texture->SetPixels(List<Color>(size_t(width), Color(1, 0, 0.2f)));
        auto row = New<LCTextureData>();
        row->SaveFromTexture2D(texture);
        EXPECT_EQ(row->LoadTexture2D()->RawData(), texture->RawData());
        // Readable as Base64 but not a picture. The result is then none, with a message, and not
        // an empty texture.
        row->ImageBase64("AAAA");
        EXPECT_FALSE(row->LoadTexture2D());
    }
}
