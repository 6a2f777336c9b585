/*
 * Shows texts one by one in a window that touches outside don't close. The UI takes keys off the
 * front of its list, and once the last text has been played the next tap closes the window.
 * OnClosed alone tells the caller, so any other way of closing counts as an end too.
 */
#include "story/TextCGWindow.h"
#include "input/Input.h"
#include "localization/LocalizationManager.h"
#include "modules/ModuleControl.h"
#include "progress/ObjectStateModule.h"
#include "story/dialogue/PlayTextUI.h"

DESCRIBE(TextCGUI, BaseObject, playTextUI, ClickNext);
DESCRIBE(TextCGWindow, BaseGamePopupWindow);

void TextCGWindow::Show(const Action<>& OnShowEnd, const List<string>& cgId) {
    auto param = New<TextCGParam>();
    param->OnShowEnd = OnShowEnd;
    param->cgId = cgId;
    Instance()->Show(param);
}
void TextCGWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    closeIfTouchOutside = false;
    textCGUI = GetComponent<TextCGUI>();
}
void TextCGWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    const auto shown = Cast<TextCGParam>(param);
    onShowEnd = shown->OnShowEnd;
    textCGUI->Show({Weak(this), [this] { Close(); }}, shown->cgId);
}
void TextCGWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    // Emptied before it is called, so a callback that shows this window again keeps its new
    // action.
    std::exchange(onShowEnd, {})();
}

void TextCGUI::Show(const Action<>& OnShowEnd, const List<string>& cgId) {
    // The callback goes first, or clearing the old text could mark the new showing as ended.
    playTextUI->OnPlayEndAction = {};
    playTextUI->ShowText({}, false);    // what another showing has left
    isPlayEnd = false;
    showEnd = OnShowEnd;
    showList = cgId;
    playTextUI->OnPlayEndAction = {Weak(this), &TextCGUI::OnPlayEndAction};
    PlayNext();
}
void TextCGUI::ClickNext() { isPlayEnd ? showEnd() : PlayNext(); }
void TextCGUI::PlayNext() {
    // A tap during a text only finishes it and takes no key.
    if (playTextUI->IsPlaying()) return playTextUI->Jump();
    if (showList.IsEmpty()) return;
    const string key = showList[0], text = LocalizationManager::Instance()->GetLocalization(key);
    showList.RemoveAt(0);
    // A key without a translation is shown as it is.
    playTextUI->ShowText(text.empty() ? key : text, true);
}
void TextCGUI::Update() {
    // Only with the debug state at 1: holding the key finishes and starts texts frame by frame
    // until the last has ended.
    if (isPlayEnd || ModuleControl::ObjectStateModule->GetState(StateId::GameDebugUI) != 1) return;
    if (Input::WentDown(Key::LeftControl)) PlayNext();
    if (!Input::IsDown(Key::LeftControl)) return playTextUI->SpeedDown();
    playTextUI->SpeedUp();
    PlayNext();
}
