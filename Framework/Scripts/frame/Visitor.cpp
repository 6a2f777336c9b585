/*
 * Backs the accessors through which the rest of the program reaches its services. The slots come
 * first; below them, PerGame holders stay empty until an accessor is first read, which then
 * builds, loads or obtains an object and keeps it. A setter overload replaces what is held, and
 * later reads return the new object. Others, such as the event centre and the driver, are not held
 * here but fetched from their own class on each call.
 */
#include "frame/Visitor.h"
#include "flow/BehaviorActionModule.h"
#include "frame/BaseFrameWork.h"
#include "frame/DriverManager.h"
#include "frame/LevelManager.h"
#include "frame/MainThreadManager.h"
#include "frame/SocialManager.h"
#include "frame/VokSetting.h"
#include "save/SaveDataManager.h"
#include "save/SaveSlotManager.h"
#include "save/UserData.h"
#include "ui/UIServices.h"

DESCRIBE(GameSetting, void, runInBackground, neverSleep, defaultUserId);
DESCRIBE(SteamSetting, void, steamAppId, supportAchievement);
DESCRIBE(
    VokSetting, SettingsAsset, designWidth, designHeight, isLandscape, isDebugShowLog, versionInfo, gameSetting, steamSetting);

// In this order they are made
ModuleSlot<WendleGameService::UserModule, Visitor> Visitor::user;
ModuleSlot<WendleGameService::SensitiveModule, Visitor> Visitor::sensitive;
ModuleSlot<WendleGameService::SSLVertification, Visitor> Visitor::sslVertification;
ModuleSlot<WendleGameService::EMailModule, Visitor> Visitor::email;
ModuleSlot<WendleGameService::NoticeModule, Visitor> Visitor::notice;
ModuleSlot<WendleGameService::CaptchaModule, Visitor> Visitor::captchaModule;
ModuleSlot<WendleGameService::TrackingPointModule, Visitor> Visitor::TrackingPointModule;
ModuleSlot<::FontModule, Visitor> Visitor::FontModule;
ModuleSlot<WendleGameService::NetDataModule, Visitor> Visitor::NetDataModule;

ServiceSlot<GameCenter> Visitor::GameCenter;
ServiceSlot<LogicManager> Visitor::Logic;
ServiceSlot<BaseLoaderEngine> Visitor::Loader;
ServiceSlot<AdaptionModule> Visitor::Adaption;
ServiceSlot<ViewManager> Visitor::View;
ServiceSlot<WindowManager> Visitor::Window;
ServiceSlot<BaseLoginFlow> Visitor::LoginFlow;
ServiceSlot<AudioSystem> Visitor::Audio;
ServiceSlot<BaseBackManager> Visitor::Back;
ServiceSlot<CameraFade> Visitor::CameraFade;

static PerGame<Ref<SaveDataManager>> _saveData;
static PerGame<Ref<SaveSlotManager>> _saveSlot;
static PerGame<Ref<UserData>> _userData;
static PerGame<Ref<BaseLevelManager>> level;
static PerGame<Ref<VokSetting>> _setting;
static PerGame<Ref<UIServices>> interface;
static PerGame<bool> isReady;

// Builds an object only while the slot is empty, so one set before the first read is kept. Setting
// null through the setter makes the next read build a fresh one.
template <class T> static Ref<T> FirstRead(PerGame<Ref<T>>& slot) {
    if (!slot) slot = New<T>();
    return slot;
}
Ref<SaveDataManager> Visitor::SaveData() { return FirstRead(_saveData); }
void Visitor::SaveData(Ref<SaveDataManager> value) { _saveData = value; }
Ref<SaveSlotManager> Visitor::SaveSlot() { return FirstRead(_saveSlot); }
void Visitor::SaveSlot(Ref<SaveSlotManager> value) { _saveSlot = value; }
Ref<UserData> Visitor::UserData() { return FirstRead(_userData); }
void Visitor::UserData(Ref<::UserData> value) { _userData = value; }

Ref<BaseLevelManager> Visitor::Level() {
    if (!level) level = CreateDefaultLevelManager();
    return level;
}
void Visitor::Level(Ref<BaseLevelManager> value) { level = value; }
Ref<BaseLevelManager> Visitor::CreateDefaultLevelManager() {
    // A supplied manager takes precedence; the example one serves only when Supply returns null.
    // Level() keeps the result, whereas a direct call here makes another manager.
    auto games = Supply<BaseLevelManager>::Make();
    return games ? games : New<ExampleLevelManager>();
}

Ref<VokSetting> Visitor::Settings() {
    // A failed load leaves the holder empty, so the next call tries to load and logs again. The
    // caller then receives null and has to check for it.
    if (!_setting) _setting = Load<VokSetting>("VokSetting");
    if (!_setting) LogError("项目未设置VokSetting");
    return _setting;
}
bool Visitor::IsReady() { return isReady; }
void Visitor::IsReady(bool value) { isReady = value; }

// Within Visitor the bare name finds this member function, so the class needs the leading "::".
Ref<EventCenter> Visitor::EventCenter() { return InstanceOf<::EventCenter>(); }
Ref<DriverManager> Visitor::Driver() { return DriverManager::Instance(); }
Ref<MainThreadManager> Visitor::MainThread() { return MainThreadManager::Instance(); }
Ref<BehaviorActionModule> Visitor::BehaviorActionModule() { return ::BehaviorActionModule::Instance(); }
Ref<SocialManager> Visitor::Social() { return SocialManager::Instance(); }

Ref<UIServices> Visitor::UI() {
    // Adds nothing to UIServices, so a game without its own UI gets the base class's behaviour. A
    // pure virtual function added to UIServices would stop this from compiling.
    struct None : Object, UIServices {};
    if (!interface) interface = Supply<UIServices>::Make();
    if (!interface) interface = Ref<UIServices>(New<None>());
    return interface;
}
