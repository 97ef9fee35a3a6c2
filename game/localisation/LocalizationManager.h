// The texts of the game, in the language of the player.
//
//     label.SetText(LocalizationManager::GetText("Loadout_WeaponCount", 5));  // stays as it is
//     LocalizedTextBinding::SetText(label, "Loadout_WeaponCount", 5);         // follows the language
#pragma once

#include "engine/core/Event.h"
#include "game/sdk/Language.h"

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <vector>

using Tessaro::Language;

class LocalizationManager {
public:
    /// The tokens replace {T0}, {T1} and so on. Available once the SDK layer is ready.
    template <class... Tokens>
    static std::string GetText(std::string_view key, const Tokens&... tokens) {
        return GetText(key, std::vector<std::string>{fmt::format("{}", tokens)...});
    }
    static std::string GetText(std::string_view key, const std::vector<std::string>& tokens);

    static Language CurrentLanguage();
    /// Applies immediately, for this run.
    static void SetLanguage(Language language);
    static engine::Event<>& OnLanguageChanged();
};
