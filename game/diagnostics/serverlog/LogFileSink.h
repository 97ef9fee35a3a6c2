// A rotating log file that keeps the last few. Disk errors never propagate: while they last, lines are dropped and
// counted.
#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>

namespace Project::ServerLogging {

class LogFileSink {
public:
    /// Called on the writing thread with the reason lines are being dropped.
    using OnError = std::function<void(const char* reason)>;

    LogFileSink(std::filesystem::path path, int64_t maxBytes, int maxFiles, OnError onError);
    LogFileSink(const LogFileSink&) = delete;
    ~LogFileSink() { Close(); }

    const std::filesystem::path path;

    void Append(std::string_view line);
    void Flush();

    // For shutdown, which must not block on a hung disk. False on timeout.
    bool TryAppend(std::string_view line, std::chrono::milliseconds timeout);
    bool TryFlush(std::chrono::milliseconds timeout);
    /// Nothing is written any more.
    void Dispose(std::chrono::milliseconds timeout);

    /// The number of lines that did not reach the file since the last call.
    int TakeLost();
    /// Lines have been written since the last error.
    bool IsOpen();

private:
    using Clock = std::chrono::steady_clock;

    void AppendLocked(std::string_view line);
    void FlushLocked();
    void Write();
    void Open();
    void RollIfNeeded(size_t nextBytes);
    void Roll();
    std::filesystem::path RolledPath(int number) const;
    void Disable(int error);
    void Close();

    const int64_t _maxBytes;
    const int _maxFiles;
    const OnError _onError;

    std::timed_mutex _lock;
    int _file = -1;
    int64_t _size = 0;    ///< file size, excluding buffered data
    std::string _buffer;  ///< whole lines
    int _lost = 0;
    Clock::time_point _retryAt;  ///< until then nothing is written
    bool _isDisposed = false;
};

}  // namespace Project::ServerLogging
