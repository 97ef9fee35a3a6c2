/*
 * Registers a speed factor with the local player's body while active, and keeps the index it gets
 * there so that the same entry can be removed later.
 */
#include "game/world/zones/PlayerSpeedChanger.h"

#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"

void PlayerSpeedChanger::Activate() {
    if (!std::exchange(_isActive, true)) Register();
}

void PlayerSpeedChanger::Deactivate() {
    if (std::exchange(_isActive, false)) Unregister();
}

void PlayerSpeedChanger::SetMultiplier(float multiplier) {
    Unregister();
    _currentMultiplier = multiplier;
    if (_isActive) Register();
}

void PlayerSpeedChanger::Register() {
    auto player = PlayerComponents::Instance();
    // _isActive stays set here, so a later SetMultiplier can still register.
    if (_currentMultiplier == 0 || !player) return;
    _body = player->_ownerController;
    _indexParametr = _body->AddSpeedCorrectionParameter(_currentMultiplier);
}

void PlayerSpeedChanger::Unregister() {
    if (_body) _body->RemoveSpeedCorrectionParameter(_indexParametr);
    _body = nullptr;
}
