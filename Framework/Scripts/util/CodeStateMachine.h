#pragma once

/// What happens while a state begins, lasts and ends.
struct CodeAction : Object {
    void OnEnter() { onEnter(); }
    void OnUpdate() { onUpdate(); }
    void OnExit() { onExit(); }
    Action<> onEnter, onUpdate, onExit;
};

/// States by their names; whoever has it calls Update in each frame.
struct CodeStateMachine : Object {
    void AddState(const string& name, const Ref<CodeAction>& action) { codeActions[name] = action; }
    Ref<CodeAction> CurrentCodeAction() const { return codeActions.Get(currentState); }
    void ChangeState(const string& name) {
        if (auto action = CurrentCodeAction()) action->OnExit();
        currentState = name;
        if (auto action = CurrentCodeAction()) action->OnEnter();
    }
    void Update() {
        if (auto action = CurrentCodeAction()) action->OnUpdate();
    }

    Dictionary<string, Ref<CodeAction>> codeActions;
    string currentState;
};
