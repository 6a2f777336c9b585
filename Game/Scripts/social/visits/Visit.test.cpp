/*
 * Plays visits to other islands from the tap to the way home and holds the player's save against a
 * copy taken before he left. The fixture signs Russet in and brings him to his finished town;
 * Save() turns his records into text and Difference() names what has changed since. Tests travel
 * with FriendModule or with Visit::Arrive and come back through BackHome, an outing or the main
 * menu. Begin() has to come before Save(), and WaitForTown() before a test touches objects, since
 * the view changes before the buildings stand. Hosts are accounts of the test services, some with
 * records written straight into the store.
 */
#include "social/visits/Visit.h"
#include "Tests/OnlineGame.h"
#include "Tests/Town.h"
#include "config/settings/GlobalSettingCfg.h"
#include "frame/PlayerLeft.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "online/LCUserData.h"
#include "outings/Outing.h"
#include "production/SLGDiskData.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "production/views/FarmViewUI.h"
#include "progress/ObjectStateModule.h"
#include "scene/TumbroSceneInput.h"
#include "social/FriendModule.h"
#include "social/chat/ChatModule.h"
#include "social/visits/FriendSceneView.h"
#include "town/build/InputControlModule.h"
#include "town/map/BuildingDiskData.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "units/PlayModule.h"
#include "util/CheckActionList.h"
#include "views/MainMenuView.h"

constexpr const char* Ripple = "GM001";    // her island is there from the first day

namespace {
// The static Visit() below hides the struct of the same name inside these tests, so a direct
// arrival has to be written ::Visit::Arrive.
struct Visits : Online {
    using Texts = Dictionary<string, string>;
    /// Russet is in his town, where he has lived for a while.
    void Begin() {
        SignUp(Russet);
        SignIn(Russet);
        // Lessons and avatar frame are set before the first Save() of a test, so they belong to
        // the baseline and don't show up as a difference.
        for (auto* lesson : {"Mark_StartGameBehavior", "Tutorial_Sow"}) ObjectStateModule->ChangeState(lesson, 1);
        DataFactory::Instance()->PlayerDiskData->SetPlayerAvatarFrameId("AF1");
        Enter();
    }
    // Brings whoever is signed in to his town and lets it settle: windows that open in the first
    // seconds are closed, then time runs on and CheckSave() is called, so that a baseline taken
    // afterwards already holds what these steps change. An ASSERT that fails in here leaves this
    // helper only; the test goes on.
    static void Enter() {
        Visitor::Level()->LoadScene(TumbroLevelManager::Town);
        ASSERT_TRUE(Wait([] { return Visitor::View->IsCurrentView<LevelSceneView>() && Town::IsBuilt(); }));
        Play(4);
        Visitor::Window->CloseAll(false);
        Play(4);
        SceneBuildModule->CheckSave();
    }
    // Once the services have answered, view and friend mode must have changed already. The
    // buildings may still be on their way, which is why tests call WaitForTown() next.
    static void Visit(const string& playerId) {
        ASSERT_TRUE(OwnServices::Get(FriendModule->RequestVisitFriend(playerId)));
        EXPECT_TRUE(Visitor::View->IsCurrentView<FriendSceneView>());
        EXPECT_TRUE(SceneBuildModule->IsFriendMode());
    }
    static void WaitForTown() { ASSERT_TRUE(Wait(&Town::IsBuilt)); }
    // Reads the name from the label on the screen, so that it can be compared with the one in
    // visitFriendData.
    static string Host() { return FindInScene<FriendHeadUI>()->textUI->CurrentText(); }
    /// The whole save, but for what the clock alone changes and how much he has read.
    static Texts Save() {
        Texts records;
        // The first 12 characters are "DataFactory_": "DataFactory_BuildingDiskData" is looked up
        // as "BuildingDiskData", but stays under its full key here.
        for (auto& key : DataFactory::GetSaveDataKey()) records[key] = ToJson(DataFactory::FindRecord(key.substr(12)));
        for (auto* clock : {"TimeData", "DayNightTimeDiskData", "PlayGameDiskData", "ChatDiskData"})
            records.Remove(string("DataFactory_") + clock);
        return records;
    }
    // Empty when each record of the earlier save reads the same now. Otherwise it gives one line
    // for each changed record, with an excerpt of both texts, so a failed EXPECT_EQ shows what was
    // touched.
    static string Difference(const Texts& before, const Texts& now) {
        string places;
        for (auto& [key, text] : before) {
            const string& other = now.Get(key);
            // The excerpt starts up to 60 characters before the first difference. If that is at
            // 200, it starts at 140; if it is at 20, min(20, 60) takes 20 away and it starts at 0,
            // where a plain subtraction would wrap around. The search ends with the shorter text,
            // so the start lies within both.
            const size_t at = size_t(std::mismatch(text.begin(), text.end(), other.begin(), other.end()).first - text.begin()),
                         from = at - std::min<size_t>(at, 60);
            if (text != other) places += Format("{0}: {1} => {2}\n", key, text.substr(from, 150), other.substr(from, 150));
        }
        return places;
    }
};
}    // namespace

TEST_F(Visits, LeaveTheOwnSaveAsItWas) {
    Begin();
    // With crops in his own fields before the baseline, a call abroad that reached his records
    // instead of the host's would have something to change.
    for (auto& field : SceneBuildModule->GetCellObjects(BuildingObjectId::Farm)) SLGModule->AddFarmItem(field->GetUId(), "1101");
    const auto before = Save();
    Visit(Ripple);
    WaitForTown();
    EXPECT_EQ(Host(), FriendModule->visitFriendData->PlayerName());
    EXPECT_TRUE(ChatModule->IsVisitingFriend());
    EXPECT_EQ(Difference(before, Save()), "") << "on arrival";
    Play(10);
    // The calls go to each object, field or not, so they must also put up with a building that has
    // nothing to sow or reap.
    for (auto& object : SceneBuildModule->GetCellObjects()) {    // whatever he touches there
        const string uid = object->GetUId();
        SLGModule->AddFarmItem(uid, "1101");
        SLGModule->JumpFarmCountdownTime(uid);
        SLGModule->MarkHarvestFarmItemAsync(uid, object->entity);
        SLGModule->HarvestProduce(uid, 0, nullptr);
        SLGModule->JumpProduceCountdownTime(uid);
    }
    EXPECT_EQ(Difference(before, Save()), "") << "during the visit";
    // The view has to change within this call, as no frame is played before the next check. The
    // save is compared before his town is rebuilt and once more after it, because either step
    // could write to it.
    FriendModule->BackHome();
    EXPECT_TRUE(Visitor::View->IsCurrentView<LevelSceneView>());
    EXPECT_FALSE(ChatModule->IsVisitingFriend());
    EXPECT_EQ(Difference(before, Save()), "") << "on the way home";
    WaitForTown();
    Play(2);
    SceneBuildModule->CheckSave();
    EXPECT_EQ(Difference(before, Save()), "") << "at home";
}

/// A changed client may have saved anything.
TEST_F(Visits, SurviveAPreparedBoat) {
    Begin();
    ASSERT_TRUE(IsSaved());
    SignUp(Slate);
    // Russet's stored island is lent to Slate further down, so that she has a town to visit. It
    // can be read only after IsSaved() has confirmed that it reached the store.
    const string island = Stored(Russet, "GameSaveData", "DataFactory_BuildingDiskData");
    Change(Slate);
    const string slate = NetModule->SystemId();
    ASSERT_TRUE(IsSaved());
    auto production = New<::SLGDiskData>();
    auto boat = New<ShipData>(), odd = New<ShipData>();
    // The first boat wants 2000 things, far more than ShipData::Places. The second has a single
    // proper wish, but nulls where its help and its product should be.
    for (int i = 0; i < 2000; ++i) boat->needItems.Add(New<ShipDataCellItem>())->itemCount = ItemCount::Of("1101", 1);
    odd->needItems.Add(New<ShipDataCellItem>())->itemCount = ItemCount::Of("1101", 1);
    odd->needHelpIndexs.Add(nullptr);
    odd->productItems.Add(nullptr);
    production->shipDatas = {boat, odd};
    production->unlockShipCount = 2;
    Change(Russet);
    Enter();
    // Both records go straight into the store, past the game's own saving, and must be there
    // before Visit() fetches them.
    Store(Slate, "GameSaveData", "DataFactory_BuildingDiskData", island);
    Store(Slate, "GameSaveData", "DataFactory_SLGDiskData", ToJson(production));
    Visit(slate);
    WaitForTown();
    const auto boats = SLGModule->GetShipDatas();
    ASSERT_EQ(boats.Count(), 2);
    // What must come of it: the 2000 wishes are cut down to the places of a boat, a null help
    // reads as None, and a null product has been replaced by an object.
    EXPECT_LE(boats[0]->needItems.Count(), ShipData::Places);
    EXPECT_EQ(boats[1]->GetPropHelpState(0), ShipPropHelpType::None);
    EXPECT_TRUE(boats[1]->GetProductItems()[0]);
}

/// All islands number their fields alike: what the sickle has met at home is reaped at home.
TEST_F(Visits, TakeNoToolAlong) {
    Begin();
    const auto fields = SceneBuildModule->GetCellObjects(BuildingObjectId::Farm);
    // Each field gets a crop that is ripe at once, so the sickle has something to reap.
    for (auto& field : fields) {
        SLGModule->AddFarmItem(field->GetUId(), "1101");
        SLGModule->JumpFarmCountdownTime(field->GetUId());
    }
    auto hers = New<VisitedTown>();
    // The host is Ripple, but island and production are copies of his own town. Both places
    // therefore have the same field ids with the same ripe crops, and a harvest in the wrong one
    // would be noticed. The trip through JSON makes the production a separate object, taken before
    // the sickle starts.
    hers->host = OwnServices::Get(NetModule->FindUserData(Ripple));
    hers->island = SceneBuildModule->CopyBuildingSaveData(0);
    hers->production = FromJson<Ref<::SLGDiskData>>(ToJson(DataFactory::Instance()->slgDiskData));
    TumbroSceneInput::Instance()->JumpToBuildingObject(fields[0], false, {}, false);
    InputControlModule->SetIsHarvest(true);
    for (auto& field : fields) FindInScene<FarmHarvestUseingUI>()->OnMeet(field);
    // Counted after the sickle has met the fields and before he leaves, so the gain checked below
    // comes from the harvest that the departure completes.
    const int wheat = SLGModule->GetItemCount("1101");
    ::Visit::Arrive(hers);
    WaitForTown();
    Play(1);
    EXPECT_FALSE(InputControlModule->IsHarvest());
    // His own fields are empty and each has given two: with three fields the count rises by six.
    // The copy still has a crop for each field, so nothing was reaped abroad.
    EXPECT_EQ(DataFactory::Instance()->slgDiskData->GetFarmKeys().Count(), 0);
    EXPECT_EQ(SLGModule->GetItemCount("1101") - wheat, fields.Count() * 2);
    EXPECT_EQ(hers->production->GetFarmKeys().Count(), fields.Count());
}

/// Killed, or to the menu, after so many frames of the way there and of the way home: his island is whole.
/// Somebody lacks what a guild mate wants on his boat. The host's bakery doesn't bake it for him, nor can he build one there.
TEST_F(Visits, LeadToNoneOfTheHostsBuildings) {
    Begin();
    SetLevel(10);
    Visit(Ripple);
    WaitForTown();
    // For each thing he lacks, the first entry of the window's list is tapped. Half a second lets
    // the window fill its list, and the two seconds afterwards give a late jump to a building time
    // to show itself.
    for (auto* lacking : {"1101", "1301", "1308"}) {
        auto offer = New<RequiredItemOpenData>();
        offer->needProp = {ItemCount::Of(lacking, 1)};
        ItemModule->ShowRequiredItemWindow(offer);
        Play(0.5f);
        RequiredItemWindow::Instance()->Asset()->FindComponent<PropRequiredSelectUI>()->GetListAT()[0]->OnClick();
        Play(2);
        EXPECT_FALSE(InputControlModule->IsBuildingMode()) << lacking;
        EXPECT_FALSE(InputControlModule->GetSelectingCellObject()) << lacking;
    }
}

// Four numbers of frames, each on the way there and on the way home, make eight runs against one
// baseline. Each run ends in his town, where the next one starts.
TEST_F(Visits, CanEndInEveryMoment) {
    Begin();
    const auto before = Save();
    const string island = before.Get("DataFactory_BuildingDiskData");
    for (int frames : {0, 2, 20, 125})
        for (const bool isGoingHome : {false, true}) {
            SCOPED_TRACE(Format("{0} {1}", frames, isGoingHome));
            Visit(Ripple);
            // For the way home the visit is completed first, so the frames count from BackHome()
            // and not from the departure.
            if (isGoingHome) {
                WaitForTown();
                FriendModule->BackHome();
            }
            for (int i = 0; i < frames; ++i) Frame::Step();
            // This stands for being killed in this very frame: the records ready to be saved must
            // hold his own island, even while another one is on the screen.
            EXPECT_EQ(DataFactory::GetSaveJsonDataMap().Get("DataFactory_BuildingDiskData"), island);
            PlayerLeft::Leave();
            Play(1);
            EXPECT_TRUE(Visitor::View->IsCurrentView<MainMenuView>());
            EXPECT_EQ(Difference(before, Save()), "");
            Enter();
            EXPECT_EQ(Difference(before, Save()), "") << "back in his town";
        }
}

TEST_F(Visits, LeadOnToOthersAndToOtherPlaces) {
    SignUp(Slate);
    SignIn(Slate);
    Enter();
    // The kind of building that has id "1" on her island is noted while she is at home. His island
    // has an object "1" as well, so its kind tells later whose town was built.
    const string
        slate = NetModule->SystemId(),
        hers =
            DataFactory::Instance()->buildingDiskData->GetBuildingSaveData()->GetDynamicCellObjectSaveData("1")->buildingObjectId;
    // Her save has to be with the services before she logs out, and both before Begin() signs
    // Russet in; the visit can only show what was uploaded.
    OwnServices::Get(NetModule->UploadPlayerSaveData(true));
    OwnServices::Get(NetModule->CheckLogOut());
    Begin();
    const auto before = Save();
    Visit(Ripple);    // two taps are one visit
    // Both requests are made before either is awaited, and from Ripple's island instead of from
    // home. Both must succeed and lead to Slate.
    const auto first = FriendModule->RequestVisitFriend(slate), second = FriendModule->RequestVisitFriend(slate);
    EXPECT_TRUE(OwnServices::Get(first) && OwnServices::Get(second));
    WaitForTown();
    EXPECT_EQ(SceneBuildModule->GetWendleGameUserId(), slate);
    EXPECT_EQ(Host(), FriendModule->visitFriendData->PlayerName());
    EXPECT_EQ(SceneBuildModule->GetCellObjectByUId("1")->buildingObjectId, hers);

    string talks;                           // what he earns there is told at home
    PlayModule->SetIsClipBuilding(true);    // so is the opening of a house whose ribbon he cut just before
    EXPECT_FALSE(PlayModule->NotCanControl());
    // The action notes where it ran. As the text must be exactly "home" in the end, it may run
    // neither on the island nor twice. It also takes back the ribbon state, and end() tells the
    // list that it is done.
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [&](CheckActionEnd end) {
        talks += SceneBuildModule->IsFriendMode() ? "abroad" : "home";
        PlayModule->SetIsClipBuilding(false);
        end();
    }});
    const auto sea = New<Entity>("sea");
    // He sails straight from Slate's island without going home first; the outing itself has to end
    // friend mode and leave his save alone.
    Outing::GoTo({.scene = sea});
    Play(2);
    EXPECT_FALSE(SceneBuildModule->IsFriendMode());
    EXPECT_EQ(Difference(before, Save()), "") << "at sea";
    Outing::GoHome();
    WaitForTown();
    Play(4);
    EXPECT_EQ(talks, "home");
    SceneBuildModule->CheckSave();
    EXPECT_EQ(Difference(before, Save()), "") << "home from the sea";
    // The other way round: a visit that starts at sea has to bring the main scene back. The equal
    // counts at the end show that no object of an earlier place is left and none is missing.
    Outing::GoTo({.scene = New<Entity>("sea")});
    Visit(Ripple);
    EXPECT_TRUE(TumbroSceneInput::Instance()->GetMainSceneIsActive());
    WaitForTown();
    EXPECT_EQ(SceneBuildModule->GetCellObjects().Count(), SceneBuildModule->GetDynamicCellObjectSaveDatas().Count());
}

/// A save is what its player's device has written, or somebody else in his name.
TEST_F(Visits, ShowWhatIsKnownOfAStrangersSave) {
    SignUp(Slate);
    SignIn(Slate);
    const string slate = NetModule->SystemId();
    OwnServices::Get(NetModule->CheckLogOut());
    const auto write = [&](const char* record, const char* text) {
        Store(Slate, "GameSaveData", string("DataFactory_") + record, text);
    };
    // Of the five buildings only "3" and "4" can be shown: "1" is null, "2" has an id that the
    // tables don't know, and "5" lies at x 99999, far off the map. Z103 has a proper place but is
    // marked as recovered, so this obstacle must not appear. The ground holds a null and a point
    // outside the map.
    write("BuildingDiskData",
        R"({"buildingSaveDatas":{"0":{"mapVerNumber":4,"groundObjectSaveDatas":[null,{"point":{"x":-9,"y":99999}}],
        "staticCellObjectSaveDatas":{"Z101":null,"Z102":{"point":{"x":99999,"y":-5},"isRecovery":true},"Z103":{"point":{"x":42,"y":48},"isRecovery":true}},
        "dynamicCellObjectSaveDatas":{"1":null,"2":{"buildingObjectId":"ofTheNextVersion","point":{"x":50,"y":40}},"3":{"buildingObjectId":"2010","point":{"x":50,"y":40}},
        "4":{"buildingObjectId":"3003","point":{"x":53,"y":22}},"5":{"buildingObjectId":"2010","point":{"x":99999,"y":1}}}}}})");
    // Here 99999 boats are unlocked but three are listed, one of them null and the others with a
    // null or unknown wish. Field "3" stands on the island, but its crop is unknown and has to
    // count as no crop.
    write("SLGDiskData",
        R"({"SaveDataVer":1,"unlockShipCount":99999,"shipDatas":[null,{"needItems":[null]},{"needItems":[{"itemCount":{"ItemId":"nothing","Count":1}}]}],
        "farmDataList":{"3":{"combineId":"nothing"},"9":null},"produceSequenceDataMap":{"4":[null]},"timeDataMap":{"Produce_3_0":null}})");
    Begin();
    const auto before = Save();
    Visit(slate);
    WaitForTown();
    Play(3);    // the clock ticks there, too
    EXPECT_EQ(Join(SceneBuildModule->GetCellObjects().Select([](auto& object) { return object->GetUId(); }), " "), "3 4");
    EXPECT_FALSE(SceneBuildModule->GetCellObjectByUId("Z103", BuildingType::ObstacleObject));
    EXPECT_FALSE(SLGModule->HasFarmItem("3"));
    EXPECT_EQ(Difference(before, Save()), "");
}

/// What he reads when he can't go there. He stays where he is.
TEST_F(Visits, EndWithASentence) {
    const HeardLog log{"重新加载数据异常", "no answer about", "未找到数据", "Connection refused"};
    SignUp(Slate);
    SignIn(Slate);
    const string slate = NetModule->SystemId();
    OwnServices::Get(NetModule->CheckLogOut());
    Begin();
    const string russet = NetModule->SystemId();
    // Joins the texts of all the messages on show, so a second sentence beside the expected one
    // fails the comparison, and an empty result means that he was told nothing.
    const auto read = [] {
        string all;
        for (auto& line : TopMiddleMessage::This()->FindComponents<TextUI>()) all += line->textUI->CurrentText();
        return all;
    };
    // One refused visit: the request answers false, the sentence appears within a second, and he
    // is still in his own town with no window open.
    const auto expect = [&](const string& playerId, const string& sentence) {
        SCOPED_TRACE(sentence);
        Play(4);    // the last one has gone
        EXPECT_FALSE(OwnServices::Get(FriendModule->RequestVisitFriend(playerId)));
        Play(1);
        EXPECT_EQ(read(), sentence);
        EXPECT_TRUE(Visitor::View->IsCurrentView<LevelSceneView>());
        EXPECT_FALSE(SceneBuildModule->IsFriendMode() || Visitor::Window->HasShowWindow());
    };
    // A visit to himself is refused without a word.
    expect(russet, "");
    expect("0123456789ab", "账号已注销");
    expect(slate, "他的小岛还在打扫，过些天就能去做客啦！");    // she has never been in her town
    // Each obstacle is removed before the next is set up, so one sentence is tested at a time.
    // Slate still has no island to show, so these answers must win over the one about her
    // unfinished island.
    Store(Slate, "UserData", "BlockedList", ToJson(List<string>{russet}));
    expect(slate, "您已被对方加入黑名单");
    Store(Slate, "UserData", "BlockedList", "[]");
    Store(Russet, "UserData", "BlockedList", ToJson(List<string>{slate}));
    expect(slate, "对方已在黑名单");
    Store(Russet, "UserData", "BlockedList", "[]");
    Store(Slate, "UserData", "RefusesVisitors", true);
    expect(slate, "这座小岛只招待好友。");
    // Each kind of request fails alone and is restored before the other is tried. Both lead to the
    // same sentence, and Ripple can be reached again afterwards.
    for (auto* kind : {"query", "load"}) {
        Fault("refuse", kind, 100);
        expect(Ripple, "暂时联系不上，请稍后再试。");
        Fault("refuse", kind, 0);
    }

    Visit(Ripple);
    WaitForTown();
    services.Kill();    // home he comes in any case, at once
    FriendModule->BackHome();
    // No frame has passed since BackHome(), so he has left the island without waiting for the
    // services. His town then has to be rebuilt without them.
    EXPECT_FALSE(SceneBuildModule->IsFriendMode());
    WaitForTown();
    EXPECT_TRUE(SceneBuildModule->GetCellObjectByUId("1"));
}
