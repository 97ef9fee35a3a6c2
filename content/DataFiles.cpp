#include "content/DataFiles.h"

#include <fmt/format.h>

engine::Json DataFiles::ReadTable(std::string_view path) {
    try {
        return engine::ParseJson(All().at(path), {.uniqueMembers = true});
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("content/{}: {}", path, error.what()));
    }
}
