/*
 * Chooses a text by trying language codes in order of preference.
 */
#include "game/net/contracts/LocalizedTexts.h"

#include "engine/text/Unicode.h"

namespace Project::Contracts {

std::optional<std::string> LocalizedTexts::Pick(const TextByLanguage& texts, const std::string& language) {
    // With "de" asked for but blank, the search goes on to "en".
    for (auto& code : {language, std::string("en")}) {
        auto text = texts.find(code);
        if (text != texts.end() && !engine::IsBlank(text->second)) return text->second;
    }
    return {};
}

}  // namespace Project::Contracts
