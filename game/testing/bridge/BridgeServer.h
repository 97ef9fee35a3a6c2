// A small HTTP server for the agent bridge, on this machine only. It has threads of its own, so that it answers while
// the game hangs: one accepts, and each connection has another.
#pragma once

#include "game/testing/bridge/BridgeMessages.h"

#include <functional>
#include <memory>

class BridgeServer {
public:
    /// Called on the connection's thread.
    using Handler = std::function<BridgeResponse(const BridgeRequest&)>;

    /// Listens on the first free one of these ports; null when all are taken.
    static std::unique_ptr<BridgeServer> TryStart(int firstPort, int attempts, Handler handle);
    BridgeServer(const BridgeServer&) = delete;
    ~BridgeServer() { Stop(); }

    /// Requests that are in flight still get their answers.
    void Stop();

    const int Port;

private:
    struct Listener;

    BridgeServer(int port, std::shared_ptr<Listener> listener) : Port(port), _listener(std::move(listener)) {}
    static void Accept(const std::shared_ptr<Listener>& listener);
    static void Serve(int socket, const Listener& listener);

    std::shared_ptr<Listener> _listener;
};
