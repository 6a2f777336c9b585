/*
 * Fills the handbook page of main tasks and lets the player go to a task's target. When the page
 * is enabled it gathers the ids of running and ended tasks, drops what must not appear, and hands
 * the rest to the list, which stores one id in the data of each entry. A row keeps no task state
 * of its own: it looks up config and state by that id whenever it loads.
 */
#include "tasks/todo/MainTaskEventViewUI.h"
#include "config/tasks/TaskEventCfg.h"
#include "flow/BehaviorActionModule.h"
#include "localization/LocalizationManager.h"
#include "tasks/TaskModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(MainTaskEventSelectItemUI, PlaySelectItemUI, jumpButton, endShow, taskEventValueLabel, progress, bgColorImages, endColor,
    ClickJump);
DESCRIBE(MainTaskEventSelectUI, BaseGameSelectUIAT);
DESCRIBE(MainTaskEventViewUI, TodoListViewSelectItemUI, mainTaskEventSelectUI);

void MainTaskEventSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = TaskEventCfg::Instance()->GetData(IData->mainTaskEventId);
    const auto state = TaskModule->GetTaskEventState(IData->mainTaskEventId);
    const bool isOver = state == TaskEventState::CollectEnd;
    // A collected task counts as complete whatever its check value says, so with a maximum of 5 it
    // reads 5 of 5.
    const int whole = row->TaskEventValue->GetCheckMaxValue(), done = isOver ? whole : row->TaskEventValue->GetCheckValue();
    SetData(row->GetSketch(), row->GetIcon());
    taskEventValueLabel->ChangeText(Localized("进度") + "\t" + Format(Localized("当前{0}  目标{1}"), done, whole));
    // 3 of 4 fills 0.75 of the bar. A maximum of zero gives a full bar instead of a division by
    // zero, and the clamp holds a value beyond the maximum at 1.
    progress->fill = whole > 0 ? Clamp01(float(done) / float(whole)) : 1;
    jumpButton->SetActive(state == TaskEventState::Running && row->TaskEventValue->IsCanJump());
    endShow->SetActive(isOver);
    // The else branch matters when a row is loaded again for another task: it takes the end tint
    // off.
    for (auto& image : bgColorImages) image->color = isOver ? endColor : Color();
}
void MainTaskEventSelectItemUI::ClickJump() {
    // The task is fetched before the window closes, and the delayed lambda captures it instead of
    // this row, so the jump does not depend on the row still being there at the end of the frame.
    const auto task = TaskEventCfg::Instance()->GetData(IData->mainTaskEventId)->TaskEventValue;
    TodoListWindow::CloseForJump();
    ::BehaviorActionModule::Instance()->WaitForEndOfFrame({nullptr, [task] { task->JumpToTarget(); }});
}

void MainTaskEventViewUI::OnEnable() {
    TodoListViewSelectItemUI::OnEnable();
    const auto rows = TaskEventCfg::Instance();
    // HasData must come first, because an id without a config row has no type to compare. Running
    // groups are left out here.
    auto tasks = TaskModule->GetRuningTaskEventList().Where([&](auto& id) {
        return rows->HasData(id) && rows->GetData(id)->TaskEventValue->TaskEventType != TaskEventType::TaskEventGroup;
    });
    // Ended tasks follow the running ones in the list. They are checked for a row but not for
    // their type, so an ended group can still be shown.
    tasks.AddRange(TaskModule->GetEndTaskEvents().Where([&](auto& id) { return rows->HasData(id); }));
    mainTaskEventSelectUI->OpenEach(tasks.Where([&](auto& id) { return !rows->GetData(id)->HideTask; }),
        [](auto& id, auto& entry) { entry->mainTaskEventId = id; });
}
