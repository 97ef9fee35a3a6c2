/*
 * Asks for the player's age group once: the service creates the popup only if it is required and
 * Preferences holds no answer.
 */
#include "game/ads/AgeGate.h"

#include "engine/storage/Preferences.h"
#include "engine/ui/events/EventSystem.h"

using engine::Preferences;

bool AgeGatePopup::HasSelection() { return Preferences::Has(Key); }

engine::Event<const std::string&>& AgeGatePopup::OnAgeChosen() {
    static auto& event = *new engine::Event<const std::string&>;
    return event;
}

void AgeGatePopup::OnCreate() {
    const auto answers = {std::pair{under13, "age_under13"}, std::pair{between13and15, "age_13_15"},
                          std::pair{over16, "age_16_17"}, std::pair{over18, "age_18"}};
    for (const auto& [button, ageGroup] : answers) {
        // Captures the group by value, since the loop variables are gone by the time of a click.
        button->clicked.Subscribe(*this, [this, ageGroup] { Select(ageGroup); });
    }
}

void AgeGatePopup::OnEnable() { Object().SetActive(false); }

void AgeGatePopup::Select(const std::string& ageGroup) {
    Preferences::SetText(Key, ageGroup);
    // Raised after storing, so listeners already find HasSelection() true, and before the popup is
    // destroyed.
    OnAgeChosen().Raise(ageGroup);
    Object().Destroy();
}

void AgeGateService::OnStart() {
    if (!requireAgeGate || AgeGatePopup::HasSelection()) return;
    if (!engine::EventSystem::Current()) engine::SceneObject::Create("Events").Add<engine::EventSystem>();
    popup->Instantiate();
}
