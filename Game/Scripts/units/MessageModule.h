#pragma once
#include "modules/BaseModule.h"

struct StaticObject;
struct TaskCompleteTipsData;

/// Lets figures speak, and shows what the top of the screen tells.
struct MessageModule : BaseModule {
    void ShowSceneUnitTalk(const string& unitId, const string& dialogueId) const;
    void ShowTalk(const Ref<StaticObject>& speaker, const string& dialogueId, float showTime, bool forceShow) const;
    void ShowTalkByMsg(const Ref<StaticObject>& speaker, const string& message) const;
    void HideTalk(const Ref<StaticObject>& speaker) const;
    void ShowTopGetItemMessage(const Ref<TaskCompleteTipsData>& tip) const;
    void ShowOrderTrackingTip() const;
};
