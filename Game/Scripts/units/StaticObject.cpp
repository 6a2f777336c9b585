/*
 * Turns orders to walk, run or talk into calls of the object's own hooks and of the bubble
 * display. Walks and runs both end in OnAIMoveTo and differ in isRunMode, which is set beforehand
 * so that the hook can read it.
 */
#include "units/StaticObject.h"
#include "animation/BaseAnimationSystem.h"
#include "config/story/DialogueCfg.h"
#include "ui/messages/TalkMessage.h"

DESCRIBE(StaticObject, BaseObject, (avatar));

void StaticObject::AIMoveTo(Vector3 position, const Action<>& success) { AIMoveTo(AIMoveData{position}, success); }
void StaticObject::AIMoveTo(const AIMoveData& data, const Action<>& success) {
    isRunMode = false;    // it may have been told to run a moment ago
    OnAIMoveTo(data, success);
}
void StaticObject::AIRunTo(Vector3 position, const Action<>& success) {
    isRunMode = true;
    // The flag falls before success is called, so a callback that orders another run can set it
    // anew without losing it here.
    OnAIMoveTo({position, RunSpeed()}, {Weak(this), [this, success] {
        isRunMode = false;
        success();
    }});
}

// ---- talk

void StaticObject::ShowTalk(const string& dialogueId, float showTime, bool forceShow) {
    const auto row = DialogueCfg::Instance()->HasData(dialogueId) ? DialogueCfg::Instance()->GetData(dialogueId) : nullptr;
    const string message = row ? row->MessageLC() : string();
    ShowTalkLC(showTime, message.empty() ? "【对话气泡文本为空：" + dialogueId + "】" : message, forceShow);
}
void StaticObject::ShowTalkLC(float showTime, string message, bool forceShow) {
    if (message.find("对话缺失") != string::npos) message = "……";
    Log("显示对话气泡：{0}", message);
    auto talk = New<TalkItemMessageData>();
    talk->parent = GetTalkTransform();
    talk->message = message;
    // A bubble lasts at least as long as its text takes to read: asked for 3 with a reading time
    // of 5, it gets 5. UntilHidden is a marker and no length, so it passes unchanged.
    talk->showTime = showTime == TalkItemMessageData::UntilHidden ? showTime : std::max(showTime, SecondsToRead(message));
    talk->forceShow = forceShow;
    TalkMessage::Show(talk);
}
void StaticObject::ShowTalkByMsg(const string& message) { TalkMessage::Show(GetTalkTransform(), message, 3, "_", false); }
void StaticObject::HideTalk() { TalkMessage::Hide(GetTalkTransform()); }
Ref<Entity> StaticObject::GetTalkTransform() const {
    auto system = AnimSystem();
    auto head = system ? system->GetTargetTransform(SpineBoneName::HeadEffect) : nullptr;
    return head ? head : Ref<Entity>(entity);
}
