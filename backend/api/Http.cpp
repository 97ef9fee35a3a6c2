/*
 * Gives handlers short ways to read a request, and lets them return just a body or throw.
 * Answering is where exceptions become error responses, so a handler that may throw should be
 * registered through it.
 */
#include "backend/api/Http.h"

#include "engine/crypto/Hash.h"
#include "engine/text/ParseNumber.h"
#include "game/net/contracts/http/Endpoints.h"

namespace Project::Backend {

using namespace Contracts;

// An absent header and an empty one look the same to the caller.
std::string Header(const engine::ServerRequest& request, std::string_view name) {
    const std::string* value = request.headers.Find(name);
    return value ? *value : "";
}

std::optional<int64_t> Number(const engine::ServerRequest& request, const std::string& parameter) {
    return engine::ParseNumber<int64_t>(request.Parameter(parameter));
}

void CheckKey(const engine::ServerRequest& request, std::string_view header, std::string_view key,
              std::string_view refusal) {
    if (!engine::EqualSecrets(Header(request, header), key)) throw Refusal(refusal);
}

engine::Server::Handler Answering(std::function<std::string(const engine::ServerRequest&)> handler) {
    return [handler = std::move(handler)](const engine::ServerRequest& request) -> engine::ServerResponse {
        ErrorInfo error;
        try {
            return {.body = handler(request)};
        } catch (const Refusal& refusal) {
            // A refusal is an expected outcome, so it is not logged.
            error = refusal.error;
        } catch (const std::exception& failure) {
            // The details go to the log with the request's id, while the client learns only that
            // an internal error occurred.
            engine::Log::Exception(failure, fmt::format("{} {} (request {})", request.method, request.path,
                                                        Header(request, ContractHeaders::RequestId)));
            error = ErrorInfo::Create(ErrorCodes::Internal);
        }
        // A code for which the catalog has no status is sent as 400.
        const int status = ErrorCatalog::HttpStatusOf(error.code).value_or(400);
        return {.status = status, .body = ContractJson::Serialize(ErrorResponse{std::move(error)})};
    };
}

}  // namespace Project::Backend
