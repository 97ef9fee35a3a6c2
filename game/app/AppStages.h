// Types shared by the app flow, analytics and the connection UI.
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
    PolygonRestore,  ///< the game crashed on the shooting range
    NewSession,
};
BOOST_DESCRIBE_ENUM(StartIntent, Startup, AfterTutorial, PolygonRestore, NewSession)

enum class ReloginOutcome { Ok, UpdateRequired, Failed };
BOOST_DESCRIBE_ENUM(ReloginOutcome, Ok, UpdateRequired, Failed)

/// The result of reclaiming the session.
struct ReloginResult {
    ReloginOutcome outcome = ReloginOutcome::Ok;
    std::string code = {};  ///< why it failed

    std::string ToString() const {
        return code.empty() ? engine::EnumName(outcome) : fmt::format("{} ({})", outcome, code);
    }
};

/// Their analytics names.
struct AppStages {
    static std::string Wire(AppStage stage) { return engine::EnumSnakeName(stage); }
    static std::string Wire(Net::GameServer::EnterTarget target) { return engine::EnumSnakeName(target); }
    static std::string Wire(Net::GameServer::SeatRequestKind kind);
    static std::string Wire(Net::Realtime::ConnectivityLink link);  ///< empty for none
    static std::string Wire(Net::Api::SessionEndReason reason);
};

}  // namespace Project::App
