/*
 * Checks the races from their scores to the teams stored at the services. Races tests the modules
 * with levels and points set by hand; Online signs accounts in and looks at the rows that arrive.
 * Most results are reached by SkipAll, which needs no scene: teams of levels 3 and 3 end in a loss
 * of 10 points, 9 against 1 in a win of 20 points. Entering town is played by posting
 * OnStartPlaying, the event on which the module settles a race that was left open.
 */
#include "races/AnimalSportsMeetingModule.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "Tests/OnlineGame.h"
#include "Tests/RaceGround.h"
#include "config/animals/AnimalSportsItemCfg.h"
#include "config/animals/ParticipateAnimal_AICfg.h"
#include "config/animals/RankTypeItemCfg.h"
#include "config/animals/SportSeasonRelatedInfoCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/ItemDiskData.h"
#include "items/ItemModule.h"
#include "online/LCRankingData.h"
#include "online/VokLCQuery.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "progress/PeriodicRefreshModule.h"
#include "tasks/AchievementTaskModule.h"
#include "tasks/SportSeasonStageModule.h"
#include "units/PlayModule.h"

using Rank = RankType;
using Change = RankUpdateResults;

namespace {
void Meet(int ownLevel, int rivalLevel) { RaceGround::Meet(ownLevel, rivalLevel); }

// Init adds the listener for OnStartPlaying. Without it EnterTown would reach nobody, and races
// left open would stay open.
struct Races : testing::Test, ModuleControl {
    void SetUp() override {
        AnimalModule->Init();
        AnimalSportsMeetingModule->Init();
    }
    static Ref<AnimalSportsMeetingDiskData> Record() { return BaseModule::AnimalSportsMeetingDiskData(); }
    static void EnterTown() { PlayModule->PlayEventCenter->PostEvent(PlayEventName::OnStartPlaying); }
};
}    // namespace

TEST_F(Races, KnowWhatEachIsAbout) {
    auto items = AnimalSportsItemCfg::Instance();
    EXPECT_EQ(items->GetData("PumpkinTossing")->GetAttributes(), List{AnimalAttributeType::Power});
    EXPECT_EQ(items->GetData("Skiing")->GetAttributes(), (List{AnimalAttributeType::Speed, AnimalAttributeType::Skill}));
    auto seasons = SportSeasonRelatedInfoCfg::Instance();
    // Both ends of the range: valid indices run from 0 to GetMaxIdCount() - 1, and one step
    // outside gives an empty list instead of an error.
    EXPECT_TRUE(seasons->GetUpSportsItemList(-1).IsEmpty() && seasons->GetUpSportsItemList(seasons->GetMaxIdCount()).IsEmpty());
    EXPECT_EQ(seasons->GetSportSeasonIcon(1), "TubPaddling");
    EXPECT_EQ(seasons->ConfigList()[0]->GetAttributes(),
        (List{AnimalAttributeType::Speed, AnimalAttributeType::Power, AnimalAttributeType::Skill}));
    EXPECT_EQ(RankTypeItemCfg::Instance()->GetRankTypeName(Rank::Gold), "灯塔组");

    Meet(3, 3);
    const auto fox = AnimalModule->GetAnimalData("XiaoHu");
    // The root of the product of both attributes, cut to a whole number: a speed of 16 and a skill
    // of 25 would give 20.
    EXPECT_EQ(AnimalSportsMeetingModule->GetCurrentSportScoreByAnimalId("XiaoHu", ParticlpateAnimalType::Self),
        int(std::sqrt(float(fox->GetSpeed() * fox->GetSkill()))));
    EXPECT_EQ(AnimalSportsMeetingModule->CurrentSportsItemCalculateText, "速度×技巧");
    EXPECT_EQ(AnimalSportsMeetingModule->GetScoreRankByIndex(0, ParticlpateAnimalType::Self), 4);
    // A team has at most five friends, so index 7 is empty and has rank 0.
    EXPECT_EQ(AnimalSportsMeetingModule->GetScoreRankByIndex(7, ParticlpateAnimalType::Self), 0);
    EXPECT_FLOAT_EQ(AnimalSportsMeetingModule->GetAthleteRunningNeedTime(0, ParticlpateAnimalType::Self), 14);
    EXPECT_FLOAT_EQ(AnimalSportsMeetingModule->GetAthleteRunningNeedTime(4, ParticlpateAnimalType::Opponent), 10);

    List<string> held;    // in one visit none comes twice while another is left
    // As many turns as there are races, so each has to come up exactly once. AddOnce returns false
    // at the first repetition.
    for (int i = 0; i < items->ConfigList().Count(); ++i) {
        AnimalSportsMeetingModule->InitNextSport({});
        EXPECT_TRUE(held.AddOnce(AnimalSportsMeetingModule->currentSportsItem));
    }
}

/// With the thresholds 100, 300, 600 and 1000.
TEST_F(Races, LeadFromLeagueToLeague) {
    // Points before the race, what it brings, then the league, the points saved, the points shown
    // and the change expected. Saved and shown differ in one row: Silver begins at 100, so 105 -
    // 10 is saved as 95 but shown as 100, and the league is kept. Falling further costs it: 100 -
    // 130 leaves -30, and the team lands in Bronze with 100 - 30 = 70.
    const struct {
        Rank rank;
        int points, offset;
        Rank next;
        int saved, shown;
        Change change;
    } cases[] = {{Rank::Bronze, 95, 10, Rank::Silver, 105, 105, Change::Up},
        {Rank::Bronze, 0, 500, Rank::Silver, 500, 500, Change::Up},    // one at a time
        {Rank::Silver, 500, 20, Rank::Gold, 520, 520, Change::Up},
        {Rank::Diamond, 5000, 20, Rank::Diamond, 5020, 5020, Change::Constant},
        {Rank::Bronze, 30, -10, Rank::Bronze, 20, 20, Change::Constant},
        {Rank::Bronze, 5, -10, Rank::Bronze, 0, 0, Change::Constant},
        {Rank::Silver, 105, -10, Rank::Silver, 95, 100, Change::Constant},
        {Rank::Silver, 100, -130, Rank::Bronze, 70, 70, Change::Down}};
    for (auto& c : cases) {
        // League and points are set anew for every row, so no row depends on the one before it.
        Record()->UpdateRankType(c.rank);
        Record()->UpdateIntegral(c.points);
        // In a real race SetScoreboardResult fills this in. It is the one input of
        // UpdateIntegralRankType besides the record set above.
        AnimalSportsMeetingModule->IntegralOffset = c.offset;
        AnimalSportsMeetingModule->UpdateIntegralRankType();
        EXPECT_EQ(Record()->rankType, c.next) << c.points << c.offset;
        EXPECT_EQ(Record()->integral, c.saved) << c.points << c.offset;
        EXPECT_EQ(AnimalSportsMeetingModule->IntegralValue(), c.shown) << c.points << c.offset;
        EXPECT_EQ(AnimalSportsMeetingModule->RankUpdateResults, c.change) << c.points << c.offset;
    }
    Record()->UpdateRankType(Rank::Gold);
    Record()->UpdateIntegral(350);
    // The thresholds of the leagues left behind are added to the team's own points: 100 for
    // Bronze, 300 for Silver and 350 in Gold make 750.
    EXPECT_EQ(AnimalSportsMeetingModule->AllIntegralValue(), 100 + 300 + 350);
}

TEST_F(Races, RewardEachLeagueOnce) {
    ObjectStateModule->SetUnlock(UnlockId::AnimalSportsMeeting, true);
    Record()->UpdateRankType(Rank::Silver);
    // A team in Silver may also fetch the reward of Bronze, which it has passed, but not yet that
    // of Gold.
    EXPECT_TRUE(AnimalSportsMeetingModule->IsCanGetRankReward(Rank::Bronze) &&
                AnimalSportsMeetingModule->IsCanGetRankReward(Rank::Silver));
    EXPECT_FALSE(AnimalSportsMeetingModule->IsCanGetRankReward(Rank::Gold));
    // Compared as a difference, so it does not matter how many coins the player starts with.
    const int coins = ItemModule->GetCoin();
    AnimalSportsMeetingModule->ReceiveRankReward(Rank::Silver);
    EXPECT_EQ(ItemModule->GetCoin(), coins + 500);
    EXPECT_FALSE(AnimalSportsMeetingModule->IsCanGetRankReward(Rank::Silver));
}

TEST_F(Races, CountOnceHoweverTheyEnd) {
    // High enough that losing 10 shows as 20 and is not cut off at 0.
    Record()->UpdateIntegral(30);
    BaseModule::ItemDiskData()->AddItem(ItemId::Medal_AnimalSportsMeeting, 7);
    const int stamina = AnimalSportsMeetingModule->StaminaStrength();
    // Each settled race costs one stamina, so the number of races also says how much must be left.
    auto expect = [&](int races, int points, int medals) {
        EXPECT_EQ(Record()->completeMatchCount, races);
        EXPECT_EQ(AnimalSportsMeetingModule->IntegralValue(), points);
        EXPECT_EQ(AnimalSportsMeetingModule->GetMedalCount(), medals);
        EXPECT_EQ(AnimalSportsMeetingModule->StaminaStrength(), stamina - races);
    };
    Meet(3, 3);    // equal ones lose when nobody cheers
    AnimalSportsMeetingModule->StartCompetition("Skiing");
    // Starting opens the race but books nothing yet.
    expect(0, 30, 7);
    AnimalSportsMeetingModule->QuickRace();    // pressed while the curtain falls for this one
    expect(0, 30, 7);
    // Three attempts to end one race: two skips and an entry into town. The first closes it, so
    // just 10 points go and the medals stay at 7.
    AnimalSportsMeetingModule->SkipAll();
    AnimalSportsMeetingModule->SkipAll();
    EnterTown();
    expect(1, 20, 7);

    Meet(9, 1);
    AnimalSportsMeetingModule->StartCompetition("Skiing");
    AnimalSportsMeetingModule->OnPlayerLeft();    // back to the menu in the middle of it
    // Leaving to the menu changes nothing yet. The win waits in the record as openMatch.
    expect(1, 20, 7);
    // The first entry settles the win, 20 + 20 points and 7 + 20 medals; the second finds no open
    // race.
    EnterTown();
    EnterTown();
    expect(2, 40, 27);
    EXPECT_EQ(AnimalSportsMeetingModule->MatchResults, MatchResults::Win);
}

/// What a race has changed lies in the same writing of the save, and so does the race that the player has not come back from.
TEST_F(Races, AreSavedAsAWhole) {
    Record()->UpdateIntegral(30);
    Meet(3, 3);
    AnimalSportsMeetingModule->StartCompetition("Skiing");
    // Through JSON and back, as if the game had been closed in mid-race and read its save again.
    // The leading :: picks the type, as BaseModule has a member of the same name.
    const auto open = FromJson<Ref<::AnimalSportsMeetingDiskData>>(ToJson(Record()));
    // The loss is already written down at the start, while the points are still untouched at 30.
    EXPECT_EQ(open->openMatch, MatchResults::Fail);
    EXPECT_EQ(open->integral, 30);
    // Called for its side effect: it clears the dirty marks, so that SkipAll starts from a state
    // that is wholly written.
    DataFactory::GetSaveJsonDataMap();
    EXPECT_FALSE(DataFactory::HasDirty());
    AnimalSportsMeetingModule->SkipAll();
    auto saved = [](const char* key) { return DataFactory::GetSaveJsonDataMap().At(string("DataFactory_") + key); };
    // Closed race, new points, race count and owed favorability have to lie in the same writing.
    // If one were missing, a game that ended here would lose it or count the race again.
    const auto settled = FromJson<Ref<::AnimalSportsMeetingDiskData>>(saved("AnimalSportsMeetingDiskData"));
    EXPECT_EQ(settled->openMatch, MatchResults::None);
    EXPECT_EQ(settled->integral, 20);
    EXPECT_EQ(settled->completeMatchCount, 1);
    EXPECT_GT(settled->owedFavorability, 0);    // the friends get it back in town
    // Stamina is kept in another record, but its cost belongs to the same race and must be written
    // with it.
    EXPECT_TRUE(Contains(saved("BuiltInGameDiskData"), Format("\"vitality\":{0}", AnimalSportsMeetingModule->MaxStamina() - 1)));
    const float before = AnimalModule->GetAnimalData("XiaoHu")->favorabilityExp;
    EnterTown();
    // Half of the usual amount, because the race was lost. The second entry below must not pay it
    // again.
    EXPECT_FLOAT_EQ(AnimalModule->GetAnimalData("XiaoHu")->favorabilityExp - before,
        AnimData::GetAnimalGlobalData()->IncreaseFavorability_SportsMeeting / 2);
    EnterTown();
    EXPECT_FLOAT_EQ(AnimalModule->GetAnimalData("XiaoHu")->favorabilityExp - before,
        AnimData::GetAnimalGlobalData()->IncreaseFavorability_SportsMeeting / 2);
}

TEST_F(Races, LeaveNoGiftBehindWhenASeasonEnds) {
    const auto has = [](const char* id) { return ItemModule->GetItemCount(id); };
    SportSeasonStageModule->CheckInit();
    // completeMatchCount is 0 here, so the end of the season brings no gift.
    AnimalSportsMeetingModule->UpdateSeasonInfo();
    EXPECT_EQ(has("5301"), 0) << "nobody has raced";
    Record()->UpdateRankType(Rank::Gold);
    Record()->AddCompleteMatchCount();
    // Bronze counts as fetched already, which leaves Silver and Gold for the end of the season to
    // hand out.
    Record()->AddRankRewardReceivedMark(Rank::Bronze);
    for (auto league : {Rank::Silver, Rank::Gold})
        SportSeasonStageModule->TriggerTaskEvent(TaskEventType::RankType, {int(league)});
    AnimalSportsMeetingModule->UpdateSeasonInfo();
    EXPECT_EQ(has("5202"), 1) << "of the third league";
    EXPECT_GE(has("5302"), 2) << "of the first two goals";
    const int biscuits = has("5302");
    // The season before has reset league and race count, so ending another one right away must
    // bring nothing new.
    AnimalSportsMeetingModule->UpdateSeasonInfo();
    EXPECT_EQ(has("5202"), 1);
    EXPECT_EQ(has("5302"), biscuits);
}
TEST_F(Races, KeepTheStampOfALeagueThoughTheNextSeasonBeginsInTheLowest) {
    AchievementTaskModule->Init();
    Record()->UpdateRankType(Rank::Silver);
    AchievementTaskModule->TriggerTaskEvent(TaskEventType::RankType, {int(Rank::Silver)});
    // Puts the team back to Bronze. The achievement must go by the highest league reached, or its
    // unclaimed gift would vanish with the season.
    AnimalSportsMeetingModule->UpdateSeasonInfo();
    EXPECT_EQ(Record()->rankType, Rank::Bronze);
    EXPECT_EQ(AchievementTaskModule->GetTaskEventState("ATRank1"), TaskEventState::Complete) << "its gift still waits";
    EXPECT_EQ(AchievementTaskModule->GetTaskEventState("ATRank2"), TaskEventState::Running);
}
TEST_F(Races, BelongToTheSeasonInWhichTheyBegan) {
    PeriodicRefreshModule->Init();
    AnimalSportsMeetingModule->CheckIsRefreshAddSchedule();
    const int season = AnimalSportsMeetingModule->CurrentSportSeasonIndex();
    Record()->UpdateRankType(Rank::Silver);
    // Five short of the 300 that lead on from Silver, so the win of 20 makes 315 and lifts the
    // team to Gold.
    Record()->UpdateIntegral(295);
    Record()->AddRankRewardReceivedMark(Rank::Silver);
    Meet(9, 1);
    AnimalSportsMeetingModule->StartCompetition("Skiing");
    // Makes the next check believe that a new period has begun.
    BaseModule::PeriodicRefreshDiskData()->ResetRefreshID(PeriodicID::RefreshSportsPeriodic);    // its last minute is over
    AnimalSportsMeetingModule->CheckIsRefreshAddSchedule();
    // An open race holds the season back. Otherwise the points won in it would lift the team in a
    // season it did not begin in.
    EXPECT_EQ(AnimalSportsMeetingModule->CurrentSportSeasonIndex(), season);
    AnimalSportsMeetingModule->SkipAll();
    EXPECT_EQ(Record()->rankType, Rank::Gold);
    // The first check moves on to the next season, the second must not move again.
    AnimalSportsMeetingModule->CheckIsRefreshAddSchedule();
    AnimalSportsMeetingModule->CheckIsRefreshAddSchedule();
    EXPECT_EQ(AnimalSportsMeetingModule->CurrentSportSeasonIndex(), season + 1);
    EXPECT_EQ(Record()->rankType, Rank::Bronze);
    EXPECT_EQ(Record()->integral, 315);    // they lead back up, race by race
    EXPECT_EQ(Record()->completeMatchCount, 0);
    EXPECT_FALSE(AnimalSportsMeetingModule->GetRankRewardReceivedMark(Rank::Silver));
}

// ---- opponents

TEST_F(Races, FindSomebodyOfAboutTheSamePoints) {
    auto table = ParticipateAnimal_AICfg::Instance();
    EXPECT_EQ(table->ConfigList()[0]->ParticipateAnimals.Count(), 5);
    // Ids and points stand at the same index in two lists. The id is the number itself, so the
    // joined answer can be read as points.
    const auto near = [&](const List<int>& points, int own) {
        auto league = New<RankInfo>();
        for (int one : points) {
            league->participateAnimalKeyIds.Add(Text(one));
            league->integralList.Add(one);
        }
        return Join(table->GetSuitableOpponentIndex(own, league), " ");
    };
    // Out of order on purpose: the answers must come sorted all the same.
    const List<int> points{40, 10, 60, 30, 20, 50};
    // Two below and two above 35. At the upper end 100 gets the three highest, at the lower end 5
    // gets the two lowest.
    EXPECT_EQ(near(points, 35), "20 30 40 50");
    EXPECT_EQ(near(points, 100), "40 50 60");
    EXPECT_EQ(near(points, 5), "10 20");
    EXPECT_EQ(near({}, 5), "");

    AnimalSportsMeetingModule->SetOpponentIdCache("a");
    // Twenty times, as a choice left to chance could miss the last opponent once.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(AnimalSportsMeetingModule->FindNonRepititiveOpponentId({"a", "b"}), "b");
    EXPECT_EQ(AnimalSportsMeetingModule->FindNonRepititiveOpponentId({"a"}), "");
}

TEST_F(Races, BelieveNoImpossibleTeam) {
    auto row = New<LCParticipateAnimal>();
    auto sent = RaceGround::Rival(3);
    // Values that no real team can have: points below 0, level and stars far too high, a friend
    // without data and one that does not exist. The first three are brought into range, the other
    // two dropped, so four friends remain.
    sent->integral = -5;
    sent->animalInfo["XiaoHu"]->level = 1000000;
    sent->animalInfo["XiaoHu"]->starLevelUPCount = 99;
    sent->animalInfo["MuXu"] = nullptr;
    sent->animalInfo["Nobody"] = New<AnimData>();
    row->AnimalTeam(sent);
    const auto team = row->AnimalTeam();
    EXPECT_EQ(Join(team->animalInfo.Keys(), " "), "MaiTun XiaoHu TanTan YuXue");
    EXPECT_LE(team->animalInfo["XiaoHu"]->level, AnimData::AnimalMaxLevel());
    EXPECT_LE(team->animalInfo["XiaoHu"]->starLevelUPCount, team->animalInfo["XiaoHu"]->maxStarLevel());
    EXPECT_EQ(team->integral, 0);
    // When nobody is left after that, there is no team at all, rather than an empty one.
    sent->animalInfo = {{"Nobody", New<AnimData>()}};
    row->AnimalTeam(sent);
    EXPECT_FALSE(row->AnimalTeam());
}

TEST_F(Online, TeamsWaitForOthersToRaceAgainstThem) {
    auto count = [] {
        return OwnServices::Get(New<VokLCQuery<LCParticipateAnimal>>(LCClassName::ParticipateAnimal)->Find()).Count();
    };
    auto race = [] {
        Meet(9, 1);
        AnimalSportsMeetingModule->StartCompetition("Skiing");
        AnimalSportsMeetingModule->SkipAll();
    };
    SignUp(Russet);
    SignIn(Russet);
    // Other teams may be stored already, so later counts are compared with this one.
    const int before = count();
    race();
    // SkipAll does not wait for the upload, so the test has to. Waiting for 20 before the second
    // race keeps both uploads apart.
    ASSERT_TRUE(Wait([&] { return Stored(Russet, "AnimalSportRankingData", "PlayerScore") == "20"; }));
    race();    // the same row
    ASSERT_TRUE(Wait([&] { return Stored(Russet, "AnimalSportRankingData", "PlayerScore") == "40"; }));
    ASSERT_TRUE(Wait([&] { return Contains(Stored(Russet, "ParticipateAnimal", "AnimalTeam"), "\"integral\":40"); }));
    EXPECT_EQ(count(), before + 1);

    auto table = ParticipateAnimal_AICfg::Instance();
    OwnServices::Get(table->ReInitRankInfo());
    // The player's own row is in the table too, so it must be left out when an opponent is picked.
    // Its 40 points give it away.
    EXPECT_EQ(table->LCParticipateAnimal.Count(), before + 1);
    auto meet = [] { return OwnServices::Get(AnimalSportsMeetingModule->GetOpponentParticipateInfo(true)); };
    for (int i = 0; i < 12; ++i) EXPECT_NE(meet()->integral, 40) << "nobody races against himself";
    OwnServices::Get(NetModule->CheckLogOut());

    // Rows must be told apart by account: by name, Slate's team would overwrite that of Russet.
    SignUp(Slate);    // bears the same name as Russet
    SignIn(Slate);
    race();
    ASSERT_TRUE(Wait([&] { return Contains(Stored(Slate, "ParticipateAnimal", "AnimalTeam"), "\"integral\":20"); }));
    EXPECT_TRUE(Contains(Stored(Russet, "ParticipateAnimal", "AnimalTeam"), "\"integral\":40"));
    bool hasMet = false;
    // Brings Slate level with Russet, so that Russet's team is among those of about the same
    // points.
    DataFactory::Instance()->animalSportsMeetingDiskData->UpdateIntegral(40);
    // Which team comes is not certain, so up to thirty tries are allowed, ending at the first
    // meeting.
    for (int i = 0; i < 30 && !hasMet; ++i) hasMet = meet()->integral == 40;
    EXPECT_TRUE(hasMet);
    Play(1);    // the last answers
}

/// Signed out, and closed by somebody else: each of these races counts, and counts once.
TEST_F(Online, RacesThatArePartedFromCount) {
    SignUp(Russet);
    SignIn(Russet);
    // Fetched afresh at every call, because signing in again reads the save anew.
    auto record = [] { return DataFactory::Instance()->animalSportsMeetingDiskData; };
    auto enterTown = [] { PlayModule->PlayEventCenter->PostEvent(PlayEventName::OnStartPlaying); };
    record()->UpdateIntegral(30);
    Meet(3, 3);
    AnimalSportsMeetingModule->StartCompetition("Skiing");
    OwnServices::Get(NetModule->CheckLogOut());
    SignIn(Russet);
    // Signing in alone settles nothing. The loss is booked on entering town, and the second entry
    // takes no more: 30 - 10 = 20.
    EXPECT_EQ(record()->integral, 30);
    enterTown();
    enterTown();
    EXPECT_EQ(record()->integral, 20);

    Meet(3, 3);
    AnimalSportsMeetingModule->ShowAnimalSportScene("Skiing");
    ASSERT_TRUE(Wait(&Outing::IsAway));
    // Closing the window leads home without skipping or finishing, so the race is settled by
    // ExitAnimalSportScene. The entry into town after it must not count it again: 20 - 10 = 10,
    // with two races in all.
    CompetitionWindow::Instance()->Close();
    Play(1);
    EXPECT_FALSE(Outing::IsAway());
    enterTown();
    EXPECT_EQ(record()->integral, 10);
    EXPECT_EQ(record()->completeMatchCount, 2);
}

TEST_F(Online, WhoFindsNoOpponentIsNotKeptWaiting) {
    const HeardLog log{"运动会加载对手失败", "数据加载失败", "未找到数据", "no answer", "未找到匹配对手", "ParticipateAnimal"};
    SignUp(Russet);
    SignIn(Russet);
    auto table = ParticipateAnimal_AICfg::Instance();
    Play(2);
    EXPECT_FALSE(table->IsFinish()) << "everybody who enters his town would ask for all teams";
    // One refused request is enough to make this loading fail. The table must then stay
    // unfinished, so that the next search for an opponent loads it again.
    Fault("refuse", "query", 1);
    try {
        OwnServices::Get(table->ReInitRankInfo());
    } catch (const std::exception&) {}
    EXPECT_FALSE(table->IsFinish());
    EXPECT_TRUE(OwnServices::Get(AnimalSportsMeetingModule->GetOpponentParticipateInfo(true))) << "asked again";

    // More refusals than the search can use up, so that it has to give up.
    Fault("refuse", "query", 100);
    try {
        OwnServices::Get(table->ReInitRankInfo());
    } catch (const std::exception&) {}
    const double start = Frame::time;
    EXPECT_THROW(OwnServices::Get(AnimalSportsMeetingModule->GetOpponentParticipateInfo(true)), std::exception);
    // Giving up has to take between 7 and 13 seconds, neither at once nor without end.
    EXPECT_NEAR(Frame::time - start, 10, 3);
    // Without an opponent the start is refused before a race is opened, so nothing is counted.
    EXPECT_FALSE(AnimalSportsMeetingModule->ShowAnimalSportScene()) << "nobody runs alone";
}
