/*
 * Shows windows, talks and films for a story and settles when each action is over. Films first
 * wait for the loading window to go and are then triggered anew; after that their ids are checked,
 * and the window gets ActionSuccess to call at its end. Missing ids go through Fail, which logs
 * and ends the action. A talk that was broken off can begin at the line that ObjectStateModule
 * remembers.
 */
#include "story/actions/WindowActions.h"
#include "config/story/DialogueCfg.h"
#include "progress/ObjectStateModule.h"
#include "progress/TutorialModule.h"
#include "social/mail/AnnouncementWindow.h"
#include "story/CGVideoWindow.h"
#include "story/DynamicComicsWindow.h"
#include "story/TextCGWindow.h"
#include "story/dialogue/DialogueCGWindow.h"
#include "story/dialogue/DialogueWindow.h"
#include "ui/LoadingWindow.h"
#include "ui/UIExtensionModule.h"
#include "units/PlayModule.h"

// A record finds them by these names
DESCRIBE(ActionOpenWindow, ActionObject, windowName, cotrolType);
DESCRIBE(ActionOpenTutorialPageWindow, ActionObject, pageId);
DESCRIBE(ActionShowAnnouncementWindow, ActionObject, announcementId);
DESCRIBE(ActionDialogue, ActionObject, dialogueId);
DESCRIBE(ActionPlayTextCG, ActionObject, (textCGId));
DESCRIBE(ActionPlayDynamicComics, ActionObject, dynamicComicsId, textCGId);
DESCRIBE(ActionShowDialogueCGWindow, ActionObject, dialogueIds);

// Returns void, so that OnTriggerAct can log, fail and leave with one return.
static void Fail(ActionObject& action, const string& reason) {
    LogError("{0}", reason);
    action.ActionFail();
}
/// A film begins when the clouds over the island have parted.
static bool IsTooEarly(const Action<>& act) {
    if (!LoadingWindow::Instance()->IsShowLoading()) return false;
    // The caller passes its own OnTriggerAct and must return on true, as that method runs again
    // from its start later.
    LoadingWindow::WhenGone(act);
    return true;
}

void ActionOpenWindow::OnTriggerAct() {
    if (cotrolType == WindowCotrolType::Close) UIExtensionModule->CloseWindow(windowName);
    else if (cotrolType != WindowCotrolType::ShowWaitClose) UIExtensionModule->ShowWindow(windowName);
    else {
        // Kept in a variable because the same action is needed again to remove the listener.
        const Action<> closed{this, &ActionOpenWindow::ActionSuccess};
        auto window = UIExtensionModule->ShowWindow(windowName, closed);
        // An open window ends the action when it closes, and one whose prefab is not complete may
        // still open. In both cases the listener stays and nothing is reported yet.
        if (window->IsOpen() || !window->IsPrefabComplete()) return;
        window->RemoveListener(EventName::CLOSED, closed);    // it did not open: nobody would ever close it
    }
    ActionSuccess();
}

void ActionOpenTutorialPageWindow::OnTriggerAct() {
    TutorialModule->OpenTutorialPageSummaryWindow(pageId);
    ActionSuccess();
}
void ActionShowAnnouncementWindow::OnTriggerAct() {
    auto param = New<AnnouncementWindowParam>();
    param->openTitle = announcementId;
    AnnouncementWindow::Instance()->Show(param);
    ActionSuccess();
}

/// All lines that a talk may come to.
static List<string> LinesFrom(const string& firstLine) {
    List<string> lines{firstLine};
    // The list grows while it is walked, hence the index. AddOnce keeps out lines already known,
    // so a talk that leads back to itself still ends: if A goes to B, and B offers C or A, the
    // list is A, B, C.
    for (int i = 0; i < lines.Count(); ++i) {
        // A line without a row stays in the list but leads no further.
        if (!DialogueCfg::Instance()->HasData(lines[i])) continue;
        const auto row = DialogueCfg::Instance()->GetData(lines[i]);
        if (!row->NextDialogueId.empty()) lines.AddOnce(row->NextDialogueId);
        for (auto& answer : row->SelectDatas)
            if (!answer->Dialogue.empty()) lines.AddOnce(answer->Dialogue);
    }
    return lines;
}
/// The game went off in the middle of it: the rest, without what was read and answered. A show begins anew, with all
/// that is said in it.
static string LineToBeginWith(const string& dialogueId) {
    // Set by the talk for each line it shows and emptied at its end. If A leads to B and B is
    // remembered, the talk starts at B; a remembered line that A can't reach belongs to another
    // talk and is ignored.
    const string last = ModuleControl::ObjectStateModule->GetLineOnShow();
    return !last.empty() && !ModuleControl::PlayModule->IsPlayCGMode() && LinesFrom(dialogueId).Contains(last) ? last
                                                                                                               : dialogueId;
}

void ActionDialogue::OnTriggerAct() {
    if (dialogueId.empty()) return Fail(*this, "ActionDialogue error: dialogueId is null");
    // Checked for the id of the record, before a remembered line may take its place.
    if (!DialogueCfg::Instance()->HasData(dialogueId)) return Fail(*this, "ActionDialogue error: dialogueId = " + dialogueId);
    DialogueWindow::Show(OpenDialogueData::Of(LineToBeginWith(dialogueId), {this, &ActionDialogue::ActionSuccess}));
}

void ActionPlayTextCG::OnTriggerAct() {
    if (IsTooEarly({this, &ActionPlayTextCG::OnTriggerAct})) return;
    if (textCGId.IsEmpty()) return Fail(*this, "ActionPlayTextCG error: textCGId is null");
    TextCGWindow::Show({this, &ActionPlayTextCG::ActionSuccess}, textCGId);
}

void ActionPlayDynamicComics::OnTriggerAct() {
    if (IsTooEarly({this, &ActionPlayDynamicComics::OnTriggerAct})) return;
    const Action<> ended{this, &ActionPlayDynamicComics::ActionSuccess};
    // A video named in the row goes before the comic itself. The texts have their turn only if
    // there is no comic id.
    const string video = dynamicComicsId.empty() ? string() : DynamicComicsCfg::Instance()->GetData(dynamicComicsId)->VideoName;
    if (!video.empty()) return CGVideoWindow::Show(ended, video);
    if (!dynamicComicsId.empty()) {
        auto data = New<OpenDynamicComicsData>();
        data->dynamicComicsId = dynamicComicsId;
        data->closeAction = ended;
        return DynamicComicsWindow::Show(data);
    }
    if (!textCGId.IsEmpty()) return TextCGWindow::Show(ended, textCGId);
    Fail(*this, "ActionPlayDynamicComics error: dynamicComicsId and textCGId is null");
}

void ActionShowDialogueCGWindow::OnRead() {
    // Each value of the record is an id. They are appended, so a second read would add to the
    // first.
    for (int i = 0; i < ValueCount(); ++i) dialogueIds.Add(GetString(i));
}
void ActionShowDialogueCGWindow::OnTriggerAct() {
    if (IsTooEarly({this, &ActionShowDialogueCGWindow::OnTriggerAct})) return;
    if (dialogueIds.IsEmpty()) return Fail(*this, "ActionDialogue error: dialogueId is null");
    auto param = New<DialogueCGWindowParam>();
    param->Ids = dialogueIds;
    param->OnClosed = {this, &ActionShowDialogueCGWindow::ActionSuccess};
    DialogueCGWindow::Instance()->Show(param);
}
