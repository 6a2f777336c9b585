#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Image;
struct LocalizationLabel;

/// How often one of the small games can still be played, and the way to more.
struct VITUI : BaseObject, ModuleControl {
    void OnEnable() override;
    void CheckShow();
    void CheckShow(const string& id);
    void UpdateVIT(string id);
    void ClickAddVIT();
    string vitId;
    Ref<Image> icon;
    Ref<LocalizationLabel> vitLabel;
};
