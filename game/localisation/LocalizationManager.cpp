/*
 * Passes requests for texts and languages on to the SDK instance and adds an event for language
 * changes. Listeners are told after the switch, so texts that they fetch again are in the new
 * language.
 */
#include "game/localisation/LocalizationManager.h"

#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "game/sdk/LocalisationManager.h"
#include "game/sdk/TessaroInit.h"

using Tessaro::TessaroInit;

std::string LocalizationManager::GetText(std::string_view key, const std::vector<std::string>& tokens) {
    return TessaroInit::Instance()->LocalisationManager().GetText(key, tokens);
}

Language LocalizationManager::CurrentLanguage() { return TessaroInit::Instance()->Language(); }

void LocalizationManager::SetLanguage(Language language) {
    // A request before the SDK layer is ready is dropped, not kept for later. Choosing the current
    // language again raises no event.
    if (!TessaroInit::IsInitialized() || language == CurrentLanguage()) return;
    TessaroInit::Instance()->SwitchLanguage(language);
    // A listener's exception is logged here and does not reach the caller.
    OnLanguageChanged().RaiseGuarded([](const std::exception& error) {
        engine::Log::Error("[LocalizationManager] SetLanguage: Language change listener failed. {}",
                           engine::Describe(error));
    });
}

engine::Event<>& LocalizationManager::OnLanguageChanged() {
    static auto& event = *new engine::Event<>;
    return event;
}
