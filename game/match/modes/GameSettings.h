// The rules of the matches, as GameSettings.json sets them for everybody: what a rating is worth, and the timings of
// the rooms.
#pragma once

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>

class RatingSpriteCollection;

/// In seconds, except the last.
struct Room1x1Config {
    int32_t selectRoomTimeLimit = 0;  ///< to choose a map
    int32_t deathDelayTime = 0;
    int32_t startDelayTime = 0;
    int32_t limitRoundTime = 0;
    int16_t maxWinCount = 0;  ///< rounds that decide the duel
};
BOOST_DESCRIBE_STRUCT(Room1x1Config, (),
                      (selectRoomTimeLimit, deathDelayTime, startDelayTime, limitRoundTime, maxWinCount))

/// In seconds unless noted.
struct DeathmatchConfig {
    int32_t startPlayerCount = 0;  ///< players needed to start; at most a full room
    float respawnTime = 0;
    int32_t immortalDelayMS = 0;
    int32_t preTimerSeconds = 0;
    int32_t lockRoomTime = 0;  ///< until the room locks
    int32_t dethmatchTime = 0;
};
BOOST_DESCRIBE_STRUCT(DeathmatchConfig, (),
                      (startPlayerCount, respawnTime, immortalDelayMS, preTimerSeconds, lockRoomTime, dethmatchTime))

class GameSettings {
public:
    /// Applies the JSON up to the first error, which is logged.
    static void Apply(const std::string& json, RatingSpriteCollection& ratingSprites);
    /// For a game server, which shows no badges.
    static void Apply(const std::string& json);
    /// Throws, naming the member, where matches couldn't be played by this JSON, or not as its author means it.
    static void Check(const std::string& json);

    // None until they have been applied
    static const std::optional<Room1x1Config>& room1x1Config();
    static const std::optional<DeathmatchConfig>& deathmatchConfig();

    /// The most by which new players may multiply their damage. Clients lower the bonus of the remote config to it, and
    /// the server refuses more.
    static float maxNewPlayerDamage();
};
