/*
 * Completes the sentence and the icon of a fishing task. A suffix that is a known fish id is
 * replaced by the fish's name and brings its icon; other suffixes are joined as they stand, with
 * the base icon.
 */
#include "config/fishing/FishTaskEventCfg.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingActivityModule.h"
#include "graphics/Sprite.h"

DESCRIBE(FishTaskEventVO, BaseTaskEventVO, SketchSuf);
DESCRIBE(FishTaskEventCfg, BaseConfig);

// The module is handed over as a function, so it is fetched only when that is called.
FishTaskEventCfg::FishTaskEventCfg()
    : BaseTaskEventCfg(
          "Config/Fishing/FishTaskEvent", [] { return Ref<BaseTaskEventModule>(ModuleControl::FishingActivityModule.Get()); }) {}

static Ref<FishUnitVO> FishOf(const string& id) {
    return !id.empty() && FishUnitCfg::Instance()->HasData(id) ? FishUnitCfg::Instance()->GetData(id) : nullptr;
}
string FishTaskEventVO::GetSketch() const {
    const auto fish = FishOf(SketchSuf);
    return BaseTaskEventVO::GetSketch() + (fish ? fish->FishUnitName : SketchSuf);
}
Ref<Sprite> FishTaskEventVO::GetIcon() const {
    const auto fish = FishOf(SketchSuf);
    return fish ? fish->GetIcon() : BaseTaskEventVO::GetIcon();
}
