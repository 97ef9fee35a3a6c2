#include "backend/api/ConfigFiles.h"

#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "game/net/contracts/ContractLinks.h"

#include <fmt/format.h>

namespace Project::Backend {

using engine::Json;
using engine::ServerRequest;
using engine::ServerResponse;

void LayFolderOver(std::map<std::string, std::string>& documents, const std::filesystem::path& folder) {
    if (!is_directory(folder)) throw std::runtime_error(fmt::format("{} is no folder", folder.string()));
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string path = entry.path().lexically_relative(folder);
        // Everything served is public, so skip dot files such as .git.
        if (!entry.is_regular_file() || path.starts_with('.') || path.find("/.") != path.npos) continue;
        const auto text = engine::ReadFile(entry);
        if (!text) throw std::runtime_error(fmt::format("{} can't be read", entry.path().string()));
        try {
            if (path.ends_with(".json")) engine::ParseJson(*text);
        } catch (const engine::JsonError& error) {
            throw std::runtime_error(fmt::format("{} is no JSON: {}", entry.path().string(), error.what()));
        }
        documents[path] = *text;
    }
}

void ServeConfigFiles(engine::Server& server, const std::string& backendUrl,
                      std::map<std::string, std::string> documents) {
    const std::string playerSettings = "PlayerSettings.json";
    server.Route("GET", "/Kordel_Config/{folder}/" + playerSettings,
                 [&backendUrl, text = documents[playerSettings]](const ServerRequest&) -> ServerResponse {
                     Json settings = engine::ParseJson(text);
                     settings["API_URL"] = backendUrl;
                     settings["NODE_URL"] = Contracts::NodePaths::UrlBeside(backendUrl, Contracts::NodePaths::Clients);
                     return {.body = engine::ToIndentedText(settings)};
                 });
    server.Route("GET", "/Kordel_Config/{folder}/{file...}",
                 [documents = std::move(documents)](const ServerRequest& request) -> ServerResponse {
                     auto document = documents.find(request.Parameter("file"));
                     if (document == documents.end()) return {.status = 404};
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
