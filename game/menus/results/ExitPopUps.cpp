/*
 * Leaves the match once the player confirms, and words the question by what leaving would cost.
 * The text depends on the match state, on whether the player's result has arrived and on the
 * party, and is set on each change of state and on each enabling.
 */
#include "game/menus/results/ExitPopUps.h"

#include "game/app/ClientApp.h"
#include "game/app/flow/AppCommand.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/match/players/PlayerNetworkShooter.h"

using Project::App::ClientApp;

void ExitPopUpDeathmatch::OnStart() {
    // Both ways give the same command and differ only in the source that analytics receives.
    _exitPopUp->OnYes.Subscribe(*this, [] { ClientApp::IsInParty() ? LeaveForParty() : LeaveToLobby("button"); });
}

void ExitPopUpDeathmatch::LeaveToLobby(const std::string& exitSource) {
    if (const auto commands = ClientApp::Commands()) commands->LeaveMatch(exitSource);
}

void ExitPopUpText::OnCreate() {
    GameShoteorStatus::OnChangeState().Subscribe(*this, [this](ShooterModeStatus status) { Show(status); });
}

void ExitPopUpText::OnEnable() { Show(GameShoteorStatus::State()); }

void ExitPopUpText::Show(ShooterModeStatus status) {
    using enum ShooterModeStatus;
    const auto player = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    // A duel is settled with its deciding round, seconds before its end is shown.
    const bool isSettled = player && player->HasResult();
    // A result that has arrived lifts the penalty text even while the status still says that the
    // match runs.
    const bool isFree = status == None || status == Voting || status == GameFinish || isSettled;
    const std::string& solo = isFree ? _textKeySolo : _textKeySoloPenalty;
    const std::string& party = isFree ? _textKeyParty : _textKeyPartyPenalty;
    // A change of party alone doesn't refresh the text, as nothing here subscribes to it.
    LocalizedTextBinding::SetText(_descriptionText, ClientApp::IsInParty() ? party : solo);
}
