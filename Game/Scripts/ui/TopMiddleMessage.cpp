#include "ui/TopMiddleMessage.h"
#include "flow/BehaviorActionModule.h"
#include "localization/LocalizationManager.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(TopMiddleMessage, BaseLogsMessage);

static constexpr float SameWords = 2;                // seconds

Ref<TopMiddleMessage> TopMiddleMessage::This() { return StripOf<TopMiddleMessage>(); }
void TopMiddleMessage::Show(const string& message) {
    auto strip = This();
    if (!strip) return LogError("TopMiddleMessage == null:{0}", message);
    if (BehaviorActionModule::Instance()->CheckCD(message, SameWords)) strip->AddMessage(Localized(message));
}
