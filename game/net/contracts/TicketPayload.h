// The payload of a seat ticket, issued by the node. The client passes tickets on without reading them.
#pragma once

#include "game/net/contracts/ContractLinks.h"
#include "game/net/contracts/messages/SeatMessages.h"

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Project::Contracts {

struct TicketPayload {
    static constexpr int CurrentVersion = ProtocolVersions::Ticket;

    int32_t v = CurrentVersion;
    std::string kid;           ///< the key it was signed with
    std::string tid;           ///< of the ticket
    int64_t pid = 0;           ///< player
    std::string sid;           ///< of the seat
    std::string nm;            ///< name
    std::optional<double> rt;  ///< rating
    std::string rm;            ///< room
    GameMode md{};
    std::string mt;   ///< match
    std::string pty;  ///< party
    std::optional<int32_t> tm;
    std::string ck;   ///< compatibility key
    std::string gs;   ///< the game server's instance
    std::string run;  ///< and its run
    SeatKind k{};
    int64_t exp = 0;  ///< Unix milliseconds
};
BOOST_DESCRIBE_STRUCT(TicketPayload, (), (v, kid, tid, pid, sid, nm, rt, rm, md, mt, pty, tm, ck, gs, run, k, exp))

struct TicketBytes {
    /// What a client hands to the game server when it connects.
    static std::vector<uint8_t> Of(std::string_view ticket) { return {ticket.begin(), ticket.end()}; }
};

/// The ticket itself, as the node writes it and the game server reads it: both know the key.
struct SignedTicket {
    static std::string Write(const TicketPayload& payload, std::string_view key);

    /// nullopt if it was not signed with this key. The caller checks the target server and the expiry.
    static std::optional<TicketPayload> Read(std::string_view ticket, std::string_view key);
};

}  // namespace Project::Contracts
