#include "game/character/PlayerComponents.h"

#include "engine/Engine.h"

using engine::Ref;

// A reference reads as none as soon as its object is gone, so nothing has to be taken off.

template <class Components>
static Ref<Components>& Registered() {
    static auto& instance = *new Ref<Components>;
    return instance;
}

Ref<PlayerComponents> PlayerComponents::Instance() { return Registered<PlayerComponents>(); }
void PlayerComponents::OnCreate() { Register(Registered<PlayerComponents>(), *this); }

Ref<PlayerLobbyComponents> PlayerLobbyComponents::Instance() { return Registered<PlayerLobbyComponents>(); }
void PlayerLobbyComponents::OnCreate() {
    PlayerComponents::OnCreate();
    Register(Registered<PlayerLobbyComponents>(), *this);
}

Ref<PlayerShooterComponents> PlayerShooterComponents::Instance() { return Registered<PlayerShooterComponents>(); }
void PlayerShooterComponents::OnCreate() {
    PlayerComponents::OnCreate();
    Register(Registered<PlayerShooterComponents>(), *this);
}
