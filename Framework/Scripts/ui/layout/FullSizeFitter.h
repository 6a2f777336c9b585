#pragma once
#include "ui/BaseObject.h"

ENUM(ExcuteCondition, onStart, onEnable, onUpdate);

/// Keeps its rectangle as large as the whole screen, wherever it hangs.
struct FullSizeFitter : BaseObject {
    void UpdateSize();
    void OnStart() override;
    void OnEnable() override;
    void Update() override {
        if (excuteCondition == ExcuteCondition::onUpdate) UpdateSize();
    }
    ExcuteCondition excuteCondition = ExcuteCondition::onUpdate;
    float expandX = 0, expandY = 0;
};
