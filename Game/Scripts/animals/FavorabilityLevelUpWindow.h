#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Favorability;
struct FriendFigure;
struct LocalizationLabel;

/// Who likes the player more: one friend, or all of them together.
struct FavorabilityLevelUpParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    void OnClosed() override { OnClose(); }
    bool isNpcLevelUp = false;
    string npcUnit;
    int level = 0;    // of the town, when it was reached
    Action<> OnClose;
};
struct FavorabilityLevelUpUIControl : BaseObject, ModuleControl {
    void Open(Ref<FavorabilityLevelUpParam> shown);
    void OnClickBox();
    Ref<Entity> NPCShow, allLevelShow;
    Ref<FriendFigure> npcHeadIcon;
    Ref<LocalizationLabel> npcLevelUpTipLabel, relationshipBeforeLabel, relationshipAfterLabel, orderCoinBeforeLabel,
        orderCoinAfterLabel, orderExpBeforeLabel, orderExpAfterLabel, specialOrderBeforeLabel, specialOrderAfterLabel;
    Ref<Favorability> favorability;
    Ref<FavorabilityLevelUpParam> param;
    double showTime = 0;
private:
    void ShowTown();
    Routine End(float seconds);
    RunningRoutine ending;
};
/// A moment for a friendship that grows. It ends by itself, or at a tap.
struct FavorabilityLevelUpWindow : WindowOf<FavorabilityLevelUpWindow, FavorabilityLevelUpUIControl, FavorabilityLevelUpParam> {
    static string PathOf(const string&) { return VokWindow::PathOf("FavorabilityLevelUpWindow_V3"); }
    bool NeedsParam() const override { return true; }
};
