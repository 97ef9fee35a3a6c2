// One agent's connection to the bridge: a socket that carries a single request and its answer.
#pragma once

#include "game/testing/bridge/BridgeMessages.h"

#include <cstddef>
#include <string>
#include <string_view>

class BridgeConnection {
public:
    static constexpr size_t MaxHeaderBytes = 16384;
    static constexpr size_t MaxBodyBytes = 1 << 20;
    static constexpr size_t MaxArguments = 64;
    static constexpr int SocketTimeoutMs = 10000;

    /// Takes the socket over.
    explicit BridgeConnection(int socket);
    BridgeConnection(const BridgeConnection&) = delete;
    ~BridgeConnection();

    /// None when the peer closed before a whole request came. Refuses with a BridgeException; failures of the socket
    /// are std::system_error.
    std::optional<BridgeRequest> ReadRequest() const;
    void Write(const BridgeResponse& response) const;
    /// The agent has closed its end.
    bool IsClosed() const;

    /// Reads the command and its arguments from a request's target and body.
    static BridgeRequest ParseTarget(std::string_view target, std::string_view body);

private:
    bool ReadMore(std::string& buffer, size_t atMost) const;
    void Send(std::string_view bytes) const;

    const int _socket;
};
