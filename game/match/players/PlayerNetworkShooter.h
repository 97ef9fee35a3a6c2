// A player's body in a match, as an object that server and clients share. There are no matches yet.
#pragma once

#include "game/match/players/GameModePlayer.h"

class PlayerNetworkShooter : public GameModePlayer {
public:
    /// In place of a reward that isn't decided yet.
    static constexpr int16_t Undecided = -32768;
    engine::NetworkVariable<int16_t> cashBuffer{*this, "cashBuffer", Undecided};
    engine::NetworkVariable<int16_t> hardCurrencyBuffer{*this, "hardCurrencyBuffer", Undecided};

    /// This client's own; none while it is in no match.
    static engine::Ref<PlayerNetworkShooter> LocalOwnerNetworkShooter() { return nullptr; }

    /// Puts the owner's body somewhere else, here and on the server.
    void ForceSetPositionOwner(const engine::Vector3& /*position*/, float /*bodyRotateY*/, float /*headRotateX*/) {
        engine::Log::Error("ForceSetPositionOwner: IsOwner = {}, owner is null = {}", IsOwner(), true);
    }
};
