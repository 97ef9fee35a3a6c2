// Maps a link's messages to handlers. Every request gets exactly one reply.
#pragma once

#include "game/net/contracts/Refusal.h"
#include "game/net/contracts/messages/Envelope.h"

#include <functional>
#include <map>

namespace Project::Contracts {

/// Peer is whoever is at the other end.
template <class Peer>
class Messages {
public:
    /// The handler returns the reply, or throws a Refusal.
    template <class Request>
    void On(std::function<typename Request::Reply(Peer&, const Request&)> handler) {
        // The typed handler is wrapped so that handlers of different requests fit in one map. Body
        // parsing happens inside the wrapper, so its errors surface in Answer. Registering the
        // same name again replaces the earlier handler.
        _requests[Request::MessageType] = [handler = std::move(handler)](Peer& peer, const Envelope& message) {
            return ContractJson::ToToken(handler(peer, message.BodyAs<Request>()));
        };
    }
    template <class Event>
    void OnEvent(std::function<void(Peer&, const Event&)> handler) {
        _events[Event::MessageType] = [handler = std::move(handler)](Peer& peer, const Envelope& message) {
            handler(peer, message.BodyAs<Event>());
        };
    }

    // The request must carry an id, since both the reply and the failure echo it.
    Envelope Answer(Peer& peer, const Envelope& request) const {
        auto handler = _requests.find(request.type);
        ErrorInfo error;
        try {
            // Thrown inside the try so that an unknown type takes the same path as a handler's own
            // refusal.
            if (handler == _requests.end()) throw Refusal(ErrorCodes::UnknownType, request.type);
            return Envelope::Response(request.type, *request.id, handler->second(peer, request));
        } catch (const Refusal& refusal) {
            error = refusal.error;
        } catch (const engine::JsonError& problem) {
            // Reached when the body does not fit the request type; the parser's message goes back
            // to the peer.
            error = ErrorInfo::Create(ErrorCodes::BadRequest, problem.what());
        } catch (const std::exception& failure) {
            // The details go only to the log, while the peer gets the bare Internal code.
            engine::Log::Exception(failure, request.type);
            error = ErrorInfo::Create(ErrorCodes::Internal);
        }
        return Envelope::Failure(request.type, *request.id, std::move(error));
    }

    // Events have no reply, so an unknown one is dropped and a failing handler is only logged;
    // neither reaches the caller.
    void Take(Peer& peer, const Envelope& event) const {
        auto handler = _events.find(event.type);
        if (handler == _events.end()) return;
        try {
            handler->second(peer, event);
        } catch (const std::exception& failure) {
            engine::Log::Exception(failure, event.type);
        }
    }

private:
    // The transparent comparator lets find take other string types without building a std::string.
    template <class Result>
    using Handlers = std::map<std::string, std::function<Result(Peer&, const Envelope&)>, std::less<>>;
    Handlers<engine::Json> _requests;
    Handlers<void> _events;
};

}  // namespace Project::Contracts
