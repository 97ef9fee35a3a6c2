// The players' side of the realtime node: connections and their messages. The other concerns handle their own messages,
// and subscribe to player events here.
#pragma once

#include "backend/Accounts.h"
#include "backend/Gate.h"
#include "backend/RateLimit.h"
#include "backend/Sessions.h"
#include "backend/node/Links.h"
#include "game/net/contracts/messages/Messages.h"

namespace Project::Backend {

/// Known from the first hello until the connection has been lost for a while.
struct Player {
    int64_t id = 0;
    Link* link = nullptr;  ///< none while the connection is lost
    double lostAt = 0;
    std::string compatKey, netConfigHash;  ///< only players with the same can meet
    std::string partyId;                   ///< empty outside of a party
    std::string shunnedRoom;               ///< the last room that the player reported failing to enter
    std::string shunnedServer;             ///< the last game server that the player reported failing to reach
    bool hasFailedTwice = false;           ///< to reach that one, without getting in between
    RateLimit helloRate{8, 2};
    RateLimit requestRate{100, 0.1};
    RateLimit chatRate{8, 1};
    RateLimit incomingChatRate{20, 0.2};  ///< of private messages from all but friends
    RateLimit friendRequestRate{10, 5};
    RateLimit inviteRate{10, 3};
};

class Node : public Links {
public:
    Node(engine::Server& server, Accounts& accounts, Sessions& sessions, const Gate& gate);

    Contracts::Messages<Player> messages;

    /// Each concern adds its part to the hello response.
    engine::Event<Player&, Contracts::SessionHelloResponse&> Greeting;
    engine::Event<Player&> Connected;
    /// What others see of this player has changed.
    engine::Event<int64_t> Changed;
    /// The player did not reconnect.
    engine::Event<Player&> Gone;
    /// Another copy of the app logged in while this one was connected.
    engine::Event<int64_t> TakenOver;

    /// Null for an unknown player.
    Player* Find(int64_t id);
    bool IsOnline(int64_t id);
    int OnlineCount() const;

    template <class Event>
    void Send(int64_t player, const Event& event) {
        if (IsOnline(player)) Find(player)->link->Send(event);
    }
    template <class Event>
    void SendToAll(const Event& event) {
        const std::string text = Link::TextOf(event);
        for (auto& [id, player] : _players) {
            if (player.link) player.link->SendText(text);
        }
    }
    template <class Event>
    void SendToParty(const std::string& partyId, const Event& event) {
        for (auto& [id, player] : _players) {
            if (player.partyId == partyId) Send(id, event);
        }
    }

    void Close(int64_t player, Contracts::SessionCloseReason reason);
    void CloseAll(Contracts::SessionCloseReason reason);

    /// Tells everybody who is online, and whoever connects until it is taken back.
    void SetNotice(std::optional<Contracts::SessionNoticeEvent> notice);

    void Tick() override;

private:
    void OnMessage(Link& link, const Contracts::Envelope& message) override;
    void OnEnd(Link& link) override;
    void Close(Link& link, Contracts::SessionCloseReason reason) override;

    void Greet(Link& link, const Contracts::Envelope& message);
    Contracts::SessionHelloResponse TakeHello(Link& link, const Contracts::SessionHelloRequest& hello);
    Contracts::PlayerProfile Profile(int64_t player);
    std::optional<Contracts::SessionNoticeEvent> Notice() const;

    Accounts& _accounts;
    Sessions& _sessions;
    const Gate& _gate;
    Contracts::Messages<Link> _greeting;
    std::map<int64_t, Player> _players;
    std::optional<Contracts::SessionNoticeEvent> _notice;
    double _noticedAt = 0;
};

}  // namespace Project::Backend
