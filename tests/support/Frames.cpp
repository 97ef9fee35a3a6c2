/*
 * Drives the frame loop on a stepped clock and gathers log lines. Both ways of waiting are built
 * on Run: RunUntil counts simulated seconds, WaitFor real ones.
 */
#include "tests/support/Frames.h"

#include "engine/frame/FrameLoop.h"

#include <thread>

namespace engine::test {

Frames::Frames() { Time::UseClock(clock); }

void Frames::Run(int count, double seconds) {
    for (int i = 0; i < count; ++i) {
        clock->Advance(seconds);
        FrameLoop::RunFrame();
    }
}

bool Frames::RunUntil(const std::function<bool()>& condition, double atMost, double seconds) {
    // The condition is tested before each frame, so one that already holds costs no frame. With
    // the defaults, 60 s in steps of 0.02 s, this gives up after about 3000 frames.
    for (double passed = 0; passed < atMost && !condition(); passed += seconds) Run(1, seconds);
    return condition();
}

bool Frames::WaitFor(const std::function<bool()>& condition) {
    auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);  // a sanitizer on a busy machine is slow
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        Run(1, 0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

LogRecorder::LogRecorder() {
    // The handler captures this, so the recorder must stay at its address while it is subscribed.
    _subscription = Log::Received().Subscribe([this](const LogLine& line) { lines.push_back(line); });
}

bool LogRecorder::Contains(std::string_view text) const {
    return std::ranges::any_of(lines,
                               [&](const LogLine& line) { return line.message.find(text) != std::string::npos; });
}

std::vector<std::string> LogRecorder::Errors() const {
    std::vector<std::string> errors;
    for (const LogLine& line : lines) {
        if (line.type != LogType::Log && line.type != LogType::Warning) errors.push_back(line.message);
    }
    return errors;
}

}  // namespace engine::test
