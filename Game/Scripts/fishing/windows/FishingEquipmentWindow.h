#pragma once
#include "ui/ComingWindows.h"

ENUM(FishingEquipmentType, None, Rod, Ship, Prop, Animal);

struct FishingEquipmentWindow : ComingWindowOf<FishingEquipmentWindow> {
    void ShowRod() { Show(); }
    void ShowShip() { Show(); }
    void ShowProp() { Show(); }
    void ShowAnimal() { Show(); }
};
