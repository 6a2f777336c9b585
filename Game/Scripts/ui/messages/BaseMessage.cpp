/*
 * Carries the untemplated half of the message strips: the timer between queued messages, the
 * making of strips, and the links that feed them. Links join a chain as they are constructed;
 * TopMessagesInit collects them in OnAwake, connects them in OnStart and disconnects them in
 * OnDestroy. The tips card is made once per game and then only switched on and off.
 */
#include "ui/messages/BaseMessage.h"
#include "flow/BehaviorActionModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"

DESCRIBE(BaseMessage, BaseObject);
DESCRIBE(BaseLogsMessage, BaseMessage, interval, destroyInterval, logTemplate, parent);
DESCRIBE(TopMessagesInit, BaseObject);
DESCRIBE(UITipsMessage, BaseObject, activeObject, child, tipsLabel, Close);

void Core::RunInRealTime(float seconds, const Action<>& task) {
    BehaviorActionModule::Instance()->WaitRealTimeDelay(seconds, task);
}

// The class name is also the template's name, so the two must be renamed together. Null tells
// StripOf to store nothing and try again at its next call.
Ref<Entity> Core::MakeStrip(const std::type_info& type) {
    auto layer = ModuleControl::UIExtensionModule->GetMessageLayer();
    return layer ? ::Instantiate(LoadTemplate(Format("{0}/{1}", UIPath::TopMessages, Class::NameOf(type))), layer) : nullptr;
}

void BaseLogsMessage::OnShowMessage(string message) {
    auto item = ::Instantiate(logTemplate, parent);
    item->SetData(message);
    item->DestroyTaskAfterDelay(destroyInterval);
}

// ---- strips that come when they are needed

static MessageLinkEntry* firstLink = nullptr;
// Each entry goes to the head, so the chain is walked from the last registered to the first.
MessageLinkEntry::MessageLinkEntry(Find find) : find(find), next(std::exchange(firstLink, this)) {}

void BaseMessageLinkLogic::OnDestroy() {
    VokComponent::OnDestroy();
    // TopMessagesInit may have called this already through RemoveEvent, so an override must bear a
    // second call.
    OnRemoveEvent();
}
Ref<Entity> BaseMessageLinkLogic::MakeStrip() const {
    auto pattern = LoadTemplate(LoadUrl());
    if (!pattern) throw Error("there is no strip {0}", LoadUrl());
    auto strip = ::Instantiate(pattern, ModuleControl::UIExtensionModule->GetMessageLayer());
    if (CheckIndex() != -1) strip->SiblingIndex(CheckIndex());
    return strip;
}

void TopMessagesInit::OnAwake() {
    BaseObject::OnAwake();
    for (auto* link = firstLink; link; link = link->next) messageLinks.Add(link->find());
}
void TopMessagesInit::OnStart() {
    BaseObject::OnStart();
    for (auto& link : messageLinks) link->AddEvent();
}
void TopMessagesInit::OnDestroy() {
    for (auto& link : messageLinks) link->RemoveEvent();
    BaseObject::OnDestroy();
}

// ---- an explanation

Ref<UITipsMessage> UITipsMessage::Instance() {
    static PerGame<Ref<UITipsMessage>> card;
    auto layer = ModuleControl::UIExtensionModule->GetMessageLayer();
    if (!card.Get() && layer) {
        card = ::Instantiate(Load<UITipsMessage>("UI/TopMessage/UITipsMessage"), layer);
        // A new card starts hidden until ShowTips fills and places it.
        card->Close();
    }
    return card;
}
void UITipsMessage::ShowTips(const string& message, const Ref<Entity>& toPoint) {
    place = toPoint;
    activeObject->SetActive(true);
    tipsLabel->ChangeText(message);
    child->Position(toPoint->Position());
}
void UITipsMessage::Close() { activeObject->SetActive(false); }
