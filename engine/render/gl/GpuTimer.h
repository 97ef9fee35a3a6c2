// Measures how long the GPU works on a frame. Results arrive a few frames late, so that the CPU never waits for them.
#pragma once

#include <array>
#include <cstddef>

namespace engine::gl {

class GpuTimer {
public:
    GpuTimer();
    GpuTimer(const GpuTimer&) = delete;
    ~GpuTimer();

    void BeginFrame();
    void EndFrame();
    /// Of the latest frame that the GPU has finished; 0 before the first.
    double Seconds() const { return _seconds; }

private:
    using Timestamps = std::array<unsigned, 2>;  ///< the queries for a frame's begin and end

    Timestamps& Current() { return _frames[_frameCount % _frames.size()]; }

    std::array<Timestamps, 4> _frames{};
    size_t _frameCount = 0;
    double _seconds = 0;
};

}  // namespace engine::gl
