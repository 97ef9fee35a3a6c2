/*
 * Builds wire errors with checked details and turns the requested pause into bounded seconds.
 */
#include "game/net/contracts/ErrorInfo.h"

#include <algorithm>

namespace Project::Contracts {

ErrorInfo ErrorInfo::Create(std::string_view code, std::string_view message, std::optional<int64_t> retryAfterMs,
                            const engine::Json& details) {
    ErrorInfo error{std::string(code), std::string(message), retryAfterMs, {}};
    // An empty object still gives an engaged, empty map; null leaves details unset.
    if (details.is_object()) {
        error.details = details.get<std::map<std::string, engine::Json>>();
    } else if (!details.is_null()) {
        throw std::invalid_argument("details: error details must be a JSON object");
    }
    return error;
}

double ErrorInfo::ServerPause() const {
    constexpr double longest = 5 * 60;
    // 2500 gives 2.5, 600000 is cut to 300, and a negative value gives 0.
    return std::clamp(double(retryAfterMs.value_or(0)) / 1000, 0.0, longest);
}

}  // namespace Project::Contracts
