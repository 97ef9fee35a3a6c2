// A program that runs for one test. It ends with this object, and also when the test itself dies.
#pragma once

#include <sys/types.h>

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine::test {

/// Polls in real time, since the programs have clocks of their own. False on timeout.
bool PollUntil(const std::function<bool()>& condition, double seconds = 60, double interval = 0.01);

class Process {
public:
    /// All that it prints is added to the log file. `environment` adds to the test's own: "NAME=value".
    Process(std::vector<std::string> command, std::filesystem::path log, std::vector<std::string> environment = {});
    Process(const Process&) = delete;
    ~Process();

    const std::filesystem::path log;

    /// Waits until a line of the log matches, and returns the pattern's first group. Throws when the program exits
    /// first, or on timeout.
    std::string WaitForLog(const std::string& pattern, double seconds = 30);

    pid_t Id() const { return _id; }
    /// A figure of its /proc/PID/status, such as "VmRSS".
    double MemoryMiB(const std::string& name) const;
    bool IsRunning() { return !TakeExitCode(); }
    void Signal(int signal) const;
    /// The exit code, or 128 plus the signal that ended it. Throws on timeout.
    int WaitForEnd(double seconds = 10);

private:
    std::optional<int> TakeExitCode();

    const size_t _logStart;
    pid_t _id;
    std::optional<int> _exitCode;
};

}  // namespace engine::test
