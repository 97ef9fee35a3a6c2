// Texts that the backend sends in several languages.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace Project::Contracts {

/// By language code.
using TextByLanguage = std::map<std::string, std::string>;

struct LocalizedTexts {
    /// The text in that language, else the English one; none when both are missing or blank.
    static std::optional<std::string> Pick(const TextByLanguage& texts, const std::string& language);
};

}  // namespace Project::Contracts
