#include "account/anti/AntiAddictionSystem.h"
#include "Tests/OwnServices.h"
#include "account/anti/AntiNotices.h"
#include "account/anti/AntiSaveDB.h"
#include "account/anti/AntiUtil.h"
#include "resources/Preferences.h"
#include "Tests/HeardLog.h"

namespace {
/// A player of some age on a Friday evening, with the rules of the services.
struct Minor : testing::Test {
    Minor() {
        SetTime(20, 10);
        services.emplace(List<string>{"--clock", clock});
        system->OnLoadDataFinishHandle += {nullptr, [this] { ++loaded; }};
        system->InitSystem();
        EXPECT_TRUE(OwnServices::WaitUntil([this] { return loaded == 1; }));
    }
    ~Minor() override { WallClock::Release(); }
    void SetTime(int hour, int minute, int second = 0, int day = 1) {
        const DateTime time(2026, 5, day, hour, minute, second, TimeZone::Local);
        WallClock::Set(time);
        const long long ticks = time.ToUtc().ticks;
        WriteFileSafely(clock, string(reinterpret_cast<const char*>(&ticks), sizeof(ticks)));
    }
    void SignIn(const string& birthday) {
        AntiSaveDB::BirthDay(birthday);
        system->StartSystem("u1");
        OwnServices::WaitUntil([this] { return system->timeLimitData || (Frame::time > 2 && !Web::IsBusy()); });
    }

    string clock = Profile::Path("clock");
    optional<OwnServices> services;
    Ref<AntiAddictionSystem> system = AntiAddictionSystem::Instance();
    int loaded = 0;
};
}  // namespace

TEST_F(Minor, PlaysOneHourInTheEvening) {
    SignIn("2012-05-02");                                // fourteen tomorrow
    EXPECT_EQ(system->CurrentAge(), 13);
    EXPECT_EQ(system->AllowPlayMinutes(), 60);
    EXPECT_TRUE(system->IsCanShowTimeUI());
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());
    Frame::Step();
    Frame::Step(14.9f);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 0);             // counted are steps of more than 15 seconds
    Frame::Step(0.2f);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 15);

    SetTime(21, 0);
    Frame::Step(16);
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());      // both ends belong to it
    SetTime(21, 0, 1);
    Frame::Step(16);
    EXPECT_TRUE(AddictionWarningWindow::IsOpen());
    AddictionWarningWindow::ClickClose();

    SetTime(20, 30);
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());
    AntiSaveDB::PlaySeconds(3590);
    Frame::Step(16);
    EXPECT_TRUE(AddictionWarningWindow::IsOpen());
    EXPECT_EQ(system->RemainSeconds(), 0);
    Frame::Step(16);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 3606);          // it has ended
    EXPECT_EQ(Preferences::Get("Anti_PlaySeconds", 0), 3606);
}

TEST_F(Minor, OnlyHisOwnTimeCounts) {
    SignIn("2012-05-01");
    Frame::Step();
    Frame::Step(16);
    EXPECT_EQ(AntiSaveDB::PlaySeconds(), 16);
    system->StopLimitTimePeriod();                       // signed out: the game stands at the menu
    Frame::Step(1000);
    SignIn("1990-05-01");                                // a grown-up plays at the same device
    Frame::Step(1000);
    SignIn("2012-05-01");
    Frame::Run(2);
    Frame::Step(16);
    EXPECT_LT(AntiSaveDB::PlaySeconds(), 40);
}

TEST_F(Minor, WhoseTimeIsUpMayNotStart) {
    SignIn("2012-05-01");
    EXPECT_TRUE(system->CheckMayPlay());
    AntiSaveDB::PlaySeconds(3600);
    for (int i = 0; i < 2; ++i) {                        // however often he tries
        EXPECT_FALSE(system->CheckMayPlay());
        EXPECT_TRUE(AddictionWarningWindow::IsOpen());
        AddictionWarningWindow::ClickClose();
    }
    SetTime(20, 10, 0, 2);
    EXPECT_TRUE(system->CheckMayPlay()) << "Saturday has an hour of its own";
    SetTime(21, 10, 0, 2);
    EXPECT_FALSE(system->CheckMayPlay());
}

TEST_F(Minor, ARuleWithoutHoursGetsNone) {
    SignIn("2012-05-01");
    for (bool hasHours : {true, false}) {
        system->timeLimitData->isLimitTimePeriod = hasHours;
        system->StopLimitTimePeriod();                   // signed out ..
        EXPECT_FALSE(system->timeLimitData->isLimitTimePeriod);
        system->RestoreLimitTimePeriod();                // .. and in
        EXPECT_EQ(system->timeLimitData->isLimitTimePeriod, hasHours);
    }
}

TEST_F(Minor, PaysLittle) {
    SignIn("2012-05-01");
    system->CheckPayDate();
    struct Case { int amount; bool isFine; };
    for (auto [amount, isFine] : {Case{5001, false}, {5000, true}, {5000, true}, {5000, true}, {5000, true}, {1, false}}) {
        EXPECT_EQ(system->CheckPayAvailable(amount), isFine) << amount;
        AddictionWarningWindow::ClickClose();
        if (isFine) system->RecordPayAmount(amount);
    }
    EXPECT_EQ(system->RemainPayAmount(PayLimitType::Month), 0);
    EXPECT_EQ(system->PayAmount(PayLimitType::Week), 20000);
    SetTime(20, 0, 0, 3);                                // Sunday
    system->CheckPayDate();
    EXPECT_EQ(std::pair(system->PayAmount(PayLimitType::Day), system->PayAmount(PayLimitType::Week)), std::pair(0, 20000));
    SetTime(20, 0, 0, 4);
    system->CheckPayDate();
    EXPECT_EQ(std::pair(system->PayAmount(PayLimitType::Week), system->PayAmount(PayLimitType::Month)), std::pair(0, 20000));
}

TEST_F(Minor, GrownUpsAreLeftAlone) {
    SignIn("2008-05-01");                                // eighteen today
    EXPECT_TRUE(system->IsAdult());
    EXPECT_TRUE(system->CheckPayAvailable(1'000'000));
    SetTime(3, 0);
    Frame::Step(16);
    EXPECT_FALSE(AddictionWarningWindow::IsOpen());
    EXPECT_FALSE(system->timeLimitData);
}

TEST_F(Minor, RulesOfLastTimeCountWithoutServices) {
    const HeardLog log{"已经初始化过了"};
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
    AntiAddictionSystem::Instance()->InitSystem();       // no services at all
    EXPECT_EQ(loaded, 1);
    EXPECT_TRUE(AddictionWarningWindow::IsOpen());
    AntiSetting::Instance()->isOfflineMode = true;
    AntiSaveDB::BirthDay("2015-01-01");
    AntiAddictionSystem::Instance()->StartSystem("u1");
    Frame::Run(2);
    EXPECT_EQ(AntiAddictionSystem::Instance()->AllowPlaySeconds(), 0);
}

TEST(AntiUtil, KnowsIdentityNumbers) {
    struct Case { const char* id; bool isGood; };
    for (auto [id, isGood] : {Case{"11010519491231002X", true}, {"11010519491231002x", true}, {"110105194912310021", false}, {"01010519491231002X", false},
                              {"10010519491231002X", false}, {"110105202102300021", false}, {"110105491231002", true}, {"110105491331002", false}, {"", false}})
        EXPECT_EQ(AntiUtil::CheckIDCard(id), isGood) << id;
    EXPECT_EQ(AntiUtil::GetBrithdayFromIdCard("11010519491231002X"), "1949-12-31");
    EXPECT_EQ(AntiUtil::GetSexFromIdCard("11010519491231002X"), "女");
    EXPECT_TRUE(AntiUtil::IsChineseName("赤穗"));
    EXPECT_FALSE(AntiUtil::IsChineseName("赤穗a"));
}
