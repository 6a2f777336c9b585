/*
 * Keeps the limits for minors: loads the rules, learns day and time from a service, counts play
 * time and payments, and opens the notices. InitSystem fetches the rules; StartSystem follows at
 * sign-in and leads, after a delay, through StartDelayCheck to DelayCheck, which has today's rule
 * chosen. From then on Update counts time in steps and repeats the checks. The totals lie in
 * AntiSaveDB, while the told time, today's rule and the sign-in flag are shared by the methods
 * here.
 */
#include "account/anti/AntiAddictionSystem.h"
#include "account/anti/AddictionNotices.h"
#include "account/anti/AddictionRegisterWindow.h"
#include "account/anti/AntiSaveDB.h"
#include "account/anti/AntiUtil.h"
#include "account/anti/AntiWidgets.h"
#include "account/anti/PrivacyWindows.h"
#include "account/service/RequestManager.h"
#include "frame/TumbroFrameWork.h"
#include "graphics/Screen.h"
#include "localization/LocalizationManager.h"
#include "resources/Preferences.h"
#include "util/JsonUtil.h"
#include "util/VokUtils.h"

// Invoke starts these two by name, so a rename has to reach the strings in StartSystem and
// InvokeCheckTimeLimitState as well.
DESCRIBE(AntiAddictionSystem, Component, StartDelayCheck, CheckTimeLimitState);

constexpr const char* SettingDataCache = "SettingDataCache";
constexpr float CountingStep = 15;    // seconds of play that are counted together
constexpr float LongestWait = 30;
constexpr double SmallestJump = 30;    // seconds by which clocks may differ

Ref<AntiAddictionSystem> AntiAddictionSystem::Instance() {
    static PerGame<Ref<AntiAddictionSystem>> _instance;
    if (!_instance) {
        auto place = New<Entity>("AntiAddictionSystem");
        place->SurviveLevels();
        _instance = place->AddComponent<AntiAddictionSystem>();
    }
    return _instance;
}

// ---- who plays

bool AntiAddictionSystem::IsGuest() const { return AntiSaveDB::IsGuest(); }
// A guest counts as registered though his age is unknown, which is why CheckRegister asks for
// guests separately.
bool AntiAddictionSystem::IsRegistered() const { return IsGuest() || !AntiSaveDB::BirthDay().empty(); }
// No birthday, or one that can't be parsed, gives -1. IsAdult is then false, so an unknown age is
// treated as that of a minor. The age is reckoned by Now, thus by the told time once there is one.
int AntiAddictionSystem::CurrentAge() const {
    string text = AntiSaveDB::BirthDay();
    if (!IsRegistered() || text.empty()) return -1;
    // "49-12-31" has eight characters and becomes "1949-12-31"; a text with the full year has ten
    // and stays as it is.
    if (text.size() == 8) text = "19" + text;    // from an identity number of the older form
    const auto birthday = DateTime::Parse(text);
    return birthday ? AntiUtil::GetAge(*birthday, Now()) : -1;
}
// Guests and registered players have separate totals; reading and writing choose between them by
// the same question.
int AntiAddictionSystem::PlayedSeconds() const { return IsGuest() ? AntiSaveDB::GuestPlaySeconds() : AntiSaveDB::PlaySeconds(); }
void AntiAddictionSystem::PlayedSeconds(int value) {
    (IsGuest() ? AntiSaveDB::GuestPlaySeconds : AntiSaveDB::PlaySeconds)(value);
}
// 0 also stands for "no such limit": for adults, without a rule, and for a rule that doesn't add
// up time. RemainSeconds is then 0 too, so CheckTimeEnd looks at isLimitAccumulative before it
// trusts that number.
int AntiAddictionSystem::AllowPlaySeconds() const {
    return !IsAdult() && timeLimitData && timeLimitData->isLimitAccumulative ? timeLimitData->limitAccumulativeValue : 0;
}
// Both ends belong to the allowed hours. With 20:00 to 21:00 these are the seconds 72000 to 75600;
// 75601 is outside. Guests, and days without a rule, are never outside.
bool AntiAddictionSystem::IsOutside(const DateTime& time) const {
    if (IsGuest() || !timeLimitData) return false;
    const int seconds = int(time.SecondsOfDay());
    return seconds < timeLimitData->startTime.Seconds() || seconds > timeLimitData->endTime.Seconds();
}
// The told time moves on with the frame clock, so setting the device's clock doesn't change it.
// Only before the first answer does the device's clock stand in.
DateTime AntiAddictionSystem::Now() const {
    return told ? told->now.AddSeconds(Frame::RealTime() - told->time) : DateTime::Now();
}
// True while the told time can still be relied on: it is the same date, and the device's clock has
// moved as far as the frame clock, within 30 seconds. If the device jumps an hour during 16
// seconds of play, they differ by 3584 and the day must be asked for again.
bool AntiAddictionSystem::KnowsDay() const {
    const auto passed = [this] { return Frame::RealTime() - told->time; };
    // The test of told has to stay first, since Now's date and passed() are compared with what it
    // holds.
    return told && told->now.Date() == Now().Date() &&
           std::abs(DateTime::UtcNow().SecondsSince(told->device) - passed()) < SmallestJump;
}

bool AntiAddictionSystem::IsLandscape() { return Screen::Width() > Screen::Height(); }
bool AntiAddictionSystem::IsLanguageEnable() { return LocalizationManager::Instance()->CurrentLanguage() == LanguageId::Chinese; }
bool AntiAddictionSystem::IsFullDisplay() { return VokUtils::IsFullDisplay(); }
bool AntiAddictionSystem::IsBusy() { return Instance()->HasInit() && !AntiGUIControl::CurrentWindowName().empty(); }
Ref<Entity> AntiAddictionSystem::AntiUILayer() const { return _antiCanvas ? _antiCanvas->topLayer : nullptr; }

// ---- the start

void AntiAddictionSystem::InitSystem(const string& userId, Ref<Entity> parent, Ref<AntiData> antiData) {
    Log("Init AntiAddictionSystem");
    auto settings = AntiSetting::Instance();
    // A second call only logs this and falls through to RequestSetting: the rules are fetched
    // anew, but no second canvas is made.
    if (_hasInit) LogError("已经初始化过了");
    else if (!settings || settings->projectName.empty()) {
        LogError("请填写项目名称AntiSetting.projectName(需要先在公司后台注册)");
        return OnLoadDataFinishHandle.CallGuarded();
    } else {
        _antiData = antiData ? antiData : New<AntiData>(userId);
        CreateCanvas(parent);
        _hasInit = true;
        // Offline mode ends here without a request, so settingData stays empty; AreRulesLost knows
        // this case and doesn't count it as a loss.
        if (settings->isOfflineMode) return OnLoadDataFinishHandle.CallGuarded();
    }
    RequestSetting();
}
void AntiAddictionSystem::CreateCanvas(const Ref<Entity>& parent) {
    auto canvas = Instantiate(LoadTemplate("AntiCanvas"), parent);
    // With a parent the canvas lives as long as that does; without one it has to outlast the
    // change of levels by itself.
    if (!parent) canvas->SurviveLevels();
    _antiCanvas = canvas->GetComponent<AntiCanvas>();
    _antiCanvas->Adjust(_antiData->devWidth, _antiData->devHeight);
    // The window layer has to be known before the first notice opens, and RequestSetting may open
    // one soon after.
    AntiGUIControl::Internal_Init(_antiCanvas->windowLayer);
    AntiGUIControl::On_WindowChangeHandle() += {Weak(this), [this] { OnBusyStateChanged.CallGuarded(); }};
}

// Tries the service first, then the reply kept from last time, and opens a warning only if neither
// can be used. The handle is raised after all of these, so its listeners find the rules already in
// place if there are any.
Task<> AntiAddictionSystem::RequestSetting() {
    auto settings = AntiSetting::Instance();
    auto request =
        New<WebRequest>("POST", settings->AntiDataUrl(), ToJson(New<AntiSettingRequestFormData>(settings->projectName)));
    request->headers["Content-Type"] = "application/json";
    request->patience = LongestWait;
    const auto reply = co_await request->Send();
    if (!reply.IsOk()) Log("isAntiDataUrl:{0} {1}", request->url, reply.error);
    // Rules that can't be read are as good as none: those of the last time count
    if (!reply.IsOk() || !Guard([&] { InitSettingData(reply.body); })) {
        // The cache holds a whole reply as text, so it goes through the same reading and the same
        // checks as a fresh one.
        const string cached = Preferences::Get(SettingDataCache);
        if (cached.empty() || !Guard([&] { InitSettingData(cached); }))
            AddictionWarningWindow::Open(WarningType::failAnitSettingData);
    }
    OnLoadDataFinishHandle.CallGuarded();
}
void AntiAddictionSystem::InitSettingData(const string& text) {
    const auto response = JsonUtil::FromJson<Ref<AntiSettingResponse>>(text);
    // Throwing lets the Guard of RequestSetting see the failure. Rules and cache are set only
    // after this check, so a broken reply replaces neither.
    if (!response || !response->data || !response->data->generalSettingData) throw Error("the reply about minors has no rules");
    settingData = response->data;
    Preferences::Set(SettingDataCache, text);
}

void AntiAddictionSystem::StartSystem(const string& userId) {
    Log("Start AntiAddictionSystem");
    if (!_antiData) _antiData = New<AntiData>();
    // An empty id keeps the one that InitSystem was given.
    if (!userId.empty()) _antiData->userId = userId;
    isSignedIn = true;
    isTimeEnd = false;    // another child has time of his own left, or none
    // Zero makes Update begin a new step, so the time before this sign-in isn't counted.
    lastTime = 0;
    Invoke("StartDelayCheck", 1);
}
void AntiAddictionSystem::StopLimitTimePeriod() {
    isSignedIn = false;
    // These questions were meant for the player who has just left.
    for (auto* question : {AddictionRegisterWindow::WINDOW_NAME, AddictionPrivacyWindow::WINDOW_NAME})
        if (AntiGUIControl::IsWindowShow(question)) AntiGUIControl::CloseWindow(question);
    // The exchange yields the old flag, so only a rule whose hours did count is remembered. A rule
    // without hours therefore gets none from RestoreLimitTimePeriod, and a second call doesn't
    // overwrite what the first one kept.
    if (timeLimitData && std::exchange(timeLimitData->isLimitTimePeriod, false)) stopped = timeLimitData;
    OnTimeUIStateChanged.CallGuarded();
}
void AntiAddictionSystem::StartDelayCheck() {
    if (!isSignedIn) return;    // he has left again
    auto settings = AntiSetting::Instance();
    // In audit mode a minor first sees a tip, and DelayCheck waits until it is done.
    if (!settings || !settings->isApplyAuditMode || IsAdult()) DelayCheck();
    else AddictionKindTipsWindow::Open(KindTipsType::underAgeWarning, {this, [this] { DelayCheck(); }});
}

// False means no reply, an unreadable one or a negative result; the told time and today's rule
// then stay as they were.
Task<bool> AntiAddictionSystem::AskDay() {
    auto request = New<WebRequest>("GET", AntiSetting::isHolidayUrl());
    request->patience = LongestWait;
    const auto reply = co_await request->Send();
    Ref<HolidayData> holiday;
    if (reply.IsOk()) Guard([&] { holiday = JsonUtil::FromJson<Ref<HolidayData>>(reply.body); });
    if (!holiday || holiday->result < 0) {
        Log("isHolidayUrl:{0} {1}", request->url, reply.error);
        co_return false;
    }
    Log("holidayMode:{0}", holiday->result);
    // The three clocks are read at one moment, because KnowsDay and HasSleptTooLong later compare
    // how far each has moved since.
    if (auto now = DateTime::Parse(holiday->now)) told = Told{*now, DateTime::UtcNow(), Frame::RealTime()};
    // For an adult no rule is chosen, but the told time is kept, as his age depends on it.
    if (IsAdult()) co_return true;
    // Has to come before the choice: if the same rule is chosen again, its hours would otherwise
    // still be switched off from the last sign-out.
    RestoreLimitTimePeriod();
    auto rules = AntiSetting::timeLimitSetting();
    timeLimitData = rules ? rules->GetTimeLimitData(holiday->result) : nullptr;
    co_return true;
}
Task<> AntiAddictionSystem::DelayCheck() {
    // Remembered because another player may sign in while the requests below are under way.
    const string player = UserId();
    if (AreRulesLost()) co_await RequestSetting();
    if (settingData && !(told && IsAdult())) {    // by a clock of his own everybody is old enough
        const bool isTold = co_await AskDay();
        // The answer was meant for somebody who has left; whoever came after him has a check of
        // his own.
        if (!isSignedIn || UserId() != player) co_return;
        if (!IsAdult() && isTold) {
            CheckTimeLimit();
            CheckPayDate();
        } else if (!IsAdult()) AddictionWarningWindow::Open(WarningType::failHolidayData);
    }
    OnTimeUIStateChanged.CallGuarded();    // another player may have signed in
    if (AntiSetting::showPrivacy() && !AntiSaveDB::HasAgreePrivacy()) AddictionPrivacyWindow::Open();
}
// Asks for the time again during play, without holding up Update. At the menu, for adults and
// after a sign-out the answer only refreshes what is known.
Task<> AntiAddictionSystem::LookAgain() {
    const bool isTold = co_await AskDay();
    if (!isSignedIn || IsAdult() || !IsRegistered() || !TumbroFrameWork::NeedBackToMenu()) co_return;
    // A lost answer alone doesn't stop the play; it does so only if the device's clock, too, says
    // that the day or the hours are over.
    if (isTold) CheckTimeLimitState();
    else if (HasSleptTooLong()) AddictionWarningWindow::Open(WarningType::failHolidayData);
}
/// By this device's clock, which also runs while it sleeps. It may only end an evening, never begin one.
bool AntiAddictionSystem::HasSleptTooLong() const {
    if (!told) return false;
    // Told at 20:10 on Friday, with a device clock that has since moved 18 hours and 50 minutes,
    // this gives 15:00 on Saturday: another date, so the evening is over.
    const DateTime now = told->now.AddSeconds(DateTime::UtcNow().SecondsSince(told->device));
    return now.Date() != told->now.Date() || (IsOutside(now) && timeLimitData->isLimitTimePeriod);
}
Task<> AntiAddictionSystem::RequestHoliday() {
    Log("开始请求节假日信息");
    const auto reply = co_await New<WebRequest>("GET", AntiSetting::isHolidayUrl())->Send();
    if (!reply.IsOk()) co_return;
    const auto day = reply.body.starts_with('{') ? JsonUtil::FromJson<Ref<HolidayData>>(reply.body) : nullptr;
    // An object counts as a holiday from result 1 upwards; as a bare body, "1" is one and "0" is
    // not.
    _isHoliday = day ? day->result > 0 : reply.body != "0";    // some answer with the bare number
    Log("今天是否是节假日：{0}====={1}", _isHoliday, reply.body);
    CheckTimeEnd();
    CheckShowTime();
}
void AntiAddictionSystem::SetCustomSaveFile(Ref<SmallSaveFile> saveFile) { AntiSaveSystem::SetCustomSaveFile(saveFile); }

// ---- play time

void AntiAddictionSystem::CheckTimeLimit() {
    // Without a name the limits can't be judged yet: audit mode goes straight to the registration,
    // otherwise a warning comes first.
    if (IsRegistered()) CheckTimeLimitState();
    else if (AntiSetting::Instance()->isApplyAuditMode) CheckRegister();
    else AddictionWarningWindow::Open(WarningType::warning);
}
void AntiAddictionSystem::CheckTimeLimitState() {
    if (!isSignedIn) return;    // a notice sends for it when it is closed
    if (!timeLimitData) {
        AddictionWarningWindow::Open(WarningType::noData);
        return;
    }
    CheckShowTime();
    // The order decides what is read when time and hours are both over, since a second warning
    // doesn't open above the first.
    CheckTimeEnd();
    CheckTimeLimitQuantum();
}
void AntiAddictionSystem::CheckShowTime() {
    if (IsTimeLimit() && AntiUILayer()) AntiTimeUI::Create(AntiUILayer());
}
void AntiAddictionSystem::CheckTimeEnd() {
    if (!timeLimitData || !timeLimitData->isLimitAccumulative) return;
    // First, or yesterday's seconds would end today's play.
    CheckDay();
    // isTimeEnd stops the counting, so it is set only if the notice did open; otherwise the next
    // step tries again.
    if (IsTimeLimit() && RemainSeconds() == 0 && !AddictionRegisterWindow::IsOpen() &&
        AddictionWarningWindow::Open(WarningType::timeEnd))
        isTimeEnd = true;
}
bool AntiAddictionSystem::CheckTimeLimitQuantum() {
    // As in CheckTimeEnd, an open registration window holds the notice back.
    if (!timeLimitData || !timeLimitData->isLimitTimePeriod || IsAdult() || !IsInLimitTime() || AddictionRegisterWindow::IsOpen())
        return false;
    AddictionWarningWindow::Open(WarningType::limitTime);
    return true;
}

Task<bool> AntiAddictionSystem::CheckRules() {
    if (AreRulesLost()) co_await RequestSetting();
    // Only after the rules, because AskDay chooses today's rule from them. A day that stays
    // unknown doesn't change the result, which speaks of the rules alone.
    if (settingData && !timeLimitData) co_await AskDay();
    co_return !AreRulesLost();
}
Task<bool> AntiAddictionSystem::CheckMayPlay() {
    // The service is asked only if the told day is no longer certain.
    const bool isDayKnown = !settingData || KnowsDay() || co_await AskDay();
    OnTimeUIStateChanged.CallGuarded();    // another day has other hours, and he may have turned eighteen
    // Before the look at isDayKnown, so that a missing answer doesn't hold up a known adult.
    if (IsAdult()) co_return true;
    if (!isDayKnown) {
        AddictionWarningWindow::Open(WarningType::failHolidayData);
        co_return false;
    }
    CheckTimeLimitState();
    // Reckoned anew instead of taken from the notices, which may not open when one is already
    // there.
    co_return timeLimitData&& RemainSeconds() > 0 && !(timeLimitData -> isLimitTimePeriod && IsInLimitTime());
}

void AntiAddictionSystem::Update() {
    if (!isSignedIn || !timeLimitData || isTimeEnd || !IsTimeLimit() || !IsRegistered()) {
        lastTime = 0;    // what an adult plays here is no child's time
        return;
    }
    if (lastTime <= 0) lastTime = Frame::time;
    const double passed = Frame::time - lastTime;
    // A step of exactly 15 seconds goes on; one of 15.1 is counted as 15, and the fraction is
    // dropped.
    if (passed <= CountingStep) return;
    lastTime = Frame::time;
    // Before the adding, so that a step that ends after midnight belongs to the new day.
    CheckDay();
    // Not awaited: this step is counted at once, and the answer takes effect when it comes.
    if (!KnowsDay()) LookAgain();
    PlayedSeconds(PlayedSeconds() + int(passed));
    AntiSaveDB::SaveNow();
    OnPlayTimeChanged.CallGuarded();
    CheckTimeEnd();
    if (TumbroFrameWork::NeedBackToMenu()) CheckTimeLimitQuantum();    // at the menu the start button says it
    CheckPayDate();
}
// Starts the total anew when the date of Now differs from the saved one. Once isTimeEnd is set
// Update returns early, so the new day is then noticed through CheckTimeEnd, for instance when
// CheckMayPlay is called.
bool AntiAddictionSystem::CheckDay() {
    const string today = Now().ToText("yyyy-MM-dd");
    if (AntiSaveDB::PlayDay() == today) return false;
    isTimeEnd = false;
    AntiSaveDB::PlayDay(today);
    AntiSaveDB::PlaySeconds(0);
    AntiSaveDB::SaveNow();
    Log("保存游玩天数：{0}", today);
    OnPlayTimeChanged.CallGuarded();
    return true;
}

// ---- real names and privacy

void AntiAddictionSystem::OpenKindTipsWindow(const Action<>& action) {
    AddictionKindTipsWindow::Open(KindTipsType::warning, action);
}
void AntiAddictionSystem::ShowPrivacy() { AddictionPrivacyWindow::Open(); }
void AntiAddictionSystem::CheckRegister() {
    if (isSignedIn && !IsAdult() && (!IsRegistered() || IsGuest())) AddictionRegisterWindow::Open();
}
void AntiAddictionSystem::Internal_RegisterSuccess(const string& id) {
    // Has to be cleared before the age is asked for: IsRegistered and the play total both depend
    // on it.
    AntiSaveDB::IsGuest(false);
    // Of the number only the birthday is kept.
    AntiSaveDB::BirthDay(AntiUtil::GetBrithdayFromIdCard(id));
    AntiSaveDB::SaveNow();
    RestoreLimitTimePeriod();    // before him somebody else may have signed out
    Log("实名认证成功 是否成年：{0}", IsAdult());
    if (!IsAdult()) AddictionWarningWindow::Open(WarningType::underAgeWarning);
    AntiMessageBoard::ShowMessage(AntiSetting::registerSuccessText(), MessageBoardType::Normal);
    OnTimeUIStateChanged.CallGuarded();
}
void AntiAddictionSystem::CleanRegisterInfo() {
    // An empty birthday is what IsRegistered takes for "not registered".
    AntiSaveDB::BirthDay("");
    AntiSaveDB::SaveNow();
}
void AntiAddictionSystem::CleanAllInfo() {
    AntiSaveDB::CleanPlayInfo();
    CleanRegisterInfo();
    CleanPayInfo();
}

// ---- payments

/// The periods in which payments are counted, in the order in which they are checked.
static const std::pair<PayLimitType, const AntiValue<int>*> periods[] = {{PayLimitType::Once, nullptr},
    {PayLimitType::Day, &AntiSaveDB::PayAmount_Day}, {PayLimitType::Week, &AntiSaveDB::PayAmount_Week},
    {PayLimitType::Month, &AntiSaveDB::PayAmount_Month}, {PayLimitType::Year, &AntiSaveDB::PayAmount_Year},
    {PayLimitType::Permanent, &AntiSaveDB::PayAmount_Permanent}};

void AntiAddictionSystem::CleanPayInfo() {
    for (auto& [type, total] : periods)
        if (total) (*total)(0);
    AntiSaveDB::SaveNow();
}

// Guests and players without a name may pay nothing, adults anything. For the others each period
// is checked in turn, and the first one exceeded names the notice. Nothing is added here;
// RecordPayAmount does that.
bool AntiAddictionSystem::CheckPayAvailable(int amount) {
    if (!_hasInit) return true;
    if (IsGuest()) return false;
    if (IsAdult()) return true;
    if (!IsRegistered()) return false;
    // Moves on with the loop, so the warning types from limitPayOnce on have to stand in the same
    // order as the periods.
    int warning = int(WarningType::limitPayOnce);
    for (auto& [type, total] : periods) {
        const int limit = CurrentLimitPayAmount(type);
        // The limit itself is still allowed: with 5000, a payment of 5000 passes and 5001 doesn't.
        // The sum is made in long long because two large ints could overflow.
        if (limit >= 0 && (long long)amount + (total ? (*total)() : 0) > limit) {
            AddictionWarningWindow::Open(WarningType(warning));
            return false;
        }
        ++warning;
    }
    return true;
}
// Adds to every running total without checking a limit, so CheckPayAvailable has to be asked
// before.
void AntiAddictionSystem::RecordPayAmount(int amount) {
    if (IsAdult()) return;
    List<int> totals;
    for (auto& [type, total] : periods)
        if (total) {
            (*total)((*total)() + amount);
            totals.Add((*total)());
        }
    AntiSaveDB::SaveNow();
    Log("pay amounts: {0}", ToJson(totals));
}

Ref<AntiPayRange> AntiAddictionSystem::GetLimitPaySetting(int age) const {
    auto all = AntiSetting::paySetting();
    // The upper age is excluded: a range from 8 to 16 holds 8 and 15, but not 16.
    return all ? all->limitSettings.Find([&](auto& range) { return range->minAge <= age && age < range->maxAge; }) : nullptr;
}
int AntiAddictionSystem::GetLimitPayAmount(int age, PayLimitType type) const {
    auto range = GetLimitPaySetting(age);
    auto limit = range && range->payDatas ? range->payDatas->GetData(AntiSetting::GetPayLimitType(type)) : nullptr;
    return limit ? limit->limitValue : -1;
}
int AntiAddictionSystem::PayAmount(PayLimitType type) const {
    for (auto& [known, total] : periods)
        if (known == type && total) return (*total)();
    return -1;
}
int AntiAddictionSystem::RemainPayAmount(PayLimitType type) const {
    const int limit = CurrentLimitPayAmount(type);
    // The inner max turns the -1 of a single payment, which has no total, into 0, so its whole
    // limit remains. With a limit of 20000 and 550 paid, 19450 are left.
    return limit < 0 ? -1 : std::max(0, limit - std::max(0, PayAmount(type)));
}

/// The days since a Monday long ago, by weeks.
static int WeekOf(const DateTime& day) { return int(day.ticks / DateTime::TicksPerDay / 7); }

void AntiAddictionSystem::CheckPayDate() {
    if (IsAdult()) return;
    const auto today = Now().Date();
    const int year = AntiSaveDB::PayYear(), month = AntiSaveDB::PayMonth(), day = AntiSaveDB::PayDay();
    // On the same date nothing is due, which also spares a save at each step of Update.
    if (year == today.Year() && month == today.Month() && day == today.Day()) return;
    // Year 0 means that no date was saved, and has to be tested before a DateTime is made of it.
    // Weeks are compared by number, so one that spans two months or years stays whole.
    if (year == 0 || WeekOf(DateTime(year, month, day)) != WeekOf(today)) AntiSaveDB::PayAmount_Week(0);
    if (year != today.Year()) AntiSaveDB::PayAmount_Year(0);
    if (year != today.Year() || month != today.Month()) AntiSaveDB::PayAmount_Month(0);
    AntiSaveDB::PayAmount_Day(0);
    // The date is replaced only after the comparisons above have used the old one. The permanent
    // total is never reset here.
    AntiSaveDB::PayYear(today.Year());
    AntiSaveDB::PayMonth(today.Month());
    AntiSaveDB::PayDay(today.Day());
    AntiSaveDB::PayWeek(today.DayOfWeek());
    AntiSaveDB::SaveNow();
}
