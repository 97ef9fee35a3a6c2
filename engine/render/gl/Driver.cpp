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

Driver::~Driver() {
    for (GLsync fence : _fences) glDeleteSync(fence);
}

void Driver::StartRasterising() {
    if (!_isSoftware) return;
    glFlush();
    // Mesa 22.3 may free the fence of finished work while the thread that signals it is still inside. A reference of
    // ours keeps it for some frames.
    GLsync& fence = _fences[_fenceCount++ % _fences.size()];
    glDeleteSync(fence);
    fence = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
}

}  // namespace engine::gl
