/*
 * Runs the death screen: a countdown to the respawn, and a second after opening the weapon
 * loadout. The button, the key and a confirmed loadout all lead to RespawnAd, which does nothing
 * until the countdown is over; Respawn then raises OnRespawn and closes the screen.
 * DeathmathRevival opens the screen when the local player dies and answers OnRespawn with the
 * room's respawn.
 */
#include "game/hud/kills/DieScreenDefmatch.h"

#include "game/base/terms/GameShoteorStatus.h"
#include "game/hud/MenuKeys.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

using namespace engine;

static constexpr double SecondsBeforeLoadout = 1;

void DieScreenDefmatch::OnCreate() {
    _buttonRespawn->clicked.Subscribe(*this, [this] { RespawnAd(); });
    _buttonChangeWeapon->clicked.Subscribe(*this, [this] { ChangeWeapon(); });
    _timerRespawn.OnTickEvent.Subscribe(*this, [this] { UpdateUi(); });
    _timerRespawn.OnFinishedEvent.Subscribe(*this, [this] { UpdateUi(); });
}

void DieScreenDefmatch::OnEnable() {
    _keys = MenuKeys::Listen([this](const InputMainControol& keys) { SetInput(keys); });
}

void DieScreenDefmatch::OnDisable() {
    _keys.End();
    _autoSelectAt.reset();
    // The loadout closes with this screen, which is no second request to respawn.
    _selecting.End();
}

void DieScreenDefmatch::Open() {
    ScreenUI::Open();
    _timerRespawn.SetTime(_respawnTime);
    _timerRespawn.Start();
    _autoSelectAt = Time::UnscaledNow() + SecondsBeforeLoadout;
}

void DieScreenDefmatch::OnUpdate() {
    if (!_autoSelectAt || Time::UnscaledNow() < *_autoSelectAt) return;
    // Cleared before the state is checked, so the loadout is offered once per opening, or not at
    // all if the match is not running at that moment.
    _autoSelectAt.reset();
    if (GameShoteorStatus::State() == ShooterModeStatus::GameRun) ChangeWeapon();
}

void DieScreenDefmatch::SetInput(const InputMainControol& keys) {
    if (keys.changeWeapon) ChangeWeapon();
    // While the loadout is open the key is ignored, as confirming the weapons already asks for the
    // respawn.
    if (keys.respawn && !_selecting) RespawnAd();
}

void DieScreenDefmatch::UpdateUi() {
    const bool isWaiting = _timerRespawn.IsActive();
    _textTimer->SetText(_timerRespawn.TimeString());
    _textTimer->Object().SetActive(isWaiting);
    _buttonRespawn->SetInteractable(!isWaiting);
}

void DieScreenDefmatch::ChangeWeapon() {
    const auto selector = WeaponSelector::Instance();
    // The selector is asked last, so a selection under way is not started twice. If it refuses,
    // the automatic opening stays due.
    if (_selecting || !selector || !selector->StartSelectingWeapons(true)) return;
    _selecting = selector->OnWeaponsSelectionCompleted.Subscribe([this] { OnWeaponsSelectionConfirmed(); });
    _autoSelectAt.reset();
}

void DieScreenDefmatch::OnWeaponsSelectionConfirmed() {
    // Ended first, so that the loadout can be opened again if the countdown still holds the
    // respawn back.
    _selecting.End();
    RespawnAd();
}

void DieScreenDefmatch::RespawnAd() {
    if (!_timerRespawn.IsActive()) Respawn();
}

void DieScreenDefmatch::Respawn() {
    if (GameShoteorStatus::State() == ShooterModeStatus::GameFinish) {
        return Log::Warning("Attempt to Respawn in a finished game");
    }
    OnRespawn.Raise();
    Close();
}

// A routine, because the local player may not exist yet and has to be waited for.
Routine DeathmathRevival::Connect() {
    _monoRoomDeathmatch = Object().GetInParents<MonoRoomDeathmatch>();
    if (!_monoRoomDeathmatch) {
        Log::Error("MonoRoomDeathmatch найти не удалось, кнопка DeathmathRevival работать не будет");
        co_return;
    }
    while (!PlayerNetworkShooter::LocalOwnerNetworkShooter()) co_yield {};
    PlayerNetworkShooter::LocalOwnerNetworkShooter()->LocalOwnerOnDie.Subscribe(*this, [this](auto...) {
        // A death that is confirmed after the end must not take the final screen away.
        if (GameShoteorStatus::State() != ShooterModeStatus::GameFinish) _dieScreen->Open();
    });
    _dieScreen->OnRespawn.Subscribe(*this, [this] { Revival(); });
}

// The room is set by now: Connect subscribes this only after finding it.
void DeathmathRevival::Revival() { _monoRoomDeathmatch->RespawnOwnerPlayer(); }
