#include "engine/render/gl/Driver.h"

#include <epoxy/gl.h>
#include <malloc.h>

namespace engine::gl {

Driver::Driver()
    : _name(reinterpret_cast<const char*>(glGetString(GL_RENDERER))),
      _isSoftware(_name.find("llvmpipe") != _name.npos || _name.find("softpipe") != _name.npos) {
    if (!_isSoftware) return;
    // It frees megabytes of bins after each frame. Handing them back to the kernel would cost hundreds of page faults
    // in the next one.
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
}

void Driver::StartRasterising() const {
    if (_isSoftware) glFlush();
}

}  // namespace engine::gl
