#pragma once
#include "ui/VokLogic.h"

/// Who likes the player more: one friend, or all of them together.
struct FavorabilityLevelUpParam : Object, IUIParam {
    bool isNpcLevelUp = false;
    string npcUnit;
    Action<> OnClose;
};
/// A moment for a friendship that grows. So far it is one sentence.
struct FavorabilityLevelUpWindow : Object {
    static Ref<FavorabilityLevelUpWindow> Instance() { return InstanceOf<FavorabilityLevelUpWindow>(); }
    void Show(const Ref<FavorabilityLevelUpParam>& param);
};
