/*
 * Plays sounds through OpenAL. The game's thread makes voices, sets them and moves ended ones to a
 * ringing list until they are silent; a worker thread opens the device, decodes music ahead of it
 * and notices when it is lost. A sound kept whole sits in buffers shared by the voices of its
 * clip, while music has a Stream with its own decoder. The lock guards the list of streams and
 * what the worker waits for. After a loss the voices must go before StartAnew lets the worker
 * close the old device and open another.
 */
#include "audio/AudioVoice.h"
#include "resources/Resources.h"
#include <AL/al.h>
#include <AL/alext.h>
#include <condition_variable>
#include <dlfcn.h>
#include <thread>

#define STB_VORBIS_HEADER_ONLY
#include <stb_vorbis.h>

/// Music on its way: a thread keeps some buffers ahead of the device, so that a slow frame is never heard.
struct AudioVoice::Stream {
    static constexpr int Buffers = 4;
    static constexpr int BuffersPerSecond = 4;

    // The decoder reads from the mapped file, so it is closed here, before the member data lets go
    // of it. The buffers are left to ~AudioVoice, which checks that the device is open.
    ~Stream() {
        if (decoder) stb_vorbis_close(decoder);
    }

    /// Decodes the next piece. False at the end.
    bool Fill(ALuint buffer) {
        const int channels = data->channels, wanted = data->rate / BuffersPerSecond;
        std::vector<short> piece(size_t(wanted * channels));
        int frames = 0;
        // A loop goes back to the start and fills up the same piece, so the seam has no gap. If
        // nothing comes right after the rewind there is nothing to play, and wasAtStart ends what
        // would go round forever.
        for (bool wasAtStart = false; frames < wanted;) {
            const int read = stb_vorbis_get_samples_short_interleaved(
                decoder, channels, piece.data() + frames * channels, (wanted - frames) * channels);
            frames += read;
            if (read > 0) {
                wasAtStart = false;
                continue;
            }
            if (!loop || wasAtStart) break;
            stb_vorbis_seek_start(decoder);
            wasAtStart = true;
        }
        if (frames == 0) return false;
        // Fades in over a fiftieth of a second: at 44100 that is 882 frames, in stereo 1764
        // samples, the first multiplied by 0.
        if (std::exchange(isResumed, false))    // in the middle of a wave it would click
            for (int i = 0, last = std::min(frames, data->rate / 50) * channels; i < last; ++i)
                piece[size_t(i)] = short(piece[size_t(i)] * i / last);
        if (isMono && channels == 2)
            for (int i = 0; i < frames; ++i) piece[size_t(i)] = short((piece[size_t(2 * i)] + piece[size_t(2 * i + 1)]) / 2);
        const int kept = isMono ? 1 : channels;
        alBufferData(buffer, kept == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, piece.data(), frames * kept * int(sizeof(short)),
            data->rate);
        return true;
    }

    // Runs on the worker with the lock held. Played buffers come back to free, get the next pieces
    // and are queued again; one that Fill left empty stays in free.
    void Serve() {
        ALint done = 0, queued = 0, state = 0;
        alGetSourcei(source, AL_BUFFERS_PROCESSED, &done);
        for (; done > 0; --done) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(source, 1, &buffer);
            free.push_back(buffer);
        }
        while (!free.empty() && !hasEnded) {
            if (!Fill(free.back())) {
                hasEnded = true;
                break;
            }
            alSourceQueueBuffers(source, 1, &free.back());
            free.pop_back();
        }
        alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        if (queued > 0 && state != AL_PLAYING) alSourcePlay(source);    // new, or it had run dry
    }

    std::shared_ptr<AudioData> data;
    stb_vorbis* decoder = nullptr;
    ALuint source = 0;
    ALuint buffers[Buffers] = {};
    std::vector<ALuint> free;
    bool isMono = false;
    bool hasEnded = false;
    bool isResumed = false;
    // Atomic, as the game's thread sets it without the lock while the worker decodes.
    std::atomic<bool> loop = false;
};

namespace {

void SayNothing(const char*, int, const char*, int, const char*, ...) {}

struct Device {
    enum State { Closed, Opening, Open, Lost, Missing };
    // Goes from Closed to Opening to Open. A loss makes it Lost until StartAnew says Opening
    // again. Missing follows a failed try, which the worker repeats, and the end of the worker.
    std::atomic<State> state = Closed;
    std::atomic<bool> isQuitting = false;
    bool hasEnded = false;
    std::thread worker;
    std::mutex lock;    // of the streams
    std::condition_variable change;
    std::vector<AudioVoice::Stream*> streams;
    std::vector<std::shared_ptr<AudioVoice>> ringing;
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    int openings = 0;    // what is on the device belongs to one of them
    bool isReported = false;

    /// Never destroyed: sounds may end after main().
    static Device& Get() {
        static Device& device = *new Device;
        return device;
    }

    template <class F> static F OfAlsa(const char* name) {
        static void* alsa = dlopen("libasound.so.2", RTLD_LAZY);
        return alsa ? reinterpret_cast<F>(dlsym(alsa, name)) : nullptr;
    }
    /// On a machine without a sound card the libraries below would fill the terminal: one line of ours is enough.
    static void Quieten() {
        setenv("ALSOFT_LOGLEVEL", "0", 0);
        using Handler = void (*)(const char*, int, const char*, int, const char*, ...);
        if (auto set = OfAlsa<int (*)(Handler)>("snd_lib_error_set_handler")) set(&SayNothing);
    }
    bool Enter() {
        device = alcOpenDevice(nullptr);
        context = device ? alcCreateContext(device, nullptr) : nullptr;
        // What was opened before a failure stays in the members; Work calls Leave in both cases.
        if (!context || !alcMakeContextCurrent(context)) return false;
        // AudioSource works out the loss over distance itself; the position is left for the side
        // alone.
        alDistanceModel(AL_NONE);
        ++openings;
        return true;
    }
    void Leave() {
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(std::exchange(context, nullptr));
        if (device) alcCloseDevice(std::exchange(device, nullptr));
    }
    bool IsConnected() const {
        ALCint isConnected = ALC_TRUE;
        alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        return isConnected;
    }
    void Serve() {
        std::unique_lock guard(lock);
        state = Open;
        while (!isQuitting && IsConnected()) {
            for (auto* stream : streams) stream->Serve();
            // Waiting frees the lock, so voices can join and leave. 50 milliseconds are far less
            // than the four quarter seconds of music that are queued at pitch 1.
            change.wait_for(guard, std::chrono::milliseconds(50));
        }
        if (isQuitting) return;
        state = Lost;
        change.wait(guard, [this] { return isQuitting || state != Lost; });    // voices still hold it
    }
    /// Headphones are plugged in and out, and the system's sound may start anew: the game is heard on what there is now.
    void Work() {
        Quieten();
        while (!isQuitting) {
            if (Enter()) Serve();
            else {
                std::unique_lock guard(lock);
                state = Missing;
                change.wait_for(guard, std::chrono::seconds(3), [this] { return isQuitting.load(); });
                if (auto forget = OfAlsa<int (*)()>("snd_config_update_free_global")) forget();    // which cards there were
            }
            Leave();
        }
        std::lock_guard guard(lock);
        state = Missing;
        hasEnded = true;
        change.notify_all();
    }
    void Start() {
        state = Opening;
        if (const auto wishes = FindFile("Audios/device", ".conf")) setenv("ALSOFT_CONF", wishes->c_str(), 0);
        worker = std::thread([this] { Work(); });
        on_exit([](int code, void*) { Get().Close(code); }, nullptr);
    }
    void Close(int code) {
        // Before the lock is taken: the destructor of a voice with a stream locks it too, and
        // would wait forever.
        ringing.clear();
        std::unique_lock guard(lock);
        isQuitting = true;
        change.notify_all();
        // All is saved, and the window has gone: a sound server that hangs must not hold the rest
        if (!change.wait_for(guard, std::chrono::seconds(2), [this] { return hasEnded; })) std::_Exit(code);
        guard.unlock();
        worker.join();
    }
};

}    // namespace

AudioData::~AudioData() {
    auto& device = Device::Get();
    // Names from an earlier opening went with its context; deleting them now could hit new buffers
    // with the same numbers.
    if (device.state == Device::Open && opening == device.openings) alDeleteBuffers(2, buffers);
}

bool AudioVoice::IsPossible() {
    auto& device = Device::Get();
    if (Frame::isVirtual) return false;
    if (device.state == Device::Closed) device.Start();
    if (device.state == Device::Missing && !std::exchange(device.isReported, true))
        LogWarning("there is no sound device: the game goes on silently");
    return device.state == Device::Open;
}

bool AudioVoice::AreLost() { return Device::Get().state == Device::Lost; }
void AudioVoice::StartAnew() {
    auto& device = Device::Get();
    // Cleared while the state is still Lost, so the destructors don't touch the device, and
    // outside the lock, which they take themselves.
    device.ringing.clear();
    {
        std::lock_guard guard(device.lock);
        device.state = Device::Opening;
    }
    device.change.notify_all();
}

std::shared_ptr<AudioVoice> AudioVoice::Start(const std::shared_ptr<AudioData>& data, bool hasPlace, double at, bool loop) {
    auto& device = Device::Get();
    ALuint source = 0;
    alGenSources(1, &source);
    if (!source) return nullptr;
    auto voice = std::make_shared<AudioVoice>();
    voice->source = source;
    voice->data = data;
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    if (data->music.get_size() == 0) {
        // OpenAL gives a direction to sounds of one channel, not of two, so stereo from a place
        // uses the mixed buffer, index 1.
        const bool isMixed = hasPlace && data->channels == 2;
        // A clip filled in opening 1 and played in opening 2 forgets its old buffers here and is
        // filled anew below.
        if (std::exchange(data->opening, device.openings) != device.openings) data->buffers[0] = data->buffers[1] = 0;
        auto& buffer = data->buffers[isMixed];
        if (!buffer) {
            alGenBuffers(1, &buffer);
            auto fill = [&](int channels, const std::vector<short>& samples) {
                alBufferData(buffer, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                    int(samples.size() * sizeof(short)), data->rate);
            };
            if (isMixed) {
                std::vector<short> mixed(data->samples.size() / 2);
                for (size_t i = 0; i < mixed.size(); ++i) mixed[i] = short((data->samples[2 * i] + data->samples[2 * i + 1]) / 2);
                fill(1, mixed);
            } else fill(data->channels, data->samples);
        }
        alSourcei(source, AL_BUFFER, ALint(buffer));
        alSourcei(source, AL_LOOPING, loop);
        alSourcef(source, AL_SEC_OFFSET, float(at));
        return voice;
    }
    auto stream = std::make_unique<Stream>();
    stream->decoder = stb_vorbis_open_memory(
        static_cast<const unsigned char*>(data->music.get_address()), int(data->music.get_size()), nullptr, nullptr);
    if (!stream->decoder) return nullptr;
    // Counted in frames: 2.5 seconds at 44100 are 110250.
    if (at > 0) stb_vorbis_seek(stream->decoder, unsigned(at * data->rate));
    stream->isResumed = at > 0;
    stream->data = data;
    stream->source = source;
    stream->isMono = hasPlace;
    stream->loop = loop;
    alGenBuffers(Stream::Buffers, stream->buffers);
    stream->free.assign(stream->buffers, stream->buffers + Stream::Buffers);
    voice->stream = std::move(stream);
    return voice;
}

AudioVoice::~AudioVoice() {
    auto& device = Device::Get();
    if (stream) {
        // Under the lock the worker can't be in the middle of serving this stream when it goes.
        std::lock_guard guard(device.lock);
        std::erase(device.streams, stream.get());
    }
    if (device.state != Device::Open) return;
    alSourceStop(source);
    // Before the buffers: one that is still in use by a source can't be deleted. The member data
    // goes after this body, so the clip's buffers outlast the source too.
    alDeleteSources(1, &source);
    if (stream) alDeleteBuffers(Stream::Buffers, stream->buffers);
}

void AudioVoice::Set(float gain, float pitch, float side, bool loop) {
    alSourcef(source, AL_GAIN, std::max(gain, 0.0f));
    alSourcef(source, AL_PITCH, std::max(pitch, 0.01f));
    // A side of 0.6 goes with a depth of -0.8, a point at distance 1 in front; with 0 the sound
    // sits on the listener itself and has no direction.
    alSource3f(source, AL_POSITION, side, 0, side == 0 ? 0 : -std::sqrt(1 - side * side));
    if (stream) stream->loop = loop;
    else alSourcei(source, AL_LOOPING, loop);
    // The first call starts the sound, after its gain and place are set. Music is handed to the
    // worker, which is woken at once.
    if (std::exchange(hasBegun, true)) return;
    if (!stream) return alSourcePlay(source);
    auto& device = Device::Get();
    {
        std::lock_guard guard(device.lock);
        device.streams.push_back(stream.get());
    }
    device.change.notify_all();
}

void AudioVoice::LetRing(std::shared_ptr<AudioVoice> voice) {
    if (!voice) return;
    // With its loop left on, the sound would not stop and the voice would stay in ringing.
    if (voice->stream) voice->stream->loop = false;
    else alSourcei(voice->source, AL_LOOPING, AL_FALSE);
    Device::Get().ringing.push_back(std::move(voice));
}

void AudioVoice::Hush(std::shared_ptr<AudioVoice> voice) {
    if (!voice) return;
    alSourcef(voice->source, AL_GAIN, 0);    // the device takes some hundredths of a second for it
    voice->end = Frame::RealTime() + 0.1;
    Device::Get().ringing.push_back(std::move(voice));
}

void AudioVoice::ForgetSilent() {
    std::erase_if(Device::Get().ringing, [now = Frame::RealTime()](const std::shared_ptr<AudioVoice>& voice) {
        ALint state = AL_STOPPED;
        alGetSourcei(voice->source, AL_SOURCE_STATE, &state);
        // The end is infinite for a voice that rings out, so it goes when its source stops; a
        // hushed one goes after 0.1 seconds even if it still plays at gain 0.
        return state != AL_PLAYING || now > voice->end;
    });
}
