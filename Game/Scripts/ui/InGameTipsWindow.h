#pragma once
#include "ui/BaseObject.h"
#include "ui/VokWindow.h"

struct VokPlayTween;

struct InGameTipsOpenData : Object, IUIParam {
    Action<> onClose;    // all pages have played
};

/// Plays its pages one after another.
struct InGameTipsUI : BaseObject {
    void Show(const Ref<InGameTipsOpenData>& data);
    void PlayAllEnd();
    List<Ref<VokPlayTween>> playingTweens;
private:
    void PlayNext();
    List<Ref<VokPlayTween>> needPlayTweens;
    Ref<VokPlayTween> showPlayTween;
    Action<> onClose;
};

/// The notice after the start; it ends by itself.
struct InGameTipsWindow : VokWindow {
    static Ref<InGameTipsWindow> Instance() { return InstanceOf<InGameTipsWindow>(); }
    static void Show(Ref<InGameTipsOpenData> data);
    bool CanBackScreen() const override { return false; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnShowed() override;
private:
    Ref<InGameTipsUI> inGameTipsUI;
    Ref<InGameTipsOpenData> data;
};
