#pragma once
#include "ui/BaseGamePopupWindow.h"
#include "ui/ReferenceCollector.h"

struct Button;
struct LocalizationLabel;
struct Toggle;
enum class LabelTextFontType : int;

/// onlyConfirmAndCancel is left by its buttons alone, all others also by the back key and a touch outside.
ENUM(AlertButtonType, confirm = 0, cancel = 1, confirmAndCancel = 2, onlyConfirmAndCancel = 3);

struct AlertParam {
    string content;
    optional<AlertButtonType> buttonType;    // none: with an action a question, else a notice
    Action<> confirmAction, cancleAction;
    Action<> closeAction;                        // whatever closes it, and before those
    string tipKey;                               // with one the player may wish not to be asked again in this run
    string confirmLabelText, cancleLabelText;    // empty: 确定, 取消
    bool showCloseButton = false;
    bool isUseBlur = true;
};
/// The same for windows that ask more than a sentence: struct PriceParam : AlertUIParam { int price; };
struct AlertUIParam : Object, IUIParam, AlertParam {
    bool WaitsItsTurn() const override { return true; }
    string Words() const override { return content; }
    void OnForgotten() override { closeAction(); }
};

/// The base of all windows that ask.
struct BaseAlertWindow : BaseGamePopupWindow {
    virtual void OnConfirm();
    void OnCancle();
    void ConfirmHandle();
    void CancleHandle();
    void CloseSelf() { Close(); }
    void SetLabelType(LabelTextFontType type);

    bool IsUseTween() const override { return false; }
    bool IsTopWindow() const override;    // above the loading screen
    bool IsUseBlur() const override { return useBlur; }
    bool CanBackScreen() const override { return currentType != AlertButtonType::onlyConfirmAndCancel; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> param) override;
    void OnShowed() override;
    void OnClosing() override;
    void OnClosed() override;
    void OnBackScreenHandle() override;
protected:
    template <class T> Ref<T> Get(const string& key) const {
        return collector->template Get<T>(key);
    }    // a part of its template
    Ref<ReferenceCollector> collector;
    AlertButtonType currentType = AlertButtonType::confirm;
private:
    void Remember();
    Ref<Toggle> jumpToggle;    // "not again"
    Action<> confirm, cancle, closeAction;
    string tipKey;
    LabelTextFontType usualType{};    // of its text, as the template has it
    bool useBlur = true, answersItself = false;
};

/// Asks the player, or tells him something: AlertWindow::Show({.content = "卖掉吗？", .confirmAction = {this, &Shop::Sell}});
/// A second question waits until the first is answered; the same one waits only once.
struct AlertWindow : BaseAlertWindow {
    static Ref<AlertWindow> Instance() { return InstanceOf<AlertWindow>(); }
    static void Show(const AlertParam& param);
    static void Tell(const string& text) { Show({.content = text, .buttonType = AlertButtonType::confirm}); }
    using BaseAlertWindow::Show;
};
