/*
 * These tests play a clip through the audio managers, let time go by with Frame::Run and then
 * check the volumes, events and counts of tracks that are left. They look at the product of
 * volumes on the source, at the wait for a clip's end, at fades, and at tracks that go back to a
 * pool and come out again. The managers are reached through Visitor::Audio, and the clip is the
 * same one throughout.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "save/UserData.h"
#include "sound/AudioSystem.h"

TEST(Audio, TracksFollowTheVolumes) {
    auto clip = Load<AudioClip>("Audios/Effect/Effect_Coins");
    ASSERT_TRUE(clip);
    auto sounds = Visitor::Audio->Sound();
    Visitor::UserData()->SoundVolume(0.5f);
    auto track = sounds->Play(clip, 0.8f, true);
    // The source carries the user's volume times the track's own: 0.5 * 0.8 = 0.4, and 1 * 0.8 =
    // 0.8 once the user's is back at 1.
    EXPECT_FLOAT_EQ(track->AudioSource()->volume, 0.4f);
    Visitor::UserData()->SoundVolume(1);
    EXPECT_FLOAT_EQ(track->AudioSource()->volume, 0.8f);
    EXPECT_NE(sounds->Play(clip), track);
    Frame::Run(clip->length + 0.2f);
    sounds->CheckRelease();
    EXPECT_EQ(sounds->AudioPool()->ActiveCount(), 1);    // the one that plays on and on
    HeardLog log;
    EXPECT_FALSE(sounds->Play(string("nothing")));
    EXPECT_EQ(log.Count("播放音频项未配置:nothing"), 1);
}

TEST(Audio, TellsWhenAClipHasEnded) {
    auto clip = Load<AudioClip>("Audios/Effect/Effect_Coins");
    auto track = Visitor::Audio->Sound()->CreateTrack();
    int ends = 0;
    track->AddListener(Event<Ref<SoundTrack>>(EventName::COMPLETE), {nullptr, [&](Ref<SoundTrack>) { ++ends; }});
    track->Play(clip, 1, false, 1, true);
    track->Pause();
    // The clip's whole length passes in the pause, so a wait that ran on would have counted an end
    // here.
    Frame::Run(clip->length + 0.2f);
    EXPECT_EQ(ends, 0);
    track->UnPause();
    Frame::Run(clip->length + 0.2f);
    EXPECT_EQ(ends, 1);
}

TEST(Audio, MusicChangesSoftly) {
    auto clip = Load<AudioClip>("Audios/Effect/Effect_Coins");
    auto music = Visitor::Audio->Music();
    music->FadeChangeBgm(clip, 0.4f, 1, true);
    auto first = music->DefaultBgmTrack();
    EXPECT_EQ(first->AudioSource()->volume, 0);
    Frame::Run(0.6f);
    EXPECT_EQ(first->AudioSource()->volume, 1);
    music->FadeChangeBgm(clip, 0.4f, 1, true);
    auto second = music->DefaultBgmTrack();
    EXPECT_NE(second, first);
    EXPECT_EQ(music->AudioPool()->ActiveCount(), 2);    // for a moment both sound
    Frame::Run(0.6f);
    EXPECT_EQ(music->AudioPool()->ActiveCount(), 1);
    EXPECT_EQ(second->AudioSource()->volume, 1);
}

TEST(Audio, MusicThatIsTurnedOffWhileItComesStaysOff) {
    auto music = Visitor::Audio->Music();
    music->FadeChangeBgm(Load<AudioClip>("Audios/Effect/Effect_Coins"), 0.4f, 1, true);
    Frame::Run(0.2f);
    // The fade is half way, 0.2 of 0.4 seconds. Its later steps are multiplied by 0, and
    // afterwards its end value 1 times 0.5 gives 0.5.
    music->VolumeFactor(0);
    Frame::Run(0.4f);
    const auto source = music->DefaultBgmTrack()->AudioSource();
    EXPECT_EQ(source->volume, 0);
    music->VolumeFactor(0.5f);
    EXPECT_EQ(source->volume, 0.5f);
}

TEST(Audio, AFadeEndsWithItsTrack) {
    auto clip = Load<AudioClip>("Audios/Effect/Effect_Coins");
    auto music = Visitor::Audio->Music();
    auto track = music->DefaultBgmTrack();
    track->Play(clip, 1, true);
    track->FadeOut(1);
    Frame::Run(0.2f);
    // The fade still has 0.8 seconds to go. If it outlived the despawn, the 1.2 seconds below
    // would bring the next user of the track down to 0.
    music->AudioPool()->Despawn(track);
    auto next = music->AudioPool()->Spawn();
    EXPECT_EQ(next, track);
    next->Play(clip, 1, true);
    Frame::Run(1.2f);
    EXPECT_EQ(next->AudioSource()->volume, 1);
}

TEST(Audio, APausedTrackSoundsAgainForTheNext) {
    auto clip = Load<AudioClip>("Audios/Effect/Effect_Coins");
    auto sounds = Visitor::Audio->Sound();
    auto paused = sounds->Play(clip, 1, true);
    paused->Pause();
    sounds->CheckRelease();
    EXPECT_EQ(sounds->Play(clip, 1, true), paused);
    sounds->Play(clip);    // takes back what is silent
    EXPECT_EQ(sounds->AudioPool()->ActiveCount(), 2);
}
