/*
 * Fills one slot per component type, so a mode's body is found both as PlayerComponents and by its
 * own type.
 */
#include "game/character/PlayerComponents.h"

#include "engine/Engine.h"
#include "game/base/inhouse/InstanceSlot.h"

using engine::Ref;

Ref<PlayerComponents> PlayerComponents::Instance() { return InstanceSlot<PlayerComponents>(); }
void PlayerComponents::OnCreate() { Register(InstanceSlot<PlayerComponents>(), *this); }

Ref<PlayerLobbyComponents> PlayerLobbyComponents::Instance() { return InstanceSlot<PlayerLobbyComponents>(); }
void PlayerLobbyComponents::OnCreate() {
    // The base slot comes first: a body left there by another mode is destroyed before this mode's
    // own slot is filled.
    PlayerComponents::OnCreate();
    Register(InstanceSlot<PlayerLobbyComponents>(), *this);
}

Ref<PlayerShooterComponents> PlayerShooterComponents::Instance() { return InstanceSlot<PlayerShooterComponents>(); }
void PlayerShooterComponents::OnCreate() {
    PlayerComponents::OnCreate();
    Register(InstanceSlot<PlayerShooterComponents>(), *this);
}
