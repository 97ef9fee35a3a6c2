// The rows of the lists that a match keeps for everybody in it.
#pragma once

#include "engine/net/NetworkSerializer.h"

/// A player's score.
struct NetworkRaitingValues {
    uint64_t NetworkID = 0;
    int16_t Win = 0;   ///< kills, or rounds of a duel
    int16_t Lose = 0;  ///< deaths, or rounds of a duel
    int16_t Assist = 0;
    int16_t Score = 0;

    bool operator==(const NetworkRaitingValues&) const = default;
    void NetworkSerialize(engine::NetworkSerializer& wire) { wire.Fields(NetworkID, Win, Lose, Assist, Score); }
};

/// A player's team.
struct NetworkTeamGroup {
    int32_t TeamIndex = 0;  ///< counts from 1
    uint64_t NetworkID = 0;

    bool operator==(const NetworkTeamGroup&) const = default;
    void NetworkSerialize(engine::NetworkSerializer& wire) { wire.Fields(TeamIndex, NetworkID); }
};
