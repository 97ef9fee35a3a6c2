// Connection problems, as shown to the player and reported to analytics.
#pragma once

#include "game/app/AppStages.h"

namespace Project::App {

/// The more important come first.
enum class ProblemKind {
    SessionReplaced,
    SessionInvalid,
    OpenedElsewhere,  ///< another copy of the game has the link to the node
    Maintenance,
    NoInternet,
    ServerUnavailable,
    SomethingWrong,
    SavingStopped,
    LoadingStalled,
};
BOOST_DESCRIBE_ENUM(ProblemKind, SessionReplaced, SessionInvalid, OpenedElsewhere, Maintenance, NoInternet,
                    ServerUnavailable, SomethingWrong, SavingStopped, LoadingStalled)

/// The load screen's connection status line.
enum class StatusLineKind { None, NoInternet, ServerUnavailable, Maintenance, EnterRetrying };
BOOST_DESCRIBE_ENUM(StatusLineKind, None, NoInternet, ServerUnavailable, Maintenance, EnterRetrying)

struct ConnectionProblems {
    static std::string Wire(ProblemKind kind) { return engine::EnumSnakeName(kind); }
    /// Without a diagnosis it is the server's fault.
    static ProblemKind KindOf(const std::optional<Net::Realtime::ConnectivityDiagnosis>& diagnosis);
    static StatusLineKind LineOf(ProblemKind kind);
};

/// The one window that is open, and what it offers.
struct ProblemWindow {
    ProblemKind kind{};
    std::string code;
    Net::Realtime::ConnectivityLink link{};
    std::optional<Net::Realtime::MaintenanceInfo> maintenance;
    bool showRetry = false;
    bool showRestartHint = false;
    bool showPlayHere = false;
    bool showClose = false;
    bool isStartup = false;
    bool retryLeadsToLobby = false;

    bool operator==(const ProblemWindow&) const = default;
    std::string ToString() const { return code.empty() ? engine::EnumName(kind) : fmt::format("{} ({})", kind, code); }
};

/// One problem that the player saw, for analytics.
struct ConnectionProblemReport {
    ProblemKind kind{};
    std::string diag;
    Net::Realtime::ConnectivityLink link{};
    AppStage stage{};
    int attempt = 0;
    std::string code;
    std::optional<int64_t> healthRttMs;
    std::optional<int64_t> internetRttMs;
    std::string requestId;

    /// "server_unavailable (node_down, node, lobby)"
    std::string ToString() const;
};

}  // namespace Project::App
