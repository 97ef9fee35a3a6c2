// What goes in and out of the agent bridge: a command with its arguments, and the answer to it.
#pragma once

#include "engine/json/Json.h"

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>

struct BridgeRequest {
    std::string command;
    engine::Json args = engine::Json::object();
    std::function<bool()> clientGone = [] { return false; };
};

/// Refuses a request: the agent reads this status and text.
class BridgeException : public std::runtime_error {
public:
    explicit BridgeException(const std::string& message, int status = 400)
        : std::runtime_error(message), status(status) {}

    const int status;
};

class BridgeResponse {
public:
    /// {"ok": true} with the members of an object; any other value becomes its member "result".
    static BridgeResponse Ok(const engine::Json& result = {});
    static BridgeResponse Error(int status, const std::string& message, const engine::Json& details = {});
    /// The response for an exception that escaped a handler.
    static BridgeResponse Error(std::exception_ptr failure);
    static BridgeResponse Binary(std::string contentType, std::string bytes);

    int Status() const { return _status; }
    const std::string& ContentType() const { return _contentType; }
    std::string Body() const;

    /// Adds a member that the answer does not have yet. Binary answers have none.
    void Attach(const std::string& name, const engine::Json& value);

private:
    int _status = 200;
    std::string _contentType = "application/json; charset=utf-8";
    std::optional<engine::Json> _json;
    std::string _bytes;
};
