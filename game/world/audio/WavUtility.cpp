/*
 * Builds the whole file in memory: a 44-byte header, then the samples as 16-bit integers.
 */
#include "game/world/audio/WavUtility.h"

#include <algorithm>

std::string WavUtility::FromAudioClip(const engine::AudioClip& clip) {
    constexpr uint32_t frameSize = engine::AudioClip::Channels * 2;
    const auto dataSize = uint32_t(clip.Samples().size() * 2);
    std::string file;
    const auto put = [&file](uint32_t value, int bytes) {
        // Lowest byte first, as RIFF demands on any machine.
        for (int i = 0; i < bytes; ++i) file += char(value >> (8 * i));
    };
    file += "RIFF";
    // The size leaves out the first 8 of the 44 header bytes.
    put(36 + dataSize, 4);
    file += "WAVEfmt ";
    put(16, 4);  // the size of this chunk
    put(1, 2);   // PCM
    put(clip.Channels, 2);
    put(clip.SampleRate, 4);
    put(clip.SampleRate * frameSize, 4);
    put(frameSize, 2);
    put(16, 2);  // bits per sample
    file += "data";
    put(dataSize, 4);
    // Clamping keeps loud samples from wrapping around; 0.5 becomes 16383, stored as FF 3F.
    for (float sample : clip.Samples()) put(uint32_t(int16_t(std::clamp(sample, -1.f, 1.f) * 32767)), 2);
    return file;
}
