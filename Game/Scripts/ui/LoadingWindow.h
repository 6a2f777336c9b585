#pragma once
#include "modules/ModuleControl.h"
#include "resources/Resources.h"
#include "ui/BaseActiveEffectUI.h"
#include "ui/VokWindow.h"

struct Image;
struct LocalizationLabel;
struct VokPlayTween;
enum class LoadingSceneType;

struct LoadingParam : Object, IUIParam {
    string title, info;
    float progress = 0;
    LoadingSceneType loadingSceneType{};    // whose tips to show
    bool isDownloading = false;             // then the tip line says what is being done
};

/// Config/LoadingBgSO.asset: the pictures of the long wait, small scenes in layers. All are shown before one comes again.
struct LoadingBgSO : SettingsAsset {
    static Ref<LoadingBgSO> Instance();
    void Init();
    Ref<Entity> GetRandomNoRepetitiveLoadingBg();    // the template of one
    string artworkURL = "Artwork/";
    List<string> bgPaths, pathContainer;    // all, and those that are left of this round
};

/// Its picture, bar and words.
struct GameLoadingUI : BaseObject, ModuleControl {
    void OnShow(const Ref<LoadingParam>& shown);
    void UpdateProgressBar(const string& titleText, const string& infoText, float progress);
    void SetTips();
    void OnDisable() override;
    Ref<Entity> bg;    // where the picture hangs
    Ref<Image> progressBar;
    Ref<LocalizationLabel> title, info, loadingValue, loadingTip;
    float waitNextTipTime = 3;
    Ref<LoadingParam> param;
private:
    Routine ShowTips();
    Ref<Entity> picture;    // the template of the last one
};

/// The long wait for a level or a download: LoadingWindow::DisplayProgressBar("前往小岛", "种下树木……", 0.4f, false);
struct LoadingWindow : VokWindow, ModuleControl {
    static Ref<LoadingWindow> Instance() { return InstanceOf<LoadingWindow>(); }
    static void DisplayProgressBar(const string& title, const string& info, float progress, bool isDownloading);
    static void DisplayProgressBar(
        float startProgress, float endProgress, const string& title, const string& info, float progress);    // a part of the bar
    static void ClearProgressBar(bool isEntrance = true);    // then clouds with the game's name open over the island
    static void WhenGone(const Action<>& act);               // nobody would see it behind this window or the clouds
    static Action<>& OnShowLoadingChanged();
    void UpdateProgressBar(const string& title, const string& info, float progress) {
        if (gameLoadingUI) gameLoadingUI->UpdateProgressBar(title, info, progress);
    }
    bool IsShowLoading() const { return isShowLoading; }

    bool IsUseBlur() const override { return false; }
    bool IsTopWindow() const override { return true; }
    bool CanBackScreen() const override { return false; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosing() override;
private:
    void OnFaded();
    Ref<GameLoadingUI> gameLoadingUI;
    Ref<VokPlayTween> fadeTweener;
    bool isShowLoading = false, isFading = false;
};

/// Away while the player waits for a level.
struct LoadingActiveHide : BaseActiveEffectUI {
    bool OnUpdateIsActive(bool isActive) override;
    void OnEnable() override;
};
