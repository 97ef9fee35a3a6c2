/*
 * Parses the room sizes into private records, checks them and hands them on as a map by mode.
 */
#include "game/net/contracts/RoomSettings.h"

#include "engine/json/Records.h"

namespace Project::Contracts {

namespace {

// The zeros fall below the least size of every mode, so a mode without a size can't pass the
// checks in Read.
struct RoomSizes {
    int32_t lobby = 0, deathmatch = 0, duel = 0, polygon = 0;
};
BOOST_DESCRIBE_STRUCT(RoomSizes, (), (lobby, deathmatch, duel, polygon))

struct RoomSettingsFile {
    RoomSizes players;
};
BOOST_DESCRIBE_STRUCT(RoomSettingsFile, (), (players))

}  // namespace

RoomSettings RoomSettings::Read(const std::string& json) {
    constexpr engine::JsonDialect dialect{.nullKeepsDefault = false, .skipsUnknown = false};
    const RoomSizes sizes = engine::ReadRecord<RoomSettingsFile>(json, dialect).players;
    const auto atLeast = [](int least, const char* mode, int size) {
        if (size >= least) return size;
        throw engine::JsonValueError(fmt::format("players.{} expects {} or more", mode, least));
    };
    // A duel takes exactly two, so 3 is refused here, while a deathmatch of 3 passes its minimum
    // of 2.
    if (sizes.duel != 2) throw engine::JsonValueError("players.duel expects 2");
    return {{{GameMode::Lobby, atLeast(1, "lobby", sizes.lobby)},
             {GameMode::Deathmatch, atLeast(2, "deathmatch", sizes.deathmatch)},
             {GameMode::Duel, sizes.duel},
             {GameMode::Polygon, atLeast(1, "polygon", sizes.polygon)}}};
}

}  // namespace Project::Contracts
