/*
 * Drives friends over a small walkable ground with a clock of its own, and checks where they end,
 * what they report and what they say. Most tests build a Lawn, make friends through it and move
 * time by Frame::Step or Frame::Run. Callbacks made by Note add words to one string, which Told
 * hands over and empties, so one comparison proves both the order and the number of calls. The
 * tests of feet and motions read the configured figures without a scene.
 */
#include "units/SceneUnit.h"
#include "Tests/HeardLog.h"
#include "audio/AudioSource.h"
#include "config/story/DialogueCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "figures/Skeleton.h"
#include "frame/DriverManager.h"
#include "frame/Visitor.h"
#include "navigation/Navigation.h"
#include "progress/GameStatisticsModule.h"
#include "units/UnitModule.h"

namespace {
/// A lawn for friends to walk on.
struct Lawn : ModuleControl {
    Lawn() {
        DriverManager::Instance();
        Visitor::IsReady(true);
        auto ground = New<Entity>("ground");
        ground->SetActive(false);
        // The size is set while the ground is inactive, so the surface has it by the time it is
        // switched on.
        ground->AddComponent<NavMeshSurface>()->size = {51.2f, 1, 51.2f};
        ground->SetActive(true);
        island->localRotation = {90, 0, 0};
        island->localScale = Vector3(0.5f);
    }
    Ref<SceneUnit> Friend(const string& id, Vector3 at = {5, 0, 5}, bool livesHere = false) {
        auto unit = UnitModule->CreateSceneUnit(id, island, at, livesHere, true);
        if (livesHere) unit->StopAI();    // he waits for what the test tells him
        // A frame of no length lets him start without any time passing.
        Frame::Step(0);
        return unit;
    }
    /// Writes a word down when it is called.
    Action<> Note(const string& word) {
        return {nullptr, [this, word] { told += word + ";"; }};
    }
    string Told() { return std::exchange(told, {}); }
    Ref<Entity> island = New<Entity>("island");
    string told;
};
}    // namespace

TEST(SceneUnit, WalksAndRunsAtItsOwnPace) {
    Lawn lawn;
    auto fox = lawn.Friend("XiaoHu");
    const float pace = fox->Agent()->speed;

    // The run that he gives up reports nothing: only the walk's word is expected at the end, and
    // the usual pace must be back at once.
    fox->AIRunTo({15, 0, 5}, lawn.Note("run"));
    Frame::Step();
    EXPECT_FLOAT_EQ(fox->Agent()->speed, fox->RunSpeed());
    EXPECT_TRUE(fox->IsRunMode());
    fox->AIMoveTo({5, 0, 15}, lawn.Note("walk"));    // he thinks better of it
    EXPECT_FALSE(fox->IsRunMode());
    EXPECT_FLOAT_EQ(fox->Agent()->speed, pace);
    Frame::Run(12);
    EXPECT_EQ(lawn.Told(), "walk;");
    EXPECT_LT(glm::distance(fox->Position(), Vector3(5, 0, 15)), 0.5f);

    // With steps of his own, and somebody stops him
    fox->AIMoveTo({{15, 0, 15}, 1, "normal_carry"}, lawn.Note("stopped"));
    EXPECT_EQ(fox->animCtl->GetOverwriteAnimation(AvatarActionType::Move), "normal_carry");
    Frame::Run(1);
    // The second stop finds nothing to end, so the word comes once.
    fox->AIMoveStop();
    fox->AIMoveStop();
    EXPECT_EQ(lawn.Told(), "stopped;");
    EXPECT_EQ(fox->animCtl->GetOverwriteAnimation(AvatarActionType::Move), "");
    EXPECT_FLOAT_EQ(fox->Agent()->speed, pace);

    fox->AIMoveTo({5, 0, 5}, lawn.Note("hidden"));
    // Hiding him ends the walk and calls back; showing him again doesn't resume it.
    fox->entity->SetActive(false);
    fox->entity->SetActive(true);
    const Vector3 place = fox->Position();
    Frame::Run(1);
    EXPECT_EQ(lawn.Told(), "hidden;");
    EXPECT_EQ(fox->Position(), place);
}

TEST(SceneUnit, KeepsItsPaceWhenItSetsOutAtOnce) {
    Lawn lawn;
    // Made without Friend, whose extra frame would hide the case: the walk is ordered before his
    // first frame, and his configured speed must survive the start.
    auto bear = lawn.UnitModule->CreateSceneUnit("MaiTun", lawn.island, {5, 0, 5}, false, true);
    bear->AIMoveTo({7, 0, 5}, lawn.Note("there"));
    Frame::Run(3);
    EXPECT_EQ(lawn.Told(), "there;");
    EXPECT_FLOAT_EQ(bear->Agent()->speed, SceneUnitAICfg::Instance()->GetSceneUnitSpeed("MaiTun"));
}

TEST(SceneUnit, ComesToAnEndWhereThereIsNoGround) {
    Lawn lawn;
    // This is far off the ground, so no way can be found; the walk must still report its end, and
    // he stays where he was.
    auto fox = lawn.Friend("XiaoHu", {400, 0, 400});
    fox->AIMoveTo({5, 0, 5}, lawn.Note("over"));
    EXPECT_EQ(lawn.Told(), "");    // the ground may still come in the next frame
    Frame::Step();
    Frame::Step();
    EXPECT_EQ(lawn.Told(), "over;");
    EXPECT_LT(glm::distance(fox->Position(), Vector3(400, 0, 400)), 0.01f);

    HeardLog log{"无法瞬移到无限大的位置"};
    fox->AIFlashTo({std::numeric_limits<float>::infinity(), 0, 0}, lawn.Note("flash"));
    EXPECT_EQ(lawn.Told(), "flash;");
    EXPECT_LT(glm::distance(fox->Position(), Vector3(400, 0, 400)), 0.01f);
}

TEST(SceneUnit, GlidesStraightAndLooksAhead) {
    Lawn lawn;
    auto fox = lawn.Friend("XiaoHu");
    fox->MoveByPointList({}, lawn.Note("nowhere"));
    EXPECT_EQ(lawn.Told(), "nowhere;");
    // The time for one leg of 10. The checks come after 0.5, 1.5 and 2.5 legs: at x 10 on the way
    // out, on the way back, and past the end at 2.
    const float seconds = 10 / fox->RunSpeed();
    fox->Agent()->speed = 1;    // doesn't matter here
    fox->MoveByPointList({{15, 0, 5}, {5, 0, 5}}, lawn.Note("there"));
    Frame::Run(seconds / 2);
    EXPECT_NEAR(fox->Position().x, 10, 0.5f);
    EXPECT_EQ(fox->GetAvatar()->localScale.x, -1);    // to the right
    Frame::Run(seconds);
    EXPECT_EQ(fox->GetAvatar()->localScale.x, 1);
    EXPECT_EQ(lawn.Told(), "");
    Frame::Run(seconds);
    EXPECT_EQ(lawn.Told(), "there;");
}

TEST(SceneUnit, TheNextMotionEndsTheLastOne) {
    Lawn lawn;
    auto fox = lawn.Friend("XiaoHu");
    fox->PlayAnimation("act_greet", lawn.Note("greeted"));
    fox->PlayAnimation("act_emoji_happy", lawn.Note("laughed"));
    EXPECT_EQ(lawn.Told(), "greeted;");
    Frame::Run(6);
    EXPECT_EQ(lawn.Told(), "laughed;");
}

TEST(SceneUnit, GreetsWithOneCall) {
    const auto isHeard = [] { return FindAllInScene<AudioSource>().Any([](auto& source) { return source->IsPlaying(); }); };
    Lawn lawn;
    auto fox = lawn.Friend("XiaoHu");
    fox->PlayAnimation("act_greet");
    EXPECT_TRUE(isHeard());
    Frame::Run(1);
    EXPECT_FALSE(isHeard());
    fox->PlayAnimation("act_greet", {}, false, true);
    EXPECT_FALSE(isHeard());
}

TEST(SceneUnit, AnswersOneTapASecond) {
    Lawn lawn;
    auto fox = lawn.Friend("XiaoHu");
    const auto taps = [] { return ModuleControl::GameStatisticsModule->GetNumber(GameStatisticsKey::Interaction); };
    const int before = taps();
    fox->ClickSceneUnit();
    Frame::Run(0.5f);
    fox->ClickSceneUnit();
    EXPECT_EQ(taps() - before, 1);
    // Now 1.1 seconds after the first tap but 0.6 after the ignored one, so this also shows that
    // ignored taps don't renew the pause.
    Frame::Run(0.6f);
    fox->ClickSceneUnit();
    EXPECT_EQ(taps() - before, 2);
    // Longer than the pause, so that the refusal below must come from the prohibition.
    Frame::Run(1.2f);
    fox->ProhibitInteraction(true);
    fox->ClickSceneUnit();
    EXPECT_EQ(taps() - before, 2);
}

TEST(SceneUnit, SaysAllThatHeKnowsBeforeHeRepeatsHimself) {
    Lawn lawn;
    auto fox = lawn.Friend("XiaoHu");
    auto lines = DialogueCfg::Instance()->GetClickTalks("XiaoHu");
    lines.AddRange(DialogueCfg::Instance()->GetDayTalks("XiaoHu"));
    HeardLog log;
    // As many turns as there are lines, so each must come exactly once; a second showing would
    // mean that another was left out.
    for (int i = 0; i < lines.Count(); ++i) fox->TriggerIdleAnimation();
    for (auto& id : lines) EXPECT_EQ(log.Count("显示对话气泡：" + DialogueCfg::Instance()->GetData(id)->MessageLC()), 1) << id;
}

TEST(SceneUnit, TumbroHasNoWishAndTalksAllTheSame) {
    Lawn lawn;
    auto cloud = lawn.Friend("Tumbro");
    HeardLog log;
    cloud->TriggerFavorabilityAnimation();
    EXPECT_EQ(log.Count("显示对话气泡："), 1);
    // Placeholders for missing talk open with this bracket, so one bubble without it is a real
    // line.
    EXPECT_EQ(log.Count("显示对话气泡：【"), 0);
}

TEST(SceneUnit, GreetsWhoComesTowardsHim) {
    Lawn lawn;
    auto fox = lawn.Friend("XiaoHu", {5, 0, 5}), rabbit = lawn.Friend("MuXu", {2.5f, 0, 5});
    fox->canPlayMeetAnim = rabbit->canPlayMeetAnim = true;
    fox->LookToPoint({0, 0, 5});
    rabbit->LookToPoint({9, 0, 5});
    // Up to 40 seconds, because a friend looks for meetings once in 30.
    for (int i = 0; i < 100 && !fox->prohibitInteraction; ++i) Frame::Run(0.4f);
    EXPECT_TRUE(fox->prohibitInteraction && rabbit->prohibitInteraction);
    // This is less than the 8 seconds that Meet waits at the longest, so the greetings themselves
    // must have freed them.
    Frame::Run(5);
    EXPECT_FALSE(fox->prohibitInteraction || rabbit->prohibitInteraction);

    fox->Meet(rabbit);
    rabbit->entity->Destroy();    // moves into his house
    // Past that limit: the vanished rabbit can't be counted on to report, and the delay has to
    // free the fox.
    Frame::Run(9);
    EXPECT_FALSE(fox->prohibitInteraction);
}

TEST(SceneUnit, StandsNeitherInAHouseNorInAFriend) {
    Lawn lawn;
    auto fox = lawn.Friend("XiaoHu", {5, 0, 5}, true), rabbit = lawn.Friend("MuXu", {5, 0, 6}, true);
    fox->AIMoveTo({5, 0, 5.2f}, {});
    auto house = New<Entity>("house");
    house->Position({5, 0, 5.5f});
    // Covers x from 2 to 8 and z from 2.5 to 8.5, so both stand inside and have to move.
    house->AddComponent<NavMeshObstacle>()->size = {6, 2, 6};
    Frame::Run(2);
    for (auto& unit : {fox, rabbit}) EXPECT_TRUE(unit->IsReachable(unit->Position())) << unit->sceneUnitId;
    EXPECT_GT(glm::distance(fox->Position(), rabbit->Position()), 1);
    // Whoever came to stand there while she was away
    rabbit->entity->SetActive(false);
    fox->SetPosition(rabbit->Position(), false);
    // Enabling her calls MakeRoom, which is what takes her away from the fox.
    rabbit->entity->SetActive(true);
    EXPECT_GT(glm::distance(fox->Position(), rabbit->Position()), 1);
}

/// How far a foot slides over the ground while it stands there, at the friend's own pace.
static float Sliding(const string& id, const char* leg) {
    static constexpr float Scale = 2, Ground = 0.015f, Moment = 0.01f;
    const auto data = SceneUnitCfg::Instance()->GetUnitAni(id);
    const auto walk = data->FindAnimation("normal_walk");
    const float pace = SceneUnitAICfg::Instance()->GetSceneUnitSpeed(id);
    auto figure = New<Skeleton>(data);
    optional<float> cameDown;
    float most = 0;
    // Two rounds, so that a step which runs across the end of the motion is measured whole.
    for (float time = 0; time < 2 * walk->duration; time += Moment) {
        figure->Pose(walk, std::fmod(time, walk->duration));
        const Vector2 sole = figure->FindBone(leg)->ToWorld({0, -0.5f});
        if (sole.y > Ground) {
            cameDown.reset();
            continue;
        }
        // Where the foot is in the scene: its offset in the scaled figure less the way the body
        // has gone. At pace 2 the body covers 0.2 in 0.1 seconds, so sole.x must grow by 0.1 for
        // the place to stay the same.
        const float place = Scale * sole.x - pace * time;    // he looks and walks to the left
        if (!cameDown) cameDown = place;
        most = std::max(most, std::abs(place - *cameDown));
    }
    return most;
}
TEST(SceneUnit, FeetStandStill) {
    for (auto& row : SceneUnitCfg::Instance()->ConfigList())
        for (auto leg : {"leg_near", "leg_far"})
            EXPECT_LT(Sliding(row->SceneUnitId, leg), 0.2f) << row->SceneUnitId << " " << leg;
}
TEST(SceneUnit, EachHasWaysOfHisOwn) {
    const auto rows = SceneUnitCfg::Instance()->ConfigList();
    for (auto motion : {"normal_idle", "normal_walk", "act_greet"}) {
        std::set<string> seen;
        for (auto& row : rows) {
            string keys;
            // The key values become one text, such as "0,1 2,3 "; an equal text from another
            // friend makes insert report false.
            for (auto& line : SceneUnitCfg::Instance()->GetUnitAni(row->SceneUnitId)->FindAnimation(motion)->lines)
                for (auto& value : line.keys.values) keys += Format("{0},{1} ", value.x, value.y);
            EXPECT_TRUE(seen.insert(keys).second) << row->SceneUnitId << " has the " << motion << " of somebody else";
        }
    }
    for (auto& row : rows)
        for (auto& own : row->SpecialAnims)
            EXPECT_TRUE(SceneUnitCfg::Instance()->GetUnitAni(row->SceneUnitId)->FindAnimation(own))
                << row->SceneUnitId << " " << own;
}

TEST(SceneUnit, AGroupHasItsMembersOnce) {
    Lawn lawn;
    auto row = SceneUnitCfg::Instance()->GetData("XiaoHu");
    row->ChildGroup = {"MuXu", "YuXue", "MuDun"};
    auto group = lawn.Friend("XiaoHu");
    // A second set-up, which InitChildGroup must answer with no new members.
    group->Init(true);
    // The row belongs to the shared configuration, so it is emptied before the checks, where
    // ASSERT could leave early.
    row->ChildGroup.Clear();
    ASSERT_EQ(group->ChildUnits().Count(), 3);
    EXPECT_LT(glm::distance(group->ChildUnits()[2]->Position(), Vector3(7, 0, 3)), 0.01f);
}

TEST(UnitModule, FindsTheLastOfAName) {
    Lawn lawn;
    auto place = [](const string& name) {
        auto object = New<Entity>(name);
        object->AddComponent<ActionPoint>()->SetId("P_Well");
        return object;
    };
    auto first = place("first"), second = place("second");
    auto found = [] {
        auto point = ModuleControl::UnitModule->GetIdObject<ActionPoint>("P_Well");
        return point ? point->Name() : "";
    };
    EXPECT_EQ(found(), "second");
    // The id exists, but on another type of component, and the search respects the type.
    EXPECT_FALSE(ModuleControl::UnitModule->GetIdObject<SceneUnitIDObject>("P_Well"));
    second->Destroy();
    Frame::Step();
    EXPECT_EQ(found(), "first");
    EXPECT_EQ(first->GetComponent<ActionPoint>()->GetIdWithoutFix(), "Well");
}
