#pragma once
#include "ui/BaseObject.h"

/// The gallery's workbench: one tool at a time, from UI/Gallery/NAME.xml. Each comes fresh, and goes when the next one is shown.
struct ToolPages : BaseObject {
    void OnStart() override;
    void OnEnable() override;
    void ShowPage(string name);
    Ref<Entity> doors, place;    // a button for each, of that name; where the tool stands
    string first;                // later: the last one
private:
    Ref<Entity> page;
};
