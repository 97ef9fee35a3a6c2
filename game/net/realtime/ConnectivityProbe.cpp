/*
 * Turns a failed link into a diagnosis by asking the backend's health address and, where allowed,
 * public addresses. A maintenance error or a missing device network decides at once; otherwise
 * RecentFindings supplies a cached, shared or new round of probes, and Derive ranks what it found.
 * Tick has to keep running, since it notices the network's return and discards findings from
 * before it. A maintenance report is kept apart from the findings, so that it still counts when
 * the backend has gone silent. Each diagnosis leaves through Publish.
 */
#include "game/net/realtime/ConnectivityProbe.h"

#include "engine/text/Unicode.h"
#include "game/net/api/ApiCall.h"

namespace Project::Net::Realtime {

using namespace engine;
using Diag = ConnectivityDiag;
using State = ConnectivityState;

namespace {

constexpr double NetworkPollSeconds = 0.5;
// The least time a report stays in force unless it is renewed or cleared.
constexpr double ReportedMaintenanceSeconds = 10 * 60;

/// Addresses with this in their path answer 204. Any other status comes from a captive portal.
constexpr std::string_view Generate204Marker = "generate_204";

// Derive uses this only when the health address answered, so an Api link that failed gets
// ApiError, not BackendUnreachable.
std::string_view DiagOfLink(ConnectivityLink link) {
    switch (link) {
        case ConnectivityLink::None: return Diag::Ok;
        case ConnectivityLink::Node: return Diag::NodeDown;
        case ConnectivityLink::GameServer: return Diag::GsUnreachable;
        case ConnectivityLink::Api: break;
    }
    return Diag::ApiError;
}

}  // namespace

// The last two members read _checks, not the moved-from parameter, so _checks must stay declared
// before them. Their starting values keep the first Tick from reporting a return that came before
// it.
ConnectivityProbe::ConnectivityProbe(std::shared_ptr<IConnectivityChecks> checks, std::function<std::string()> apiUrl,
                                     App::ConnectionPolicy policy, std::shared_ptr<const IRealtimeClock> clock)
    : _checks(std::move(checks)),
      _apiUrl(std::move(apiUrl)),
      _policy(std::move(policy)),
      _clock(std::move(clock)),
      _wasNetworkAvailable(_checks->NetworkAvailable()),
      _lastNetworkReturns(_checks->NetworkReturnedCount()) {}

void ConnectivityProbe::Tick() {
    if (_clock->Now() < _nextNetworkPollAt) return;
    _nextNetworkPollAt = _clock->Now() + NetworkPollSeconds;
    const bool wasAvailable = std::exchange(_wasNetworkAvailable, NetworkAvailable());
    const int returns = std::exchange(_lastNetworkReturns, _checks->NetworkReturnedCount());
    // Back means that the flag went from off to on, or that the platform's count moved. The count
    // also catches an outage that began and ended between two polls.
    if ((wasAvailable || !_wasNetworkAvailable) && returns == _lastNetworkReturns) return;
    // All this comes before the event, so a handler that diagnoses again gets a new round, not
    // results from the time offline.
    ++_networkReturns;
    _findings.reset();
    _check.reset();
    Log::Info("[ConnectivityProbe] Network is back.");
    NetworkRestored.RaiseGuarded("[ConnectivityProbe]");
}

Task<ConnectivityDiagnosis> ConnectivityProbe::DiagnoseAsync(ConnectivityLink failedLink,
                                                             std::optional<Contracts::ErrorInfo> failure,
                                                             CancellationToken cancellation) {
    if (failure && failure->code == Contracts::ErrorCodes::Maintenance) {
        ReportMaintenance(MaintenanceInfo::From(Api::ApiErrors::Details<Contracts::MaintenanceDetails>(failure)));
        // Publishes _maintenance, not the new report, because a report without details keeps the
        // earlier texts and times.
        co_return Publish({State::Maintenance, Diag::Maintenance, failedLink, _clock->Now(), _maintenance});
    }
    if (!NetworkAvailable()) co_return Publish({State::NoInternet, Diag::DeviceOffline, failedLink, _clock->Now()});
    // The token ends only this caller's wait. The probes never see it, as other callers may share
    // them.
    Findings findings = co_await WithCancellation(RecentFindings(), cancellation);
    co_return Publish(Derive(findings, failedLink));
}

Task<std::optional<ConnectivityDiagnosis>> ConnectivityProbe::CheckHealthAsync(CancellationToken cancellation) {
    if (!NetworkAvailable()) {
        co_return Publish({State::NoInternet, Diag::DeviceOffline, ConnectivityLink::None, _clock->Now()});
    }
    Findings findings;
    // These findings stay out of the cache, since they say nothing about the internet.
    NoteHealth(findings, co_await Ask(HealthUrl(), ProbeTarget::Health, cancellation));
    if (!findings.isHealthKnown) co_return std::nullopt;
    if (findings.maintenance) ReportMaintenance(*findings.maintenance);
    co_return Publish(Derive(findings, ConnectivityLink::None));
}

Task<ConnectivityProbe::Findings> ConnectivityProbe::RecentFindings() {
    if (_findings && _clock->Now() - _findings->at < _policy.probeResultTtl) {
        return Task<Findings>::FromResult(*_findings);
    }
    // Callers that arrive during a round join it, so a burst of failures causes one set of
    // requests.
    if (!_check || _check->IsDone()) _check = Check();
    return *_check;
}

Task<ConnectivityProbe::Findings> ConnectivityProbe::Check() {
    int round = _networkReturns;
    bool isFirst = !std::exchange(_hasChecked, true);
    Findings findings = co_await AskAll();
    // Repeated at most once, and only if every probe timed out. An empty address or an immediate
    // failure counts as no timeout and prevents the repeat.
    if (isFirst && findings.hasOnlyTimedOut && NetworkAvailable()) {
        Log::Info("[ConnectivityProbe] The first check got no answer while the network flag is on: checking again.");
        findings = co_await AskAll();
    }
    // If Tick saw the network return during the round, the findings still go to those who waited
    // but are not cached.
    if (round == _networkReturns) _findings = findings;
    co_return findings;
}

Task<ConnectivityProbe::Findings> ConnectivityProbe::AskAll() {
    // With no addresses, isInternetAsked stays false, and Derive can't blame the internet for a
    // silent backend.
    const auto urls = _checks->ExternalAddressesAllowed() ? _policy.internetProbeUrls : std::vector<std::string>();
    std::vector<Task<Answer>> questions{Ask(HealthUrl(), ProbeTarget::Health)};
    for (const std::string& url : urls) questions.push_back(Ask(url, ProbeTarget::Internet));
    std::vector<Answer> answers = co_await WhenAll(questions);

    Findings findings{.at = _clock->Now()};
    NoteHealth(findings, answers[0]);
    // Answers keep the order of the questions: 0 is the health, so answer 1 belongs to urls[0].
    for (size_t i = 1; i < answers.size(); ++i) NoteInternet(findings, urls[i - 1], answers[i]);

    Log::Info("[ConnectivityProbe] health {}, internet {}{}{}.", findings.isHealthKnown ? "ok" : "no answer",
              !findings.isInternetAsked    ? "not asked"
              : findings.isInternetReached ? "ok"
                                           : "no answer",
              findings.isCaptivePortal ? ", captive portal" : "", findings.maintenance ? ", maintenance" : "");
    co_return findings;
}

Task<ConnectivityProbe::Answer> ConnectivityProbe::Ask(std::string url, ProbeTarget target,
                                                       CancellationToken cancellation) {
    if (url.empty()) co_return Answer{};
    double start = _clock->Now();
    ProbeResponse response;
    try {
        response = co_await _checks->GetAsync(url, target, _policy.probeTimeout, cancellation);
    } catch (const OperationCanceled&) {
        // Cancellation must reach the caller; swallowed, it would look like a silent backend.
        // Other errors leave status 0, so one failed probe doesn't spoil the round.
        throw;
    } catch (const std::exception& error) {
        Log::Warning("[ConnectivityProbe] {} check of {} failed: {}",
                     target == ProbeTarget::Health ? "Health" : "Internet", url, error.what());
    }
    co_return Answer{std::move(response), int64_t((_clock->Now() - start) * 1000)};
}

std::string ConnectivityProbe::HealthUrl() const {
    std::string url = _apiUrl();
    if (IsBlank(url)) return {};
    // Removes all slashes at the end: "api//" becomes "api". With nothing but slashes, npos + 1
    // wraps to 0 and the text becomes empty.
    url.resize(url.find_last_not_of('/') + 1);
    return url + Contracts::ApiEndpoints::Health.path;
}

void ConnectivityProbe::NoteHealth(Findings& findings, const Answer& answer) {
    findings.hasOnlyTimedOut &= answer.response.timedOut;
    if (!answer.response.Reached()) return;
    // The body decides, not the status: an error status with a readable health response still
    // counts as an answer from the backend.
    try {
        auto health = Contracts::ContractJson::Deserialize<Contracts::HealthResponse>(answer.response.body);
        if (health.maintenance && health.maintenance->enabled) {
            findings.maintenance = MaintenanceInfo{health.maintenance->message, health.maintenance->untilAt, {}};
        }
    } catch (const JsonError&) {
        return;  // a proxy's error page
    }
    findings.isHealthKnown = true;
    findings.healthRttMs = answer.rttMs;
}

void ConnectivityProbe::NoteInternet(Findings& findings, const std::string& url, const Answer& answer) {
    findings.isInternetAsked = true;
    findings.hasOnlyTimedOut &= answer.response.timedOut;
    if (!answer.response.Reached()) return;
    // A login page with status 200 in place of 204 marks a portal. It doesn't count as reaching
    // the internet, though another address still may.
    if (ContainsIgnoringCase(url, Generate204Marker) && answer.response.status != 204) {
        findings.isCaptivePortal = true;
        return;
    }
    findings.isInternetReached = true;
    // Keeps the fastest answer: 80 ms and then 50 ms gives 50.
    findings.internetRttMs = std::min(findings.internetRttMs.value_or(answer.rttMs), answer.rttMs);
}

// The order ranks the evidence: the current health answer, a remembered maintenance report, a
// captive portal, then the internet. For example, a failed Node link with good health gives
// ServerUnavailable and NodeDown, while link None gives Online.
ConnectivityDiagnosis ConnectivityProbe::Derive(const Findings& findings, ConnectivityLink link) {
    double now = _clock->Now();
    if (findings.maintenance) {
        return {State::Maintenance, Diag::Maintenance, link, now, findings.maintenance, findings.healthRttMs};
    }
    if (findings.isHealthKnown) {
        // A health answer without maintenance overrules an earlier report.
        _maintenance.reset();
        State state = link == ConnectivityLink::None ? State::Online : State::ServerUnavailable;
        return {state, DiagOfLink(link), link, now, {}, findings.healthRttMs, findings.internetRttMs};
    }
    if (auto maintenance = ReportedMaintenance()) {
        return {State::Maintenance, Diag::Maintenance, link, now, maintenance};
    }
    if (findings.isCaptivePortal) return {State::NoInternet, Diag::CaptivePortal, link, now};
    if (findings.isInternetAsked && !findings.isInternetReached) {
        return {State::NoInternet, Diag::AllUnreachable, link, now};
    }
    // Reached when the internet works or was not asked; in the second case internetRttMs is empty.
    return {State::ServerUnavailable, Diag::BackendUnreachable, link, now, {}, {}, findings.internetRttMs};
}

ConnectivityDiagnosis ConnectivityProbe::Publish(ConnectivityDiagnosis diagnosis) {
    // Stored before the event, so that handlers reading Last see this diagnosis.
    _last = diagnosis;
    Diagnosed.RaiseGuarded("[ConnectivityProbe]", diagnosis);
    return diagnosis;
}

void ConnectivityProbe::ReportMaintenance(MaintenanceInfo info) {
    double now = _clock->Now();
    // Not every report includes the texts and times; one without them only confirms the last.
    if (!info.IsEmpty() || !ReportedMaintenance()) {
        _maintenanceBeginsAt = now + double(info.remainingMs.value_or(0)) / 1000;
        _maintenance = std::move(info);
    }
    // A report holds for 600 seconds, or until the announced start if that is later: 900000 ms
    // remaining, reported at 100, begins at 1000 and holds until 1000, not 700.
    _maintenanceHoldsUntil = std::max(now + ReportedMaintenanceSeconds, _maintenanceBeginsAt);
}

// Without the old findings, the next failure isn't explained by results from before the recovery.
void ConnectivityProbe::ReportRecovered() {
    _findings.reset();
    _maintenance.reset();
}

// An expired report stays in its field but counts as none, so ReportMaintenance lets even an empty
// one replace it.
std::optional<MaintenanceInfo> ConnectivityProbe::ReportedMaintenance() const {
    return _clock->Now() < _maintenanceHoldsUntil ? _maintenance : std::nullopt;
}

}  // namespace Project::Net::Realtime
