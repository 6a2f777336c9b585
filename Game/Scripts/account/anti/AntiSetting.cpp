/*
 * Answers what the rules are, from the data that AntiAddictionSystem holds: the time limit for
 * today, the texts with their values filled in, and the numbers of the pay limits. The texts read
 * through General and Project, which give default values as long as there is no data, so callers
 * need no null check. The last part holds actions for developers, which act on the running system
 * and on what is saved.
 */
#include "account/anti/AntiSetting.h"
#include "account/anti/AddictionNotices.h"
#include "account/anti/AddictionRegisterWindow.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/AntiSaveDB.h"
#include "account/service/RequestManager.h"
#include "localization/LocalizationManager.h"

DESCRIBE(AntiDate_HMS, void, hour, minute, second);
DESCRIBE(AntiTimeLimitSetting, Object, isLimitAccumulative, limitAccumulativeValue, isLimitTimePeriod, startTime, endTime);
DESCRIBE(AntiTimeLimitData_DayData, Object, setting);
DESCRIBE(AntiTimeLimitData_WeekData, Object, week, setting);
DESCRIBE(AntiTimeLimitData_WeekDatas, Object, weekDataList);
DESCRIBE(SingleTimeLimitData, Object, limitMode, limitCondition, dayLimitData, weekLimitData);
DESCRIBE(AntiTimeLimitData, Object, settings);
DESCRIBE(AntiPayData, Object, payLimitType, limitValue);
DESCRIBE(AntiPayDatas, Object, datas);
DESCRIBE(AntiPayRange, Object, minAge, maxAge, payDatas);
DESCRIBE(AntiPaySetting, Object, limitSettings);
DESCRIBE(AntiProjectSettingData, Object, aboveAge, ageTipContent, hasPayContent);
DESCRIBE(AntiGeneralSettingData, Object, supportAntiAddictionSystem, showPrivacy, isHolidayUrl, isRealIdUrl, isPrivacyUrl,
    isGameUrl, isGameEnUrl, isContactInformation, paySetting, timeLimitSetting, privacyTips, registerTips, warningText,
    timeEndText, noDataText, limitHourText, registerSuccessText_UnderAge, limitTimeTextRate, playTimeText, registerSuccessText,
    timeLimitText, payText, noPayText);
DESCRIBE(AntiSettingData, Object, projectSettingData, generalSettingData);
DESCRIBE(AntiSettingResponse, Object, code, message, data);
DESCRIBE(AntiSettingRequestFormData, Object, projectName);
DESCRIBE(HolidayData, Object, result, msg, now);
DESCRIBE(AntiSetting, SettingsAsset, projectName, isAntiDataUrl, textFont, fontAssetUI, isShowAgeBtn, isShowPrivacyBtn,
    isApplyAuditMode, isOfflineMode, StartAntiSystem, CleanPlayInfo, CleanRegisterInfo, CleanPayInfo, SetPlayEnd,
    FakeRequestAuthentication, FakeRequestInAuthentication, SetAdult, SetNoAdult, OpenRegisterWindow, OpenLimitHourWindow,
    ShowPrivacy, TestPayAmount, TestPay1, TestPay10, TestPay50, TestPay60, TestPay100, TestPay110);

// The first entry that fits wins, so the order of settings matters. An entry fits when it lists
// the holiday mode and holds data for its condition: 0 takes the day's setting, 1 the one for
// today's weekday. Null means that no entry fits.
Ref<AntiTimeLimitSetting> AntiTimeLimitData::GetTimeLimitData(int holidayMode) const {
    for (auto& entry : settings) {
        if (!entry->limitMode.Contains(holidayMode)) continue;
        if (entry->limitCondition == 0 && entry->dayLimitData) return entry->dayLimitData->setting;
        if (entry->limitCondition != 1 || !entry->weekLimitData) continue;
        const int today = AntiAddictionSystem::Instance()->Now().DayOfWeek();
        // A weekly entry without today does not end the search. If its rows list 5 and 6 and today
        // is 3, the next entry is tried.
        if (auto day = entry->weekLimitData->weekDataList.Find([&](auto& data) { return data->week.Contains(today); }))
            return day->setting;
    }
    return nullptr;
}

Ref<AntiSetting> AntiSetting::Instance() { return SettingsOf<AntiSetting>("AntiSetting", "项目未设置AntiSetting"); }
// An address in the settings asset goes before the one built from the server's.
string AntiSetting::AntiDataUrl() const {
    return isAntiDataUrl.empty() ? WendleGameService::RequestManager::ServerUrl() + "/wendle/projectAntiAddictionSetting"
                                 : isAntiDataUrl;
}

Ref<AntiSettingData> AntiSetting::antiSettingData() { return AntiAddictionSystem::Instance()->settingData; }
const AntiGeneralSettingData& AntiSetting::General() {
    // Static because a reference to it is returned. The choice is made anew on each call, so data
    // that arrives later is used from then on.
    static const AntiGeneralSettingData none;
    auto all = antiSettingData();
    return all && all->generalSettingData ? *all->generalSettingData : none;
}
const AntiProjectSettingData& AntiSetting::Project() {
    static const AntiProjectSettingData none;
    auto all = antiSettingData();
    return all && all->projectSettingData ? *all->projectSettingData : none;
}

// An empty text is returned as it is, without being looked up.
string AntiSetting::Said(const string& text) { return text.empty() ? text : Localized(text); }
string AntiSetting::warningText() {
    // The text gets two values in this order: the time limit, then the words on paying, chosen by
    // whether the project has pay content.
    return Format(General().warningText, timeLimitText(), hasPayContent() ? payText() : noPayText());
}
string AntiSetting::timeEndText() {
    const int rate = General().limitTimeTextRate;
    // Only -1, 0 and 1 pass; another rate, such as 2, is shown as 0.
    return Format(Said(General().timeEndText), std::abs(rate) <= 1 ? rate : 0);
}
string AntiSetting::registerSuccessText_UnderAge() {
    return Format(Said(General().registerSuccessText_UnderAge), timeLimitText());
}

string AntiSetting::isGameUrl() {
    const bool isChinese = AntiAddictionSystem::IsLanguageEnable();
    // Once the system has started, the address comes from its data, by language. Before that it is
    // built from the server's address.
    if (AntiAddictionSystem::Instance()->HasInit()) return isChinese ? General().isGameUrl : General().isGameEnUrl;
    return WendleGameService::RequestManager::ServerUrl() + (isChinese ? "/home/" : "/en/home/");
}

int AntiSetting::GetPayLimitType(PayLimitType type) {
    // Written out as a table, so these numbers do not hang on the values of the enum. A type that
    // is not listed gives -1.
    static const Dictionary<PayLimitType, int> numbers{{PayLimitType::Once, 0}, {PayLimitType::Day, 1}, {PayLimitType::Week, 2},
        {PayLimitType::Month, 3}, {PayLimitType::Year, 4}, {PayLimitType::Permanent, 5}};
    return numbers.Get(type, -1);
}
int AntiSetting::GetPayLimitType(WarningType type) {
    // Counts from limitPayOnce, which gives 0, the one after it 1. This matches the table above
    // only while the warnings stand in the same order, once to permanent, with nothing between
    // them. Types outside the range give -1.
    return type >= WarningType::limitPayOnce && type <= WarningType::limitPayPermanent
               ? int(type) - int(WarningType::limitPayOnce)
               : -1;
}

// ---- for developers

static Ref<AntiAddictionSystem> System() { return AntiAddictionSystem::Instance(); }

void AntiSetting::StartAntiSystem() { System()->StartSystem(""); }
void AntiSetting::CleanPlayInfo() { AntiSaveDB::CleanPlayInfo(); }
void AntiSetting::CleanRegisterInfo() { System()->CleanRegisterInfo(); }
void AntiSetting::CleanPayInfo() { System()->CleanPayInfo(); }
void AntiSetting::SetPlayEnd() {
    // The played time has to be raised to the limit first, as the check that follows is meant to
    // find it used up.
    System()->PlayedSeconds(System()->AllowPlaySeconds());
    System()->CheckTimeEnd();
}
constexpr const char *Adult = "11010519491231002X", *Minor = "110101201601010019";
// Goes through the register request, whereas SetAdult and SetNoAdult skip it and report success to
// the system directly.
static void Ask(const char* number) {
    AddictionRegisterWindow::Internal_RequestRegister("赤小穗", number, number, System()->UserId());
}
void AntiSetting::FakeRequestAuthentication() { Ask(Adult); }
void AntiSetting::FakeRequestInAuthentication() { Ask(Minor); }
void AntiSetting::SetAdult() { System()->Internal_RegisterSuccess(Adult); }
void AntiSetting::SetNoAdult() { System()->Internal_RegisterSuccess(Minor); }
void AntiSetting::OpenRegisterWindow() { AddictionRegisterWindow::Open(); }
void AntiSetting::OpenLimitHourWindow() { AddictionWarningWindow::Open(WarningType::limitTime); }
void AntiSetting::ShowPrivacy() { System()->ShowPrivacy(); }
void AntiSetting::TestPayAmount(int yuan) {
    // Amounts are kept in fen, so 50 yuan is checked and recorded as 5000. An amount that the
    // check refuses is not recorded.
    if (System()->CheckPayAvailable(yuan * 100)) System()->RecordPayAmount(yuan * 100);
}
