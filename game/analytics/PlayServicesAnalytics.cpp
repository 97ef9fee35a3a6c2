/*
 * Turns the outcome of asking for a Google player id into a single event, received or failed. A
 * failure carries its reason twice: ToWire gives a text property and ToErrorCode a coarser code.
 * Both run while the event's arguments are built, so an invalid reason throws before anything is
 * tracked.
 */
#include "game/analytics/PlayServicesAnalytics.h"

#include "game/analytics/collector/RAnalytics.h"

namespace Project::Scripts::Analytics::Facades {

using Reason = GooglePlayerIdFailureReason;

void PlayServicesAnalytics::GooglePlayerIdReceived() {
    RAnalytics::Track(RAnalyticsEventName::PlayServicesGooglePlayerIdReceived,
                      AnalyticsCategories::PlayServicesGoogleId);
}

void PlayServicesAnalytics::GooglePlayerIdFailed(Reason reason, const std::string& fallback,
                                                 const std::string& detail) {
    RAnalytics::Track(RAnalyticsEventName::PlayServicesGooglePlayerIdFailed, AnalyticsCategories::PlayServicesGoogleId,
                      {.error = ToErrorCode(reason),
                       .properties = {{"failure_reason", ToWire(reason)}, {"fallback", fallback}, {"detail", detail}}});
}

std::string PlayServicesAnalytics::ToWire(Reason reason) {
    auto* member = engine::FindEnumMember(engine::MembersOf<Reason>(), int64_t(reason));
    if (!member) throw std::out_of_range("reason");
    // The lookup above validates the value first, then None is renamed to "unknown" to match the
    // Unknown code from ToErrorCode.
    return reason == Reason::None ? "unknown" : member->snakeName;
}

AnalyticsErrorCode PlayServicesAnalytics::ToErrorCode(Reason reason) {
    switch (reason) {
        case Reason::None: return AnalyticsErrorCode::Unknown;
        // Both authentication reasons end in one code, so only the failure_reason property tells
        // them apart.
        case Reason::AuthenticationFailed:
        case Reason::InvalidAuthenticationState: return AnalyticsErrorCode::PlayServicesAuthenticationFailed;
        case Reason::EmptyPlayerId: return AnalyticsErrorCode::PlayServicesEmptyPlayerId;
        case Reason::Timeout: return AnalyticsErrorCode::Timeout;
        case Reason::ManagerMissing: return AnalyticsErrorCode::NotInitialized;
        case Reason::InternalException: return AnalyticsErrorCode::InternalException;
    }
    // Reached only by a value that matches no case, such as an integer cast to the enum.
    throw std::out_of_range("reason");
}

}  // namespace Project::Scripts::Analytics::Facades
