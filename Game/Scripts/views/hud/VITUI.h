#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Image; struct LocalizationLabel;

/// How often one of the small games can still be played.
struct VITUI : BaseObject, ModuleControl {
    void CheckShow(const string& vitId);
    Ref<Image> icon;
    Ref<LocalizationLabel> label;
};
