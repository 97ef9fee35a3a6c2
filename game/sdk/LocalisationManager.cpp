/*
 * Indexes the rows of all text tables by upper-case key, then answers lookups in the one language
 * given at construction. The index holds pointers into the tables, so the manager keeps the tables
 * alive and their row lists must not change meanwhile.
 */
#include "game/sdk/LocalisationManager.h"

#include "engine/core/Log.h"
#include "engine/text/Unicode.h"

namespace Tessaro {

LocalisationManager::LocalisationManager(Language language, Tables tables)
    : _language(language), _tables(std::move(tables)) {
    // Walks the member, since the parameter has been moved from. emplace leaves an existing key
    // alone, which is what makes the first row win.
    for (const auto& table : _tables) {
        for (const LocalisationData& row : table->LocalisationList) _rows.emplace(engine::ToUpper(row.Key), &row);
    }
}

std::string LocalisationManager::GetText(std::string_view key, const std::vector<std::string>& tokens) const {
    const auto found = _rows.find(engine::ToUpper(key));
    if (found == _rows.end()) {
        engine::Log::Error("[LocalisationManager] Missing localisation key: {}", key);
        return std::string(key);
    }
    const LocalisationData& row = *found->second;
    // The arguments follow the numbers of the Language enum, German before Spanish, while
    // LocalisationData declares Spanish first.
    std::string text = InLanguage(_language, row.RussianText, row.EnglishText, row.GermanText, row.SpanishText,
                                  row.TurkishText, row.JapaneseText);
    // With the tokens "3" and "5", "{T0} of {T1}" becomes "3 of 5". The search resumes behind the
    // inserted text, so a token that contains its own placeholder cannot loop forever. A
    // placeholder of a higher number inside a token is still replaced in its turn.
    for (size_t i = 0; i < tokens.size(); ++i) {
        const std::string place = fmt::format("{{T{}}}", i);
        for (size_t at = 0; (at = text.find(place, at)) != std::string::npos; at += tokens[i].size()) {
            text.replace(at, place.size(), tokens[i]);
        }
    }
    return text;
}

}  // namespace Tessaro
