/*
 * Runs single tasks and whole behaviour trees on a puppet friend and checks how they end. Most
 * tests hand one line of tree text to Play, which wraps it so that the variable outcome tells
 * success from failure, then let frames pass and read it again with After. The puppet doesn't walk
 * by itself: the test calls its stored callback to let it arrive. Units, orders and listeners go
 * into shared modules, so the deliveries can be watched from outside, through marks, tips and
 * positions.
 */
#include "units/ai/UnitTasks.h"
#include "Tests/HeardLog.h"
#include "Tests/Town.h"
#include "behaviour/BehaviorTree.h"
#include "config/KeyRecords.h"
#include "config/items/ItemCfg.h"
#include "figures/SkeletonAnimation.h"
#include "player/PlayerModule.h"
#include "progress/OrderModule.h"
#include "ui/TipsModule.h"
#include "units/UnitModule.h"
#include "units/ai/AIDirectorTree.h"

namespace {
/// A fox who goes nowhere by itself: it writes down where it is sent, and arrives when the test says so.
struct Puppet : SceneUnit {
    void OnAwake() override {
        // A real skeleton is loaded, so the animation names and lengths used below are those of
        // the fox.
        figure = New<Entity>("figure", entity)->AddComponent<SkeletonAnimation>();
        figure->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
        figure->Initialize();
        animCtl->idle = "normal_idle";
        animCtl->move = "normal_walk";
        animCtl->Init(this, figure);
    }
    string Plays() const {
        // An empty entry on the track counts as playing nothing.
        auto entry = figure->state->Current(0);
        return entry && !entry->IsEmpty() ? entry->animation->name : string();
    }
    void OnAIMoveTo(const AIMoveData& data, const Action<>& onMoveEnd) override {
        // Kept as the offset from where it stands now, not as a place, so the tests can compare
        // steps directly.
        way.Add(data.position - entity->Position());
        arrived = onMoveEnd;
    }
    // The callback is taken out before it is called, so one that sends the puppet off again keeps
    // its new arrival.
    void OnAIMoveStop() override { std::exchange(arrived, {})(); }
    void OnAIFlashTo(Vector3 position, const Action<>& success) override {
        entity->Position(position);
        success();
    }
    List<Vector3> way;
    Action<> arrived;
    Ref<SkeletonAnimation> figure;
};

struct FriendTasks : testing::Test, ModuleControl {
    FriendTasks() {
        // The tree has to wait until Play has given it a task and a target.
        tree->startWhenEnabled = false;
        unit->aiDirectorTree = New<AIDirectorTree>(unit, nullptr);    // only for what he remembers
        UnitModule->AddUnit(unit);
    }
    /// "+" when the tree has succeeded after so many seconds, "-" when it has failed, "" while it runs.
    string Play(const string& task, float seconds = 0.05f) {
        auto asset = New<ExternalBehavior>();
        // The sequence reaches "+" only when the task succeeds; otherwise the selector goes on to
        // "-". The task may bring more lines: those indented by two spaces join the same sequence,
        // as in the delivery test below.
        asset->Read("any\n seq\n  " + task + "\n  set outcome +\n set outcome -");
        tree->External(asset);
        // Tasks that name no target use this variable.
        tree->SetVariable("Target", Ref<StaticObject>(unit));
        tree->EnableBehavior();
        Frame::Run(seconds);
        return tree->GetVariable<string>("outcome");
    }
    string After(float seconds) {
        Frame::Run(seconds);
        return tree->GetVariable<string>("outcome");
    }
    // The order of these three matters: unit and tree are components of object, so it must be made
    // first.
    Ref<Entity> object = New<Entity>("friend");
    Ref<Puppet> unit = object->AddComponent<Puppet>();
    Ref<BehaviorTree> tree = object->AddComponent<BehaviorTree>();
};
struct LoadedTown {
    LoadedTown() { Town::Load(); }
    // As a member it exists before the constructor body loads the town, so it hears what is logged
    // meanwhile.
    HeardLog log{"key is null", "SceneUnitVO为空"};    // the town asks who he is
};
// LoadedTown comes first among the bases, so the town stands before the friend is made.
struct FriendsInTown : LoadedTown, FriendTasks {};
}    // namespace

TEST_F(FriendTasks, StrollWithinTheirRange) {
    // The goal is drawn by chance, hence many tries. The outcome stays empty because nobody has
    // let the puppet arrive.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(Play("BDAIMoveAction range=3,2"), "");
    for (auto& step : unit->way) {
        // The range isn't symmetric: with 3 the steps go from -3 to 2, with 2 from -2 to 1.
        EXPECT_TRUE(step.x >= -3 && step.x <= 2 && step.z >= -2 && step.z <= 1) << step.x << " " << step.z;
        EXPECT_EQ(step.x, std::floor(step.x));
    }
    std::exchange(unit->arrived, {})();
    EXPECT_EQ(After(0.05f), "+");

    // The steps of the first part must not be counted with those of the friend who has his own
    // row.
    unit->way.Clear();
    unit->sceneUnitId = "XiaoHu";    // his row in SceneUnitAI says how far he goes
    for (int i = 0; i < 40; ++i) Play("BDAIMoveAction range=1,1");
    // With range=1,1 alone no step could be longer than 1, so a longer one shows that the row was
    // used.
    EXPECT_TRUE(unit->way.Any([](auto& step) { return std::abs(step.x) > 1; }));
    EXPECT_FALSE(unit->way.Any([](auto& step) { return std::abs(step.x) > 14 || std::abs(step.z) > 14; }));

    New<Entity>("place", object)->Position({7, 0, 7});
    Play("BDAIMoveAction toPos=@place");
    // The puppet still stands at the origin, so the step equals the place itself.
    EXPECT_EQ(unit->way.Last(), Vector3(7, 0, 7));
}

TEST_F(FriendsInTown, FollowTheStreetToWhichTheyHaveCome) {
    const auto ground = GroundObjectMap::Instance();
    // A road of more than 20 cells leaves room for the three steps below.
    const auto street = ground->roadMapList.Find([&](auto& cell) { return ground->GetRoad(cell).Count() > 20; });
    object->Position(ground->GetWorldPos(street) + Vector3(0, 0, 50));
    // A finished walk comes before each question about the road, so that the friend has arrived at
    // his new place.
    const auto stroll = [&] {
        Play("BDAIMoveAction range=1,1");
        std::exchange(unit->arrived, {})();
    };
    stroll();
    EXPECT_EQ(Play("BDAIMoveRoadAction gridStep=3"), "-");    // he stands in the grass
    object->Position(ground->GetWorldPos(street));
    stroll();
    EXPECT_EQ(Play("BDAIMoveRoadAction gridStep=3"), "");
    for (int i = 0; i < 3; ++i) {
        // The puppet has to be moved by hand, and before it reports its arrival: the next step is
        // measured from where it stands then.
        object->Position(object->Position() + unit->way.Last());
        std::exchange(unit->arrived, {})();
    }
    // Three arrivals complete gridStep=3.
    EXPECT_EQ(After(0.05f), "+");
    EXPECT_NE(unit->roadGridPos, street);
    EXPECT_TRUE(ground->roadMapList.Contains(unit->roadGridPos));
}

TEST_F(FriendTasks, RememberAndAsk) {
    EXPECT_EQ(Play("BDAIHasAIMark key=mood"), "+");
    // The mark stays with the unit, so it outlives the tree that Play replaces.
    EXPECT_EQ(Play("BDAIMark key=mood value=merry"), "+");
    EXPECT_EQ(Play("BDAIHasAIMark key=mood"), "-");
    EXPECT_EQ(Play("BDAIHasAIMark key=mood value=merry"), "+");

    EXPECT_EQ(Play("BDOneRunCondition"), "+");
    EXPECT_EQ(Play("BDOneRunCondition"), "-");    // the same place in the same tree
    EXPECT_EQ(Play("BDCDTimeCheck"), "+");
    EXPECT_EQ(Play("BDCDTimeCheck firstEnterFailure=1"), "-");
    EXPECT_EQ(Play("BDCDTimeCheck cdTime=0.5"), "+");
    // The tree is started again without a new asset, so the same task keeps its time. After the
    // yes it is asked at about 0.05, 0.35 and 0.65 s. Only the last is past 0.5, and it succeeds
    // because the refusals haven't renewed the interval.
    tree->EnableBehavior();
    EXPECT_EQ(After(0.3f), "-");
    tree->EnableBehavior();
    EXPECT_EQ(After(0.3f), "-");
    tree->EnableBehavior();
    EXPECT_EQ(After(0.1f), "+");
}

TEST_F(FriendTasks, PlayAndWait) {
    unit->sceneUnitId = "XiaoHu";
    EXPECT_EQ(Play("BDAIPlayAnimationAction animationName=act_greet"), "");    // 1.6 s
    EXPECT_EQ(unit->Plays(), "act_greet");
    // 0.05 and 1.7 s together are more than the 1.6 s of the greeting.
    EXPECT_EQ(After(1.7f), "+");
    EXPECT_EQ(Play("BDAIPlayAnimationAction animationName=act_greet"), "");
    unit->figure->state->ClearAll();    // something else has cut it short
    EXPECT_EQ(After(2), "+");
    // Play isn't used here, so the old "+" has to be wiped by hand.
    tree->SetVariable("outcome", string());
    tree->DisableBehavior();
    tree->EnableBehavior();
    EXPECT_EQ(After(1), "");    // the next one lasts all the same
    // A looped motion has no end of its own; duration sets it. It still runs at 1.9 s and is over
    // at 2.1 s.
    EXPECT_EQ(Play("BDAIPlayAnimationAction animationName=normal_dance loop=1 duration=2", 1.9f), "");
    EXPECT_EQ(After(0.2f), "+");
    // With nowComplete the task succeeds at once, though the motion loops.
    EXPECT_EQ(Play("BDAIPlayAnimationAction animationName=normal_sit loop=1 nowComplete=1"), "+");
}

TEST_F(FriendTasks, ANodeWithoutFigureSaysSoAndWaits) {
    HeardLog log{"没有找到AI源目标"};
    tree->SetVariable("Nobody", Ref<StaticObject>());
    EXPECT_EQ(Play("BDAIPlayAnimationAction target=$Nobody animationName=act_greet"), "");
    // The complaint comes once, not with each frame, and names the node's own comment.
    EXPECT_EQ(log.Count("没有找到AI源目标,播放动画 ==> act_greet"), 1);
}

TEST_F(FriendTasks, HopOnACurve) {
    auto stone = New<Entity>("stone")->AddComponent<ActionPoint>();
    stone->id = "P_Stone";
    // Registered under its id, so that "#P_Stone" in the tree finds it.
    UnitModule->AddIdObject(stone);
    stone->entity->Position({4, 0, 0});
    EXPECT_EQ(Play("BDSceneUnitJumpToPoint toPoint=#P_Stone time=1", 0.5f), "");
    // Half of the time is half of the way: 2 of 4 units, give or take a frame.
    EXPECT_NEAR(unit->Position().x, 2, 0.1f);
    stone->entity->Position({6, 0, 0});    // it moves on, and he still meets it
    EXPECT_EQ(After(0.6f), "+");
    EXPECT_EQ(unit->Position(), Vector3(6, 0, 0));
}

TEST(FriendTrees, AreWellWritten) {    // a fault would stand in the log
    const auto trees = LoadFolder<ExternalBehavior>("AI");
    // Without this an empty folder would pass the test.
    EXPECT_GT(trees.Count(), 3);
    for (auto& asset : trees) {
        auto tree = New<Entity>(asset->path)->AddComponent<BehaviorTree>();
        tree->External(asset);
        EXPECT_FALSE(tree->Tasks().IsEmpty());
    }
}

// ---- an order is delivered

TEST_F(FriendTasks, TheCarrierStopsBesideHisFriend) {
    unit->sceneUnitId = "XiaoHu";
    unit->entity->Position({20, 0, 10});
    auto post = New<Entity>("post");
    auto carrier = New<Entity>("Carrier", post), home = New<Entity>("Home", post);
    auto delivery = post->AddComponent<BehaviorTree>();
    auto asset = New<ExternalBehavior>();
    asset->Read("seq\n"
                " BDWorkMoveToOrderNpc orderNpc=XiaoHu moveObject=@Carrier ownerPos=@Home speed=10\n"
                " wait 1\n"
                " BDWorkMoveToOrderNpc orderNpc=XiaoHu moveObject=@Carrier ownerPos=@Home speed=10 isBack=1");
    delivery->External(asset);
    // The way is about 19 units, so at speed 10 he arrives after 1.9 s. At 2.5 s the tree is in
    // its wait, before the way back.
    Frame::Run(2.5f);
    // From the friend at (20, 0, 10): 3 less in x, as he comes from the left, 3.3 lower, and 2
    // less in z.
    EXPECT_EQ(carrier->Position(), Vector3(17, -3.3f, 8));
    EXPECT_EQ(carrier->localScale.x, -1);    // he looks at his friend, on his right
    unit->entity->DestroyNow();              // who leaves the island
    // The way home needs no friend. It begins at about 2.9 s and takes another 1.9 s, well within
    // this time.
    Frame::Run(4);
    EXPECT_EQ(carrier->Position(), home->Position());
}

TEST(BirdPost, ServesAllWhoWait) {
    New<Entity>("camera")->AddComponent<Camera>()->entity->tag = "MainCamera";
    auto& orders = ModuleControl::OrderModule;
    for (const char* id : {"XiaoHu", "TanTan", "MuXu"}) {
        auto one = New<Entity>(id)->AddComponent<Puppet>();
        one->sceneUnitId = id;
        one->entity->Position({10, 0, 0});
        ModuleControl::UnitModule->AddUnit(one);
        orders->orderEffects.Add(New<OrderEffect>())->npcId = id;
    }
    // Nobody with this id is on the island, so the order must be dropped for the queue to become
    // empty.
    orders->orderEffects.Add(New<OrderEffect>())->npcId = "Nobody";
    auto post = New<Entity>("post");
    New<Entity>("Home", post);
    auto carrier = New<Entity>("Carrier", post);
    post->AddComponent<BehaviorTree>()->External(Load<ExternalBehavior>("AI/Work/Order"));
    string held;
    orders->OrderEvent->AddListener(
        OrderEventName::OrderMarkChanged, {nullptr, [&](string id) { held += id + (orders->HasOrderMark(id) ? "+" : "-"); }});
    Frame::Run(20);
    // Each friend is held and released before the next one's turn, in the order of the queue.
    EXPECT_EQ(held, "XiaoHu+XiaoHu-TanTan+TanTan-MuXu+MuXu-");
    EXPECT_TRUE(orders->orderEffects.IsEmpty());
    EXPECT_EQ(carrier->Position(), Vector3(0));
}

TEST_F(FriendTasks, AFriendWaitsForHisDeliveryAndThrowsUpThePay) {
    unit->sceneUnitId = "XiaoHu";
    // The further lines join Play's sequence, so the friend is held for a second and then
    // released.
    EXPECT_EQ(Play("BDWorkStopNPCAction npcId=XiaoHu isStop=1\n  wait 1\n  BDWorkStopNPCAction npcId=XiaoHu isStop=0"), "");
    EXPECT_TRUE(OrderModule->HasOrderMark("XiaoHu"));
    EXPECT_EQ(After(1.1f), "+");
    EXPECT_FALSE(OrderModule->HasOrderMark("XiaoHu"));
    Play("BDWorkStopNPCAction npcId=XiaoHu isStop=1\n  wait 9");
    // The release can't come from the tree's next nodes, as it is still in its wait. It comes from
    // the end of the tree.
    tree->entity->SetActive(false);    // the post is put away while its bird is on its way
    EXPECT_FALSE(OrderModule->HasOrderMark("XiaoHu"));
    tree->entity->SetActive(true);

    auto camera = New<Entity>("camera")->AddComponent<Camera>();
    camera->entity->tag = "MainCamera";
    auto effect = New<OrderEffect>();
    // Item and count are joined by "#", and the pairs are separated by ";".
    effect->rewardItems = ConfigUtil::ParserToKeyDatas<ItemCount>("5003#4;5001#20");
    OrderModule->orderEffects.Add(effect);
    List<string> shown;
    TipsModule->TipsEvent->AddListener(TipsEventName::ShowGetItemTips,
        {nullptr, [&](Ref<ShowGetItemTipsData> tip) { shown.Add(Format("{0} {1}", tip->ItemId, tip->Count)); }});
    EXPECT_EQ(Play("BDWorkPlayOrderRewardEffect npcId=XiaoHu"), "+");
    // The first run has taken the effect from the queue. An empty queue is no failure.
    EXPECT_EQ(Play("BDWorkPlayOrderRewardEffect npcId=XiaoHu"), "+");    // nothing is left to show
    EXPECT_EQ(shown, (List<string>{"5003 4", "5001 20"}));
    // Gives the tips time to run, so that a late payment would be noticed too.
    After(2);
    EXPECT_EQ(PlayerModule->GetUISubsValue(ItemId::Exp), 0);    // the bar has had it long ago
    EXPECT_EQ(Play("BDWorkPlayOrderRewardEffect npcId=Nobody"), "-");
}
