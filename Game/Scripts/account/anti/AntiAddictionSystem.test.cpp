/*
 * Tests the limits for minors against services that run beside the test and read their time from a
 * clock file. The fixture starts them and waits for the rules; SignIn then stores a birthday and
 * lets the delayed check run to its end. SetTime moves the clocks of services and device together,
 * SetDevice only that of the device, which shows whose time counts. Notices are closed between
 * checks, since an open one would be taken for the next. The plain tests at the end cover the
 * start without rules, the chat, stored secrets and identity numbers.
 */
#include "account/anti/AntiAddictionSystem.h"
#include "Tests/OwnServices.h"
#include "account/anti/AddictionNotices.h"
#include "account/anti/AddictionRegisterWindow.h"
#include "account/anti/AntiSaveDB.h"
#include "account/anti/AntiUtil.h"
#include "account/anti/AntiWidgets.h"
#include "account/service/NetDataModule.h"
#include "account/service/UserModule.h"
#include "devtools/workbench/AccountSamples.h"
#include "frame/Visitor.h"
#include "guild/GuildMainWindow.h"
#include "player/profile/PlayerInfoView.h"
#include "resources/Preferences.h"
#include "social/chat/ChatWindow.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "views/hud/ChatButton.h"
#include "Tests/HeardLog.h"
#include <fstream>

namespace {
/// A player of some age on a Friday evening, with the rules of the services.
struct Minor : testing::Test {
    Minor() {
        // Ten minutes into the allowed hour. The clock file has to exist before the services are
        // given its path.
        SetTime(20, 10);
        services.emplace(List<string>{"--clock", clock});
        // Added before InitSystem, or a quick answer could be missed.
        system->OnLoadDataFinishHandle += {nullptr, [this] { ++loaded; }};
        system->InitSystem();
        EXPECT_TRUE(OwnServices::WaitUntil([this] { return loaded == 1; }));
    }
    // Later tests get the real time back.
    ~Minor() override { WallClock::Release(); }
    void SetTime(int hour, int minute, int second = 0, int day = 1) {
        const DateTime time(2026, 5, day, hour, minute, second, TimeZone::Local);
        WallClock::Set(time);
        const long long ticks = time.ToUtc().ticks;
        // Made once, then overwritten in place: a new file would leave the services with the old
        // one.
        if (!ReadFile(clock)) WriteFileSafely(clock, string(sizeof(ticks), 0));
        std::fstream(clock, std::ios::in | std::ios::out | std::ios::binary)
            .write(reinterpret_cast<const char*>(&ticks), sizeof(ticks));    // the services have it open
    }
    /// The clock that a player can set himself.
    void SetDevice(int hour, int day, int year = 2026) { WallClock::Set(DateTime(year, 5, day, hour, 5, 0, TimeZone::Local)); }
    void SignIn(const string& birthday) {
        AntiSaveDB::BirthDay(birthday);
        system->StartSystem("u1");
        // Just past the one second after which StartSystem has StartDelayCheck called.
        Frame::Run(1.1f);
        Answered();
    }
    // Waits until no request is under way, then runs one more frame, so that the checks below see
    // the result.
    static void Answered() {
        OwnServices::WaitUntil([] { return !Web::IsBusy(); });
        Frame::Step();
    }
    static void Play(float seconds) {
        // One long frame is enough for a step of counting; the wait is for the request that
        // LookAgain may send.
        Frame::Step(seconds);
        Answered();
    }
    // CheckMayPlay may ask the services first, so its result is read only after their answer.
    bool MayPlay() {
        auto answer = system->CheckMayPlay();
        Answered();
        return answer.Result();
    }
    static void Close() { AntiGUIControl::CloseAllWindows(); }
    void Fault(const char* order, int count) {
        // Doubled braces come out of Format as single ones, and the order is a JSON object.
        services->Order(Format(R"({{"order":"{0}","kind":"rules","count":{1}}})", order, count));
    }

    string clock = Profile::Path("clock");
    optional<OwnServices> services;
    Ref<AntiAddictionSystem> system = AntiAddictionSystem::Instance();
    int loaded = 0;
};
}    // namespace

/// What the game says stands below her time, not behind it.
TEST_F(Minor, CanReadNotices) {
    Visitor::Window.Get();    // with it come all layers
    SignIn("2012-05-02");
    TopMiddleMessage::Show("金币不足");
    Frame::Run(0.5f);
    const Rect time = FindInScene<AntiTimeUI>()->entity->rect->WorldRect();
    // A time display without height would overlap nothing, and the check below would prove
    // nothing.
    ASSERT_GT(time.height, 0);
    for (auto& notice : TopMiddleMessage::This()->FindComponents<TextUI>())
        EXPECT_FALSE(notice->entity->rect->WorldRect().Overlaps(time));
}

TEST_F(Minor, PlaysOneHourInTheEvening) {
    SignIn("2012-05-02");    // fourteen tomorrow
    EXPECT_EQ(system->CurrentAge(), 13);
    EXPECT_EQ(system->AllowPlayMinutes(), 60);
    EXPECT_TRUE(system->IsCanShowTimeUI());
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());
    // This frame only sets the start of the step; counting begins with the next one.
    Frame::Step();
    Frame::Step(14.9f);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 0);    // counted are steps of more than 15 seconds
    // Together 15.1 seconds, of which the whole 15 are counted.
    Frame::Step(0.2f);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 15);

    // The device's clock jumps as well, so KnowsDay fails and the next step asks the services for
    // the new time.
    SetTime(21, 0);
    Play(16);
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());    // both ends belong to it
    SetTime(21, 2);
    Play(16);
    EXPECT_TRUE(AddictionWarningWindow::IsOpen());
    Close();

    SetTime(20, 30);
    Play(16);
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());
    // 3590 and the next 16 make 3606, more than the hour of 3600, so the notice comes and the
    // remainder stops at 0.
    AntiSaveDB::PlaySeconds(3590);
    Frame::Step(16);
    EXPECT_TRUE(AddictionWarningWindow::IsOpen());
    EXPECT_EQ(system->RemainSeconds(), 0);
    // No longer counted, since the opened notice has set isTimeEnd.
    Frame::Step(16);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 3606);    // it has ended
    EXPECT_EQ(Preferences::Get("Anti_PlaySeconds", 0), 3606);
}

TEST_F(Minor, OnlyHisOwnTimeCounts) {
    SignIn("2012-05-01");
    Frame::Step();
    Frame::Step(16);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 16);
    system->StopLimitTimePeriod();    // signed out: the game stands at the menu
    // Far longer than a step, so a single mistaken count would exceed the limit of 40 below.
    Frame::Step(1000);
    SignIn("1990-05-01");    // a grown-up plays at the same device
    Frame::Step(1000);
    SignIn("2012-05-01");
    Frame::Run(2);
    Frame::Step(16);
    // 16 seconds from the first visit and about 19 from the second (1.1 in SignIn, 2 and 16) make
    // some 35.
    EXPECT_LT(AntiSaveDB::PlaySeconds(), 40);
}

TEST_F(Minor, WhoseTimeIsUpMayNotStart) {
    SignIn("2012-05-01");
    EXPECT_TRUE(MayPlay());
    // The whole hour is used up while the evening still lasts, so only the play time can refuse
    // him.
    AntiSaveDB::PlaySeconds(3600);
    for (int i = 0; i < 2; ++i) {    // however often he tries
        EXPECT_FALSE(MayPlay());
        EXPECT_TRUE(AddictionWarningWindow::IsOpen());
        Close();
    }
    SetTime(20, 10, 0, 2);
    EXPECT_TRUE(MayPlay()) << "Saturday has an hour of its own";
    // The 3600 of Friday are gone: CheckDay has begun a new total for the new date.
    EXPECT_EQ(FindInScene<AntiTimeUI>()->contentText->text, "0/60 分钟");
    // Now time is left, and the hours alone refuse him.
    SetTime(21, 10, 0, 2);
    EXPECT_FALSE(MayPlay());
}

TEST_F(Minor, ClocksOfDevicesOpenNothing) {
    // The time that the services tell, and whether one may play then.
    struct Case {
        int hour, minute, second, day;
        bool isOpen;
    };
    // Covers both ends of the hour, midnight, and the kind of day: 4 May 2026 is a Monday and
    // open, the 7th a Thursday and closed at the same time of day. The services decide, not the
    // weekday.
    for (auto [hour, minute, second, day, isOpen] :
        {Case{19, 59, 50, 1, false}, {20, 0, 0, 1, true}, {20, 59, 50, 1, true}, {21, 0, 1, 1, false}, {0, 0, 0, 2, false},
            {20, 5, 0, 2, true}, {20, 5, 0, 4, true}, {20, 5, 0, 7, false}, {15, 0, 0, 6, false}})
        for (int deviceDay : {day - 1, day, day + 1}) {
            SetTime(hour, minute, second, day);
            // The device always claims 20:05, within the hours, on the day before, the same day or
            // the day after. The max keeps it from a day 0 of May.
            SetDevice(20, std::max(deviceDay, 1));
            SignIn("2015-05-01");
            EXPECT_EQ(AddictionWarningWindow::IsOpen(), !isOpen)
                << hour << ":" << minute << " on " << day << ", device on " << deviceDay;
            Close();
            // The notice at sign-in and the answer of the start button have to agree.
            EXPECT_EQ(MayPlay(), isOpen);
            Close();
        }
    SetTime(20, 10);
    SignIn("2015-05-01");
    AntiSaveDB::PlaySeconds(3600);
    SetDevice(20, 2);    // tomorrow has an hour of its own
    // The jump of the device makes the system ask again; the services still say Friday, so the
    // spent hour stays spent.
    Play(16);
    EXPECT_FALSE(MayPlay());
    Close();
    SetDevice(20, 1, 2040);    // and by then he is a grown-up
    SignIn("2015-05-01");
    // By his device he would be 25, by the services he is 11.
    EXPECT_FALSE(system->IsAdult());
    EXPECT_FALSE(MayPlay());
}

TEST_F(Minor, NoAnswerOpensNothing) {
    // The garbled reply below logs this message, which is expected here.
    const HeardLog log{"this is no valid JSON"};
    SignIn("2015-05-01");
    // Both clocks jump to Saturday afternoon, but the frame clock doesn't, so the told time still
    // says Friday evening. Only the device's clock shows that it is over, which is the case of
    // HasSleptTooLong.
    SetTime(15, 0, 0, 2);    // his device has slept since the evening, and with it the time that he was told
    Fault("refuse", 1);
    Play(16);
    EXPECT_TRUE(AddictionWarningWindow::IsOpen());
    Close();
    // Once without a reply and once with an unreadable one; AskDay has to fail in both cases, and
    // the start with it.
    for (auto* fault : {"refuse", "garble"}) {
        Fault(fault, 1);
        EXPECT_FALSE(MayPlay()) << fault;
        EXPECT_TRUE(AddictionWarningWindow::IsOpen()) << fault;
        Close();
    }
    SetTime(20, 10, 0, 2);
    // A failure leaves nothing behind: the next proper answer opens the game again.
    EXPECT_TRUE(MayPlay());
}

TEST_F(Minor, WhoHasLeftHearsNothingMore) {
    SignIn("2015-05-01");
    // With no time left any check that still ran would open a notice, so silence proves that none
    // did.
    AntiSaveDB::PlaySeconds(3600);
    // A closed notice sends for a later check. It is closed once before and once after the
    // sign-out, and neither may be heard.
    for (bool isClosedBefore : {true, false}) {
        AddictionWarningWindow::Open(WarningType::underAgeWarning);
        if (isClosedBefore) Close();
        system->StopLimitTimePeriod();
        Close();
        // Long enough for a check that was put off when the notice closed.
        Frame::Run(1.5f);
        EXPECT_FALSE(AddictionWarningWindow::IsOpen());
    }
}

TEST_F(Minor, AsksAgainForLostRules) {
    SignIn("2012-05-01");
    // First only today's rule is missing, and asking for the day is enough; then the rules are
    // gone too and have to be fetched before it.
    for (bool areAllLost : {false, true}) {
        system->timeLimitData = nullptr;    // there was no answer at the start, or when he signed in
        if (areAllLost) system->settingData = nullptr;
        EXPECT_TRUE(OwnServices::Get(system->CheckRules()));
        EXPECT_TRUE(system->IsCanShowTimeUI());
        EXPECT_TRUE(MayPlay());
    }
    system->settingData = nullptr;
    // Signing in repairs the loss as well, without a call of CheckRules, since DelayCheck asks for
    // lost rules first.
    SignIn("2012-05-01");
    EXPECT_TRUE(system->settingData);
}

TEST_F(Minor, HearsOneNoticeAtATime) {
    SignIn("2012-05-01");
    int closed = 0;
    // Open tells whether the notice did open. A tip and a warning are different windows and may
    // lie on one another; a second warning is refused while the first is there.
    EXPECT_TRUE(AddictionKindTipsWindow::Open(KindTipsType::underAgeWarning, {nullptr, [&] { ++closed; }}));
    EXPECT_TRUE(AddictionWarningWindow::Open(WarningType::limitPayOnce));
    EXPECT_FALSE(AddictionWarningWindow::Open(WarningType::limitTime));
    EXPECT_EQ(AntiGUIControl::CurrentWindowList(),
        (List<string>{AddictionKindTipsWindow::WINDOW_NAME, AddictionWarningWindow::WINDOW_NAME}));
    auto backdrop = FindInScene<AntiDarkModal>(true);
    // There is one dark backdrop, and it follows the topmost window.
    EXPECT_EQ(backdrop->bindWindow, AntiGUIControl::CurrentWindow());
    EXPECT_TRUE(system->IsBusy());
    AntiGUIControl::CloseCurrentWindow();
    EXPECT_EQ(backdrop->bindWindow, AntiGUIControl::CurrentWindow());
    AntiGUIControl::CloseCurrentWindow();
    // The action of the tip runs once, when the tip itself closes, not with the warning above it.
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(backdrop->entity->IsActive());
    EXPECT_FALSE(system->IsBusy());
}

TEST_F(Minor, ARuleWithoutHoursGetsNone) {
    SignIn("2012-05-01");
    for (bool hasHours : {true, false}) {
        // With false there is nothing to stop, so StopLimitTimePeriod remembers no rule and the
        // restoring changes nothing.
        system->timeLimitData->isLimitTimePeriod = hasHours;
        system->StopLimitTimePeriod();    // signed out ..
        EXPECT_FALSE(system->timeLimitData->isLimitTimePeriod);
        system->RestoreLimitTimePeriod();    // .. and in
        EXPECT_EQ(system->timeLimitData->isLimitTimePeriod, hasHours);
    }
    system->timeLimitData->isLimitTimePeriod = true;
    system->StopLimitTimePeriod();
    // Without a birthday he isn't registered, so the hours that the sign-out switched off stay off
    // through the sign-in. Only the registration turns them on again.
    SignIn("");    // a newcomer at the same device
    system->Internal_RegisterSuccess("110101201601010019");
    EXPECT_TRUE(system->timeLimitData->isLimitTimePeriod);
}

TEST_F(Minor, PaysLittle) {
    SignIn("2012-05-01");
    system->CheckPayDate();
    struct Case {
        int amount;
        bool isFine;
    };
    // 5001 is over the limit for one payment. Four times 5000 reach the 20000 of the month
    // exactly, and then a single fen is too much.
    for (auto [amount, isFine] : {Case{5001, false}, {5000, true}, {5000, true}, {5000, true}, {5000, true}, {1, false}}) {
        EXPECT_EQ(system->CheckPayAvailable(amount), isFine) << amount;
        Close();
        if (isFine) system->RecordPayAmount(amount);
    }
    EXPECT_EQ(system->RemainPayAmount(PayLimitType::Month), 0);
    EXPECT_EQ(system->PayAmount(PayLimitType::Week), 20000);
    // Still the week of Friday the 1st, so only the total of the day begins anew.
    SetTime(20, 0, 0, 3);    // Sunday
    // Its answer doesn't matter here: the call makes the system learn the new time, by which
    // CheckPayDate goes.
    MayPlay();
    system->CheckPayDate();
    EXPECT_EQ(std::pair(system->PayAmount(PayLimitType::Day), system->PayAmount(PayLimitType::Week)), std::pair(0, 20000));
    // A Monday: the total of the week ends, that of the month stays.
    SetTime(20, 0, 0, 4);
    MayPlay();
    system->CheckPayDate();
    EXPECT_EQ(std::pair(system->PayAmount(PayLimitType::Week), system->PayAmount(PayLimitType::Month)), std::pair(0, 20000));
}

TEST_F(Minor, GrownUpsAreLeftAlone) {
    // The birthday itself already counts, as IsAdult asks for 18 or more.
    SignIn("2008-05-01");    // eighteen today
    EXPECT_TRUE(system->IsAdult());
    EXPECT_TRUE(system->CheckPayAvailable(1'000'000));
    // Far outside the hours of minors, so a check made for him by mistake would show.
    SetTime(3, 0);
    Frame::Step(16);
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());
    // AskDay leaves before it chooses a rule for an adult.
    EXPECT_FALSE(system->timeLimitData);
}

TEST_F(Minor, RulesOfLastTimeCountWithoutServices) {
    // The second InitSystem logs this and then only fetches the rules again.
    const HeardLog log{"已经初始化过了"};
    // The fixture has loaded the rules once, so a copy lies in the preferences; with the services
    // gone nothing else can fill settingData.
    services->Kill();
    system->settingData = nullptr;
    system->InitSystem();
    EXPECT_TRUE(OwnServices::WaitUntil([this] { return loaded == 2; }));
    EXPECT_TRUE(system->settingData);
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());
}

TEST(AntiAddiction, TheStartGoesOnWithoutRules) {
    int loaded = 0;
    AntiAddictionSystem::Instance()->OnLoadDataFinishHandle += {nullptr, [&] { ++loaded; }};
    AntiAddictionSystem::Instance()->InitSystem();    // no services at all
    // Looked at without any wait: the handle has to be raised by the time InitSystem returns.
    EXPECT_EQ(loaded, 1);
    EXPECT_TRUE(AddictionWarningWindow::IsOpen());
    AntiSetting::Instance()->isOfflineMode = true;
    AntiSaveDB::BirthDay("2015-01-01");
    AntiAddictionSystem::Instance()->StartSystem("u1");
    Frame::Run(2);
    // Offline no rule is ever chosen, and without one the allowance is 0.
    EXPECT_EQ(AntiAddictionSystem::Instance()->AllowPlaySeconds(), 0);
}

TEST(AntiAddiction, ChildrenFindNoDoorToTheChat) {
    Visitor::Window.Get();
    Frame::Run(1);    // the game has started
    // 4000 days are just under eleven years, so he is a child on whatever day the test runs.
    AntiSaveDB::BirthDay(DateTime::Now().AddDays(-4000).ToText("yyyy-MM-dd"));
    // Three places from which the chat can be opened; each has to show an alert instead.
    const std::function<void()> doors[] = {[] { New<ChatButton>()->OpenChatWindow(); },
        [] { New<GuildMainUI>()->OnClickChatBtn(); }, [] { New<PlayerInfoView>()->ClickChat(); }};
    for (auto& knock : doors) {
        knock();
        Frame::Run(1);
        EXPECT_TRUE(AlertWindow::Instance()->IsOpen());
        EXPECT_FALSE(ChatWindow::Instance()->IsOpen());
        // Closed again, or the next door would pass on the alert of the one before.
        AlertWindow::Instance()->Close();
        Frame::Run(1);
    }
}

TEST(AntiAddiction, NamesAndNumbersAreForgotten) {
    constexpr const char *Name = "赤小穗", *Number = "110101201601010019";
    OwnServices services({"--real-names"});
    const auto form = ToJson(Dictionary<string, Value>{{"operateType", 0}, {"account", "russet01"}, {"password", "acorn_2026"},
        {"nickName", ""}, {"phone", ""}, {"captcha", ""}});
    // The account has to exist before the login, so it is registered with a signed request of its
    // own.
    auto request = New<WebRequest>("POST", Program::services + "/wendle/register", form);
    request->headers = WendleGameService::NetDataModule::SignedHeaders();
    OwnServices::Get(request->Send());
    Visitor::user->Login("russet01", "acorn_2026", {}, {});
    ASSERT_TRUE(OwnServices::WaitUntil([] { return Visitor::user->IsLoginOnline(); }));

    // Listens from here on, so that the failed attempts are searched as well as the one that
    // succeeds.
    const HeardLog log;
    auto system = AntiAddictionSystem::Instance();
    system->InitSystem();
    ASSERT_TRUE(OwnServices::WaitUntil([&] { return bool(system->settingData); }));
    system->StartSystem(Visitor::user->UserId());
    AddictionRegisterWindow::Open();
    const auto ask = [&] { AddictionRegisterWindow::Internal_RequestRegister(Name, Number, Number, system->UserId()); };
    // Whether the service refuses or never answers, the age stays unknown and the window stays
    // open for another try.
    for (auto* fault : {"refuse", "hang"}) {
        services.Order(Format(R"({{"order":"{0}","kind":"rules"}})", fault));
        ask();
        OwnServices::WaitUntil([] { return !Web::IsBusy(); });
        EXPECT_EQ(system->CurrentAge(), -1) << fault;
        EXPECT_TRUE(AddictionRegisterWindow::IsOpen()) << fault;
    }
    ask();
    // Makes sure that the name and number were really used before the search for their traces
    // begins.
    ASSERT_TRUE(OwnServices::WaitUntil([&] { return system->CurrentAge() >= 0; }));
    OwnServices::WaitUntil([] { return !Web::IsBusy(); });
    for (auto* secret : {Name, Number}) {
        EXPECT_EQ(log.Count(secret), 0);
        // Goes through every regular file below the profile, so a new store or cache is searched
        // without a change here.
        for (auto& file : std::filesystem::recursive_directory_iterator(Profile::Path("")))
            if (file.is_regular_file())
                EXPECT_FALSE(Contains(ReadFile(file.path().string()).value_or(""), secret)) << file.path();
    }
}

TEST(AntiUtil, KnowsIdentityNumbers) {
    struct Case {
        const char* id;
        bool isGood;
    };
    // The check digit X may be written small, and a wrong one is refused. So are the beginnings 01
    // and 10, the 30th of February, a 13th month and an empty text. The older form of 15 digits
    // has no check digit and is still accepted.
    for (auto [id, isGood] : {Case{"11010519491231002X", true}, {"11010519491231002x", true}, {"110105194912310021", false},
             {"01010519491231002X", false}, {"10010519491231002X", false}, {"110105202102300021", false},
             {"110105491231002", true}, {"110105491331002", false}, {"", false}})
        EXPECT_EQ(AntiUtil::CheckIDCard(id), isGood) << id;
    EXPECT_EQ(AntiUtil::GetBrithdayFromIdCard("11010519491231002X"), "1949-12-31");
    // The 17th digit tells the sex; here it is 2, and even means female.
    EXPECT_EQ(AntiUtil::GetSexFromIdCard("11010519491231002X"), "女");
    EXPECT_TRUE(AntiUtil::IsChineseName("赤穗"));
    EXPECT_FALSE(AntiUtil::IsChineseName("赤穗a"));
}

TEST_F(Minor, ReadsHisRulesInTheGallery) {
    auto screen = New<Entity>("screen");
    screen->AddComponent<Canvas>();
    auto sample = Instantiate(LoadTemplate("UI/Gallery/Young"), screen)->FindComponent<AntiAdictionExample>();
    // Shows the text as a player finds it, with blank lines turned into bars so that it can be
    // compared in one piece. The amount typed in is no number, and the click on it must do
    // nothing.
    const auto told = [&] {
        sample->payAmountText->Text("abc");
        sample->ClickPay();    // nothing at all
        return Replace(sample->playerInfoText->CurrentText(), "\n\n", "|");
    };
    SignIn("2015-05-01");
    // 720 seconds are the 12 minutes in the text below; 550 fen are 5.5 yuan, which leaves 194.5
    // of the 200 for the month.
    AntiSaveDB::PlaySeconds(720);
    AntiSaveDB::PayAmount_Month(550);
    EXPECT_EQ(told(), "防沉迷系统是否初始化：是|当前是否实名制：是|当前是否游客模式：否|当前年龄是11周岁  "
                      "是否是成年人：否|当前是否是法定节假日：否|当前是否是宵禁时间：否|"
                      "今日剩余可游玩时间：12分/60分|今日可游玩时间段：20:0:0 / "
                      "21:0:0分|单次消费限制：50元|每月消费限制（可消费/总限额）：194.5元 / 200元");
    sample->LoginB();
    SignIn("1990-05-01");
    // For an adult the text ends here, without limits on time or payments.
    EXPECT_TRUE(told().ends_with("当前是否是宵禁时间：否|当前实名身份为成年人")) << told();
    sample->LoginA();
    EXPECT_EQ(AntiSaveDB::BirthDay(), "") << "each account has a store of its own";
}
