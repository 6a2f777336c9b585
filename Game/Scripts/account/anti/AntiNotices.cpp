/*
 * Shows the notices, the play time and the passing messages about the rules. A notice is noted as
 * open, listeners hear of it, and AlertWindow shows it; its ClickClose clears the note, tells them
 * again and then takes the next step. The play time label follows two events of
 * AntiAddictionSystem while it is enabled. A message is made from a template and destroys itself
 * when its time is over.
 */
#include "account/anti/AntiNotices.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/AntiSaveDB.h"
#include "frame/LevelManager.h"
#include "frame/TumbroFrameWork.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "tweens/Tweeners.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/WindowManager.h"

DESCRIBE(AntiCanvas, Component, windowLayer, topLayer);
DESCRIBE(AntiTimeUI, Component, contentText, child);
DESCRIBE(AntiMessageBoard, Component, contentText, bgImg, normalColor, errorColor);

void AntiCanvas::Adjust(float devWidth, float devHeight) {
    auto scaler = GetComponent<CanvasScaler>();
    scaler->reference = {devWidth, devHeight};
    scaler->match = Screen::Width() > Screen::Height() ? 1 : devHeight / devWidth;
}

// ---- notices

namespace {
// The two kinds of notice are noted apart, so an open warning does not make a kind tip refuse to
// open, nor the other way round.
struct Notices {
    optional<WarningType> warning;
    bool isKindTips = false;
    Action<> onKindTipsClose;
};
Notices& shown() {
    static PerGame<Notices> value;
    return value;
}
// Called after the note has changed, so a listener that asks IsOpen gets the new answer.
void TellBusy() { AntiAddictionSystem::Instance()->OnBusyStateChanged.CallGuarded(); }

void ReturnToMenu() {
    if (TumbroFrameWork::NeedBackToMenu()) Visitor::Level()->BackToMenu();
    Log("关闭游戏");
}
void AfterWarning(WarningType type) {
    auto system = AntiAddictionSystem::Instance();
    if (type == WarningType::warning) system->CheckRegister();
    else if (type == WarningType::underAgeWarning) system->InvokeCheckTimeLimitState(1);
    else if (type < WarningType::limitPayOnce || type > WarningType::limitPayPermanent) ReturnToMenu();
}
}  // namespace

bool AddictionWarningWindow::IsOpen() { return shown().warning.has_value(); }
bool AddictionWarningWindow::Open(WarningType type) {
    // A warning that comes while another is open is dropped, not queued; the caller learns it from
    // the false.
    if (IsOpen()) return false;
    shown().warning = type;
    TellBusy();
    AlertWindow::Show({.content = TextOf(type), .buttonType = AlertButtonType::confirm, .closeAction = &AddictionWarningWindow::ClickClose});
    return true;
}
void AddictionWarningWindow::ClickClose() {
    // Taking the type out first lets the next step open a new warning, which Open would otherwise
    // refuse. A second call finds nothing and does nothing.
    const auto type = std::exchange(shown().warning, {});
    if (!type) return;
    TellBusy();
    AfterWarning(*type);
}
string AddictionWarningWindow::TextOf(WarningType type) {
    switch (type) {
    case WarningType::warning: return AntiSetting::warningText();
    case WarningType::timeEnd: return AntiSetting::timeEndText();
    case WarningType::limitTime: return AntiSetting::limitHourText();
    case WarningType::underAgeWarning: return AntiSetting::registerSuccessText_UnderAge();
    case WarningType::noData: return AntiSetting::noDataText();
    case WarningType::failAnitSettingData: return "获取防沉迷信息失败,请检查网络连接";
    case WarningType::failHolidayData: return "获取节假日信息失败,请检查网络连接";
    // The pay limits share this text; which one depends on whether the project has pay content.
    default: return AntiSetting::hasPayContent() ? AntiSetting::payText() : AntiSetting::noPayText();
    }
}

bool AddictionKindTipsWindow::IsOpen() { return shown().isKindTips; }
bool AddictionKindTipsWindow::Open(KindTipsType type, const Action<>& onClose) {
    // Tests and sets in one go. When a tip is already open, its onClose stays in place and the one
    // given here is not kept.
    if (std::exchange(shown().isKindTips, true)) return false;
    shown().onKindTipsClose = onClose;
    TellBusy();
    AlertWindow::Show({.content = type == KindTipsType::underAgeWarning ? AntiSetting::timeLimitText() : AntiSetting::warningText(),
                       .buttonType = AlertButtonType::confirm, .closeAction = &AddictionKindTipsWindow::ClickClose});
    return true;
}
void AddictionKindTipsWindow::ClickClose() {
    if (!std::exchange(shown().isKindTips, false)) return;
    TellBusy();
    // The action is taken out before it runs, so it can open another tip whose own onClose is not
    // lost.
    std::exchange(shown().onKindTipsClose, {})();
}

void AddictionPrivacyWindow::Open() {
    // Only the confirm button has an action here: it notes the agreement and saves at once.
    // Cancelling records nothing.
    AlertWindow::Show({.content = AntiSetting::privacyTips(), .buttonType = AlertButtonType::confirmAndCancel, .confirmAction = {nullptr, [] {
        AntiSaveDB::HasAgreePrivacy(true);
        AntiSaveDB::SaveNow();
    }}});
}

// ---- play time and messages

void AntiTimeUI::Create(const Ref<Entity>& parent) {
    if (parent->FindComponent<AntiTimeUI>(true)) return;                 // one is enough
    if (auto made = LoadTemplate("AntiTimeUI")) Instantiate(made, parent);
}
void AntiTimeUI::OnEnable() {
    auto system = AntiAddictionSystem::Instance();
    system->OnPlayTimeChanged += {Weak(this), &AntiTimeUI::UpdateTime};
    system->OnTimeUIStateChanged += {Weak(this), &AntiTimeUI::OnStateChanged};
    // The events tell only of changes, so the first values have to be fetched here. The state is
    // set without a fade.
    UpdateTime();
    UpdateState(false);
}
void AntiTimeUI::OnDisable() {
    auto system = AntiAddictionSystem::Instance();
    system->OnPlayTimeChanged -= {Weak(this), &AntiTimeUI::UpdateTime};
    system->OnTimeUIStateChanged -= {Weak(this), &AntiTimeUI::OnStateChanged};
}
void AntiTimeUI::OnStateChanged() {
    UpdateState(true);
    UpdateTime();
}
void AntiTimeUI::UpdateTime() {
    auto system = AntiAddictionSystem::Instance();
    const int allowed = system->AllowPlayMinutes();
    // Play beyond the limit is not shown: 95 minutes played with 90 allowed reads as 90 of 90.
    contentText->text = Format(AntiSetting::playTimeText(), std::min(system->PlayedMinutes(), allowed), allowed);
}
void AntiTimeUI::UpdateState(bool useFade) {
    const bool isShown = AntiAddictionSystem::Instance()->IsCanShowTimeUI();
    // An unchanged state ends here, so repeated events do not start the fade again. As _isShow
    // begins as true, the first call hides the child if nothing is to be shown, and otherwise
    // leaves it as the template has it.
    if (std::exchange(_isShow, isShown) == isShown) return;
    if (!useFade) return child->SetActive(isShown);
    // Has to be active before the fade, or a child that was switched off would not be seen coming
    // in.
    child->SetActive(true);
    TweenAlpha::Begin(child, 0.3f, isShown ? 1 : 0);
}

void AntiMessageBoard::ShowMessage(const string& message, MessageBoardType messageType) {
    auto layer = AntiAddictionSystem::Instance()->AntiUILayer();
    // With no layer to stand on, the message is dropped without loading the template.
    auto made = layer ? LoadTemplate(loadPrefabName) : nullptr;
    if (made) Instantiate(made, layer)->GetComponent<AntiMessageBoard>()->Show(message, messageType);
}
void AntiMessageBoard::Show(const string& message, MessageBoardType messageType) {
    contentText->text = message;
    bgImg->color = messageType == MessageBoardType::Error ? errorColor : normalColor;
    StartRoutine(ComeAndGo());
}
Routine AntiMessageBoard::ComeAndGo() {
    const Ref<Entity> strip = entity;
    TweenAlpha::Begin(strip, 0.5f, 1)->from = 0;
    // Counted from the start of the fade in: 0.5 s coming, 2 s in full, then 0.5 s going, so the
    // strip is destroyed after about 3 s.
    co_await Seconds(2.5f);
    TweenAlpha::Begin(strip, 0.5f, 0);
    co_await Seconds(0.5f);
    strip->Destroy();
}
