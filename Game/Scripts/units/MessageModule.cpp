#include "units/MessageModule.h"
#include "progress/OrderModule.h"
#include "ui/messages/OrderTrackingTips.h"
#include "ui/messages/TaskCompleteTips.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

SUPPLY(MessageModule);

void MessageModule::ShowSceneUnitTalk(const string& unitId, const string& dialogueId) const {
    auto speaker = UnitModule->GetIdObject<SceneUnitIDObject>(unitId);
    if (speaker && speaker->sceneUnit) speaker->sceneUnit->ShowTalk(dialogueId);
}
void MessageModule::ShowTalk(const Ref<StaticObject>& speaker, const string& dialogueId, float showTime, bool forceShow) const {
    speaker->ShowTalk(dialogueId, showTime, forceShow);
}
void MessageModule::ShowTalkByMsg(const Ref<StaticObject>& speaker, const string& message) const {
    speaker->ShowTalkByMsg(message);
}
void MessageModule::HideTalk(const Ref<StaticObject>& speaker) const { speaker->HideTalk(); }
void MessageModule::ShowTopGetItemMessage(const Ref<TaskCompleteTipsData>& tip) const {
    UIMes_TaskCompleteTips::Instance()->AddMessage(tip);
}
void MessageModule::ShowOrderTrackingTip() const {
    UIMes_OrderTrackingTips::Instance()->ShowMessage(OrderModule->GetOrderTrackingTipsData());
}
