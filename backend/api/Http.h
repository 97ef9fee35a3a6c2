// Helpers for HTTP handlers: parsing the body as a record, and turning refusals into responses.
#pragma once

#include "engine/server/Server.h"
#include "game/net/contracts/Refusal.h"

namespace Project::Backend {

/// Refuses a body that does not parse as this record.
template <class Body>
Body ReadBody(const engine::ServerRequest& request,
              const engine::JsonDialect& dialect = Contracts::ContractJson::Dialect) {
    try {
        return engine::ReadRecord<Body>(request.body, dialect, {.maxDepth = Contracts::ContractJson::MaxDepth});
    } catch (const engine::JsonError& error) {
        throw Contracts::Refusal(Contracts::ErrorCodes::BadRequest, error.what());
    }
}

/// The header, or an empty string.
std::string Header(const engine::ServerRequest& request, std::string_view name);

/// A path or query parameter; none if it is not an integer.
std::optional<int64_t> Number(const engine::ServerRequest& request, const std::string& parameter);

/// Refuses a request without the key.
void CheckKey(const engine::ServerRequest& request, std::string_view header, std::string_view key,
              std::string_view refusal);

/// Sends the handler's result, or its refusal.
engine::Server::Handler Answering(std::function<std::string(const engine::ServerRequest&)> handler);

}  // namespace Project::Backend
