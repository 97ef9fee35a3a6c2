/*
 * Connects the touch widgets of a scene to the mobile input and to whichever player body is
 * current. The lobby panel hands over its widgets once, then waits for bodies in a loop and calls
 * the virtual Follow for a new one. The shooter panel extends the same steps with the weapon
 * buttons, which it redraws from the weapon's data when the weapon, the settings, the layout or
 * the auto attack profile changes. Visibility depends on two remembered flags, whether movement is
 * switched on and whether the player is alive.
 */
#include "game/character/controls/MobileInputControl.h"

#include "engine/device/DeviceProfile.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/input/touch/InputListeneerMobile.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponsController.h"

void MobileInputControlLobby::OnStart() {
    if (!engine::DeviceProfile::Current().IsPhone()) return Object().Destroy();
    FollowPlayers().Forget();
    auto* input = InputListeneerMobile::Expect();
    if (!input) return;
    HandOver(*input);
    // The event below only reports later switches, so the present state is read once here.
    _mayMove = input->Motion.IsActive();
    ShowPanel(_isAlive);
    _switched = InputListeneer::OnSwitchActiveInputEvent().Subscribe([this](PlayerInputType type, bool enabled) {
        if (type != PlayerInputType::Movement) return;
        _mayMove = enabled;
        ShowPanel(_isAlive);
    });
}

void MobileInputControlLobby::ShowPanel(bool isAlive) {
    // The flag is kept so that a later switch of the movement input can show or hide the panel
    // without knowing about the player.
    _isAlive = isAlive;
    _panel->SetActive(_mayMove && _isAlive);
}

/// The body may come later than the scene, and another may take its place.
engine::Task<> MobileInputControlLobby::FollowPlayers() {
    engine::Ref<PlayerComponents> player;
    while (true) {
        // Comparing with the last body keeps the same one from being followed twice, which would
        // double its subscriptions. The lifetime token ends the wait together with this component.
        co_await engine::WaitUntil(
            [&] { return PlayerComponents::Instance() && PlayerComponents::Instance() != player; }, LifetimeToken());
        player = PlayerComponents::Instance();
        Follow(*player);
    }
}

void MobileInputControlLobby::Follow(PlayerComponents& player) {
    // Reset is virtual, so in a match a death releases the weapon buttons too.
    player._ownerController->OnDieEvent.Subscribe(*this, [this] { Reset(); });
}

void MobileInputControlLobby::HandOver(InputListeneerMobile& input) {
    input.Motion.SetMovingJoystick(*_motionJoystick);
    input.Motion.SetJumpButton(*_jumpButton);
    input.Motion.SetCrouchButton(*_crouchButton);
    input.Rotation.SetRotationTouchPad(*_rotationTouchPad);
}

void MobileInputControlLobby::Reset() {
    _motionJoystick->Reset();
    _rotationTouchPad->Reset();
    _jumpButton->Reset();
    _crouchButton->Reset();
}

void MobileInputControlShooter::HandOver(InputListeneerMobile& input) {
    MobileInputControlLobby::HandOver(input);
    input.Weapon.SetAtackButton(*_attackButton);
    input.Weapon.SetAltActionButton(*_altActionButton);
    input.Weapon.SetRechargeButton(*_rechargeButton);
    // Besides their presses, these two buttons pass their look tracks to the rotation input; the
    // recharge button does not.
    for (const auto& button : {_attackButton, _altActionButton}) input.Rotation.AddLookTrack(*button->_lookTrack);
}

void MobileInputControlShooter::Reset() {
    MobileInputControlLobby::Reset();
    ReleaseWeapon();
}

void MobileInputControlShooter::ReleaseWeapon() {
    for (const auto& button : {_attackButton, _altActionButton, _rechargeButton}) button->Reset();
}

void MobileInputControlShooter::OnStart() {
    MobileInputControlLobby::OnStart();
    // Without a phone the base has just destroyed the object, so nothing may be subscribed after
    // it.
    if (IsBeingDestroyed()) return;
    InputListeneer::OnSwitchActiveInputEvent().Subscribe(*this, [this](PlayerInputType type, bool enabled) {
        // A button held while the weapons are switched off would otherwise stay pressed.
        if (type == PlayerInputType::Weapons && !enabled) ReleaseWeapon();
    });
    DataBase::PlayerData().settings.controlSettings.OnUpdate.Subscribe(*this, [this] { UpdateButtonsView(); });
    MobileControlsLayoutService::Changed().Subscribe(*this, [this] { UpdateButtonsView(); });
    UpdateButtonsView();
}

void MobileInputControlShooter::Follow(PlayerComponents& player) {
    MobileInputControlLobby::Follow(player);
    // Other kinds of player get only what the lobby panel does.
    const auto* shooter = dynamic_cast<PlayerShooterComponents*>(&player);
    if (!shooter) return;
    OwnerShooterController& body = *shooter->_ownerShooterController;
    body.OnDieEvent.Subscribe(*this, [this] { ShowPanel(false); });
    body.OnRespawnEvent.Subscribe(*this, [this] { ShowPanel(true); });
    // The body may have died or respawned before the subscriptions, so its present state is
    // applied directly, as is its weapon below.
    ShowPanel(body.IsAlive());
    WeaponsController& weapons = *shooter->_weaponsController;
    weapons.OnChangeCurrentWeaponEvent.Subscribe(*this, [this](auto weapon) { ChangeWeapon(weapon); });
    ChangeWeapon(weapons.CurrentWeapon());
}

void MobileInputControlShooter::ChangeWeapon(engine::Ref<WeaponOwner> weapon) {
    // This must come before the data is replaced, or the old weapon's profile would go on updating
    // the buttons.
    if (_weaponData) _weaponData->autoAttackProfile.UnsubscribeOnSwitch(*this);
    _weaponData = weapon ? weapon->SharedData() : nullptr;
    // A press meant for the previous weapon must not carry over to the new one.
    ReleaseWeapon();
    if (_weaponData) {
        _weaponData->autoAttackProfile.SubscribeOnSwitch(*this, "UpdateButtonsView", [this] { UpdateButtonsView(); });
    } else if (weapon) {
        engine::Log::Error("AutoAttackProfile is null for current weapon.");
    }
    UpdateButtonsView();
}

static void Dress(ControllButton& button, const WeaponMobileButtonInfo& info) {
    button.SetIcon(info.hole, info.icon);
    button.SetToggleMode(info.mode == ButtonMode::Toggle);
    button.SetActiveJoystick(info.useJoystick);
}

static bool IsAimHold() {
    const ControlLayout layout = MobileControlsLayoutService::Active();
    const ControlLayoutItem* item = layout.Find(ControlId::AltAction);
    // A layout without this item counts as toggle.
    return item && item->hold;
}

void MobileInputControlShooter::UpdateButtonsView() {
    const WeaponMobileButtonsInfo* buttons = _weaponData ? &_weaponData->mobileButtons : nullptr;
    // The attack button disappears only when both the weapon's profile and the player's setting
    // let it fire by itself. With either one off, the player needs the button.
    const bool attacksByItself = _weaponData && _weaponData->autoAttackProfile.IsActive() &&
                                 DataBase::PlayerData().settings.controlSettings.isToggleAutoShooting;
    _attackButton->Object().SetActive(buttons && !attacksByItself);
    _altActionButton->Object().SetActive(buttons && (buttons->haveAim || buttons->HaveAlt()));
    _rechargeButton->Object().SetActive(buttons && buttons->haveRecharge);
    // With no weapon data the three buttons are hidden already, and their old look can stay.
    if (!buttons) return;
    WeaponMobileButtonInfo aim;
    aim.mode = IsAimHold() ? ButtonMode::Hold : ButtonMode::Toggle;
    Dress(*_attackButton, buttons->attack);
    // Aiming takes precedence over an alternative action when a weapon has both. Its button uses
    // default values apart from the mode, which comes from the player's layout and not from the
    // weapon.
    Dress(*_altActionButton, buttons->haveAim ? aim : buttons->altAction);
}

void MobileInputControlShooter::OnDestroy() {
    // The weapon data is shared and can outlive this panel, so the callback to it has to be
    // removed.
    if (_weaponData) _weaponData->autoAttackProfile.UnsubscribeOnSwitch(*this);
}
