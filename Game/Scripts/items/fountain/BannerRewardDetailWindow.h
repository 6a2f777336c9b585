/*
 * Declares a window for one reward that stays locked for a minimum time. The param brings that
 * time and the callback for the end, and the list entry carries the reward itself. The flag
 * canClose links the two halves: OnShowing decides its first value, and LetClose sets it when the
 * time is over.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"

struct BannerRewardsVO;
struct Image;
struct LocalizationLabel;
struct SkeletonGraphic;

struct BannerRewardDetaiUIParam : Object, IUIParam {
    Action<> onShowEnd;
    float showTime = 0;    // so long it stays at least
};

struct OneRewardSelectItemData : SelectItemData {
    Ref<BannerRewardsVO> rewardsVO;
};
struct OneRewardSelectItemUI : SelectItemUI, ModuleControl {
    void OnLoadData() override;
    Ref<Image> rarityIcon;
    Ref<Entity> livGo;
    Ref<LocalizationLabel> livability, descLabel;
    Ref<SkeletonGraphic> animal;    // friends show themselves
};
struct OneRewardDetailUI : GameSelectUIAT<OneRewardSelectItemUI, OneRewardSelectItemData> {};

struct BannerRewardDetailUIControl : BaseObject, ModuleControl {
    void Open(Ref<BannerRewardDetaiUIParam> param);
    Ref<OneRewardDetailUI> oneRewardDetailUI;
};
/// Something great has come: it alone, large.
struct BannerRewardDetailWindow : WindowOf<BannerRewardDetailWindow, BannerRewardDetailUIControl, BannerRewardDetaiUIParam> {
    bool IsUseBlur() const override { return false; }
    // Touching outside and going back both depend on canClose, so neither can cut the minimum time
    // short.
    bool CloseIfTouchOutside() const override { return canClose; }
    bool CanBackScreen() const override { return canClose && WindowOf::CanBackScreen(); }
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
private:
    void LetClose() { canClose = true; }
    Ref<BannerRewardDetaiUIParam> uiParam;
    bool canClose = false;
};
