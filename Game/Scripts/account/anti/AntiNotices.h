#pragma once
#include "account/anti/AntiSetting.h"
#include "ui/BaseObject.h"

struct Group;
struct Image;
struct SdfText;

/// Where play time and short messages about the rules are shown, above everything else.
struct AntiCanvas : Component {
    void Adjust(float devWidth, float devHeight);
    Ref<Entity> windowLayer, topLayer;
};

/// A notice about the rules. One is shown at a time: false when another is still open.
struct AddictionWarningWindow {
    static bool Open(WarningType type);
    static bool IsOpen();
    static string TextOf(WarningType type);
    static void ClickClose();
};
/// Tells in general what minors may do.
struct AddictionKindTipsWindow {
    static bool Open(KindTipsType type, const Action<>& onClose);
    static bool IsOpen();
    static void ClickClose();
};
/// Asks whether the player agrees with the privacy terms.
struct AddictionPrivacyWindow {
    static void Open();
};

/// How long a minor has played today, and may.
struct AntiTimeUI : Component {
    static void Create(const Ref<Entity>& parent);
    void OnEnable() override;
    void OnDisable() override;
    void UpdateTime();
    void OnStateChanged();
    Ref<SdfText> contentText;
    Ref<Entity> child;
private:
    void UpdateState(bool useFade);
    bool _isShow = true;
};

ENUM(MessageBoardType, Normal = 0, Error = 1);

/// A short message that comes and goes by itself.
struct AntiMessageBoard : Component {
    static constexpr const char* loadPrefabName = "AntiMessageBoard";
    static void ShowMessage(const string& message, MessageBoardType messageType = MessageBoardType::Error);
    void Show(const string& message, MessageBoardType messageType);
    Ref<SdfText> contentText;
    Ref<Image> bgImg;
    Color normalColor{1, 1, 1, 1}, errorColor{1, 0, 0, 1};
private:
    Routine ComeAndGo();
};
