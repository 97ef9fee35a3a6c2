/*
 * Keeps the process's managers in a list and drives their sessions from two frame steps, Receive
 * and Send. Starting a role starts the transport first, then creates the session that _session
 * owns and _server or _client points to. Shutdown only asks the session to close; Stop tears it
 * down once a frame step finds it closed, or at once on quitting. Most other calls go to the
 * session, with a default value or a logged error when the role doesn't fit.
 */
#include "engine/net/NetworkManager.h"

#include "engine/frame/FrameLoop.h"
#include "engine/net/ClientSession.h"
#include "engine/net/ServerSession.h"

#include <algorithm>

namespace engine {

namespace {

struct State {
    std::vector<Ref<NetworkManager>> managers;
    Event<NetworkManager&> created;
    Event<NetworkManager&> destroying;
};

State& Get() {
    // Never deleted, so it remains usable while other static objects are being destroyed.
    static auto& state = *new State;
    return state;
}

}  // namespace

NetworkManager::~NetworkManager() = default;

// The earliest manager still in the list; when it is destroyed, the next one takes its place.
Ref<NetworkManager> NetworkManager::Instance() { return Get().managers.empty() ? nullptr : Get().managers.front(); }
Event<NetworkManager&>& NetworkManager::Created() { return Get().created; }
Event<NetworkManager&>& NetworkManager::Destroying() { return Get().destroying; }

void NetworkManager::OnCreate() {
    // A static initializer runs once, so the frame steps are added by the first manager only and
    // serve all later ones.
    [[maybe_unused]] static const bool isAdded =
        FrameLoop::Add("Receive", {"Network", ReceiveAll}) && FrameLoop::Add("Send", {"Network", SendAll});
    Get().managers.push_back(*this);
    Get().created.RaiseGuarded("NetworkManager created", *this);
}

void NetworkManager::OnQuit() {
    Shutdown(true);
    // Doesn't wait for the session to report that it has closed, as no further frame may come. A
    // second call, from OnDestroy after OnQuit, finds no session and does nothing.
    if (_session) Stop();
}

void NetworkManager::OnDestroy() {
    OnQuit();
    Get().destroying.RaiseGuarded("NetworkManager destroying", *this);
    // Removed after the event, so listeners can still find this manager through Instance.
    std::erase(Get().managers, Ref<NetworkManager>(this));
}

// Frame

void NetworkManager::ReceiveAll() {
    // Walks a copy, because handlers may create or destroy managers and so change the list during
    // the loop.
    for (const Ref<NetworkManager>& manager : std::vector(Get().managers)) {
        if (!manager->_session) continue;
        manager->_session->Receive();
        if (manager->_session->IsClosed()) manager->Stop();
    }
}

void NetworkManager::SendAll() {
    for (const Ref<NetworkManager>& manager : std::vector(Get().managers)) {
        if (!manager->_session) continue;
        manager->_session->Send();
        if (manager->_session->IsClosed()) manager->Stop();
    }
}

// Starting and stopping

bool NetworkManager::CanStart() const {
    if (_session) {
        Log::Error("The network is running already");
    } else if (!transport) {
        Log::Error("The network has no transport");
    }
    return !_session && transport;
}

bool NetworkManager::StartServer() {
    if (!CanStart()) return false;
    // Checked before the transport starts, so a refusal leaves nothing to undo.
    if (config.connectionApproval && !approve) {
        Log::Error("Clients need an approval, but nobody is there to give it");
        return false;
    }
    if (!transport->StartServer()) return false;
    auto server = std::make_shared<ServerSession>(*this);
    // Taken before the move, which leaves the local pointer empty.
    _server = server.get();
    _session = std::move(server);
    return true;
}

bool NetworkManager::StartClient() {
    if (!CanStart()) return false;
    // Cleared before connecting, so that an earlier connection's reason isn't taken for this
    // one's.
    _disconnectReason.clear();
    transport->lastDisconnect.reset();
    if (!transport->StartClient()) return false;
    auto client = std::make_shared<ClientSession>(*this);
    _client = client.get();
    _session = std::move(client);
    return true;
}

void NetworkManager::Shutdown(bool discardQueue) {
    // A repeated call changes nothing, not even whether the queue is discarded.
    if (!_session || _isShuttingDown) return;
    _isShuttingDown = true;
    _session->Close(!discardQueue);
}

void NetworkManager::Stop() {
    // Remembered now, since _client is null by the time the event is raised.
    bool wasClient = IsClient();
    // Also set when the session closed by itself, so that despawn hooks see a shutdown in progress
    // and can't begin another.
    _isShuttingDown = true;
    _session->DespawnAll();
    transport->Stop();
    _session = nullptr;
    _server = nullptr;
    _client = nullptr;
    _isShuttingDown = false;
    // Raised last, when all state has been reset, so a listener can start the network again.
    if (wasClient) _clientStopped.RaiseGuarded("ClientStopped");
}

// The rest is forwarded to the active session

bool NetworkManager::IsConnectedClient() const { return _client && _client->IsConnected(); }
double NetworkManager::ServerTime() const { return _session ? _session->ServerTime() : 0; }
ClientId NetworkManager::LocalClientId() const { return _client ? _client->LocalClientId() : 0; }
Ref<NetworkBehaviour> NetworkManager::LocalPlayer() const { return _client ? _client->Player() : nullptr; }

std::vector<ClientId> NetworkManager::ConnectedClients() const {
    return _server ? _server->Clients() : std::vector<ClientId>();
}

void NetworkManager::DisconnectClient(ClientId client, std::string reason) {
    if (_server) {
        _server->Dismiss(client, reason);
    } else {
        Log::Error("Only a server disconnects clients");
    }
}

void NetworkManager::Spawn(NetworkBehaviour& object, ClientId owner) {
    if (_server) {
        _server->Spawn(object, owner);
    } else {
        Log::Error("{} can't be spawned: this is not a server", ShortTypeName(typeid(object)));
    }
}

}  // namespace engine
