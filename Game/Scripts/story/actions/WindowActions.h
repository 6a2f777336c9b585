/*
 * Holds the data of the actions that show windows, talks and films. Most leave reading and writing
 * to the base. Those whose record holds a list, or only part of the fields, do it themselves, and
 * there the reading and the writing have to agree on places and order.
 */
#pragma once
#include "flow/ActionObject.h"
#include "modules/ModuleControl.h"

// Story actions that show something. Talks and films end when the player has seen them, the others at once.

ENUM(WindowCotrolType, Show, Close, ShowWaitClose);

/// "ShopWindow#ShowWaitClose"
struct ActionOpenWindow : ActionObject, ModuleControl {
    void OnTriggerAct() override;
    string windowName;
    // Show ends the action at once, ShowWaitClose only when the window is closed.
    WindowCotrolType cotrolType = WindowCotrolType::Show;
};
struct ActionOpenTutorialPageWindow : ActionObject, ModuleControl {
    // The page ids form a list within the first value, not one value each.
    void OnRead() override { pageId = GetStringList(0); }
    void OnWrite() override { WriteData(pageId); }
    void OnTriggerAct() override;
    List<string> pageId;
};
struct ActionShowAnnouncementWindow : ActionObject {
    void OnTriggerAct() override;
    string announcementId;
};
struct ActionDialogue : ActionObject {
    void OnTriggerAct() override;
    string dialogueId;
};
struct ActionPlayTextCG : ActionObject {
    // Here each value of the record is an id of its own, so the whole list is taken.
    void OnInit(const List<string>& texts) override { textCGId = texts; }
    void OnWrite() override {
        for (auto& id : textCGId) WriteData(id);
    }
    void OnTriggerAct() override;
    List<string> textCGId;
};
struct ActionPlayDynamicComics : ActionObject {
    // Only the comic is read and written; the texts are not part of the record.
    void OnRead() override { dynamicComicsId = GetString(0); }
    void OnWrite() override { WriteData(dynamicComicsId); }
    void OnTriggerAct() override;
    string dynamicComicsId;
    List<string> textCGId;    // only in a behaviour tree
};
struct ActionShowDialogueCGWindow : ActionObject {
    void OnRead() override;
    void OnWrite() override {
        for (auto& id : dialogueIds) WriteData(id);
    }
    void OnTriggerAct() override;
    List<string> dialogueIds;
};
