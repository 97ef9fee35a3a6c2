#include "game/character/PlayerComponents.h"

#include "engine/Engine.h"

using engine::Ref;

// A reference reads as none as soon as its object is gone, so nothing has to be taken off.

static Ref<PlayerComponents>& Registered() {
    static auto& instance = *new Ref<PlayerComponents>;
    return instance;
}

static Ref<PlayerLobbyComponents>& RegisteredInLobby() {
    static auto& instance = *new Ref<PlayerLobbyComponents>;
    return instance;
}

Ref<PlayerComponents> PlayerComponents::Instance() { return Registered(); }
void PlayerComponents::OnCreate() { Register(Registered(), *this); }

Ref<PlayerLobbyComponents> PlayerLobbyComponents::Instance() { return RegisteredInLobby(); }
void PlayerLobbyComponents::OnCreate() {
    PlayerComponents::OnCreate();
    Register(RegisteredInLobby(), *this);
}
