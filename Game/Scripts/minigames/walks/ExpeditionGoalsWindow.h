#pragma once
#include "ui/WindowOf.h"

struct LocalizationLabel;

struct ExpeditionGoalsParamData : Object, IUIParam {
    string LevelId;
    List<bool> statLevel;    // which are reached
};
struct ExpeditionGoalsControl : BaseObject {
    void Open(Ref<ExpeditionGoalsParamData> walk);
    void CloseWindow();
    List<Ref<Entity>> stars;
    Ref<LocalizationLabel> start1Desc, start2Desc, start3Desc;
};
/// The three stars of a walk, and what each takes.
struct ExpeditionGoalsWindow : WindowOf<ExpeditionGoalsWindow, ExpeditionGoalsControl, ExpeditionGoalsParamData> {
    bool NeedsParam() const override { return true; }
};
