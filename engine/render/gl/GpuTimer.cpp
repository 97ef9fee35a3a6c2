/*
 * Writes timestamps into a ring of four query pairs and reads a pair back just before reusing it,
 * four frames later.
 */
#include "engine/render/gl/GpuTimer.h"

#include <epoxy/gl.h>

namespace engine::gl {

static GLuint64 Query(GLuint query, GLenum what) {
    GLuint64 value = 0;
    glGetQueryObjectui64v(query, what, &value);
    return value;
}

GpuTimer::GpuTimer() {
    for (Timestamps& frame : _frames) glGenQueries(2, frame.data());
}

GpuTimer::~GpuTimer() {
    for (Timestamps& frame : _frames) glDeleteQueries(2, frame.data());
}

void GpuTimer::BeginFrame() {
    const auto [begin, end] = Current();
    // In the first four frames the slot's queries haven't been issued yet and have no result.
    const bool wasUsed = _frameCount >= _frames.size();
    // If the result isn't ready, the previous time stays.
    if (wasUsed && Query(end, GL_QUERY_RESULT_AVAILABLE)) {
        _seconds = double(Query(end, GL_QUERY_RESULT) - Query(begin, GL_QUERY_RESULT)) / 1e9;
    }
    glQueryCounter(begin, GL_TIMESTAMP);
}

void GpuTimer::EndFrame() {
    glQueryCounter(Current()[1], GL_TIMESTAMP);
    // Comes last, as both queries of a frame must use the same slot.
    ++_frameCount;
}

}  // namespace engine::gl
