/*
 * Maps event names to wire names with a table built on first use. The compiler's function
 * signature yields each enumerator's name, which WireName turns into snake_case or replaces with a
 * fixed text. ToWire then only checks the range and indexes the table.
 */
#include "game/analytics/collector/RAnalyticsEventName.h"

#include "engine/text/Names.h"

#include <array>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace {

// MatchEnterRoomSent has to stay the last enumerator, with no gaps from 0 on, or the table misses
// names.
constexpr size_t Count = size_t(RAnalyticsEventName::MatchEnterRoomSent) + 1;

/// Taken from the compiler's function signature: "... [Name = RAnalyticsEventName::AppStart]".
template <RAnalyticsEventName Name>
std::string_view MemberName() {
    std::string_view signature = __PRETTY_FUNCTION__;
    // Drops the closing bracket, so that what follows the last colon is just AppStart.
    signature.remove_suffix(1);
    return signature.substr(signature.rfind(':') + 1);
}

std::string WireName(RAnalyticsEventName name, std::string_view memberName) {
    switch (name) {
        case RAnalyticsEventName::PlayServicesGooglePlayerIdReceived: return "play_services_google_id_received";
        case RAnalyticsEventName::PlayServicesGooglePlayerIdFailed: return "play_services_google_id_failed";
        case RAnalyticsEventName::LobbyMatch1x1: return "lobby_match_1x1";
        case RAnalyticsEventName::FirstMatch1x1: return "first_match_1x1";
        default: return engine::SnakeCase(memberName);
    }
}

}  // namespace

const std::string& RAnalyticsEventNameExtensions::ToWire(RAnalyticsEventName name) {
    static const auto& wireNames = *new auto([]<size_t... I>(std::index_sequence<I...>) {
        return std::array{WireName(RAnalyticsEventName(I), MemberName<RAnalyticsEventName(I)>())...};
    }(std::make_index_sequence<Count>()));
    // A negative value becomes a huge size_t and is refused too.
    if (size_t(name) >= Count) throw std::out_of_range("name");
    return wireNames[size_t(name)];
}
