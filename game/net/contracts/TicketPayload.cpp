/*
 * Turns a ticket payload into signed text and back: Write signs the payload's JSON, and Read
 * checks the signature with the same key before any JSON is parsed.
 */
#include "game/net/contracts/TicketPayload.h"

#include "engine/crypto/SignedText.h"
#include "game/net/contracts/ContractJson.h"

namespace Project::Contracts {

std::string SignedTicket::Write(const TicketPayload& payload, std::string_view key) {
    return engine::SignText(ContractJson::Serialize(payload), key);
}

std::optional<TicketPayload> SignedTicket::Read(std::string_view ticket, std::string_view key) {
    auto text = engine::ReadSignedText(ticket, key);
    if (!text) return {};
    return ContractJson::Deserialize<TicketPayload>(*text);
}

}  // namespace Project::Contracts
