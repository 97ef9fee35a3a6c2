// How the modes are shown to the player: on the cards of the launcher, and on the gates of the lobby.
#pragma once

#include "content/hud/HudParts.h"
#include "game/base/terms/GameModeType.h"

namespace Content {

struct Mode {
    GameModeType type;
    const char* name;
    const char* about;
    const char* lockHint;  ///< null for a mode that is never locked
    HudIcon icon;
    engine::Color color;
};

inline constexpr Mode Modes[] = {
    {GameModeType::Deathmatch, "Lobby.Deathmatch", "Lobby.Deathmatch.About", nullptr, HudIcon::Skull,
     engine::Color::Rgb(0xE8603C)},
    {GameModeType::Game1vs1, "Lobby.Duel", "Lobby.Duel.About", "Lobby.Duel.Locked", HudIcon::Swords,
     engine::Color::Rgb(0x3C86E8)},
    {GameModeType::Polygon, "Lobby.Range", "Lobby.Range.About", nullptr, HudIcon::Target, engine::Color::Rgb(0x35A872)},
};

}  // namespace Content
