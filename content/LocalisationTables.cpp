/*
 * Turns a parsed table into rows of texts and throws at the first faulty row, so a caller gets a
 * complete table or none.
 */
#include "content/LocalisationTables.h"

#include <fmt/format.h>

#include <regex>
#include <set>

namespace {

using Tessaro::LocalisationData;

// English must stay first: ReadRow compares each language's places with EnglishText, which has to
// be filled by then.
constexpr std::pair<const char*, std::string LocalisationData::*> Languages[] = {
    {"en", &LocalisationData::EnglishText}, {"ru", &LocalisationData::RussianText},
    {"de", &LocalisationData::GermanText},  {"es", &LocalisationData::SpanishText},
    {"tr", &LocalisationData::TurkishText}, {"ja", &LocalisationData::JapaneseText},
};

std::set<std::string> PlacesOf(const std::string& text) {
    // The closing brace is optional, so an unclosed "{T0" is found too and differs from "{T0}". As
    // a set, the places may come in another order or repeat.
    static const std::regex place(R"(\{[^}]*\}?)");
    return {std::sregex_token_iterator(text.begin(), text.end(), place), {}};
}

LocalisationData ReadRow(const std::string& key, const engine::Json& texts) {
    LocalisationData row{.Key = key};
    for (auto [language, text] : Languages) {
        // A missing language becomes an empty text, so the next check catches both.
        row.*text = texts.value(language, "");
        if ((row.*text).empty()) throw engine::JsonError(fmt::format("{} has no text in \"{}\"", key, language));
        if (PlacesOf(row.*text) != PlacesOf(row.EnglishText)) {
            throw engine::JsonError(fmt::format("{} has other places for values in \"{}\"", key, language));
        }
    }
    return row;
}

}  // namespace

Tessaro::LocalisationDataSO LocalisationTables::Read(const engine::Json& table) {
    Tessaro::LocalisationDataSO read;
    for (const auto& [key, texts] : table.items()) read.LocalisationList.push_back(ReadRow(key, texts));
    return read;
}
