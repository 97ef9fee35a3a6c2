/*
 * Turns a click, or a direct call of RequestMatch, into analytics events and a single command to
 * the app layer. Being static, RequestMatch also serves callers that have no button.
 */
#include "game/menus/results/ChangeRoomButton.h"

#include "engine/ui/controls/PushButton.h"
#include "game/analytics/LobbyAnalytics.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/app/ClientApp.h"
#include "game/app/flow/AppCommand.h"
#include "game/net/services/PartyService.h"

using namespace Project;
using namespace Project::Scripts::Analytics::Facades;

void ChangeRoomButton::OnCreate() {
    Object().Get<engine::PushButton>()->clicked.Subscribe(*this, [this] { ChangeGameMode(); });
}

void ChangeRoomButton::RequestMatch(GameModeType gameMode, const std::string& rematchSource,
                                    const std::string& exitSource, bool trackLobbyMatchSelection) {
    const auto commands = App::ClientApp::Commands();
    // Checked before any event is sent, so that a request nobody can carry out is not counted.
    if (!commands) return engine::Log::Error("[ChangeRoomButton] RequestMatch: the app layer is not installed.");
    if (trackLobbyMatchSelection) LobbyAnalytics::MatchSelected(gameMode);

    const auto party = App::ClientApp::Party();
    const bool isInParty = party && party->IsInParty();
    // A solo player is reported as a group of one without a leader, also when there is no party
    // service.
    MatchAnalytics::RematchClicked(gameMode, rematchSource, isInParty ? party->Size() : 1,
                                   isInParty && party->IsLeader());
    MatchAnalytics::ExitRequestedBy(exitSource);

    const Contracts::GameMode mode = Contracts::GameModes::ToWire(gameMode);
    // The lobby is not a match to play, so it has its own command. The events above are sent for
    // it all the same.
    if (mode == Contracts::GameMode::Lobby) return commands->GoToLobby(exitSource);
    using enum Contracts::PlaySource;
    commands->Play(mode, rematchSource == "agent_bridge" ? Bridge : ModeButton, rematchSource);
}
