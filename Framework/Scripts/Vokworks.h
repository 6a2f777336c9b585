#pragma once
// What every file above the engine knows without an include: the names of the framework. To call them, include their headers.
#include "core/Core.h"

// Those of the namespace Vokworks are used without prefix, and never declared again.
namespace Vokworks {
struct VokLogic;
struct VokComponent;
struct VokScreen;
struct PoolComponent;
struct BaseLoader;
struct SceneObjectLoader;
struct UILoader;
struct CustomUILoader;
struct SceneLoader;
struct CustomSceneLoader;
struct ILoader;
struct ISceneObjectLoader;
struct BaseLoaderEngine;
struct LoaderEngine;
struct CustomLoaderEngine;
template <class T> struct TemplatePool;
template <class T> struct ClassPool;
template <class T> struct EngineObjectPool;
template <class T> struct ComponentPool;    // written with its prefix: the game has one of this name, too
struct SceneObjectPool;
struct PoolSceneObject;
struct AudioSourcePool;
}
using Vokworks::BaseLoader, Vokworks::SceneObjectLoader, Vokworks::UILoader, Vokworks::CustomUILoader, Vokworks::SceneLoader,
    Vokworks::CustomSceneLoader;
using Vokworks::ILoader, Vokworks::ISceneObjectLoader, Vokworks::BaseLoaderEngine, Vokworks::LoaderEngine,
    Vokworks::CustomLoaderEngine;
using Vokworks::SceneObjectPool, Vokworks::PoolSceneObject, Vokworks::AudioSourcePool;
using Vokworks::TemplatePool, Vokworks::ClassPool, Vokworks::EngineObjectPool;
using Vokworks::VokLogic, Vokworks::VokComponent, Vokworks::VokScreen, Vokworks::PoolComponent;

template <class... A> struct Event;
struct EventCenter;
struct EventDispatcher;
template <class... A> struct EventProcess;
struct Visitor;
struct DriverManager;
struct MainThreadManager;
struct GameCenter;
struct VokSetting;
struct BaseFrameWork;
struct FrameWork;
struct BaseLevelManager;
struct BaseLoginFlow;
struct SocialManager;
struct AdaptionModule;
struct CameraFade;
struct BaseBackManager;
struct BehaviorActionModule;
struct NodeAction;
struct BaseSaveData;
struct SaveDataManager;
struct SaveSlotManager;
struct UserData;
struct BaseDiskData;
struct AudioSystem;
struct SoundManager;
struct MusicManager;
struct SoundTrack;
struct LogicManager;
struct View;
struct ViewManager;
struct WindowManager;
struct DarkModal;
struct VokView;
struct VokWindow;
struct BaseUIMotion;
struct BaseGamePopupWindow;
struct IUIParam;
struct UIServices;
struct BaseObject;
struct CSV;
struct CSVLine;
struct BaseConfig;
struct BaseKeyData;
