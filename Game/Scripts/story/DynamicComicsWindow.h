#pragma once
#include "animation/SpineAnimControl.h"
#include "ui/VokWindow.h"

struct OpenDynamicComicsData : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    string dynamicComicsId;
    Action<> closeAction;
};
/// Plays the pictures of a comic, each a figure with a motion "act_..", one after the other. A picture with a second
/// motion rests in that.
struct DynamicComicsUI : BaseObject {
    void Show(const string& dynamicComicsId, const Action<>& action);
    void OnClickSkip() { onPlayEndAction(); }
    void OnClick() {}
    bool IsPlaying() const { return isPlaying; }
    Ref<SkAnimData> skAnimData = New<SkAnimData>();
    List<string> needPlayActAnimList, needPlayNormalAnimList;
private:
    bool Load(const string& dynamicComicsId);
    void PlayNextAnim();
    void OnPlayEnd();
    void IsPlaying(bool value);
    int playingIndex = 0;
    Action<> onPlayEndAction;
    bool isPlaying = false;
    List<Ref<SkeletonData>> skeletonDataAssets;
};
struct DynamicComicsWindow : VokWindow {
    static Ref<DynamicComicsWindow> Instance() { return InstanceOf<DynamicComicsWindow>(); }
    static void Show(const Ref<OpenDynamicComicsData>& openDynamicComicsData);    // tells the end once, whatever ends it
    bool CanBackScreen() const override { return false; }
    bool NeedsParam() const override { return true; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
    Ref<DynamicComicsUI> dynamicComicsUI;
    Ref<OpenDynamicComicsData> openDynamicComicsData;
private:
    void TellEnd() {
        if (openDynamicComicsData) std::exchange(openDynamicComicsData->closeAction, {})();
    }
};
