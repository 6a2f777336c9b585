/*
 * Lets units speak in bubbles that follow them on the screen. The Show overloads build or complete
 * a message, and Send gives it to the present TalkMessage or starts a routine that waits for one.
 * OnShowMessage then creates a TalkItem, which enters itself in talkItemDic under its objectId;
 * Hide, Clear and a newer bubble of the same speaker find it by that id. A bubble closes when its
 * time is over, its speaker is gone or it is told to, and leaves the table in DestroySelf or
 * OnDestroy.
 */
#include "ui/messages/TalkMessage.h"
#include "animation/BaseAnimationSystem.h"
#include "config/story/DialogueCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/MainThreadManager.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "outings/Outing.h"
#include "scene/CameraModule.h"
#include "script/Diary.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Layout.h"
#include "ui/RectTransform.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"
#include "views/hud/BuildingHideUI.h"

DESCRIBE(BubbleBoxAdaptation, BaseObject, (line_L), (line_R), (cPoint), targetPoint, cSize, (followPont));
DESCRIBE(TalkItem, BaseActiveEffectUI, TextUi, showPlay, closePlay, (BoxAdaptation), updateLayout);
DESCRIBE(TalkItemCreator, BaseContainer);
DESCRIBE(TalkMessage, BaseMessage, interval, tipsItemCreator, tipsItemIconCreator);

// Held weakly, so This() gives null once the panel is gone, and callers have to test it.
static PerGame<Weak<TalkMessage>> present;
static string IdOf(const Ref<Entity>& target) { return Text(target->Id()); }

// ---- whoever wants to speak

Ref<TalkMessage> TalkMessage::This() { return present.Get().Lock(); }
/// Each view has its own, and the town's stays while he visits others.
void TalkMessage::OnEnable() {
    BaseMessageOf::OnEnable();
    present.Get() = this;
}

void TalkMessage::Show(const Ref<TalkItemMessageData>& showData) {
    // Replaces whatever id the caller had set. The parent must not be null here, since IdOf reads
    // it.
    showData->objectId = IdOf(showData->parent);
    if (!This()) LogWarning("TalkMessage This is null, waiting for initialization: {0}", showData->message);
    Send(showData);
}
void TalkMessage::Show(const Ref<Entity>& target, const string& message, float showTime, const string& objectId, bool isIcon) {
    auto data = New<TalkItemMessageData>();
    data->parent = target;
    data->message = message;
    data->showTime = showTime;
    // "_" stands for the target's own id, which is the one Hide looks for. Bubbles under another
    // id can be reached with Clear.
    data->objectId = objectId == "_" ? IdOf(target) : objectId;
    data->isIconMessage = isIcon;
    Send(data);
}
void TalkMessage::Show(const string& messageKey, const string& unitId, float showTime, const Action<>& onShown) {
    Diary::Note("talk", messageKey);
    // The text comes from the localization, else from the dialogue table, else the key itself is
    // shown.
    string text = Visitor::Localization()->GetLocalization(messageKey);
    if (text.empty() && DialogueCfg::Instance()->HasData(messageKey))
        text = DialogueCfg::Instance()->GetData(messageKey)->MessageLC();
    if (text.empty()) text = messageKey;

    auto speaker = ModuleControl::UnitModule->GetIdObject<IDObject>(unitId);
    // Without a speaker the method ends here, and onShown is not called.
    if (!speaker) return LogWarning("没有找到说话的对象：{0}", unitId);
    auto friendId = As<SceneUnitIDObject>(speaker);
    auto head = friendId && friendId->sceneUnit ? friendId->sceneUnit->AnimSystem()->GetTargetTransform(SpineBoneName::HeadEffect)
                                                : nullptr;
    // onShown runs whether or not there is a target to speak over, so whoever waits for it can go
    // on.
    const Action<> speak{nullptr, [target = head ? head : Ref<Entity>(speaker->entity), text, showTime, unitId, onShown] {
        if (target) Show(target, text, showTime, unitId);
        onShown();
    }};
    if (head) BehaviorActionModule::Instance()->NextFrame(speak);
    else speak();
}

static Routine WaitForScreen(Ref<TalkItemMessageData> data) {
    static constexpr float Most = 5;
    for (float elapsed = 0; !TalkMessage::This(); elapsed += Frame::deltaTime) {
        if (Outing::IsAway()) co_return;    // what is said at home he doesn't hear
        if (elapsed >= Most) {
            LogError("TalkMessage initialization timeout after {0}s: {1}", Most, data->message);
            co_return;
        }
        co_await NextFrame();
    }
    // No frame passes between the last test of This() and this call, so the panel is still there.
    TalkMessage::This()->AddMessage(data);
}
void TalkMessage::Send(const Ref<TalkItemMessageData>& data) {
    if (auto strip = This()) strip->AddMessage(data);
    else Visitor::MainThread()->StartRoutine(WaitForScreen(data));
}

void TalkMessage::OnShowMessage(Ref<TalkItemMessageData> data) {
    // A message may have waited for some seconds in WaitForScreen, and its speaker can be
    // destroyed by then.
    if (ModuleControl::SceneBuildModule->IsFriendMode() || data->parent.pointer == nullptr || data->parent->IsDestroyed()) return;
    if (!data->forceShow && Visitor::Window->TopWindow()) return;    // it would flash over that window for a moment
    auto& creator = data->isIconMessage ? tipsItemIconCreator : tipsItemCreator;
    creator.CreateInstance()->Show(data);
}

// ---- who speaks now

void TalkMessage::AddTalkItem(const Ref<TalkItem>& item) {
    if (auto strip = This()) strip->talkItemDic[item->message->objectId].AddOnce(item);
}
void TalkMessage::RemoveTalkItem(const Ref<TalkItem>& item) {
    auto strip = This();
    // DestroySelf and OnDestroy both come here. The second call finds no entry and does nothing. A
    // bubble that was not yet shown has no message.
    auto* items = strip && item->message ? strip->talkItemDic.Find(item->message->objectId) : nullptr;
    if (!items) return;
    items->Remove(item);
    // Empty lists are dropped, or the table would grow with every speaker.
    if (items->IsEmpty()) strip->talkItemDic.Remove(item->message->objectId);
}
void TalkMessage::Hide(const Ref<Entity>& target) {
    const string id = IdOf(target);
    const auto strip = This();
    const auto items = strip ? strip->talkItemDic.Get(id) : List<Ref<TalkItem>>();
    if (items.IsEmpty()) return LogError("没有找到对应的对话框:{0}", id);
    for (auto& item : items) item->CheckClose();
}
void TalkMessage::Clear(const string& objectId) {
    const auto strip = This();
    // The loop runs over a list of its own, because DestroySelf takes each item out of the table
    // meanwhile.
    if (strip)
        for (auto& item : List(strip->talkItemDic.Get(objectId))) item->DestroySelf();
}
void TalkMessage::CleanShowItems() {
    const auto strip = This();
    // These are destroyed without DestroySelf, and OnDestroy takes them out of the table.
    if (strip)
        for (auto& item : strip->tipsItemCreator.Parent()->Children()) item->Destroy();
}

// ---- a bubble

void TalkItem::Show(const Ref<TalkItemMessageData>& data) {
    message = data;
    SetMessageData(data);
    coins = FindInScene<ScenePropCurrencyActive>();
    showPlay->PlayForward();
    // Follow reads the size of updateLayout, so the layout must fit the new text first.
    LayoutTool::Rebuild(updateLayout->entity);
    Follow();
    if (BoxAdaptation) BoxAdaptation->StartPlaying();
    isClose = false;
    // FixedUpdate does nothing until this is set.
    showTimeStart = Frame::unscaledTime;
    // One speaker says one thing at a time: the newest stands in front
    if (auto strip = TalkMessage::This())
        for (auto& earlier : List(strip->talkItemDic.Get(data->objectId))) earlier->CheckClose();
    // Entered after the earlier ones were told to close, or the new bubble would close itself too.
    TalkMessage::AddTalkItem(this);
    if (HasGone()) CheckClose();
}
void TalkItem::SetMessageData(const Ref<TalkItemMessageData>& data) {
    if (data->isIconMessage) TextUi->SetData(Load<Sprite>(data->message));
    else TextUi->SetData(data->message);
}

bool TalkItem::HasGone() const { return message->parent && !message->parent->IsActiveInScene(); }
/// Over the speaker, as far as the screen has room.
void TalkItem::Follow() {
    static constexpr float Margin = 24, Foot = 28, Bars = 88;
    static constexpr Vector2 Cards(420, 400);    // of the tasks, in the upper left corner
    if (!message || !message->parent) return;
    entity->Position(Vector3(Vector2(ModuleControl::CameraModule->WorldToScreenPoint(message->parent->Position())), 0));
    // room is half the parent less the margin: 1920 by 1080 gives 936 by 516. Local positions are
    // measured against it in both directions from the middle.
    const Vector2 size = updateLayout->Size(), room = ParentRectTransform()->Size() / 2.0f - Margin;
    auto& place = entity->localPosition;
    if (std::abs(place.x) > room.x + Margin || std::abs(place.y) > room.y + Margin)
        return;    // out of sight, and what is said with it
    const bool hasBars = coins && coins->IsOpen();
    // A bubble 200 high may stand at 288 at most, as 516 - 200 - 28. With the bars open it is 200.
    place.y = std::min(place.y, room.y - size.y - Foot - (hasBars ? Bars : 0));
    // For a width of 300 the middle may lie between -786 and 786. If the bars are open and the top
    // reaches above 116, the left bound moves in by 420 to -366. A bubble wider than the room gets
    // 0 for sideways, and the min below keeps the lower bound from passing the upper.
    const float sideways = std::max(room.x - size.x / 2, 0.0f),
                left = hasBars && place.y + Foot + size.y > room.y - Cards.y ? Cards.x : 0;
    // Only the box inside the bubble shifts, while the entity stays at its speaker. A place of
    // -900 with the bound at -786 gives an offset of 114.
    updateLayout->AnchoredPosition(
        {glm::clamp(place.x, std::min(left - sideways, sideways), sideways) - place.x, updateLayout->AnchoredPosition().y});
}
Ref<RectTransform> TalkItem::ParentRectTransform() const { return entity->Parent()->rect; }
void TalkItem::FixedUpdate() {
    if (!message || !showTimeStart) return;
    const double shown = Frame::unscaledTime - *showTimeStart;
    const bool isOver = message->showTime != TalkItemMessageData::UntilHidden && shown > message->showTime;
    // A showTime of 3 starts the closing after 3 seconds. If the bubble still exists after 4, it
    // is destroyed without waiting for the tween.
    if (!isClose && (isOver || HasGone())) CheckClose();
    else if (isClose && shown > message->showTime + 1) DestroySelf();    // its last motion was cut off
}
void TalkItem::CheckClose() {
    // FixedUpdate, Hide and a newer bubble can all ask for this; the closing motion starts for the
    // first of them.
    if (std::exchange(isClose, true)) return;
    closePlay->SetOnFinished({Weak(this), &TalkItem::DestroySelf});
    closePlay->PlayForward();
}
void TalkItem::DestroySelf() {
    CancelInvoke();
    TalkMessage::RemoveTalkItem(this);
    Ref<Entity>(entity)->Destroy();
}
void TalkItem::OnDestroy() {
    BaseActiveEffectUI::OnDestroy();
    TalkMessage::RemoveTalkItem(this);
}
bool TalkItem::OnUpdateIsActive(bool isActive) {
    // A forced message stays active whatever the base class decides.
    return (message && message->forceShow) || BaseActiveEffectUI::OnUpdateIsActive(isActive);
}

void BubbleBoxAdaptation::UpdateToTargetPoint() {
    // Comes first, since the lengths below are worked out from where targetPoint stands.
    if (followPont) targetPoint->entity->Position(followPont->Position());
    if (!line_L || !line_R) return;
    // right is raised to left at least, because clamp needs bounds in order.
    const float left = line_L->entity->localPosition.x, right = std::max(line_R->entity->localPosition.x, left);
    const float c = glm::clamp(targetPoint->entity->localPosition.x, left, right);
    // The two lines leave a gap of cSize on both sides of c. From -100 to 100 with c at 30 and
    // cSize 10, they are 120 and 60 long.
    line_L->SizeDelta({c - left - cSize, line_L->SizeDelta().y});
    line_R->SizeDelta({right - c - cSize, line_R->SizeDelta().y});
    if (cPoint) cPoint->entity->localPosition.x = c;
}
