/*
 * Plays a film by loading pictures from a folder onto a RawImage, with an optional sound beside
 * them. Play, Time and Update all end in Show, which turns the time into a picture number and
 * loads only when that number changes. The frames drive the time, not the sound. The screen must
 * be set before the first picture is shown; the audioSource may be null.
 */
#include "video/VideoPlayer.h"
#include "audio/AudioSource.h"
#include "graphics/Texture.h"
#include "ui/Graphic.h"

DESCRIBE(VideoPlayer, Component, screen, audioSource);

Ref<VideoClip> VideoClip::Find(const string& path) {
    auto clip = New<VideoClip>();
    clip->path = path;
    clip->pictures = Core::ResourcesBelow(typeid(Texture), path);
    if (clip->pictures.IsEmpty()) return nullptr;
    // Text that is no number keeps the default rate, and 0 becomes 0.01, because Length divides by
    // it.
    if (auto text = LoadText(path + "/rate", ".txt"))
        clip->rate = std::max(ParseNumber<float>(Trim(*text)).value_or(clip->rate), 0.01f);
    if (Core::HasResource(typeid(AudioClip), path + "/sound")) clip->sound = Load<AudioClip>(path + "/sound");
    return clip;
}

void VideoPlayer::Clip(const Ref<VideoClip>& value) {
    clip = value;
    time = 0;
    // No picture has this number, so the next Show loads one even at time 0.
    shown = -1;
    if (audioSource) audioSource->clip = clip ? clip->sound : nullptr;
}
void VideoPlayer::Play() {
    if (!clip) return;
    if (!std::exchange(isPlaying, true) && audioSource && clip->sound) {
        audioSource->Play();
        if (time > 0) audioSource->Time(time);
    }
    Show();
}
void VideoPlayer::Pause() {
    isPlaying = false;
    if (audioSource) audioSource->Pause();
}
/// Each picture is kept no longer than it is seen: a whole film would fill the memory.
void VideoPlayer::Change(const Ref<Texture>& picture) {
    if (const auto last = std::exchange(screen->texture, picture); last && last != picture) Unload(last);
}
void VideoPlayer::Release() {
    Change(nullptr);
    screen->color.a = 0;
    shown = -1;
}
void VideoPlayer::Time(float seconds) {
    time = clip ? glm::clamp(seconds, 0.0f, clip->Length()) : 0;
    if (audioSource && isPlaying) audioSource->Time(time);
    Show();
}

void VideoPlayer::Update() {
    if (!isPlaying || !clip) return;
    time = std::min(time + Frame::deltaTime, clip->Length());
    Show();
}
void VideoPlayer::Show() {
    if (!clip) return;
    // At the end the product equals the count: 2 pictures at rate 2 give 2 after one second, cut
    // to 1.
    const int picture = std::min(int(time * clip->rate), clip->pictures.Count() - 1);
    if (std::exchange(shown, picture) == picture) return;
    Change(Load<Texture>(clip->pictures[picture]));
    screen->color.a = 1;
}
