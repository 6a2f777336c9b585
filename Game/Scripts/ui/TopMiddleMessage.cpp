#include "ui/TopMiddleMessage.h"
#include "flow/BehaviorActionModule.h"
#include "localization/LocalizationManager.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(TopMiddleMessage, BaseLogsMessage);

static constexpr float SameWords = 2;                // seconds

Ref<TopMiddleMessage> TopMiddleMessage::This() {
    static PerGame<Ref<TopMiddleMessage>> strip;
    auto layer = ModuleControl::UIExtensionModule->GetMessageLayer();
    if (!strip.Get() && layer) strip = ::Instantiate(::Load<TopMiddleMessage>("UI/TopMessage/TopMiddleMessage"), layer);
    return strip;
}
void TopMiddleMessage::Show(const string& message) {
    auto strip = This();
    if (!strip) return LogError("TopMiddleMessage == null:{0}", message);
    if (BehaviorActionModule::Instance()->CheckCD(message, SameWords)) strip->AddMessage(Localized(message));
}
