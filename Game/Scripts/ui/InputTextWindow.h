#pragma once
#include "ui/BaseGamePopupWindow.h"

struct InputField;
struct LocalizationLabel;

ENUM(InputTextWindowType, None = 0, Rename = 2, GuildName, GuildDesc, RedeemCode, Blueprint, LandscapingName, Report, SetLevel,
    AddItem, AddSaveData, CopySaveData, Signature, UploadBugSaveData);

/// What the player shall write, and who gets it.
struct InputTextParam : Object, IUIParam {
    string GetTitle() const;
    InputTextWindowType inputType = InputTextWindowType::None;
    string placeHolderText, content, tipContent, title, downTip;
    string suggestion;    // for whoever leaves it empty
    Action<string> confirmAction;
    Action<> cancelAction;
    bool closeWordFiltering = false;     // rude words stay
    bool checkContentOnInput = false;    // with rude words it is not taken at all
    bool hideCancelButton = false;
};
struct InputContentParam : InputTextParam {
    int maxLimit = 0;    // characters; less than 1: any number
};

/// The parts that both windows have.
struct BaseInputTextUI : BaseObject {
    virtual void Show(Ref<InputTextParam> param, const Action<string>& confirm, const Action<>& cancel);
    virtual bool CheckLength(const string& text) { return true; }
    virtual bool MayBeEmpty() const { return true; }
    virtual void ShowLimit(string text) {}    // how much is written already
    void ClickConfirm();
    void ClickClose() { cancelAction(); }
    Ref<InputField> inputField;
    Ref<LocalizationLabel> titleLabel, maxLimitTipLabel;
protected:
    Task<> Confirm();
    Action<string> confirmAction;
    Action<> cancelAction;
    Ref<InputTextParam> inputTextParam;
    bool isChecking = false;
};
/// One line. Names count by their width: a Chinese character or a digit is 2, a Latin letter 1.
struct InputTextUI : BaseInputTextUI {
    static int GetTransCharNum(const string& text);
    void Show(Ref<InputTextParam> param, const Action<string>& confirm, const Action<>& cancel) override;
    bool CheckLength(const string& text) override;
    bool MayBeEmpty() const override { return false; }
    void ShowLimit(string text) override;
    Ref<LocalizationLabel> tipcontent, downTipLabel;
    Ref<Entity> cancelButton, signboard;    // the island's own, while that gets its name
private:
    char32_t Validate(string text, int place, char32_t typed);
    int maxLimit = -1;
};
/// Several lines.
struct InputContentUI : BaseInputTextUI {
    void Show(Ref<InputTextParam> param, const Action<string>& confirm, const Action<>& cancel) override;
    void ShowLimit(string text) override;
private:
    char32_t Validate(string text, int place, char32_t typed);
    int maxLimit = 0;
};

struct BaseInputWindow : BaseGamePopupWindow {
    bool CanBackScreen() const override { return false; }
    void OnShowing(Ref<IUIParam> param) override;
    void OnClosed() override;
protected:
    virtual void OnCancel();
    Ref<InputTextParam> inputTextParam;    // until it is answered
private:
    void OnConfirm(string text);
};
/// Asks for a name or a code: InputTextWindow::Instance()->Show(param);
struct InputTextWindow : BaseInputWindow {
    static Ref<InputTextWindow> Instance() { return InstanceOf<InputTextWindow>(); }
    void OnCancel() override;
};
/// Asks for a longer text, with an InputContentParam.
struct InputContentWindow : BaseInputWindow {
    static Ref<InputContentWindow> Instance() { return InstanceOf<InputContentWindow>(); }
};
