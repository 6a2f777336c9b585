#pragma once
#include "tasks/BaseTaskEventModule.h"

/// The fishing season's own tasks.
struct FishingActivityModule : BaseTaskEventModule {
    bool AutoCompleteTaskEvent() const override { return false; }
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
};
