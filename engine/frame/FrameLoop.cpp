/*
 * Runs the program as a list of phases, frame after frame, until quitting is set. The list is
 * never edited in place: Add changes a copy and swaps it in, so systems may add others while a
 * frame runs. Quit only starts a task, and frames go on while that task waits for unfinished work.
 * Once it sets quitting, the current frame is completed and Run returns the exit code.
 */
#include "engine/frame/FrameLoop.h"

#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/Time.h"
#include "engine/scene/Hooks.h"
#include "engine/tasks/Waits.h"

#include <algorithm>
#include <chrono>
#include <memory>
#include <stdexcept>
#include <thread>
#include <utility>

namespace engine {

namespace {

// The order of entries is the order of execution. Empty phases must stay in the list, since Add
// throws for a name that it doesn't find.
std::vector<FramePhase> DefaultPhases() {
    return {
        {"Clocks", {{"Time", Time::BeginFrame}}},
        {"Receive", {{"PostedWork", MainThread::RunPosted}}},
        {"PointerEvents", {}},
        {"PhysicsStep",
         {{"OnPhysicsStep", Hooks::RunPhysicsStep}, {"Waits", [] { FrameQueue::PhysicsStep().Resume(); }}},
         true},
        {"Start", {{"OnStart", Hooks::RunStart}}},
        {"UpdatePoint", {{"Waits", [] { FrameQueue::UpdatePoint().Resume(); }}}},
        {"Update", {{"OnUpdate", Hooks::RunUpdate}, {"Routines", Hooks::RunRoutines}}},
        {"Animation", {}},
        {"LateUpdate", {{"OnLateUpdate", Hooks::RunLateUpdate}}},
        {"Send", {}},
        {"Destruction", {{"Destroy", Hooks::RunDestruction}}},
        {"Draw", {}},
        {"EndOfFrame", {{"Waits", [] { FrameQueue::EndOfFrame().Resume(); }}}},
    };
}

using Phases = std::vector<FramePhase>;

struct LoopState {
    std::shared_ptr<const Phases> phases = std::make_shared<Phases>(DefaultPhases());
    int targetFrameRate = 60;
    Event<> added;
    bool isQuitRequested = false;
    bool quitting = false;
    int exitCode = 0;
};

LoopState& Loop() {
    static auto& state = *new LoopState;
    return state;
}

void RunPhase(const FramePhase& phase) {
    for (const FrameSystem& system : phase.systems) {
        // Guarded one by one, so a system that throws is logged and the rest of the phase still
        // runs.
        try {
            system.run();
        } catch (const std::exception& error) {
            Log::Exception(error, phase.name + "." + system.name);
        }
    }
}

Task<> FinishAndQuit() {
    constexpr double longestDelay = 3;  // ./play kills a program after five seconds
    std::vector<Task<>> work;
    AppEvents::QuitRequested().RaiseGuarded("QuitRequested", work);
    const double deadline = Time::Real() + longestDelay;
    // With nothing to wait for, work is empty and the condition holds at once. Otherwise the
    // deadline ends the wait even if a task never finishes.
    co_await WaitUntil([&] { return std::ranges::all_of(work, &Task<>::IsDone) || Time::Real() >= deadline; });
    // Set before BeginQuit, so quit hooks and listeners already see IsQuitting as true.
    Loop().quitting = true;
    AppEvents::BeginQuit();
}

}  // namespace

const std::vector<FramePhase>& FrameLoop::Phases() { return *Loop().phases; }

void FrameLoop::SetPhases(std::vector<FramePhase> phases) {
    Loop().phases = std::make_shared<std::vector<FramePhase>>(std::move(phases));
}

bool FrameLoop::Add(std::string_view phaseName, FrameSystem system, std::string_view before) {
    // A copy, because the current list may be in use by the running frame.
    auto phases = Phases();
    for (FramePhase& phase : phases) {
        if (phase.name != phaseName) continue;
        // If no system has that name, the search returns the end and the new system is appended.
        auto place = std::ranges::find(phase.systems, before, &FrameSystem::name);
        phase.systems.insert(place, std::move(system));
        SetPhases(std::move(phases));
        // Raised once the new list is in place. A listener that inserts its systems with Add
        // raises this again; SetPhases doesn't.
        Loop().added.Raise();
        return true;
    }
    throw std::invalid_argument("There is no frame phase " + std::string(phaseName));
}

Event<>& FrameLoop::Added() { return Loop().added; }

void FrameLoop::RunFrame() {
    // Holding the pointer keeps this list alive when a system replaces the phases midway.
    auto phases = Loop().phases;
    for (const FramePhase& phase : *phases) {
        // A physics phase repeats as a whole, so all its systems finish one step before any begins
        // the next.
        if (!phase.isPhysicsStep) {
            RunPhase(phase);
            continue;
        }
        while (Time::TakePhysicsStep()) RunPhase(phase);
    }
}

void FrameLoop::Quit(int exitCode) {
    // Only the first call counts; a later one can't change the exit code.
    if (std::exchange(Loop().isQuitRequested, true)) return;
    Loop().exitCode = exitCode;
    FinishAndQuit().Forget();
}

bool FrameLoop::IsQuitting() { return Loop().quitting; }
int FrameLoop::ExitCode() { return Loop().exitCode; }
int FrameLoop::TargetFrameRate() { return Loop().targetFrameRate; }
void FrameLoop::SetTargetFrameRate(int framesPerSecond) { Loop().targetFrameRate = framesPerSecond; }

int FrameLoop::Run() {
    using Clock = std::chrono::steady_clock;
    auto next = Clock::now();
    while (!IsQuitting()) {
        RunFrame();
        // A rate of 0 or less runs frames without a pause.
        if (TargetFrameRate() <= 0) continue;
        // Added to the previous target rather than to the present time, so the length of a frame's
        // work doesn't stretch the interval. At 60 frames per second the step is 16,666,666 ns.
        next += std::chrono::nanoseconds(1'000'000'000 / TargetFrameRate());
        // A late frame is not made up for by a burst of early ones.
        next = std::max(next, Clock::now());
        std::this_thread::sleep_until(next);
    }
    return ExitCode();
}

}  // namespace engine
