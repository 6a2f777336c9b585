/*
 * Tests the friends from moving in to levels, hearts, gifts, fruit, stars and stories, against the
 * real config tables. The fixture fills the module's tables and moves XiaoHu in, and the tests
 * then change her record directly or through the module. Windows and shows go through the
 * CheckActionList queue, so tests that look at them let time pass with Frame::Run. Many expected
 * numbers, such as prices and gift values, come from the tables and change with them.
 */
#include "animals/AnimalModule.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "animals/AnimalDiskData.h"
#include "animals/AttributesUpgradeWindow.h"
#include "animals/FavorabilityLevelUpWindow.h"
#include "animals/gifts/SelectUnitInfoUI.h"
#include "config/animals/AnimalArchiveCfg.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "progress/ObjectStateModule.h"
#include "save/DataFactory.h"
#include "units/SceneActionModule.h"
#include "util/CheckActionList.h"

namespace {
// Deriving from ModuleControl lets the tests name the modules directly. The fox is the very object
// in the record, so writing to its fields changes what the module sees.
struct Friends : testing::Test, ModuleControl {
    void SetUp() override {
        // Init has to come first, since it fills the tables for fruit and star items that later
        // calls look up.
        AnimalModule->Init();
        AnimalModule->UnlockAnimal("XiaoHu");
        fox = AnimalModule->GetAnimalData("XiaoHu");
    }
    Ref<AnimData> fox;
};
}

TEST_F(Friends, MoveInOnceAndAreSaved) {
    HeardLog log;
    AnimalModule->UnlockAnimal("XiaoHu");
    // The same object must still be there: a second move-in that replaced it would wipe her
    // progress.
    EXPECT_EQ(AnimalModule->GetAnimalData("XiaoHu"), fox);
    AnimalModule->UnlockAnimal("Nobody");
    EXPECT_EQ(log.Count("SceneUnit表不存在动物 => Nobody"), 1);
    EXPECT_EQ(AnimalModule->GetUnlockAnimlist().Count(), 1);

    fox->AddExp(60, false);
    // A round trip through JSON stands in for saving and loading.
    auto saved = FromJson<Ref<AnimalDiskData>>(ToJson(DataFactory::Instance()->animalDiskData));
    auto same = saved->GetAnimalData("XiaoHu");
    EXPECT_EQ(same->level, 2);
    EXPECT_EQ(same->exp, fox->exp);
    // The link from the participant back to its owner has to be set up again after loading and
    // must point to the new object.
    EXPECT_TRUE(same->ParticipateAnimal()->animData.Lock() == same);

    // An old save kept its friends in a list, here with the same one twice. The update moves them
    // into the map, where the later entry wins with level 4, and leaves the list empty.
    auto old = FromJson<Ref<AnimalDiskData>>(
        R"({"unlockAnimalList":[{"npcUnit":"TanTan","level":3},{"npcUnit":"TanTan","level":4}],"SaveDataVer":0})");
    old->CheckUpdateDataVer();
    EXPECT_EQ(old->GetAnimalData("TanTan")->level, 4);
    EXPECT_TRUE(old->unlockAnimalList.IsEmpty());
}

/// His other computer has a newer game, where one more has moved in.
TEST_F(Friends, WhomOnlyANewerGameKnowsWaitForIt) {
    const auto record = DataFactory::Instance()->animalDiskData;
    // Written straight into the record, because AnimalModule::UnlockAnimal would refuse an id that
    // SceneUnitCfg does not hold.
    record->UnlockAnimal("FriendOfTomorrow", FromJson<Ref<AnimData>>(R"({"npcUnit":"FriendOfTomorrow"})"));
    EXPECT_EQ(AnimalModule->GetUnlockAnimlist().Count(), 1);
    EXPECT_TRUE(record->IsUnlockAnimal("FriendOfTomorrow"));
}

/// The game went off before she had introduced herself.
TEST_F(Friends, IntroduceThemselvesAtTheNextStart) {
    // This action never calls its end, so it blocks the queue and the introduction cannot run
    // during the test.
    CheckActionList::AddAction(CheckActionKey::TaskList, {nullptr, [](CheckActionEnd) {}}, false);    // they wait for their turn
    PlayerModule->CompleteBuilding("Z101");                                                           // a ruin is no house
    ObjectStateModule->Mark("Silent_XiaoHu");
    int called = 0;
    SceneActionModule->SceneActionEvent->AddListener(
        SceneActionEventName::UnlockNewNPCPerformanceStateChanged, {nullptr, [&called] { ++called; }});
    AnimalModule->ResumeIntroductions();
    // One friend without a house makes one group, hence one event. The mark must outlast the
    // waiting, since only a finished show takes it away.
    EXPECT_EQ(called, 1);
    EXPECT_TRUE(ObjectStateModule->HasMark("Silent_XiaoHu"));
}

/// Experience lifts him to the limit of his stage; the rest waits there until the next one.
TEST_F(Friends, LearnUntilTheLimitOfTheirStage) {
    const auto settings = AnimalGlobalSettingCfg::Instance()->AnimalGlobalData;
    int levels = 0;
    AnimalModule->AnimalEvent->AddListener(AnimalEventName::LevelUp, {nullptr, [&levels](string) { ++levels; }});
    // Far more than the first stage can use. With false the stage limit holds him back, and the
    // surplus stays in exp.
    fox->AddExp(100000, false);
    EXPECT_EQ(fox->Level(), settings->AdvancedLevel[0]);
    // He starts at level 1, so a limit of 20, for instance, would mean 19 events, one for each
    // level gained.
    EXPECT_EQ(levels, settings->AdvancedLevel[0] - 1);
    EXPECT_TRUE(fox->IsNeedAdvanced());
    EXPECT_GT(fox->exp, 0);
    fox->Advanced();
    // No new experience is added. With true the stages no longer stop him, and what was waiting
    // carries him to the highest level.
    fox->AddExp(0, true);
    EXPECT_EQ(fox->Level(), settings->AnimalMaxLevel);
    EXPECT_TRUE(fox->IsMaxLevel());

    // A level above the stage limit is cut only when read through Level. The stored 99 stays,
    // while the stage 0 is lifted to 1.
    fox->level = 99;
    fox->advancedLevel = 0;
    EXPECT_EQ(fox->Level(), settings->AdvancedLevel[0]);
    EXPECT_EQ(fox->level, 99) << "a newer game has allowed it";
    EXPECT_EQ(fox->advancedLevel, 1);
    EXPECT_EQ(AnimalModule->GetUpgradeMaxLevelNeedExp(5, 30, 5), 0);
    // Of what level 5 needs, the 30 already earned are taken off. When the target is the present
    // level, as in the line above, nothing is needed.
    EXPECT_EQ(AnimalModule->GetUpgradeMaxLevelNeedExp(5, 30, 6), AnimalLevelCfg::Instance()->GetData(5)->LevelUpNeedExp - 30);
}

/// The stored one may be damaged, or higher than this game allows.
TEST_F(Friends, GoOnFromTheLevelThatIsShown) {
    const int most = AnimData::AnimalMaxLevel();
    // A level below 1 counts as 1, so the experience for one level brings him to 2 and not to -2.
    fox->level = -3;
    fox->AddExp(fox->MaxExp(), false);
    EXPECT_EQ(fox->Level(), 2);
    fox->level = most + 3;
    fox->AddExp(1000000, false);
    // Gaining experience must not write the lower, shown level over the stored one.
    EXPECT_EQ(fox->level, most + 3);
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::HaveMaxLevelAnimal), 0) << "his stage allows less";
    // With true the limit of his stage is out of the way, so he now counts as a friend at the
    // highest level, and exactly once.
    fox->AddExp(0, true);
    EXPECT_EQ(fox->Level(), most);
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::HaveMaxLevelAnimal), 1);
}

TEST_F(Friends, AttributesFollowLevelAndTalents) {
    const int power = fox->GetPower(), speed = fox->GetSpeed();
    EXPECT_GE(power, 1);
    EXPECT_EQ(fox->GetAttributesScores(AnimalAttributeType::Power), power);
    // The score of two attributes is the root of their product, so 9 and 4 would give 6.
    EXPECT_EQ(fox->GetAttributesScores({AnimalAttributeType::Power, AnimalAttributeType::Speed}),
        ToInt(std::sqrt(float(power * speed))));
    // Level enters the product as 1, which leaves the root of speed alone.
    EXPECT_EQ(fox->GetAttributesScores({AnimalAttributeType::Level, AnimalAttributeType::Speed}), ToInt(std::sqrt(float(speed))));
    EXPECT_GE(fox->GetExpeditionByLevelAndStarLevel(-1, -1), ToInt(fox->GetAttributeValue(AnimalAttributeType::Comprehensive)));
    EXPECT_EQ(fox->GetVitality(), 60);
    fox->starLevelUPCount = 1;    // the first star: 5 % more of all
    // 60 and 5 % of it make 63.
    EXPECT_EQ(fox->GetVitality(), 63);
    EXPECT_EQ(fox->GetAnimalTalentData()->TalentParameter, "Talent_XiaoHu");
    EXPECT_GT(fox->GetMatchAnimalTalentLevelByBuilding("2021"), 0);
    // Level has no coefficient of its own, and asking for one is an error rather than a silent
    // zero.
    EXPECT_THROW(fox->GetCoefficient(AnimalAttributeType::Level), Error);
}

/// Two friends with half a heart each count as one; what the hearts bring comes and goes with them.
TEST_F(Friends, HeartsBringTheTownCloser) {
    HeardLog log;
    AnimalModule->UnlockAnimal("TanTan");
    // The experience for one heart: the total for the maximum level divided by the number of
    // levels.
    const float heart = AnimData::FavorabilityLevelMaxNeedExp() / float(AnimData::FavorabilityMaxLevel());
    // Each friend gets half a heart, and 0.5 + 0.5 makes 1. That sum is still too low for the
    // first town level.
    AnimalModule->AddFavorability({"XiaoHu", "TanTan"}, heart / 2, false);
    EXPECT_NEAR(AnimalModule->FavorabilityCount(), 1, 1e-4f);
    EXPECT_EQ(AnimalModule->FavorabilityLevel(), 0);
    AnimalModule->AddFavorability("XiaoHu", 100000);
    // The surplus is cut at the maximum and not stored.
    EXPECT_EQ(fox->favorabilityExp, AnimData::FavorabilityLevelMaxNeedExp());
    EXPECT_TRUE(AnimalModule->IsFavorabilityLevelToMax("XiaoHu"));
    EXPECT_EQ(AnimalModule->FavorabilityLevel(), 1);
    EXPECT_EQ(BuffModule->GetBuffStage("Favorability_AddIncome"), 2);

    // Both are told, one after the other; once, however many hearts it were
    auto grown = FavorabilityLevelUpWindow::Instance();
    // The friend's window was queued first, so it is the one that opens.
    Frame::Run(1.2f);
    ASSERT_TRUE(grown->IsOpen());
    EXPECT_TRUE(grown->Control()->param->isNpcLevelUp);
    grown->Control()->OnClickBox();    // too early: nobody has read it
    EXPECT_TRUE(grown->IsOpen());
    // Long enough for the first window to close on its own and for the town's window to follow.
    Frame::Run(3);    // it ends by itself
    ASSERT_TRUE(grown->IsOpen());
    EXPECT_FALSE(grown->Control()->param->isNpcLevelUp);
    EXPECT_EQ(grown->Control()->orderCoinBeforeLabel->CurrentText() + " " + grown->Control()->orderCoinAfterLabel->CurrentText(),
        "0% 2%");
    // After this second the click counts, unlike the early one on the first window.
    Frame::Run(1);
    grown->Control()->OnClickBox();
    Frame::Run(1);
    EXPECT_FALSE(grown->IsOpen());

    // Setting the field by hand goes past the module, so the count has to be asked for. Only the
    // half heart of TanTan is left, and the bonus goes without a window.
    fox->favorabilityExp = 0;
    AnimalModule->CheckAnimalFavorabilityLevel(false);
    EXPECT_FALSE(BuffModule->HasBuff("Favorability_AddIncome"));

    ItemModule->AddItem("5332", 2);
    EXPECT_TRUE(AnimalModule->GiveAnimalGift("XiaoHu", "5332"));
    // The same friend can be given two on one day here, because GiveAnimalGift does not look at
    // the daily mark. That is the part of WhyNoGift.
    EXPECT_TRUE(AnimalModule->GiveAnimalGift("XiaoHu", "5332"));
    EXPECT_FALSE(AnimalModule->GiveAnimalGift("XiaoHu", "5332"));    // there is none left
    // Two loved gifts of 12 each. The third call failed at the item and added nothing.
    EXPECT_EQ(fox->favorabilityExp, 24);
    EXPECT_EQ(AnimalModule->GetUnlockIdealGift("XiaoHu"), List<string>{"5332"});
    // Three a day less the two given. The failed one did not use up a gift.
    EXPECT_EQ(AnimalModule->GetGiftCount(), 1);
}

TEST_F(Friends, EachStepOfTheTownIsToldAsItWas) {
    AnimalModule->UnlockAnimal("TanTan");
    // Both steps are taken before any window can open, so the town is already at level 2 when the
    // first one is shown.
    for (float hearts : {80.0f, 100.0f}) AnimalModule->AddFavorability({"XiaoHu", "TanTan"}, hearts, false);
    const auto grown = FavorabilityLevelUpWindow::Instance();
    List<string> told;
    // Half a minute in steps of half a second, enough for all queued windows. A window is seen in
    // several steps, which is why AddOnce gathers the levels.
    for (int i = 0; i < 60; ++i) {
        Frame::Run(0.5f);
        if (grown->IsOpen() && !grown->Control()->param->isNpcLevelUp)
            told.AddOnce(grown->Control()->relationshipAfterLabel->CurrentText());
    }
    // A window that read the level on opening would show 2 both times. The level is therefore kept
    // when the window is queued.
    EXPECT_EQ(told, (List<string>{"1", "2"}));
}

/// One gift a day for each friend, three for all, and only in the evening.
TEST_F(Friends, GetGiftsInTheEvening) {
    const string mark = "EveningPartyRestState";
    for (auto* id : {"TanTan", "MuXu", "YuXue"}) AnimalModule->UnlockAnimal(id);
    ItemModule->AddItem("5332", 9);
    EXPECT_EQ(AnimalModule->WhyNoGift("XiaoHu"), "举办晚会时，再找小伙伴送礼吧！");
    // The mark puts the party into its rest state, the only time when gifts are taken.
    ObjectStateModule->Mark(mark);
    for (auto* id : {"XiaoHu", "TanTan", "MuXu"}) {
        EXPECT_EQ(AnimalModule->WhyNoGift(id), "") << id;
        AnimalModule->GiveAnimalGift(id, "5332");
        // Left out after the third gift, because then the used-up count is reported before the
        // friend's own daily mark.
        if (AnimalModule->GetGiftCount() > 0) EXPECT_EQ(AnimalModule->WhyNoGift(id), "今天已经送过礼物了哦！") << id;
    }
    // She has had nothing today and is refused all the same, since the three gifts are shared by
    // everybody.
    EXPECT_EQ(AnimalModule->WhyNoGift("YuXue"), "送礼次数已用完，明天再来送礼吧！");
    // The first item is one she loves and has its own line; the second gets her general thanks.
    EXPECT_EQ(AnimalModule->GetGiftThanks("XiaoHu", "5332"), "花！我要举着它们跑一圈！");
    EXPECT_EQ(AnimalModule->GetGiftThanks("XiaoHu", "5333"), "给我的？今天是什么日子？");
}
/// What the button shows is paid, once. Nobody grows beyond his limit.
TEST_F(Friends, EatFruit) {
    ItemModule->AddItem({ItemCount::Of("5311", 3), ItemCount::Of(ItemId::Coin, 1000)});
    const int coins = ItemModule->GetCoin(), power = fox->GetPower();
    AnimalModule->SetSelectAnimData_UI(fox);
    AttributesUpgradeWindow::Instance()->Show();
    Frame::Run(0.3f);
    auto fruit = AttributesUpgradeWindow::Instance()->Control();
    const auto pick = [&] { fruit->attributesUpInfos[0]->attributesUpMateriaItemSelectUI->Select(); };
    // Five clicks stop at the three fruits in the bag, and one less leaves two.
    for (int i = 0; i < 5; ++i) pick();    // there are only three
    fruit->attributesUpInfos[0]->attributesUpMateriaItemSelectUI->GetListAT()[0]->ClickLess();
    // Two fruits at 50 coins each.
    EXPECT_EQ(fruit->upgradeNeedMoney->CurrentText(), "100");
    fruit->ConfirmUpgrade();
    // The second click finds nothing selected, so neither coins nor fruit are taken again.
    fruit->ConfirmUpgrade();
    EXPECT_EQ(ItemModule->GetCoin(), coins - 100);
    EXPECT_EQ(ItemModule->GetItemCount("5311"), 1);
    // Each of the two fruits adds 5.
    EXPECT_EQ(fox->GetPower(), power + 10);

    AnimalModule->UpgradeAttributes("XiaoHu", 1000, 0, 0);
    EXPECT_EQ(fox->GetPower(), fox->PowerMax());
    // At the maximum no fruit can be picked, so the panel with the cost stays hidden.
    pick();
    EXPECT_FALSE(fruit->consumptionInfo->IsActive());
}
TEST_F(Friends, LendTheirFacesToPlayers) {
    // A known face, an empty one and an unknown one must each give a picture.
    for (auto* face : {"XiaoHu", "", "OfANewerGame"}) EXPECT_TRUE(AnimalModule->GetAvatarByAvatarId(face)) << face;
}
TEST_F(Friends, ShowEverythingToWhomTheyLike) {
    for (int count : {0, 4, 5, 9})
        for (int i = 0; i < count; ++i) {
            const float need = PlayUnitAnimationControl::NeedFavorability(i, count);
            // The first four animations are free, and from the fifth on hearts are needed. The
            // most that is asked must be within reach, hence the upper bound below.
            EXPECT_EQ(need > 0, i >= 4) << i;
            EXPECT_LE(need, AnimData::FavorabilityLevelMaxNeedExp()) << i;
        }
}

TEST_F(Friends, StarsCostWhatTheTableSays) {
    AnimalModule->LevelUpStarLevel("XiaoHu", 0);
    EXPECT_EQ(fox->StarLevel(), 0);    // nothing to pay with
    // Exactly the price of the first star is put into the bag, so afterwards no fragment may be
    // left.
    for (auto& cost : AnimalModule->GetAnimStarLevelUPDepletion("XiaoHu", 0)) ItemModule->AddItem(cost);
    AnimalModule->LevelUpStarLevel("XiaoHu", 0);
    EXPECT_EQ(fox->StarLevel(), 1);
    EXPECT_EQ(AnimalModule->GetAnimFragment("XiaoHu"), 0);
    EXPECT_EQ(AnimalModule->GetAddLevel(1, 0, 100), 2);
}

/// What biscuits would bring is tried out on a copy: nobody hears of it, and he stays as he is.
TEST_F(Friends, TryOutWithoutAnybodyHearing) {
    int levels = 0;
    AnimalModule->AnimalEvent->AddListener(AnimalEventName::LevelUp, {nullptr, [&levels](string) { ++levels; }});
    // The copy has the same id but is not the object in the record, so its gains must not reach
    // events or statistics.
    auto copy = New<AnimData>(*fox);
    copy->AddExp(100000, true);
    EXPECT_TRUE(copy->IsMaxLevel());
    EXPECT_EQ(levels, 0);
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::HaveMaxLevelAnimal), 0);
    EXPECT_EQ(GameStatisticsModule->GetNumber(GameStatisticsKey::AnimalBreakthrough), 0);
    EXPECT_EQ(fox->Level(), 1);
}

TEST_F(Friends, TellStoriesAndThankOnce) {
    const auto story = AnimalStoryCfg::Instance()->GetStoryVoBySceneUnitId("XiaoHu");
    const auto first = story->GetAnimalStoryDataByIndex(0);
    const int before = ItemModule->GetItemCount(first->StoryReward->ItemId);
    // One point short of the threshold the reward is refused. The increment further down reaches
    // it exactly, and that is enough.
    fox->favorabilityExp = float(first->Story_Favorability) - 1;
    AnimalModule->CollectStoryReward(story->StoryId, 0);
    EXPECT_FALSE(AnimalModule->CheckStoryRewardIsCollected(story->StoryId, 0));
    ++fox->favorabilityExp;
    // Only the first of the three calls pays, as the check below shows with a single reward.
    for (int i = 0; i < 3; ++i) AnimalModule->CollectStoryReward(story->StoryId, 0);
    EXPECT_EQ(ItemModule->GetItemCount(first->StoryReward->ItemId), before + first->StoryReward->Count);
    AnimalModule->CollectStoryReward(story->StoryId, 1);    // for closer friends
    // An unknown story id must give nothing and must not break the call.
    AnimalModule->CollectStoryReward("ST_Nobody", 0);
    EXPECT_EQ(ItemModule->GetItemCount(first->StoryReward->ItemId), before + first->StoryReward->Count);
}

/// Fruit makes him stronger for good, though not beyond what he can ever be.
TEST_F(Friends, KeepWhatFruitHasGiven) {
    const int power = fox->GetPower(), speed = fox->GetSpeed();
    // Three cases in one call: power rises by 5, speed gets nothing and stays, and skill stops at
    // its maximum.
    AnimalModule->UpgradeAttributes("XiaoHu", 5, 0, 100000);
    EXPECT_EQ(fox->GetPower(), power + 5);
    EXPECT_EQ(fox->GetSpeed(), speed);
    EXPECT_EQ(fox->GetSkill(), fox->SkillMax());
    // What fruit has given belongs to the saved record, so it has to survive writing and reading.
    EXPECT_EQ(FromJson<Ref<AnimalDiskData>>(ToJson(DataFactory::Instance()->animalDiskData))->GetAnimalData("XiaoHu")->GetPower(),
        power + 5);
}
