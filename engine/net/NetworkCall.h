// Calls between the copies of an object, declared as members of its class:
//
//     ServerCall<std::string> UpdateNameServerRpc{*this, 1105507434, &PlayerNetwork::OnUpdateName, Callers::Owner};
//     ClientCall<> PongClientRpc{*this, 1834686998, &PlayerNetwork::OnPong};
//
// Called like functions. All are delivered, and in the order of the code, among the changes of variables and lists too.
// The numbers are free to choose, but differ within an object.
#pragma once

#include "engine/core/Log.h"
#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkSerializer.h"

#include <functional>
#include <tuple>
#include <utility>

namespace engine {

/// The client that sent a call; 0 for the server itself. A handler that needs it takes it as its first parameter.
struct Sender {
    ClientId client;
};

enum class Callers : uint8_t { Everybody, Owner };
enum class CallTarget : uint8_t { Observers, Client, Owner, AllButOwner };

class NetworkCall {
public:
    NetworkCall(const NetworkCall&) = delete;
    NetworkCall& operator=(const NetworkCall&) = delete;

    uint32_t Id() const { return _id; }

protected:
    template <class Self>
    NetworkCall(Self& object, uint32_t id, bool isForServer, Callers callers)
        : _object(object), _id(id), _isForServer(isForServer), _callers(callers) {
        _object.Register(*this);
    }
    ~NetworkCall() = default;

    void SendToServer(const Bytes& arguments);
    void SendToClients(CallTarget target, ClientId client, const Bytes& arguments);

private:
    friend class ClientSession;
    friend class NetworkBehaviour;
    friend class NetworkSession;
    friend class ServerSession;

    /// The bytes of new arguments.
    virtual size_t WireSize() const = 0;
    virtual void Receive(NetworkSerializer& arguments, Sender sender) = 0;
    bool IsRefused(std::string_view reason) const;

    NetworkBehaviour& _object;
    uint32_t _id;
    bool _isForServer;
    Callers _callers;
};

template <class... Args>
class TypedNetworkCall : public NetworkCall {
protected:
    template <class Self, class Handler>
    TypedNetworkCall(Self& object, uint32_t id, Handler handler, bool isForServer, Callers callers)
        : NetworkCall(object, id, isForServer, callers), _run([&object, handler](Sender sender, Args&&... arguments) {
              if constexpr (std::is_invocable_v<Handler, Self&, Sender, Args...>) {
                  (void)std::invoke(handler, object, sender, std::move(arguments)...);
              } else {
                  (void)std::invoke(handler, object, std::move(arguments)...);
              }
          }) {}
    ~TypedNetworkCall() = default;

    static Bytes Write(const Args&... arguments) {
        Bytes bytes;
        [[maybe_unused]] auto wire = NetworkSerializer::Writing(bytes);
        (wire.Argument(const_cast<Args&>(arguments)), ...);  // writing does not modify them
        return bytes;
    }

private:
    size_t WireSize() const override { return (NetworkSerializer::WireSize<Args>() + ... + 0); }

    // A read failure is the sender's fault; an exception from the handler is ours.
    void Receive(NetworkSerializer& wire, Sender sender) override {
        std::tuple<Args...> arguments;
        std::apply([&](Args&... each) { (wire.Argument(each), ...); }, arguments);
        wire.ExpectEnd();
        try {
            std::apply([&](Args&... each) { _run(sender, std::move(each)...); }, arguments);
        } catch (const std::exception& error) {
            Log::Exception(error, "Network call");
        }
    }

    std::function<void(Sender, Args&&...)> _run;
};

/// Sent by a client, runs on the server. On the server itself it runs at once.
template <class... Args>
class ServerCall final : public TypedNetworkCall<Args...> {
public:
    template <class Self, class Handler>
    ServerCall(Self& object, uint32_t id, Handler handler, Callers callers = Callers::Everybody)
        : TypedNetworkCall<Args...>(object, id, handler, true, callers) {}

    void operator()(const Args&... arguments) { this->SendToServer(this->Write(arguments...)); }
};

/// Sent by the server, runs on clients that see the object.
template <class... Args>
class ClientCall final : public TypedNetworkCall<Args...> {
public:
    template <class Self, class Handler>
    ClientCall(Self& object, uint32_t id, Handler handler)
        : TypedNetworkCall<Args...>(object, id, handler, false, Callers::Everybody) {}

    void operator()(const Args&... arguments) { Send(CallTarget::Observers, 0, arguments...); }
    void To(ClientId client, const Args&... arguments) { Send(CallTarget::Client, client, arguments...); }
    void ToOwner(const Args&... arguments) { Send(CallTarget::Owner, 0, arguments...); }
    void ToAllButOwner(const Args&... arguments) { Send(CallTarget::AllButOwner, 0, arguments...); }

private:
    void Send(CallTarget target, ClientId client, const Args&... arguments) {
        this->SendToClients(target, client, this->Write(arguments...));
    }
};

}  // namespace engine
