/*
 * Serves a fixed set of documents from memory, whatever the folder in the path is called, and
 * answers look-ups of the country with a constant. PlayerSettings.json has a route of its own that
 * writes in the backend's addresses; the others go out unchanged. The handlers own their texts,
 * but backendUrl is held by reference: it must outlive the routes.
 */
#include "backend/api/ConfigFiles.h"

#include "engine/json/Json.h"
#include "game/net/contracts/ContractLinks.h"

#include <fmt/format.h>

namespace Project::Backend {

using engine::Json;
using engine::ServerRequest;
using engine::ServerResponse;

void ServeConfigFiles(engine::Server& server, const std::string& backendUrl,
                      std::map<std::string, std::string> documents) {
    const std::string playerSettings = "PlayerSettings.json";
    // The text is copied out here because the map is moved into the next handler.
    server.Route("GET", "/Kordel_Config/{folder}/" + playerSettings,
                 [&backendUrl, text = documents[playerSettings]](const ServerRequest&) -> ServerResponse {
                     // Parsed afresh each time, so that the stored text stays untouched.
                     Json settings = engine::ParseJson(text);
                     settings["API_URL"] = backendUrl;
                     settings["NODE_URL"] = Contracts::NodePaths::UrlBeside(backendUrl, Contracts::NodePaths::Clients);
                     return {.body = engine::ToIndentedText(settings)};
                 });
    server.Route("GET", "/Kordel_Config/{folder}/{file...}",
                 [documents = std::move(documents)](const ServerRequest& request) -> ServerResponse {
                     // The path is only a key of the map; no file is opened.
                     auto document = documents.find(request.Parameter("file"));
                     if (document == documents.end()) return {.status = 404};
                     // JSON keeps the response's default content type.
                     if (document->first.ends_with(".json")) return {.body = document->second};
                     return {.body = document->second, .contentType = "text/plain; charset=utf-8"};
                 });

    // An app asks the collector and two public services, which answer at their root.
    for (const char* path : {"/v1/region", "/"}) {
        server.Route("GET", path,
                     [](const ServerRequest&) { return ServerResponse{.body = R"({"country_code":"US"})"}; });
    }
}

}  // namespace Project::Backend
