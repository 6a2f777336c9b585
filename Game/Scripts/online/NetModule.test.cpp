/*
 * Plays whole sessions against test services and checks what ends up there, on this device and in
 * the running game. The usual round signs an account up and in, changes its save with SetLevel and
 * reads back what the services hold. In between, Fault makes them refuse, garble or leave open a
 * kind of request, and a count of 0 ends that. Tests wait for IsSaved before the step that
 * matters, so that only later changes are still unsent. OnTwoDevices adds a second device, while
 * the KeptSave tests work on the file alone.
 */
#include "online/NetModule.h"
#include "Tests/OnlineGame.h"
#include "account/anti/AntiSaveDB.h"
#include "account/login/UserBindingWindow.h"
#include "account/service/NetDataModule.h"
#include "graphics/Texture.h"
#include "online/KeptSave.h"
#include "online/LCUserData.h"
#include "production/SLGModule.h"
#include "progress/TimeModule.h"
#include "script/Program.h"
#include "town/build/InputControlModule.h"
#include "town/map/LCTextureData.h"
#include "ui/AlertWindow.h"
#include "ui/LocalizationLabel.h"
#include "util/FileControll.h"

using WendleGameService::NoAnswer;

TEST_F(Online, EachAccountHasItsOwnGame) {
    SignUp(Russet);
    SignIn(Russet);
    SetLevel(7);
    ASSERT_TRUE(IsSaved());
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":7")) << StoredPlayer();
    EXPECT_EQ(Stored(Russet, "UserData", "Level"), "7");
    EXPECT_FALSE(NetModule->GetSystemUser()->objectId().empty());

    SetLevel(8);    // in the last moment
    // Nothing waits for an upload after the change to 8, so signing out must itself see to it that
    // the last change is sent.
    OwnServices::Get(NetModule->CheckLogOut());
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":8"));
    EXPECT_FALSE(NetModule->IsInited());

    SignUp(Slate);
    SignIn(Slate);
    EXPECT_EQ(Level(), 1);
    SetLevel(2);
    ASSERT_TRUE(IsSaved());
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":8")) << "it belongs to somebody else";
    OwnServices::Get(NetModule->CheckLogOut());

    // Slate has played on the same device in between, so the 8 shows that neither player's records
    // leak into the other's game.
    SignIn(Russet);
    EXPECT_EQ(Level(), 8);
}

/// Others hear of a name at the next upload, whatever became of the first answer. One from before there were rules must
/// not keep the rest back.
TEST_F(Online, ANameThatOthersMissedComesWithTheNextSave) {
    SignUp(Russet);
    SignIn(Russet);
    const auto record = DataFactory::Instance()->PlayerDiskData;
    record->NameSeted();
    // The row must read 栗子 after both rounds, though the second name holds more than that. The
    // level goes up each time, which shows that the rest of the row is sent along with such a
    // name.
    for (auto* name : {"栗子", "100% <b>栗/子!"}) {
        record->SetPlayerName(name);
        SetLevel(Level() + 1);
        ASSERT_TRUE(IsSaved());
        Play(1);
        EXPECT_EQ(Stored(Russet, "UserData", "PlayerName"), "栗子");
        EXPECT_EQ(Stored(Russet, "UserData", "Level"), Text(Level()));
    }
}

TEST_F(Online, ChildrenAtOneDeviceHaveAnHourEach) {
    for (auto* name : {Russet, Slate}) {
        SignUp(name);
        SignIn(name);
        // For the second account these must be 0 and false, although the first has just stored
        // 3600 and true on this device.
        EXPECT_EQ(AntiSaveDB::PlaySeconds(), 0);
        EXPECT_FALSE(AntiSaveDB::HasAgreePrivacy());
        AntiSaveDB::PlaySeconds(3600);
        AntiSaveDB::HasAgreePrivacy(true);
        OwnServices::Get(NetModule->CheckLogOut());
    }
    // The hour must outlast the sign-out and another's session, or signing out and in again would
    // give a child a new one.
    SignIn(Russet);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 3600);
}

TEST_F(Online, ASaveThatCouldNotBeReadStaysAsItIs) {
    const HeardLog log{
        "未找到数据", "no answer about the rows of GameSaveData", "JSON解析失败", "no answer within 20 s", "云存储查询超时"};
    SignUp(Russet);
    SignIn(Russet);
    SetLevel(7);
    ASSERT_TRUE(IsSaved());
    OwnServices::Get(NetModule->CheckLogOut());
    const string before = StoredPlayer();
    // Three ways to miss the save: a refusal, an answer that cannot be parsed, and none at all.
    // None of them may pass for an account without a save.
    for (auto* fault : {"refuse", "garble", "hang"}) {
        Fault(fault, "load", 100);
        Ask(Russet);
        ASSERT_TRUE(Wait([] { return Visitor::user->IsLoginOnline(); })) << fault;
        ASSERT_TRUE(Wait([] { return !NetModule->IsLogining; })) << fault;
        EXPECT_FALSE(NetModule->IsInited()) << fault;
        // Changes records that were never loaded and saves them on this device at once. The 12
        // seconds that follow give an upload time to happen, and still the stored text must not
        // change.
        SetLevel(2);
        Visitor::SaveData()->Default()->SaveDataNow();
        Play(12);
        EXPECT_EQ(StoredPlayer(), before) << fault;
        Fault(fault, "load", 0);
        driver->OnLoginSuccess();    // what the alert offers
        ASSERT_TRUE(Wait([] { return NetModule->IsInited() && !NetModule->IsLogining; })) << fault;
        // The stored 7 comes back, not the 2 set meanwhile, so what was done to unloaded records
        // is not taken for unsent progress either.
        EXPECT_EQ(Level(), 7) << fault;
        OwnServices::Get(NetModule->CheckLogOut());
    }
}

TEST_F(Online, NothingIsLostWhenASaveDoesNotArrive) {
    const HeardLog log{"保存数据失败", "the save has not arrived", "JSON解析失败", "no answer within 20 s"};
    SignUp(Russet);
    SignIn(Russet);
    int level = 1;
    for (auto* fault : {"refuse", "garble", "hang"}) {
        ASSERT_TRUE(IsSaved());
        Fault(fault, "save");
        // The level rises to 2, 3 and 4, so each round looks for a number that no earlier upload
        // can have stored.
        SetLevel(++level);
        // Waits until the change counts as unsent; otherwise the next check could pass on the
        // state from before it.
        ASSERT_TRUE(Wait([] { return !NetModule->IsSaved(); }));
        EXPECT_TRUE(IsSaved() || IsSaved()) << fault;    // a question waits 20 s, and the next try 10
        EXPECT_TRUE(Contains(StoredPlayer(), Format("\"level\":{0}", level))) << fault;
    }
}

TEST_F(Online, WhatWasNotSentWaitsForItsPlayer) {
    const HeardLog log{"保存数据失败", "the save has not arrived"};
    SignUp(Russet);
    SignUp(Slate);
    SignIn(Russet);
    SetLevel(5);
    ASSERT_TRUE(IsSaved());

    Fault("refuse", "save", 1000);    // a long outage, and he leaves in the middle of it
    SetLevel(6);
    // Signing out must come to an end though the 6 cannot be sent, and the 6 must stay behind on
    // this device for Russet.
    OwnServices::Get(NetModule->CheckLogOut());
    Fault("refuse", "save", 0);
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":5"));
    // Slate's turn shows that the kept 6 is not loaded for whoever comes next.
    SignIn(Slate);
    EXPECT_EQ(Level(), 1);
    ASSERT_TRUE(IsSaved());
    OwnServices::Get(NetModule->CheckLogOut());
    // The services still hold the 5 that the 6 grew from, so it is taken up without a question and
    // sent now.
    SignIn(Russet);
    EXPECT_EQ(Level(), 6);
    ASSERT_TRUE(IsSaved());
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":6"));
}

// Plays out a clash between two devices. Its helpers read the question in the alert window and
// write into the services as another device would.
struct OnTwoDevices : Online {
    static string Question() {
        const auto window = AlertWindow::Instance();
        // Empty while no window is open, so IsAsked can go on asking until the alert comes up.
        return window->IsOpen() ? window->Asset()->Find("descLabel")->GetComponent<LocalizationLabel>()->CurrentText() : "";
    }
    static bool IsAsked(const string& words) {
        return Wait([&] { return Contains(Question(), words); });
    }
    /// The game there goes on from what it has found. Then he signs in here again.
    void PlayElsewhere(const string& stamp, const string& record, const string& text) {
        SignInElsewhere(Russet);
        // The new stamp matters as much as the record: KeptSave::Take looks for it among the
        // stamps kept here, and one that is unknown means somebody has played elsewhere.
        Store(Russet, "GameSaveData", "UploadDateTime", stamp);
        Store(Russet, "GameSaveData", "DataFactory_" + record, text);
        // A question to the services is how this device hears of the other sign-in. The alert has
        // to be confirmed before he signs in again.
        Visitor::user->GetAccountInfo();
        ASSERT_TRUE(IsAsked("已在其他设备登录"));
        AlertWindow::Instance()->OnConfirm();
        Ask(Russet);
    }
};

TEST_F(OnTwoDevices, HeKeepsTheSaveThatHeChooses) {
    SignUp(Russet);
    SignIn(Russet);
    // Tries both answers. The flag also serves as the stamp, and since its two texts differ, the
    // second round brings a new one as well.
    for (const bool isOwn : {true, false}) {
        SetLevel(5);
        ASSERT_TRUE(IsSaved());
        // No waiting for the upload here: this device is to hold an unsent 7 over the stored 5
        // when the other one writes 20.
        SetLevel(7);
        PlayElsewhere(Text(isOwn), "PlayerDiskData", R"({"level":20,"isInit":true})");
        ASSERT_TRUE(IsAsked("这台设备：7级")) << Question();
        EXPECT_TRUE(Contains(Question(), "别的设备：20级")) << Question();
        EXPECT_FALSE(NetModule->IsInited()) << "nothing is loaded before he has chosen";
        if (isOwn) AlertWindow::Instance()->OnConfirm();
        else AlertWindow::Instance()->OnCancle();
        ASSERT_TRUE(Wait([] { return NetModule->IsInited() && !NetModule->IsLogining; }));
        EXPECT_EQ(Level(), isOwn ? 7 : 20);
        ASSERT_TRUE(IsSaved());
        EXPECT_TRUE(Contains(StoredPlayer(), Format("\"level\":{0}", Level())));
        const auto aside = FileControll::GetFolderFiles(Profile::Path("SaveData"));
        ASSERT_FALSE(aside.IsEmpty());
        // The save he turned down is put aside, not thrown away: the last file holds 20 when he
        // keeps his 7, and 7 when he takes the 20.
        const auto other = FromJson<Dictionary<string, string>>(*ReadFile(aside.Last()));
        EXPECT_TRUE(Contains(other.Get("DataFactory_PlayerDiskData"), isOwn ? "\"level\":20" : "\"level\":7"));
    }
}

TEST_F(OnTwoDevices, HeIsAskedAgainAlsoAboutTheShorterGame) {
    const HeardLog log{"保存数据失败", "查询存档数据失败", "the save has not arrived"};
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    SetLevel(7);
    // This time the other save differs by its play time, 100000 seconds or nearly 28 hours, and
    // not by a higher level.
    PlayElsewhere("second", "TimeData", R"({"playGameTime":100000})");
    ASSERT_TRUE(IsAsked("接着玩哪一份")) << Question();
    // He picks his own save, but it cannot be sent, so his choice stands on this device alone
    // while he plays on to 8.
    Fault("refuse", "save", 1000);
    AlertWindow::Instance()->OnConfirm();
    ASSERT_TRUE(Wait([] { return NetModule->IsInited() && !NetModule->IsLogining; }));
    SetLevel(8);
    Play(12);
    // A third stamp turns up before that choice has reached the services. His earlier answer must
    // not settle the new clash, so the 8 is offered again.
    PlayElsewhere("third", "PlayerDiskData", R"({"level":20,"isInit":true})");
    EXPECT_TRUE(IsAsked("这台设备：8级")) << Question();
}

TEST_F(OnTwoDevices, AnOlderGameDoesNotOfferToReplaceTheSaveOfANewerOne) {
    const HeardLog log{"is of version 99", "is from a newer game"};
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    SetLevel(7);
    // This game cannot read version 99. Offering a choice could put an older save in its place, so
    // he is told to update first.
    PlayElsewhere("second", "PlayerDiskData", R"({"SaveDataVer":99,"level":30})");
    EXPECT_TRUE(IsAsked("请先更新游戏")) << Question();
}

TEST_F(Online, OnePlayerHasOneRow) {
    const HeardLog log{"未找到数据", "数据加载失败", "no answer about"};
    SignUp(Russet);
    SignIn(Russet);
    const string row = NetModule->GetSystemUser()->objectId();
    OwnServices::Get(NetModule->CheckLogOut());
    Fault("refuse", "query", 100);
    Ask(Russet);
    ASSERT_TRUE(Wait([] { return Visitor::user->IsLoginOnline() && !NetModule->IsLogining; }));
    EXPECT_FALSE(NetModule->IsInited()) << "nobody knows whether there is a row";
    // It has to throw: an empty result would mean that he has no row, and a second one could be
    // made beside the first.
    EXPECT_THROW(OwnServices::Get(NetModule->FindUserData(Visitor::user->UserId())), NoAnswer);
    Fault("refuse", "query", 0);
    driver->OnLoginSuccess();
    ASSERT_TRUE(Wait([] { return NetModule->IsInited() && !NetModule->IsLogining; }));
    // The same id shows that the failed sign-in has left no new row behind.
    EXPECT_EQ(NetModule->GetSystemUser()->objectId(), row);

    // Both searches start before either is awaited and must still end in one object; with two, a
    // change to one would be missing in the other.
    auto one = NetModule->FindUserData(Visitor::user->UserId(), true),
         other = NetModule->FindUserData(Visitor::user->UserId(), true);
    EXPECT_EQ(OwnServices::Get(one), OwnServices::Get(other));
    const string number = OwnServices::Get(NetModule->GetPlayerUIDNmuber());
    EXPECT_FALSE(number.empty());
    EXPECT_EQ(Stored(Russet, "UserData", "UIDNum"), number);
}

TEST_F(Online, WhatIsBuiltIsSentAtOnce) {
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    InputControlModule->isBuildingMode = true;
    SetLevel(4);    // in building mode the usual saves wait ..
    Play(10);
    EXPECT_FALSE(Contains(StoredPlayer(), "\"level\":4"));
    // IsSafe asks for less than IsSaved: the 4 has not gone up, but it lies on this device, and
    // that is enough.
    EXPECT_TRUE(NetModule->IsSafe()) << "the game may end while he looks for a house";
    SetLevel(5);    // .. but a building was put down
    // The argument is forceUpload, which does not wait for building mode to end.
    OwnServices::Get(NetModule->UploadPlayerSaveData(true));
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":5"));
}

TEST_F(Online, WhatABugReportHasWrittenIsSentToo) {
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    SetLevel(6);
    // Writing out the records for another purpose must not count as sending them, or the 6 would
    // wait for a change that never comes.
    DataFactory::GetSaveJsonDataMap();    // nothing has changed since, and nothing changes any more
    EXPECT_TRUE(Wait([] { return NetModule->IsSaved(); }));
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":6"));
}

TEST_F(Online, WhoClosesTheWindowLosesNothing) {
    SignUp(Russet);
    SignIn(Russet);
    SetLevel(7);
    ASSERT_TRUE(IsSaved());
    SetLevel(8);    // and in the same second he has enough
    Scene::TellQuit();
    // A single step of zero seconds leaves no time for an answer, so the 8 must be written on this
    // device as soon as quitting is told.
    Frame::Step(0);
    const auto found = KeptSave::Take(Visitor::user->UserId(), Stored(Russet, "GameSaveData", "UploadDateTime"), {});
    EXPECT_EQ(found.progress, KeptSave::Progress::Continues);
    EXPECT_TRUE(Contains(found.texts.Get("DataFactory_PlayerDiskData"), "\"level\":8"));
    ASSERT_TRUE(Wait([] { return Program::farewell->IsDone(); }));    // the program waits for it, too
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":8")) << "another device has it as well";
    // Once the 8 has been sent, the kept copy is given up. Left there, it would turn up at the
    // next sign-in as old progress.
    EXPECT_TRUE(KeptSave::Take(Visitor::user->UserId(), "", {}).texts.IsEmpty());
}

TEST_F(Online, WhoClosesTheWindowDoesNotWaitForTheRanking) {
    const HeardLog log{"未找到数据", "保存数据失败", "no answer about the rows of ProductionRankingData"};
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    // Queries hang, saves do not: the search for the ranking row is stuck, and the save must not
    // queue behind it in the 2 seconds left.
    Fault("hang", "query", 100);
    SLGModule->AddScorecard(10);
    SetLevel(8);
    Scene::TellQuit();
    Play(2);    // so long the program waits
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":8"));
}

/// What lies here since the outage is older than what has just arrived, and nobody else has played.
TEST_F(Online, WhoLosesPowerBeforeTheAnswerIsNotAskedAboutHisOwnSave) {
    const HeardLog log{"保存数据失败", "查询存档数据失败", "the save has not arrived"};
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    const auto play = [](int level) {
        DataFactory::Instance()->timeData->AddPlayGameTime(60);
        SetLevel(level);
        Play(6);
    };
    // The refused 5 stays in the file. The 6 after it does arrive, but its answer is held back, so
    // this device cannot know that.
    Fault("refuse", "save");
    play(5);
    services.Order(R"({"order":"late","kind":"save","count":1,"delay":60000})");
    play(6);
    ASSERT_TRUE(Wait([this] { return Contains(StoredPlayer(), "\"level\":6"); }));
    // The stored stamp now belongs to the 6. It must be among the kept stamps though no answer
    // confirmed it, or his own save would look like another device's.
    const auto found = KeptSave::Take(Visitor::user->UserId(), Stored(Russet, "GameSaveData", "UploadDateTime"), {});
    EXPECT_EQ(found.progress, KeptSave::Progress::Continues);
}

TEST_F(Online, APictureTakesThePlaceOfTheOneBefore) {
    SignUp(Russet);
    SignIn(Russet);
    // Two different pictures, 2 and 3 wide, go under one name. Getting the same result for both
    // shows that the second lies where the first did.
    auto store = [](int width) {
        return OwnServices::Get(LCTextureData::Store(
            New<Texture>(width, 1), Format("UserMap_{0}_1_Preview", Visitor::user->UserId()), "BlueprintPreview"));
    };
    const string first = store(2);
    EXPECT_FALSE(first.empty());
    EXPECT_EQ(store(3), first);
}

TEST_F(Online, DeletingASaveLasts) {
    const HeardLog log{"保存数据失败", "the save is not replaced", "JSON解析失败", "no answer within 20 s"};
    SignUp(Russet);
    SignIn(Russet);
    SetLevel(7);
    ASSERT_TRUE(IsSaved());
    for (auto* fault : {"refuse", "garble", "hang"}) {    // without an answer the island stays, here and there
        // An unreadable answer may come after the deletion was done, so the whole save must go up
        // again for the stored 7 to hold.
        Fault(fault, "save");
        EXPECT_FALSE(OwnServices::Get(NetModule->DeleteSave())) << fault;
        EXPECT_EQ(Level(), 7) << fault;
        EXPECT_TRUE(IsSaved() || IsSaved()) << fault;
        EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":7")) << fault;
    }
    // The last save of a game that was killed arrives only now
    Store(Russet, "GameSaveData", "DataFactory_PlayerDiskData", R"({"level":9,"isInit":true})");
    // The deletion must clear what the services hold now, the 9 included, and not only what this
    // device has last sent.
    EXPECT_TRUE(OwnServices::Get(NetModule->DeleteSave()));
    EXPECT_EQ(StoredPlayer(), "");
    // The new island begins only with LoadPlayer; until then the records in memory are still those
    // of the deleted one.
    OwnServices::Get(NetModule->LoadPlayer());
    EXPECT_TRUE(NetModule->IsInited());
    EXPECT_EQ(Level(), 1);
}

TEST_F(Online, WhoClosesTheWindowWhileHisSaveIsDeletedKeepsAllOfIt) {
    const HeardLog log{"保存数据失败", "the save is not replaced"};    // its answer doesn't come before the game's end
    SignUp(Russet);
    SignIn(Russet);
    SetLevel(7);
    ASSERT_TRUE(IsSaved());
    services.Order(R"({"order":"late","kind":"save","count":1,"delay":5000})");    // it is done, and he can't know
    const auto deleting = NetModule->DeleteSave();
    // The 7 is gone from the services while the answer is held back, so the window closes before
    // DeleteSave can know how it went.
    ASSERT_TRUE(Wait([&] { return !Contains(StoredPlayer(), "\"level\":7"); }));
    Scene::TellQuit();
    Frame::Step(0);
    const auto found = KeptSave::Take(Visitor::user->UserId(), Stored(Russet, "GameSaveData", "UploadDateTime"), {});
    EXPECT_EQ(found.progress, KeptSave::Progress::Continues);
    // All keys must be there, not just what changed lately: the services hold an empty save now,
    // so whatever is missing here cannot be had from them.
    for (auto& key : DataFactory::GetSaveDataKey())
        EXPECT_FALSE(found.texts.Get(key).empty()) << key << " would be a new one on the old island";
}

TEST_F(Online, AnotherSaveTakesThePlaceOfThePresentOneOrNothingChanges) {
    const HeardLog log{"保存数据失败", "the save is not replaced", "JSON解析失败"};
    SignUp(Russet);
    SignIn(Russet);
    SetLevel(3);
    // A copy, so that the change to 7 does not reach into it. It stays at level 3 and is the save
    // he goes over to later.
    const auto other = Dictionary<string, string>(DataFactory::GetSaveJsonDataMap());
    SetLevel(7);
    ASSERT_TRUE(IsSaved());
    for (auto* fault : {"refuse", "garble"}) {    // with the second it has arrived: what he has now goes there again
        Fault(fault, "save");
        EXPECT_FALSE(OwnServices::Get(NetModule->ReplaceSave(other))) << fault;
        EXPECT_EQ(Level(), 7) << fault;
        EXPECT_TRUE(IsSaved() || IsSaved()) << fault;
        EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":7")) << fault;
    }
    EXPECT_TRUE(OwnServices::Get(NetModule->ReplaceSave(other)));
    SetLevel(9);    // these records are nobody's any more
    OwnServices::Get(NetModule->LoadPlayer());
    // The 9 set after the replacement is dropped. Had it been sent, it would have overwritten the
    // 3 that has just been put there.
    EXPECT_EQ(Level(), 3);
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":3"));
}

TEST_F(Online, WhoLeavesWhenNobodyAnswersIsOutSoon) {
    const HeardLog log{"no answer within 20 s"};
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    SetLevel(7);
    // Everything hangs now, and a single question may wait 20 seconds. Staying under 12 means that
    // signing out stops waiting before that.
    Fault("hang", "all", 100);
    const double start = Frame::unscaledTime;
    OwnServices::Get(NetModule->CheckLogOut());
    EXPECT_LT(Frame::unscaledTime - start, 12);
    Fault("hang", "all", 0);
    SignIn(Russet);
    EXPECT_EQ(Level(), 7);
    for (auto* line : {"保存数据失败", "the save has not arrived"})
        log.Count(line);    // if it was the save itself that nobody answered
}

TEST_F(Online, ASaveOfANewerGameStaysAsItIs) {
    const HeardLog log{"is of version 99", "is from a newer game"};
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    OwnServices::Get(NetModule->CheckLogOut());
    // The key aquarium stands for what only the newer game knows. The whole text is compared at
    // the end, so a rewrite that kept level 30 but lost this key would be noticed.
    const string newer = R"({"SaveDataVer":99,"level":30,"aquarium":7})";
    Store(Russet, "GameSaveData", "DataFactory_PlayerDiskData", newer);
    Ask(Russet);
    ASSERT_TRUE(Wait([] { return Visitor::user->IsLoginOnline() && !NetModule->IsLogining; }));
    EXPECT_FALSE(NetModule->IsInited());
    SetLevel(2);
    Play(12);
    EXPECT_EQ(StoredPlayer(), newer);
}

/// The host has not updated yet, and this game stores something more.
TEST_F(Online, OlderServicesStoreAllTheRest) {
    const HeardLog log{"没有这样的数据：Motto", "没有这样的数据：Song"};
    SignUp(Russet);
    SignIn(Russet);
    auto own = NetModule->GetSystemUser();
    // The services turn down both unknown names, so TrySave must leave out more than one before
    // the signature gets through.
    own->SetString("Motto", "Slowly!");
    own->SetString("Song", "The tide");
    own->Signature("Wheat first.");
    EXPECT_TRUE(OwnServices::Get(own->TrySave()));
    EXPECT_EQ(Stored(Russet, "UserData", "Signature"), "Wheat first.");
    // The names left out must not keep the row marked as changed, or it would wait for a save that
    // cannot succeed.
    EXPECT_FALSE(own->IsDirty());
    EXPECT_FALSE(own->refusal);

    // Somebody else is faster: the change is made anew as a whole, and not left out as done
    Store(Russet, "UserData", "Signature", "Berries first.");
    EXPECT_TRUE(OwnServices::Get(own->ChangeShared({nullptr, [own] {
        // Runs again after a clash. Motto must be back at its old value by then, or this line
        // would take the first attempt for done and the tea would be lost. The second run appends
        // to the other's text, giving "Berries first. Then tea."
        if (own->GetString("Motto") == "Quickly!") return false;
        own->SetString("Motto", "Quickly!");
        own->Signature(own->Signature() + " Then tea.");
        return true;
    }})));
    EXPECT_EQ(Stored(Russet, "UserData", "Signature"), "Berries first. Then tea.");
}

TEST_F(Online, APlayerWithoutARowIsNotBanned) {
    SignUp(Russet);
    SignIn(Russet);
    // The row goes away under the running game. IsBaned must take that for a no, neither for a yes
    // nor for an error.
    OwnServices::Get(Visitor::NetDataModule->DeleteTableData("UserData", NetModule->GetSystemUser()->objectId()));
    EXPECT_FALSE(OwnServices::Get(NetModule->IsBaned()));
}

TEST(KeptSave, TheOneBeforeTakesThePlaceOfADamagedFile) {
    const HeardLog log{"unsent_anna.json"};
    auto kept = New<KeptSave>();
    for (auto* level : {"6", "7"}) {
        kept->Keep("anna", {.stamps = {"s1"}, .texts = {{"Player", level}}});
        // Waiting after each text makes two separate writes, so 7 lies in the file and 6 is the
        // one before.
        OwnServices::Get(kept->WhenWritten());
    }
    const string path = Profile::Path("unsent_anna.json");
    const auto level = [](const KeptSave::Found& found) {
        return found.progress == KeptSave::Progress::Continues ? found.texts.Get("Player") : "none";
    };
    EXPECT_EQ(level(KeptSave::Take("anna", "s1", {})), "7");
    // A text broken off in the middle. Take falls back to the 6 and puts the damaged text aside
    // under .broken, where it can still be read.
    WriteFileSafely(path, "{\"player\":\"an");
    const auto found = KeptSave::Take("anna", "s1", {});
    EXPECT_TRUE(found.wasBroken);
    EXPECT_EQ(level(found), "6");
    EXPECT_EQ(ReadFile(path + ".broken"), "{\"player\":\"an");
    WriteFileSafely(path, R"({"player":"anna","stamps":["s1"],"texts":{"Player":"8"}})");
    EXPECT_EQ(level(KeptSave::Take("anna", "s1", {})), "8") << "as older games wrote it";
    kept->Forget("anna");
    OwnServices::Get(kept->WhenWritten());
    // Forget has to remove the older copy too, or Take would fall back to it and revive what was
    // given up.
    EXPECT_EQ(level(KeptSave::Take("anna", "s1", {})), "none");
}

TEST(KeptSave, AsksOnlyWhereTwoHavePlayed) {
    using enum KeptSave::Progress;
    // The two differ in Items alone, 300 against 340, so a conflict does not need a difference in
    // level.
    const Dictionary<string, string> stored{{"Player", "5"}, {"Items", "300"}}, own{{"Player", "5"}, {"Items", "340"}};
    // The file is kept under s1 each time. A stored s1 means nothing newer has arrived, and s2
    // that another device has written; isPlayed and the texts then decide whether there is
    // something to ask.
    const struct {
        string stamp;
        bool isPlayed;
        Dictionary<string, string> texts;
        KeptSave::Progress expected;
        const char* why;
    } cases[] = {
        {"s1", true, own, Continues, "nobody has played elsewhere"},
        {"s2", true, own, Conflict, "both have"},
        {"s2", false, own, Nothing, "here he has only signed in"},
        {"s2", true, stored, Nothing, "they are equal"},
        {"s2", true, {{"Items", "340"}}, Nothing, "half a save of an older game"},
    };
    auto kept = New<KeptSave>();
    for (auto& [stamp, isPlayed, texts, expected, why] : cases) {
        kept->Keep("anna", {{"s1"}, isPlayed, texts});
        OwnServices::Get(kept->WhenWritten());
        EXPECT_EQ(KeptSave::Take("anna", stamp, stored).progress, expected) << why;
    }
}

TEST_F(Online, WhoSignsInByHimselfIsAskedForHisPhone) {
    const HeardLog log{"未找到数据", "no answer about the rows of GameSaveData"};
    SignUp(Russet);
    SignIn(Russet);
    NetModule->AutoLogin();
    EXPECT_TRUE(Wait([] { return WendleGameService::UserLogin::UserBindingWindow::IsOpen(); }));
}

TEST_F(Online, FollowsTheClockOfTheServices) {
    const HeardLog log{"getServerTimestamp", "网络错误"};
    WallClock::Set(DateTime(2026, 5, 1, 10, 0, 0, TimeZone::Utc));
    // Marks the cached time as old, so the next answer is not one from before the clock was set.
    NetModule->InitFrameCache();
    const auto now = OwnServices::Get(NetModule->GetNetWorkTime());
    // The text counts seconds since 1970 and has to be turned into local time first. The two are
    // asked one after the other, hence the 5 seconds of tolerance.
    EXPECT_LT(std::abs(now.SecondsSince(
                  DateTime::FromUnixSeconds(ParseNumber<double>(OwnServices::Get(NetModule->GetNetWorkTimeString())).value_or(0))
                      .ToLocal())),
        5);
    EXPECT_EQ(now.zone, TimeZone::Local);
    Frame::Step();
    EXPECT_TRUE(NetModule->GetNetWorkTime().IsDone()) << "it asks once in a while";
    for (const bool isOffline : {false, true})
        for (const int day : {25, 1}) {    // the player puts his device's clock forth and back
            if (isOffline) services.Kill();
            // The clock jumps 24 days forth and back again, first with the services and then
            // without them. The time may stray less than 10 seconds from the first answer, so
            // offline the game must notice the jump by itself.
            WallClock::Set(DateTime(2026, 5, day, 10, 0, 0, TimeZone::Utc));
            Frame::Step();
            EXPECT_LT(std::abs(OwnServices::Get(NetModule->GetNetWorkTime()).SecondsSince(now)), 10) << day << isOffline;
        }
    NetModule->InitFrameCache();
    // With the services gone this must still return, and TestLink must answer false instead of
    // throwing.
    OwnServices::Get(NetModule->GetNetWorkTime());
    EXPECT_FALSE(OwnServices::Get(NetModule->TestLink()));
}

TEST_F(Online, WordsAndReportsReachTheServices) {
    const HeardLog log{"屏蔽词API调用失败"};
    SignUp(Russet);
    SignIn(Russet);
    // The three characters of the rude word become three stars, and the text around them stays as
    // it was.
    EXPECT_EQ(OwnServices::Get(NetModule->CheckSendSensitiveWord("你这个王八蛋！")), "你这个***！");
    Fault("refuse", "message");
    EXPECT_EQ(OwnServices::Get(NetModule->CheckSendSensitiveWord("你好")), "你好") << "nobody says no";
    OwnServices::Get(NetModule->ReportPlayer("somebody", "他踩了我的花"));
    EXPECT_EQ(Stored(Russet, "ReportPlayer", "Reason"), "他踩了我的花");
    Fault("refuse", "login");
    // A refused closing must say so and leave the account as it is; the same call then succeeds.
    EXPECT_FALSE(OwnServices::Get(NetModule->DeleteAccount()));
    EXPECT_TRUE(OwnServices::Get(NetModule->DeleteAccount()));
}

TEST_F(Online, AClosedAccountIsNobodyElses) {
    const HeardLog log{"no answer about the rows of GameSaveData", "no answer within 20 s", "未找到数据"};
    SignUp(Russet);
    SignUp(Slate);
    Fault("refuse", "load", 100);    // his island never comes, so he goes
    Ask(Russet);
    ASSERT_TRUE(Wait([] { return Visitor::user->IsLoginOnline(); }));
    ASSERT_TRUE(Wait([] { return !NetModule->IsLogining; }));
    EXPECT_TRUE(OwnServices::Get(NetModule->DeleteAccount()));
    // The mark that an account is closed must end with its session, or nothing of Slate's would be
    // sent afterwards.
    OwnServices::Get(NetModule->CheckLogOut());
    Fault("refuse", "load", 0);
    SignIn(Slate);
    SetLevel(3);
    ASSERT_TRUE(IsSaved());
    EXPECT_TRUE(Contains(StoredPlayer(Slate), "\"level\":3")) << "who comes next is saved";

    Fault("hang", "login");
    const auto closing = NetModule->DeleteAccount();    // no answer comes, and meanwhile somebody else plays
    Play(1);
    OwnServices::Get(NetModule->CheckLogOut());
    SignIn(Russet);
    // Slate asked, but the end of his question falls into Russet's session. It must not mark the
    // account that is signed in now as closed, or the 5 below would not be sent.
    ASSERT_TRUE(Wait([&] { return closing.IsDone(); }));
    EXPECT_FALSE(closing.Result());
    SetLevel(5);
    ASSERT_TRUE(IsSaved());
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":5")) << "he has closed nothing";
}

TEST_F(Online, WhoComesInTheMiddleOfAnothersSignInGetsNothingOfHis) {
    SignUp(Russet);
    SignIn(Russet);
    DataFactory::Instance()->PlayerDiskData->SetPlayerName("小红");
    ASSERT_TRUE(IsSaved());
    OwnServices::Get(NetModule->CheckLogOut());
    SignUp(Slate);
    Ask(Russet);
    ASSERT_TRUE(Wait([] { return Visitor::user->IsLoginOnline(); }));
    Wait([end = Frame::count + 3] { return Frame::count >= end; });    // his save has come, his row has not
    // Leaves without CheckLogOut, so the sign-in is cut off between two of its steps instead of
    // being brought to an end.
    Visitor::user->Logout();
    SignIn(Slate);
    // Had Russet's sign-in gone on, the name from his save could have been written into Slate's
    // row.
    EXPECT_NE(Stored(Slate, "UserData", "PlayerName"), "小红");
}

TEST_F(Online, ALateAnswerAboutAnothersSaveCostsNobodyHisOwn) {
    const HeardLog log{"保存数据失败", "the save has not arrived"};
    SignUp(Russet);
    SignUp(Slate);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    services.Order(R"({"order":"late","kind":"save","delay":1})");
    SetLevel(5);
    ASSERT_TRUE(Wait([this] { return Contains(StoredPlayer(Russet), "\"level\":5"); }));
    Visitor::user->Logout();
    SignIn(Slate);
    Fault("refuse", "save", 1000);
    // Russet's answer comes in while Slate's saves are refused. Taken for Slate's, it would make
    // his 6 count as sent and cost him the copy kept here.
    services.Order(R"({"order":"deliver"})");
    SetLevel(6);
    Play(5);
    ASSERT_TRUE(Wait([] { return NetModule->IsSafe(); }));
    Visitor::user->Logout();
    Fault("refuse", "save", 0);
    SignIn(Slate);
    // The services have refused the 6, so it can only have come from this device.
    EXPECT_EQ(Level(), 6);
}

/// Each time his whole save is sent, under the same numbers.
TEST_F(Online, ALateAnswerConfirmsNothingOfTheNextSignIn) {
    SignUp(Russet);
    SignIn(Russet);
    ASSERT_TRUE(IsSaved());
    // Each round leaves one answer outstanding, for 5, 6 and 7, and starts a new session before it
    // comes.
    for (int level : {5, 6, 7}) {
        services.Order(R"({"order":"late","kind":"save","delay":1})");
        SetLevel(level);
        Play(6);
        Visitor::user->Logout();
        SignIn(Russet);
    }
    SetLevel(8);
    Play(6);
    // The old answers arrive in the session that sends the 8. If one were matched by its number
    // alone, the 8 would pass for confirmed without having arrived.
    services.Order(R"({"order":"deliver"})");
    ASSERT_TRUE(IsSaved());
    EXPECT_TRUE(Contains(StoredPlayer(), "\"level\":8"));
}
