/*
 * Gives the app flow its view of the login session and keeps track of which link ended it. Drops
 * and reports from a game server set the link to blame in advance, and the session's Ended event
 * then fixes it as the answer of EndLink. It also copies ratings sent by the node into the loaded
 * profile, and signs in again when the player wants to go on here.
 */
#include "game/app/GameAppSession.h"

#include "engine/math/Rounding.h"
#include "game/app/StartupApiWatcher.h"
#include "game/app/StartupProblems.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/net/contracts/ErrorCatalogue.h"
#include "game/profile/DataBase.h"
#include "game/profile/SaveLoadData.h"

namespace Project::App {

using namespace engine;
using namespace Contracts;
using namespace Net::Api;
using Net::Realtime::RealtimeDrop;

namespace {

/// The node closed the link because the session is over.
bool EndsSession(const RealtimeDrop& drop) {
    // A drop without a reason counts as Unknown and is judged by its error and close codes below,
    // where a single match is enough.
    switch (drop.reason.value_or(SessionCloseReason::Unknown)) {
        case SessionCloseReason::SessionReplaced:
        case SessionCloseReason::UpdateRequired:
        case SessionCloseReason::ProtocolUnsupported: return true;
        default: break;
    }
    return drop.errorCode == ErrorCodes::SessionReplaced || drop.errorCode == ErrorCodes::UpdateRequired ||
           drop.errorCode == ErrorCodes::ProtocolUnsupported || drop.closeCode == NodeCloseCodes::SessionReplaced ||
           drop.closeCode == NodeCloseCodes::UpdateRequired;
}

/// The backend decides the rating, and may hear of a match's end later than the player. Only a match that still owes
/// its result counts on by itself.
void TakeRating(const PlayerProfile& you) {
    const auto shooter = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    // Skipped without a rating, before the profile is loaded, and while the local shooter still
    // awaits its result, which an older rating would overwrite.
    if (!you.rating || !DataBase::HasPlayerData() || (shooter && shooter->AwaitsResult())) return;
    PlayerNetworkShooter::IsPenaltyOpen() = false;
    DataBase::PlayerData().progress.playerRating = ToWhole<int32_t>(*you.rating);
}

}  // namespace

GameAppSession::GameAppSession(std::shared_ptr<ApiServices> services, Net::Realtime::RealtimeConnection& realtime)
    : _services(std::move(services)) {
    _subscriptions.push_back(
        realtime.Dropped.Subscribe([this](const RealtimeDrop& drop) { _ending = EndsSession(drop) ? "node" : "api"; }));
    _subscriptions.push_back(realtime.Connected.Subscribe([this](auto&) { _ending = "api"; }));
    _subscriptions.push_back(
        realtime.On<SessionProfileEvent>([](const SessionProfileEvent& news) { TakeRating(news.you); }));
    _subscriptions.push_back(realtime.SnapshotReceived.Subscribe([](const SessionHelloResponse& snapshot) {
        if (snapshot.you) TakeRating(*snapshot.you);
    }));
    // Takes the blamed link and puts the default back, so one end does not colour the next.
    _subscriptions.push_back(
        _services->session->Ended.Subscribe([this](auto) { _endLink = std::exchange(_ending, "api"); }));
}

void GameAppSession::ReportEnded(SessionEndReason reason) {
    // Must be set before the call below: an Ended event raised during it reads this value.
    _ending = "gs";
    _services->session->ReportEnded(reason);
    // If no Ended event was raised, "gs" would otherwise stay and be blamed for a later end.
    _ending = "api";
}

Task<ReloginResult> GameAppSession::PlayHereAsync(CancellationToken cancellation) {
    auto& session = *_services->session;
    // An ended session can only be renewed with stored credentials. One that still holds skips the
    // login and just loads the progress.
    if (session.EndReason() && !session.Credentials()) {
        co_return ReloginResult{ReloginOutcome::Failed, "no_credentials"};
    }
    const StartupApiWatcher watcher;
    if (session.EndReason()) {
        const LoginResult login = co_await session.LoginAsync(*session.Credentials(), cancellation);
        if (login.outcome == LoginOutcome::UpdateRequired) {
            co_return ReloginResult{ReloginOutcome::UpdateRequired, login.code};
        }
        if (!login.IsOk()) {
            // An empty code is replaced by the name of the outcome, so the failure can still be
            // told apart.
            co_return ReloginResult{ReloginOutcome::Failed, login.code.empty() ? EnumName(login.outcome) : login.code};
        }
    }
    const LoadProgressOutcome load = co_await SaveLoadData::LoadProgress();
    switch (load) {
        // The services are told only after a successful load; a failed one leaves without this
        // call.
        case LoadProgressOutcome::Ok: _services->OnProgressLoaded(); co_return ReloginResult{};
        case LoadProgressOutcome::SchemaTooNew:
        case LoadProgressOutcome::UpdateRequired:
            co_return ReloginResult{ReloginOutcome::UpdateRequired, StartupProblems::CodeOf(load)};
        default: co_return ReloginResult{ReloginOutcome::Failed, StartupProblems::CodeOf(load)};
    }
}

}  // namespace Project::App
