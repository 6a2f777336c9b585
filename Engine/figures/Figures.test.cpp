/*
 * Tests figures from the text of their motions up to what is drawn. The first tests use a Puppet,
 * a tiny figure whose news is written into a log, so that poses and the order of events can be
 * compared exactly. Others load the game's own figures and check loading, drawing, followers of
 * bones, and that the motions and pictures the game asks for are there.
 */
#include "core/Log.h"
#include "figures/SkeletonAnimation.h"
#include "figures/SkeletonGraphic.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "resources/Resources.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"

namespace {

// Angles change their sign on reading, so -90 in "wave" is 90 in the skeleton. "point" has no
// length, the edge case for ends and queues.
const char* Small = R"(
bone root 0 0
bone arm root 100 -200
slot arm arm -
event Clap int=3 audio=Effect/Clap
anim rest 1
  arm rot 0:0
anim wave 1
  arm move 0:0 0.5:-90,100 1:0
  @0.5 Clap loud
  @0.9 call OnWaved 7
anim point 0
  arm rot 0:-40
anim wave2 = wave
)";

struct Puppet {
    explicit Puppet(string_view text = Small) {
        data->Read(text);
        state = New<AnimationState>(data);
        skeleton = New<Skeleton>(data);
        // Without a mix each motion takes over at once, so a test can expect whole values. Tests
        // of fading set their own.
        state->defaultMix = 0;
        state->onComplete += {nullptr, [this](Ref<TrackEntry> entry) { log += "complete " + entry->animation->name + ";"; }};
        state->onEnd += {nullptr, [this](Ref<TrackEntry> entry) { log += "end " + entry->animation->name + ";"; }};
        state->onEvent +=
            {nullptr, [this](Ref<TrackEntry>, Ref<SkeletonEvent> event) { log += event->name + " " + event->stringValue + ";"; }};
    }
    // Tell comes last, so what a listener starts is seen from the next step on. With no object the
    // calls of the clips, like OnWaved, go nowhere.
    void Go(float seconds) {
        state->Advance(seconds);
        state->Apply(*skeleton);
        skeleton->UpdateWorld();
        state->Tell(nullptr);
    }
    float Arm() { return skeleton->FindBone("arm")->rotation; }
    // Empties the log too, so each check sees only what happened since the one before.
    string Take() { return std::exchange(log, {}); }

    Ref<SkeletonData> data = New<SkeletonData>();
    Ref<AnimationState> state;
    Ref<Skeleton> skeleton;
    string log;
};

}    // namespace

TEST(Figures, TellsWhatAMotionComesBy) {
    Puppet puppet;
    puppet.state->Set(0, "wave", true);
    puppet.Go(0.5f);
    // The step ends exactly on the event, and the end of a step belongs to it.
    EXPECT_EQ(puppet.Take(), "Clap loud;");
    EXPECT_NEAR(puppet.Arm(), 90, 0.01f);    // clockwise in the file is to the right here
    // The rest place of 100 and the move of 100 make 200, which is 2 in the world.
    EXPECT_NEAR(puppet.skeleton->FindBone("arm")->WorldPlace().x, 2, 0.001f);
    // From 0.5 to 1.1 the motion passes its end, but not the Clap again.
    puppet.Go(0.6f);
    EXPECT_EQ(puppet.Take(), "complete wave;");
    puppet.Go(1);
    // From 1.1 to 2.1 it passes 1.5 and then 2.
    EXPECT_EQ(puppet.Take(), "Clap loud;complete wave;");    // each time round
    puppet.state->Set(0, "point", false);                    // as short as a motion can be
    puppet.Go(0.04f);
    // Set notes the end of "wave" at once, and the step after it notes that "point" is complete,
    // hence this order.
    EXPECT_EQ(puppet.Take(), "end wave;complete point;");
    puppet.Go(5);
    // A motion that doesn't loop completes once, however long it then stands.
    EXPECT_EQ(puppet.Take(), "");
    EXPECT_NEAR(puppet.Arm(), 40, 0.01f);    // it holds its end
    EXPECT_THROW(puppet.state->Set(0, "", false), Error);
    EXPECT_THROW(puppet.state->Queue(0, "fly", false), Error);
}

// A full turn ends where it began, so fading it out must not be seen.
TEST(Figures, RollOverAndGoOn) {
    Puppet puppet(R"(
bone root 0 0
bone arm root 100 -200
anim roll 1
  root rot even 0:0 1:-360
anim rest 1
  arm rot 0:0
)");
    puppet.state->Set(0, "roll", false);
    puppet.Go(0.25f);
    const auto root = puppet.skeleton->FindBone("root");
    EXPECT_NEAR(root->rotation, 90, 0.01f);    // as fast at its end as in the middle
    puppet.Go(0.75f);
    puppet.state->defaultMix = 1;
    // "rest" doesn't move the root, so the roll fades there by its share alone. At 0.8, mixing
    // plainly from 0 to 360 would give 288; taking the shorter way keeps it at a whole turn.
    puppet.state->Set(0, "rest", true);
    for (int i = 0; i < 5; ++i) {
        puppet.Go(0.2f);
        EXPECT_NEAR(std::remainder(root->rotation, 360.0f), 0, 0.01f);    // it doesn't roll back
    }
}

TEST(Figures, ALoopGoesOnForDays) {
    auto figure = New<Entity>("fox")->AddComponent<SkeletonAnimation>();
    figure->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
    figure->Initialize();
    figure->AnimationName("normal_walk");
    const auto entry = figure->state->Current(0);
    // Near 259200 a float moves in steps of 1/64, and a frame of 1/144 is less than half of that:
    // added to such a time it would vanish.
    entry->trackTime = 3 * 24 * 3600;
    // This step folds the long time back into the motion. The next one can then be measured.
    Frame::Step(1 / 144.0f);
    const float before = entry->AnimationTime();
    Frame::Step(1 / 144.0f);
    // The remainder is there because the loop may start anew between the two.
    EXPECT_NEAR(std::remainder(entry->AnimationTime() - before, entry->animation->duration), 1 / 144.0f, 1e-4f);
}

// The listener calls Set in the middle of Tell. The end of "wave" that this causes is told by the
// next step, after the completion.
TEST(Figures, ACompletionMayPlayOnItsTrack) {
    Puppet puppet;
    puppet.state->onComplete += {nullptr, [&](Ref<TrackEntry> entry) {
        if (entry->animation->name == "wave") puppet.state->Set(0, "rest", true);
    }};
    puppet.state->Set(0, "wave", false);
    // 30 steps of 0.04 make 1.2 seconds, past the end of "wave" at 1.
    for (int i = 0; i < 30; ++i) puppet.Go(0.04f);
    EXPECT_EQ(puppet.state->Current(0)->animation->name, "rest");
    EXPECT_EQ(puppet.Take(), "Clap loud;complete wave;end wave;");
}

TEST(Figures, TracksCoverAndFade) {
    Puppet puppet;
    puppet.state->Set(0, "rest", true);
    puppet.Go(0);
    // Tracks 1 to 3 are made along with it and stay free, which Advance and Apply have to pass
    // over.
    puppet.state->Set(4, "point", false);
    puppet.Go(0);
    EXPECT_NEAR(puppet.Arm(), 40, 0.01f);
    puppet.state->SetEmpty(4, 0.2f);
    puppet.Go(0.1f);
    // Half of the 0.2 seconds has gone, so half of the 40 degrees is left.
    EXPECT_NEAR(puppet.Arm(), 20, 0.01f);
    puppet.Go(0.2f);
    // The step before ended the fade, and this one frees the track.
    puppet.Go(0.04f);
    EXPECT_NEAR(puppet.Arm(), 0, 0.01f);
    EXPECT_FALSE(puppet.state->Current(4));
    puppet.state->SetMix("rest", "point", 1);
    puppet.state->Set(0, "point", false);
    puppet.Go(0.5f);
    // The pair's own second counts and not the default of 0: after half of it the arm is halfway
    // from 0 to 40.
    EXPECT_NEAR(puppet.Arm(), 20, 0.01f);
    puppet.state->Queue(0, "wave", false);
    // "point" has no length, so its end has already passed and "wave" begins in this step.
    puppet.Go(0.5f);
    EXPECT_EQ(puppet.state->Current(0)->animation->name, "wave");
    puppet.state->ClearAll();
    // A track that is cleared gives nothing back to rest, unlike one that is emptied.
    const float left = puppet.Arm();
    puppet.Go(1);
    EXPECT_EQ(puppet.Arm(), left);    // nothing moves a free figure
    // Pose needs no track, and starts from the setup pose and not from what was left.
    puppet.skeleton->Pose(puppet.data->FindAnimation("wave"), 0.5f);
    EXPECT_NEAR(puppet.Arm(), 90, 0.01f);
}

TEST(Figures, ABrokenFileNamesItsLines) {
    auto data = New<SkeletonData>();
    string message;
    try {
        data->Read("bone root 0 0\nbone a nowhere 1 2\nanim walk 1\n  root rot 0.5:1 0.2:2\n  tail rot 0:1\nslot x root -\nwhat "
                   "is this");
    } catch (const Error& error) { message = error.what(); }
    for (auto* part : {"line 2: there is no bone nowhere", "line 4:", "no part tail", "line 7: what is unknown"})
        EXPECT_TRUE(Contains(message, part)) << part << " in " << message;
    EXPECT_EQ(data->slots.size(), 1u);
}

/// Nobody sees a friend half dressed, not even when he blinks for the first time.
TEST(Figures, AreSeenAsAWholeOrNotAtAll) {
    auto object = New<Entity>("fox");
    // The figure is switched on only when it has its data, so that it starts with it.
    object->SetActive(false);
    auto fox = object->AddComponent<SkeletonAnimation>();
    fox->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
    object->SetActive(true);
    int waits = 0;
    // Pictures are finished a little at a time, to look at the figure in between. The limit ends
    // the test if they never come.
    for (; fox->Drawn().IsWaiting() && waits < 1000; ++waits) {
        EXPECT_TRUE(fox->Drawn().IsEmpty());
        Sprite::Finish(0.01f);
    }
    EXPECT_GT(waits, 0);    // his pictures are read and painted beside the game
    EXPECT_GE(fox->skeleton->Pieces().size(), 7u);
    // Once it is drawn, there is a quad for every piece.
    EXPECT_EQ(fox->Drawn().quads.size(), fox->skeleton->Pieces().size());
    const auto eyes = [&] { return fox->skeleton->slots[size_t(fox->skeletonData->FindSlot("eyes"))].picture; };
    const int open = eyes();
    fox->skeleton->Pose(fox->skeletonData->FindAnimation("normal_idle"), 2.0f);
    EXPECT_NE(eyes(), open);
    // The new picture of the eyes must be ready already, or the whole figure would vanish for a
    // moment.
    EXPECT_FALSE(fox->Drawn().IsWaiting());
}

TEST(Figures, AreSeenWhateverHappensMeanwhile) {
    const HeardLog errors{"torn.png is left out"};
    const auto folder = std::filesystem::temp_directory_path() / Format("figure{0}", getpid());
    std::filesystem::create_directories(folder / "late");
    // Begins like a PNG but holds no picture, so reading it has to fail.
    std::ofstream(folder / "torn.png") << "\x89PNG and then nothing";
    std::ofstream(folder / "whole.svg")
        << R"(<svg viewBox="0 0 8 8" xmlns="http://www.w3.org/2000/svg"><rect width="8" height="8"/></svg>)";
    // Each of these happens while the pictures are on their way, and none may lose the good one or
    // leave the figure waiting.
    const std::pair<const char*, void (*)()> cases[] = {{"nothing", [] {}}, {"the device is lost", [] { Screen::LoseDevice(); }},
        {"unused assets go", [] { UnloadUnused(); }},
        {"a package comes", [] { AssetFolders::Add(AssetFolders::All()[0] / "late"); }},
        {"somebody can't wait", [] { Load<Sprite>("whole"); }}};
    for (auto& [name, happen] : cases) {
        Core::BeginFreshGame();
        AssetFolders::Add(folder);
        const auto object = New<Entity>("puppet");
        object->SetActive(false);
        const auto puppet = object->AddComponent<SkeletonAnimation>();
        puppet->skeletonData = New<SkeletonData>();
        // Of the three slots only the first has a usable picture; the second is torn and the third
        // doesn't exist. So one quad is expected in the end.
        puppet->skeletonData->Read(
            "bone root 0 0\nslot a root whole\nslot b root torn\nslot c root nowhere\nanim rest 1\n  root rot 0:0");
        object->SetActive(true);
        for (int step = 0; step < 6; ++step) {    // he is read, then painted, then seen
            puppet->Drawn();
            // Repeated in the first three steps to strike at different stages. The later steps run
            // undisturbed, so that the figure can recover.
            if (step < 3) happen();
            Sprite::Finish();
        }
        EXPECT_EQ(puppet->Drawn().quads.size(), 1u) << name;
    }
    std::filesystem::remove_all(folder);
}

/// What the code asks every friend for must be there, or whoever waits for its end waits for ever.
TEST(Figures, EveryFriendKnowsAllMotions) {
    const auto friends = LoadFolder<SkeletonData>("SceneUnit");
    // Without this an empty folder would pass, as the loop would have nothing to check.
    ASSERT_GE(friends.Count(), 26);
    for (auto& figure : friends) {
        if (Contains(figure->path, "FeiLong")) continue;
        for (auto* name :
            {"normal_idle", "normal_walk", "act_greet", "normal_greet", "act_emoji_happy", "act_emoji_grieve", "act_emoji_anger",
                "act_emoji_surprise", "act_emoji_heart", "act_click1", "act_click2", "act_click3", "normal_eager",
                "normal_winidle", "normal_fail", "normal_failidle", "normal_run_normal", "normal_run_mud", "normal_run_weighted",
                "normal_run_weighted_idle", "normal_win", "act_workstart", "act_work", "act_workend", "normal_work"})
            EXPECT_TRUE(figure->FindAnimation(name)) << figure->path << " " << name;
        for (auto* bone : {"root", "HeadEffect", "BodyEffect"})
            EXPECT_GE(figure->FindBone(bone), 0) << figure->path << " " << bone;
        EXPECT_TRUE(figure->FindSkin("default"));
        for (int i = 0; i < int(figure->pictures.size()); ++i) {
            const string path = figure->PicturePath(i, nullptr);
            // "-" stands for no picture and needs no file.
            EXPECT_TRUE(figure->pictures[size_t(i)] == "-" || FindFile(path, ".svg")) << path;
        }
    }
}

TEST(Figures, AFigureInTheScene) {
    auto object = New<Entity>("fox");
    object->localPosition = {5, 0, 0};
    auto figure = object->AddComponent<SkeletonAnimation>();
    figure->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
    int rebuilds = 0;
    figure->onRebuild += {nullptr, [&] { ++rebuilds; }};
    figure->Initialize();
    figure->AnimationName("normal_walk");
    const auto entry = figure->state->Current(0);
    // Naming the motion that already plays must not start it again, or code that does so in every
    // frame would hold it at its beginning.
    figure->AnimationName("normal_walk");
    figure->AnimationName("normal_fly");
    EXPECT_EQ(figure->state->Current(0), entry);    // the same or an unknown one changes nothing
    Frame::Run(0.2f);
    EXPECT_GT(entry->trackTime, 0.1f);

    auto hat = New<Entity>("hat", object);
    auto follower = hat->AddComponent<BoneFollower>();
    // A bone the figure doesn't have is refused, and the caller hears of it.
    EXPECT_FALSE(follower->SetBone("wing"));
    EXPECT_TRUE(follower->SetBone("HeadEffect"));
    EXPECT_NEAR(hat->Position().x, 4.9f, 0.3f);
    EXPECT_NEAR(hat->Position().y, 3, 0.3f);
    figure->AnimationName("");
    // An empty name stops the motion at once and frees the track.
    EXPECT_FALSE(figure->state->Current(0));
    figure->skeletonData = Load<SkeletonData>("SceneUnit/Owl/Owl_SkeletonData");
    figure->Initialize();
    // One for each Initialize; the follower needs it to find its bone in the new skeleton.
    EXPECT_EQ(rebuilds, 2);
    Frame::Run(0.1f);
    EXPECT_NEAR(hat->Position().y, 3, 0.3f);    // it follows the new one
}

TEST(Figures, AHatInAWindowSitsOnTheHead) {
    auto object = New<Entity>("fox");
    auto figure = object->AddComponent<SkeletonGraphic>();
    figure->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
    figure->Initialize();
    auto hat = New<Entity>("hat", object);
    hat->AddComponent<BoneFollower>()->SetBone("HeadEffect");
    EXPECT_NEAR(hat->localPosition.y, 300, 30);    // 100 units of the interface for one of the figure
    // PlaceOf and the follower must agree, or things placed by the one would sit beside things
    // placed by the other.
    EXPECT_EQ(figure->PlaceOf(*figure->skeleton->FindBone("HeadEffect")).y, hat->Position().y);
}
