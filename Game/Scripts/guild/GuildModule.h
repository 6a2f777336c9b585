#pragma once
#include "tasks/BaseTaskEventModule.h"

/// The player's guild and its weekly tasks. So far he is in none.
struct GuildModule : BaseTaskEventModule {
    Ref<BaseTaskDiskData> C_TaskDiskData() const override;
    void Init() {}
    void CheckGuildTaskInit() {}
    void CheckGuildItemHelp() {}
};
