// The words that the app's flow shares with analytics and with what the player is told of the connection.
#pragma once

#include "game/net/api/IApiAuthority.h"
#include "game/net/gameserver/RoomEntryGoal.h"
#include "game/net/realtime/ConnectivityDiagnosis.h"

namespace Project::App {

/// How far the player has come, roughly.
enum class AppStage { Startup, Lobby, Match, AfterMatch, SessionEnded };
BOOST_DESCRIBE_ENUM(AppStage, Startup, Lobby, Match, AfterMatch, SessionEnded)

/// Why the flow begins.
enum class StartIntent {
    Startup,
    AfterTutorial,
    PolygonRestore,  ///< the game died while the player was on the shooting range
    NewSession,
};
BOOST_DESCRIBE_ENUM(StartIntent, Startup, AfterTutorial, PolygonRestore, NewSession)

enum class ReloginOutcome { Ok, UpdateRequired, Failed };
BOOST_DESCRIBE_ENUM(ReloginOutcome, Ok, UpdateRequired, Failed)

/// What became of taking the session back.
struct ReloginResult {
    ReloginOutcome outcome = ReloginOutcome::Ok;
    std::string code = {};  ///< why it failed

    std::string ToString() const {
        return code.empty() ? engine::EnumName(outcome) : fmt::format("{} ({})", outcome, code);
    }
};

/// The names under which analytics know these things.
struct AppStages {
    static std::string Wire(AppStage stage) { return engine::EnumSnakeName(stage); }
    static std::string Wire(Net::GameServer::EnterTarget target) { return engine::EnumSnakeName(target); }
    static std::string Wire(Net::GameServer::SeatRequestKind kind);
    static std::string Wire(Net::Realtime::ConnectivityLink link);  ///< empty for none
    static std::string Wire(Net::Api::SessionEndReason reason);
};

}  // namespace Project::App
