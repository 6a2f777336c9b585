/*
 * Declares the tip for a collected task, the data for one showing, and the link that turns the
 * task event into a call on the tip.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/messages/BaseMessage.h"
#include "ui/widgets/ItemCountUI.h"

struct VokPlayTween;

struct TaskCompleteTipsData : Object {
    string taskName;
    List<Ref<ItemCount>> itemCounts;
    Action<> onPlayEnd;    // when it has been seen
};

/// "It's done!", with the rewards. Then they fly to where they belong.
struct TaskCompleteTips : BaseMessageOf<Ref<TaskCompleteTipsData>>, ModuleControl {
    void OnCompleteTaskEvent(const string& id);
    void OnShowMessage(Ref<TaskCompleteTipsData> data) override;
    // Both in seconds and counted from OnShowMessage: the first until the queue may go on, the
    // second until shortly before the rewards fly.
    float playStayTime = 2, playGetItemTime = 1;
    double lastPlayStartTime = -100;
    Ref<LocalizationLabel> taskName;
    ItemCountContainerUI itemCountContainerUI;
    string taskEventId;
    Ref<VokPlayTween> showChild;
    // Kept because RewardsFly reads the item counts long after OnShowMessage has returned.
    Ref<TaskCompleteTipsData> message;
private:
    Routine RewardsFly();
    float lowered = 0;
};
struct UIMes_TaskCompleteTips : BaseMessageLink<UIMes_TaskCompleteTips, TaskCompleteTips>, ModuleControl {
    int CheckIndex() const override { return 0; }
    void OnAddEvent() override;
    void OnRemoveEvent() override;
private:
    static void OnCollected(string id);
};
