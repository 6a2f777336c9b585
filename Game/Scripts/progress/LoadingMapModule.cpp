/*
 * Keeps track of who is still loading the town and passes progress on to the loading window.
 * Loaders and loading indexes are two separate lists, each with its own events, and both change
 * before the event goes out, so that a listener who asks the module gets the new answer. The
 * progress forms with a key look up their part of the bar and end in the form that takes a start
 * and an end. ClearProgressBar closes what they opened.
 */
#include "progress/LoadingMapModule.h"
#include "config/settings/GameLoadingSettings.h"
#include "config/story/DialogueCfg.h"
#include "town/grid/GridSystem.h"
#include "ui/LoadingWindow.h"
#include "util/ListEx.h"

SUPPLY(LoadingMapModule);

void LoadingMapModule::AddLoader(const string& loader) {
    const bool wasEmpty = loaderList.IsEmpty();
    loaderList.AddOnce(loader);
    // Told only when the first loader arrives: a second one changes nothing for those who ask
    // HasMapLoader.
    if (wasEmpty) LoadingMapEventCenter->PostEvent(LoadingMapEvent::OnLoaderChanged);
}
void LoadingMapModule::RemoveLoader(const string& loader) {
    loaderList.Remove(loader);
    // The counterpart, told once the list is empty. AddOnce keeps a name a single time, so one
    // removal is enough however often it was added.
    if (loaderList.IsEmpty()) LoadingMapEventCenter->PostEvent(LoadingMapEvent::OnLoaderChanged);
}
void LoadingMapModule::StartLoading(int loadingIndex) {
    // The indexes stay in the order of their start, and LoadingIndex gives the first: after 3 and
    // 5 it is 3, and 5 once 3 has ended.
    loadingIndexes.Add(loadingIndex);
    LoadingMapEventCenter->PostEvent(LoadingMapEvent::StartLoading, loadingIndex);
}
void LoadingMapModule::EndLoading(int loadingIndex) {
    loadingIndexes.Remove(loadingIndex);
    LoadingMapEventCenter->PostEvent(LoadingMapEvent::EndLoading, loadingIndex);
}
bool LoadingMapModule::IsInitingCellObject() const {
    auto grid = GridSystem::Instance();
    // Without a grid nothing is being set up, so the answer is false.
    return grid && grid->IsInitingCellObject();
}

void LoadingMapModule::DisplayProgressBar(
    float startProgress, float endProgress, const string& title, const string& info, float progress) {
    // The exchange sets the flag and tells whether it was off, so the event goes out for the first
    // call of a showing and not for each step.
    if (!std::exchange(IsDisplayingProgress, true)) LoadingMapEventCenter->PostEvent(LoadingMapEvent::OnProgressDisplayChanged);
    // Maps the progress of one part onto the whole bar: from 0.2 to 0.6, a progress of 0.5 gives
    // 0.4, and 1.5 is held at 1 and gives 0.6.
    LoadingWindow::DisplayProgressBar(
        title, info, startProgress + (endProgress - startProgress) * std::clamp(progress, 0.0f, 1.0f), false);
}
void LoadingMapModule::DisplayProgressBar(const string& progressKey, const string& title, const string& info, float progress) {
    auto part = GameLoadingSettings::Instance()->GetLoadingProgress(progressKey);
    if (!part) LogWarning("未找到进度配置键: {0}，请在GameLoadingSettings中配置或使用MapLoadingKey中的常量", progressKey);
    // An unknown key is no reason to stop: its part becomes the whole bar, from 0 to 1.
    DisplayProgressBar(part ? part->startProgress : 0, part ? part->endProgress : 1, title, info, progress);
}
void LoadingMapModule::DisplayProgressBar(const string& progressKey, const string& info, float progress) {
    auto part = GameLoadingSettings::Instance()->GetLoadingProgress(progressKey);
    DisplayProgressBar(progressKey, part && !part->title.empty() ? part->title : "加载中", info, progress);
}
void LoadingMapModule::ClearProgressBar() {
    if (std::exchange(IsDisplayingProgress, false)) LoadingMapEventCenter->PostEvent(LoadingMapEvent::OnProgressDisplayChanged);
    // Passes false just for the bar that ends a change of island and true otherwise. The flag is
    // cleared in the same step, so it counts for one bar.
    LoadingWindow::ClearProgressBar(!std::exchange(isChangingIsland, false));
}

/// The windows are closed already.
void LoadingMapModule::OnPlayerLeft() {
    // Set directly and without events. The tips already shown are not forgotten here, so the next
    // player goes on with fresh ones.
    isChangingIsland = IsDisplayingProgress = IsInitedObstacleData = IsLoadingObstacle = false;
    loadingIndexes.Clear();
    loaderList.Clear();
}

string LoadingMapModule::GetNoRepeatedLoadingTip(LoadingSceneType sceneType) {
    const auto ids = LoadingTipsCfg::Instance()->GetLoadingTips(sceneType);
    if (ids.IsEmpty()) {
        LogError("请在LoadingTipsCfg配置场景类型:{0}的LoadingTip", NameOf(sceneType));
        return {};
    }
    auto fresh = ids.Where([this](auto& id) { return !showedLoadingTips.contains(id); });
    // Once each tip of this scene has been shown, the round begins again: with a, b and c, no tip
    // comes twice before all three were there. The memory is shared between the scene types, so it
    // is emptied for the others too.
    if (fresh.IsEmpty()) {
        showedLoadingTips.clear();
        fresh = ids;
    }
    const string id = ListEx::GetRandom(fresh);
    showedLoadingTips.insert(id);
    return LoadingTipsCfg::Instance()->GetData(id)->Desc;
}
