#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "account/service/NetDataModule.h"
#include "animation/SimpleState.h"
#include "config/progress/LevelCfg.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "config/progress/PeriodicRefreshInfoCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/story/BehaviorContentData.h"
#include "config/story/DialogueCfg.h"
#include "frame/Visitor.h"
#include "items/ItemModule.h"
#include "online/NetModule.h"
#include "outings/BuiltInGameModule.h"
#include "player/LevelUpTipsWindow.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/LoadingMapModule.h"
#include "progress/ObjectStateDiskData.h"
#include "progress/ObjectStateModule.h"
#include "progress/PeriodicRefreshModule.h"
#include "progress/StateObjects.h"
#include "progress/TimeModule.h"
#include "progress/TreasureRewardWindow.h"
#include "resources/Level.h"
#include "save/DataFactory.h"
#include "ui/Graphic.h"
#include "util/CheckActionList.h"
#include "ui/LoadingWindow.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "units/SceneActionModule.h"

namespace {
// Answers at once with the time that the test has set. Asking for the player's record throws, as
// it would without a connection.
struct Clock : NetModule {
    Task<DateTime> GetNetWorkTime() override { co_return now; }
    Task<Ref<LCUserData>> GetPlayerLC() override { throw Error("offline"); }
    DateTime now;
};
/// The services with the one row of a period that all players share.
struct SharedPeriod : WendleGameService::NetDataModule {
    Task<WendleGameService::RequestOverData> Send(string, Ref<WendleGameService::JsonRequest> request) override {
        // Saves are told from questions by the missing SELECT. The rival is used up by the first
        // save only: && stops before the exchange when a question comes.
        const bool isQuestion = Contains(request->jsonData, "SELECT"), isOutrun = !isQuestion && std::exchange(hasRival, false);
        // The rival turns the period first: what was 27 April to 4 May becomes 4 May to 11 May,
        // and whoever asks again reads those dates.
        if (isOutrun) start = std::exchange(end, "2026-05-11T04:00:00Z");
        // Each date is a JSON string that has quotation marks of its own inside. The doubled
        // braces are for Format, which makes single ones of them.
        const string row =
            isQuestion
                ? Format(
                      R"({{"objectId":"p","PeriodicRefreshID":"Shared","SeasonStartTime":"\"{0}\"","SeasonEndTime":"\"{1}\""}})",
                      start, end)
                : string();
        // The web status is 200 either way; that somebody was faster shows only in the code within
        // the body. After a save the data is an empty list.
        const string body = Format(R"({{"code":"{0}","data":[{1}]}})", isOutrun ? "1310" : "200", row);
        co_return WendleGameService::RequestOverData{.message = WebReply{.status = 200, .body = body}, .responseText = body};
    }
    string start = "2026-04-27T04:00:00Z", end = "2026-05-04T04:00:00Z";
    bool hasRival = true;    // who saves it between our question and our answer
};
/// Services that think for long, and then know nothing.
struct SlowServices : WendleGameService::NetDataModule {
    Task<WebReply> SendGet(Ref<WebRequest>) override {
        // Counted before the wait, so that questions which are still open count too.
        ++calls;
        co_await Until([this] { return hasThought; });
        co_return WebReply{};
    }
    bool hasThought = false;
    int calls = 0;
};

/// A game whose services say what time it is.
struct Days : testing::Test, ModuleControl {
    // The clock is declared further down but exists already, since member initialisers run before
    // this body.
    Days() { NetModule = clock; }
    void StartGame(const char* time) {
        // Text without a zone is local time, text with a Z is UTC; the test of the zones relies on
        // the latter.
        clock->now = *DateTime::Parse(time);
        GlobalSettingCfg::Instance()
            ->GetGlobalSettingData()
            ->StartGameBehavior.Clear();    // nobody is here to speak on the first day
        // The time comes first: entering the town turns the periods, and they must see the new
        // moment by then.
        TimeModule->Init();
        SceneActionModule->MapInited();
    }
    Ref<Clock> clock = New<Clock>();
};
}    // namespace

// A day runs from four to four, so 03:59 on the 6th still belongs to the 5th and 04:00 opens the
// second day. A clock that ran ahead to 2027 must not block the days until then: back on 8 May a
// new day is counted, once.
TEST_F(Days, EachOneRefreshesOnce) {
    const struct {
        const char* start;
        // Counted over all the starts so far, not for this one alone.
        int days;
    } starts[] = {
        {"2026-05-05 10:00", 1}, {"2026-05-05 21:00", 1}, {"2026-05-06 03:59", 1}, {"2026-05-06 04:00", 2},
        {"2026-05-07 10:00", 3}, {"2027-01-01 10:00", 4},                             // the clock runs ahead ..
        {"2026-05-08 10:00", 5}, {"2026-05-08 11:00", 5}, {"2026-05-09 10:00", 6},    // .. and is set right again
    };
    for (auto& [start, days] : starts) {
        StartGame(start);
        EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::Login_Days), days) << start;
        EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::Login), days) << start;
    }
}

/// Whoever first comes at night has his next morning like all others.
TEST_F(Days, TheFirstOneEndsAtFourToo) {
    // One in the morning on the 5th belongs to the day that began on the 4th at four. It therefore
    // ends three hours later, and ten o'clock is already the second day; 24 hours from the first
    // start would still give 1.
    for (auto& [start, days] : {std::pair("2026-05-05 01:00", 1), std::pair("2026-05-05 03:59", 1),
             std::pair("2026-05-05 10:00", 2), std::pair("2026-05-06 03:00", 2)}) {
        StartGame(start);
        EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::Login_Days), days) << start;
    }
}

/// What somebody has fished in a week he can still take in its last night.
TEST_F(Days, AWeekEndsAtFourToo) {
    // 11 May is a Monday. At 03:59 the old week still has its 350 points, and a minute later the
    // score is 0.
    const struct {
        const char* start;
        int score;
    } starts[] = {
        {"2026-05-09 10:00", 350},
        {"2026-05-11 01:00", 350},
        {"2026-05-11 03:59", 350},
        {"2026-05-11 04:00", 0},
    };
    for (auto& [start, score] : starts) {
        StartGame(start);
        // This compares pointers, which is enough here: only the first row holds that very
        // literal. The points are added once, and later rows read what was kept.
        if (start == starts[0].start) BuiltInGameModule->AddScore(BuiltInGameId::Fishing, 350);
        EXPECT_EQ(BuiltInGameModule->GetWeeklyScore(BuiltInGameId::Fishing), score) << start;
        // The medals come with the turn of the week: 0 while the score stands, 15 once it is
        // cleared.
        EXPECT_EQ(ItemModule->GetItemCount(ItemId::FishingMedal), score ? 0 : 15)
            << "the first gift, which he has not taken: " << start;
        // Seconds until Monday at four by the player's clock: from 03:59 that is 60.
        if (score)
            EXPECT_EQ(TimeModule->GetMondayRemainTime().Result(), DateTime::Parse("2026-05-11 04:00")->SecondsSince(clock->now))
                << start;
    }
    BuiltInGameModule->AddScore(BuiltInGameId::Fishing, 20);
    // His local time now lies before the start of the week that he is in. Going back must not turn
    // it, or the 20 points would be lost.
    StartGame("2026-05-10 15:00");    // he has flown west, where it is still Sunday
    EXPECT_EQ(BuiltInGameModule->GetWeeklyScore(BuiltInGameId::Fishing), 20);
}

/// Whoever signs out before he comes home leaves nothing that would keep later gifts back.
TEST_F(Days, GiftsThatWereLeftAreToldAfterASignOutToo) {
    const HeardLog log{"上次没领的礼物"};    // there is no screen to tell it on
    StartGame("2026-05-05 10:00");
    // Posts the countdown by hand, so that the test decides when gifts left behind get their turn
    // to be told.
    const auto hourglass = [] { TimeModule->TimeEvent->PostEvent(TimeEventName::OrderTimeCountdown); };
    TreasureRewardWindow::ShowLeft({ItemCount::Of(ItemId::Coin, 5)});
    // Signing out drops the gift that is waiting, so the countdown after the next start has
    // nothing to tell.
    SceneActionModule->OnPlayerLeft();
    StartGame("2026-05-05 10:05");
    hourglass();
    EXPECT_EQ(log.Count("上次没领的礼物"), 0);
    CheckActionList::Clear();    // friends have said all that they had to say
    // Two gifts make one message. That it comes at all shows that the sign-out left no mark of a
    // message still under way.
    for (int gifts = 0; gifts < 2; ++gifts) TreasureRewardWindow::ShowLeft({ItemCount::Of(ItemId::Coin, 5)});
    hourglass();
    EXPECT_EQ(log.Count("上次没领的礼物"), 1);
}

// The second start is five minutes later on the same day, so it is the start itself, not a new
// day, that brings the question back.
TEST_F(Days, WhatOnePlayerWantsNoMoreTheNextIsAsked) {
    StartGame("2026-05-05 10:00");
    TimeModule->SetAlertTipsShow("Tear");
    EXPECT_FALSE(TimeModule->IsShowAlertTips("Tear"));
    StartGame("2026-05-05 10:05");    // somebody signs in
    EXPECT_TRUE(TimeModule->IsShowAlertTips("Tear"));
}

// What a new level brings happens when its tips are closed. If the game ends before that, the save
// must still know that it is owed, and the next game must give it exactly once.
TEST_F(Days, WhatALevelBringsSurvivesAQuit) {
    const auto levels = [] {
        FillTable<LevelCfg>("Level,LevelUpExp,LevelUpBehavior\n1,10,\n2,20,SetUnlock#Lighthouse#1\n3,30,\n");
    };
    levels();
    StartGame("2026-05-05 10:00");
    // Exactly what level 1 asks for, so the player reaches level 2, whose behaviour unlocks the
    // lighthouse.
    PlayerModule->AddExp(10);
    const auto save = DataFactory::GetSaveJsonDataMap();    // the player ends the game while the tips are open
    // The clock and the table are put in again after the fresh game has begun and before the save
    // is loaded into it.
    Core::BeginFreshGame();
    NetModule = clock;
    levels();
    DataFactory::LoadData(&save, false);
    // Loading alone gives nothing: the unlock still waits for the tips.
    EXPECT_FALSE(ObjectStateModule->IsUnlock("Lighthouse"));
    int unlocks = 0;
    ObjectStateModule->OnChangedUnlockHandle += {nullptr, [&unlocks](string id, bool) { unlocks += id == "Lighthouse"; }};
    // The first start opens the tips again, and closing them lets the behaviour run. The other two
    // must find nothing left to show.
    for (int i = 0; i < 3; ++i) {
        StartGame("2026-05-05 11:00");
        Frame::Run(1);
        EXPECT_EQ(LevelUpTipsWindow::Instance()->IsOpen(), i == 0) << "he hadn't read them";
        if (i == 0) LevelUpTipsWindow::Instance()->Close();
        Frame::Run(1);
    }
    EXPECT_TRUE(ObjectStateModule->IsUnlock("Lighthouse"));
    // The state alone would look the same after a second unlock; only the count of events shows
    // that there was one.
    EXPECT_EQ(unlocks, 1);
}

TEST_F(Days, APeriodKeepsWhatWasDoneInIt) {
    // One period of three days that turns at four, one of seven that turns on Mondays at five, and
    // a season between two dates.
    FillTable<PeriodicRefreshInfoCfg>(
        "PeriodicID,RefreshType,StartDate,OverDate,Days,RefreshTime,RefreshTypeStart\n"
        "Three,FixedDays,,,3,4,\nMonday,FixedDays,,,7,5,2#1\nSeason,RangeDays,2026#5#1,2026#6#1,,4,\n");
    auto& refresh = PeriodicRefreshModule;
    const auto at = [&](const char* time) {
        TimeModule->SetOverwriteTime(*DateTime::Parse(time));
        refresh->Init();
    };
    const auto next = [&](const char* id) {
        // The moments are kept in UTC; made local here, they compare equal in whatever zone the
        // test runs.
        return refresh->RefreshTime().At(id)->nextRefreshTime.ToLocal().ToText("MM-dd HH:mm");
    };
    at("2026-05-05 10:00");
    int done = 0;
    // The first call runs the action and marks the well, the second finds the mark and does
    // nothing.
    for (int i = 0; i < 2; ++i) refresh->CheckRefresh("Three", "well", {nullptr, [&done] { ++done; }});
    EXPECT_EQ(done, 1);
    // The period counts from four o'clock on the day of the start: 5 May and three days give 8
    // May.
    EXPECT_EQ(next("Three"), "05-08 04:00");
    EXPECT_EQ(next("Monday"), "05-11 05:00");
    // 66 hours are left, two days and 18 hours, and only the whole days are told. Below, ten
    // minutes are told as one hour, not as none.
    EXPECT_EQ(refresh->GetDetailedRefreshTimeString("Three"), "2天");
    EXPECT_TRUE(refresh->IsInSeason("Season"));
    // An id without a period is not ready, whatever the item.
    EXPECT_FALSE(refresh->CheckReadyToRefresh("", "well"));
    // Ten minutes before the turn the mark still holds, though the last hour has begun.
    at("2026-05-08 03:50");
    EXPECT_FALSE(refresh->CheckReadyToRefresh("Three", "well"));
    EXPECT_TRUE(refresh->IsBeforRefreshInHour("Three", 1));
    EXPECT_EQ(refresh->GetDetailedRefreshTimeString("Three"), "1小时");
    at("2026-05-16 09:00");
    EXPECT_TRUE(refresh->CheckReadyToRefresh("Three", "well"));
    // After a long absence the steps are counted on from the old period: 8, 11, 14, 17 May. Three
    // days from this visit would have given the 19th.
    EXPECT_EQ(next("Three"), "05-17 04:00");    // in step with the first one
    // The new period takes the old end and adds its length, 17 May and three days, so it runs to
    // the 20th. The Init that follows must not set it back to the 17th.
    refresh->PreRefresh("Three");               // ahead of its time, and that lasts over the next start
    at("2026-05-16 10:00");
    EXPECT_EQ(next("Three"), "05-20 04:00");
    EXPECT_FALSE(refresh->CheckReadyToRefresh("Three", ""));
    // Dates from the services go before those of the table. On 10 June the table's season is over
    // and this one has not begun: its end is known already, but the player is not in season.
    refresh->seasonDateCache["Season"] = {*DateTime::Parse("2026-06-20 04:00"), *DateTime::Parse("2026-07-20 04:00")};
    at("2026-06-10 09:00");
    EXPECT_EQ(next("Season"), "07-20 04:00");
    EXPECT_FALSE(refresh->IsInSeason("Season"));
}

/// His last game knew neither this period nor what it brings.
TEST_F(Days, ANewKindOfWeekBeginsForWhoeverHasNotPlayedInIt) {
    // The week began on Monday 4 May at four. Whoever was last here at ten that day has played in
    // it, so nothing is new; Sunday, or Monday at three, belongs to the week before. Without an
    // earlier visit there is nothing to begin anew either.
    const struct {
        const char *last, *now;
        bool begins;
    } cases[] = {{"2026-05-04 10:00", "2026-05-06 10:00", false}, {"2026-05-03 10:00", "2026-05-06 10:00", true},
        {"2026-05-04 03:00", "2026-05-04 10:00", true}, {"", "2026-05-06 10:00", false}};
    for (auto& [last, now, begins] : cases) {
        // Each case starts from a player without periods or marks; otherwise the one before would
        // decide it.
        const auto periods = BaseModule::PeriodicRefreshDiskData();
        periods->refreshTime.Clear();
        periods->refreshedMark.Clear();
        for (auto* time : {last, now}) {
            if (!*time) continue;
            TimeModule->SetOverwriteTime(*DateTime::Parse(time));
            PeriodicRefreshModule->Init();
            // Makes the save look like one from before this period existed. The times of the other
            // periods stay in it.
            if (time == last) periods->refreshTime.Remove(PeriodicID::RefreshWeek), periods->refreshedMark.Clear();
        }
        EXPECT_EQ(PeriodicRefreshModule->CheckReadyToRefresh(PeriodicID::RefreshWeek, ""), begins) << last;
    }
}

/// Whoever sets another zone, or flies there, has each date once: and one that the services keep turns where they are.
TEST_F(Days, EachDateComesOnceInAllZones) {
    // Zones are written the POSIX way, with the sign turned round: CST-8 is eight hours ahead of
    // UTC, HST10 ten behind. So 16:00 UTC on 6 May is four o'clock on the 7th at NZST-12, the
    // third date. Four hours later it is four on the 7th at CST-8 too, and nothing is counted.
    const struct {
        const char *zone, *utc;
        int days;
        const char* why;
    } moments[] = {
        {"CST-8", "2026-05-05T02:00:00Z", 1, "ten in the morning"},
        {"CST-8", "2026-05-05T20:00:00Z", 2, "four at home"},
        {"NZST-12", "2026-05-05T21:00:00Z", 2, "nine in the morning of the same date"},
        {"NZST-12", "2026-05-06T16:00:00Z", 3, "four there"},
        {"CST-8", "2026-05-06T20:00:00Z", 3, "four at home again, of a date that he has had"},
        {"HST10", "2026-05-07T13:59:00Z", 3, "and in Hawaii"},
        {"HST10", "2026-05-08T14:00:00Z", 4, "the next one"},
    };
    // The zone belongs to the whole process, and other tests read local times, so it is put back
    // at the end. A failed EXPECT does not leave the function and cannot skip that.
    const string before = getenv("TZ") ? getenv("TZ") : "";
    for (auto& [zone, utc, days, why] : moments) {
        setenv("TZ", zone, 1);
        // Makes the C library read the changed variable.
        tzset();
        StartGame(utc);
        EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::Login_Days), days) << why;
    }
    before.empty() ? unsetenv("TZ") : setenv("TZ", before.c_str(), 1);
    tzset();
}

TEST_F(Days, OnlyOnePlayerTurnsASharedPeriod) {
    FillTable<PeriodicRefreshInfoCfg>(
        "PeriodicID,RefreshType,Days,RefreshTime,RefreshTypeStart\nShared,CheckOnlineTable,7,4,2#1\n");
    TimeModule->SetOverwriteTime(*DateTime::Parse("2026-05-05 10:00"));
    // An entry without dates marks the period as shared while nothing is known about it yet.
    PeriodicRefreshModule->seasonDateCache["Shared"] = {};
    // With a rival the save is refused and the answer is false, though the period did turn;
    // without one this player turns it and gets true.
    for (const bool hasRival : {true, false}) {
        auto services = New<SharedPeriod>();
        services->hasRival = hasRival;
        Visitor::NetDataModule = Ref<WendleGameService::NetDataModule>(services);
        auto isMine = PeriodicRefreshModule->CheckIsNeedRefreshByTableTime("Shared");
        // Gives the question and the save some frames to finish before the result is read.
        Frame::Run(0.1f);
        EXPECT_EQ(isMine.Result(), !hasRival);
    }

    // The stored period starts in June while it is still 5 May. It counts as one to set right, not
    // as one that runs, so it is turned as well.
    auto services = New<SharedPeriod>();    // their clock has been ahead
    services->start = "2026-06-15T04:00:00Z", services->end = "2026-06-22T04:00:00Z", services->hasRival = false;
    Visitor::NetDataModule = Ref<WendleGameService::NetDataModule>(services);
    auto isMine = PeriodicRefreshModule->CheckIsNeedRefreshByTableTime("Shared");
    Frame::Run(0.1f);
    EXPECT_TRUE(isMine.Result());
}

/// At four on a Monday his day is over, and so is what all share. The town looks each second.
TEST_F(Days, ASlowAnswerIsAskedForOnce) {
    FillTable<PeriodicRefreshInfoCfg>("PeriodicID,RefreshType,Days,RefreshTime,RefreshTypeStart\n"
                                      "Shared,CheckOnlineTable,7,4,2#1\nOwn,FixedDays,1,4,\n");
    TimeModule->SetOverwriteTime(*DateTime::Parse("2026-05-03 10:00"));
    PeriodicRefreshModule->Init();
    PeriodicRefreshModule->seasonDateCache["Shared"] = {};
    // Exactly the moment at which the player's own day ends.
    TimeModule->SetOverwriteTime(*DateTime::Parse("2026-05-04 04:00"));
    auto services = New<SlowServices>();
    Visitor::NetDataModule = Ref<WendleGameService::NetDataModule>(services);
    const auto turning = PeriodicRefreshModule->Turn();
    for (int seconds = 0; seconds < 3; ++seconds) {
        Frame::Run(1);
        // Asks again while the first question is still open; these calls must not send another
        // one.
        PeriodicRefreshModule->Turn();
    }
    EXPECT_EQ(services->calls, 1);
    services->hasThought = true;
    Frame::Run(0.1f);
    // The empty reply says nothing about the shared period, but the player's own day was over, and
    // that is enough for true.
    EXPECT_TRUE(turning.Result());
}

TEST_F(Days, TheClockTicksForAllThatTimeHasPassed) {
    HeardLog log;
    clock->now = *DateTime::Parse("2026-05-03 23:00");    // a Sunday
    TimeModule->Init();
    // From Sunday at 23:00 to Monday at four.
    EXPECT_EQ(TimeModule->GetMondayRemainTime().Result(), 5 * 3600);
    EXPECT_EQ(TimeModule->GetPlayGameStartDay(), 1);
    clock->now = clock->now.AddDays(2);
    // The moved clock is asked again here; two days after the first day is day 3.
    TimeModule->UpdateOATime();
    EXPECT_EQ(TimeModule->GetPlayGameStartDay(), 3);

    const double now = TimeModule->GetOrderTime();
    // Begun ten seconds ago, 60 seconds have 50 left. A beginning that lies ahead would give 70;
    // it is held at 60 and logged as an error, which is the one counted below.
    EXPECT_NEAR(TimeModule->GetTimeRemainder(now - 10, 60), 50, 0.01);
    EXPECT_NEAR(TimeModule->GetTimeRemainder(now + 10, 60), 60, 0.01);
    EXPECT_EQ(log.Count("时间计算错误"), 1);

    int ticks = 0;
    TimeModule->TimeEvent->AddListener(TimeEventName::TimeCountdown, {nullptr, [&ticks] { ++ticks; }});
    TimeModule->SetPlaySpeed(10);
    // One long frame at tenfold speed is 30.5 seconds of play, and each whole second must tick,
    // not just one per frame. The half second keeps the count away from the edge of 30.
    Frame::Step(3.05f);
    TimeModule->CheckTimeCountdown();
    EXPECT_EQ(ticks, 30);
    EXPECT_EQ(Frame::timeScale, 10);
    TimeModule->PauseTime();    // only the usual speed can be paused
    EXPECT_EQ(Frame::timeScale, 10);

    // Near 600000 a float moves in steps of 0.0625, so adding a sixtieth would change nothing. The
    // sum must be kept more finely: 600 such frames make 10 seconds.
    TimeModule->AddPlayGameTime(600000);    // a month later a frame still counts
    for (int frame = 0; frame < 600; ++frame) TimeModule->AddPlayGameTime(1 / 60.0f);
    EXPECT_NEAR(TimeModule->GetStartGameTime(), 600010, 0.1);
}

TEST(ObjectStates, RememberAndTell) {
    auto& states = ModuleControl::ObjectStateModule;
    string heard;
    states->OnChangedStateHandle += {nullptr, [&heard](string id, int state) { heard += id + Text(state) + " "; }};
    states->OnChangedUnlockHandle += {nullptr, [&heard](string id, bool isOn) { heard += id + (isOn ? "+ " : "- "); }};
    states->SetUnlock("A", true);
    // An unlock is a state too, under a prefixed id. The change of state is told first, then the
    // unlock.
    EXPECT_EQ(heard, "IsUnlock_A1 A+ ");
    EXPECT_TRUE(states->IsUnlock("A"));
    states->ChangeState(UnlockId::GameDebugUI, 3);
    EXPECT_EQ(states->GetState(UnlockId::GameDebugUI), 3);
    // This state can be read back but is kept out of the save.
    EXPECT_FALSE(Contains(ToJson(DataFactory::Instance()->ObjectStateDiskData), "GameDebugUI"));

    int first = 0;
    const Action<> count = {nullptr, [&first] { ++first; }};
    for (int i = 0; i < 2; ++i) states->SetOnFirstUnlock("Gacha", true, count);
    EXPECT_EQ(first, 1);
    EXPECT_FALSE(states->CheckFirstUnlockWithUnlockAction("Gacha", count));
    // With a period the first time is counted anew within it: the first call runs the action, the
    // second finds the mark.
    for (int i = 0; i < 2; ++i) states->CheckFirstUnlockWithUnlockAction("Gacha", count, true, "Daily", "Gacha");
    EXPECT_EQ(first, 2);    // once more in this period
}

TEST(GameStatistics, SumsUpByTheWholeKey) {
    auto& statistics = ModuleControl::GameStatisticsModule;
    statistics->AddNumber("Plant", "wheat", 2);
    statistics->AddNumber("Plant", "corn", 3);
    statistics->AddNumber("Login", 1);
    statistics->AddNumber("LoginDays", 7);
    EXPECT_EQ(statistics->GetNumber("Plant"), 5);
    // The id "-1" asks for the sum of all ids, like no id at all.
    EXPECT_EQ(statistics->GetNumber("Plant", "-1"), 5);
    EXPECT_EQ(statistics->GetNumber("Plant", "wheat"), 2);
    // LoginDays begins with Login but is a kind of its own; counted in, it would give 8.
    EXPECT_EQ(statistics->GetNumber("Login"), 1);
}

TEST(LoadingMap, EachTipOnceBeforeAnyTwice) {
    // The tip d belongs to another scene and must not turn up among the three.
    FillTable<LoadingTipsCfg>("TipId,Desc,Scene\na,one,None\nb,two,None\nc,three,None\nd,deep,Fishing\n");
    auto& loading = ModuleControl::LoadingMapModule;
    for (int round = 0; round < 2; ++round) {
        std::set<string> tips;
        for (int i = 0; i < 3; ++i) tips.insert(loading->GetNoRepeatedLoadingTip(LoadingSceneType::None));
        // Three draws give three different tips only if none repeats. The second round shows that
        // they begin again once all were shown.
        EXPECT_EQ(tips, (std::set<string>{"one", "two", "three"}));
    }
    int news = 0;
    loading->LoadingMapEventCenter->AddListener(LoadingMapEvent::OnLoaderChanged, {nullptr, [&news] { ++news; }});
    for (auto name : {"ground", "ruins"}) loading->AddLoader(name);
    for (auto name : {"ground", "ruins"}) loading->RemoveLoader(name);
    // Four calls, but only two changes are told.
    EXPECT_EQ(news, 2);
    EXPECT_FALSE(loading->HasMapLoader());
}

TEST(LoadingMap, EachPhaseHasItsPartOfTheBar) {
    auto& loading = ModuleControl::LoadingMapModule;
    const auto shown = [] { return FindInScene<GameLoadingUI>(true)->progressBar->fill; };
    // This phase has the part from 0.3 to 0.5: half of it is 0.4, and progress below 0 or above 1
    // stays at its ends. A phase without a part shows its progress as it is.
    const struct {
        const char* phase;
        float progress, shown;
    } cases[] = {
        {"ObstacleLoading", 0.5f, 0.4f}, {"ObstacleLoading", -1, 0.3f}, {"ObstacleLoading", 2, 0.5f}, {"Unheard", 0.7f, 0.7f}};
    for (auto& [phase, progress, expected] : cases) {
        loading->DisplayProgressBar(phase, "…", progress);
        Frame::Run(0.1f);
        EXPECT_NEAR(shown(), expected, 0.001f) << phase << " " << progress;
    }
    EXPECT_TRUE(loading->IsDisplayingProgress);
    loading->ClearProgressBar();
    EXPECT_FALSE(loading->IsDisplayingProgress);
}

TEST(Unlocks, TellWhatIsStillMissing) {
    const HeardLog log{"is no address"};
    Level::LoadNow("Start");
    FillTable<ObjectUnlockCfg>("UnlockId,UnlockInfo,UnlockTaskId,UnlockLevel\nlight,sea/灯塔,,4\nwell,sea/水井,,0\n");
    auto& states = ModuleControl::ObjectStateModule;
    // Used in two steps: the call waits until the old message has gone, and what it returns reads
    // the new one after the tips were shown.
    const auto told = [] {
        Frame::Run(6);    // the one before has gone
        return [] {
            string all;
            for (auto& item : TopMiddleMessage::This()->FindComponents<TextUI>()) all += item->textUI->CurrentText();
            return all;
        };
    };
    // The name is what follows the slash, unless a prefix takes its place. With a level the
    // sentence tells it, without one only that the thing is locked, and an unknown id gets a
    // general sentence.
    const struct {
        const char *unlockId, *prefix, *sentence;
    } cases[] = {{"light", "", "灯塔将在4级解锁"}, {"light", "夜航", "夜航将在4级解锁"}, {"well", "", "水井未解锁"},
        {"", "", "该功能未解锁……"}};
    for (auto& [unlockId, prefix, sentence] : cases) {
        const auto words = told();
        EXPECT_FALSE(states->ShowUnlockTips(unlockId, "", prefix));
        EXPECT_EQ(words(), sentence);
    }
    states->SetUnlock("light", true);
    EXPECT_TRUE(states->ShowUnlockTips("light", "", ""));
}

TEST(StateObject, ItsMachineGoesOnWhereItWas) {
    const auto states = ModuleControl::ObjectStateModule.Get();
    const auto place = [](const string& id) {
        auto object = New<Entity>("tent");
        auto machine = object->AddComponent<VokStateMachine>();
        for (auto name : {"away", "moored"}) machine->totalStates.Add(New<Entity>(name, object)->AddComponent<SimpleState>());
        // Inactive while it is put together: OnAwake reads both the id and the machine, so they
        // must be set before it wakes.
        object->SetActive(false);
        auto state = object->AddComponent<StateObject>();
        state->id = id;
        state->stateMachine = machine;
        object->SetActive(true);
        // Lets OnStart run without any time passing.
        Frame::Step(0);
        return machine;
    };
    // Must come before the first tent: until the network module is ready, StateObject neither
    // reads the state nor listens to its machine.
    ModuleControl::NetModule->OnInitEnd();
    auto machine = place("Tent");
    EXPECT_EQ(machine->CurrentIndex(), 0);
    states->ChangeState("Tent", 1);    // a story does this
    EXPECT_EQ(machine->CurrentIndex(), 1);
    // A new object with the same id takes up the saved state instead of its machine's first one.
    EXPECT_EQ(place("Tent")->CurrentIndex(), 1);    // tomorrow
    machine->ChangeState(0);                        // what it does by itself is kept, too
    EXPECT_EQ(states->GetState("Tent"), 0);
}
