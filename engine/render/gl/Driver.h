// The OpenGL driver. One without a GPU transforms vertices on the calling thread and rasterises on the other cores.
#pragma once

#include <array>
#include <cstddef>
#include <string>

struct __GLsync;

namespace engine::gl {

class Driver {
public:
    /// Of the current context.
    Driver();
    Driver(const Driver&) = delete;
    ~Driver();

    const std::string& Name() const { return _name; }
    bool IsSoftware() const { return _isSoftware; }

    /// Lets the other cores rasterise what has been drawn so far, while this thread goes on. Does nothing with a GPU.
    /// Call it before each change of the framebuffer, too, which would do the same without keeping the fence.
    void StartRasterising();

private:
    std::string _name;
    bool _isSoftware;
    std::array<__GLsync*, 64> _fences{};  ///< of the latest calls
    size_t _fenceCount = 0;
};

}  // namespace engine::gl
