// The JSON mapping of the profile and device settings. Include this in source files only.
#pragma once

#include "engine/json/Records.h"

inline constexpr engine::JsonDialect ProfileJson{.members = engine::Naming::PascalCase, .writeNulls = false};

/// A record for the log: a line for each member.
template <engine::DescribedRecord T>
std::string DebugText(const T& record) {
    std::string text;
    for (auto& field : engine::FieldsOf<T>()) {
        text += field.names[size_t(ProfileJson.members)] + ' ';
        engine::JsonTextWriter writer(text);
        field.write(&record, writer, ProfileJson);
        text += '\n';
    }
    return text;
}
