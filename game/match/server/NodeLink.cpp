/*
 * Keeps one websocket to the node alive and carries requests, answers and events over it. Tick
 * does all the work: it dispatches the socket, connects when the retry delay is over, and gives up
 * on a hello that stays unanswered. _isWelcome opens the way for Tell and Ask and is true only
 * between an accepted hello and the loss or close of the link.
 */
#include "game/match/server/NodeLink.h"

#include "engine/math/Random.h"

namespace Project::GameServerHosting {

using namespace Contracts;
using engine::Log;
using engine::Time;

static constexpr double helloSeconds = 10;
static constexpr double nodeSilenceSeconds = 30;
static constexpr int normalClosure = 1000;

NodeLink::NodeLink(std::string url, std::function<GsHelloRequest()> hello)
    : _url(std::move(url)), _hello(std::move(hello)) {}

void NodeLink::Tick() {
    // This comes before the check of _isOver, since after Close the socket must still be
    // dispatched to report that it closed, which IsClosed waits for.
    if (_socket) _socket->Dispatch();
    if (_isOver) return;
    if (!_socket && Time::Real() >= _nextAttemptAt) Connect();
    // A refused hello also ends here, as TakeReply leaves the socket open then. The code 0 stands
    // for our own decision, not one from the socket.
    if (_socket && !_isWelcome && Time::Real() > _helloDeadline) OnClosed(0);
}

void NodeLink::Connect() {
    _socket = std::make_unique<engine::WebSocketClient>(
        _url, engine::WebSocketSettings{.silenceTimeout = nodeSilenceSeconds});
    _socket->Opened.SubscribeForever([this] { SayHello(); });
    _socket->MessageReceived.SubscribeForever([this](const std::string& text) { Read(text); });
    _socket->Closed.SubscribeForever([this](int code) { OnClosed(code); });
    // The deadline covers connecting and the hello together.
    _helloDeadline = Time::Real() + helloSeconds;
    _socket->Connect();
}

void NodeLink::Close() {
    _isOver = true;
    _isWelcome = false;
    if (_socket) _socket->Close(normalClosure);
}

void NodeLink::OnClosed(int code) {
    _socket = nullptr;
    _isWelcome = false;
    if (_isOver) return;
    // Only a welcome resets the count, so a node that accepts connections but no hello is still
    // tried with the delays for repeated failures.
    const double delay = _policy.RetryDelay(++_failures, engine::Random::Shared().Unit());
    _nextAttemptAt = Time::Real() + delay;
    Log::Warning("The node at {} is away (code {}); the next attempt is in {:.0f} s", _url, code, delay);
}

void NodeLink::Send(const Envelope& envelope) { _socket->Send(EnvelopeJson::Write(envelope)); }

void NodeLink::SayHello() {
    // The id comes from the same counter as those of Ask, so a reply to the hello can't be
    // mistaken for another one.
    _helloId = ++_lastRequest;
    Send(Envelope::Request(GsHelloRequest::MessageType, _helloId, ContractJson::ToToken(_hello())));
}

void NodeLink::Read(const std::string& text) {
    const auto [envelope, id, type] = EnvelopeJson::Read(text);
    if (!envelope) {
        Log::Warning("The node sent what is not a message ({})", type);
        // With a readable id the node gets a failure instead of waiting for an answer.
        if (id) Send(Envelope::Failure(type, *id, ErrorInfo::Create(ErrorCodes::BadRequest)));
        return;
    }
    switch (envelope->Kind()) {
        case EnvelopeKind::Response: return TakeReply(*envelope);
        case EnvelopeKind::Request: return Send(orders.Answer(*this, *envelope));
        default: return orders.Take(*this, *envelope);
    }
}

void NodeLink::TakeReply(const Envelope& reply) {
    if (*reply.replyTo != _helloId) {
        if (reply.error) Log::Error("The node refuses {}: {}", reply.type, reply.error->code);
        // A refusal counts as an answer too, so the request is not sent again.
        _unanswered.erase(*reply.replyTo);
        return;
    }
    if (reply.error) {
        const bool hasOtherKeys = reply.error->code == ErrorCodes::GsAuthFailed;
        return Log::Error("The node refuses this game server: {}{}", reply.error->code,
                          hasOtherKeys ? ". It needs the keys.json of that backend" : "");
    }
    const auto welcome = reply.BodyAs<GsHelloResponse>();
    // This is set before Welcomed is raised, since its handlers use Tell, which drops everything
    // until then.
    _isWelcome = true;
    _failures = 0;
    Log::Info("registered with the node at {}", _url);
    Welcomed.RaiseGuarded("Welcomed", welcome);
    // Requests keep their ids: one asked as 7 during an outage goes out as 7 after hello 8 is
    // accepted. The loop runs over a copy, so changes to _unanswered can't disturb it.
    for (const auto& [id, envelope] : std::map(_unanswered)) Send(envelope);
}

}  // namespace Project::GameServerHosting
