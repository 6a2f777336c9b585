/*
 * Turns sound files into AudioData and keeps the result with the clip. A .wav is decoded at once
 * into 16 bit samples; an .ogg is merely mapped into memory, opened once for its form and length,
 * and decoded later by the voices. Loading a clip calls Data() straight away, so that length is
 * known before a source plays it, and later calls get the kept data until UnloadData drops it.
 */
#include "audio/AudioClip.h"
#include "audio/AudioVoice.h"
#include <SDL2/SDL_audio.h>
#include <boost/interprocess/file_mapping.hpp>

#define STB_VORBIS_HEADER_ONLY
#include <stb_vorbis.h>

DESCRIBE(AudioClip, Resource, (length));

/// Any .wav as 16 bit samples in one or two channels.
static void ReadWave(const string& file, AudioData& data) {
    SDL_AudioSpec form{};
    Uint8* bytes = nullptr;
    Uint32 length = 0;
    if (!SDL_LoadWAV(file.c_str(), &form, &bytes, &length))
        throw Error("the sound {0} is no wave file: {1}", file, SDL_GetError());
    const std::unique_ptr<Uint8, void (*)(Uint8*)> kept(bytes, &SDL_FreeWAV);
    data.channels = std::min(int(form.channels), 2);
    data.rate = form.freq;
    SDL_AudioCVT change{};
    if (SDL_BuildAudioCVT(&change, form.format, form.channels, form.freq, AUDIO_S16SYS, Uint8(data.channels), form.freq) < 0)
        throw Error("the sound {0} has a form that can't be played: {1}", file, SDL_GetError());
    // The conversion works in place, so the buffer must hold its largest stage: 1000 bytes of 8
    // bit sound need 2000 for 16 bit.
    std::vector<Uint8> changed(size_t(length) * size_t(std::max(change.len_mult, 1)));
    std::copy_n(bytes, length, changed.begin());
    if (change.needed) {
        change.buf = changed.data();
        change.len = int(length);
        SDL_ConvertAudio(&change);
        length = Uint32(change.len_cvt);
    }
    data.samples.resize(length / sizeof(short));
    std::memcpy(data.samples.data(), changed.data(), data.samples.size() * sizeof(short));
}

static float ReadMusic(const string& file, AudioData& data) {
    using namespace boost::interprocess;
    data.music = mapped_region(file_mapping(file.c_str(), read_only), read_only);
    int problem = 0;
    auto* decoder = stb_vorbis_open_memory(
        static_cast<const unsigned char*>(data.music.get_address()), int(data.music.get_size()), &problem, nullptr);
    if (!decoder) throw Error("the music {0} is no ogg vorbis file (fault {1})", file, problem);
    const auto info = stb_vorbis_get_info(decoder);
    const float length = stb_vorbis_stream_length_in_seconds(decoder);
    stb_vorbis_close(decoder);
    // Voices know the formats for one and two channels, and music isn't mixed down from more as a
    // wave is.
    if (info.channels > 2) throw Error("the music {0} has {1} channels: two are the most", file, info.channels);
    data.channels = info.channels;
    data.rate = int(info.sample_rate);
    return length;
}

std::shared_ptr<AudioData> AudioClip::Data() {
    if (data) return data;
    auto fresh = std::make_shared<AudioData>();
    if (EndsWith(file, ".ogg")) length = ReadMusic(file, *fresh);
    else {
        ReadWave(file, *fresh);
        // Samples count all channels: 88200 in two channels at 44100 a second last one second.
        length = float(fresh->samples.size()) / float(fresh->channels) / float(fresh->rate);
    }
    channels = fresh->channels;
    rate = fresh->rate;
    // Kept last: when reading throws, data stays empty and the next call tries again.
    return data = fresh;
}
// Voices hold a share of their own, so what sounds now goes on.
void AudioClip::UnloadData() { data = nullptr; }

static const ResourceKind<AudioClip> clips({".wav", ".ogg"}, [](const string& path, const string& file) {
    auto clip = New<AudioClip>();
    clip->path = path;
    clip->file = file;
    clip->Data();
    return clip;
});

template <> Ref<AudioClip> Load<AudioClip>(string_view path) {
    static PerGame<std::set<string, std::less<>>> missing;
    auto clip = As<AudioClip>(Core::LoadResource(typeid(AudioClip), path));
    // The set remembers the path, so a second miss inserts nothing and stays quiet.
    if (!clip && !path.empty() && missing.Get().insert(string(path)).second)
        LogWarning("there is no sound {0}: it stays silent", path);
    return clip;
}
