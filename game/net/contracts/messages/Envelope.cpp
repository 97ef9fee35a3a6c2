/*
 * Builds, classifies and converts the messages of a realtime link. The factories set id for a
 * request, replyTo for a reply and neither for an event, and Kind tells them apart by these two
 * members alone. Reading keeps what it can: id and type survive even when the envelope itself
 * cannot be built.
 */
#include "game/net/contracts/messages/Envelope.h"

namespace Project::Contracts {

using engine::Json;

namespace {

// A value such as 9223372036854775808 fits only the unsigned type; reading it as int64_t would
// give a negative id.
bool FitsSigned(const Json& whole) {
    return !whole.is_number_unsigned() || whole.get<uint64_t>() <= uint64_t(std::numeric_limits<int64_t>::max());
}

}  // namespace

EnvelopeKind Envelope::Kind() const {
    // An envelope with both id and replyTo counts as a request.
    if (id) return EnvelopeKind::Request;
    return replyTo ? EnvelopeKind::Response : EnvelopeKind::Event;
}

Envelope Envelope::Request(std::string_view type, int64_t id, Json body) {
    return {std::string(type), id, {}, std::move(body), {}};
}

Envelope Envelope::Response(std::string_view type, int64_t replyTo, Json body) {
    if (body.is_null()) body = Json::object();
    return {std::string(type), {}, replyTo, std::move(body), {}};
}

Envelope Envelope::Failure(std::string_view type, int64_t replyTo, ErrorInfo error) {
    return {std::string(type), {}, replyTo, {}, std::move(error)};
}

Envelope Envelope::Event(std::string_view type, Json body) { return {std::string(type), {}, {}, std::move(body), {}}; }

std::string EnvelopeJson::Write(const Envelope& envelope) { return ContractJson::Serialize(envelope); }

EnvelopeJson::Reading EnvelopeJson::Read(std::string_view text) {
    Reading reading;
    try {
        Json root = ContractJson::ParseToken(text);
        const Json* id = engine::Find(root, "id");
        // Stored before the later checks, so that an early return or an exception still leaves the
        // id in the result.
        if (id && id->is_number_integer() && FitsSigned(*id)) reading.id = id->get<int64_t>();
        const Json* type = engine::Find(root, "type");
        if (!type || !type->is_string() || *type == "") return reading;
        reading.type = type->get<std::string>();
        for (const char* member : {"id", "replyTo"}) {  // whole in their notation, too, unlike other numbers
            const Json* value = engine::Find(root, member);
            // 5.0 is turned away although it is whole.
            if (value && value->is_number_float()) return reading;
        }

        // The body is moved: it may be large.
        Json body = root.contains("body") ? std::exchange(root["body"], nullptr) : nullptr;
        reading.envelope = ContractJson::FromToken<Envelope>(root);
        reading.envelope->body = std::move(body);
    } catch (const engine::JsonError&) {
        // The missing envelope signals the failure.
    }
    return reading;
}

}  // namespace Project::Contracts
