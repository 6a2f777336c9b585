#include "devtools/workbench/AccountSamples.h"
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/AntiSaveDB.h"
#include "account/anti/AntiWidgets.h"
#include "account/anti/PublishInformation.h"
#include "account/login/AccountLoginSystem.h"
#include "account/login/TipMessageBox.h"
#include "account/login/UserRegisterWindow.h"
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "ui/Controls.h"

using WendleGameService::AccountLoginSettings, WendleGameService::AccountLoginSystem, WendleGameService::LoginAndAnti;

DESCRIBE(AccountLoginSystemExample, BaseObject, ClickStartSystem, ClickUserLogin, ClickUserLoginAndAnti, ClickUserRegister,
    ClickQuit, TestOpenTipMessageBOX);
DESCRIBE(AntiAdictionExample, BaseObject, payAmountText, playerInfoText, ClickInitSystem, ClickStartSystem, ClickPay, ClickClean,
    LoginA, LoginB);
DESCRIBE(PublishInformationExample, BaseObject, text, inputField, ClickRequest);

// ---- signing in

void AccountLoginSystemExample::ClickStartSystem() { AccountLoginSettings::Instance()->StartAntiSystem(); }
void AccountLoginSystemExample::ClickUserLogin() { LoginAndAnti::OpenLoginWindow({}, {}); }
void AccountLoginSystemExample::ClickUserRegister() {
    WendleGameService::UserLogin::UserRegisterWindow::Open(&AccountLoginSystem::OpenLoginWindow, true);
}
void AccountLoginSystemExample::LogOut() {
    Visitor::user->Logout();
    AccountLoginSystem::OpenLoginWindow();
}
void AccountLoginSystemExample::TestOpenTipMessageBOX() { WendleGameService::UserLogin::TipMessageBox::Open(); }

// ---- minors

static Ref<AntiAddictionSystem> Rules() { return AntiAddictionSystem::Instance(); }

void AntiAdictionExample::OnStart() {
    BaseObject::OnStart();
    Refresh();
}
void AntiAdictionExample::OnDestroy() {
    BaseObject::OnDestroy();
    Rules()->StopLimitTimePeriod();    // nobody plays any more
    AntiAddictionSystem::SetCustomSaveFile(nullptr);
}
void AntiAdictionExample::Update() {
    if (++frames % 100 == 0) Refresh();
}

void AntiAdictionExample::ClickInitSystem() {
    AntiAddictionSystem::SetCustomSaveFile(nullptr);
    Rules()->InitSystem();
}
void AntiAdictionExample::ClickStartSystem() {
    Rules()->StartSystem({});
    if (Rules()->settingData) Rules()->RequestHoliday();
}
void AntiAdictionExample::LoginAs(const string& account) {
    AntiAddictionSystem::SetCustomSaveFile(New<AntiSaveFileForPrefs>(account));
    ClickStartSystem();
}
void AntiAdictionExample::ClickPay() {
    const int amount = ParseNumber<int>(payAmountText->Text()).value_or(0);
    if (!Rules()->CheckPayAvailable(amount)) return;
    Rules()->RecordPayAmount(amount);
    AntiMessageBoard::ShowMessage(Format("充值成功，充值金额{0}分", amount), MessageBoardType::Normal);
    Refresh();
}
void AntiAdictionExample::ClickClean() {
    Rules()->CleanAllInfo();
    Refresh();
}

void AntiAdictionExample::Refresh() {
    const auto rules = Rules();
    if (!rules || !rules->settingData) return playerInfoText->ChangeText("尚未获取到AntiSettingData数据");
    const auto said = [](bool value) { return value ? "是" : "否"; };
    List<string> lines{Format("防沉迷系统是否初始化：{0}", said(rules->HasInit())),
        Format("当前是否实名制：{0}", said(rules->IsRegistered())), Format("当前是否游客模式：{0}", said(rules->IsGuest())),
        Format("当前年龄是{0}周岁  是否是成年人：{1}", rules->CurrentAge(), said(rules->IsAdult())),
        Format("当前是否是法定节假日：{0}", said(rules->IsHoliday())),
        Format("当前是否是宵禁时间：{0}", said(rules->IsInLimitTime()))};
    if (rules->IsAdult()) lines.Add("当前实名身份为成年人");
    else {
        if (auto today = rules->timeLimitData) {
            const auto &start = today->startTime, &end = today->endTime;
            if (today->isLimitAccumulative)
                lines.Add(Format("今日剩余可游玩时间：{0}分/{1}分", rules->PlayedMinutes(), rules->AllowPlayMinutes()));
            if (today->isLimitTimePeriod)
                lines.Add(Format("今日可游玩时间段：{0}:{1}:{2} / {3}:{4}:{5}分", start.hour, start.minute, start.second,
                    end.hour, end.minute, end.second));
        } else lines.Add("今天不可游玩");
        if (const int once = rules->CurrentLimitPayAmount(PayLimitType::Once); once >= 0)
            lines.Add(Format("单次消费限制：{0}元", once / 100));
        for (auto& [type, name] :
            std::initializer_list<std::pair<PayLimitType, const char*>>{{PayLimitType::Day, "每日"}, {PayLimitType::Week, "每周"},
                {PayLimitType::Month, "每月"}, {PayLimitType::Year, "每年"}, {PayLimitType::Permanent, "永久"}})
            if (const int limit = rules->CurrentLimitPayAmount(type); limit >= 0)
                lines.Add(Format("{0}消费限制（可消费/总限额）：{1}元 / {2}元", name, float(rules->RemainPayAmount(type)) / 100,
                    float(limit) / 100));
    }
    playerInfoText->ChangeText(Join(lines, "\n\n"));
}

// ---- the number

void PublishInformationExample::OnAwake() {
    BaseObject::OnAwake();
    inputField->Text("TESTPRONAME");
}
void PublishInformationExample::ClickRequest() {
    PublishInformation::GetRequestData(PublishInformation::SendJson({"projectName", inputField->Text()}),
        {Weak(this), [this](const string& number) { text->ChangeText(number); }},
        {Weak(this), [this] { text->ChangeText("获取失败"); }});
}
