/*
 * Checks the timing of sources by moving the game's clock with Frame::Run and Frame::Step and
 * reading IsPlaying and Time, not what the device plays. The cases cover the end of a clip,
 * pauses, a hidden game, loops, switching the object off and on, and a missing sound. They need
 * the game's own files under Audios, and the last case loads that whole folder.
 */
#include "audio/AudioSource.h"
#include "core/Log.h"
#include <gtest/gtest.h>

namespace {

struct Box {
    Ref<AudioSource> source = New<Entity>("box")->AddComponent<AudioSource>();
};

const string Short = "Audios/Effect/CloseWindow", Music = "Audios/BGM/Fanfare_Level";

}    // namespace

TEST(Audio, ASoundEndsByTheGamesClock) {
    Box box;
    auto& source = box.source;
    source->Play();
    EXPECT_FALSE(source->IsPlaying());    // nothing to play
    for (auto& path : {Short, Music}) {
        source->clip = Load<AudioClip>(path);
        ASSERT_TRUE(source->clip) << path;
        const float length = source->clip->length;
        ASSERT_GT(length, 0.1f);
        source->Play();
        EXPECT_TRUE(source->IsPlaying());
        Frame::Run(length / 2);
        EXPECT_NEAR(source->Time(), length / 2, 0.05f);
        source->Pause();
        EXPECT_FALSE(source->IsPlaying());
        // A whole length passes while paused; the clock must stay at the half, or the checks below
        // would find the clip ended.
        Frame::Run(length);
        source->UnPause();
        EXPECT_TRUE(source->IsPlaying());
        // Stops 0.1 seconds before the end, and the next run goes 0.1 past it, which leaves room
        // for frames that don't fit evenly.
        Frame::Run(length / 2 - 0.1f);
        EXPECT_TRUE(source->IsPlaying());
        Frame::Run(0.2f);
        EXPECT_FALSE(source->IsPlaying());
    }
    source->Play();
    Scene::TellPause(true);    // also while nobody sees the game
    Frame::Run(source->clip->length + 0.1f);
    EXPECT_FALSE(source->IsPlaying());
    Scene::TellPause(false);
    source->loop = true;
    source->Play();
    // Starts 0.02 seconds before the end, so one second must lead over it and wrap; without the
    // loop the source would have stopped.
    source->Time(source->clip->length - 0.02f);
    Frame::Run(1);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_LT(source->Time(), 1.1f);
}

TEST(Audio, WhatAPressBeginsIsHeardFromItsFirstMoment) {
    Box box;
    box.source->clip = Load<AudioClip>(Music);
    box.source->Play();    // a press comes before its frame's time is counted, and that has passed before
    Frame::Step(0.1f);
    EXPECT_EQ(box.source->Time(), 0);
    Frame::Step(0.1f);
    EXPECT_FLOAT_EQ(box.source->Time(), 0.1f);
}

TEST(Audio, FollowsItsObject) {
    Box box;
    box.source->clip = Load<AudioClip>(Music);
    box.source->entity->SetActive(false);
    box.source->Play();
    EXPECT_FALSE(box.source->IsPlaying());
    box.source->entity->SetActive(true);    // plays on awake
    EXPECT_TRUE(box.source->IsPlaying());
    box.source->entity->SetActive(false);
    EXPECT_FALSE(box.source->IsPlaying());
    box.source->playOnAwake = false;
    box.source->entity->SetActive(true);
    EXPECT_FALSE(box.source->IsPlaying());
    box.source->PlayOneShot(Load<AudioClip>(Short));
    EXPECT_TRUE(box.source->IsPlaying());
    // Long enough for the short sound to end, after which no run is left.
    Frame::Run(3);
    EXPECT_FALSE(box.source->IsPlaying());
}

TEST(Audio, AMissingSoundIsReportedOnce) {
    int lines = 0;
    // Adds 1 for a line that names the path. No earlier test in the same game may ask for this
    // path, or its report is already spent.
    const Action<LogLine> count{nullptr, [&lines](const LogLine& line) { lines += Contains(line.text, "Audios/Nowhere"); }};
    LogSink::Add(count);
    EXPECT_FALSE(Load<AudioClip>("Audios/Nowhere"));
    EXPECT_FALSE(Load<AudioClip>("Audios/Nowhere"));
    LogSink::Remove(count);
    EXPECT_EQ(lines, 1);
}

TEST(Audio, EverySoundOfTheGameCanBeRead) {
    const auto clips = LoadFolder<AudioClip>("Audios");
    EXPECT_GT(clips.Count(), 100);
    for (auto& clip : clips) EXPECT_GT(clip->length, 0.02f) << clip->path;
}
