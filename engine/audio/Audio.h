// The sound card. Without one everything behaves the same, only nobody hears it: sounds have their lengths, play and
// end by the clock.
#pragma once

namespace engine {

class Audio {
public:
    /// Returns at once; what is playing becomes audible as soon as a card is found. Never called, all stays silent.
    static void OpenDevice();
    static bool HasDevice();

    /// Holds every sound where it is.
    static void SetPaused(bool paused);
    static bool IsPaused();
};

}  // namespace engine
