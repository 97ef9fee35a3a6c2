/*
 * Passes the offered weapons to the loadout window and the player's choice back to the weapons
 * controller. The offer, the current instance and the selection event live in one static state, so
 * they outlast a scene, and OnCreate gives a new window the offer that was set before it existed.
 * The window reports a choice to SetNewWeapons, which arms the player, raises the event and
 * reports to analytics. Closing the window is passed on separately as OnWeaponsSelectionCompleted.
 */
#include "game/weapons/core/loadout/WeaponSelector.h"

#include "game/analytics/MatchAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/character/PlayerComponents.h"
#include "game/hud/loadout/WeaponSelectorWindow.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/WeaponsController.h"

using namespace engine;
using namespace Project::Scripts::Analytics::Facades;

namespace {

struct State {
    Ref<WeaponSelector> instance;
    WeaponSet weaponSet;
    Event<const std::vector<WeaponId>&> selected;
};

State& Get() {
    // Allocated once and never freed, so it can still be used while other static objects are
    // destroyed at exit.
    static auto& state = *new State;
    return state;
}

void Report(const std::vector<WeaponId>& weapons) {
    const std::optional<GameModeType> mode = AnalyticsContext::Instance().matchGameMode;
    // Nothing is reported outside a match mode: with no mode set, in the lobby, or in Polygon.
    if (!mode || mode == GameModeType::Lobby || mode == GameModeType::Polygon) return;
    std::vector<WeaponKey> keys;
    for (const WeaponId& weapon : weapons) keys.push_back(weapon.weaponKey);
    MatchAnalytics::WeaponsChanged(keys);
}

}  // namespace

Ref<WeaponSelector> WeaponSelector::Instance() { return Get().instance; }

Event<const std::vector<WeaponId>&>& WeaponSelector::OnSelectWeaponsEvent() { return Get().selected; }

void WeaponSelector::SetWeaponSet(WeaponSet set) {
    Get().weaponSet = std::move(set);
    if (Instance()) Instance()->_windowSelector->SetWeaponSet(Get().weaponSet);
}

void WeaponSelector::OnCreate() {
    // A newer selector replaces the older one, which has to go before the instance is overwritten.
    if (Instance()) Instance()->Destroy();
    Get().instance = this;
    _windowSelector->OnWeaponsSelectedEvent.Subscribe(*this, [this](const auto& weapons) { SetNewWeapons(weapons); });
    _windowSelector->OnWeaponsSelectionCompleted.Subscribe(*this, [this] { OnWeaponsSelectionCompleted.Raise(); });
    _windowSelector->SetWeaponSet(Get().weaponSet);
}

void WeaponSelector::Destroy() {
    Object().Destroy();
    // Cleared only if it still points here, so that destroying an older selector does not lose its
    // successor.
    if (Instance() == this) Get().instance = nullptr;
}

void WeaponSelector::OfferOwnedWeapons() {
    if (_offersOwnedWeapons) SetWeaponSet(DataBase::StaticData().weaponStorege->GetWeaponFromSave());
}

void WeaponSelector::TakeSavedWeapons() {
    // Refreshes the offer before the window is asked for its saved selection. The player must
    // already exist, as the instance is used unchecked.
    OfferOwnedWeapons();
    PlayerShooterComponents::Instance()->_weaponsController->SetNewWeapons(_windowSelector->SavedSelection());
}

bool WeaponSelector::StartSelectingWeapons(bool canClose) {
    OfferOwnedWeapons();
    // Checked before the window is touched, so a refusal leaves it as it was.
    if (!Get().weaponSet.IsComplete()) {
        Log::Error("Weapon set is incomplete, selector was not opened. {}", Get().weaponSet.ToString());
        return false;
    }
    // A mandatory choice stays mandatory, and keeps its current slot.
    if (_windowSelector->IsActive() && !_windowSelector->CanClose) return true;
    _windowSelector->CanClose = canClose;
    _windowSelector->Open();
    return true;
}

void WeaponSelector::StopSelectingWeapons() {
    if (!_windowSelector->IsActive()) return;
    // A mandatory choice has CanClose false, so that is lifted before closing.
    _windowSelector->CanClose = true;
    _windowSelector->Close();
}

void WeaponSelector::SetNewWeapons(const std::vector<WeaponId>& weapons) {
    try {
        if (const auto player = PlayerShooterComponents::Instance()) {
            player->_weaponsController->SetNewWeapons(weapons);
        } else if (!PlayerLobbyComponents::Instance()) {  // in the lobby the choice is only kept for the next match
            Log::Error("PlayerShooterComponents.Instance is null. Selected weapons were not applied.");
        }
        // Reached with a player, in the lobby, and also after the error above: listeners and
        // analytics hear of the choice even when nobody was armed.
        OnSelectWeaponsEvent().Raise(weapons);
        Report(weapons);
    } catch (const std::exception& error) {
        Log::Error("Failed to apply selected weapons. Exception: {}", error.what());
        // Logged here for the context, then passed on, so the caller still learns of the failure.
        throw;
    }
}
