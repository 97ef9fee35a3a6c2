#include "game/character/PlayerComponents.h"

#include "engine/Engine.h"

using engine::Ref;

// A Ref becomes null when its object is destroyed, so nothing has to unregister.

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
