/*
 * Selects and parses files that are built into the program, and adds the file's path to any error.
 */
#include "content/DataFiles.h"

#include <fmt/format.h>

std::map<std::string, std::string> DataFiles::In(std::string_view folder) {
    std::map<std::string, std::string> files;
    for (auto [path, text] : All()) {
        // The slash keeps "hud" from matching "hudparts/a.json", while "hud/a.json" is returned as
        // "a.json".
        if (path.starts_with(folder) && path[folder.size()] == '/') files.emplace(path.substr(folder.size() + 1), text);
    }
    return files;
}

engine::Json DataFiles::ReadTable(std::string_view path) {
    try {
        return engine::ParseJson(All().at(path), {.uniqueMembers = true});
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("content/{}: {}", path, error.what()));
    }
}
