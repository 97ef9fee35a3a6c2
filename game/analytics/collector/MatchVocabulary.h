// Analytics names for matches and match entry.
#pragma once

#include "engine/text/EnumNames.h"
#include "game/base/terms/GameModeType.h"

/// How a match ended for the local player.
enum class AnalyticsMatchEnding : int32_t { None, Finish, Leave, Disconnect };
BOOST_DESCRIBE_ENUM(AnalyticsMatchEnding, None, Finish, Leave, Disconnect)

/// What led to the connection to a match.
enum class AnalyticsConnectionPath : int32_t { Unknown, Solo, PartyLeader, PartyMember, Recovery };
BOOST_DESCRIBE_ENUM(AnalyticsConnectionPath, Unknown, Solo, PartyLeader, PartyMember, Recovery)

/// The enumerator's wire name; empty for 0 and invalid values.
template <engine::DescribedEnum E>
std::string AnalyticsName(E value) {
    const engine::EnumMember* member = engine::FindEnumMember(engine::MembersOf<E>(), int64_t(value));
    return member && int64_t(value) != 0 ? member->snakeName : "";
}

struct AnalyticsMatchEndingExtensions {
    static std::string ToWire(AnalyticsMatchEnding ending) { return AnalyticsName(ending); }
};

struct AnalyticsConnectionPathExtensions {
    static std::string ToWire(AnalyticsConnectionPath path) { return AnalyticsName(path); }
};

struct AnalyticsGameModes {
    static std::string ToWire(GameModeType mode);
    /// A duel for a bet is still a duel.
    static bool AreSame(GameModeType a, GameModeType b);
};

struct MatchStages {
    static constexpr const char* Connecting = "connecting";
    static constexpr const char* MapLoad = "map_load";
    static constexpr const char* PreMatch = "pre_match";
    static constexpr const char* StartPause = "start_pause";
    static constexpr const char* Run = "run";
    static constexpr const char* KillPause = "kill_pause";
    static constexpr const char* Finish = "finish";
};

/// From where the player came to the lobby.
struct LobbyEntrySources {
    static constexpr const char* Startup = "startup";
    static constexpr const char* AfterMatch = "after_match";
    static constexpr const char* AfterDisconnect = "after_disconnect";
    static constexpr const char* Other = "other";
};
