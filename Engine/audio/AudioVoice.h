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
};

/// One sound on the loudspeakers.
struct AudioVoice {
    /// False without loudspeakers, while they are being opened, and when time is not real. Asking opens them.
    static bool IsPossible();
    /// None when the device has no room for another one. Sounds that come from a place need one channel.
    static std::shared_ptr<AudioVoice> Start(const std::shared_ptr<AudioData>& data, bool hasPlace, double at, bool loop);
    ~AudioVoice();

    void Set(float gain, float pitch, float side, bool loop);    // side: -1 left, 1 right
    void Pause(bool isPaused);
    /// It has ended by the game's clock: what the device still has to play rings out.
    static void LetRing(std::shared_ptr<AudioVoice> voice);
    static void ForgetSilent();

    struct Stream;
private:
    std::shared_ptr<AudioData> data;
    std::unique_ptr<Stream> stream;
    unsigned source = 0;
    bool isPaused = false;
};
