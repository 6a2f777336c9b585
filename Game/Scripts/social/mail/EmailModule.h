#pragma once
#include "modules/BaseModule.h"

/// Letters and announcements. So far the box is empty.
struct EmailModule : BaseModule {
    void Init() {}
    void CheckNewAnnouncement() {}
};
