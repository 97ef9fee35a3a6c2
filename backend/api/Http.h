// What every handler of an HTTP request needs: its body as a record, and refusals as answers.
#pragma once

#include "engine/server/Server.h"
#include "game/net/contracts/Refusal.h"

namespace Project::Backend {

/// Refuses a body that is no such record.
template <class Body>
Body ReadBody(const engine::ServerRequest& request,
              const engine::JsonDialect& dialect = Contracts::ContractJson::Dialect) {
    try {
        return engine::ReadRecord<Body>(request.body, dialect, {.maxDepth = Contracts::ContractJson::MaxDepth});
    } catch (const engine::JsonError& error) {
        throw Contracts::Refusal(Contracts::ErrorCodes::BadRequest, error.what());
    }
}

/// The header, or an empty text.
std::string Header(const engine::ServerRequest& request, std::string_view name);

/// A parameter of the path or the query; none when it is no whole number.
std::optional<int64_t> Number(const engine::ServerRequest& request, const std::string& parameter);

/// Refuses whoever does not show the key.
void CheckKey(const engine::ServerRequest& request, std::string_view header, std::string_view key,
              std::string_view refusal);

/// Sends what the handler gives, or its refusal.
engine::Server::Handler Answering(std::function<std::string(const engine::ServerRequest&)> handler);

}  // namespace Project::Backend
