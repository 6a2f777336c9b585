/*
 * Runs the login as a chain: StartLogin keeps two callbacks, OnLoginHandle queues the loading of
 * the save stores, and the end of that sequence leads to LoginSuccessHandle or LoginFailHandle,
 * which calls the matching callback. The stores are handed to their managers before loading
 * starts. LoginFlow holds one flow per game and makes a default one, with slots enabled, when none
 * is set.
 */
#include "frame/LoginFlow.h"
#include "flow/NodeAction.h"
#include "frame/SocialManager.h"
#include "frame/Visitor.h"
#include "frame/VokSetting.h"
#include "save/SaveDataManager.h"
#include "save/SaveSlotManager.h"
#include "save/UserData.h"

void BaseLoginFlow::Init(bool enableSlot) {
    if (isInit) return;
    isInit = true;
    isEnableSlot = enableSlot;
    OnInitHandle();
}
void BaseLoginFlow::StartLogin(Action<> success, Action<string> fail) {
    // While a login is running, a second call is dropped whole: its callbacks are neither stored
    // nor called.
    if (isBusy) return;
    successHnadle = success;
    failHandle = fail;
    isBusy = true;
    OnLoginHandle();
}
void BaseLoginFlow::LoginSuccessHandle() {
    isSuccess = true;
    isBusy = false;
    // The callback is moved out and the state cleared before the call, so it may start another
    // login without having the new callbacks wiped afterwards.
    const auto success = std::exchange(successHnadle, {});
    failHandle = {};
    success();
}
void BaseLoginFlow::LoginFailHandle(const string& reason) {
    isSuccess = isBusy = false;
    const auto fail = std::exchange(failHandle, {});
    successHnadle = {};
    fail(reason);
}

void DefaultLoginFlow::OnLoginHandle() {
    auto settings = Visitor::Settings();
    StartLoadSaveData(settings ? settings->gameSetting.defaultUserId : string());
}
void DefaultLoginFlow::StartLoadSaveData(const string& userId) {
    auto steps = New<SequenceAction>();
    // Queues the loading of a store and returns the same store, so each line below can queue and
    // register it in one go.
    auto add = [&](Ref<BaseSaveData> store) {
        steps->AddAction(New<LoadSaveDataAction>(store));
        return store;
    };
    Visitor::SaveData()->Default(add(CreateSaveData(ExchangeFileName(SaveFileName(), userId), true)));
    if (IsEnableSlot()) {
        Visitor::SaveData()->Global(add(CreateSaveData(ExchangeFileName("settings", userId), false)));
        Visitor::SaveSlot()->Init(add(CreateSaveData(ExchangeFileName("slotDescription", userId), false)));
    }
    // The handlers hold steps, which keeps the sequence alive after this method returns. The
    // sequence holds the handlers in turn, and RemoveAllEvent breaks that circle at the end.
    steps->AddListener(EventName::COMPLETE, {this, [this, steps] {
        OnLoadDataSuccessHandle();
        steps->RemoveAllEvent();
    }});
    steps->AddListener(Event<string>(EventName::FAIL), {this, [this, steps](const string& reason) {
        LoginFailHandle(reason);
        steps->RemoveAllEvent();
    }});
    // Started only after both listeners are in place, so that even a sequence that ends at once is
    // heard.
    steps->Start();
}
Ref<BaseSaveData> DefaultLoginFlow::CreateSaveData(const string&, bool) {
    // Neither argument is used here: each store gets only the account id, which is empty when no
    // accountUserId function is set.
    return New<LightweightSaveData>(accountUserId ? accountUserId() : string(), New<BaseSaveSetting>());
}
string DefaultLoginFlow::SaveFolderPath() const { return SaveDataManager::DefaultSaveFolderPath(); }
void DefaultLoginFlow::OnLoadDataSuccessHandle() {
    Visitor::UserData()->DispatchEvent(
        EventName::SOUND_VOLUME_CHANGED);    // those of this player, from the store that has just come
    Visitor::UserData()->DispatchEvent(EventName::MUSIC_VOLUME_CHANGED);
    // Achievement progress is read from the global store, so the platform is set up only after
    // loading.
    Visitor::Social()->Init(New<DefaultSocialPlatform>(), {});
    LoginSuccessHandle();
}

static PerGame<Ref<BaseLoginFlow>> _loginFlow;

Ref<BaseLoginFlow> LoginFlow::CreateLoginFlow() {
    if (!_loginFlow) InitLoginFlow(New<DefaultLoginFlow>(), true);
    return _loginFlow;
}
void LoginFlow::InitLoginFlow(Ref<BaseLoginFlow> flow, bool enableSlot) {
    // A null flow is accepted and clears the current one; the next CreateLoginFlow then makes the
    // default again.
    if (flow) flow->Init(enableSlot);
    _loginFlow = flow;
}
Ref<BaseLoginFlow> LoginFlow::CurrentLoginFlow() { return _loginFlow; }
void LoginFlow::Clean() {
    if (auto flow = _loginFlow.Get()) flow->Destroy();
    _loginFlow = Ref<BaseLoginFlow>();
}
