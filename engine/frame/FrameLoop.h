// The frame as data: phases in a fixed order, each a list of named systems. Subsystems add their systems to the right
// phase; diagnostics read the list and insert their own between the others.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

template <class... Args>
class Event;

struct FrameSystem {
    std::string name;
    std::function<void()> run;
};

struct FramePhase {
    std::string name;
    std::vector<FrameSystem> systems;
    bool isPhysicsStep = false;  ///< runs once per due physics step, so possibly not at all in a frame
};

class FrameLoop {
public:
    /// The phases in their order:
    /// Clocks, Receive, PointerEvents, PhysicsStep, Start, UpdatePoint, Update, Animation, LateUpdate, Send,
    /// Destruction, Draw, EndOfFrame.
    static const std::vector<FramePhase>& Phases();
    /// Takes effect with the next frame.
    static void SetPhases(std::vector<FramePhase> phases);
    /// Adds a system at the end of a phase, or before the named system in it. Returns true, so that a static bool can
    /// make it happen once.
    static bool Add(std::string_view phase, FrameSystem system, std::string_view before = {});
    /// Raised after each Add, for code that inserts its own systems between all others.
    static Event<>& Added();

    static void RunFrame();

    /// Ends the program after this frame, or after the work that AppEvents::QuitRequested collects. Quitting() is
    /// raised once, before anything is torn down.
    static void Quit(int exitCode = 0);
    static bool IsQuitting();
    static int ExitCode();

    /// Runs frames until Quit, no faster than the target rate.
    static int Run();
    static int TargetFrameRate();
    static void SetTargetFrameRate(int framesPerSecond);
};

}  // namespace engine
