#pragma once
#include "ui/BaseActiveEffectUI.h"

struct Image;
struct ShowGetItemTipsData;

ENUM(RightUpStoreTipsType, Store = 0, Package = 1, Exp = 2, Any = 3);

/// A card in the upper right that counts what arrives there. It stays for a moment after the last gain.
struct BaseRightUpStoreTips : BaseActiveEffectUI {
    bool ShowOnTopWindow() const override { return true; }
    bool OnUpdateIsActive(bool isActive) override;
    void OnStart() override;
    void OnDisable() override;
    void OnShow() override;
    virtual void OnCountAdd(int count) {}

    void CheckShow(const Ref<ShowGetItemTipsData>& data);
    void CountAdd(int count);
    bool Counts(const string& itemId) const;    // others may have been on their way to this card when its item changed

    Ref<LocalizationLabel> storeCapacity, maxCapacity, title;
    float playStayTime = 1.5f;
    double lastPlayStartTime = -100;
    Ref<VokPlayTween> countAddTween;
    int startCount = 0, addCount = 0;
    ::RightUpStoreTipsType RightUpStoreTipsType = ::RightUpStoreTipsType::Store;
    Ref<Image> storeCapacityImage, icon;
    float capacityValue = 0;
    Ref<ShowGetItemTipsData> showGetItemTipsData;    // the last one
    Ref<Entity> toPoint;                             // where things fly to
protected:
    virtual string Title() const;
private:
    bool IsCurrency() const;
    void StartCounting();
    void UpdateShow();
    void AskAgain();
};
struct RightUpStoreTips : BaseRightUpStoreTips {};
struct RightUpTips : BaseRightUpStoreTips {};

/// Experience: its bar is that of the level.
struct LevelExpAddTips : RightUpStoreTips {
    void OnShow() override;
    void OnCountAdd(int count) override;
    Ref<Image> exp;
protected:
    string Title() const override;
private:
    float ShareBefore(int count) const;
};

/// Production points count up when they arrive.
struct ProductionPointTipsUI : BaseActiveEffectUI {
    bool ShowOnTopWindow() const override { return true; }
    void OnEnable() override;
    void SetShow(int count);
    void AddCountg(int count);
    Ref<LocalizationLabel> pointCounts;
    float currentCount = 0;
private:
    void Show(float count);
    int flying = 0;    // still on their way: a swipe over the fields sends several
};
