/*
 * Shows the contact details from the FeedbackContact asset and lets the player copy a group number
 * or open the page. Open takes over both numbers and hides the buttons that have nothing behind
 * them; the copy buttons then use these numbers, while the link is read from the asset at the
 * click.
 */
#include "social/FeedbackWindow.h"
#include "resources/Device.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FeedbackContact, SettingsAsset, (group), (group2), (url));
DESCRIBE(FeedbackWindowUIControl, BaseObject, copyButton, copyButton2, urlButton, groupLabel, groupLabel2, OnCopyButtonClick,
    OnCopyButtonClick2, OnClickURL);

bool FeedbackContact::IsThere() {
    const auto contact = Instance();
    return contact && !(contact->group.empty() && contact->group2.empty() && contact->url.empty());
}

void FeedbackWindowUIControl::Open() {
    const auto contact = FeedbackContact::Instance();
    // A missing asset counts as empty, which hides the button below.
    _currentQqGroup = contact ? contact->group : string();
    _currentQqGroup2 = contact ? contact->group2 : string();
    groupLabel->ChangeText(_currentQqGroup);
    groupLabel2->ChangeText(_currentQqGroup2);
    copyButton->SetActive(!_currentQqGroup.empty());
    copyButton2->SetActive(!_currentQqGroup2.empty());
    urlButton->SetActive(contact && !contact->url.empty());
}
void FeedbackWindowUIControl::Copy(const string& group) {
    // Leaves early so that an empty number can't overwrite what is on the clipboard.
    if (group.empty()) return LogWarning("FeedbackWindow: QQ群号为空，无法复制");
    Device::Clipboard(group);
    TopMiddleMessage::Show(Format(Localized("已复制QQ群号: {0}"), group));
}
void FeedbackWindowUIControl::OnClickURL() {
    if (const auto contact = FeedbackContact::Instance(); contact && !contact->url.empty()) Device::OpenUrl(contact->url);
}
