// Sounds of a test's own, and how loud they come out.
#pragma once

#include <cmath>
#include <string>

#include "engine/audio/audio.h"

// The bytes of a WAV file: a steady tone in mono.
inline std::string ToneFile(float seconds) {
    constexpr int rate = 8000;
    const int frames = int(seconds * rate);
    std::string file;
    auto put = [&](int bytes, int number) { file.append(reinterpret_cast<const char*>(&number), size_t(bytes)); };
    file += "RIFF", put(4, 36 + 2 * frames), file += "WAVEfmt ";
    put(4, 16), put(2, 1), put(2, 1), put(4, rate), put(4, 2 * rate), put(2, 2), put(2, 16);
    file += "data", put(4, 2 * frames);
    for (int i = 0; i < frames; ++i) put(2, int(8000 * std::sin(i * 2 * M_PI * 400 / rate)));
    return file;
}

// The loudness of the next tenth of a second, once a change has settled. Needs an output into a buffer.
inline float Loudness() {
    auto& audio = engine::Single<engine::Audio>();
    audio.Mix(0.05f);
    std::vector<float> samples = audio.Mix(0.1f);
    double sum = 0;
    for (float sample : samples) sum += sample * sample;
    return float(std::sqrt(sum / double(samples.size())));
}
