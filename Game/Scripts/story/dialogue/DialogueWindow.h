#pragma once
#include "ui/VokWindow.h"

struct DialogueData;
struct DialogueUI;

struct OpenDialogueData : Object, IUIParam {
    bool WaitsItsTurn() const override { return true; }
    void OnForgotten() override {}    // the player has left: the story with him
    static Ref<OpenDialogueData> Of(const string& dialogueId, const Action<>& closeAction);
    float SecondsToTell() const;
    Ref<DialogueData> dialogueData;    // the first line
    Action<> closeAction;              // when all is read
};

/// A talk over the running town. One that comes while another goes on is read after it.
struct DialogueWindow : VokWindow {
    static Ref<DialogueWindow> Instance() { return InstanceOf<DialogueWindow>(); }
    static void Show(const Ref<OpenDialogueData>& openDialogueData);    // as soon as nothing else is to be seen
    static void ShowNow(const Ref<OpenDialogueData>& openDialogueData);
    bool IsReading() const;
    bool IsComing() const;                                     // within a few frames somebody speaks
    bool HasTimeFor(const OpenDialogueData& another) const;    // before the player wants to have his hands free again

    bool CanBackScreen() const override { return false; }
    bool IsUseBlur() const override { return false; }
    bool NeedsParam() const override { return true; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosing() override;
    Ref<DialogueUI> dialogueUI;
    int comingIn = -2;    // the last frame in which one was due
private:
    void Read(const Ref<OpenDialogueData>& data);
    bool isEnding = false;                  // by itself, all is read
    double openedAt = 0, readUntil = -1;    // by somebody who reads every word
};
