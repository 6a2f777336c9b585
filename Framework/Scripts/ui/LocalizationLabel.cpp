#include "ui/LocalizationLabel.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "ui/UIServices.h"

DESCRIBE(LocalizeTarget, Component);
DESCRIBE(LocalizeKeyTarget, LocalizeTarget, (key));
DESCRIBE(LocalizationLabel, LocalizeKeyTarget, (useRichTag), (labelTextFontType));

void LocalizeTarget::OnAddListenerHandle() { Visitor::Localization()->AddListener(EventName::CHANGED, {this, &LocalizeTarget::OnLanguageChanged}); }
void LocalizeTarget::OnRemoveListenerHandle() { Visitor::Localization()->RemoveListener(EventName::CHANGED, {this, &LocalizeTarget::OnLanguageChanged}); }
void LocalizeTarget::OnEnable() {
    if (!Visitor::Localization()->IsInit()) return;
    OnAddListenerHandle();
    OnLocalizeUpdateHandle();
    OnInitFontHandle();
}
void LocalizeTarget::OnDisable() { if (Visitor::Localization()->IsInit()) OnRemoveListenerHandle(); }
string LocalizeTarget::GetLocalizeText(const string& key) { return Visitor::Localization()->GetLocalization(key); }
LanguageId LocalizeTarget::CurrentLanguage() { return Visitor::Localization()->CurrentLanguage(); }
LanguageId LocalizeTarget::SecondaryLanguage() { return Visitor::Localization()->SecondaryLanguage(); }

void LocalizeKeyTarget::OnLocalizeUpdateHandle() {
    if (!key.empty()) OnDoLocalizeHandle(GetLocalizeText(key), Visitor::Localization()->GetSecondaryLocalization(key));
}

void LocalizationLabel::ChangeText(const string& text) {
    if (auto mesh = Text3D()) mesh->text = text;
    else if (auto label = SdfText(); label && label->text != text) {
        label->text = text;
        Visitor::UI()->OnLocalizationLabelChanged();
    }
}
string LocalizationLabel::CurrentText() const {
    if (auto mesh = Text3D()) return mesh->text;
    auto label = SdfText();
    return label ? label->text : string();
}
void LocalizationLabel::ChangeColor(Color color) {
    if (auto mesh = Text3D()) mesh->color = color;
    else if (auto label = SdfText()) label->color = color;
}
void LocalizationLabel::ChangeColor(const string& hex) {
    if (auto color = Color::Parse(hex.starts_with('#') ? hex : "#" + hex)) ChangeColor(*color);
}
