// The audio device. Without one everything behaves the same, silently: sounds keep their lengths, and play and end by
// the clock.
#pragma once

namespace engine {

class Audio {
public:
    /// Returns at once; playing sounds become audible as soon as a device is found. Without this call there is no
    /// sound.
    static void OpenDevice();
    static bool HasDevice();

    /// Pauses or resumes every sound.
    static void SetPaused(bool paused);
    static bool IsPaused();
};

}  // namespace engine
