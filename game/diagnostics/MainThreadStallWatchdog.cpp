/*
 * Notices when the main thread stops making progress and logs where it stands. Markers placed in
 * the frame loop store a number in phase and advance progress, while a separate thread polls these
 * atomics. Watch turns the polls into a first report, repeats and a message once the thread moves
 * on. Time in the background and time in which the whole process was suspended are not counted as
 * a stall.
 */
#include "game/diagnostics/MainThreadStallWatchdog.h"

#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "engine/frame/FrameLoop.h"
#include "engine/text/Numbers.h"
#include "game/diagnostics/ProcFiles.h"

#include <pthread.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

using engine::FrameLoop;
using engine::FramePhase;
using engine::FrameSystem;
using engine::Log;

namespace {

constexpr int64_t StallThresholdMs = 5000;
constexpr int64_t RepeatIntervalMs = 15000;
constexpr const char* MarkerName = "MainThreadStallWatchdog";
constexpr const char* FrameEndName = "вне PlayerLoop (кадр закончен, следующий не начат)";

/// The main thread, and the graphics driver's worker thread.
constexpr const char* WatchedThreads[] = {"halvex", "halvex:gdrv0"};

// Written by the main thread alone.
std::atomic<int32_t> phase = -1;
// Only a change of this value matters to the watchdog, not its size.
std::atomic<int32_t> progress = 0;
std::atomic<int32_t> framesSinceResume = 0;
// Negative until the app first returns from the background.
std::atomic<int64_t> resumedAt = -1;
std::atomic<bool> isPaused = false;

/// Append-only, so phase indices stay stable.
struct PhaseNames {
    // The main thread adds names while the watchdog thread may be reading one.
    std::mutex lock;
    std::vector<std::string> names;

    int32_t NumberOf(const std::string& name) {
        std::lock_guard guard(lock);
        const auto found = std::ranges::find(names, name);
        if (found == names.end()) names.push_back(name);
        return int32_t(found - names.begin());
    }
    std::string NameOf(int32_t number) {
        std::lock_guard guard(lock);
        return names.at(size_t(number));
    }
};

// Not destroyed at exit, because the detached watchdog thread may still use it then.
PhaseNames& Names() {
    static auto& names = *new PhaseNames;
    return names;
}

std::string Seconds(int64_t ms) { return engine::FormatNumber(double(ms) / 1000, "0.0"); }

template <class... Args>
void Warn(fmt::format_string<Args...> format, Args&&... args) {
    Log::Warning("[MainThreadStall] {}", fmt::format(format, std::forward<Args>(args)...));
}

/// There is a single writer, so no atomic increment is needed.
void Count(std::atomic<int32_t>& counter) {
    // The addition is done unsigned, so the counter wraps around instead of overflowing. The
    // release store pairs with the acquire load in Poll.
    counter.store(int32_t(uint32_t(counter.load(std::memory_order_relaxed)) + 1), std::memory_order_release);
}

void Enter(int32_t entered) {
    // Stored before progress is advanced, so a poll that sees the new progress also sees this
    // phase or a later one.
    phase.store(entered, std::memory_order_relaxed);
    Count(progress);
}

void EndFrame(int32_t entered) {
    Enter(entered);
    Count(framesSinceResume);
}

std::string DescribeResume(int64_t stalledAt) {
    // Read once, so that the test and the subtraction use the same value even if the main thread
    // changes it in between.
    const int64_t resumed = resumedAt;
    if (resumed < 0) return "возвратов из фона в этой сессии не было";
    return fmt::format("остановка через {} с и {} кадров после возврата из фона", Seconds(stalledAt - resumed),
                       framesSinceResume.load());
}

void WatchForever() {
    try {
        MainThreadStallWatchdog::Watch watch(MainThreadStallWatchdog::Now());
        while (true) {
            std::this_thread::sleep_for(std::chrono::milliseconds(watch.PollIntervalMs));
            watch.Poll(MainThreadStallWatchdog::Now());
        }
    } catch (const std::exception& error) {
        Warn("остановлен из-за ошибки: {}", engine::Describe(error));
    }
}

}  // namespace

void MainThreadStallWatchdog::Install() {
    // Has to run before the thread starts, since it moves phase off its initial -1, for which
    // NameOf would throw.
    InsertMarkers();
    FrameLoop::Added().SubscribeForever(InsertMarkers);
    std::thread thread(WatchForever);
    pthread_setname_np(thread.native_handle(), "MainThreadStall");
    // The thread runs until the process ends, unless an exception stops it; then the stalls go
    // unreported after one last warning.
    thread.detach();
    Warn("включён: {} меток, порог {} с", Names().names.size(), Seconds(StallThresholdMs));
}

void MainThreadStallWatchdog::InsertMarkers() {
    std::vector<FramePhase> phases = FrameLoop::Phases();
    for (FramePhase& phase : phases) {
        std::vector<FrameSystem> marked;
        for (FrameSystem& system : phase.systems) {
            // Without this, each further run would add markers in front of the old markers.
            if (system.name == MarkerName) continue;  // from the last time
            const int32_t number = Names().NumberOf(phase.name + "." + system.name);
            // The marker stands before its system, so phase refers to that system while it runs.
            marked.push_back({MarkerName, [number] { Enter(number); }});
            marked.push_back(std::move(system));
        }
        phase.systems = std::move(marked);
    }
    const int32_t end = Names().NumberOf(FrameEndName);
    // Closes the last phase, so time spent between two frames isn't put down to the last system.
    // It is also the one marker that counts frames.
    phases.back().systems.push_back({MarkerName, [end] { EndFrame(end); }});
    if (phase < 0) phase = end;
    FrameLoop::SetPhases(std::move(phases));
}

void MainThreadStallWatchdog::ReportPause(bool paused) {
    // Only a change from paused to running counts as a resume; a repeated report of running leaves
    // the time and the frame count alone.
    if (!paused && isPaused) {
        framesSinceResume = 0;
        resumedAt = Now();
    }
    isPaused = paused;
}

int64_t MainThreadStallWatchdog::Now() {
    using namespace std::chrono;
    // A steady clock isn't moved when the system time is set, so the differences between polls
    // stay true.
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

MainThreadStallWatchdog::Watch::Watch(int64_t now) : _lastPoll(now), _progress(progress), _stallStart(now) {}

void MainThreadStallWatchdog::Watch::Poll(int64_t now) {
    // Gives the time since the previous poll and stores the new one in the same step.
    const int64_t passed = now - std::exchange(_lastPoll, now);
    if (passed > 2 * PollIntervalMs) {
        // This thread didn't run either: the whole process was suspended, by a debugger, a signal or a sleeping
        // machine.
        _stallStart += passed;
        // Both times move along with the gap. If the main thread had stood for 3000 ms before a
        // suspension of 60000 ms, it still counts as 3000 ms afterwards.
        _nextRepeat += passed;
    }

    if (const int32_t seen = progress.load(std::memory_order_acquire); seen != _progress) {
        // _stalledIn is filled only by a report, so short stops below the threshold end without a
        // message.
        if (!_stalledIn.empty()) {
            Warn("главный поток пошёл дальше через {} с, стоял в фазе {}", Seconds(now - _stallStart), _stalledIn);
        }
        _stalledIn.clear();
        _progress = seen;
        _stallStart = now;
    } else if (isPaused) {
        // The loop may stand still in the background. Moving the start along makes the threshold
        // count from the last poll that saw the pause.
        _stallStart = now;
    } else if (!_stalledIn.empty() && now >= _nextRepeat) {
        // A stall is first reported at the first poll with 5000 ms behind it, and repeated 15000
        // ms or more after each message. A report made at 5000 ms is thus followed by one at 20000
        // ms at the earliest.
        Warn("главный поток всё ещё стоит {} с в фазе {}; {}", Seconds(now - _stallStart), _stalledIn,
             DescribeProcess());
        _nextRepeat = now + RepeatIntervalMs;
    } else if (_stalledIn.empty() && now - _stallStart >= StallThresholdMs) {
        Report(now);
    }
}

void MainThreadStallWatchdog::Watch::Report(int64_t now) {
    _stalledIn = Names().NameOf(phase);
    // Drops the processor times of the previous stall, so that DescribeProcess takes new base
    // values for this one.
    _cpuMsAtStall.clear();
    Warn("главный поток стоит {} с в фазе {}; {}; {}", Seconds(now - _stallStart), _stalledIn,
         DescribeResume(_stallStart), DescribeProcess());
    _nextRepeat = now + RepeatIntervalMs;
}

/// How much processor time each thread has used since the first report tells a busy main thread from a blocked one.
std::string MainThreadStallWatchdog::Watch::DescribeProcess() {
    std::string text;
    for (const char* thread : WatchedThreads) {
        if (const auto use = ThreadUse::Read(thread)) {
            // Keeps the value of the first reading and returns it from then on. A thread with 1200
            // ms at first shows +0, and with 4700 ms later +3500, so it was busy; a blocked one
            // stays near +0.
            const int64_t atStall = _cpuMsAtStall.try_emplace(thread, use->cpuMs).first->second;
            text += fmt::format("{} {} CPU +{}мс; ", thread, use->state, use->cpuMs - atStall);
        } else {
            text += fmt::format("{} ? ", thread);
        }
    }
    // Kilobytes are divided down to whole megabytes, 512000 to 500. A figure that can't be read is
    // shown as 0.
    return text + fmt::format("RSS {}МБ, своб {}МБ",
                              ProcFigures("/proc/self/status").Kilobytes("VmRSS:").value_or(0) / 1024,
                              ProcFigures("/proc/meminfo").Kilobytes("MemAvailable:").value_or(0) / 1024);
}
