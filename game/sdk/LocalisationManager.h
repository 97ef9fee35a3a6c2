// The game's texts in one language, by key.
#pragma once

#include "game/sdk/Language.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Tessaro {

struct LocalisationData {
    std::string Key;  ///< in any case
    std::string RussianText;
    std::string EnglishText;  ///< the fallback for empty translations
    std::string SpanishText;
    std::string GermanText;
    std::string TurkishText;
    std::string JapaneseText;
};

/// One table of texts, as an asset.
struct LocalisationDataSO {
    std::vector<LocalisationData> LocalisationList;
};

class LocalisationManager {
public:
    using Tables = std::vector<std::shared_ptr<LocalisationDataSO>>;

    /// For duplicate keys, the first row wins.
    LocalisationManager(Language language, Tables tables);

    /// {T0}, {T1} and so on are replaced by the tokens, one after the other. A missing key is logged and used as the
    /// text.
    std::string GetText(std::string_view key, const std::vector<std::string>& tokens = {}) const;

private:
    const Language _language;
    const Tables _tables;
    std::unordered_map<std::string, const LocalisationData*> _rows;  ///< by the key in upper case
};

}  // namespace Tessaro
