/*
 * Fills the two notices for minors and decides what follows when they close. Open packs the kind,
 * and for the general tips an action, into a NoticeArg; OnShowIng unpacks it and sets the texts
 * and, for warnings, the picture and the owl. The kind is kept until OnClosed, which goes on with
 * registration or the time check, leaves play alone, or may lead back to the menu. Words come
 * mostly from AntiSetting, scenery from a table here.
 */
#include "account/anti/AddictionNotices.h"
#include "account/anti/AntiAddictionSystem.h"
#include "figures/SkeletonGraphic.h"
#include "frame/LevelManager.h"
#include "frame/TumbroFrameWork.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "text/Label.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(AddictionWarningWindow, AntiWindow, contentText, land, owl, ClickClose);
DESCRIBE(AddictionKindTipsWindow, AntiWindow, contentText, ClickClose);

static const AntiGUIControl::OnLoad warnings({AddictionWarningWindow::WINDOW_NAME, AddictionWarningWindow::WINDOW_NAME}),
    kindTips({AddictionKindTipsWindow::WINDOW_NAME, AddictionKindTipsWindow::WINDOW_NAME});

namespace {
// Relies on the order of the enum: whatever is placed between these two values counts as a payment
// notice.
bool IsAboutMoney(WarningType type) { return type >= WarningType::limitPayOnce && type <= WarningType::limitPayPermanent; }

/// What stands around the words: a heading, where the owl sits, and what she does.
struct Scenery {
    // Plain pointers that own nothing, so they may only point to texts that last, such as
    // literals.
    const char *title, *key, *land, *does;
};
// Payment kinds are sorted out before the switch; kinds without a case, WarningType::warning among
// them, get the general promise.
Scenery SceneryOf(WarningType type) {
    constexpr const char *Square = "EveningSquare", *Dunes = "StarryDune";
    if (IsAboutMoney(type)) return {"零花钱的约定", "UI_Young_Money", Square, "normal_idle"};
    switch (type) {
    case WarningType::timeEnd:
    case WarningType::limitTime:
    case WarningType::noData: return {"小岛睡了", "UI_Young_Asleep", Dunes, "normal_sleep"};
    case WarningType::failAnitSettingData:
    case WarningType::failHolidayData: return {"没有信号", "UI_Young_NoSignal", Square, "normal_surprised"};
    case WarningType::underAgeWarning: return {"欢迎上岛", "UI_Young_Welcome", Square, "normal_greet"};
    default: return {"小岛的约定", "UI_Young_Promise", Square, "normal_idle"};
    }
}
}    // namespace

// There is no queue: on false the notice is dropped, and the caller has to cope. The second IsOpen
// also tells when the window did not come up.
bool AddictionWarningWindow::Open(WarningType type) {
    if (IsOpen()) return false;
    AntiGUIControl::OpenWindow(WINDOW_NAME, false, New<NoticeArg>(int(type)));
    return IsOpen();
}
// Gives an empty text for a kind that has none. All payment kinds share one text, chosen by
// whether AntiSetting has pay content.
string AddictionWarningWindow::TextOf(WarningType type) {
    if (IsAboutMoney(type)) return AntiSetting::hasPayContent() ? AntiSetting::payText() : AntiSetting::noPayText();
    switch (type) {
    case WarningType::warning: return AntiSetting::warningText();
    case WarningType::timeEnd: return AntiSetting::timeEndText();
    case WarningType::limitTime: return AntiSetting::limitHourText();
    case WarningType::underAgeWarning: return AntiSetting::registerSuccessText_UnderAge();
    case WarningType::noData: return AntiSetting::noDataText();
    case WarningType::failAnitSettingData: return Localized("获取防沉迷信息失败,请检查网络连接");
    case WarningType::failHolidayData: return Localized("获取节假日信息失败,请检查网络连接");
    default: return {};
    }
}
void AddictionWarningWindow::OnShowIng(Ref<Object> arg) {
    auto notice = As<NoticeArg>(arg);
    // Without an argument this is a plain warning, so that a kind left from an earlier showing
    // cannot steer OnClosed.
    warningType = notice ? WarningType(notice->warningType) : WarningType::warning;
    const auto scenery = SceneryOf(warningType);
    entity->Find("Ribbon")->FindComponent<LocalizationLabel>(true)->ChangeText(Localized(scenery.title, scenery.key));
    land->sprite = Load<Sprite>(string("Icon/PlayerInfo/Background/") + scenery.land);
    // Must be set before Initialize, so that the owl starts with this animation.
    owl->startingAnimation = scenery.does;
    owl->Initialize();
    ShowText(contentText, TextOf(warningType));
}
// A plain warning leads on to registration and the welcome to the time check, while payment
// notices end here and play continues. The remaining kinds, such as timeEnd or noData, go back to
// the menu if the framework asks for it.
void AddictionWarningWindow::OnClosed() {
    auto system = AntiAddictionSystem::Instance();
    if (warningType == WarningType::warning) return system->CheckRegister();
    if (warningType == WarningType::underAgeWarning) return system->InvokeCheckTimeLimitState(1);
    if (IsAboutMoney(warningType)) return;
    if (TumbroFrameWork::NeedBackToMenu()) Visitor::Level()->BackToMenu();
    Log("关闭游戏");
}

bool AddictionKindTipsWindow::Open(KindTipsType type, const Action<>& onClose) {
    if (IsOpen()) return false;
    AntiGUIControl::OpenWindow(WINDOW_NAME, false, New<NoticeArg>(int(type), onClose));
    return IsOpen();
}
void AddictionKindTipsWindow::OnShowIng(Ref<Object> arg) {
    auto notice = As<NoticeArg>(arg);
    // Replaces the action of an earlier showing. OnClosed empties the field as it runs the action,
    // so it runs once per showing.
    _onclose = notice ? notice->onClose : Action<>();
    // Here warningType holds a KindTipsType number, not a WarningType, so it must not be compared
    // with values of the other enum.
    const bool isUnderAge = notice && notice->warningType == int(KindTipsType::underAgeWarning);
    ShowText(contentText, isUnderAge ? AntiSetting::timeLimitText() : AntiSetting::warningText());
}
