/*
 * Launches the game's services. Awake marks the launch and calls OnInitialized, where FrameWork
 * finds the screen and fills Visitor; Start comes later and calls OnLaunch, which signs in and
 * then opens the menu. PlainFrameWork fills the same services but skips the login. Pause, focus,
 * quit and low memory are passed on as events of the GameCenter.
 */
#include "frame/BaseFrameWork.h"
#include "frame/AdaptionModule.h"
#include "frame/BackManager.h"
#include "frame/CameraFade.h"
#include "frame/GameCenter.h"
#include "frame/LevelManager.h"
#include "frame/LoginFlow.h"
#include "frame/Visitor.h"
#include "graphics/Camera.h"
#include "load/Loaders.h"
#include "localization/LocalizationManager.h"
#include "save/UserData.h"
#include "sound/AudioSystem.h"
#include "ui/Canvas.h"
#include "ui/LogicManager.h"
#include "ui/WindowManager.h"

DESCRIBE(BaseFrameWork, Component);
DESCRIBE(FrameWork, BaseFrameWork, (rootCanvas), (rootCamera), (viewLayer), (windowLayer), (topWindowLayer), (messageLayer),
    (topLayer), (darkModalPrefab), (cameraFacadePrefab));

// Set by whichever comes first, a launcher's Awake or StartPlainFrameWork, and keeps the latter
// from making a second launcher.
static PerGame<bool> wasLaunched;

void BaseFrameWork::Awake() {
    wasLaunched = true;
    entity->SurviveLevels();
    Visitor::IsReady(true);
    OnInitialized();
}
void BaseFrameWork::OnDestroy() {
    Visitor::IsReady(false);
    OnUninitialized();
}
static void Tell(Event<> name) {
    // There is no GameCenter before FillVisitor has made it; news from the system that comes
    // earlier is dropped.
    if (Visitor::GameCenter) Visitor::GameCenter->DispatchEvent(name);
}
void BaseFrameWork::OnApplicationPause(bool isPaused) {
    Tell(isPaused ? EventName::APPLICATION_PAUSE : EventName::APPLICATION_RESUME);
}
void BaseFrameWork::OnApplicationFocus(bool hasFocus) {
    Tell(hasFocus ? EventName::APPLICATION_FOCUS : EventName::APPLICATION_LOST_FOCUS);
}
void BaseFrameWork::OnApplicationQuit() { Tell(EventName::APPLICATION_Quit); }
void BaseFrameWork::FakeLowMemory() { Tell(EventName::LOW_MEMORY); }

void FrameWork::FindScreen() {
    // A level that sets rootCanvas must set the camera and the layers too, since only this branch
    // fills them.
    if (!rootCanvas) {
        auto screen = Instantiate(LoadTemplate("UI/Screen"));
        if (!screen) throw Error("the interface has no screen: Assets/UI/Screen.xml is missing or broken");
        screen->SurviveLevels();
        rootCanvas = screen->GetComponent<Canvas>();
        rootCamera = screen->FindComponent<Camera>(true);
        // Each layer is found by name, so the children in the template must be called exactly like
        // these fields.
        for (auto [layer, name] : {std::pair(&viewLayer, "viewLayer"), {&windowLayer, "windowLayer"},
                 {&topWindowLayer, "topWindowLayer"}, {&messageLayer, "messageLayer"}, {&topLayer, "topLayer"}})
            *layer = screen->Find(name);
    }
    // Tested apart from the canvas, so a level with its own screen can still use the default
    // templates.
    if (!darkModalPrefab) darkModalPrefab = LoadTemplate("UI/DarkModal");
    if (!cameraFacadePrefab) cameraFacadePrefab = LoadTemplate("UI/CameraFade");
}

void FrameWork::FillVisitor(Ref<BaseLoaderEngine> loader, Ref<BaseLevelManager> levels) {
    // Comes first, because the layers, prefabs, camera and canvas it finds are used further down.
    FindScreen();
    Visitor::GameCenter = GameCenter::Create();
    Visitor::Loader = loader;
    Visitor::Logic = New<LogicManager>();
    Visitor::View = New<ViewManager>(viewLayer);
    // Needs Logic, and has to exist before WindowManager, which takes it in its constructor.
    auto darkModal = Visitor::Logic->Instance<DarkModal>();
    Visitor::Logic->CreateAsset(darkModal, darkModalPrefab, windowLayer);
    Visitor::Window = New<WindowManager>(windowLayer, darkModal);
    // Create binds its components through Visitor::Logic, so it cannot move above that.
    Visitor::Adaption = AdaptionModule::Create(rootCamera, rootCanvas);
    Visitor::LoginFlow = LoginFlow::SmartLoginFlow();
    Visitor::Level(levels);
    Visitor::Audio = New<AudioSystem>();
    Visitor::Back = New<ExampleBackManager>();
    auto fade = Visitor::Logic->Instance<CameraFade>();
    Visitor::Logic->CreateAsset(fade, cameraFacadePrefab, topLayer);
    Visitor::CameraFade = fade;
}

void FrameWork::OnInitialized() { FillVisitor(New<LoaderEngine>(), New<ExampleLevelManager>()); }
void FrameWork::OnLaunch() {
    Visitor::LoginFlow->Init(true);
    Visitor::LoginFlow->StartLogin({this, &FrameWork::LoginSuccess}, {this, &FrameWork::LoginFail});
}
void FrameWork::LoginSuccess() {
    Log("登录成功");
    // The language comes from the user data and is set before the menu is shown.
    Visitor::Localization()->Init(Visitor::UserData()->LanguageId(), LanguageId::None, LanguageId::English);
    LevelViews::Show(&LevelViews::menu);
}
void FrameWork::LoginFail(const string& reason) { LogError("登录失败：{0}", reason); }

// Awaits nothing, so the template is ready as soon as the task runs; NeedNothing likewise has
// nothing to wait for.
static Task<Ref<Entity>> LoadAtOnce(string path) { co_return LoadTemplate(path); }
static Task<> NeedNothing(string) { co_return; }
void PlainFrameWork::OnInitialized() {
    FillVisitor(New<CustomLoaderEngine>(&LoadAtOnce, &NeedNothing), Visitor::CreateDefaultLevelManager());
}

void Core::StartPlainFrameWork() {
    if (wasLaunched) return;    // it is being filled, or the game ends
    // Set before anything is made, so a call that comes in while the services are being filled
    // returns at the test above.
    wasLaunched = true;
    // A launcher supplied by the program is preferred; the plain one is made only if Make gives
    // none.
    if (!Supply<BaseFrameWork>::Make()) New<Entity>("_FrameWork_")->AddComponent<PlainFrameWork>();
}
