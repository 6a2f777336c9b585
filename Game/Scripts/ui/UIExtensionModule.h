/*
 * Keeps what the whole interface shares: the layers, the root canvas, the loading flag and the
 * blur state. Code that sees only UIServices reaches the overrides, the rest uses the module
 * directly. Setters store a value and announce it on UIEvent, while the work of blurring is passed
 * on to blurParent if one has registered. The layers and the canvas are handed in from outside and
 * are null until then.
 */
#pragma once
#include "frame/Visitor.h"
#include "modules/BaseModule.h"
#include "ui/BaseGamePopupWindow.h"
#include "ui/Canvas.h"
#include "ui/LogicManager.h"
#include "ui/UIServices.h"
#include "ui/WindowManager.h"

struct BlurParent;
struct Image;

// None of these events carries a value; listeners ask the module for the state.
struct UIEventName {
    static constexpr Event<> OnLoadingStateChanged = "OnLoadingStateChanged", OnUseBlurChanged = "OnUseBlurChanged",
                             OnSetBlurAlpha = "OnSetBlurAlpha", OnCloseAllWindow = "OnCloseAllWindow",
                             OnLocalizationLabelChanged = "OnLocalizationLabelChanged", LodHideAll = "LodHideAll",
                             LodSetBack = "LodSetBack";
};

/// What blurs the scene behind windows; it registers itself.
struct IBlurParent {
    virtual ~IBlurParent() = default;
    virtual void CheckBulre(bool enable) = 0;
    virtual bool TakeSc(bool isDny) = 0;    // true: a still picture follows
    virtual void ReTackSc() = 0;
    virtual void CheckUseTopUICamer() = 0;
    virtual bool IsUseTopUICamer() const = 0;
};

/// The interface as a whole: its layers, windows by name, loading and blur.
struct UIExtensionModule : BaseModule, UIServices {
    void SetTopWindowLayer(Ref<Entity> layer) { topWindowLayer = layer; }
    Ref<Entity> GetTopWindowLayer() override { return topWindowLayer; }
    void SetMessageLayer(Ref<Entity> layer) { messageLayer = layer; }
    Ref<Entity> GetMessageLayer() const { return messageLayer; }
    void SetRootCanvas(Ref<Canvas> canvas) { rootCanvas = canvas; }
    Ref<Canvas> GetRootCanvas() const { return rootCanvas; }
    Ref<RectTransform> GetRootCanvasRectTrans();
    // Before a canvas is set, Overlay is reported.
    CanvasMode GetRenderMode() const { return rootCanvas ? rootCanvas->mode : CanvasMode::Overlay; }

    template <class T> static Ref<T> CreateWindow(const string& path) { return Visitor::Logic->Singleton<T>(path); }
    /// Opens the window of that name; onClose runs at its next end.
    Ref<BaseGamePopupWindow> ShowWindow(const string& windowName, Action<> onClose = {});
    void CloseWindow(const string& windowName);

    // The loading state is a flag and no counter: a single end is enough, however many starts came
    // before.
    void UILoadingStart() { SetLoading(true); }
    void UILoadingEnd() { SetLoading(false); }
    bool HasLongLoading() const { return hasLongLoading; }

    bool IsUseBlur() const { return isUseBlur; }
    // Posts its event even when the value stays the same.
    void SetUseBlur(bool isOn) override;
    float UseBlurAlpha() const { return useBlurAlpha; }
    void SetBlurAlpha(float value);
    void CheckBulre(bool enable) {
        if (Blurs()) blurParent->CheckBulre(enable);
    }
    // The answer of blurParent, whether a still picture follows, is not passed on to the caller.
    void TakeSc(bool isDny) override {
        if (Blurs()) blurParent->TakeSc(isDny);
    }
    void ReTackSc() override {
        if (Blurs()) blurParent->ReTackSc();
    }
    // Unlike the calls above, the two about the top camera don't depend on TestBlur, only on a
    // registered blurParent.
    bool IsUseTopUICamer() const { return blurParent && blurParent->IsUseTopUICamer(); }
    void CheckUseTopUICamer() {
        if (blurParent) blurParent->CheckUseTopUICamer();
    }
    bool IsGlobalDny() const { return isGlobalDny; }
    void SetIsGlobalDny(bool isOn) override;
    // The blurred window and its closing area both lie on the top window layer, so moving that
    // layer moves both.
    Ref<Entity> GetBlurWindowLayer() const { return topWindowLayer; }
    Ref<Entity> GetBlurCloseLayer() const { return topWindowLayer; }
    void PostLodHideAll();
    void PostLodSetBack() { UIEvent->PostEvent(UIEventName::LodSetBack); }

    void OnCloseAllWindow() override { UIEvent->PostEvent(UIEventName::OnCloseAllWindow); }
    void OnLocalizationLabelChanged() override { UIEvent->PostEventDirty(UIEventName::OnLocalizationLabelChanged); }
    bool MayOpen(const string& windowName) override;
    bool opensLocked = false;    // developers look at what comes later
    void PlayEffect(const string& audioId) override;
    void OnBrokenWindow(const string& name) override;

    // Bars with marks at given values. The way to the first mark has a weight of its own, all others 1
    static float GetRewardsFillAmount(
        int rewardCount, int rewardMaxCount, int currentProgress, const List<int>& targetList, float firstNodeRatio) {
        return CalculateFillAmountByValue(targetList, currentProgress, firstNodeRatio);
    }
    // Expects ascending marks and gives a share from 0 to 1. Fewer than two marks give 0, whatever
    // the value.
    static float CalculateFillAmountByValue(const List<int>& values, int currentValue, float firstNodeRatio);
    // Gives the mark at or below the target and the next one above it. A missing side is 0, which
    // looks the same as a mark at 0.
    static std::pair<int, int> FindNearestMinMaxValue(const List<int>& sortedList, int target);

    Ref<EventCenter> UIEvent = New<EventCenter>();
    // Null until something registers itself, so every use here tests it first.
    Ref<IBlurParent> blurParent;
private:
    // The blur needs both: something that does it, and the switch in WindowManager.
    bool Blurs() const { return blurParent && WindowManager::TestBlur; }
    void SetLoading(bool isOn);
    Ref<Entity> topWindowLayer, messageLayer;
    bool hasLongLoading = false, isUseBlur = false;
    // Only stored and announced here; whoever draws the blur reads it through UseBlurAlpha.
    float useBlurAlpha = 0.5f;
    Ref<Canvas> rootCanvas;
    Ref<RectTransform> rootCanvasRectTrans;
    bool isGlobalDny = false;
};

/// Shows its child while what lies behind the window is blurred.
struct VokBlurBg : BaseObject, ModuleControl {
    void OnEnable() override;
    Ref<Entity> child;
    Ref<Image> image;
private:
    void OnUseBlurChanged();
};
