/*
 * Translates between the game's own modes and those on the wire, with None and Unknown standing
 * for each other.
 */
#include "game/net/contracts/GameModes.h"

namespace Project::Contracts {

GameMode GameModes::ToWire(GameModeType mode) {
    switch (mode) {
        case GameModeType::Lobby: return GameMode::Lobby;
        case GameModeType::Deathmatch: return GameMode::Deathmatch;
        case GameModeType::Game1vs1:
        // The bet is lost on the wire: this mode goes out as Duel and comes back as Game1vs1, so a
        // round trip doesn't restore it.
        case GameModeType::Game1x1WithBet: return GameMode::Duel;
        case GameModeType::Polygon: return GameMode::Polygon;
        case GameModeType::None: break;
    }
    return GameMode::Unknown;
}

GameModeType GameModes::ToGameModeType(GameMode mode) {
    switch (mode) {
        case GameMode::Lobby: return GameModeType::Lobby;
        case GameMode::Deathmatch: return GameModeType::Deathmatch;
        case GameMode::Duel: return GameModeType::Game1vs1;
        case GameMode::Polygon: return GameModeType::Polygon;
        case GameMode::Unknown: break;
    }
    return GameModeType::None;
}

}  // namespace Project::Contracts
