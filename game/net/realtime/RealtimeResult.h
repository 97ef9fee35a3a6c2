// A request to the node, and its result.
#pragma once

#include "game/net/contracts/messages/Envelope.h"

#include <functional>

namespace Project::Net::Realtime {

enum class RealtimeFailure {
    None,
    Refused,       ///< by the node
    NoResponse,    ///< in time
    Disconnected,  ///< while waiting for the reply
    NotConnected,  ///< nothing was sent
    Cancelled,     ///< by the caller
    Malformed,     ///< the reply cannot be read
};
BOOST_DESCRIBE_ENUM(RealtimeFailure, None, Refused, NoResponse, Disconnected, NotConnected, Cancelled, Malformed)

struct RealtimeOutcome {
    std::string type;  ///< of the request
    RealtimeFailure failure = RealtimeFailure::None;
    std::optional<Contracts::ErrorInfo> error = {};  ///< the node's, when it refused

    bool IsOk() const { return failure == RealtimeFailure::None; }
    /// The node may or may not have done what was asked.
    bool IsUnknownOutcome() const;
    /// Why it failed; empty where that has no code.
    std::string Code() const;
    bool IsRefused(std::string_view code) const { return failure == RealtimeFailure::Refused && Code() == code; }
    std::string ToString() const;
};

template <class T>
struct RealtimeResult : RealtimeOutcome {
    T value{};  ///< only of a success
};

struct RealtimeRequest {
    std::string type;
    engine::Json body;
    std::function<void(const Contracts::Envelope& reply)> read;  ///< throws a JsonError if it can't parse the reply

    /// The value must last until the request has ended.
    template <class Request, class Reply>
    static RealtimeRequest For(const Request& request, Reply& value) {
        engine::Json body;  // an empty record is sent without a body
        if constexpr (!std::is_empty_v<Request>) body = Contracts::ContractJson::ToToken(request);
        return {Request::MessageType, std::move(body),
                [&value](const Contracts::Envelope& reply) { value = reply.BodyAs<Reply>(); }};
    }
};

}  // namespace Project::Net::Realtime
