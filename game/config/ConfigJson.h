// How the remote configuration files are spelled. Include this in source files only.
#pragma once

#include "engine/json/Records.h"
#include "engine/text/Unicode.h"

inline constexpr engine::JsonDialect ConfigJson{.nullKeepsDefault = false};

/// Raises a JsonError when the text is none, or no such record.
template <class T>
T ReadConfig(const std::string& text) {
    if (engine::IsBlank(text)) throw engine::JsonValueError("The file is empty");
    return engine::ReadRecord<T>(text, ConfigJson);
}
