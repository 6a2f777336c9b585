/*
 * Shows the age notice, and keeps its button and the privacy button visible only where they are
 * wanted. Both share the base's Check, which runs on waking and again when the rules have loaded
 * or the language changes; it joins the general switch with the button's own IsWanted.
 */
#include "account/anti/AgeTip.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/PrivacyWindows.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "ui/Controls.h"

DESCRIBE(AgeTipWindow, AntiWindow, closeBtn, descText, OnClickClose);
DESCRIBE(NoticeButton, BaseObject);
DESCRIBE(AgeTipButton, NoticeButton, button, icons);
DESCRIBE(AntiPrivacyButton, NoticeButton, OnClick);

static const AntiGUIControl::OnLoad ageTip({AgeTipWindow::WINDOW_NAME, AgeTipWindow::WINDOW_NAME});

void AgeTipWindow::OnShowIng(Ref<Object>) {
    string text = AntiSetting::Instance()->IsOfflineMode() ? "" : AntiSetting::AgeTipContent();
    // Offline mode and an empty loaded text both end in the localized text, or in none if that is
    // missing.
    if (text.empty()) text = LoadText("AgeTipOffline").value_or("");
    ShowText(descText, ReadingText(text));
}

void NoticeButton::OnAwake() {
    AntiAddictionSystem::Instance()->OnLoadDataFinishHandle += {Weak(this), &NoticeButton::Check};
    Visitor::Localization()->AddListener(EventName::CHANGED, {this, &NoticeButton::Check});
    Check();
}
void NoticeButton::OnDestroy() {
    // Takes away the same pairs that OnAwake added, or the handlers would stay behind.
    AntiAddictionSystem::Instance()->OnLoadDataFinishHandle -= {Weak(this), &NoticeButton::Check};
    Visitor::Localization()->RemoveListener(EventName::CHANGED, {this, &NoticeButton::Check});
}
void NoticeButton::Check() { entity->SetActive(AntiAddictionSystem::IsEnable() && IsWanted()); }

bool AgeTipButton::IsWanted() const { return AntiSetting::Instance()->IsShowAgeBtn(); }
void AgeTipButton::Check() {
    NoticeButton::Check();
    // The value serves as an index, not as years; one past the end keeps the old sprite.
    if (const int age = AntiSetting::aboveAge(); age < icons.Count()) button->sprite = icons[age];
}
void AgeTipButton::OnStart() {
    button->SetNativeSize();
    if (auto press = button->GetComponent<Button>()) press->onClick += &AgeTipWindow::Open;
}

bool AntiPrivacyButton::IsWanted() const { return AntiSetting::Instance()->IsShowPrivacyBtn(); }
void AntiPrivacyButton::OnClick() { AntiAddictionSystem::Instance()->ShowPrivacy(); }
