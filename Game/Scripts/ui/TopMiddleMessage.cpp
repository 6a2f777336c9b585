/*
 * Shows short notices in one strip and keeps that strip clear of whatever else stands at the upper
 * edge.
 */
#include "ui/TopMiddleMessage.h"
#include "account/anti/AntiAddictionSystem.h"
#include "flow/BehaviorActionModule.h"
#include "localization/LocalizationManager.h"
#include "ui/RectTransform.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(TopMiddleMessage, BaseLogsMessage);

static constexpr float SameWords = 2;    // seconds

Ref<TopMiddleMessage> TopMiddleMessage::This() { return StripOf<TopMiddleMessage>(); }
// Moves by the difference to the last call, so repeating it changes nothing. From lowered 0 to 68
// + 88 = 156 the strip sinks by 156; without the banner it rises by 88 again.
void TopMiddleMessage::KeepOffEdge(const Ref<Entity>& strip, float& lowered, float more) {
    const float wanted = (AntiAddictionSystem::Instance()->IsCanShowTimeUI() ? 68.0f : 0) + more;
    const auto place = RectTransform::Of(strip);
    place->AnchoredPosition(place->AnchoredPosition() + Vector2(0, std::exchange(lowered, wanted) - wanted));
}
void TopMiddleMessage::LeaveRoom(bool isNeeded) {
    hasRoom = isNeeded;
    Place();
}
void TopMiddleMessage::Place() {
    constexpr float Banner = 88;
    KeepOffEdge(parent, lowered, hasRoom ? Banner : 0);
}
void TopMiddleMessage::Show(const string& message) {
    auto strip = This();
    if (!strip) return LogError("TopMiddleMessage == null:{0}", message);
    strip->Place();
    // The cooldown goes by the raw message, before it is localized.
    if (BehaviorActionModule::Instance()->CheckCD(message, SameWords)) strip->AddMessage(Localized(message));
}
