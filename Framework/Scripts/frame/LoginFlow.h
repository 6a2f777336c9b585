/*
 * Sets a fixed frame for logging in, with virtual hooks for what differs between games. A game can
 * derive from BaseLoginFlow and write the whole login, or from DefaultLoginFlow and replace only
 * the stores or the file name. LoginFlow keeps the chosen flow, and its create functions return
 * that one until it is cleaned or replaced.
 */
#pragma once

struct BaseSaveData;

/// The first step after the start: prepares the stores.
struct BaseLoginFlow : Object {
    virtual void OnInitHandle() {}
    // An implementation must end in LoginSuccessHandle or LoginFailHandle; until one of them runs,
    // isBusy stays true and further StartLogin calls are ignored.
    virtual void OnLoginHandle() = 0;
    virtual void OnDestroyHandle() {}

    void Init(bool enableSlot);    // once
    void StartLogin(Action<> success, Action<string> fail);
    void LoginSuccessHandle();
    void LoginFailHandle(const string& reason);
    void Destroy() { OnDestroyHandle(); }
    bool IsEnableSlot() const { return isEnableSlot; }
    // Remains true from an earlier success while a new login runs, since only a failure resets it.
    bool IsSuccess() const { return isSuccess; }
private:
    Action<> successHnadle;
    Action<string> failHandle;
    bool isBusy = false, isInit = false, isEnableSlot = false, isSuccess = false;
};

/// Three stores in memory: what lasts lies with the services.
struct DefaultLoginFlow : BaseLoginFlow {
    void OnLoginHandle() override;
    void StartLoadSaveData(const string& userId);
    // User "7" turns "savedata" into "savedata_7"; an empty user id leaves the name as it is.
    static string ExchangeFileName(const string& fileName, const string& userId) {
        return userId.empty() ? fileName : fileName + "_" + userId;
    }
    void LoadDataSuccessHandle() { OnLoadDataSuccessHandle(); }
    void LoadDataFailHandle(const string& reason) { LoginFailHandle(reason); }

    virtual void OnLoadDataSuccessHandle();
    virtual Ref<BaseSaveData> CreateSaveData(const string& fileName, bool isMainSlot);
    virtual string SaveFolderPath() const;
    virtual string SaveFileName() const { return "savedata"; }

    static inline string (*accountUserId)() = nullptr;    // whose keys the stores hold
};

/// The login flow of this run.
struct LoginFlow {
    static Ref<BaseLoginFlow> SmartLoginFlow() { return CreateLoginFlow(); }
    static Ref<BaseLoginFlow> CreateLoginFlow();
    template <class T> static Ref<T> CreateCustomLoginFlow(bool enableSlot) {
        // An existing flow is kept and enableSlot is then ignored, so call Clean first to change
        // to another type.
        if (auto current = CurrentLoginFlow()) return Cast<T>(current);
        auto flow = New<T>();
        InitLoginFlow(flow, enableSlot);
        return flow;
    }
    static void InitLoginFlow(Ref<BaseLoginFlow> flow, bool enableSlot);
    static Ref<BaseLoginFlow> CurrentLoginFlow();
    static void Clean();
};
