#pragma once
#include "ui/lists/GameSelectUI.h"

/// Tabs that stand in a template, and what lies behind each.
struct TabPages : GameSelectUI {
    void OpenFirst();
    void OnChangeIndexHandle(int index) override;
    List<Ref<Entity>> pages;
};
