#include "game/match/PlayerNetwork.h"

// Nobody connects to a game server yet.
engine::Ref<PlayerNetwork> PlayerNetwork::LocalOwnerNetwork() { return nullptr; }

void PlayerNetwork::RefreshName(const std::string&) {}
