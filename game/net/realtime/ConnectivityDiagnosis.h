// Why a link to the backend failed, and the interface that diagnoses it.
#pragma once

#include "engine/tasks/Task.h"
#include "game/net/realtime/MaintenanceInfo.h"

#include <string_view>

namespace Project::Net::Realtime {

enum class ConnectivityState {
    Online,
    NoInternet,
    ServerUnavailable,  ///< the internet works, or was not asked
    Maintenance,
};
BOOST_DESCRIBE_ENUM(ConnectivityState, Online, NoInternet, ServerUnavailable, Maintenance)

enum class ConnectivityLink { None, Api, Node, GameServer };
BOOST_DESCRIBE_ENUM(ConnectivityLink, None, Api, Node, GameServer)

/// The same in more detail, as analytics know it.
struct ConnectivityDiag {
    static constexpr std::string_view Ok = "ok";
    static constexpr std::string_view DeviceOffline = "device_offline";
    static constexpr std::string_view Maintenance = "maintenance";
    static constexpr std::string_view ApiError = "api_error";
    static constexpr std::string_view NodeDown = "node_down";
    static constexpr std::string_view GsUnreachable = "gs_unreachable";
    static constexpr std::string_view BackendUnreachable = "backend_unreachable";
    static constexpr std::string_view AllUnreachable = "all_unreachable";
    static constexpr std::string_view CaptivePortal = "captive_portal";
};

struct ConnectivityDiagnosis {
    ConnectivityState state{};
    std::string_view diag;    ///< one of ConnectivityDiag
    ConnectivityLink link{};  ///< that failed
    double at = 0;            ///< on the clock of the connections
    std::optional<MaintenanceInfo> maintenance = {};
    std::optional<int64_t> healthRttMs = {};
    std::optional<int64_t> internetRttMs = {};

    std::string ToString() const { return fmt::format("{} ({}, {})", state, diag, link); }
};

class IConnectivityDiagnostics {
public:
    virtual ~IConnectivityDiagnostics() = default;
    /// The device's own network state; sends no request.
    virtual bool NetworkAvailable() const = 0;
    /// `failure` is the answer of the link that failed, when there was one.
    virtual engine::Task<ConnectivityDiagnosis> DiagnoseAsync(ConnectivityLink failedLink,
                                                              std::optional<Contracts::ErrorInfo> failure,
                                                              engine::CancellationToken cancellation) = 0;
};

}  // namespace Project::Net::Realtime
