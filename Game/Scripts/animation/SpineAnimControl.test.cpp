/*
 * Checks playing by name, track and position, as well as listeners, skins and reloads, on a small
 * skeleton written as text. Puppet builds the figure and gathers callbacks in a log: Note makes an
 * action that adds a word, and Take returns the log and empties it, so each check sees only what
 * came since the last one. Time moves only through the Frame calls, and the expected strings
 * follow from the lengths of the motions: 1 s for "rest" and "wave", 0.5 s for "jump".
 */
#include "animation/SpineAnimControl.h"
#include "Tests/HeardLog.h"
#include "animation/StateTriggers.h"
#include "figures/SkeletonAnimation.h"
#include "figures/SkeletonGraphic.h"
#include "frame/DriverManager.h"

namespace {
/// One that swings its arm for a second and claps in the middle.
struct Puppet {
    Puppet() {
        DriverManager::Instance();
        auto data = New<SkeletonData>();
        // The clap carries its own text, "loud", while its number 3 comes from the declaration of
        // the event. Both are expected together further down.
        data->Read("bone root 0 0\nbone arm root 100 -200\nslot arm arm -\nskin winter arm=arm_winter\nevent Clap int=3\n"
                   "anim rest 1\n  arm rot 0:0\nanim wave 1\n  arm rot 0:0 1:90\n  @0.5 Clap loud\nanim jump 0.5\n  root pos "
                   "0:0,0 0.5:0,-10\n");
        figure = New<Entity>("puppet")->AddComponent<SkeletonAnimation>();
        figure->skeletonData = data;
        figure->Initialize();
        Frame::Step(0);
    }
    Action<> Note(const string& word) {
        return {nullptr, [this, word] { log += word + ";"; }};
    }
    string Take() { return std::exchange(log, {}); }
    Ref<SkeletonAnimation> figure;
    string log;
};
}    // namespace

TEST(SpineAnimControl, AMotionOnShowGoesOn) {
    Puppet puppet;
    EXPECT_TRUE(SpineAnimControl::PlayAnimation(puppet.figure, "wave", true, puppet.Note("round")));
    // The two refused requests must leave no callback behind, or "never" would turn up in the log.
    EXPECT_FALSE(SpineAnimControl::PlayAnimation(puppet.figure, "wave", false, puppet.Note("never")));
    EXPECT_FALSE(SpineAnimControl::PlayAnimation(puppet.figure, 4, "wave", false, puppet.Note("never")));
    // In 2.1 s the loop of 1 s comes round twice, and the completion action is heard each time,
    // not just once.
    Frame::Run(2.1f);
    EXPECT_EQ(puppet.Take(), "round;round;");
    EXPECT_TRUE(SpineAnimControl::PlayAnimation(puppet.figure, "", false));
    EXPECT_FALSE(puppet.figure->state->Current(0));

    auto first = SpineAnimControl::GetOrCreateAnimCtl(puppet.figure);
    EXPECT_EQ(SpineAnimControl::GetOrCreateAnimCtl(puppet.figure), first);
    // Removal has to end the old controller for good: the next request must give a different
    // entity.
    SpineAnimControl::Remove(puppet.figure);
    EXPECT_FALSE(SpineAnimControl::GetOrCreateAnimCtl(puppet.figure) == first);
    EXPECT_FALSE(SpineAnimControl::PlayAnimation(nullptr, "wave", true));
}

TEST(SpineAnimControl, EachTrackKnowsWhatFollowsItsOwnMotion) {
    Puppet puppet;
    auto ctl = SpineAnimControl::GetOrCreateAnimCtl(puppet.figure);
    int ends = 0;
    ctl->AddCompleteListener({nullptr, [&](Ref<TrackEntry>) { ++ends; }});
    ctl->SetAnimation(1, "jump", false);
    ctl->Controller()->SetAnimOnComplete(1, "wave", puppet.Note("wave"));    // "jump" plays on
    ctl->SetAnimation(0, "wave", false, puppet.Note("body"));
    // Two motions end in this time, "jump" at 0.5 s and "wave" at 1 s, yet the listener is to
    // count one end and only "body" may reach the log.
    Frame::Run(1.1f);
    EXPECT_EQ(puppet.Take(), "body;");
    EXPECT_EQ(ends, 1);
    // A motion that the skeleton does not have throws; it is not silently skipped.
    EXPECT_THROW(ctl->SetAnimation(0, "fly", false), Error);
}

TEST(SpineAnimControl, FindsItsPlaceInAMotion) {
    Puppet puppet;
    auto ctl = SpineAnimControl::GetOrCreateAnimCtl(puppet.figure);
    ctl->SetAnimation(0, "wave", true);
    ctl->SetAnimation(2, "rest", true);
    // At 30 frames a second, frame 15 is 0.5 s. Track 2 is read to show that the move is not
    // limited to track 0.
    ctl->GotoAndPlayFrame(15);
    EXPECT_FLOAT_EQ(puppet.figure->state->Current(2)->trackTime, 0.5f);
    // A share above 1 is held at the end of the motion: 1 s, not 1.5 s.
    ctl->GotoAndStopPercent(1.5f);
    EXPECT_FLOAT_EQ(ctl->CurrentTime(), 1);
    // The figure is stopped, so half a second later it is still at 1 s, which is frame 30.
    Frame::Run(0.5f);
    EXPECT_EQ(ctl->CurrentFrame(), 30);
    // Sets the figure moving again. A second later it is near 2 s, about frame 60, while the
    // motion itself has 30.
    ctl->Controller()->TimeScale(1);
    Frame::Run(1);
    EXPECT_GT(ctl->CurrentFrame(), ctl->TotalFrame());    // a loop counts on
}

TEST(SpineAnimControl, ANewFigureIsHeardOnce) {
    Puppet puppet;
    auto ctl = SpineAnimControl::GetOrCreateAnimCtl(puppet.figure);
    const SpineEventHandle hear{nullptr, [&](Ref<SpineEventData> event) {
        puppet.log += Format("{0} {1} {2};", event->eventName, event->stringValue, event->intValue);
    }};
    // Adding, removing and adding again must leave the handle registered once.
    ctl->AddAnimationEventListener(hear);
    ctl->RemoveAnimationEventListener(hear);
    ctl->AddAnimationEventListener(hear);
    ctl->SetAnimation(0, "rest", true);
    // The listener has to outlive the reload without being doubled: a lost one would drop the clap
    // from the log, a second one would repeat it.
    SpineAnimControl::ReloadAnimation(puppet.figure);
    Frame::Step(0);
    ctl->SetAnimation(0, "wave", false, puppet.Note("end"));
    Frame::Run(1.1f);
    EXPECT_EQ(puppet.Take(), "Clap loud 3;end;");

    ctl->ChangeSkin("winter");
    // A reset without a new asset keeps the skin that was chosen.
    ctl->Reset();
    EXPECT_EQ(ctl->CurrentSkin(), "winter");
    // An unknown skin throws and leaves the current one in place.
    EXPECT_THROW(ctl->ChangeSkin("summer"), Error);
    EXPECT_EQ(ctl->CurrentSkin(), "winter");
}

TEST(SpineAnimControl, TheSameInAWindow) {
    // Both errors are provoked below: the first by a component that is no figure, the second by an
    // SkAnimData without a target.
    HeardLog log{"SpineEntity不支持该组件", "未设置target"};
    Puppet puppet;
    auto graphic = New<Entity>("picture")->AddComponent<SkeletonGraphic>();
    graphic->skeletonData = puppet.figure->skeletonData;
    graphic->Initialize();
    SpineAnimControl::PlayAnimation(graphic, "wave", false, puppet.Note("end"));
    EXPECT_EQ(graphic->startingAnimation, "wave");    // also after a reset
    // The completion action given before the reload must still arrive: "wave" lasts 1 s, and "end"
    // is expected after 1.1 s.
    SpineAnimControl::ReloadAnimation(graphic);
    Frame::Run(1.1f);
    EXPECT_EQ(puppet.Take(), "end;");

    auto other = New<Entity>("chair")->AddComponent<TriggerObject>();
    New<SpineEntity>(other)->SetAnimation(0, "wave", false);    // nothing happens
    SkAnimData use;
    EXPECT_FALSE(use.Controller());
    use.target = graphic;
    use.anims = {"wave"};
    EXPECT_EQ(use.Controller()->SkeletonComponent(), Ref<SkeletonComponent>(graphic));
    // Indexes -1 and 1 lie outside a list of one and add nothing, so the sum is just the entry at
    // 0.
    EXPECT_EQ(use.GetAnim(-1) + use.GetAnim(1) + use.GetAnim(0), "wave");
}

TEST(StateTriggers, AMotionTurnsItselfOff) {
    Puppet puppet;
    auto trigger = puppet.figure->AddComponent<SKAnimTrigger>();
    trigger->turnOn = "jump";
    trigger->turnOff = "wave";
    trigger->autoTurnOff = true;
    trigger->onFinishHandles.Add(puppet.Note("done"));
    trigger->offFinishHandles.Add(puppet.Note("off"));
    trigger->TurnOn();
    EXPECT_FALSE(trigger->IsTurnOn());    // it does not know its figure
    trigger->skAnim = puppet.figure;
    trigger->TurnOn();
    // "jump" is over at 0.5 s, which gives "done". The trigger then plays "wave" by itself, and
    // that ends at about 1.5 s, within the second run.
    Frame::Run(0.6f);
    EXPECT_EQ(puppet.Take(), "done;");
    Frame::Run(1.1f);
    EXPECT_EQ(puppet.Take(), "off;");
}
