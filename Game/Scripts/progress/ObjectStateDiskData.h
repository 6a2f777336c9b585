/*
 * Keeps a number for each thing in a map of maps, first by kind and then by id; the forms without
 * a kind share one kind among them. Answers in talks are such states too, with the option as the
 * number, so a later answer to the same talk replaces the earlier one. Mails have a map of their
 * own, from id to whether they were read.
 */
#pragma once
#include "save/BaseDiskData.h"

/// Numbered states of things, by kind and id, and what the player has answered in talks.
struct ObjectStateDiskData : BaseDiskData {
    // Hands out the stored map itself. Whoever writes into it directly has to call SetDirty too,
    // as ChangeState does.
    Dictionary<string, int>& GetStateIndexs(const string& stateType) { return stateIndexsMap[stateType]; }
    void ChangeState(const string& stateType, const string& id, int index) {
        GetStateIndexs(stateType)[id] = index;
        SetDirty();
    }
    void ChangeState(const string& id, int index) { ChangeState("", id, index); }
    int GetState(const string& stateType, const string& id) { return GetStateIndexs(stateType).Get(id); }
    int GetState(const string& id) { return GetState("", id); }
    bool HasState(const string& stateType, const string& id) { return GetStateIndexs(stateType).Contains(id); }
    bool HasState(const string& id) { return HasState("", id); }
    void RemoveState(const string& id) {
        // Marks the record as changed only if there was something to remove.
        if (GetStateIndexs("").Remove(id)) SetDirty();
    }
    void AddDialogueSelect(const string& dialogueId, int option) { ChangeState(DialogueSelect, dialogueId, option); }
    bool HasDialogueSelect(const string& dialogueId, int option) {
        // Asks first whether there is an answer at all, so that a talk nobody has answered does
        // not pass for one answered with option 0.
        return HasState(DialogueSelect, dialogueId) && GetState(DialogueSelect, dialogueId) == option;
    }

    void AddSendsEMail(const string& mailId) {
        // A mail starts unread. Adding it twice throws, so a mail that was read cannot become
        // unread this way.
        if (!sendsEMail.Add(mailId, false)) throw Error("the mail {0} is there already", mailId);
    }
    bool HasEMail(const string& mailId) const { return sendsEMail.Contains(mailId); }
    List<string> GetEMailList() const { return sendsEMail.Keys(); }
    bool IsReadedEMail(const string& mailId) const { return sendsEMail.Get(mailId); }
    bool HasNotReadEMail() const { return sendsEMail.Values().Contains(false); }
    void SetReadEMail(const string& mailId) { sendsEMail[mailId] = true; }

    Dictionary<string, Dictionary<string, int>> stateIndexsMap;
    Dictionary<string, bool> sendsEMail;    // read or not
    string lineOnShow;                      // of the talk that is being read
private:
    static constexpr const char* DialogueSelect = "DialogueSelect";
};
