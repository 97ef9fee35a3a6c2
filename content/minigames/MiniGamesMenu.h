// The entry to the mini-games: a lobby tile, and the SDK layer's canvas with the offer and a button for each game.
#pragma once

namespace Content {

struct LobbyUi;

void AddMiniGames(const LobbyUi& lobby);

}  // namespace Content
