/*
 * Tests the wish module from the first wish to the granted building, and the taps that set friends
 * playing. Two further tests cover duplicate names in SerializableDictionary and the timed lamps
 * of WishInteract_1127. The helpers create bare scene units and buildings, so each test decides
 * who is on the island and what stands there. Expected friends and tasks come from the real config
 * rows.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "player/PlayerModule.h"
#include "production/WishDiskData.h"
#include "production/WishModule.h"
#include "resources/Level.h"
#include "town/grid/CellObject.h"
#include "town/links/WishInteract.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

using Modules = ModuleControl;

static Ref<SceneUnit> FriendOnIsland(const string& id) {
    auto unit = New<Entity>(id)->AddComponent<SceneUnit>();
    unit->sceneUnitId = id;
    // Registering the unit is what makes the friend count as present, since the module asks
    // UnitModule for him.
    Modules::UnitModule->AddUnit(unit);
    return unit;
}
// Sets just the two ids that the module reads; the building is not placed on any grid.
static Ref<CellObject> Building(const string& id, const string& uid) {
    auto building = New<Entity>(uid)->AddComponent<CellObject>();
    building->buildingObjectId = id;
    building->buildingUId = uid;
    return building;
}

TEST(WishModule, WhoIsAwayKeepsNobodyWaitingAndLosesNothing) {
    Level::LoadNow("LevelScene_GridSystem");    // where he goes when he has told it
    auto& wishes = Modules::WishModule;
    const auto record = BaseModule::WishDiskData();
    // The repeated 4501 is stored once, and "nothing" is stored although it has no config row.
    // That makes three entries but only two wishers.
    for (auto* building : {"4502", "4501", "4501", "nothing"}) wishes->AddWishWaitBuilding(building);
    for (auto* task : {"W501", "W401", "", "W401"}) wishes->AddWishWaitTaskEventId(task);
    EXPECT_EQ(record->wishWaitTaskEventIdList, (List<string>{"W501", "W401"}));
    EXPECT_EQ(wishes->GetWishWaitBuildingListLinkUnits(), (List<string>{"MuXu", "XiaoHu"}));

    EXPECT_FALSE(wishes->HasWishSceneUnit());    // nobody is there
    EXPECT_EQ(wishes->GetWishDialogueWait(), "WishDialogueWait_Default_1");
    // Nobody is present, so it must return before it touches either list.
    wishes->CompleteWishWaitSceneUnit();
    EXPECT_EQ(record->wishWaitBuildingList.Count(), 3);
    EXPECT_EQ(record->wishWaitTaskEventIdList.Count(), 2);

    auto russet = FriendOnIsland("XiaoHu");
    EXPECT_TRUE(wishes->HasWishSceneUnit("XiaoHu"));
    EXPECT_EQ(wishes->GetWishDialogueBegins(), "WishDialogueBegins_XiaoHu_1");
    int heard = 0;
    wishes->WishEventCenter->AddListener(WishEventName::RemoveWishWait, {nullptr, [&heard] { ++heard; }});
    // The second round finds nobody: 4501 is granted and MuXu is still away. Hence one event, not
    // two.
    for (int i = 0; i < 2; ++i) wishes->CompleteWishWaitSceneUnit();
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(wishes->GetWishList(), List<string>{"4501"});
    EXPECT_EQ(record->wishWaitBuildingList, (List<string>{"4502", "nothing"}));
    // W401 went with XiaoHu's wish; W501 does not name him and stays.
    EXPECT_EQ(record->wishWaitTaskEventIdList, List<string>{"W501"});

    FriendOnIsland("MuXu");    // she has come back
    EXPECT_TRUE(wishes->IsWishSceneUnit("MuXu"));

    Modules::PlayerModule->AddBuildingObjectToStorage("4502");    // before she has said a word
    // Goes through PlayerModule and not the wish module, so the building itself has to bring about
    // the granting.
    Modules::PlayerModule->ClipBuilding(Modules::PlayerModule->GetBuildingObjectUIdList("4502")[0]);
    EXPECT_FALSE(wishes->HasWishSceneUnit());
    EXPECT_EQ(wishes->GetWishList(), (List<string>{"4501", "4502"}));
}

TEST(WishModule, KnowsWhoPlaysWhere) {
    auto& wishes = Modules::WishModule;
    auto swing = Building("4501", "7"), bench = Building("3016", "8");
    string heard;
    wishes->WishEventCenter->AddListener(WishEventName::SelectBuilding, {nullptr, [&heard](string uid) { heard += uid; }});
    // Returns before the event is posted, so "77" below comes from the two taps on the swing
    // alone.
    wishes->OnClickWishBuilding(nullptr);
    for (int tap = 0; tap < 2; ++tap) wishes->OnClickWishBuilding(swing);
    EXPECT_EQ(heard, "77");
    EXPECT_EQ(wishes->playingWishBuildings.Count(), 1);
    EXPECT_TRUE(wishes->IsPlayingWishBuilding("7"));
    // One matching friend is enough; TanTan does not spoil the answer for XiaoHu.
    EXPECT_TRUE(wishes->CheckInteractWithBuilding({"TanTan", "XiaoHu"}));
    EXPECT_FALSE(wishes->CheckInteractWithBuilding({"TanTan"}));
    EXPECT_FALSE(wishes->CheckInteractWithBuilding({"XiaoHu"}, bench));
    // One call ends the play although there were two taps, because the list held one entry.
    wishes->OnWishAnimPlayEnd(swing);
    EXPECT_FALSE(wishes->IsPlayingWishBuilding("7"));
    wishes->OnClickWishBuilding(bench);    // nobody plays there: it hides the rest
    wishes->OnClickWishBuilding(swing);
    EXPECT_FALSE(wishes->CheckInteractWithBuilding({"XiaoHu"}));
    wishes->OnPlayerLeft();
    EXPECT_TRUE(wishes->playingWishBuildings.IsEmpty());
}

TEST(SerializableDictionary, TheFirstOfANameCounts) {
    SerializableDictionary<string, int> parts;
    // Both entries named "a" are kept, in the order 1, 3. Lookup and removal take the first, so
    // removing "a" brings the 3 to light.
    for (auto [name, value] : {std::pair("a", 1), {"b", 2}, {"a", 3}}) parts.Add(name, value);
    EXPECT_EQ(parts.GetValue("a"), 1);
    parts.Remove("a");
    EXPECT_EQ(parts.GetValue("a"), 3);
    EXPECT_FALSE(parts.ContainsKey("c"));
    // A missing name is an error for reading and removing alike, not a default value.
    EXPECT_THROW(parts.GetValue("c"), Error);
    EXPECT_THROW(parts.Remove("c"), Error);
}

TEST(WishInteract, TheLightShowBeginsAnewAndEndsWithAllLampsOn) {
    auto show = New<Entity>("show")->AddComponent<WishInteract_1127>();
    for (int n = 1; n <= 8; ++n) show->lights.Add(New<Entity>(Format("light{0}", n)));
    // Draws the lamps as text, '*' for on and '.' for off. Empty entries are left out, so the text
    // still has eight signs after a null lamp is added.
    const auto burning = [&] {
        string lamps;
        for (auto& light : show->lights)
            if (light) lamps += light->IsActive() ? '*' : '.';
        return lamps;
    };
    show->OnPerformanceStart_1();
    // The wave starts at the two middle lamps and spreads by one on each side, as the next step
    // shows after 0.08 seconds.
    EXPECT_EQ(burning(), "...**...");
    Frame::Run(0.08f);
    EXPECT_EQ(burning(), "..****..");
    show->OnPerformanceStart_2();    // cuts the wave short
    Frame::Run(0.9f);
    EXPECT_EQ(burning(), "*.*.*.*.");
    // Long enough for the blinking to end, which leaves the even lamps lit.
    Frame::Run(12);
    EXPECT_EQ(burning(), ".*.*.*.*");
    show->OnPerformanceStart_3();
    EXPECT_EQ(burning(), "********");
    Frame::Run(0.3f);
    EXPECT_EQ(burning(), "........");
    Frame::Run(2);
    // The last show blinks too, dark at 0.3 seconds, but ends with every lamp on.
    EXPECT_EQ(burning(), "********");
    show->lights.Add(nullptr);
    show->OnPerformanceStart_3();    // one is missing: nothing happens
    // At this moment a running show would be dark, as seen above; lamps still burning prove that
    // it never started.
    Frame::Run(0.3f);
    EXPECT_EQ(burning(), "********");
}
