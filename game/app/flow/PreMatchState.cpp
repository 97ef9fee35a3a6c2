/*
 * Leaves the lobby room, lets the game run its step before a solo match, and then goes on to enter
 * the chosen mode. Commands are refused meanwhile. If that step fails or is cancelled, the player
 * returns to the lobby instead of the match.
 */
#include "game/app/flow/PreMatchState.h"

#include "game/app/flow/EnterRoomState.h"

namespace Project::App {

using namespace engine;
using namespace Net::GameServer;

PreMatchState::PreMatchState(std::shared_ptr<AppFlowContext> app, AppCommand command)
    : AppState(std::move(app)), _command(std::move(command)) {}

Task<AppStatePtr> PreMatchState::RunAsync(CancellationToken cancellation) {
    _app->status->SetStage(AppStage::Lobby, false);
    Refuse("pre_match");
    co_await _app->gameServer->LeaveAsync(LeaveReasons::ToMatch, false, cancellation);
    try {
        co_await _app->game->BeforeSoloMatchAsync(_command.mode, cancellation);
    } catch (const OperationCanceled&) {
        // Tells two cancellations apart: if the flow itself was cancelled, this throws and the
        // state ends. Otherwise only the offer was cancelled, and the player goes back to the
        // lobby.
        cancellation.ThrowIfCancelled();
        Log::Warning("[AppFlow] pre-match offer cancelled, back to lobby");
        co_return EnterRoomState::ToLobby(_app, Contracts::LobbySeatSource::ExitButton);
    } catch (const std::exception& error) {
        Log::Error("[AppFlow] pre-match offer failed: {}", error.what());
        co_return EnterRoomState::ToLobby(_app, Contracts::LobbySeatSource::ExitButton);
    }
    co_return std::make_shared<EnterRoomState>(_app,
                                               RoomEntryGoal::Play(_command.mode, _command.playSource, _app->policy),
                                               std::nullopt, RoomEntryOptions{.source = _command.source});
}

}  // namespace Project::App
