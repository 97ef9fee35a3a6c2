/*
 * Keeps the one shared record of the session, the lobby visit and the match flow, and moves it
 * from state to state. Static functions change it through Edit, while Instance hands out the same
 * object read-only. Changes of place also drive AnalyticsScopes, ending the scopes that no longer
 * hold before beginning the next. Order matters: BeginSession replaces the whole record, and
 * RememberFinishedMatch reads values that EndMatchFlow clears.
 */
#include "game/analytics/collector/AnalyticsContext.h"

#include "engine/core/Log.h"
#include "engine/crypto/SecureRandom.h"
#include "engine/device/DeviceProfile.h"
#include "engine/text/Unicode.h"
#include "game/analytics/collector/AnalyticsCounters.h"
#include "game/analytics/collector/AnalyticsScopes.h"
#include "game/analytics/probes/MatchConnectFlowTracker.h"
#include "game/analytics/probes/MatchPerformanceProbe.h"
#include "game/profile/identity/InstanceId.h"

using enum AnalyticsScope;

namespace {

constexpr size_t MaxPlaygamaPlatformLength = 64;
constexpr size_t MaxAbVariantLength = 64;
constexpr size_t MaxAbTests = 16;
constexpr size_t MaxAbTestLength = 64;

std::string Cut(std::string_view text, size_t length) { return std::string(engine::CutUtf16(text, length)); }

// Maps the known spellings to "ru" or "world" after trimming and lowercasing: " USA " becomes
// "world". An unlisted region passes through, so "Asia" becomes "asia" and an empty one stays
// empty.
std::string NormalizeServerRegion(const std::string& region) {
    const std::string name = engine::ToLower(engine::Trim(region));
    for (const char* ru : {"region.ru", "ru", "russian", "russia"}) {
        if (name == ru) return "ru";
    }
    for (const char* world : {"region.world", "world", "usa", "us"}) {
        if (name == world) return "world";
    }
    return name;
}

// Empties the source while reading it, so a value reaches one event at most: after "menu" is set,
// the first call returns "menu" and the second "unknown".
std::string Consume(std::string& source) {
    std::string taken = std::exchange(source, {});
    return taken.empty() ? "unknown" : taken;
}

}  // namespace

AnalyticsContext& AnalyticsContext::Edit() {
    // Allocated once and never deleted, so the context can still be read while other static
    // objects are being destroyed at exit.
    static auto& context = *new AnalyticsContext;
    return context;
}

const AnalyticsContext& AnalyticsContext::Instance() { return Edit(); }

int64_t AnalyticsContext::PreMatchElapsedMs() const {
    // Live time while the pre-match runs, afterwards the time that EndPreMatch stored.
    return AnalyticsScopes::IsActive(PreMatch) ? AnalyticsScopes::ElapsedMs(PreMatch) : _preMatchElapsedMs;
}

std::string AnalyticsContext::Reachability() {
    switch (engine::DeviceProfile::Current().GetReachability()) {
        case engine::Reachability::MobileData: return "carrier";
        case engine::Reachability::LocalNetwork: return "wifi";
        case engine::Reachability::NotReachable: break;
    }
    return "none";
}

void AnalyticsContext::BeginSession() {
    auto& old = Edit();
    // Built aside and then moved over the old record, so a field not set here returns to its
    // default. Language, region and user set earlier are lost; the A/B tests are carried over.
    AnalyticsContext fresh;
    fresh.installId = InstanceId::GetInstanceId();
    fresh.isFirstSession = InstanceId::WasCreatedThisLaunch();
    fresh.sessionId = engine::NewGuid();
    fresh.platform = "android";
    fresh.appVersion = engine::DeviceProfile::Current().appVersion;
    fresh.seatPartySize = 1;
    fresh.abTests = std::move(old.abTests);
    // The totals come from AnalyticsCounters, so lobby and match numbers continue from there
    // instead of restarting at 0.
    fresh._lobbiesEntered = AnalyticsCounters::LobbiesEntered();
    fresh._matchesEntered = AnalyticsCounters::MatchesEntered();
    fresh._session.Restart();
    fresh.sessionStarted = true;
    old = std::move(fresh);
    AnalyticsScopes::Reset();
    MatchConnectFlowTracker::Reset();
    // By now old holds the new record, so this is the new session's id.
    AnalyticsScopes::Begin(Session, old.sessionId);
}

// Must follow BeginSession, which would wipe the run id and the stopwatch and reset the scopes.
void AnalyticsContext::BeginLoadingRun() {
    Edit().loadingRunId = engine::NewGuid();
    Edit()._loading.Restart();
    AnalyticsScopes::Begin(Startup, Edit().loadingRunId);
}

void AnalyticsContext::MarkStartupComplete() {
    Edit().startupComplete = true;
    AnalyticsScopes::End(Startup);
}

void AnalyticsContext::MarkFirstServerReached() { Edit().firstServerReached = true; }
void AnalyticsContext::BeginTutorial() { AnalyticsScopes::Begin(Tutorial, engine::NewGuid()); }
void AnalyticsContext::EndTutorial() { AnalyticsScopes::End(Tutorial); }

void AnalyticsContext::SetLanguage(const std::string& language) { Edit().language = language; }

void AnalyticsContext::SetPlaygamaPlatform(const std::string& platformId) {
    const bool isKnown = Edit().platform == "playgama";
    Edit().playgamaPlatform = isKnown ? Cut(engine::ToLower(engine::Trim(platformId)), MaxPlaygamaPlatformLength) : "";
}

void AnalyticsContext::SetAbVariant(const std::string& value) { Edit().abVariant = Cut(value, MaxAbVariantLength); }

void AnalyticsContext::SetAbTests(const AnalyticsProperties& tests) {
    AnalyticsProperties kept;
    for (auto& [name, value] : tests) {
        // The limit is tested before an entry is added, so 16 usable tests pass without a warning
        // and a 17th entry triggers it. Entries with an empty name or value are skipped and take
        // up no place.
        if (kept.size() == MaxAbTests) {
            engine::Log::Warning("[AnalyticsContext] A/B tests: {}, sending the first {}", tests.size(), MaxAbTests);
            break;
        }
        // Names that are equal once cut share one key, and the later value wins.
        if (!name.empty() && !value.empty()) kept[Cut(name, MaxAbTestLength)] = Cut(value, MaxAbTestLength);
    }
    // Replaces the earlier set as a whole, so passing no tests clears it.
    Edit().abTests = std::move(kept);
}

void AnalyticsContext::SetServerRegion(const std::string& region) {
    Edit().serverRegion = NormalizeServerRegion(region);
}

void AnalyticsContext::SetUser(const std::string& userId) { Edit().userId = userId; }

void AnalyticsContext::SetSeatMatch(const std::string& matchId, const std::string& roomId, int32_t partySize) {
    auto& context = Edit();
    context.seatMatchId = matchId;
    context.seatRoomId = roomId;
    // Never below 1, so ClearSeatMatch, which passes 0, leaves a party of one.
    context.seatPartySize = std::max(partySize, 1);
}

void AnalyticsContext::BeginLobbyVisit() {
    auto& context = Edit();
    // The source is used up by this visit. Unless something sets it again, the next visit reports
    // Other.
    context.lobbyEntrySource = std::exchange(context._nextLobbyEntrySource, LobbyEntrySources::Other);
    AnalyticsCounters::CommitLobbyEntered();
    // With 4 lobbies entered before, both the total and the current number become 5.
    // BeginMatchFlow sets the current number back to 0, and LobbyNumber then falls back on the
    // total.
    context._currentLobbyNumber = ++context._lobbiesEntered;
    context.mapName.clear();
    AnalyticsScopes::End(MapLoad);
    // Called instead of ending the scope directly, so that the elapsed time is saved first.
    EndPreMatch();
    for (auto scope : {Match, FinishScreen, MatchConnect, Tutorial}) AnalyticsScopes::End(scope);
    AnalyticsScopes::Begin(Lobby, engine::NewGuid());
}

void AnalyticsContext::MarkDisconnectedOutsideMatch() {
    Edit()._nextLobbyEntrySource = LobbyEntrySources::AfterDisconnect;
}

void AnalyticsContext::BeginMatchFlow(GameModeType mode, AnalyticsConnectionPath path) {
    auto& context = Edit();
    context.matchFlowId = engine::NewGuid();
    context.matchGameMode = mode;
    context.matchGameModeWire = AnalyticsGameModes::ToWire(mode);
    context.matchEntered = false;
    context.mapName.clear();
    context.connectionPath = AnalyticsConnectionPathExtensions::ToWire(path);
    const bool isCounted = mode != GameModeType::Lobby && mode != GameModeType::Polygon;
    // The number is provisional until the match is entered. After 4 matches it is 5 while
    // connecting, and MarkMatchEntered raises the total to 5 as well; if the flow ends before
    // that, MatchNumber returns to 4. Lobby and polygon flows get 0, which makes MatchNumber
    // return the total.
    context._currentMatchNumber = isCounted ? context._matchesEntered + 1 : 0;
    context._currentLobbyNumber = 0;
    // Sources left over from the last match must not be credited to this one.
    context._exitSource.clear();
    context._nextActionSource.clear();
    context.standing = {};
    context.playersCount = context.maxPlayers = context.playersMin = context.playersMax = 0;
    context._playersReported = false;
    // SetMatchStage ignores a stage that is already set. Clearing it first makes the stopwatch
    // restart even if the previous flow also stopped at Connecting.
    context.matchStage.clear();
    SetMatchStage(MatchStages::Connecting);
    MatchPerformanceProbe::Reset();
    MatchConnectFlowTracker::Reset();
    if (mode != GameModeType::Lobby) context.firstServerReached = true;
    for (auto scope : {Lobby, Tutorial, FinishScreen, MapLoad}) AnalyticsScopes::End(scope);
    EndPreMatch();
    AnalyticsScopes::End(Match);
    AnalyticsScopes::Begin(MatchConnect, context.matchFlowId);
}

void AnalyticsContext::MarkMatchEntered(GameModeType mode) {
    auto& context = Edit();
    // Compared before the mode is overwritten, because the mode entered can differ from the one
    // requested.
    if (context.matchGameMode != mode) context.matchGameModeWire = AnalyticsGameModes::ToWire(mode);
    context.matchGameMode = mode;
    // Guards against repeated calls, so a flow is counted once. The player range also starts over
    // here: if the counts while connecting were 3, 8 and then 6, the minimum and maximum both
    // begin at 6.
    if (!std::exchange(context.matchEntered, true)) {
        context.playersMin = context.playersMax = context.playersCount;
        context._playersReported = true;
        if (mode != GameModeType::Polygon) {
            AnalyticsCounters::CommitMatchEntered();
            ++context._matchesEntered;
        }
    }
    EndPreMatch();
    AnalyticsScopes::End(MatchConnect);
    AnalyticsScopes::Begin(Match, context.matchFlowId);
}

void AnalyticsContext::EndMatchFlow() {
    auto& context = Edit();
    // The id moves to the previous flow, and with matchFlowId empty IsMatchFlow is false from here
    // on. The map name and player counts stay until the next flow begins. FinishScreen is not
    // ended here, so it can outlast the flow.
    context.previousMatchFlowId = std::exchange(context.matchFlowId, {});
    context.previousMatchGameModeWire = std::exchange(context.matchGameModeWire, {});
    context.connectionPath.clear();
    context.matchGameMode.reset();
    context.matchEntered = false;
    context._currentMatchNumber = 0;
    MatchConnectFlowTracker::Reset();
    AnalyticsScopes::End(MapLoad);
    EndPreMatch();
    AnalyticsScopes::End(MatchConnect);
    AnalyticsScopes::End(Match);
}

void AnalyticsContext::BeginPreMatch() {
    if (!Edit().IsMatchFlow()) return;
    Edit()._preMatchElapsedMs = 0;
    AnalyticsScopes::Begin(PreMatch, Edit().matchFlowId);
    SetMatchStage(MatchStages::PreMatch);
}

void AnalyticsContext::EndPreMatch() {
    // Read before the scope ends, while the live time is still available. If no pre-match is
    // active, this stores the saved value again, so extra calls do no harm.
    Edit()._preMatchElapsedMs = Edit().PreMatchElapsedMs();
    AnalyticsScopes::End(PreMatch);
}

void AnalyticsContext::BeginMapLoad() {
    AnalyticsScopes::Begin(MapLoad, engine::NewGuid());
    // A map can also load outside a match flow; it is timed then too, but the match stage is left
    // alone.
    if (Edit().IsMatchFlow()) SetMatchStage(MatchStages::MapLoad);
}

void AnalyticsContext::EndMapLoad() { AnalyticsScopes::End(MapLoad); }

void AnalyticsContext::SetMapName(const std::string& mapName) {
    if (Edit().IsMatchFlow()) Edit().mapName = mapName;
}

void AnalyticsContext::SetMatchStage(const std::string& stage) {
    // Reporting the same stage again must not restart its stopwatch, or StageElapsedMs would
    // measure from the last report.
    if (Edit().matchStage == stage) return;
    Edit().matchStage = stage;
    Edit()._stage.Restart();
}

void AnalyticsContext::ReportPlayers(int32_t current, int32_t max) {
    auto& context = Edit();
    context.playersCount = current;
    context.maxPlayers = max;
    context.playersMax = std::max(context.playersMax, current);
    // The first report sets the minimum outright, as the initial 0 would otherwise always win.
    // Reports of 5, 3 and 7 give a minimum of 3 and a maximum of 7.
    context.playersMin = context._playersReported ? std::min(context.playersMin, current) : current;
    context._playersReported = true;
}

void AnalyticsContext::ReportStanding(const MatchStanding& standing) {
    // A standing that is not set is ignored, so the last known one remains until BeginMatchFlow
    // clears it.
    if (standing.isSet) Edit().standing = standing;
}

// Call it before EndMatchFlow. Afterwards the flow id is empty, so IsSet would be false and
// BeginFinishScreen would do nothing.
void AnalyticsContext::RememberFinishedMatch(const std::string& outcome, int32_t place, AnalyticsMatchEnding ending) {
    auto& context = Edit();
    context.lastFinishedMatch = {
        .matchFlowId = context.matchFlowId,
        .mode = context.matchGameMode.value_or(GameModeType::None),
        .modeWire = context.matchGameModeWire,
        .outcome = outcome,
        .place = place,
        .mapName = context.mapName,
        .playersMax = context.playersMax,
        .matchNumber = context.MatchNumber(),
        .ending = ending,
    };
    context._nextLobbyEntrySource =
        ending == AnalyticsMatchEnding::Disconnect ? LobbyEntrySources::AfterDisconnect : LobbyEntrySources::AfterMatch;
}

void AnalyticsContext::BeginFinishScreen() {
    const FinishedMatch& finished = Edit().lastFinishedMatch;
    if (finished.IsSet()) AnalyticsScopes::Begin(FinishScreen, finished.matchFlowId);
}

void AnalyticsContext::SetExitSource(const std::string& source) { Edit()._exitSource = source; }
std::string AnalyticsContext::ConsumeExitSource() { return Consume(Edit()._exitSource); }
void AnalyticsContext::SetNextActionSource(const std::string& source) { Edit()._nextActionSource = source; }
std::string AnalyticsContext::ConsumeNextActionSource() { return Consume(Edit()._nextActionSource); }

// Increments first, so a new session, whose counter is 0, starts at 1.
int64_t AnalyticsContext::NextEventIndex() { return ++Edit()._sessionEventIndex; }
void AnalyticsContext::SetLastEvent(RAnalyticsEventName name) { Edit().lastEventName = name; }
