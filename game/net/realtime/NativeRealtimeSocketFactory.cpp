/*
 * Connects the engine's websocket to the realtime interface and simulates a lost link to the node.
 * Create chooses by the state of NetworkFaults at that moment: a real socket, or one that only
 * fails. A real socket looks again on each Dispatch, so a link can also be cut while it is open.
 */
#include "game/net/realtime/NativeRealtimeSocketFactory.h"

#include "engine/websocket/WebSocketClient.h"
#include "game/net/realtime/NetworkFaults.h"

namespace Project::Net::Realtime {

namespace {

class NativeRealtimeSocket final : public IRealtimeSocket {
public:
    explicit NativeRealtimeSocket(const std::string& url) : _socket(url) {
        // The handlers hold a bare this and are never removed, which works because _socket is a
        // member and this object is not moved.
        _socket.Opened.SubscribeForever([this] { Opened.Raise(); });
        _socket.MessageReceived.SubscribeForever([this](const std::string& text) { MessageReceived.Raise(text); });
        _socket.Failed.SubscribeForever([this](const std::string& error) { Failed.Raise(error); });
        _socket.Closed.SubscribeForever([this](int code) { Closed.Raise(code); });
    }

    void Connect() override { _socket.Connect(); }
    void Send(std::string text) override { _socket.Send(std::move(text)); }
    void Close(int code) override {
        // The first Close or Abort wins; later calls of either do nothing.
        if (!std::exchange(_isEnded, true)) _socket.Close(code);
    }
    void Abort() override {
        if (!std::exchange(_isEnded, true)) _socket.Abort();
    }

    void Dispatch() override {
        if (_isSevered) return;
        if (!NetworkFaults::Blocks(NetworkLinks::Node)) {
            _socket.Dispatch();
            return;
        }
        // From now on Dispatch returns early, so events still waiting in _socket are dropped and
        // Closed isn't raised again.
        _isSevered = true;
        Abort();
        Closed.Raise(RealtimeCloseCodes::Abnormal);
    }

private:
    engine::WebSocketClient _socket;
    bool _isEnded = false;
    bool _isSevered = false;  ///< by NetworkFaults; unblocking the link does not undo it
};

class UnreachableRealtimeSocket final : public IRealtimeSocket {
public:
    void Connect() override { _isConnecting = true; }
    void Send(std::string) override {}
    void Close(int) override { _isConnecting = false; }
    void Abort() override { _isConnecting = false; }

    void Dispatch() override {
        // Connect only sets the flag, because events may be raised only here. Each Connect fails
        // once, and a Close or Abort before this cancels the failure.
        if (!std::exchange(_isConnecting, false)) return;
        Failed.Raise("network is blocked (NetworkFaults)");
        Closed.Raise(RealtimeCloseCodes::Abnormal);
    }

private:
    bool _isConnecting = false;
};

}  // namespace

std::unique_ptr<IRealtimeSocket> NativeRealtimeSocketFactory::Create(const std::string& url) {
    if (NetworkFaults::Blocks(NetworkLinks::Node)) return std::make_unique<UnreachableRealtimeSocket>();
    return std::make_unique<NativeRealtimeSocket>(url);
}

}  // namespace Project::Net::Realtime
