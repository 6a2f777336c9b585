/*
 * Declares the static access point to the framework's services and the slot type that holds those
 * a launcher supplies. Reading a ServiceSlot through "->" or its conversion checks for a service
 * and, if there is none, starts the plain framework before returning the stored reference. Module
 * slots, service slots and accessor functions stand side by side, so callers use either
 * "Visitor::Loader->" or "Visitor::Driver()->".
 */
#pragma once
#include "modules/ModuleSlot.h"

namespace WendleGameService {
struct UserModule;
struct SensitiveModule;
struct SSLVertification;
struct EMailModule;
struct NoticeModule;
struct CaptchaModule;
struct TrackingPointModule;
struct NetDataModule;
}
struct FontModule;
struct LocalizationManager;
struct RichTagManager;
struct VokNavigationControl;
struct RedPointModule;

namespace Core {
void StartPlainFrameWork();
}

/// A service that the launcher puts here. Who calls one before any launcher has started gets a plain one, without
/// network and login.
template <class T> struct ServiceSlot {
    ServiceSlot& operator=(Ref<T> service) {
        value = std::move(service);
        return *this;
    }
    // The pointer is checked on each access, not just once. After the start there is no second
    // check: a slot which that start leaves empty yields a null reference. Code running within the
    // start must not read a slot that is still empty, or Get calls the start again.
    Ref<T>& Get() const {
        if (!value.Get().pointer) [[unlikely]]
            Core::StartPlainFrameWork();
        return value.Get();
    }
    operator Ref<T>&() const { return Get(); }
    Ref<T>& operator->() const { return Get(); }
    // Looks at the slot without going through Get, so a test such as "if (Visitor::Loader)" does
    // not start the framework.
    explicit operator bool() const { return bool(value.Get()); }
private:
    // Mutable because the const accessors hand out a writable reference to it.
    mutable PerGame<Ref<T>> value;
};

/// All services of the framework, by their names.
struct Visitor {
    static ModuleSlot<WendleGameService::UserModule, Visitor> user;
    static ModuleSlot<WendleGameService::SensitiveModule, Visitor> sensitive;
    static ModuleSlot<WendleGameService::SSLVertification, Visitor> sslVertification;
    static ModuleSlot<WendleGameService::EMailModule, Visitor> email;
    static ModuleSlot<WendleGameService::NoticeModule, Visitor> notice;
    static ModuleSlot<WendleGameService::CaptchaModule, Visitor> captchaModule;
    static ModuleSlot<WendleGameService::TrackingPointModule, Visitor> TrackingPointModule;
    // The leading "::" is needed where a member has the same name as its type; otherwise the name
    // would mean the member itself.
    static ServiceSlot<::GameCenter> GameCenter;
    static ServiceSlot<::LogicManager> Logic;
    static ServiceSlot<BaseLoaderEngine> Loader;
    static ServiceSlot<AdaptionModule> Adaption;
    static ServiceSlot<ViewManager> View;
    static ServiceSlot<WindowManager> Window;
    static ServiceSlot<BaseLoginFlow> LoginFlow;
    static ServiceSlot<AudioSystem> Audio;
    static ModuleSlot<::FontModule, Visitor> FontModule;
    static ServiceSlot<BaseBackManager> Back;
    static ServiceSlot<::CameraFade> CameraFade;
    static ModuleSlot<WendleGameService::NetDataModule, Visitor> NetDataModule;

    static Ref<::EventCenter> EventCenter();
    static Ref<SaveDataManager> SaveData();
    static void SaveData(Ref<SaveDataManager> value);
    static Ref<SaveSlotManager> SaveSlot();
    static void SaveSlot(Ref<SaveSlotManager> value);
    static Ref<::UserData> UserData();
    static void UserData(Ref<::UserData> value);
    static Ref<BaseLevelManager> Level();
    static void Level(Ref<BaseLevelManager> value);
    static Ref<BaseLevelManager> CreateDefaultLevelManager();
    static Ref<VokSetting> Settings();
    static bool IsReady();    // a launcher lives
    static void IsReady(bool value);
    static Ref<DriverManager> Driver();    // none once the game ends
    static Ref<MainThreadManager> MainThread();
    static Ref<::BehaviorActionModule> BehaviorActionModule();
    static Ref<SocialManager> Social();
    static Ref<UIServices> UI();

    // Written beside their classes
    static Ref<LocalizationManager> Localization();
    static Ref<RichTagManager> RichTag();
    static Ref<VokNavigationControl> Navigation();
    static Ref<::RedPointModule> RedPointModule();
};
