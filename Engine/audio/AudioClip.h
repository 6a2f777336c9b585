#pragma once
#include "resources/Resources.h"

struct AudioData;

/// A sound from Assets/: Load<AudioClip>("Audios/Effect/CloseWindow"). A .wav is kept whole, an .ogg is read while it plays.
struct AudioClip : Resource {
    float length = 0;    // seconds
    int channels = 1;
    int rate = 0;    // samples a second

    /// Lets go of the samples; the next play reads them again.
    void UnloadData();
    std::shared_ptr<AudioData> Data();

    string file;
private:
    std::shared_ptr<AudioData> data;
};

/// A missing sound is reported once, then it is silence.
template <> Ref<AudioClip> Load<AudioClip>(string_view path);
