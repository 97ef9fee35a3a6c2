// One message on a realtime link: a request, its reply or an event.
#pragma once

#include "game/net/contracts/ErrorInfo.h"

namespace Project::Contracts {

enum class EnvelopeKind { Unknown, Request, Response, Event };
BOOST_DESCRIBE_ENUM(EnvelopeKind, Unknown, Request, Response, Event)

struct Envelope {
    std::string type;
    std::optional<int64_t> id;       ///< of a request
    std::optional<int64_t> replyTo;  ///< the request that this answers
    engine::Json body;               ///< an object, or null for none
    std::optional<ErrorInfo> error;  ///< in place of a body

    EnvelopeKind Kind() const;

    /// Takes bodies as ContractJson::ToToken makes them. A reply without one carries an empty object.
    static Envelope Request(std::string_view type, int64_t id, engine::Json body = nullptr);
    static Envelope Response(std::string_view type, int64_t replyTo, engine::Json body = nullptr);
    static Envelope Failure(std::string_view type, int64_t replyTo, ErrorInfo error);
    static Envelope Event(std::string_view type, engine::Json body = nullptr);

    /// A missing body gives a default-constructed record; a mismatching one throws a JsonError.
    template <class Body>
    Body BodyAs() const {
        if (!body.is_null() && !body.is_object()) {
            throw engine::JsonValueError("Message body must be a JSON object");
        }
        return ContractJson::FromToken<Body>(body);
    }
};
BOOST_DESCRIBE_STRUCT(Envelope, (), (type, id, replyTo, body, error))

struct EnvelopeJson {
    static constexpr const char* UnknownType = "unknown";

    static std::string Write(const Envelope& envelope);

    /// A parsed envelope. A broken one still carries its id and type if they were readable.
    struct Reading {
        std::optional<Envelope> envelope;
        std::optional<int64_t> id;
        std::string type = UnknownType;
    };
    static Reading Read(std::string_view text);
};

}  // namespace Project::Contracts
