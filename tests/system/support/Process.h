// A program that runs for one test. It ends with this object, and also when the test itself dies.
#pragma once

#include <sys/types.h>

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace engine::test {

class Process {
public:
    /// All that it prints is added to the log file. `environment` adds to the test's own: "NAME=value".
    Process(std::vector<std::string> command, std::filesystem::path log, std::vector<std::string> environment = {});
    Process(const Process&) = delete;
    ~Process();

    const std::filesystem::path log;

    /// Waits until a line of the log matches, and gives what the first group of the pattern matched. Throws when the
    /// program ends before, or takes longer.
    std::string WaitForLog(const std::string& pattern, double seconds = 30);

    pid_t Id() const { return _id; }
    /// A figure of its /proc/PID/status, such as "VmRSS".
    double MemoryMiB(const std::string& name) const;
    bool IsRunning() { return !TakeExitCode(); }
    void Signal(int signal) const;
    /// The exit code, or 128 and the signal that ended it. Throws when it takes longer.
    int WaitForEnd(double seconds = 10);

private:
    std::optional<int> TakeExitCode();

    const size_t _logStart;
    pid_t _id;
    std::optional<int> _exitCode;
};

}  // namespace engine::test
