/*
 * Tells the interface what the player has gained and where it should fly. The gain methods fill a
 * data object, make sure the strip exists and post the object on TipsEvent, so the drawing is left
 * to whoever listens there. A piece of the interface that flies by itself is moved here instead,
 * and only its arrival is posted. When the player leaves, the strip and the other notices on the
 * message layer are destroyed.
 */
#include "ui/TipsModule.h"
#include "config/KeyRecords.h"
#include "flow/BehaviorActionModule.h"
#include "scene/CameraModule.h"
#include "tweens/ShortcutExtensions.h"
#include "tweens/Tweeners.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"
#include "ui/messages/AchievementMessage.h"
#include "ui/messages/AddFavorabilityMessage.h"
#include "ui/messages/GetItemTips.h"
#include "ui/messages/OrderTrackingTips.h"
#include "ui/messages/TaskCompleteTips.h"

SUPPLY(TipsModule);

static Ref<ShowGetItemTipsData> Gain(const string& itemId, int count, Vector3 from, Vector3 to, bool isWait, float scale) {
    auto data = New<ShowGetItemTipsData>();
    data->ItemId = itemId;
    data->Count = count;
    data->ScreenPoint = from;
    data->ToPoint = to;
    data->isWait = isWait;
    data->Scale = scale;
    return data;
}

// Without a message layer nothing is made and strip stays null, so the next call tries again.
// Callers run this before they post, since a strip made later would miss the event.
void TipsModule::NeedStrip() {
    auto layer = UIExtensionModule->GetMessageLayer();
    if (!strip && layer) strip = Instantiate(Load<GetItemTips>("UI/TopMessage/GetItemTips"), layer);
}
// A missing layer or a notice that was never made is passed over.
template <class T> static void End(const Ref<Entity>& layer) {
    if (auto notices = layer ? layer->FindComponent<T>(true) : nullptr) Ref<Entity>(notices->entity)->Destroy();
}
void TipsModule::OnPlayerLeft() {
    if (strip) Ref<Entity>(strip->entity)->Destroy();    // with all that is still in the air
    // Cleared so that NeedStrip loads a new one for the next player.
    strip = nullptr;
    const auto layer = UIExtensionModule->GetMessageLayer();
    End<TaskCompleteTips>(layer);
    End<OrderTrackingTips>(layer);
    End<AchievementMessage>(layer);    // the delays that would take their cards away have ended, too
    End<AddFavorabilityMessage>(layer);
}

void TipsModule::ShowGetItemTips(const Ref<ShowGetItemTipsData>& data) {
    NeedStrip();
    TipsEvent->PostEvent(TipsEventName::ShowGetItemTips, data);
}
void TipsModule::ShowGetItemTips(const string& itemId, int count, Vector3 from, Vector3 to, bool isWait, float scale) {
    ShowGetItemTips(Gain(itemId, count, from, to, isWait, scale));
}
void TipsModule::ShowGetItemTips(const Ref<ItemCount>& item, Vector3 from) { ShowGetItemTips(item->ItemId, item->Count, from); }
void TipsModule::ShowGetItemTipsJump(const string& itemId, int count, Vector3 from, Vector3 to, bool isWait, float scale) {
    auto data = Gain(itemId, count, from, to, isWait, scale);
    // Set before posting, because the listeners receive this same object.
    data->jumpShow = true;
    ShowGetItemTips(data);
}
// Only the start is converted from the world to the screen; the end is passed on as it is.
void TipsModule::ShowGetItemTipsByWorldPoint(
    const string& itemId, int count, Vector3 place, Vector3 to, bool isWait, float scale) {
    ShowGetItemTips(itemId, count, CameraModule->WorldToScreenPoint(place), to, isWait, scale);
}
void TipsModule::ShowProductionPointsTips(int count, Vector3 from) {
    auto data = New<ShowProductionPointsTipsData>();
    data->Count = count;
    data->ScreenPoint = from;
    NeedStrip();
    TipsEvent->PostEvent(TipsEventName::ShowProductionPointsTips, data);
}

void TipsModule::ShowGetItemTips_UI(const Ref<ShowGetItemTipsData_UI>& data, EaseMethod ease) {
    static constexpr float Seconds = 0.7f, ShrinksAfter = 0.2f, ShrinksTo = 0.3f;
    // A piece that has flown before keeps its tween, so every setting is written again.
    auto flight = data->selfUI->GetOrAdd<TweenTransform>();
    flight->SetEasyType(ease);
    flight->from = data->TweenFrom;
    flight->to = tipUIMap.Get(data->targetUIPath);
    flight->duration = Seconds;
    flight->SetOnFinished({this, [this, data] {
        // Hidden first, then the place is named, so listeners find the piece already gone.
        data->selfUI->SetActive(false);
        TipsEvent->PostEvent(TipsEventName::ShowGetItemTips_UI, data->targetUIPath);
    }});
    flight->Replay(true);
    // The shrinking begins 0.2 s into the flight and is given 0.7 s as well, so the landing at 0.7
    // s hides the piece before it would end at 0.9 s.
    BehaviorActionModule::Instance()->WaitDelay(ShrinksAfter,
        {Weak(data->selfUI), [piece = data->selfUI] { ShortcutExtensions::TweenScale(piece, Seconds, 1, ShrinksTo); }});
}
