#pragma once
#include "modules/BaseModule.h"
#include "online/NetEventName.h"
#include "util/VokNet.h"

struct BuildingSaveData;
struct KeptSave;
struct LCGameSaveData;
struct LCUserData;
struct TolveClient;
template <class T> struct RowCache;
namespace WendleGameService {
struct FailResponse;
struct GameCustomInfoConfig;
}

ENUM(UploadState, Idle = 0, UploadingProduction = 1, UploadingSaveData = 3, UploadingUserData = 4);

/// Thrown when a save can only be read by a newer game. This one leaves it as it is.
struct NewerSave : Error {
    using Error::Error;
};

/// Since when a player is away.
struct OnLinrStateData {
    int stateIndex = 0;    // 1: he is here; the higher, the longer ago
    string stateDesc;
};

/// The game's side of the services: signing in, the player's save, the rows of the players, the time.
/// Nothing is sent for an account before its save has been read, and what could not be sent waits on this device.
struct NetModule : BaseModule {
    void Created() override;
    bool IsInited() const { return isInited; }    // the player is signed in and everything is loaded
    bool CanLinkNetWork() const { return canLinkNetWork; }
    string SystemId() const;    // of the player
    Ref<LCUserData> GetSystemUser() const { return currentUser; }
    void OnInitStart();
    void OnInitEnd() { isInited = true; }
    void InitFrameCache() { isTimeOld = true; }
    void LogOut();
    void ClearModuleCache();
    Task<> UnInit() {
        isInited = false;
        co_return;
    }
    /// Asks the services whether they are there.
    virtual Task<bool> TestLink();

    template <class T> static Task<T> AsyncConvert(Action<Action<T>> start) { return VokNet::AsyncConvert<T>(std::move(start)); }

    // Signing in: NetModule.SignIn.cpp
    virtual void AutoLogin() { SignInByItself(); }
    Task<bool> CheckServerMaintenance();    // true: the game must wait
    Task<bool> IsBaned();
    virtual Task<> CheckStartGame();    // the start button
    void CheckPhoneBindStatus();
    void FailHandle(Ref<WendleGameService::FailResponse> failure);
    Task<> LoadPlayer();    // all that follows a sign-in, once more
    Task<> CheckLoginData();
    Task<> Init();
    virtual Task<> CheckLogOut();

    // The player's save: NetModule.Saves.cpp
    Task<> InitPlayerSaveData();    // throws when nobody can tell what the player has
    Task<Ref<LCGameSaveData>> CheckLCGameSaveData(string playerId, bool isReFind);    // none: there is none, or nobody can tell
    Task<Ref<LCGameSaveData>> ReFindGameSaveData(string playerId) { return CheckLCGameSaveData(playerId, true); }
    virtual Task<> UploadPlayerSaveData(bool forceUpload);
    /// The player's whole save becomes this one. True: the services have it, and LoadPlayer begins anew with it. False:
    /// all is as it was.
    Task<bool> ReplaceSave(Dictionary<string, string> saveMap);
    Task<bool> DeleteSave() { return ReplaceSave({}); }
    Task<> Keep();                    // quitting must not undo what the player is about to see
    Task<> LookWhetherStillHere();    // if another device has signed in, he hears it now
    void TellOutage();                // once; and once that all is well
    void TellEndOfOutage();
    void KeepAll();          // the program ends or rests: what has changed up to now lies on this device
    Task<> SendTheLast();    // the program ends: other devices shall have it, too
    bool IsSaved() const;    // nothing waits to be sent
    bool IsSafe() const;     // the game may end: what still waits lies on this device

    // The time: NetModule.Time.cpp
    virtual Task<DateTime> GetNetWorkTime();
    virtual Task<string> GetNetWorkTimeString();    // seconds since 1970; empty until the services have told it
    /// Whether the services have told it since this device's clock was last put forth or back. Days and weeks end by no other.
    bool IsTimeSure() const { return isTimeSure; }
    Task<bool> AskWhetherTimeIsSure();
    DateTime GetMaintenanceOpenDateTime() const;
    Task<int> GetMaintenanceToNowDays();

    // Players' rows: NetModule.Users.cpp. Who asks for the same one gets the same object; no answer throws NoAnswer
    Task<Ref<LCUserData>> FindUserData(string clientId, bool isReFind = false);
    Task<Ref<LCUserData>> ReFindUserData(string clientId) { return FindUserData(clientId, true); }
    virtual Task<Ref<LCUserData>> FindUserDataBySystemId(string systemId, bool reCheckCache = false);
    Task<Ref<LCUserData>> FindUserDataByUID(string unum);
    Task<List<Ref<LCUserData>>> FindUsers(
        List<string> systemIds);                    // as they are now, in this order; without those who are gone
    virtual Task<Ref<LCUserData>> GetPlayerLC();    // the player's own
    Task<Ref<LCUserData>> GetReCachePlayerLC();
    Task<string> GetPlayerUIDNmuber();
    string GetUserWendleGameSystemId() const { return SystemId(); }
    Task<string> GetUserWendleGameSystemId(string userName) { return GetUserSystemId(userName); }
    Task<string> GetUserSystemId(string userName);    // empty when the player has no row
    virtual Task<string> GetUserSystemId() { return GetUserSystemId(SystemId()); }
    static bool IsFindUser(const Ref<LCUserData>& userData, const string& findText);
    void ClearPlayerLC();
    Task<OnLinrStateData> GetUserOnLineState(Ref<LCUserData> userData);

    // What players say, and what they have against each other: NetModule.Reports.cpp
    Task<string> CheckSendSensitiveWord(string text);    // with stars for rude words; as it is when nobody answers
    Task<string> CheckSendsitiveWordV2(string text) { return CheckSendSensitiveWord(text); }
    Task<> ReportPlayer(string playerId, string reason);
    Task<bool> DeleteAccount();    // in 15 days, unless he comes back. False: all is as it was

    Ref<EventCenter> NetEvent = New<EventCenter>();
    Ref<::TolveClient> TolveClient;    // finds players and guilds by a part of their name; made at each sign-in
    Action<> OnLoginEnd;               // the modules know their player
    bool canLinkNetWork = true;
    bool IsInitNetWork = false;
    bool IsLogining = false;

private:
    friend struct TumbroNetWork;
    static constexpr int MAX_UPLOAD_RETRY = 3;

    Task<> SignInByItself();
    Task<bool> SignInByToken();
    void OnSignedOut();

    Task<Ref<LCGameSaveData>> FindGameSaveData(string playerId, bool isReFind);
    Task<Ref<LCGameSaveData>> SearchGameSaveData(string playerId);
    Task<> RepairOldRow(Ref<LCGameSaveData> row, string playerId);
    bool IsOwnSaveLoaded() const;

    bool CheckCanUpload(bool forceUpload) const;
    bool PrepareUploadState(bool forceUpload);
    Task<> UploadProductionData();
    Task<> UploadGameSaveData();
    void TellWhySaveWaits();
    Task<> SendPending();
    Task<> SendWholeSave(Dictionary<string, string> saveMap);
    Task<> TurnToSend();
    void LeaveSave();
    void KeepUnsent();
    Task<> UploadUserData();
    void HandleUploadComplete();
    Task<> TryAgainLater();

    Task<> CompareClocks();
    Task<string> AskTime();
    Task<Ref<LCUserData>> SearchUserData(string clientId);

    bool isInited = false, isListening = false;
    Ref<LCUserData> currentUser;
    Ref<WendleGameService::GameCustomInfoConfig> gameCustomInfoConfig;

    string savedFor;          // whose save the records hold; only his are sent
    bool isClosed = false;    // his account: the services take nothing more
    Ref<KeptSave> kept;
    List<string> uploadStamps;      // times of the last upload that the services may have
    double uploadedPlayTime = 0;    // seconds, of the last one that they have
    UploadState uploadState = UploadState::Idle;
    bool hasPendingUpload = false, isTryingAgain = false, hasToldOutage = false;
    double nextRefusalTold = 0, nextLook = 0;    // Frame::time
    int uploadRetryCount = 0;
    Task<> sendingSave;
    Ref<WendleGameService::FailResponse> refusal;    // of the last save

    Ref<RowCache<LCUserData>> UserDataDictionary;
    Dictionary<string, Ref<LCUserData>> userDatas;
    Ref<RowCache<LCGameSaveData>> _gameSaveDataCache;

    int lastGetTimeFrame = -1, nextAskTimeFrame = 0, lastGetTimeStringFrame = -1;
    bool isTimeOld = true, isTimeSure = true;
    DateTime lastFrameTime;
    double serverAhead = 0;    // seconds, when this device's clock is wrong
    string lastFrameTimeString;
    Task<string> askingTime;
};
