#include "game/character/controls/MobileInputControl.h"

#include "engine/device/DeviceProfile.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/touch/InputListeneerMobile.h"

void MobileInputControlLobby::OnStart() {
    if (!engine::DeviceProfile::Current().IsPhone()) return Object().Destroy();
    auto* input = dynamic_cast<InputListeneerMobile*>(InputListeneer::Instance());
    if (!input) {
        engine::Log::Error(
            "Attempt to activate InputControlShooter for the Mobile platform failed because the current "
            "InputListeneer is configured for PC.");
        return;
    }
    HandOver(*input);
    _panel->SetActive(input->Motion.IsActive());
    _switched = InputListeneer::OnSwitchActiveInputEvent().Subscribe([this](PlayerInputType type, bool enabled) {
        if (type == PlayerInputType::Movement) _panel->SetActive(enabled);
    });
    ResetAtDeath().Forget();
}

engine::Task<> MobileInputControlLobby::ResetAtDeath() {
    co_await engine::WaitUntil([] { return bool(PlayerComponents::Instance()); }, LifetimeToken());
    PlayerComponents::Instance()->_ownerController->OnDieEvent.Subscribe(*this, [this] { Reset(); });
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
}

void MobileInputControlShooter::Reset() {
    MobileInputControlLobby::Reset();
    _attackButton->Reset();
    _altActionButton->Reset();
    _rechargeButton->Reset();
}
