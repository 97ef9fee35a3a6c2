// One websocket to the node, as the realtime connection sees it.
#pragma once

#include "engine/core/Event.h"

#include <memory>
#include <string>

namespace Project::Net::Realtime {

struct RealtimeCloseCodes {
    static constexpr int Normal = 1000;
    static constexpr int Abnormal = 1006;  ///< the connection ended without a close frame
};

/// Serves one connection. Events are raised within Dispatch and at no other time.
class IRealtimeSocket {
public:
    virtual ~IRealtimeSocket() = default;

    engine::Event<> Opened;
    engine::Event<const std::string&> MessageReceived;
    engine::Event<const std::string&> Failed;  ///< for the log; Closed follows
    engine::Event<int> Closed;

    virtual void Connect() = 0;
    virtual void Send(std::string text) = 0;
    virtual void Close(int code) = 0;
    /// Drops the connection without a close frame.
    virtual void Abort() = 0;
    /// Once per frame: delivers what has arrived since.
    virtual void Dispatch() = 0;
};

class IRealtimeSocketFactory {
public:
    virtual ~IRealtimeSocketFactory() = default;
    /// Throws if the URL is not a websocket URL.
    virtual std::unique_ptr<IRealtimeSocket> Create(const std::string& url) = 0;
};

}  // namespace Project::Net::Realtime
