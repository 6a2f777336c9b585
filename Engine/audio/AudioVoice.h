#pragma once
#include "core/Core.h"
#include <boost/interprocess/mapped_region.hpp>

/// The samples of a clip, here and on the sound device.
struct AudioData {
    ~AudioData();
    int channels = 1;
    int rate = 44100;
    std::vector<short> samples;                  // of a sound that is kept whole
    boost::interprocess::mapped_region music;    // an .ogg file, which voices read piece by piece
    unsigned buffers[2] = {};                    // on the device: as it is, and mixed down to one channel
    int opening = 0;                             // of the device, which may come and go
};

/// One sound on the loudspeakers.
struct AudioVoice {
    /// False without loudspeakers, while they are being opened, and when time is not real. Asking opens them.
    static bool IsPossible();
    /// The loudspeakers have gone. Whoever has voices lets go of them; then others are looked for.
    static bool AreLost();
    static void StartAnew();
    /// None when the device has no room for another one. Sounds that come from a place need one channel.
    /// It begins with its first Set: before, nobody knows how loud.
    static std::shared_ptr<AudioVoice> Start(const std::shared_ptr<AudioData>& data, bool hasPlace, double at, bool loop);
    ~AudioVoice();

    void Set(float gain, float pitch, float side, bool loop);    // side: -1 left, 1 right
    /// It has ended by the game's clock: what the device still has to play rings out.
    static void LetRing(std::shared_ptr<AudioVoice> voice);
    /// Ends it before its time, softly: cut off in the middle of a wave it would click.
    static void Hush(std::shared_ptr<AudioVoice> voice);
    static void ForgetSilent();

    struct Stream;
private:
    std::shared_ptr<AudioData> data;
    std::unique_ptr<Stream> stream;
    unsigned source = 0;
    bool hasBegun = false;
    double end = INFINITY;    // of one that is hushed, in real time
};
