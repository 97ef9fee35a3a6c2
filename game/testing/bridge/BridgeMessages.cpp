/*
 * Builds the answers that go back to the agent and renders their body. An answer holds either a
 * JSON tree or raw bytes, and the presence of the tree decides what Body returns and whether
 * Attach has an effect. Exceptions are turned into error answers here too, with a status chosen by
 * their type.
 */
#include "game/testing/bridge/BridgeMessages.h"

#include "engine/core/Errors.h"
#include "engine/core/TypeName.h"

using engine::Json;

namespace {

void AddMembers(Json& to, const Json& from) {
    for (const auto& [name, value] : from.items()) to[name] = value;
}

}  // namespace

BridgeResponse BridgeResponse::Ok(const Json& result) {
    BridgeResponse response;
    response._json = Json::object({{"ok", true}});
    // An object is merged into the answer, so {"a": 1} gives {"ok": true, "a": 1}, while the array
    // [1, 2] gives {"ok": true, "result": [1, 2]}. Null adds nothing.
    if (result.is_object()) {
        AddMembers(*response._json, result);
    } else if (!result.is_null()) {
        (*response._json)["result"] = result;
    }
    return response;
}

BridgeResponse BridgeResponse::Error(int status, const std::string& message, const Json& details) {
    BridgeResponse response;
    response._status = status;
    response._json = Json::object({{"ok", false}, {"error", message}});
    if (details.is_object()) AddMembers(*response._json, details);
    return response;
}

// Rethrowing lets the catch clauses sort the failure by type. The last one also takes what is not
// derived from std::exception.
BridgeResponse BridgeResponse::Error(std::exception_ptr failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const BridgeException& refusal) {
        return Error(refusal.status, refusal.what());
    } catch (const engine::OperationCanceled&) {
        return Error(499, "команда отменена");
    } catch (...) {
        return Error(500, engine::Describe(failure));
    }
}

BridgeResponse BridgeResponse::Binary(std::string contentType, std::string bytes) {
    BridgeResponse response;
    response._contentType = std::move(contentType);
    response._bytes = std::move(bytes);
    return response;
}

std::string BridgeResponse::Body() const { return _json ? engine::ToText(*_json) : _bytes; }

void BridgeResponse::Attach(const std::string& name, const Json& value) {
    if (_json && !_json->contains(name)) (*_json)[name] = value;
}
