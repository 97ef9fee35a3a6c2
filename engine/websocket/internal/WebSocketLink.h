// The network thread's side of a websocket connection, used by both client and server.
#pragma once

#include "engine/http/Url.h"
#include "engine/websocket/WebSocket.h"

#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>

#include <atomic>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>

namespace engine::detail {

/// An event queued for the owner, in order of arrival.
struct WebSocketArrival {
    enum class Kind { Opened, Message, Failed, Closed } kind;
    std::string text = {};
    int closeCode = 0;

    size_t HeldBytes() const { return sizeof *this + text.capacity(); }
};

class WebSocketLink {
public:
    using UpgradeRequest = boost::beast::http::request<boost::beast::http::string_body>;

    static std::shared_ptr<WebSocketLink> ToServer(const Url& url, const WebSocketSettings& settings);
    static std::shared_ptr<WebSocketLink> ToClient(boost::beast::tcp_stream stream, UpgradeRequest request,
                                                   const WebSocketSettings& settings);
    virtual ~WebSocketLink() = default;

    // All of this is safe from any thread.
    virtual void Start() = 0;
    virtual void Send(std::string bytes, bool isBinary) = 0;
    virtual void Close(int code) = 0;
    virtual void Trust() = 0;
    void Abort();
    bool IsOpen() const { return _isOpen; }
    WebSocketFault Fault() const { return _fault; }

    std::optional<WebSocketArrival> Take();
    /// The owner is gone: nothing more is queued for it, and only a close in progress continues.
    void Abandon();
    bool IsAbandoned() const { return _isAbandoned; }

    std::function<void()> onArrival;  ///< called on the network thread; set before the start

protected:
    explicit WebSocketLink(const WebSocketSettings& settings) : _settings(settings) {}

    /// What may be read ahead of the owner.
    size_t MostUnread() const { return _isStranger ? _settings.maxStrangerBytes : _settings.maxWaitingBytes; }
    void Arrive(WebSocketArrival arrival);
    bool IsOwnerBehind();
    virtual void GoOnReading() = 0;
    virtual void Drop() = 0;

    const WebSocketSettings _settings;
    std::atomic<bool> _isOpen = false;
    std::atomic<bool> _isClosing = false;
    std::atomic<bool> _isStranger = false;
    std::atomic<WebSocketFault> _fault = WebSocketFault::None;

private:
    void Forget();

    std::atomic<bool> _isAbandoned = false;
    std::mutex _lock;
    std::deque<WebSocketArrival> _arrivals;
    size_t _waitingBytes = 0;
};

}  // namespace engine::detail
