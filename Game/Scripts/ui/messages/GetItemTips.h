#pragma once
#include "modules/ModuleControl.h"
#include "ui/messages/BaseMessage.h"
#include "ui/messages/RightUpStoreTips.h"

struct InstancePool;
struct ShowProductionPointsTipsData;
struct TweenPosition;

/// A picture that drops a little, rests, and flies to its place.
struct BaseTweenIcon : BaseObject, ModuleControl {
    void Fly(Vector3 screenPoint, Vector3 targetPoint, Vector3 drop, Action<> onEnd);
    static Vector3 SomewhereBelow();    // each drops another way
    Ref<TweenPosition> tweenDown, tweenToTargetPoint;
    Ref<VokPlayTween> playTween;
    Action<> onPlayEnd;
private:
    Routine ResetTweenDown();
};

struct GetItemTipsItemUIData : Object {
    string itemId;
    int count = 0, maxCount = -1;
    Vector3 screenPoint{0}, targetPoint{0};
    float scale = 1;
    Vector2 iconSize{0};
    Action<> onPlayEnd;
    Ref<Entity> toPoint_T;    // a place that may still move
    Ref<Sprite> icon;
    bool jumpShow = false;
};
struct GetItemTipsItemUI : BaseTweenIcon {
    void PlayEffect(const Ref<GetItemTipsItemUIData>& data);
    void SetIcon(const Ref<Sprite>& sprite);
    void Update() override;
    void OnDisable() override;
    Ref<Image> icon;
    Ref<LocalizationLabel> countLabel;
    Ref<GetItemTipsItemUIData> playData;
};
struct ProductionPointsTweenIcon : BaseTweenIcon {
    void PlayEffect(int count, Vector3 start, Vector3 target, Action<> onPlayEnd);
    Ref<LocalizationLabel> addCount;
};

/// Shows each gain as a picture that flies to the card of its kind.
struct GetItemTips : BaseMessageOf<Ref<ShowGetItemTipsData>>, ModuleControl {
    void OnEnable() override;
    void OnShowMessage(Ref<ShowGetItemTipsData> data) override;
    Ref<GetItemTipsItemUI> itemUI;
    List<Ref<BaseRightUpStoreTips>> rightUpStoreTips;
    Ref<ProductionPointTipsUI> productionPointTipsUI;
    Ref<ProductionPointsTweenIcon> productionPointTip;
    Ref<Entity> fromTransform, toTransform;    // where the pictures live, and where they go without a card
private:
    InstancePool& PoolOf(const Ref<Entity>& pattern) const;
    void OnGain(Ref<ShowGetItemTipsData> data);
    void OnPoints(Ref<ShowProductionPointsTipsData> data);
    Ref<BaseRightUpStoreTips> CardOf(const string& itemId) const;
};

/// A place with a name, to which pieces of the interface can fly.
struct GetItemTipTargetUI : BaseObject, ModuleControl {
    void OnAwake() override;
    void OnEnable() override;
    virtual void OnShowTip(string path);
    void SetPathExtension(const string& extension);
    string path, initPath;
    Ref<VokPlayTween> tweener;
};
