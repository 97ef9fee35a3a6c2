// A part of a document that is kept and passed on verbatim.
#pragma once

#include "engine/json/Json.h"

namespace engine {

struct RawJson {
    std::string text;

    bool IsObject() const {
        size_t first = text.find_first_not_of(" \t\r\n");
        return first != std::string::npos && text[first] == '{';
    }
    Json Parse() const { return ParseJson(text); }

    bool operator==(const RawJson&) const = default;
};

}  // namespace engine
