/*
 * Asks the player for a text and hands it to whoever asked. The window keeps the question and
 * gives its UI two callbacks; the UI fills the field, limits and counts what is typed, and on
 * confirming checks the length and, if wanted, the words online. The accepted text goes back
 * through the window, which closes and then calls the asker's action. As the word check takes
 * time, both the UI and the window make sure that the question still stands before an answer
 * counts.
 */
#include "ui/InputTextWindow.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "online/NetModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationId.h"
#include "ui/ShortLoadWindow.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(BaseInputTextUI, BaseObject, inputField, titleLabel, maxLimitTipLabel, ClickConfirm, ClickClose);
DESCRIBE(InputTextUI, BaseInputTextUI, tipcontent, downTipLabel, cancelButton, signboard);
DESCRIBE(InputContentUI, BaseInputTextUI);
DESCRIBE(BaseInputWindow, BaseGamePopupWindow);
DESCRIBE(InputTextWindow, BaseInputWindow);
DESCRIBE(InputContentWindow, BaseInputWindow);

static constexpr int NameLimit = 12;

// A title given by the asker wins over the one for the type. Types without a case get an empty
// title.
string InputTextParam::GetTitle() const {
    if (!title.empty()) return title;
    const auto words = [](const char* usual, const char* key) { return Visitor::Localization()->CheckLocalization(usual, key); };
    switch (inputType) {
    case InputTextWindowType::Rename: return "输入小岛名称";
    case InputTextWindowType::GuildName: return "请输入公会名称";
    case InputTextWindowType::GuildDesc: return "请输入公会介绍";
    case InputTextWindowType::RedeemCode: return "输入兑换码";
    case InputTextWindowType::Blueprint: return words("输入蓝图分享码", LocalizationId::UI_BlueprintCode_Title);
    case InputTextWindowType::LandscapingName: return "输入布景名称";
    case InputTextWindowType::Report: return words("举报原因", LocalizationId::UI_OtherPlayer_ReportTitle);
    case InputTextWindowType::SetLevel: return "设置等级";
    case InputTextWindowType::AddItem: return "添加道具";
    case InputTextWindowType::AddSaveData: return "新增存档";
    case InputTextWindowType::CopySaveData: return "复制目标账号存档";
    case InputTextWindowType::Signature: return "更改签名";
    case InputTextWindowType::UploadBugSaveData: return "提交Bug存档";
    default: return {};
    }
}

// ---- checking

void BaseInputTextUI::Show(Ref<InputTextParam> param, const Action<string>& confirm, const Action<>& cancel) {
    inputTextParam = param;
    confirmAction = confirm;
    cancelAction = cancel;
    isChecking = false;
    titleLabel->ChangeText(Localized(param->GetTitle()));
    // The last question's validator goes before the new content comes in, so it can neither judge
    // that text nor stay on for a question without a limit.
    inputField->validator = {};
    inputField->Text(param->content);
    const Action<string> changed{Weak(this), &BaseInputTextUI::ShowLimit};
    // Removed before it is added, so that showing the UI repeatedly leaves one subscription.
    inputField->onChange -= changed;
    inputField->onChange += changed;
}
void BaseInputTextUI::ClickConfirm() {
    if (!isChecking) Confirm();
}
Task<> BaseInputTextUI::Confirm() {
    const string text = inputField->Text();
    // Kept across the wait below: Show may replace inputTextParam meanwhile, and the answer
    // belongs to the question it was typed for.
    const auto param = inputTextParam;
    if (text.empty() && !param->suggestion.empty()) co_return inputField->Text(param->suggestion);    // a second press takes it
    if (!CheckLength(text)) co_return;
    string clean = text;
    // The check is left out only if closeWordFiltering is set and checkContentOnInput is not. With
    // both set, the text is still checked and refused if the check changes it.
    if (param->checkContentOnInput || !param->closeWordFiltering) {
        isChecking = true;
        const ShortLoadJob waiting(ShortLoadKey::CheckWords, "正在检查内容");
        clean = co_await ModuleControl::NetModule->CheckSendSensitiveWord(text);
        isChecking = false;
    }
    if (param != inputTextParam) co_return;    // another question stands there by now
    if (param->checkContentOnInput && (clean != text || (text.empty() && !MayBeEmpty())))
        TopMiddleMessage::Show("输入内容不可用");
    else confirmAction(param->closeWordFiltering ? text : clean);
}

// ---- one line

int InputTextUI::GetTransCharNum(const string& text) {
    int sum = 0;
    // "岛a7" gives 2 + 1 + 2 = 5. Characters from 0x10000 on, such as most emoji, count 4; an
    // accented letter is above 0x80 and counts 2.
    for (char32_t c : ToCharacters(text)) sum += c >= 0x10000 ? 4 : c >= 0x80 || (c >= '0' && c <= '9') ? 2 : 1;
    return sum;
}
void InputTextUI::Show(Ref<InputTextParam> param, const Action<string>& confirm, const Action<>& cancel) {
    BaseInputTextUI::Show(param, confirm, cancel);
    cancelButton->SetActive(!param->hideCancelButton);
    signboard->SetActive(param->inputType == InputTextWindowType::Rename);
    tipcontent->ChangeText(Localized(param->tipContent));
    downTipLabel->ChangeText(Localized(param->downTip));
    const bool isName = param->inputType == InputTextWindowType::Rename || param->inputType == InputTextWindowType::GuildName ||
                        param->inputType == InputTextWindowType::LandscapingName;
    // 12 is a width: six Chinese characters or twelve Latin letters. -1 turns off both the counter
    // and CheckLength.
    maxLimit = isName ? NameLimit : -1;
    if (isName) inputField->validator = {Weak(this), &InputTextUI::Validate};
    // Needed although the base Show has set the text: maxLimit was still that of the previous
    // question then.
    ShowLimit(param->content);
}
/// In English it counts letters, else whole characters: as the sentence below the field does.
void InputTextUI::ShowLimit(string text) {
    // A width of 5 reads 5/12 in English and, rounded down, 2/6 in other languages.
    const int unit = Visitor::Localization()->CurrentLanguage() == LanguageId::English ? 1 : 2;
    maxLimitTipLabel->ChangeText(maxLimit < 0 ? string() : Format("{0}/{1}", GetTransCharNum(text) / unit, maxLimit / unit));
}

static void TellTooLong(int most) { TopMiddleMessage::Show(Format(Localized("不能超过{0}个字或{1}个字母！"), most / 2, most)); }

char32_t InputTextUI::Validate(string text, int, char32_t typed) {
    const string added = FromCharacters(std::u32string(1, typed));
    const bool isGuild = inputTextParam->inputType == InputTextWindowType::GuildName;
    const int whole = isGuild ? Utf16Length(text) + Utf16Length(added) : GetTransCharNum(text) + GetTransCharNum(added);
    if (whole > maxLimit) {
        TellTooLong(maxLimit);
        return 0;
    }
    return typed;
}
// Validate sees one typed character at a time; this measures the whole text on confirming. A width
// of exactly 12 still fits.
bool InputTextUI::CheckLength(const string& text) {
    const bool fits = maxLimit < 0 || GetTransCharNum(text) <= maxLimit;
    if (!fits) TellTooLong(maxLimit);
    return fits;
}

// ---- several lines

void InputContentUI::Show(Ref<InputTextParam> param, const Action<string>& confirm, const Action<>& cancel) {
    const auto content = As<InputContentParam>(param);
    // Set before the base Show, which puts the content in, so that a ShowLimit from there already
    // finds the new limit. A param of another type means no limit.
    maxLimit = content ? content->maxLimit : 0;
    BaseInputTextUI::Show(param, confirm, cancel);
    if (inputField->hint) inputField->hint->text = Localized(param->placeHolderText);
    maxLimitTipLabel->entity->SetActive(maxLimit > 0);
    inputField->validator = {Weak(this), &InputContentUI::Validate};
    ShowLimit(param->content);
}
void InputContentUI::ShowLimit(string text) {
    maxLimitTipLabel->ChangeText(maxLimit < 1 ? string() : Format("{0}/{1}", Utf16Length(text), maxLimit));
}
char32_t InputContentUI::Validate(string text, int, char32_t typed) {
    // Counted in UTF-16 units, so a Chinese character is 1 and an emoji beyond 0xFFFF is 2: with
    // 49 of 50 used, the first still goes in and the second does not.
    if (maxLimit < 1 || Utf16Length(text) + Utf16Length(FromCharacters(std::u32string(1, typed))) <= maxLimit) return typed;
    TopMiddleMessage::Show("字数超过限制！");
    return 0;
}

// ---- the windows

void BaseInputWindow::OnShowing(Ref<IUIParam> param) {
    BaseGamePopupWindow::OnShowing(param);
    inputTextParam = As<InputTextParam>(param);
    // Show is virtual, so the same call serves the one-line and the several-line UI.
    if (inputTextParam)
        GetComponent<BaseInputTextUI>()->Show(
            inputTextParam, {Weak(this), &BaseInputWindow::OnConfirm}, {Weak(this), &BaseInputWindow::OnCancel});
}
void BaseInputWindow::OnClosed() {
    BaseGamePopupWindow::OnClosed();
    inputTextParam = nullptr;    // a check that ends later is nobody's: the player may have left
}
void BaseInputWindow::OnConfirm(string text) {
    // Taken out before Close, since OnClosed clears the member and the action is still needed
    // after it.
    const auto answered = std::exchange(inputTextParam, nullptr);
    if (!answered) return;    // a second tap, while it closes
    Close();
    answered->confirmAction(text);
}
// Tells nobody, so InputContentWindow, which does not override it, drops the question silently.
void BaseInputWindow::OnCancel() {
    inputTextParam = nullptr;
    Close();
}
void InputTextWindow::OnCancel() {
    // Held here because the base call clears the member. It is null once the question has been
    // answered, so no asker gets both a confirm and a cancel.
    const auto cancelled = inputTextParam;
    BaseInputWindow::OnCancel();
    if (cancelled) cancelled->cancelAction();
}
