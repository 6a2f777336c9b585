/*
 * Takes the player from the menu to a scene and back. A request shows the progress bar for the
 * town, waits a frame, then reads tables and window templates and starts the scene loader;
 * completion switches the view, failure offers another try. The counter journey ties the steps
 * together: each new request and each departure raises it, which makes requests still waiting for
 * their frame void. The interface loader at the top fetches single assets through AssetModule.
 */
#include "frame/TumbroLevelManager.h"
#include "config/CSVConfig.h"
#include "flow/BehaviorActionModule.h"
#include "frame/DriverManager.h"
#include "frame/PlayerLeft.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "modules/ModuleControl.h"
#include "scene/ClimateModule.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
#include "ui/LoadingWindow.h"
#include "ui/ViewManager.h"
#include "views/LevelSceneView.h"
#include "views/MainMenuView.h"
#include "views/VokAssetModule.h"

SUPPLY(BaseLevelManager, TumbroLevelManager);

Ref<ISceneObjectLoader> LoaderEngine_Tumbro::LoadUI(const string& path) { return Started(New<UILoader_Tumbro>(path)); }

void UILoader_Tumbro::OnStartImplement() {
    auto routine = Visitor::Driver()->StartOneRoutine(Load());
    // The asset may arrive while the routine is being started. Then the loader is complete already
    // and there is no routine to keep for OnDisposeHandle.
    if (!IsComplete()) _cacheCor = routine;
}
Routine UILoader_Tumbro::Load() {
    // The end of the load is reported by OnLoaded, not by the end of this routine.
    ModuleControl::AssetModule->Load<Entity>(_path, {this, &UILoader_Tumbro::OnLoaded}, false, true);
    co_await NextFrame();
}
void UILoader_Tumbro::OnLoaded(Ref<Entity> loaded) {
    // Set before FinishCallBack, so that whoever is told finds Asset() filled.
    obj = loaded;
    FinishCallBack();
}
void UILoader_Tumbro::OnDisposeHandle() {
    SceneObjectLoader::OnDisposeHandle();
    // The exchange empties the member before stopping, so a second call finds no routine to stop
    // again.
    std::exchange(_cacheCor, {}).Stop();
}

void TumbroLevelManager::OnLoadHandle(const string& sceneName, const Value&) {
    if (sceneName == Town) {
        auto texts = Visitor::Localization();
        LoadingWindow::DisplayProgressBar(texts->CheckLocalization("正在前往小岛……", "UI_FrameWork_OnLoadingBefore"),
            texts->CheckLocalization("漂流中……", "UI_FrameWork_OnLoadingAfter"), 0, false);
    }
    // Each request keeps its own number. Two in one frame get 1 and 2; in the next frame journey
    // is 2, so the first does nothing and the second begins.
    BehaviorActionModule::Instance()->NextFrame({this, [this, sceneName, own = ++journey] {
        if (own == journey) BeginLoad(sceneName);
    }});
}
/// Tables and large windows are read while the player waits anyway: in the middle of play each would cost a long frame.
void TumbroLevelManager::Prepare() {
    static constexpr const char* Windows[] = {"AnimalEncyclopediaWindow", "AnimalInfoWindow", "AnimalFavorabilityWindow",
        "AnimalGiftWindow", "AnimalGroupSelectWindow", "AnimalStoryWindow", "BattlePassWindow", "FriendWindow",
        "GameSettingWindow", "LivabilityTaskWindow", "OrderWindow", "TodoListWindow"};
    BaseConfig::AllInstances();
    // Filled by the first load only. The list keeps its references, so later loads find the
    // templates here and skip the loop.
    if (prepared.IsEmpty())
        for (auto* name : Windows) prepared.Add(LoadTemplate(VokWindow::PathOf(name)));
}
void TumbroLevelManager::BeginLoad(const string& sceneName) {
    // The former loader loses its listeners first; otherwise its completion could still switch the
    // view during the new load.
    if (_loader) DisposeLoader();
    Prepare();
    // Asked before the climate is cleared and a new loader made, so a refusal changes neither.
    // Other scenes don't need the map.
    if (sceneName == Town && !ModuleControl::SceneBuildModule->CheckMapData()) {    // nobody should settle among bare ruins
        LoadingWindow::ClearProgressBar();
        return AlertWindow::Tell(
            Visitor::Localization()->CheckLocalization("小岛的地图读不出来。请重新下载游戏再出发。", "UI_FrameWork_NoMap"));
    }
    ModuleControl::ClimateModule->ClearClimate();    // its effects hang in the town that ends now
    _loader = Visitor::Loader->LoadScene(sceneName);
    // Weak, so that the loader's listeners don't keep the manager alive.
    _loader->AddListener(EventName::COMPLETE, {Weak(this), &TumbroLevelManager::OnLoadComplete});
    _loader->AddListener(Event<string>(EventName::FAIL), {Weak(this), &TumbroLevelManager::OnLoadFail});
}
// Needs a loader: both callers test _loader first. It leaves the pointer set, and LeaveLevel
// clears it itself.
void TumbroLevelManager::DisposeLoader() {
    _loader->Stop();
    _loader->RemoveAllEvent();
}
void TumbroLevelManager::OnLoadComplete() { Visitor::View->ChangeView(LevelSceneView::Instance()); }
void TumbroLevelManager::OnLoadFail(const string& reason) {
    LogError("关卡加载错误：{0}", reason);
    LoadingWindow::ClearProgressBar();
    // Confirming asks for the same scene again through LoadScene.
    AlertWindow::Show(
        {.content = Visitor::Localization()->CheckLocalization("船在半路上停住了。要再试一次吗？", "UI_FrameWork_LoadAgain"),
            .buttonType = AlertButtonType::onlyConfirmAndCancel,
            .confirmAction = {this, [this] { LoadScene(_sceneName); }}});
}

void TumbroLevelManager::LeaveLevel() {
    // Voids a request that still waits for its frame; a load already under way is stopped by
    // DisposeLoader below.
    ++journey;
    if (_loader) DisposeLoader();
    _loader = nullptr;
    Level::LoadNow("Empty");    // at once: what still builds the town must not go on behind the menu
}
void TumbroLevelManager::OnBackToMenu() {
    ++journey;    // a town asked for in this very frame doesn't begin
    PlayerLeft::Leave();
    if (!Visitor::View->IsCurrentView<MainMenuView>()) Visitor::View->ChangeView(MainMenuView::Instance());
}
