/*
 * Waits for the realtime connection, asks matchmaking what follows from the node's snapshot, and
 * turns that step into the next state. A seat or a rejoin becomes a room entry, while a room the
 * player is still in leads straight to the lobby or match state. The start intent counts only when
 * matchmaking names the lobby.
 */
#include "game/app/flow/ConnectNodeState.h"

#include "game/app/flow/AppStateRules.h"
#include "game/app/flow/EnterRoomState.h"
#include "game/app/flow/LobbyState.h"
#include "game/app/flow/MatchState.h"

namespace Project::App {

using namespace engine;
using namespace Contracts;
using namespace Net::GameServer;
using Net::Services::NodeStartStepKind;

ConnectNodeState::ConnectNodeState(std::shared_ptr<AppFlowContext> app, StartIntent intent)
    : AppState(std::move(app)), _intent(intent) {}

Task<AppStatePtr> ConnectNodeState::RunAsync(CancellationToken cancellation) {
    _app->status->SetStage(AppStage::Startup, true);
    _app->loading->Show(SplashStage::Connection, LoadStage::Node);
    Refuse("connecting");

    // The wait below has no deadline, so until the connection comes online only cancellation ends
    // it.
    if (!_app->realtime->IsOnline()) _app->realtime->RetryNow();
    co_await _app->scheduler->WaitUntil([this] { return _app->realtime->IsOnline(); }, Never, cancellation);

    const bool isInRoom = _app->gameServer->State() == GameServerConnectionState::Online;
    const auto step = _app->matchmaking->NextAfterSnapshot(isInRoom);
    Log::Info("[AppFlow] after snapshot: {}", step.ToString());
    co_return Next(step);
}

AppStatePtr ConnectNodeState::Next(const Net::Services::NodeStartStep& step) {
    const auto enter = [this](RoomEntryGoal goal, std::optional<SeatOffer> seat, RoomEntryOptions options) {
        // Overrides whatever stage the caller passed, so that EnterRoomState treats the entry as
        // part of startup.
        options.stage = AppStage::Startup;
        return std::make_shared<EnterRoomState>(_app, std::move(goal), std::move(seat), std::move(options));
    };
    const auto play = [&](GameMode mode, PlaySource source) {
        return enter(RoomEntryGoal::Play(mode, source, _app->policy), {},
                     {.source = ContractEnumConverter::WireName(source)});
    };
    switch (step.kind) {
        case NodeStartStepKind::EnterSeat: return enter(AppStateRules::GoalFor(*step.seat, *_app), step.seat, {});
        case NodeStartStepKind::Rejoin:
            return enter(RoomEntryGoal::Rejoin(step.matchId, Now(), _app->policy), {}, {.isRecovery = true});
        case NodeStartStepKind::StayInRoom: {
            const auto& current = _app->gameServer->Current();
            // An online room with no known seat is taken for a match.
            if (current && AppStateRules::IsLobbySeat(*current)) return std::make_shared<LobbyState>(_app);
            return std::make_shared<MatchState>(_app);
        }
        case NodeStartStepKind::Lobby: break;
    }
    // A step that did not return above ends here, and an intent other than these two asks for the
    // lobby.
    if (_intent == StartIntent::PolygonRestore) return play(GameMode::Polygon, PlaySource::PolygonRestore);
    if (_intent == StartIntent::AfterTutorial) return play(GameMode::Deathmatch, PlaySource::AfterTutorial);
    return EnterRoomState::ToLobby(_app, LobbySeatSource::Startup, {.stage = AppStage::Startup});
}

}  // namespace Project::App
