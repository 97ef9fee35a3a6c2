// The JSON mapping of the remote configuration files. Include this in source files only.
#pragma once

#include "engine/json/Records.h"
#include "engine/text/Unicode.h"

inline constexpr engine::JsonDialect ConfigJson{.nullKeepsDefault = false};

/// Throws a JsonError if the text is not JSON or doesn't match T.
template <class T>
T ReadConfig(const std::string& text) {
    if (engine::IsBlank(text)) throw engine::JsonValueError("The file is empty");
    return engine::ReadRecord<T>(text, ConfigJson);
}
