// The JSON mapping of the remote configuration files. Include this in source files only.
#pragma once

#include "engine/json/Records.h"
#include "engine/text/Unicode.h"

inline constexpr engine::JsonDialect ConfigJson{.nullKeepsDefault = false};
/// For a file that its author can still mend: a member that nobody reads is misspelt.
inline constexpr engine::JsonDialect StrictConfigJson{.nullKeepsDefault = false, .skipsUnknown = false};

/// Throws a JsonError if the text is not JSON or doesn't match T.
template <class T>
T ReadConfig(const std::string& text, const engine::JsonDialect& dialect = ConfigJson) {
    if (engine::IsBlank(text)) throw engine::JsonValueError("The file is empty");
    return engine::ReadRecord<T>(text, dialect);
}
