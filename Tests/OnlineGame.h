/*
 * A fixture that runs the game's account and saving code against services which live as long as
 * the test. SignUp creates an account, SignIn waits until the game has loaded it, and Change logs
 * the present player out first. Stored and Store go to the services directly, past the game's own
 * records, so a test can compare the two or let them differ. Waiting goes through
 * OwnServices::WaitUntil, and its result must be checked.
 */
#pragma once
#include "Tests/HeardLog.h"
#include "Tests/OwnServices.h"
#include "account/AccountService.h"
#include "account/service/NetDataModule.h"
#include "account/service/UserModule.h"
#include "frame/TumbroFrameWork.h"
#include "frame/Visitor.h"
#include "online/NetModule.h"
#include "online/TumbroNetWork.h"
#include "player/PlayerDiskData.h"
#include "progress/PeriodicRefreshModule.h"
#include "save/DataFactory.h"
#include "save/SaveDataManager.h"

constexpr const char *Russet = "russet01", *Slate = "slate02", *Password = "acorn_2026";

/// The game from the menu on, with services of its own.
struct Online : testing::Test, ModuleControl {
    Online() {
        auto store = New<LightweightSaveData>();
        Visitor::SaveData()->Default(store);
        store->LoadData();
        store->RegisterSubData(GameSubSaveData::Instance());
        Visitor::View.Get();    // brings the launcher
        // The framework object is in the scene only once the view has been fetched, so this cannot
        // come earlier.
        driver = FindInScene<TumbroFrameWork>()->entity->AddComponent<TumbroNetWork>();
    }
    static bool Wait(const std::function<bool()>& isSo) { return OwnServices::WaitUntil(isSo); }
    static void Play(float seconds) {
        // Measured in game time, not by the clock on the wall.
        const double end = Frame::time + seconds;
        Wait([=] { return Frame::time >= end; });
    }
    void SignUp(const string& name) {
        bool isDone = false;
        // Any answer ends the wait; whether the account was accepted is not looked at.
        Visitor::user->Register(New<WendleGameService::AccountPasswordRegisterForm>(name, Password, ""),
            {nullptr, [&](const auto&) { isDone = true; }});
        ASSERT_TRUE(Wait([&] { return isDone; }));
    }
    void Ask(const string& name) {
        // Only starts the login and returns; a test that expects a refusal or a fault can wait for
        // its own condition.
        Visitor::user->SaveAccountAndPassWord(name, "");
        Visitor::user->Login(name, Password);
    }
    void SignIn(const string& name) {
        Ask(name);
        // IsInited alone is not enough while a login still runs. A failed ASSERT leaves only this
        // function, so Change goes on after it.
        ASSERT_TRUE(Wait([] { return NetModule->IsInited() && !NetModule->IsLogining; }));
    }
    /// The game goes on with this player.
    void Change(const string& name) {
        // The first player of a test has nobody to log out.
        if (NetModule->IsInited()) OwnServices::Get(NetModule->CheckLogOut());
        SignIn(name);
        PeriodicRefreshModule->Init();    // as the town does, before any window can open
        Play(1);
    }
    static void SetLevel(int level) { DataFactory::Instance()->PlayerDiskData->SetLevel(level); }
    static int Level() { return DataFactory::Instance()->PlayerDiskData->GetLevel(); }
    static bool IsSaved() {
        if (Wait([] { return NetModule->IsSaved(); })) return true;
        // Reached only when the wait has failed: the log then names the records still changed and
        // the uploads still waiting. The 12 letters cut off are "DataFactory_", so
        // DataFactory_PlayerDiskData is looked up as PlayerDiskData.
        for (auto& key : DataFactory::GetSaveDataKey())
            if (DataFactory::FindRecord(key.substr(12))->GetDirty()) Log("{0} has changed", key);
        for (auto& [key, writing] : DataFactory::GetPendingUploadMarks()) Log("{0} waits", key);
        return false;
    }
    void Fault(const char* order, const char* kind, int count = 1) {
        services.Order(ToJson(Dictionary<string, Value>{{"order", order}, {"kind", kind}, {"count", count}}));
    }
    string Stored(const string& player, const string& table, const string& column) {
        // Reads what the services hold, which can lag behind the game until IsSaved is true.
        return services
            .Order(ToJson(
                Dictionary<string, Value>{{"order", "read"}, {"player", player}, {"table", table}, {"column", column}}))["value"]
            .ToText();
    }
    /// Changes it, as another device of that player would.
    void Store(const string& player, const string& table, const string& column, const Value& value) {
        services.Order(ToJson(Dictionary<string, Value>{
            {"order", "row"}, {"player", player}, {"table", table}, {"column", column}, {"value", value}}));
    }
    string StoredPlayer(const string& player = Russet) { return Stored(player, "GameSaveData", "DataFactory_PlayerDiskData"); }
    void SignInElsewhere(const string& name) {
        // Sent past the user module, so the running game is not told of this login and has to find
        // out by itself.
        auto request = New<WebRequest>("POST", Program::services + "/wendle/playerLogin",
            ToJson(New<WendleGameService::AccountPasswordForm>(name, Password, 0)));
        request->headers = WendleGameService::NetDataModule::SignedHeaders();
        EXPECT_TRUE(Contains(OwnServices::Get(request->Send()).body, "\"200\""));
    }
    // A member, so it is built before the constructor's body runs and touches the saves and the
    // view.
    OwnServices services;
    Ref<TumbroNetWork> driver;
};
