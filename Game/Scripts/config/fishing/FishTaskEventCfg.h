#pragma once
#include "config/tasks/TaskEventCfg.h"

struct FishTaskEventVO : BaseTaskEventVO {
    string GetSketch() const;
    Ref<Sprite> GetIcon() const override;
    string SketchSuf;    // the fish that it is about, or any other end of the sentence
};
/// What the season asks of an angler.
struct FishTaskEventCfg : BaseTaskEventCfg<FishTaskEventVO, FishTaskEventCfg> {
    FishTaskEventCfg();
};
