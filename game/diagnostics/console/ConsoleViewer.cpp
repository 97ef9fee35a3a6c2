/*
 * Feeds the engine's log lines into a ConsoleLog owned by one component that persists across
 * scenes. Lines that come before the component exists wait in a bounded list, and OnCreate moves
 * them into the log ahead of newer ones. The shared state lives outside the component because
 * lines can arrive from other threads and before its creation.
 */
#include "game/diagnostics/console/ConsoleViewer.h"

#include "engine/scene/SceneObject.h"
#include "engine/storage/Files.h"
#include "engine/window/Window.h"

namespace {

constexpr size_t MaxEarlyLogs = 300;
constexpr double FlushIntervalSeconds = 1;

struct State {
    engine::Ref<ConsoleViewer> instance;
    engine::Subscription lines;

    std::mutex lock;
    std::shared_ptr<ConsoleLog> log;  ///< of the live console
    std::vector<ConsoleLog::Entry> earlyLogs;
};

State& Console() {
    static auto& state = *new State;
    return state;
}

void OnLog(const engine::LogLine& line) {
    State& console = Console();
    std::lock_guard guard(console.lock);
    if (console.log) {
        console.log->Add(ConsoleLog::ToEntry(line));
    } else if (console.earlyLogs.size() < MaxEarlyLogs) {
        console.earlyLogs.push_back(ConsoleLog::ToEntry(line));
    }
}

}  // namespace

void ConsoleViewer::CaptureEarlyLogs() {
    // A second subscription would record each line twice.
    if (!Console().lines) Console().lines = engine::Log::Received().Subscribe(OnLog);
}

engine::Ref<ConsoleViewer> ConsoleViewer::Instance() { return Console().instance; }

std::filesystem::path ConsoleViewer::CurrentLogFilePath() {
    return Instance() ? Instance()->_log->path : std::filesystem::path();
}

void ConsoleViewer::OnCreate() {
    State& console = Console();
    if (console.instance) return Object().Destroy();
    CaptureEarlyLogs();
    // Created before the lock is taken: a warning from its constructor comes back through OnLog,
    // which takes the same non-recursive lock.
    _log = std::make_shared<ConsoleLog>(engine::DataFolder());
    {
        // Holding the lock keeps lines from other threads behind the early ones.
        std::lock_guard guard(console.lock);
        for (auto& entry : std::exchange(console.earlyLogs, {})) _log->Add(std::move(entry));
        console.log = _log;
    }
    Object().KeepAcrossScenes();
    console.instance = this;
}

void ConsoleViewer::FlushLogFile() {
    _lastFlushTime = engine::Time::UnscaledNow();
    _log->Flush();
}

void ConsoleViewer::CopyAllToClipboard() { engine::Clipboard::SetText(_log->CopyText()); }

void ConsoleViewer::OnUpdate() {
    // Limits how much ordinary main-thread output a crash can lose.
    if (engine::Time::UnscaledNow() - _lastFlushTime >= FlushIntervalSeconds) FlushLogFile();
}

void ConsoleViewer::OnPause(bool paused) {
    if (paused) FlushLogFile();
}

void ConsoleViewer::OnDestroy() {
    State& console = Console();
    // A duplicate destroyed by OnCreate has no log of its own and must leave the live console's
    // state alone.
    if (console.instance != engine::Ref<ConsoleViewer>(this)) return;
    console.lines = {};
    console.instance = nullptr;
    // Waiting for the lock lets an OnLog under way finish its Add, so the flush below includes
    // that line.
    std::lock_guard guard(console.lock);
    console.log = nullptr;
    _log->Flush();
}
