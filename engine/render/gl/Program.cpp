/*
 * Builds a program from two GLSL sources and sets its uniforms by name. The constructor compiles
 * both stages, attaches and links them, and throws with the driver's log if a step fails. Set asks
 * Place for the uniform's location and then writes to whichever program is in use, so Use comes
 * first.
 */
#include "engine/render/gl/Program.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <stdexcept>

namespace engine::gl {

namespace {

unsigned Compile(unsigned kind, const std::string& source) {
    unsigned shader = glCreateShader(kind);
    // GLSL wants the version ahead of all other code, so the sources must not bring one of their
    // own.
    std::string whole = "#version 330 core\n" + source;
    const char* text = whole.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (!isCompiled) {
        char words[2000] = "";
        glGetShaderInfoLog(shader, sizeof words, nullptr, words);
        throw std::runtime_error(std::string("A shader does not compile: ") + words);
    }
    return shader;
}

}  // namespace

Program::Program(const std::string& vertexSource, const std::string& fragmentSource) : _id(glCreateProgram()) {
    for (unsigned shader : {Compile(GL_VERTEX_SHADER, vertexSource), Compile(GL_FRAGMENT_SHADER, fragmentSource)}) {
        glAttachShader(_id, shader);
        // This only marks the shader: it lives on while attached to the program.
        glDeleteShader(shader);
    }
    glLinkProgram(_id);
    int isLinked = 0;
    glGetProgramiv(_id, GL_LINK_STATUS, &isLinked);
    if (isLinked) return;
    char words[2000] = "";
    glGetProgramInfoLog(_id, sizeof words, nullptr, words);
    throw std::runtime_error(std::string("A shader program does not link: ") + words);
}

void Program::Use() const { glUseProgram(_id); }

// Searches the locations found so far before asking the driver. A name that is unknown or
// optimised out is stored as -1, which the glUniform calls ignore, so callers may set uniforms
// that a shader variant lacks.
int Program::Place(const char* name) {
    auto found = std::ranges::find(_places, name, &std::pair<std::string, int>::first);
    if (found == _places.end()) found = _places.emplace(_places.end(), name, glGetUniformLocation(_id, name));
    return found->second;
}

void Program::Set(const char* name, int value) { glUniform1i(Place(name), value); }
void Program::Set(const char* name, float value) { glUniform1f(Place(name), value); }
void Program::Set(const char* name, const Vector2& value) { glUniform2fv(Place(name), 1, &value.x); }
void Program::Set(const char* name, const Vector3& value) { glUniform3fv(Place(name), 1, &value.x); }
void Program::Set(const char* name, const Vector4& value) { glUniform4fv(Place(name), 1, &value.x); }
void Program::Set(const char* name, const std::vector<Vector4>& values) {
    // An empty list has no first element to point at; the uniform then keeps its old values.
    if (!values.empty()) glUniform4fv(Place(name), static_cast<int>(values.size()), &values[0].x);
}
void Program::Set(const char* name, const glm::mat4& value) { glUniformMatrix4fv(Place(name), 1, false, &value[0][0]); }

}  // namespace engine::gl
