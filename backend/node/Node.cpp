/*
 * Ties app websockets to players and answers their requests. Requests on a link without a peer go
 * to Greet, where TakeHello checks the hello, binds the link to a Player and builds a snapshot;
 * the reply goes out before Connected and Changed are raised. Later requests pass a rate limit and
 * reach the handlers in messages, which other concerns add to. When a link ends its Player stays,
 * without a link, so that a reconnect finds the same state, until Tick raises Gone and erases it.
 */
#include "backend/node/Node.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/frame/Time.h"

#include <algorithm>

namespace Project::Backend {

using namespace Contracts;

namespace {

// Seconds, counted from lostAt. A player lost at 100 is still known at 160, and dropped at the
// first tick after that.
constexpr double keptAfterLoss = 60;

// An error code that is also the wire name of a close reason becomes that reason. A missing token
// counts as an invalid one, and a code with no matching reason as ProtocolError.
SessionCloseReason ReasonFor(const ErrorInfo& error) {
    if (error.code == ErrorCodes::TokenMissing) return SessionCloseReason::TokenInvalid;
    auto reason = ContractEnumConverter::ParseWireName<SessionCloseReason>(error.code);
    return reason == SessionCloseReason::Unknown ? SessionCloseReason::ProtocolError : reason;
}

}  // namespace

Node::Node(engine::Server& server, Accounts& accounts, Sessions& sessions, const Gate& gate)
    : Links(server, NodePaths::Clients), _accounts(accounts), _sessions(sessions), _gate(gate) {
    _greeting.On<SessionHelloRequest>(std::bind_front(&Node::TakeHello, this));
    messages.On<SessionPingRequest>([](Player&, const SessionPingRequest&) { return SessionPingResponse{}; });
    messages.On<SessionTokenRequest>([this](Player& player, const SessionTokenRequest& renewed) {
        // The new token must belong to the player who already holds this link, so a connection
        // can't change hands.
        if (_sessions.Check(renewed.token).player != player.id) throw Refusal(ErrorCodes::TokenInvalid);
        return SessionTokenResponse{_accounts.Get(player.id).name};
    });
    _accounts.Changed.SubscribeForever([this](int64_t id) {
        Send(id, SessionProfileEvent{Profile(id)});
        Changed.Raise(id);
    });
    _sessions.Replaced.SubscribeForever([this](int64_t id) {
        if (!IsOnline(id)) return;
        Close(id, SessionCloseReason::SessionReplaced);
        TakenOver.Raise(id);
    });
}

Player* Node::Find(int64_t id) {
    auto place = _players.find(id);
    return place == _players.end() ? nullptr : &place->second;
}

// False for a player who is kept after a loss, although Find still returns them.
bool Node::IsOnline(int64_t id) {
    const Player* player = Find(id);
    return player && player->link;
}

int Node::OnlineCount() const {
    return int(std::ranges::count_if(_players, [](auto& entry) { return entry.second.link != nullptr; }));
}

PlayerProfile Node::Profile(int64_t player) {
    const Account account = _accounts.Get(player);
    return {account.id, account.name, account.rating};
}

void Node::OnMessage(Link& link, const Envelope& message) {
    // An app sends no events, and the node sends it no requests.
    if (message.Kind() != EnvelopeKind::Request) return;
    if (link.peer == 0) return Greet(link, message);
    Player& player = *Find(link.peer);
    try {
        player.requestRate.Take();
    } catch (const Refusal& refusal) {
        // The failure carries the request's own id, and no handler runs.
        return link.Send(Envelope::Failure(message.type, *message.id, refusal.error));
    }
    link.Send(messages.Answer(player, message));
}

void Node::Greet(Link& link, const Envelope& message) {
    const Envelope reply = _greeting.Answer(link, message);
    link.Send(reply);
    if (reply.error) return Close(link, ReasonFor(*reply.error));
    Connected.Raise(*Find(link.peer));
    Changed.Raise(link.peer);
}

SessionHelloResponse Node::TakeHello(Link& link, const SessionHelloRequest& hello) {
    // All of these checks come before _players[id] creates an entry, so a hello refused by them
    // leaves none behind.
    _gate.CheckOpen();
    if (hello.protocol != ProtocolVersions::Session) throw Refusal(ErrorCodes::ProtocolUnsupported);
    const int64_t id = _sessions.Check(hello.token).player;
    _gate.CheckVersion(hello.appVersion);

    Player& player = _players[id];
    // The allowance lives in the Player, so it spans reconnects. Taken before the exchange, a
    // refusal leaves the older connection in place.
    player.helloRate.Take();
    // The pointer is cleared before the close, so that OnEnd finds the old link is no longer the
    // player's and doesn't mark them as lost.
    if (Link* old = std::exchange(player.link, nullptr)) Close(*old, SessionCloseReason::ConnectionReplaced);
    link.peer = id;
    player.id = id;
    player.link = &link;
    player.compatKey = hello.compatKey;
    player.netConfigHash = hello.netConfigHash;

    SessionHelloResponse snapshot{.protocol = ProtocolVersions::Session,
                                  .serverVersion = "1",
                                  .connId = engine::NewGuidDigits(),
                                  .you = Profile(id),
                                  .limits = SessionLimits{},
                                  .notice = Notice()};
    Greeting.Raise(player, snapshot);
    return snapshot;
}

void Node::OnEnd(Link& link) {
    if (link.peer == 0) return;
    Player& player = *Find(link.peer);
    if (player.link != &link) return;
    player.link = nullptr;
    player.lostAt = engine::Time::Real();
    Changed.Raise(player.id);
}

void Node::Close(Link& link, SessionCloseReason reason) {
    // Sent before the base class closes the link, while the reason can still reach the app.
    link.Send(SessionClosedEvent{reason});
    Links::Close(link, reason);
}

void Node::Close(int64_t player, SessionCloseReason reason) {
    if (IsOnline(player)) Close(*Find(player)->link, reason);
}

void Node::CloseAll(SessionCloseReason reason) {
    for (auto& [id, player] : _players) Close(id, reason);
}

void Node::SetNotice(std::optional<SessionNoticeEvent> notice) {
    _notice = std::move(notice);
    _noticedAt = engine::Time::Real();
    if (_notice) SendToAll(*_notice);
}

/// With the time that is left now. None once that is over.
std::optional<SessionNoticeEvent> Node::Notice() const {
    auto notice = _notice;
    // A notice without a time stays until it is replaced. Otherwise the time since SetNotice is
    // taken off: 60000 set 15 seconds ago gives 45000, and after 60 seconds there is none.
    if (!notice || !notice->atInMs) return notice;
    *notice->atInMs -= int64_t((engine::Time::Real() - _noticedAt) * 1000);
    return *notice->atInMs > 0 ? notice : std::nullopt;
}

void Node::Tick() {
    Links::Tick();
    for (auto place = _players.begin(); place != _players.end();) {
        Player& player = place->second;
        if (_gate.maintenance.enabled) player.lostAt = engine::Time::Real();  // nobody can come back before it ends
        const bool isGone = !player.link && engine::Time::Real() > player.lostAt + keptAfterLoss;
        // Handlers run while the entry is still in the map, since Parties looks the player up
        // again through Find.
        if (isGone) Gone.Raise(player);
        place = isGone ? _players.erase(place) : std::next(place);
    }
}

}  // namespace Project::Backend
