// Tables whose rows are records, by their keys.
#pragma once

#include "content/DataFiles.h"
#include "engine/draw/Color.h"
#include "engine/json/Records.h"

namespace DataFiles {

/// Passes each row of one of the file's tables to the callback, in order. Any error, including the callback's, is
/// rethrown prefixed with the row's name. Rows may omit members, but can't have unknown ones.
template <class Row, class Take>
void ReadRows(std::string_view path, std::string_view table, Take take) {
    static constexpr engine::JsonDialect dialect{
        .members = engine::Naming::PascalCase, .ignoreCase = false, .nullKeepsDefault = false, .skipsUnknown = false};
    const engine::Json file = ReadTable(path);
    for (auto& [key, row] : file.at(std::string(table)).items()) {
        try {
            take(key, engine::RecordFromJson<Row>(row, dialect));
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("content/{}, {}, {}: {}", path, table, key, error.what()));
        }
    }
}

/// A cell that holds a colour, such as "#FFD800".
struct ColorCell : engine::Color {
    ColorCell(const Color& color = White) : Color(color) {}

    std::string ToString() const { return "#" + ToHex(); }
    static ColorCell Parse(std::string_view text) {
        auto color = Color::Parse(text);
        if (!color) throw std::runtime_error(fmt::format("\"{}\" is not a colour", text));
        return *color;
    }
};

}  // namespace DataFiles
