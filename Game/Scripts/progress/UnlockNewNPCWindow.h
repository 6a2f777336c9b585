/*
 * Declares the window that announces new arrivals, with the list of their ids and an action that
 * runs when it is closed.
 */
#pragma once
#include "ui/WindowOf.h"

struct LocalizationLabel;

struct UnlockNewNPCParam : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    void OnClosed() override { closeAction(); }
    // A list in spite of its name: all who come together share one window.
    List<string> npcId;
    Action<> closeAction;
};
/// "小虎、贝壳！": who has just moved in.
struct UnlockNewNPCUIControl : BaseObject {
    void Open(Ref<UnlockNewNPCParam> param);
    void SetData(const List<string>& npcId);
    Routine LetClose();
    Ref<LocalizationLabel> nameLabel;
    Ref<VokPlayTween> playTween;
};
struct UnlockNewNPCWindow : WindowOf<UnlockNewNPCWindow, UnlockNewNPCUIControl, UnlockNewNPCParam> {
    bool NeedsParam() const override { return true; }
    // Neither blur nor a dark layer covers what lies behind.
    bool IsUseBlur() const override { return false; }
    float ModalAlpha() const override { return 0; }
};
