#pragma once
#include "config/story/DialogueCfg.h"

/// Stands for all who take part in a talk.
struct DialogueObjectId {
    static constexpr const char* All = "All";
};

/// One step of a talk that is going on. The next one is read from the table when it is asked for.
struct DialogueData : Object {
    void LoadDialogueId(const string& id);
    string MessageLC() const;                // in the current language
    Ref<DialogueData> NextDialogueData();    // none at the end
    Ref<DialogueData> GetLastDialogueData();
    void SetLastDialogue(const Ref<DialogueData>& added) { GetLastDialogueData()->nextDialogueData = added; }

    Ref<DialogueData> nextDialogueData;
    string dialogueId, nextDialogueId;
    List<Ref<DialogueSelectData>> SelectDatas;         // the table's own
    List<Ref<BehaviorContentData>> BehaviorContent;    // what it does when it begins
    Action<> endDialogueAction, startDialogueAction;
    string Message, DialogueObjectId;    // who speaks
    Action<int> onSelect;                // which of SelectDatas the player chose
    string sceneFocusObject;
    DialogueType dialogueType = DialogueType::Talk;
    string SceneUnitId;    // the friend who speaks, or all
};
