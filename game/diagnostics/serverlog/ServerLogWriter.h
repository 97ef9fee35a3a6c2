// Queues lines from any thread and writes them on its own thread, so the game never blocks on disk. On overflow, lines
// are dropped and counted, ordinary lines before warnings.
#pragma once

#include "game/diagnostics/serverlog/LogFileSink.h"
#include "game/diagnostics/serverlog/ServerLogLine.h"

#include <condition_variable>
#include <map>
#include <memory>
#include <vector>

namespace Project::ServerLogging {

struct ServerLogSettings {
    std::filesystem::path directory;
    std::string version;
    ServerLogLevel minLevel = ServerLogLevel::Info;
    bool mirrorsToStdout = false;
    ServerLogLevel mirrorMinLevel = ServerLogLevel::Trace;
    int64_t maxMainBytes = 32 << 20;
    int64_t maxCriticalBytes = 10 << 20;
    std::chrono::milliseconds reportInterval{5000};  ///< of lost lines
};

class ServerLogWriter : public std::enable_shared_from_this<ServerLogWriter> {
public:
    /// Builds a line about the log itself.
    using Report = std::function<std::string(ServerLogLevel level, std::string_view event, ServerLog::Fields fields)>;

    static constexpr int SoftCapacity = 6144;  ///< for ordinary lines
    static constexpr int HardCapacity = 8192;  ///< from warnings up

    ServerLogWriter(const ServerLogSettings& settings, Report report);

    void Start();
    void Enqueue(std::string line, ServerLogLevel level);
    void Flush(std::chrono::milliseconds timeout);
    /// Writes what is left, unless the disk takes too long.
    void Stop(std::chrono::milliseconds timeout);
    /// The last line of a process that is about to die, bypassing the queue.
    void WriteFatal(std::string_view line);

    const std::filesystem::path& MainPath() const { return _main.path; }

private:
    using Clock = std::chrono::steady_clock;
    struct QueuedLine {
        std::string text;
        ServerLogLevel level;
    };
    struct Drops {
        int all = 0;
        int high = 0;  ///< of them, from warnings up
        void Add(const Drops& other);
    };

    void Run();
    void Write(const QueuedLine& line);
    void Mirror(const QueuedLine& line);
    void WriteStdout(std::string_view text);
    void ReportDrops();
    QueuedLine ReportOf(const Drops& drops) const;
    void ReportSinkError(const char* reason);

    const ServerLogSettings _settings;
    const Report _report;
    LogFileSink _main, _critical;

    std::mutex _lock;  ///< guards the queue and all counts
    std::condition_variable _changed;
    std::vector<QueuedLine> _queue;
    int _depth = 0;  ///< accepted and not written yet
    Drops _dropped;
    bool _isStopping = false;
    bool _hasEnded = false;

    Drops _missingInFile;  ///< those whose report did not reach the file either; for the writing thread only

    std::mutex _stdoutLock;
    std::mutex _errorsLock;
    std::map<std::string, Clock::time_point> _nextErrorAt;  ///< by reason
};

}  // namespace Project::ServerLogging
