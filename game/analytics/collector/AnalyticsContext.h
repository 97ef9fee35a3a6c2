// State shared by all events of this run: the player, their location and the current match. The event builders update
// it; the collector copies it into each event.
#pragma once

#include "engine/frame/Stopwatch.h"
#include "game/analytics/collector/AnalyticsProperties.h"
#include "game/analytics/collector/MatchStanding.h"
#include "game/analytics/collector/MatchVocabulary.h"
#include "game/analytics/collector/RAnalyticsEventName.h"

class AnalyticsContext {
public:
    struct FinishedMatch {
        std::string matchFlowId;
        GameModeType mode = GameModeType::None;
        std::string modeWire;
        std::string outcome;
        int32_t place = 0;
        std::string mapName;
        int32_t playersMax = 0;
        int32_t matchNumber = 0;
        AnalyticsMatchEnding ending = AnalyticsMatchEnding::None;

        bool IsSet() const { return !matchFlowId.empty(); }
    };

    /// Read-only; change it through the functions below.
    static const AnalyticsContext& Instance();
    /// Identifies this run of the app.
    static const std::string& SessionId() { return Instance().sessionId; }

    // This run

    bool sessionStarted = false;
    bool startupComplete = false;
    bool firstServerReached = false;  ///< a lobby or a match
    bool isFirstSession = false;      ///< the installation is new
    std::string installId;
    std::string sessionId;
    std::string userId;
    std::string loadingRunId;
    std::string platform;
    std::string playgamaPlatform;
    std::string abVariant;
    AnalyticsProperties abTests;
    std::string language;
    std::string serverRegion;
    std::string appVersion;
    std::string lobbyEntrySource;
    std::optional<RAnalyticsEventName> lastEventName;  ///< ignoring timer tick events

    // The seat that the node gave last

    std::string seatMatchId;
    std::string seatRoomId;
    int32_t seatPartySize = 0;

    // The match flow, from the play request until the match is left

    std::string matchFlowId;  ///< empty while there is none
    std::optional<GameModeType> matchGameMode;
    std::string matchGameModeWire;
    std::string connectionPath;
    bool matchEntered = false;
    std::string mapName;
    std::string matchStage;
    int32_t playersCount = 0;
    int32_t maxPlayers = 0;
    int32_t playersMin = 0;
    int32_t playersMax = 0;
    MatchStanding standing;

    std::string previousMatchFlowId;
    std::string previousMatchGameModeWire;
    FinishedMatch lastFinishedMatch;

    bool HasSeatMatch() const { return !seatMatchId.empty() || !seatRoomId.empty(); }
    int64_t SessionElapsedMs() const { return _session.ElapsedMs(); }
    int64_t LoadingElapsedMs() const { return _loading.ElapsedMs(); }
    int64_t StageElapsedMs() const { return _stage.ElapsedMs(); }
    int64_t PreMatchElapsedMs() const;
    int32_t LobbyNumber() const { return _currentLobbyNumber > 0 ? _currentLobbyNumber : _lobbiesEntered; }
    int32_t MatchNumber() const { return _currentMatchNumber > 0 ? _currentMatchNumber : _matchesEntered; }
    /// True during a flow that doesn't lead to a lobby.
    bool IsMatchFlow() const { return !matchFlowId.empty() && matchGameMode != GameModeType::Lobby; }
    /// "carrier", "wifi" or "none".
    static std::string Reachability();

    // The start of the app

    static void BeginSession();
    static void BeginLoadingRun();
    static void MarkStartupComplete();
    static void MarkFirstServerReached();
    static void BeginTutorial();
    static void EndTutorial();

    static void SetLanguage(const std::string& language);
    static void SetPlaygamaPlatform(const std::string& platformId);
    static void SetAbVariant(const std::string& value);
    static void SetAbTests(const AnalyticsProperties& tests);
    static void SetServerRegion(const std::string& region);
    static void SetUser(const std::string& userId);

    // Lobbies and matches

    static void SetSeatMatch(const std::string& matchId, const std::string& roomId, int32_t partySize);
    static void ClearSeatMatch() { SetSeatMatch("", "", 0); }
    static void BeginLobbyVisit();
    static void MarkDisconnectedOutsideMatch();

    static void BeginMatchFlow(GameModeType mode, AnalyticsConnectionPath path);
    static void MarkMatchEntered(GameModeType mode);
    static void EndMatchFlow();
    static void BeginPreMatch();
    static void EndPreMatch();
    static void BeginMapLoad();
    static void EndMapLoad();
    static void SetMapName(const std::string& mapName);
    static void SetMatchStage(const std::string& stage);
    static void ReportPlayers(int32_t current, int32_t max);
    static void ReportStanding(const MatchStanding& standing);

    static void RememberFinishedMatch(const std::string& outcome, int32_t place, AnalyticsMatchEnding ending);
    static void BeginFinishScreen();

    // Values handed from one event to the next; "unknown" if unset

    static void SetExitSource(const std::string& source);
    static std::string ConsumeExitSource();
    static void SetNextActionSource(const std::string& source);
    static std::string ConsumeNextActionSource();

    // For the collector

    /// 1 for the first event of a session.
    static int64_t NextEventIndex();
    static void SetLastEvent(RAnalyticsEventName name);

private:
    static AnalyticsContext& Edit();

    engine::Stopwatch _session;
    engine::Stopwatch _loading;
    engine::Stopwatch _stage;
    int64_t _sessionEventIndex = 0;
    int64_t _preMatchElapsedMs = 0;  ///< of the last pre-match that has ended
    bool _playersReported = false;
    std::string _exitSource;
    std::string _nextActionSource;
    std::string _nextLobbyEntrySource = LobbyEntrySources::Startup;
    int32_t _lobbiesEntered = 0;
    int32_t _matchesEntered = 0;
    int32_t _currentLobbyNumber = 0;  ///< 0 outside a lobby; likewise the match number
    int32_t _currentMatchNumber = 0;
};
