/*
 * Carries log lines from the calling threads to two files through a bounded queue. Enqueue adds a
 * line under _lock; the thread in Run swaps out a whole batch and writes it without holding the
 * lock, errors going to the critical file as well. Losses from the full queue and from the main
 * file are summed and reported by the same thread. Stop lets that thread drain the queue, while
 * Flush and WriteFatal reach the files from the caller's thread.
 */
#include "game/diagnostics/serverlog/ServerLogWriter.h"

#include <pthread.h>
#include <unistd.h>

#include <thread>

namespace Project::ServerLogging {

namespace {

using namespace std::chrono_literals;

constexpr int MaxFiles = 5;
constexpr auto ErrorInterval = 5s;
constexpr auto FatalTimeout = 200ms;

}  // namespace

ServerLogWriter::ServerLogWriter(const ServerLogSettings& settings, Report report)
    : _settings(settings),
      _report(std::move(report)),
      _main(settings.directory / "gameserver.jsonl", settings.maxMainBytes, MaxFiles,
            [this](const char* reason) { ReportSinkError(reason); }),
      _critical(settings.directory / "gameserver-critical.jsonl", settings.maxCriticalBytes, MaxFiles,
                [this](const char* reason) { ReportSinkError(reason); }) {}

void ServerLogWriter::Start() {
    // The detached thread owns a share of the writer, which therefore lives until Run returns.
    // Start needs an object that a shared_ptr already owns, or shared_from_this throws.
    std::thread([self = shared_from_this()] { self->Run(); }).detach();
}

void ServerLogWriter::Enqueue(std::string line, ServerLogLevel level) {
    const bool isHigh = level >= ServerLogLevel::Warn;
    std::lock_guard guard(_lock);
    // From a depth of 6144 ordinary lines are dropped, while warnings are taken up to 8192, so the
    // last 2048 places are theirs. The depth includes the batch being written, not just _queue.
    if (_depth >= (isHigh ? HardCapacity : SoftCapacity)) {
        _dropped.Add({1, isHigh});
        return;
    }
    ++_depth;
    _queue.push_back({std::move(line), level});
    // Later lines need no signal: the writer tests the queue before it sleeps.
    if (_queue.size() == 1) _changed.notify_all();
}

void ServerLogWriter::Run() {
    pthread_setname_np(pthread_self(), "ServerLogWriter");
    auto nextReport = Clock::now() + _settings.reportInterval;
    std::vector<QueuedLine> lines;
    std::unique_lock guard(_lock);
    while (true) {
        // The timeout of a second lets the loop reach ReportDrops even when no lines come.
        _changed.wait_for(guard, 1s, [this] { return !_queue.empty() || _isStopping; });
        if (_queue.empty() && _isStopping) break;
        // The batch is empty here, so the swap empties the queue at once and both vectors keep
        // their memory for reuse.
        lines.swap(_queue);
        guard.unlock();
        for (const QueuedLine& line : lines) {
            Write(line);
            // Counted down after the write, so Flush sees 0 only when the last line has been
            // handed to the files.
            std::lock_guard counting(_lock);
            --_depth;
        }
        if (!lines.empty()) {
            lines.clear();
            _main.Flush();
            _critical.Flush();
        }
        if (Clock::now() >= nextReport) {
            ReportDrops();
            nextReport = Clock::now() + _settings.reportInterval;
        }
        guard.lock();
    }
    // ReportDrops locks _lock itself, and a std::mutex must not be locked twice by one thread.
    guard.unlock();
    ReportDrops();
    _main.Dispose(FatalTimeout);
    _critical.Dispose(FatalTimeout);
    guard.lock();
    _hasEnded = true;
    _changed.notify_all();
}

void ServerLogWriter::Write(const QueuedLine& line) {
    _main.Append(line.text);
    if (line.level >= ServerLogLevel::Error) _critical.Append(line.text);
    Mirror(line);
}

void ServerLogWriter::Mirror(const QueuedLine& line) {
    if (_settings.mirrorsToStdout && line.level >= _settings.mirrorMinLevel) WriteStdout(line.text);
}

void ServerLogWriter::WriteStdout(std::string_view text) {
    std::lock_guard guard(_stdoutLock);
    while (!text.empty()) {
        // A write may take only part of the text, hence the loop. The lock keeps lines of
        // different threads from mixing.
        const ssize_t count = write(STDOUT_FILENO, text.data(), text.size());
        if (count <= 0) return;
        text.remove_prefix(size_t(count));
    }
}

void ServerLogWriter::Drops::Add(const Drops& other) {
    all += other.all;
    high += other.high;
}

ServerLogWriter::QueuedLine ServerLogWriter::ReportOf(const Drops& drops) const {
    return {
        _report(ServerLogLevel::Warn, "logging_events_dropped", {{"dropped", drops.all}, {"dropped_high", drops.high}}),
        ServerLogLevel::Warn};
}

void ServerLogWriter::ReportDrops() {
    Drops fresh{_main.TakeLost()};
    {
        std::lock_guard guard(_lock);
        fresh.Add(std::exchange(_dropped, {}));
    }
    // Stdout hears of each loss once, the file of the sum it has missed. If 3 queued lines are
    // dropped and that report fails, then 2 more, stdout shows 3 and 2, the file 5.
    if (fresh.all > 0) Mirror(ReportOf(fresh));
    _missingInFile.Add(fresh);
    // Without new losses the file is tried again only once it takes lines again.
    if (_missingInFile.all == 0 || (fresh.all == 0 && !_main.IsOpen())) return;
    _main.Append(ReportOf(_missingInFile).text);
    _main.Flush();
    if (_main.TakeLost() == 0) _missingInFile = {};
}

void ServerLogWriter::ReportSinkError(const char* reason) {
    {
        std::lock_guard guard(_errorsLock);
        // Each reason has its own pause of 5 seconds, so one frequent error does not hide another.
        // A new reason starts at the clock's epoch and passes at once.
        auto& next = _nextErrorAt[reason];
        if (Clock::now() < next) return;
        next = Clock::now() + ErrorInterval;
    }
    WriteStdout(_report(ServerLogLevel::Error, "logging_sink_error", {{"reason", reason}}));
}

void ServerLogWriter::Flush(std::chrono::milliseconds timeout) {
    const auto deadline = Clock::now() + timeout;
    const auto isWritten = [this] {
        std::lock_guard guard(_lock);
        return _depth == 0;
    };
    while (!isWritten() && Clock::now() < deadline) std::this_thread::sleep_for(5ms);
    // The main file gets what is left of the timeout: 700 ms if the queue took 300 of 1000. The
    // minimum keeps the value positive after the deadline.
    _main.TryFlush(std::max(1ms, std::chrono::duration_cast<std::chrono::milliseconds>(deadline - Clock::now())));
    _critical.TryFlush(FatalTimeout);
}

void ServerLogWriter::Stop(std::chrono::milliseconds timeout) {
    std::unique_lock guard(_lock);
    _isStopping = true;
    _changed.notify_all();
    if (_changed.wait_for(guard, timeout, [this] { return _hasEnded; })) return;
    // Reached only when the thread did not end in time. Taking the count here keeps it from being
    // reported twice.
    const Drops dropped = std::exchange(_dropped, {});
    guard.unlock();
    if (dropped.all > 0) _main.TryAppend(ReportOf(dropped).text, FatalTimeout);
    for (LogFileSink* sink : {&_main, &_critical}) sink->Dispose(FatalTimeout);
}

void ServerLogWriter::WriteFatal(std::string_view line) {
    WriteStdout(line);
    // Both files get the line before either is disposed of, with 200 ms for each step.
    for (LogFileSink* sink : {&_main, &_critical}) sink->TryAppend(line, FatalTimeout);
    for (LogFileSink* sink : {&_main, &_critical}) sink->Dispose(FatalTimeout);
}

}  // namespace Project::ServerLogging
