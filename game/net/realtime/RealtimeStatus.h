// The states of the realtime connection, and its state change events.
#pragma once

#include "game/net/contracts/messages/SessionMessages.h"

namespace Project::Net::Realtime {

enum class RealtimeStatus {
    Offline,     ///< never started
    Connecting,  ///< started, and not online since
    Online,
    Reconnecting,  ///< the link was lost
    Closed,        ///< for good, unless it is started again
};
BOOST_DESCRIBE_ENUM(RealtimeStatus, Offline, Connecting, Online, Reconnecting, Closed)

enum class RealtimeEndReason { None, Stopped, SessionReplaced, UpdateRequired, SessionInvalid };
BOOST_DESCRIBE_ENUM(RealtimeEndReason, None, Stopped, SessionReplaced, UpdateRequired, SessionInvalid)

enum class RealtimeDropCause {
    SocketClosed,
    OpenTimeout,
    HelloTimeout,
    HelloRefused,
    HelloMalformed,
    PingTimeout,
    ResumeCheckFailed,
    ConnectFailed,
    NewLogin
};
BOOST_DESCRIBE_ENUM(RealtimeDropCause, SocketClosed, OpenTimeout, HelloTimeout, HelloRefused, HelloMalformed,
                    PingTimeout, ResumeCheckFailed, ConnectFailed, NewLogin)

/// One lost link.
struct RealtimeDrop {
    RealtimeDropCause cause{};
    bool wasOnline = false;
    std::optional<int> closeCode = {};                         ///< when the socket closed
    std::optional<Contracts::SessionCloseReason> reason = {};  ///< that the node gave before it closed
    std::string errorCode = {};                                ///< of a refusal
    double uptimeSeconds = 0;                                  ///< online

    /// We sent something that the node does not understand.
    bool IsClientProtocolError() const;
    std::string ToString() const;
};

/// A link that went online.
struct RealtimeConnected {
    bool isReconnect = false;
    int attempts = 0;  ///< attempts needed, including this one
    double offlineSeconds = 0;
};

}  // namespace Project::Net::Realtime
