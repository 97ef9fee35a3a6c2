// A process of its own that runs a function of the test, and talks with it in lines. Start it before anything else: it
// begins with what the test has at that moment.
#pragma once

#include <functional>
#include <string>

#include <sys/types.h>

namespace engine::test {

/// One end of the talk.
class LinePipe {
public:
    LinePipe(int in, int out) : _in(in), _out(out) {}

    void Say(const std::string& line) const;
    /// The next line that has come, without waiting for one.
    bool Hear(std::string& line);

private:
    int _in, _out;
    std::string _heard;
};

class ChildProcess : public LinePipe {
public:
    /// The process ends with what the function returns.
    explicit ChildProcess(const std::function<int(LinePipe& parent)>& run);
    ChildProcess(const ChildProcess&) = delete;
    ~ChildProcess() { Kill(); }

    /// Ends it on the spot.
    void Kill();

private:
    struct Start;
    ChildProcess(Start start, const std::function<int(LinePipe& parent)>& run);

    pid_t _process = 0;
};

}  // namespace engine::test
