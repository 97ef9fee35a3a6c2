/*
 * Answers the app's questions to Android from one State that lives as long as the process. Queries
 * that go through Ask throw while a failure is set. The background is simulated in the frame loop:
 * MoveTaskToBack pauses the app, StayInBackground then holds the loop, and BringToFront resumes
 * it. ListenForCallToFront has to be called for this, as it adds that step to the loop.
 */
#include "engine/device/Android.h"

#include "engine/core/MainThread.h"
#include "engine/device/DeviceProfile.h"
#include "engine/device/Installation.h"
#include "engine/device/Restart.h"
#include "engine/device/RunRecord.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Signals.h"

#include <csignal>
#include <cstdlib>
#include <stdexcept>
#include <thread>

namespace engine {

namespace {

constexpr int exitedBySelf = 1;
constexpr int endedBySignal = 2;
constexpr int inForeground = 100;
constexpr int inBackground = 400;
constexpr int trimLevelUiHidden = 20;

struct State {
    AndroidAnswers answers;
    AndroidSystemBars bars;
    Event<int> trimMemory;
    Event<> lowMemory;
    bool isInBackground = false;
    double framesEnd = 0;  ///< in the background
};

State& Get() {
    static auto& state = *new State;
    return state;
}

const AndroidAnswers& Ask() {
    const AndroidAnswers& answers = Get().answers;
    if (!answers.failure.empty()) throw std::runtime_error(answers.failure);
    return answers;
}

// Set by the signal handler, which may do little more than store such a flag; the frame loop does
// the real work.
std::atomic<bool> isCalledToFront = false;

/// A phone runs no frames in the background. What the pause has begun, such as a save, still gets out before.
void StayInBackground() {
    const auto isOver = [] { return isCalledToFront || IsStopSignalled(); };
    // Frames go on until framesEnd. After that the main thread is held here and looks every 20 ms
    // for a call to the front or a stop.
    while (Get().isInBackground && Time::Real() >= Get().framesEnd && !isOver()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    // The exchange also clears a call that came while the app was in front, so that it doesn't end
    // the next stay in the background. A stop resumes the app too, which lets the loop go on.
    if (isCalledToFront.exchange(false) || IsStopSignalled()) Android::BringToFront();
}

}  // namespace

// Doesn't go through Ask, so the answers can still be changed while a failure is set.
AndroidAnswers& Android::Answers() { return Get().answers; }

bool Android::HasActivity() { return Ask().hasActivity; }
std::string Android::ActivityClass() { return DeviceProfile::Current().packageId + ".MainActivity"; }
void Android::RunOnUiThread(std::function<void()> work) {
    if (!HasActivity()) throw std::runtime_error("There is no activity");
    MainThread::Post(std::move(work));
}
int Android::ApiLevel() { return Ask().apiLevel; }

bool Android::HasLaunchExtra(const std::string& name) { return Ask().launchExtras.contains(name); }
bool Android::HasMetaData(const std::string& name) { return Ask().metaData.contains(name); }

std::string Android::SystemProperty(const std::string& name) {
    // Called only so that a set failure is thrown.
    Ask();
    std::string variable = name.starts_with("debug.") ? name.substr(6) : name;
    for (char& c : variable) c = c == '.' ? '_' : static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
    const char* value = std::getenv(variable.c_str());
    return value ? value : "";
}

UtcTime Android::FirstInstallTime() {
    Ask();
    return Installation::FirstInstallTime();
}

std::vector<AndroidExitRecord> Android::ExitRecords(size_t atMost) {
    std::vector<AndroidExitRecord> records;
    // Records that were set win, even an empty list. Otherwise the previous run gives at most one
    // record.
    if (Ask().exitRecords) {
        records = *Ask().exitRecords;
    } else if (auto& end = RunRecord::Previous()) {
        records.push_back({
            .processName = DeviceProfile::Current().packageId,
            .reason = end->wasOrderly ? exitedBySelf : endedBySignal,
            .importance = end->wasInBackground ? inBackground : inForeground,
            .time = end->time,
        });
    }
    if (records.size() > atMost) records.resize(atMost);
    return records;
}

bool Android::ReportsLowMemoryKills() { return Ask().reportsLowMemoryKills; }
int Android::MemoryClassMegabytes() { return Ask().memoryClassMegabytes; }
std::optional<AndroidJavaHeap> Android::JavaHeap() { return Ask().javaHeap; }
int Android::ThermalStatus() { return Ask().thermalStatus; }
float Android::ThermalHeadroom(int) { return Ask().thermalHeadroom; }

Event<int>& Android::TrimMemory() { return Get().trimMemory; }
Event<>& Android::LowMemory() { return Get().lowMemory; }

AndroidSystemBars& Android::SystemBars() {
    Ask();
    return Get().bars;
}
int Android::KeyboardHeight() { return Ask().keyboardHeight; }

void Android::ListenForCallToFront() {
    std::signal(SIGUSR1, [](int) { isCalledToFront = true; });
    FrameLoop::Add("Receive", {"Background", StayInBackground});
}

bool Android::MoveTaskToBack() {
    // The work is posted to the main thread, so true doesn't mean that the app is already paused.
    RunOnUiThread([] {
        // A second call while in the background changes nothing, so the events aren't raised
        // twice.
        if (std::exchange(Get().isInBackground, true)) return;
        AppEvents::ChangeFocus(false);
        AppEvents::Pause(true);
        Get().framesEnd = Time::Real() + 1;
        TrimMemory().Raise(trimLevelUiHidden);
    });
    return true;
}

void Android::BringToFront() {
    if (!std::exchange(Get().isInBackground, false)) return;
    // The reverse order of MoveTaskToBack: there the focus goes before the pause, here it returns
    // after it.
    AppEvents::Pause(false);
    AppEvents::ChangeFocus(true);
}

bool Android::HasLaunchIntent() { return Ask().hasLaunchIntent; }

void Android::Relaunch(const std::string& nonce, bool isNewProcess) {
    // The nonce and the kind of restart reach only a handler that was set; RestartApp gets
    // neither.
    if (Ask().relaunch) return Ask().relaunch(nonce, isNewProcess);
    RestartApp();
}

}  // namespace engine
