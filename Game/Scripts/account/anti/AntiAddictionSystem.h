#pragma once
#include "account/anti/AntiSetting.h"
#include "ui/BaseObject.h"

struct AntiCanvas;

/// Who plays, and the size that the notices were designed for.
struct AntiData : Object {
    explicit AntiData(string userId = {}, float devWidth = 1920, float devHeight = 1080)
        : devWidth(devWidth), devHeight(devHeight), userId(std::move(userId)) {}
    float devWidth, devHeight;
    string userId;
};

/// Keeps the legal limits for minors: play time, hours of the day, payments.
struct AntiAddictionSystem : Component {
    static Ref<AntiAddictionSystem> Instance();

    /// Asks for the rules; OnLoadDataFinishHandle is raised in any case, since the start waits for it.
    void InitSystem(const string& userId = {}, Ref<Entity> parent = nullptr, Ref<AntiData> antiData = nullptr);
    void StartSystem(const string& userId);    // a player has signed in
    void RestartSystem() { StartDelayCheck(); }
    static void SetCustomSaveFile(Ref<struct SmallSaveFile> saveFile);

    bool HasInit() const { return _hasInit; }
    bool IsHoliday() const { return _isHoliday; }
    bool IsGuest() const;
    bool IsRegistered() const;
    int CurrentAge() const;    // -1: unknown
    bool IsAdult() const { return IsRegistered() && CurrentAge() >= 18; }
    bool IsTimeLimit() const { return IsGuest() || !IsAdult(); }
    int PlayedSeconds() const;
    void PlayedSeconds(int value);
    int PlayedMinutes() const { return PlayedSeconds() / 60; }
    int AllowPlaySeconds() const;
    int AllowPlayMinutes() const { return (AllowPlaySeconds() + 59) / 60; }
    int RemainSeconds() const { return std::max(0, AllowPlaySeconds() - PlayedSeconds()); }
    int RemainMinutes() const { return (RemainSeconds() + 59) / 60; }
    bool IsInLimitTime() const { return IsOutside(Now()); }    // outside the hours in which minors may play
    DateTime Now() const;    // where the services are; this device's clock is the player's to set
    bool IsCanShowTimeUI() const {
        return isSignedIn && IsRegistered() && !IsAdult() && timeLimitData && timeLimitData->isLimitAccumulative;
    }
    string UserId() const { return _antiData ? _antiData->userId : string(); }
    Ref<Entity> AntiUILayer() const;

    static bool IsLandscape();
    static bool IsBusy();                              // one of its notices is open
    static bool IsPlatformEnable() { return true; }    // everywhere the game runs
    static bool IsLanguageEnable();
    static bool IsEnable() { return IsPlatformEnable() && IsLanguageEnable(); }
    static bool IsFullDisplay();

    void OpenKindTipsWindow(const Action<>& action);
    void ShowPrivacy();
    void StopLimitTimePeriod();    // nobody is signed in: no hours count, and no time
    void RestoreLimitTimePeriod() {
        if (IsRegistered() && stopped) std::exchange(stopped, nullptr)->isLimitTimePeriod = true;
    }
    void InvokeCheckTimeLimitState(float time) { Invoke("CheckTimeLimitState", time); }
    void CheckTimeLimitState();
    void CheckTimeEnd();
    Task<bool> CheckRules();      // asks again for what got lost; false: no rules, and it has said so
    Task<bool> CheckMayPlay();    // now; says why not
    void CheckRegister();
    void StartDelayCheck();
    void Internal_RegisterSuccess(const string& id);    // with the identity number that was found right
    void CleanRegisterInfo();
    void CleanPayInfo();
    void CleanAllInfo();
    Task<> RequestHoliday();    // only whether today is one

    // Payments in fen; a limit of -1 is none
    bool CheckPayAvailable(int amount);    // says why not
    void RecordPayAmount(int amount);
    int CurrentLimitPayAmount(PayLimitType type) const { return IsAdult() ? -1 : GetLimitPayAmount(CurrentAge(), type); }
    int GetLimitPayAmount(int age, PayLimitType type) const;
    Ref<AntiPayRange> GetLimitPaySetting(int age) const;
    Ref<AntiPayRange> GetLimitPaySetting() const { return GetLimitPaySetting(CurrentAge()); }
    int PayAmount(PayLimitType type) const;
    int RemainPayAmount(PayLimitType type) const;
    void CheckPayDate();

    void Update() override;

    Action<> OnPlayTimeChanged, OnTimeUIStateChanged, OnLoadDataFinishHandle, OnBusyStateChanged;
    Ref<AntiSettingData> settingData;           // none until loaded
    Ref<AntiTimeLimitSetting> timeLimitData;    // today's rule; none: none was chosen
private:
    Task<> RequestSetting();
    bool AreRulesLost() const { return _hasInit && !settingData && !AntiSetting::Instance()->isOfflineMode; }
    void InitSettingData(const string& text);
    void CreateCanvas(const Ref<Entity>& parent);
    Task<> DelayCheck();
    Task<bool> AskDay();    // what day and time it is, and today's rule; false: no answer
    Task<> LookAgain();
    bool HasSleptTooLong() const;
    bool IsOutside(const DateTime& time) const;
    bool KnowsDay() const;    // not after midnight, nor when this device has slept or somebody has set its clock
    void CheckTimeLimit();
    void CheckShowTime();
    bool CheckTimeLimitQuantum();
    bool CheckDay();    // true: a new one has begun

    double lastTime = 0;    // of the last step of counting
    bool isSignedIn = false, isTimeEnd = false, _isHoliday = false, _hasInit = false;
    struct Told {
        DateTime now, device;
        double time = 0;
    };
    optional<Told> told;                  // by the services, and when
    Ref<AntiTimeLimitSetting> stopped;    // the rule whose hours do not count while nobody is signed in
    Ref<AntiData> _antiData;
    Ref<AntiCanvas> _antiCanvas;
};
