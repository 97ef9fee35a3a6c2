// A fake game server, as a client sees it.
#pragma once

#include "game/net/gameserver/GameServerConnection.h"
#include "game/net/realtime/AppRealtimeClock.h"
#include "tests/support/Frames.h"

namespace Project::Net::GameServer {

// Plays both the network and the admitted player, so calls to either land in one log and their
// order can be checked. The player base is private: from outside, the player can be had only
// through LocalPlayer, and only while isAdmitted is set.
class FakeNetwork final : public IGameServerNetwork, IGameServerPlayer {
public:
    bool IsClient() const override { return isRunning; }
    bool IsListening() const override { return isRunning; }
    bool IsStopped() const override { return !isRunning; }
    bool ShutdownInProgress() const override { return false; }
    IGameServerPlayer* LocalPlayer() override { return isAdmitted ? this : nullptr; }
    std::optional<engine::DisconnectEvent> TransportDisconnectEvent() const override { return lastEvent; }

    // Writes "to a:1" for Udp(1). It accepts every endpoint, so a failed start comes from
    // StartClient alone.
    bool ApplyEndpoint(const GameServerEndpoint& endpoint) override {
        log.push_back("to " + endpoint.address);
        return true;
    }
    bool StartClient(engine::Bytes data) override {
        ticket.assign(data.begin(), data.end());
        // An event left from the last connection must not explain the end of this one.
        lastEvent.reset();
        isRunning = canStart;
        return canStart;
    }
    // The two words let a test tell a discarding shutdown from an orderly one.
    void Shutdown(bool discard) override { Stop(discard ? "dropped" : "closed"); }
    void KeepSceneOnNextDespawn() override { log.push_back("keep scene"); }
    engine::Task<> ReleaseDetachedSceneAsync() override {
        log.push_back("release scene");
        return {};
    }
    std::string DescribeLink(LinkProperties& properties, double onlineFor) const override {
        properties["online"] = std::to_string(int(onlineFor));
        return "as it is";
    }

    void EnterRoom(const RoomEntryProfile& profile) override { log.push_back(fmt::format("enter {}", profile.cash)); }
    void LeaveRoom(const std::string& reason) override { log.push_back("leave " + reason); }

    /// The server ends the connection.
    void Kick(const std::string& reason, engine::DisconnectEvent event = engine::DisconnectEvent::ClosedByRemote) {
        // The event is stored before the signal, so a handler can already read it, and the client
        // still counts as running then. If a handler shuts the client down itself, the Stop below
        // does nothing.
        lastEvent = event;
        ClientDisconnected.Raise(reason);
        Stop("kicked");
    }

    bool isRunning = false;
    bool isAdmitted = false;
    bool canStart = true;
    std::string ticket;
    std::optional<engine::DisconnectEvent> lastEvent;
    std::vector<std::string> log;

private:
    void Stop(const std::string& how) {
        // A second stop logs and raises nothing, also when it comes from a handler of
        // ClientStopped.
        if (!isRunning) return;
        log.push_back(how);
        // Cleared before the event, so handlers see a stopped client, and one that starts again at
        // once isn't overwritten.
        isRunning = isAdmitted = false;
        ClientStopped.Raise();
    }
};

// Received now, in real time. With the default of 0 the offer doesn't expire during the tests.
inline SeatOffer Offer(std::vector<Contracts::ServerRoute> routes, int64_t expiresInMs = 0) {
    return {
        {.seatId = "s", .roomId = "r", .server = {"gs", std::move(routes)}, .ticket = "t", .expiresInMs = expiresInMs},
        engine::Time::Real()};
}
// Port 0 makes a route that can't be used.
inline Contracts::ServerRoute Udp(int port) { return {.kind = Contracts::RouteKind::Udp, .host = "a", .port = port}; }

}  // namespace Project::Net::GameServer
