#pragma once
#include "minigames/MiniGameModule.h"
#include "town/build/ui/BaseBubbleUI.h"

struct Image;
struct LocalizationLabel;
struct TweenAlpha;

/// Over the farthest open walk: what it may bring. A tap goes there. It fades where the walker stands.
struct ExpeditionLevelRewardBubbleUI : BaseBubbleUI {
    bool OnUpdateIsActive(bool isActive) override;
    void OnEnable() override;
    void OnShow() override;
    void UpdateShowInfo() override;
    void UpdateIsFollow() override;
    virtual void UpdataTipShow();
    virtual void OnClickLevelBubble();

    Ref<Image> tipIcon;
    Ref<Entity> bubble;    // what moves
    Ref<TweenAlpha> tweenAlpha;
protected:
    virtual RolePlace Place() const;    // that it tells about
    void ShowPicture(const List<Ref<ItemCount>>& rewards);
private:
    void CheckRolePosUIShow(RolePlace walker);
    bool isHide = false;
};

/// The same for a walk of the day, with how often it can be walked.
struct ExpeditionDailyLevelRewardBubbleUI : ExpeditionLevelRewardBubbleUI {
    bool OnUpdateIsActive(bool isActive) override;
    void UpdataTipShow() override;
    void OnClickLevelBubble() override;
    int randomDailyLevelIndex = 0;
    Ref<LocalizationLabel> remainPassTimes;
protected:
    RolePlace Place() const override { return {false, randomDailyLevelIndex}; }
};
