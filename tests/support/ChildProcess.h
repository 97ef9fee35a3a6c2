// A child process that runs a function of the test and exchanges lines with it. Start it before anything else: it
// inherits the test's state at that moment.
#pragma once

#include <functional>
#include <string>

#include <sys/types.h>

namespace engine::test {

/// One end of the pipe.
class LinePipe {
public:
    LinePipe(int in, int out) : _in(in), _out(out) {}

    void Say(const std::string& line) const;
    /// Reads the next line without blocking.
    bool Hear(std::string& line);

private:
    int _in, _out;
    std::string _heard;
};

class ChildProcess : public LinePipe {
public:
    /// The function's result is the exit code.
    explicit ChildProcess(const std::function<int(LinePipe& parent)>& run);
    ChildProcess(const ChildProcess&) = delete;
    ~ChildProcess() { Kill(); }

    /// Kills it immediately.
    void Kill();

private:
    struct Start;
    ChildProcess(Start start, const std::function<int(LinePipe& parent)>& run);

    pid_t _process = 0;
};

}  // namespace engine::test
