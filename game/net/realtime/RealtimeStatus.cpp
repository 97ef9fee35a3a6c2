/*
 * Judges a lost link by the codes it left behind and formats it as text.
 */
#include "game/net/realtime/RealtimeStatus.h"

#include "engine/text/EnumNames.h"
#include "engine/text/Names.h"
#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::Net::Realtime {

using Contracts::NodeCloseCodes;
using Contracts::SessionCloseReason;

bool RealtimeDrop::IsClientProtocolError() const {
    // A reason from the node outranks the close code: with any other reason, a ProtocolError close
    // code does not count. BadRequest counts in either case.
    return (reason ? reason == SessionCloseReason::ProtocolError : closeCode == NodeCloseCodes::ProtocolError) ||
           errorCode == Contracts::ErrorCodes::BadRequest;
}

std::string RealtimeDrop::ToString() const {
    return fmt::format("{} code={} reason={} error={} online={}", cause, closeCode ? std::to_string(*closeCode) : "-",
                       reason ? engine::EnumName(*reason) : "-", errorCode.empty() ? "-" : errorCode,
                       engine::FlagText(wasOnline));
}

}  // namespace Project::Net::Realtime
