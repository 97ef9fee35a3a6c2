// Tracks the match entry steps and reports when the next one times out.
#pragma once

#include <cstdint>

struct MatchConnectSteps {
    enum Step : int32_t {
        None,
        StartRequested,
        ConfigReady,
        RoomAllocated,
        GameServerConnectStarted,
        GameServerConnected,
        TokenSent,
        RoomSpawned,
        RoomSceneLoaded,
        PreEntered,
        BattleSceneLoading,
        MapLoaded,
        Entered,
    };
    static constexpr int32_t Last = Entered;
};

class MatchConnectFlowTracker {
public:
    /// Milliseconds since the step before; 0 for the first. None expects no further step.
    static int64_t MarkStep(int32_t step, int32_t expectNext);
    static bool Passed(int32_t step);
    /// Stops waiting for the next step.
    static void Disarm();
    /// For a new flow.
    static void Reset();
};
