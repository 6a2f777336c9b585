/*
 * Turns table rows into the steps of a running talk. Each step holds the id of its follower and
 * builds it only when somebody asks, then keeps it; an answer builds a new step for its target
 * instead. Shown texts are looked up under keys made from the dialogue id.
 */
#include "story/DialogueData.h"

void DialogueData::LoadDialogueId(const string& id) {
    auto row = DialogueCfg::Instance()->GetData(id);
    dialogueId = id;
    DialogueObjectId = row->DialogueObjectId;
    Message = row->Message;
    BehaviorContent = row->BehaviorContent;
    SelectDatas = row->SelectDatas;
    dialogueType = row->DialogueType;
    // A row without a follower leaves the present id alone, so loading a last line into a used
    // step still leads on to the old one.
    if (!row->NextDialogueId.empty()) nextDialogueId = row->NextDialogueId;
    sceneFocusObject = row->SceneFocusObject;
    SceneUnitId = row->SceneUnitId;
    if (Message.empty()) LogError("对话信息不存在:{0}", id);
}

string DialogueData::MessageLC() const {
    return LocalizationManager::Instance()->CheckLocalization(Message, "dialogue_Message_" + dialogueId);
}

Ref<DialogueData> DialogueData::NextDialogueData() {
    // A follower set by hand wins over nextDialogueId, as the id is read only while no step is
    // linked.
    if (!nextDialogueData && !nextDialogueId.empty()) {
        nextDialogueData = New<DialogueData>();
        nextDialogueData->LoadDialogueId(nextDialogueId);
    }
    return nextDialogueData;
}
Ref<DialogueData> DialogueData::GetLastDialogueData() {
    // Builds every step up to the end, so the ids must not lead in a circle.
    Ref<DialogueData> last = this;
    while (auto next = last->NextDialogueData()) last = next;
    return last;
}

// ---- an answer

string DialogueSelectData::GetABCD() const {
    // Index 0 gives "A" and 4 gives "E"; any other index gives no letter, and the text key goes
    // without one.
    return ConfigIndex >= 0 && ConfigIndex < 5 ? string(1, char('A' + ConfigIndex)) : string();
}
string DialogueSelectData::MessageLC() const {
    return LocalizationManager::Instance()->CheckLocalization(
        Message, "dialogue_SelectMessage" + GetABCD() + "_" + ConfigDialogueId);
}
Ref<DialogueData> DialogueSelectData::DialogueData() {
    // Without a target the step stored on the answer is returned, which may be none.
    if (Dialogue.empty()) return dialogueData;
    dialogueData = New<::DialogueData>();
    dialogueData->LoadDialogueId(Dialogue);
    return dialogueData;
}
