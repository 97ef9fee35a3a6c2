/*
 * Reads envelopes from web sockets and hands them to the derived class. A link's _isOver flag is
 * set once, whichever side closes it, so OnEnd runs no more than once; Tick removes the link
 * later.
 */
#include "backend/node/Links.h"

#include "engine/frame/Time.h"

namespace Project::Backend {

using namespace Contracts;

namespace {

constexpr double helloTimeout = 10;

}  // namespace

Link::Link(std::unique_ptr<engine::WebSocket> socket) : _socket(std::move(socket)), _openedAt(engine::Time::Real()) {}

void Link::Admit(int64_t id) {
    peer = id;
    _socket->Trust();
}

void Link::Send(const Envelope& message) { SendText(EnvelopeJson::Write(message)); }

void Link::SendText(std::string text) {
    if (!_isOver) _socket->Send(std::move(text));
}

void Link::Close(int code) {
    if (std::exchange(_isOver, true)) return;
    _socket->Close(code);
}

Links::Links(engine::Server& server, const char* path) {
    server.RouteSocket(path, [this](auto socket, const engine::ServerRequest&) { Accept(std::move(socket)); });
}

void Links::Accept(std::unique_ptr<engine::WebSocket> socket) {
    engine::WebSocket& opened = *socket;
    // The handlers below keep this reference, so the address of a link must not change while it is
    // open.
    Link& link = _links.emplace_back(std::move(socket));
    link._message = opened.MessageReceived.Subscribe([this, &link](const std::string& text) { Read(link, text); });
    link._end = opened.Closed.Subscribe([this, &link](int) {
        // Closing from our side has set the flag already, so OnEnd isn't called here again.
        if (!std::exchange(link._isOver, true)) OnEnd(link);
    });
}

void Links::Read(Link& link, const std::string& text) {
    if (link._isOver) return;
    auto [envelope, id, type] = EnvelopeJson::Read(text);
    if (envelope) return OnMessage(link, *envelope);
    // With an id the sender can get a BadRequest and keep the link; without one there is nothing
    // to answer.
    if (!id) return Close(link, SessionCloseReason::ProtocolError);
    link.Send(Envelope::Failure(type, *id, ErrorInfo::Create(ErrorCodes::BadRequest)));
}

void Links::Close(Link& link, SessionCloseReason reason) {
    if (link._isOver) return;
    link.Close(NodeCloseCodes::For(reason));
    OnEnd(link);
}

void Links::Tick() {
    // Deferred: a link may end inside one of its own events.
    std::erase_if(_links, [](const Link& link) { return link._isOver; });
    for (Link& link : _links) {
        // Admit ends the wait of 10 seconds by setting peer.
        const bool isSilent = link.peer == 0 && engine::Time::Real() > link._openedAt + helloTimeout;
        if (isSilent) Close(link, SessionCloseReason::HelloTimeout);
    }
}

}  // namespace Project::Backend
