/*
 * Assembles the node link, the connectivity probe, the player services and the connection badge,
 * and lets them react to each other. A restored link or network wakes the HTTP API, maintenance
 * reported by the API goes to the probe, and a login can reopen a closed link. Tick drives all
 * parts, treats a long gap between frames as a resume, and finally checks the network hash that
 * the last hello carried.
 */
#include "game/app/services/RealtimeServices.h"

#include "engine/device/DeviceProfile.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/diagnostics/NetworkStateWatcher.h"
#include "game/localisation/LocalizationManager.h"
#include "game/net/realtime/NetConfigHash.h"
#include "game/net/realtime/SessionRealtimeAuth.h"
#include "game/profile/identity/InstanceId.h"

namespace Project::App {

using namespace engine;
using namespace Net::Realtime;

namespace {

// Lets optional hello fields be unset rather than hold an empty text.
std::optional<std::string> UnlessEmpty(std::string text) {
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

}  // namespace

// The order of the fields matters: the connection takes the probe for its diagnostics, and the
// node services and the badge take the connection. Several fields read the same parts, so these
// are copied, not moved. The hello callback reads _compatKey, which is set after the connection,
// so it may run only once construction is over.
RealtimeServices::RealtimeServices(RealtimeServicesParts parts)
    : probe(std::make_shared<ConnectivityProbe>(parts.checks, parts.apiUrl, parts.api->api->Policy(), parts.clock)),
      connection(std::make_shared<RealtimeConnection>(RealtimeParts{
          .sockets = parts.sockets,
          .url = parts.nodeUrl,
          .auth = std::make_shared<SessionRealtimeAuth>(parts.api->session),
          .hello = [this](const std::string& token) { return MakeHello(token); },
          .policy = parts.api->api->Policy(),
          .clock = parts.clock,
          .random = parts.random,
          .diagnostics = probe,
      })),
      node(std::make_shared<NodeServices>(connection, parts.api->players, parts.api->api->Policy(), parts.clock,
                                          parts.pinger, parts.random)),
      badge(std::make_shared<ConnectionBadgePresenter>(connection, parts.api->api->Policy(), parts.clock,
                                                       [this] { RetryNow(); })),
      _api(parts.api),
      _clock(parts.clock),
      _compatKey(parts.compatKey),
      _policy(parts.api->api->Policy()) {
    ConnectLinks();
}

// The API is shared and may outlive this object, while the hook captures this, so it has to be
// removed here.
RealtimeServices::~RealtimeServices() { _api->api->NoResponsePauseLimit = nullptr; }

void RealtimeServices::ConnectLinks() {
    const auto keep = [this](Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
    keep(connection->SnapshotReceived.Subscribe([this](auto&) { probe->ReportRecovered(); }));
    keep(connection->Connected.Subscribe([this](auto&) { _api->OnConnectivityRestored(); }));
    keep(probe->NetworkRestored.Subscribe([this] {
        // Set before the retries below, so that NoResponsePauseLimit already counts the network as
        // fresh if one of them asks.
        _networkBackAt = _clock->Now();
        connection->RetryNow();
        node->RetryNow();
        _api->OnConnectivityRestored();
    }));
    // Handled like a return from the background, because a socket bound to the old address can be
    // dead without reporting an error.
    keep(NetworkStateWatcher::AddressChanged().Subscribe([this] { connection->OnResumed(); }));
    keep(connection->NoticeReceived.Subscribe([this](const Contracts::SessionNoticeEvent& notice) {
        if (notice.kind == Contracts::NoticeKind::Maintenance) probe->ReportMaintenance(MaintenanceInfo::From(notice));
    }));
    keep(_api->api->MaintenanceReported.Subscribe([this](const Contracts::MaintenanceDetails& details) {
        probe->ReportMaintenance(MaintenanceInfo::From(details));
    }));
    // A link that the end of a session has closed is opened again by the next login.
    keep(_api->session->LoggedIn.Subscribe([this](auto&) {
        const bool isClosed = connection->Status() == RealtimeStatus::Closed;
        // A link that was stopped stays closed, and one that is not closed is left alone.
        if (isClosed && connection->EndReason() != RealtimeEndReason::Stopped) connection->Start();
    }));
    _api->api->NoResponsePauseLimit = [this] { return NoResponsePauseLimit(); };
}

// Gives the policy's retry interval while the network is missing or has only just come back, and
// otherwise no limit. A NoInternet diagnosis counts as missing even if the device reports a
// network. With the network back at 100 s, the limit holds at 159 s and is gone at 160 s.
// _networkBackAt starts at minus infinity, so a network that never went away does not count as
// fresh.
std::optional<double> RealtimeServices::NoResponsePauseLimit() const {
    const bool isNetworkMissing =
        !probe->NetworkAvailable() || (probe->Last() && probe->Last()->state == ConnectivityState::NoInternet);
    const bool isNetworkFresh = _clock->Now() - _networkBackAt < NetworkBackSeconds;
    return isNetworkMissing || isNetworkFresh ? std::optional(_policy.noInternetRetryInterval) : std::nullopt;
}

void RealtimeServices::Tick() {
    const double now = _clock->Now();
    // After a tick at 100 s, one at 105 s counts as a resume and one at 104.9 s does not. The
    // first tick has nothing to compare with. This comes before connection->Tick, so the
    // connection hears of the gap before it does its work for the frame.
    if (_lastTickAt && now - *_lastTickAt >= ResumeGapSeconds) connection->OnResumed();
    _lastTickAt = now;
    probe->Tick();
    connection->Tick();
    node->Tick();
    badge->Tick();
    CheckSentHash();
}

// Unlike a restored network, this leaves _networkBackAt alone and so does not start the period of
// quick API retries.
void RealtimeServices::RetryNow() {
    connection->RetryNow();
    _api->api->RetryNow();
    node->RetryNow();
}

// Without a diagnosis, or with any state but maintenance, this ends without a log line. An unknown
// end is logged as "-".
Task<> RealtimeServices::CheckMaintenanceAtStartupAsync(CancellationToken cancellation) {
    const auto diagnosis = co_await probe->CheckHealthAsync(std::move(cancellation));
    if (!diagnosis || diagnosis->state != ConnectivityState::Maintenance) co_return;
    const auto until = diagnosis->maintenance ? diagnosis->maintenance->untilAt : std::nullopt;
    Log::Warning("[RealtimeServices] Maintenance at startup, until {}.", until ? std::to_string(*until) : "-");
}

std::optional<Contracts::SessionHelloRequest> RealtimeServices::MakeHello(const std::string& token) {
    const std::string hash = NetConfigHash::Current();
    const std::string compatKey = _compatKey();
    // Without a hash or a compat key there is no hello at all, rather than an incomplete one.
    if (hash.empty() || compatKey.empty()) return {};
    // Remembered only if no scene could confirm the hash yet. A hello sent with a scene present
    // clears the value, so nothing old is left for CheckSentHash.
    _sentBakedHash = NetConfigHash::Scene().empty() ? hash : "";
    return Contracts::SessionHelloRequest{
        .token = token,
        .protocol = 1,
        .appVersion = DeviceProfile::Current().appVersion,
        .compatKey = compatKey,
        .netConfigHash = hash,
        .subPlatform = UnlessEmpty(AnalyticsContext::Instance().playgamaPlatform),
        .language = Tessaro::LanguageCode(LocalizationManager::CurrentLanguage()),
        .installId = UnlessEmpty(InstanceId::GetInstanceId()),
        .clientSessionId = AnalyticsContext::SessionId(),
    };
}

/// The hash built into the app may be out of date. Then the node would send the player to the wrong servers.
void RealtimeServices::CheckSentHash() {
    // The remembered hash survives these early returns, so the check waits until the link is
    // online and a scene has its hash.
    if (_sentBakedHash.empty() || !connection->IsOnline()) return;
    const std::string scene = NetConfigHash::Scene();
    if (scene.empty()) return;
    // Taken out before the comparison, so that each remembered hash is compared only once.
    const std::string sent = std::exchange(_sentBakedHash, "");
    if (scene == sent) return;
    Log::Error(
        "[RealtimeServices] The hello carried the built-in network hash {}, but the scene has {}. The link "
        "reconnects; the built-in one must be made anew.",
        sent, scene);
    // The next hello is made with a scene hash present, so MakeHello remembers nothing and the
    // link is not dropped again for the same reason.
    connection->SimulateNetworkDrop();
}

}  // namespace Project::App
