// A shader program and its uniforms. Everything in this folder needs a current OpenGL context.
#pragma once

#include "engine/math/Vector.h"

#include <glm/mat4x4.hpp>

#include <string>
#include <vector>

namespace engine::gl {

class Program {
public:
    /// The sources are appended to the GLSL version line. A compile error throws with the compiler's log.
    Program(const std::string& vertexSource, const std::string& fragmentSource);
    Program(const Program&) = delete;

    void Use() const;

    // For the program in use
    void Set(const char* name, int value);
    void Set(const char* name, float value);
    void Set(const char* name, const Vector2& value);
    void Set(const char* name, const Vector3& value);
    void Set(const char* name, const Vector4& value);
    void Set(const char* name, const std::vector<Vector4>& values);
    void Set(const char* name, const glm::mat4& value);

private:
    int Place(const char* name);

    unsigned _id;
    std::vector<std::pair<std::string, int>> _places;
};

}  // namespace engine::gl
