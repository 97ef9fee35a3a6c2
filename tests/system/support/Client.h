// A game client without a window, driven through its agent bridge as an outside agent would.
#pragma once

#include "engine/json/Json.h"
#include "tests/system/support/Process.h"

namespace engine::test {

class Client : public Process {
public:
    using Process::Process;

    /// The answer of a command of the bridge, which the first call waits for. Throws when the command is refused.
    Json Call(const std::string& command, const Json& arguments = Json::object());
    /// The same for an answer that is no JSON, such as a picture.
    std::string Download(const std::string& command, const Json& arguments = Json::object());

    /// What is allocated and not yet freed. Unlike the resident size, it doesn't depend on fragmentation.
    double HeapMiB() { return Call("app.memory")["mono_heap_bytes"].get<double>() / (1 << 20); }

private:
    std::string _bridge;
};

}  // namespace engine::test
