/*
 * Runs the long wait. The static calls open the one window with a LoadingParam or, while it is up,
 * only refresh its bar and words. Showing it picks a picture and, unless something is downloaded,
 * starts the changing tips. ClearProgressBar starts the fade, and OnFaded closes the window when
 * that ends. isShowLoading is set in OnShowing and dropped in OnClosing, isFading marks the time
 * between clearing and OnFaded, and the entry points choose their way by these two.
 */
#include "ui/LoadingWindow.h"
#include "config/story/DialogueCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "graphics/Screen.h"
#include "progress/LoadingMapModule.h"
#include "resources/Template.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/UIExtensionModule.h"
#include "units/PlayModule.h"
#include "util/CheckActionList.h"

DESCRIBE(LoadingBgSO, SettingsAsset, artworkURL, bgPaths);
DESCRIBE(GameLoadingUI, BaseObject, bg, progressBar, title, info, loadingValue, loadingTip, waitNextTipTime);
DESCRIBE(LoadingWindow, VokWindow);
DESCRIBE(LoadingActiveHide, BaseActiveEffectUI);

// ---- pictures

Ref<LoadingBgSO> LoadingBgSO::Instance() {
    static PerGame<Ref<LoadingBgSO>> known;
    if (!known.Get()) known = ::Load<LoadingBgSO>("Config/LoadingBgSO");
    // Without the asset, an object with the default artworkURL takes its place, so callers get one
    // to draw pictures from.
    if (!known.Get()) known = New<LoadingBgSO>();
    return known;
}
void LoadingBgSO::Init() {
    bgPaths = TemplatesIn(artworkURL + "templates").Select([this](auto& name) { return artworkURL + name; });
    pathContainer = bgPaths;
}
// Draws without putting back: of three paths, three calls take each once and the fourth refills
// pathContainer. The last of one round can therefore come again as the first of the next. Null if
// Init finds no templates.
Ref<Entity> LoadingBgSO::GetRandomNoRepetitiveLoadingBg() {
    if (bgPaths.IsEmpty()) Init();
    if (pathContainer.IsEmpty()) pathContainer = bgPaths;
    return pathContainer.IsEmpty() ? nullptr : LoadTemplate(pathContainer.TakeAt(Random(0, pathContainer.Count())));
}

// ---- content

void GameLoadingUI::OnShow(const Ref<LoadingParam>& shown) {
    param = shown;
    if (!picture || !LoadingMapModule->IsChangingIsland())
        picture = LoadingBgSO::Instance()->GetRandomNoRepetitiveLoadingBg();    // from island to island it stays the same
    if (picture) ::Instantiate(picture, bg);
    // During a download UpdateProgressBar writes the tip line itself, and running tips would
    // overwrite it.
    if (!param->isDownloading) StartRoutine(ShowTips());
}
Routine GameLoadingUI::ShowTips() {
    while (true) {
        SetTips();
        co_await Seconds(waitNextTipTime);
    }
}
void GameLoadingUI::SetTips() { loadingTip->ChangeText(LoadingMapModule->GetNoRepeatedLoadingTip(param->loadingSceneType)); }
void GameLoadingUI::UpdateProgressBar(const string& titleText, const string& infoText, float progress) {
    title->useRichTag = info->useRichTag = loadingTip->useRichTag = false;
    title->ChangeText(titleText);
    info->ChangeText(infoText);
    if (param->isDownloading) loadingTip->ChangeText(infoText);
    progressBar->Fill(progress);
    // Cut, not rounded: 0.996 shows 99%, so 100% has to wait for a full bar.
    loadingValue->ChangeText(Format("{0}%", int(progress * 100)));
}
void GameLoadingUI::OnDisable() {
    BaseObject::OnDisable();
    for (auto& shown : List(bg->Children())) shown->Destroy();    // its large pictures may go now
}

// ---- the window

Action<>& LoadingWindow::OnShowLoadingChanged() {
    static PerGame<Action<>> listeners;
    return listeners;
}
void LoadingWindow::DisplayProgressBar(const string& title, const string& info, float progress, bool isDownloading) {
    auto window = Instance();
    // A window already up keeps its param, so isDownloading counts only in the call that opens it.
    if (window->isShowLoading && !window->isFading) return window->UpdateProgressBar(Localized(title), Localized(info), progress);
    UIExtensionModule->UILoadingStart();
    auto param = New<LoadingParam>();
    param->title = Localized(title);
    param->info = Localized(info);
    param->progress = progress;
    param->isDownloading = isDownloading;
    // OnFaded returns at once unless isFading is set, so it is called only then; it asks for the
    // close ahead of the new Open.
    if (window->isFading) window->OnFaded();    // another wait begins before the last has gone
    Visitor::Window->Open(window, nullptr, param);
}
// Fits the progress of one step into its part of the bar: from 0.2 to 0.6, a progress of 0.5 gives
// 0.4. Values outside 0 to 1 stop at the ends of that part. Opens as a download.
void LoadingWindow::DisplayProgressBar(
    float startProgress, float endProgress, const string& title, const string& info, float progress) {
    DisplayProgressBar(title, info, startProgress + (endProgress - startProgress) * Clamp01(progress), true);
}

void LoadingWindow::ClearProgressBar(bool isEntrance) {
    UIExtensionModule->UILoadingEnd();
    auto window = Instance();
    // With no window up, or with the fade already running, neither clouds nor fade are started
    // again.
    if (!window->isShowLoading || window->isFading) return;
    if (isEntrance)
        CheckActionList::AddAction(CheckActionKey::OpenList, {nullptr, [](CheckActionEnd end) {
            ModuleControl::EffectModule->PlayCutToEffect(CutToEffectId::EnterGameCloud, 2, {}, end);
        }});
    // Set before either way to OnFaded, which does nothing without it.
    window->isFading = true;
    Screen::Hurry(false);
    if (!window->fadeTweener) return window->OnFaded();
    // Weak, because the window holds the tween and the tween would otherwise hold the window.
    window->fadeTweener->SetOnFinished({Weak(window), &LoadingWindow::OnFaded});
    window->fadeTweener->PlayForward(true);
}
void LoadingWindow::WhenGone(const Action<>& act) {
    static constexpr float NextFrame = 0.001f;    // whoever leaves meanwhile takes it back
    if (Instance()->isShowLoading)
        return BehaviorActionModule::Instance()->WaitDelay(NextFrame, {nullptr, [act] { WhenGone(act); }});
    // Joins the same OpenList as the entrance clouds, so that act takes its turn behind them.
    CheckActionList::AddAction(CheckActionKey::OpenList, {nullptr, [act](CheckActionEnd end) {
        act();
        end();
    }});
}
void LoadingWindow::OnFaded() {
    // Lets each fade end once: a second call finds false and neither closes nor posts
    // OnStartPlaying again.
    if (!std::exchange(isFading, false)) return;
    if (fadeTweener) fadeTweener->RemoveAllOnFinished();
    Log("加载完毕");
    Visitor::Window->Close(this, false);
    PlayModule->PlayEventCenter->PostEvent(PlayEventName::OnStartPlaying);
}

void LoadingWindow::OnInitialize() {
    VokWindow::OnInitialize();
    gameLoadingUI = GetComponent<GameLoadingUI>();
    fadeTweener = GetComponent<VokPlayTween>();
}
void LoadingWindow::OnShowing(Ref<IUIParam> param) {
    VokWindow::OnShowing(param);
    // The last fade left the tween at its end; without the rewind the window would come back
    // faded.
    if (fadeTweener) fadeTweener->SetupToBeginning();
    // Set before the listeners are told, so that IsShowLoading already gives them the new state.
    isShowLoading = true;
    const auto shown = As<LoadingParam>(param);
    Screen::Hurry(!shown || !shown->isDownloading);    // nobody waits for the display while the island is built
    if (shown && gameLoadingUI) {
        gameLoadingUI->OnShow(shown);
        UpdateProgressBar(shown->title, shown->info, shown->progress);
    }
    OnShowLoadingChanged()();
}
void LoadingWindow::OnClosing() {
    VokWindow::OnClosing();
    // Falls here too for a close that didn't come through OnFaded; a tween that finishes later
    // then finds nothing to do.
    isShowLoading = isFading = false;
    if (UIExtensionModule->HasLongLoading()) UIExtensionModule->UILoadingEnd();
    Screen::Hurry(false);
    AudioModule->CheckBGM();
    OnShowLoadingChanged()();
}

bool LoadingActiveHide::OnUpdateIsActive(bool isActive) {
    return !ModuleControl::UIExtensionModule->HasLongLoading() && BaseActiveEffectUI::OnUpdateIsActive(isActive);
}
void LoadingActiveHide::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    // Has the state worked out anew when a long loading begins or ends, not just on enabling.
    Listen(ModuleControl::UIExtensionModule->UIEvent, UIEventName::OnLoadingStateChanged,
        {Weak(this), &LoadingActiveHide::UpdateIsActive});
}
