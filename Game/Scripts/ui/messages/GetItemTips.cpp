/*
 * Turns each gain into a picture that flies from a point on the screen to a card, a given point or
 * a fallback place. Events of TipsModule reach OnGain and OnPoints; a picture is taken from a
 * pool, and BaseTweenIcon::Fly moves it. When the flight ends, a callback parks the picture and
 * only then is the gain counted on its card or announced to the named place.
 */
#include "ui/messages/GetItemTips.h"
#include "config/items/ItemCfg.h"
#include "core/Whim.h"
#include "production/SLGModule.h"
#include "scene/CameraModule.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tweens/ShortcutExtensions.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TipsModule.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(BaseTweenIcon, BaseObject, tweenDown, tweenToTargetPoint, playTween);
DESCRIBE(GetItemTipsItemUI, BaseTweenIcon, icon, countLabel);
DESCRIBE(ProductionPointsTweenIcon, BaseTweenIcon, addCount);
DESCRIBE(GetItemTips, BaseMessage, interval, itemUI, rightUpStoreTips, productionPointTipsUI, productionPointTip, (fromTransform),
    (toTransform));
DESCRIBE(GetItemTipTargetUI, BaseObject, path, (tweener));

// ---- the flight

void BaseTweenIcon::Fly(Vector3 screenPoint, Vector3 targetPoint, Vector3 drop, Action<> onEnd) {
    onPlayEnd = std::move(onEnd);
    // The start must be set before the tween reads it as its from value, since a pooled picture
    // still stands where its last flight ended.
    entity->localPosition = CameraModule->GetUILocalPoint(entity, Vector2(screenPoint));
    tweenToTargetPoint->from = entity->localPosition;
    tweenToTargetPoint->to = CameraModule->GetUILocalPoint(entity, Vector2(targetPoint));
    tweenDown->from = Vector3(0);
    tweenDown->to = drop;
    tweenDown->Replay(true);
    StartRoutine(ResetTweenDown());
    // The handler takes itself off, and onPlayEnd is moved out before the call, so a callback may
    // start the next flight without having its own new callback wiped.
    playTween->SetOnFinished({Weak(this), [this] {
        playTween->RemoveAllOnFinished();
        std::exchange(onPlayEnd, {})();
    }});
    playTween->PlayForward(true);
}
Routine BaseTweenIcon::ResetTweenDown() {
    co_await Seconds(0.7f);
    // Leads the drop back to its from value, zero; otherwise the offset would remain when the
    // picture arrives.
    tweenDown->PlayReverse();
}
Vector3 BaseTweenIcon::SomewhereBelow() {
    const Whim whim;
    // Always 100 down, with a random shift sideways, so that pictures started together spread out.
    return Vector3(float(Random(-100, 100)), -100, 0);
}

void GetItemTipsItemUI::SetIcon(const Ref<Sprite>& sprite) { icon->sprite = sprite; }
void GetItemTipsItemUI::PlayEffect(const Ref<GetItemTipsItemUIData>& data) {
    playData = data;
    SetIcon(data->icon ? data->icon : ItemCount::Of(data->itemId, 1)->GetIcon());
    // A single item carries no number: 1 gives an empty label, 3 gives "3".
    countLabel->ChangeText(data->count < 2 ? string() : Text(data->count));
    icon->entity->localScale = Vector3(data->scale);
    // A jumping picture swells where it is instead of dropping, hence the zero drop passed to Fly
    // below.
    if (data->jumpShow) ShortcutExtensions::TweenPunchScale(tweenDown->entity, 0.5f, Vector3(1), Vector3(0.4f));
    Fly(data->screenPoint, data->targetPoint, data->jumpShow ? Vector3(0) : SomewhereBelow(), data->onPlayEnd);
}
void GetItemTipsItemUI::Update() {
    // Rewrites the end of the tween each frame, so the picture follows a card that shifts during
    // the flight. Without toPoint_T the end set by Fly stays.
    if (playData && playData->toPoint_T) tweenToTargetPoint->to = entity->Parent()->ToLocal(playData->toPoint_T->Position());
}
void GetItemTipsItemUI::OnDisable() {
    BaseTweenIcon::OnDisable();
    UIExtensionModule->ReTackSc();
}
void ProductionPointsTweenIcon::PlayEffect(int count, Vector3 start, Vector3 target, Action<> onEnd) {
    addCount->ChangeText(count);
    Fly(start, target, SomewhereBelow(), std::move(onEnd));
}

// ---- what was won

void GetItemTips::OnEnable() {
    BaseMessageOf::OnEnable();
    Listen(TipsModule->TipsEvent, TipsEventName::ShowGetItemTips, {this, &GetItemTips::OnGain});
    Listen(TipsModule->TipsEvent, TipsEventName::ShowProductionPointsTips, {this, &GetItemTips::OnPoints});
}
void GetItemTips::OnGain(Ref<ShowGetItemTipsData> data) {
    if (data->isWait) AddMessage(data);
    else ShowMessage(data);
}
Ref<BaseRightUpStoreTips> GetItemTips::CardOf(const string& itemId) const {
    using Kind = RightUpStoreTipsType;
    // The first match wins, so experience is never asked for as a store item, and whatever fits
    // nowhere falls to Any. The strip may lack a card of that kind; OnShowMessage then goes on
    // without one.
    const Kind kind = itemId == ItemId::Exp                                                             ? Kind::Exp
                      : SLGModule->IsStoreItem(itemId)                                                  ? Kind::Store
                      : ItemCfg::Instance()->IsItemType(itemId, ItemType::Package | ItemType::Currency) ? Kind::Package
                                                                                                        : Kind::Any;
    return rightUpStoreTips.Find([&](auto& card) { return card->RightUpStoreTipsType == kind; });
}
InstancePool& GetItemTips::PoolOf(const Ref<Entity>& pattern) const {
    // Take and Park must name the same pattern and parent to meet in one pool, so both go through
    // here.
    return InstancePool::Of(pattern, fromTransform ? fromTransform : Ref<Entity>(entity));
}
void GetItemTips::OnShowMessage(Ref<ShowGetItemTipsData> data) {
    // Zero stands for "no point given", so a flight to exactly the origin cannot be asked for.
    const bool hasTarget = data->ToPoint != Vector3(0);
    auto card = hasTarget ? nullptr : CardOf(data->ItemId);
    if (card) card->CheckShow(data);    // first: only then it has its place
    auto place = card && card->toPoint ? card->toPoint : toTransform;
    auto flight = New<GetItemTipsItemUIData>();
    flight->itemId = data->ItemId;
    flight->count = data->Count;
    flight->maxCount = data->MaxCount;
    flight->screenPoint = data->ScreenPoint;
    // In order: the given point, the place of the card, toTransform, and at last the start itself,
    // which leaves the picture where it is.
    flight->targetPoint = hasTarget ? data->ToPoint : place ? place->Position() : data->ScreenPoint;
    flight->toPoint_T = hasTarget ? nullptr : place;    // cards above may still come and go
    flight->scale = data->Scale;
    flight->icon = data->icon;
    flight->iconSize = data->iconSize;
    flight->jumpShow = data->jumpShow;
    auto picture = PoolOf(itemUI->entity).Take<GetItemTipsItemUI>(0);
    // The picture is held weakly because it keeps flight in playData, and flight keeps this
    // callback; a strong reference would close the circle.
    flight->onPlayEnd = {Weak(this), [this, picture = Weak(picture), card, data, hasTarget] {
        PoolOf(itemUI->entity).Park(picture->entity);
        // An item the card does not count still reports its arrival, with 0.
        if (card) card->CountAdd(card->Counts(data->ItemId) ? data->Count : 0);
        if (hasTarget) TipsModule->TipsEvent->PostEvent(TipsEventName::ShowGetItemTips_UI, data->targetUIPath);
    }};
    picture->PlayEffect(flight);
    if (data->ItemId == ItemId::Coin) AudioModule->PlayEffect(AudioKey::Effect_Coins);
    else if (data->ItemId == ItemId::Exp) AudioModule->PlayEffect(AudioKey::Effect_Experience);
}
void GetItemTips::OnPoints(Ref<ShowProductionPointsTipsData> data) {
    auto picture = PoolOf(productionPointTip->entity).Take<ProductionPointsTweenIcon>(0);
    // The counter hears of the points at the start, but adds them only when the picture lands.
    productionPointTipsUI->SetShow(data->Count);
    picture->PlayEffect(data->Count, data->ScreenPoint, productionPointTipsUI->entity->Position(),
        {Weak(this), [this, picture = Weak(picture), data] {
        PoolOf(productionPointTip->entity).Park(picture->entity);
        productionPointTipsUI->AddCountg(data->Count);
    }});
}

// ---- places with names

void GetItemTipTargetUI::OnAwake() {
    BaseObject::OnAwake();
    // Keeps the path without extension, so that a later SetPathExtension replaces the former
    // extension instead of adding to it.
    initPath = path;
    if (!tweener) tweener = GetComponent<VokPlayTween>();
}
void GetItemTipTargetUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(TipsModule->TipsEvent, TipsEventName::ShowGetItemTips_UI, {this, &GetItemTipTargetUI::OnShowTip});
    TipsModule->tipUIMap[path] = entity;
}
void GetItemTipTargetUI::OnShowTip(string arrived) {
    // Every arrival reaches all targets, so each one picks out its own path.
    if (arrived == path && tweener) tweener->PlayForward(true);
}
void GetItemTipTargetUI::SetPathExtension(const string& extension) {
    // Both "a/b" and "a/b/" with "3" give "a/b/3". OnAwake must have run before, or initPath is
    // still empty.
    path = initPath + (initPath.ends_with('/') ? "" : "/") + extension;
    TipsModule->tipUIMap[path] = entity;
}
