// The OpenGL driver. One without a GPU transforms vertices on the calling thread and rasterises on the other cores.
#pragma once

#include <string>

namespace engine::gl {

class Driver {
public:
    /// Of the current context.
    Driver();

    const std::string& Name() const { return _name; }
    bool IsSoftware() const { return _isSoftware; }

    /// Lets the other cores rasterise what has been drawn so far, while this thread goes on. Does nothing with a GPU.
    void StartRasterising() const;

private:
    std::string _name;
    bool _isSoftware;
};

}  // namespace engine::gl
