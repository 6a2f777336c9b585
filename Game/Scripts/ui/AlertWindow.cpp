/*
 * Puts a question or notice to the player and runs the action that belongs to the answer. Show
 * packs the parameters into an object for the window, OnShowing takes over its actions and fills
 * the controls, and a button then closes the window before its action runs. Windows with richer
 * parameters share all this through the base class.
 */
#include "ui/AlertWindow.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "progress/TimeModule.h"
#include "sound/AudioModule.h"
#include "ui/Controls.h"
#include "ui/LoadingWindow.h"
#include "ui/ReferenceCollector.h"

DESCRIBE(BaseAlertWindow, BaseGamePopupWindow);
DESCRIBE(AlertWindow, BaseAlertWindow);

using Modules = ModuleControl;

void AlertWindow::Show(const AlertParam& param) {
    // Before Visitor is ready the question is dropped and none of its actions run.
    if (!Visitor::IsReady()) return;
    auto question = New<AlertUIParam>();
    static_cast<AlertParam&>(*question) = param;
    Instance()->Show(question);
}

bool BaseAlertWindow::IsTopWindow() const { return LoadingWindow::Instance()->IsShowLoading(); }
void BaseAlertWindow::OnInitialize() {
    BaseGamePopupWindow::OnInitialize();
    collector = GetComponent<ReferenceCollector>();
    // Kept because SetLabelType may change the label; OnShowing goes back to this type for the
    // next question.
    usualType = Get<LocalizationLabel>("descLabel")->labelTextFontType;
    // A template may lack the toggle and the close button, but it must have confirmObj and
    // cancleObj, which are used without a test.
    if (auto toggle = Get<Entity>("jumpToggle")) jumpToggle = toggle->FindComponent<Toggle>(true);
    Get<Button>("confirmObj")->onClick += {Weak(this), &BaseAlertWindow::OnConfirm};
    Get<Button>("cancleObj")->onClick += {Weak(this), &BaseAlertWindow::OnCancle};
    if (auto close = Get<Button>("closeButtonObj")) close->onClick += {Weak(this), &BaseAlertWindow::CloseSelf};
}
void BaseAlertWindow::SetLabelType(LabelTextFontType type) {
    auto label = Get<LocalizationLabel>("descLabel");
    // The exchange yields the former type, so the text is updated only on a real change.
    if (std::exchange(label->labelTextFontType, type) != type) label->UpdateTextType();
}

void BaseAlertWindow::OnShowing(Ref<IUIParam> param) {
    const auto question = As<AlertUIParam>(param);
    if (question) useBlur = question->isUseBlur;    // before the base looks at it
    BaseGamePopupWindow::OnShowing(param);
    if (!question) return;
    const bool isQuestion = question->confirmAction || question->cancleAction;
    // An explicit type wins. Otherwise a single action, even just cancleAction, brings both
    // buttons, and no action leaves confirm alone.
    currentType = question->buttonType.value_or(isQuestion ? AlertButtonType::confirmAndCancel : AlertButtonType::confirm);
    confirm = question->confirmAction;
    cancle = question->cancleAction;
    closeAction = question->closeAction;
    tipKey = question->tipKey;

    SetLabelType(usualType);
    Get<LocalizationLabel>("descLabel")->ChangeText(Localized(question->content));
    Get<Entity>("confirmObj")->SetActive(currentType != AlertButtonType::cancel);
    Get<Entity>("cancleObj")->SetActive(currentType != AlertButtonType::confirm);
    const auto name = [this](const char* key, const string& own, const char* usual, const char* usualKey) {
        if (auto label = Get<LocalizationLabel>(key))
            label->ChangeText(own.empty() ? Visitor::Localization()->CheckLocalization(usual, usualKey) : own);
    };
    name("confirmObjLabel", question->confirmLabelText, "确定", "UI_Alert_Confirm");
    name("cancleObjLabel", question->cancleLabelText, "取消", "UI_Alert_Cancel");
    if (auto holder = Get<Entity>("jumpToggleObj")) holder->SetActive(!tipKey.empty());
    // The window is used again, so a tick from the last question must not carry over.
    if (jumpToggle) jumpToggle->IsOn(false);
    if (auto close = Get<Entity>("closeButtonObj")) close->SetActive(question->showCloseButton);
    // Only noted here; OnShowed acts on it, so that the window does not close while it is still
    // being set up.
    answersItself = !Modules::TimeModule->IsShowAlertTips(tipKey);
}
void BaseAlertWindow::OnShowed() {
    BaseGamePopupWindow::OnShowed();
    if (std::exchange(answersItself, false)) ConfirmHandle();    // the player did not want to be asked again
}

// ---- answers

void BaseAlertWindow::Remember() {
    // Called from OnClosed, so the tick is read after cancel as well as after confirm.
    if (jumpToggle && jumpToggle->IsOn()) Modules::TimeModule->SetAlertTipsShow(tipKey);
}
void BaseAlertWindow::ConfirmHandle() {
    const auto answer = std::exchange(confirm, {});    // once; closing may bring the next question
    // Both actions are emptied before Close, so nothing that runs during closing can answer a
    // second time.
    cancle = {};
    Close();
    answer();
}
void BaseAlertWindow::CancleHandle() {
    const auto answer = std::exchange(cancle, {});
    confirm = {};
    Close();
    answer();
}
void BaseAlertWindow::OnConfirm() {
    // The sound belongs to the button: a question that answers itself calls ConfirmHandle directly
    // and stays silent.
    ConfirmHandle();
    Modules::AudioModule->PlayEffect(AudioKey::AlertWindow_Confirm);
}
void BaseAlertWindow::OnCancle() {
    CancleHandle();
    Modules::AudioModule->PlayEffect(AudioKey::AlertWindow_Cancle);
}
void BaseAlertWindow::OnBackScreenHandle() {
    BaseGamePopupWindow::OnBackScreenHandle();
    // Going back counts as cancel only where both buttons were offered; a notice left this way
    // runs no answer.
    if (currentType == AlertButtonType::confirmAndCancel) std::exchange(cancle, {})();
}
void BaseAlertWindow::OnClosing() {
    BaseGamePopupWindow::OnClosing();
    // Emptied as it is called, so it runs once for each question.
    std::exchange(closeAction, {})();
}
void BaseAlertWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    Remember();
}
