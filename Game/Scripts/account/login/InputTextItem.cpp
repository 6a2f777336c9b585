/*
 * Ties an input field to its hint and its error line, lets the owner check the text when the
 * player leaves the field, and gives texts their configured font.
 */
#include "account/login/InputTextItem.h"
#include "account/login/AccountLoginSettings.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"

namespace WendleGameService::UserLogin {

DESCRIBE(InputTextItem, Component, _inputField, promptMessage, errorMessage);
DESCRIBE(LoginText, Component);

void InputTextItem::Awake() {
    _inputField->onChange += {Weak(this), &InputTextItem::OnInputFieldChange};
    _inputField->onEndEdit += {Weak(this), [this](const string&) { InputEnd(); }};
    ShowError("");
}
string InputTextItem::GetInputValue() const { return _inputField->Text(); }
void InputTextItem::SetInpuValue(const string& value) {
    _inputField->Text(value);
    ShowError("");    // it was about another one
}
void InputTextItem::SetContentType(ContentType type) {
    // The same text is set again so that the field takes it up under the new type, without telling
    // the onChange listeners, for whom nothing has changed.
    _inputField->contentType = type;
    _inputField->SetWithoutNotice(_inputField->Text());
}
void InputTextItem::SetCaretWidth(int width) { _inputField->caretWidth = float(width); }
// An empty text only clears the line; it must not be looked up under the bare key "Login_".
void InputTextItem::ShowError(const string& text) { errorMessage->text = text.empty() ? text : Localized(text, "Login_" + text); }
void InputTextItem::OnInputFieldChange(string text) { promptMessage->Enabled(text.empty()); }
void InputTextItem::InputEnd() {
    // Has to come before onCheckFormat, which may write a new error that would otherwise be wiped
    // at once.
    ShowError("");
    onCheckFormat();
}

void LoginText::UpdateFont() {
    auto settings = AccountLoginSettings::Instance();
    auto text = GetComponent<SdfText>();
    if (!settings || !text) return;
    const string& font = As<PlainText>(text) ? settings->textFont : settings->fontAssetUI;
    if (!font.empty()) text->font = font;
}

}    // namespace WendleGameService::UserLogin
