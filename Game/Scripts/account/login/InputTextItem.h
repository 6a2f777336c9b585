#pragma once
#include "ui/BaseObject.h"

struct InputField;
struct SdfText;
enum class ContentType : int;

namespace WendleGameService::UserLogin {

/// A field with a hint in it, and below it room for what is wrong with the text.
struct InputTextItem : Component {
    void Awake() override;
    string GetInputValue() const;
    void SetInpuValue(const string& value);
    void SetContentType(ContentType type);
    void SetCaretWidth(int width);
    void ShowError(const string& text);
    void OnInputFieldChange(string text);
    void InputEnd();

    Ref<InputField> _inputField;
    Ref<SdfText> promptMessage, errorMessage;
    Action<> onCheckFormat;    // runs when the player leaves the field
};

/// Gives its text the font of the login settings.
struct LoginText : Component {
    void Start() override { UpdateFont(); }
    void UpdateFont();
};

}    // namespace WendleGameService::UserLogin
