/*
 * Asks for consent to the privacy terms and shows them in full. A yes is stored through
 * AntiSaveDB, a no ends the program. The full text is fetched from the address in AntiSetting,
 * with the text of the build as a second choice, and either one passes through ReadingText before
 * it is shown.
 */
#include "account/anti/PrivacyWindows.h"
#include "account/anti/AntiSaveDB.h"
#include "account/anti/AntiSetting.h"
#include "localization/LocalizationManager.h"
#include "net/Web.h"
#include "script/Program.h"
#include "ui/Controls.h"
#include "ui/widgets/AntiButtonLabel.h"

DESCRIBE(AddictionPrivacyWindow, AntiWindow, privacyTipText, agreeBtn, disagreeBtn, agreeToggle, agreeLabel, OnClickAgree,
    OnClickDisagree, ClickPrivacyBtn);
DESCRIBE(PrivacyDetailWindow, AntiWindow, closeBtn, descText, OnClickClose);

static const AntiGUIControl::OnLoad privacyQuestion({AddictionPrivacyWindow::WINDOW_NAME, AddictionPrivacyWindow::WINDOW_NAME}),
    privacyText({PrivacyDetailWindow::WINDOW_NAME, PrivacyDetailWindow::WINDOW_NAME});

void AddictionPrivacyWindow::OnAwake() {
    AntiWindow::OnAwake();
    entity->Find("Close")->SetActive(false);    // one says yes or no
    agreeToggle->onChange += {Weak(this), &AddictionPrivacyWindow::OnAgreeToggle};
}
void AddictionPrivacyWindow::OnShowIng(Ref<Object>) {
    agreeToggle->IsOn(false);
    // Called directly, so the button is right even if the toggle was off already and reports no
    // change.
    UpdateBtnState();
    ShowText(privacyTipText, AntiSetting::privacyTips());
}
void AddictionPrivacyWindow::UpdateBtnState() {
    agreeBtn->interactable = agreeToggle->IsOn();
    // The label is switched along with the button so that both look alike.
    agreeBtn->interactable ? agreeLabel->Normal() : agreeLabel->Disable();
}
void AddictionPrivacyWindow::OnClickAgree() {
    AntiSaveDB::HasAgreePrivacy(true);
    // Written out before the window closes, so the answer is not lost if the program ends right
    // after.
    AntiSaveDB::SaveNow();
    CloseScreen();
}
void AddictionPrivacyWindow::OnClickDisagree() {
    CloseScreen();
    Program::Quit();
}
void AddictionPrivacyWindow::ClickPrivacyBtn() { PrivacyDetailWindow::Open(); }

string ReadingText(const string& text) {
    const auto lines = Split(Replace(text, "\r", ""), "\n");
    // Lines beyond either end count as empty, so the first and the last line need no special case.
    const auto isEmpty = [&](int i) { return i < 0 || i >= lines.Count() || lines[i].empty(); };
    string result;
    // A first line with a blank one after it is the title: both are skipped by starting at 2.
    for (int i = !isEmpty(0) && isEmpty(1) ? 2 : 0; i < lines.Count(); ++i) {
        // Each line is translated by itself, so a translation has to be keyed by the whole line.
        const string line = lines[i].empty() ? "" : Localized(lines[i]);
        const bool isHeading = !lines[i].empty() && isEmpty(i - 1) && !isEmpty(i + 1);
        result += (isHeading ? "<b>" + line + "</b>" : line) + "\n";
    }
    return result;
}

// Shows a waiting text until the reply is there. If the request fails, Privacy_CN from the
// resources takes its place, and only without that does the player see the error.
Task<> PrivacyDetailWindow::Read() {
    ChangeDesc(Localized("正在读取隐私政策内容，请稍候..."));
    const auto reply = co_await New<WebRequest>("GET", AntiSetting::isPrivacyUrl())->Send();
    if (reply.IsOk()) co_return ChangeDesc(ReadingText(reply.body));
    Log("隐私协议读取失败:{0}", reply.error);
    const auto own = LoadText("Privacy_CN");
    ChangeDesc(own ? ReadingText(*own) : "隐私政策内容读取失败，请重试:" + reply.error);
}
