/*
 * Turns a list of talk ids into one queue of lines and types them one after another. The window
 * hands its parameter to the control, and each tap comes back there: it completes the line being
 * typed, brings the next, or closes the window once the typing of the last line has ended. Closing
 * tells the caller.
 */
#include "story/dialogue/DialogueCGWindow.h"
#include "config/story/DialogueCfg.h"
#include "story/dialogue/PlayTextUI.h"

DESCRIBE(DialogueCGControl, BaseObject, playTextUI, ClickNext, PlayEnd);
DESCRIBE(DialogueCGWindow, BaseGamePopupWindow);

void DialogueCGWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    dialogueCGControl = GetComponent<DialogueCGControl>();
}
void DialogueCGWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    auto shown = As<DialogueCGWindowParam>(param);
    if (!shown) return;
    OnClosedAction = shown->OnClosed;
    dialogueCGControl->ShowLog(shown);
}
void DialogueCGWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    // The member is emptied before the action runs, so an action that opens this window again can
    // leave a new one there.
    std::exchange(OnClosedAction, {})();
}

void DialogueCGControl::ShowLog(const Ref<DialogueCGWindowParam>& param) {
    isPlayEnd = false;
    showList = GetAllList(param->Ids);
    // Taken off before the old text is cleared, so that clearing cannot count as the end of a line
    // of this talk.
    playTextUI->OnPlayEndAction = {};
    playTextUI->ShowText({}, false);    // what another talk has left
    playTextUI->OnPlayEndAction = {Weak(this), &DialogueCGControl::OnPlayEndAction};
    // With nothing to read, the first tap closes the window; PlayNext then finds an empty queue
    // and returns.
    if (showList.IsEmpty()) PlayEnd();
    PlayNext();
}
/// Each line of each talk once, even if its end leads back to its beginning.
List<string> DialogueCGControl::GetAllList(const List<string>& ids) {
    List<string> all;
    auto rows = DialogueCfg::Instance();
    for (auto& first : ids) {
        List<string> talk;
        // The check covers this talk only: A leading to B and back to A gives A, B, but two talks
        // may share a line.
        for (string id = first; !id.empty() && rows->HasData(id) && !talk.Contains(id); id = rows->GetData(id)->NextDialogueId)
            talk.Add(id);
        all.AddRange(talk);
    }
    return all;
}
void DialogueCGControl::PlayNext() {
    if (playTextUI->IsPlaying()) return playTextUI->Jump();
    if (showList.IsEmpty()) return;
    const string id = showList[0], text = DialogueCfg::Instance()->GetData(id)->MessageLC();
    // Removed before typing starts, because the end of typing takes an empty queue to mean that
    // this was the last line.
    showList.RemoveAt(0);
    playTextUI->ShowText(text.empty() ? id : text, true);
}
void DialogueCGControl::ClickNext() {
    if (isPlayEnd) DialogueCGWindow::Instance()->Close();
    else PlayNext();
}
