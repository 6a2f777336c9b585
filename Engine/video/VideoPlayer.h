#pragma once
#include "core/Core.h"

struct AudioClip;
struct AudioSource;
struct RawImage;
struct Texture;

/// A film: a folder of numbered pictures, which may hold sound.wav, and rate.txt with the pictures a second.
struct VideoClip : Object {
    static constexpr int FramesPerSecond = 25;
    static Ref<VideoClip> Find(const string& path);    // below Assets/; none when there is no such folder
    float Length() const { return float(pictures.Count()) / rate; }
    int FrameCount() const { return std::max(1, int(std::ceil(Length() * FramesPerSecond))); }
    string path;
    List<string> pictures;
    float rate = 10;
    Ref<AudioClip> sound;
};

/// Shows a film on the image of its object, in the game's time.
struct VideoPlayer : Component {
    void Clip(const Ref<VideoClip>& value);    // from its beginning, once it plays
    const Ref<VideoClip>& Clip() const { return clip; }
    void Play();
    void Pause();
    void Release();    // nothing of the last film is left to see
    bool IsPlaying() const { return isPlaying; }
    float Time() const { return time; }
    void Time(float seconds);
    int Frame() const { return std::min(int(time * VideoClip::FramesPerSecond + 0.01f), FrameCount() - 1); }
    void Frame(int value) { Time(float(value) / VideoClip::FramesPerSecond); }
    int FrameCount() const { return clip ? clip->FrameCount() : 0; }
    void Update() override;

    Ref<RawImage> screen;
    Ref<AudioSource> audioSource;
private:
    void Show();
    void Change(const Ref<Texture>& picture);
    Ref<VideoClip> clip;
    bool isPlaying = false;
    float time = 0;
    int shown = -1;
};
