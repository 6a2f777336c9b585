#pragma once
#include "resources/Resources.h"

ENUM(WarningType, warning = 0, timeEnd = 1, limitTime = 2, underAgeWarning = 3, limitPayOnce = 4, limitPayDay = 5,
    limitPayWeek = 6, limitPayMonth = 7, limitPayYear = 8, limitPayPermanent = 9, noData = 10, failAnitSettingData = 11,
    failHolidayData = 12);
ENUM(KindTipsType, warning = 0, underAgeWarning = 1);
ENUM(AgeTipType, Eight = 0, Twelve = 1, Sixteen = 2);
ENUM(PayLimitType, None = 0, Once = 1, Month = 2, Day = 3, Week = 4, Year = 5, Permanent = 6);

// ---- the rules as the service has them. Money in fen, ages in years, times of day by the services' clock

struct AntiDate_HMS {
    int Seconds() const { return hour * 3600 + minute * 60 + second; }
    int hour = 0, minute = 0, second = 0;
};
/// The rule of one day.
struct AntiTimeLimitSetting : Object {
    bool isLimitAccumulative = false;
    int limitAccumulativeValue = 0;    // seconds a day
    bool isLimitTimePeriod = false;    // only between these two
    AntiDate_HMS startTime, endTime;
};
struct AntiTimeLimitData_DayData : Object {
    Ref<AntiTimeLimitSetting> setting;
};
struct AntiTimeLimitData_WeekData : Object {
    List<int> week;    // 0 is Sunday
    Ref<AntiTimeLimitSetting> setting;
};
struct AntiTimeLimitData_WeekDatas : Object {
    List<Ref<AntiTimeLimitData_WeekData>> weekDataList;
};
struct SingleTimeLimitData : Object {
    List<int> limitMode;       // the kinds of day it is for
    int limitCondition = 0;    // 0: one rule; 1: by weekday
    Ref<AntiTimeLimitData_DayData> dayLimitData;
    Ref<AntiTimeLimitData_WeekDatas> weekLimitData;
};
struct AntiTimeLimitData : Object {
    Ref<AntiTimeLimitSetting> GetTimeLimitData(int holidayMode) const;    // today's; none when nothing fits
    List<Ref<SingleTimeLimitData>> settings;
};

struct AntiPayData : Object {
    int payLimitType = 0, limitValue = 0;
};
struct AntiPayDatas : Object {
    Ref<AntiPayData> GetData(int payLimitType) const {
        return datas.Find([&](auto& data) { return data->payLimitType == payLimitType; });
    }
    List<Ref<AntiPayData>> datas;
};
/// For ages from minAge to below maxAge.
struct AntiPayRange : Object {
    int minAge = 0, maxAge = 0;
    Ref<AntiPayDatas> payDatas;
};
struct AntiPaySetting : Object {
    List<Ref<AntiPayRange>> limitSettings;
};

struct AntiProjectSettingData : Object {
    int aboveAge = 0;    // an AgeTipType
    string ageTipContent;
    bool hasPayContent = false;
};
struct AntiGeneralSettingData : Object {
    bool supportAntiAddictionSystem = false, showPrivacy = false;
    string isHolidayUrl, isRealIdUrl, isPrivacyUrl, isGameUrl, isGameEnUrl, isContactInformation;
    Ref<AntiPaySetting> paySetting;
    Ref<AntiTimeLimitData> timeLimitSetting;
    string privacyTips, registerTips, warningText, timeEndText, noDataText, limitHourText, registerSuccessText_UnderAge;
    int limitTimeTextRate = 0;
    string playTimeText, registerSuccessText, timeLimitText, payText, noPayText;
};
struct AntiSettingData : Object {
    Ref<AntiProjectSettingData> projectSettingData;
    Ref<AntiGeneralSettingData> generalSettingData;
};
using AntiSettingJsonData = AntiSettingData;
struct AntiSettingResponse : Object {
    string code, message;
    Ref<AntiSettingJsonData> data;
};
struct AntiSettingRequestFormData : Object {
    explicit AntiSettingRequestFormData(string projectName = {}) : projectName(std::move(projectName)) {}
    string projectName;
};
struct HolidayData : Object {
    int result = -1;    // the kind of day that it is; a refusal has none
    string msg;
    string now;    // their local time
};

/// The rules for minors: what this build says (AntiSetting.asset), and what the service has sent. Before that all texts
/// are empty.
struct AntiSetting : SettingsAsset {
    static Ref<AntiSetting> Instance();

    string projectName;
    string isAntiDataUrl;            // empty: at the account service
    string textFont, fontAssetUI;    // of the notices; empty: as their templates have it
    bool isShowAgeBtn = false, isShowPrivacyBtn = false;
    bool isApplyAuditMode = false;
    bool isOfflineMode = false;    // no rules are asked for

    bool IsShowAgeBtn() const { return isShowAgeBtn; }
    bool IsShowPrivacyBtn() const { return isShowPrivacyBtn; }
    bool IsApplyAuditMode() const { return isApplyAuditMode; }
    bool IsOfflineMode() const { return isOfflineMode; }
    string AntiDataUrl() const;

    static Ref<AntiSettingData> antiSettingData();    // none before the service has answered
    static const AntiGeneralSettingData& General();
    static const AntiProjectSettingData& Project();
    static bool supportAntiAddictionSystem() { return General().supportAntiAddictionSystem; }
    static bool showPrivacy() { return General().showPrivacy; }
    static string isHolidayUrl() { return General().isHolidayUrl; }
    static string isRealIdUrl() { return General().isRealIdUrl; }
    static string isPrivacyUrl() { return General().isPrivacyUrl; }
    static Ref<AntiPaySetting> paySetting() { return General().paySetting; }
    static Ref<AntiTimeLimitData> timeLimitSetting() { return General().timeLimitSetting; }
    static string privacyTips() { return Said(General().privacyTips); }
    static string RegisterTips() { return Said(General().registerTips); }
    static string timeLimitText() { return Said(General().timeLimitText); }
    static string payText() { return Said(General().payText); }
    static string noPayText() { return Said(General().noPayText); }
    static string noDataText() { return Said(General().noDataText); }
    static string limitHourText() { return Said(General().limitHourText); }
    static string registerSuccessText() { return Said(General().registerSuccessText); }
    static string playTimeText() { return Said(General().playTimeText); }
    static bool hasPayContent() { return Project().hasPayContent; }
    static string AgeTipContent() { return Project().ageTipContent; }
    static int aboveAge() {
        const int age = Project().aboveAge;
        return age == 1 || age == 2 ? age : 0;
    }

    static string warningText();
    static string timeEndText();
    static string registerSuccessText_UnderAge();
    static string isContactInformation() {
        return Said(General().isContactInformation);
    }    // of whoever runs the services; may be empty
    static string isGameUrl();
    static string Said(const string& text);           // in the language that is shown
    static int GetPayLimitType(PayLimitType type);    // the service's number; -1: none
    static int GetPayLimitType(WarningType type);

    // For developers: each shows or changes one thing
    void StartAntiSystem();
    void CleanPlayInfo();
    void CleanRegisterInfo();
    void CleanPayInfo();
    void SetPlayEnd();
    void FakeRequestAuthentication();    // with the open window for real names
    void FakeRequestInAuthentication();
    void SetAdult();
    void SetNoAdult();
    void OpenRegisterWindow();
    void OpenLimitHourWindow();
    void ShowPrivacy();
    void TestPayAmount(int yuan);
    void TestPay1() { TestPayAmount(1); }
    void TestPay10() { TestPayAmount(10); }
    void TestPay50() { TestPayAmount(50); }
    void TestPay60() { TestPayAmount(60); }
    void TestPay100() { TestPayAmount(100); }
    void TestPay110() { TestPayAmount(110); }
};
