// The websockets of one kind. Each begins with a hello, and everything on it is an envelope.
#pragma once

#include "engine/server/Server.h"
#include "game/net/contracts/ContractLinks.h"
#include "game/net/contracts/messages/Envelope.h"
#include "game/net/contracts/messages/SessionMessages.h"

#include <list>

namespace Project::Backend {

class Link {
public:
    explicit Link(std::unique_ptr<engine::WebSocket> socket);

    int64_t peer = 0;  ///< the peer's id; 0 until the hello is accepted

    /// For game servers, after their hello. Players stay within the limits for strangers: accounts are free.
    void Admit(int64_t id);
    void Send(const Contracts::Envelope& message);
    template <class Event>
    void Send(const Event& event) {
        SendText(TextOf(event));
    }
    /// Serialises an event once for many recipients.
    template <class Event>
    static std::string TextOf(const Event& event) {
        using namespace Contracts;
        return EnvelopeJson::Write(Envelope::Event(Event::MessageType, ContractJson::ToToken(event)));
    }
    void SendText(std::string text);
    void Close(int code);

private:
    friend class Links;
    std::unique_ptr<engine::WebSocket> _socket;
    engine::Subscription _message, _end;
    const double _openedAt;
    bool _isOver = false;
};

class Links {
public:
    Links(engine::Server& server, const char* path);
    virtual ~Links() = default;

    virtual void Tick();

protected:
    virtual void OnMessage(Link& link, const Contracts::Envelope& message) = 0;
    /// The link has closed, from either side.
    virtual void OnEnd(Link& link) = 0;
    virtual void Close(Link& link, Contracts::SessionCloseReason reason);

private:
    void Accept(std::unique_ptr<engine::WebSocket> socket);
    void Read(Link& link, const std::string& text);

    std::list<Link> _links;
};

}  // namespace Project::Backend
