// Steps the frame loop on a clock that only the test moves.
#pragma once

#include "engine/Engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace engine::test {

class Frames {
public:
    Frames();

    /// Runs whole frames, each of this many seconds.
    void Run(int count, double seconds = 0.02);
    /// Runs frames until the condition holds or the time is up; returns whether it holds.
    bool RunUntil(const std::function<bool()>& condition, double atMost = 60, double seconds = 0.02);

    /// Runs frames with the clock stopped, while sockets and other threads work; returns whether the condition became
    /// true within a real minute.
    bool WaitFor(const std::function<bool()>& condition);

    /// Lets time pass without a frame.
    void Skip(double seconds) { clock->Advance(seconds); }

    std::shared_ptr<SteppedClock> clock = std::make_shared<SteppedClock>();
};

/// Collects log lines during its lifetime.
class LogRecorder {
public:
    LogRecorder();
    bool Contains(std::string_view text) const;
    std::vector<std::string> Errors() const;
    std::vector<LogLine> lines;

private:
    Subscription _subscription;
};

}  // namespace engine::test
