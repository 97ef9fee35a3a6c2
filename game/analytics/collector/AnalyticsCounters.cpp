/*
 * Keeps persistent tallies in Preferences through one reading and one incrementing helper, which
 * log storage exceptions so that callers get 0 or a lost increment instead of a throw.
 */
#include "game/analytics/collector/AnalyticsCounters.h"

#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"

#include <algorithm>

using engine::Preferences;

namespace {

int32_t Read(const char* key) {
    try {
        // A negative stored value counts as 0, so the next increment from -3 stores 1.
        return std::max(Preferences::GetInt(key), 0);
    } catch (const std::exception& error) {
        engine::Log::Warning("[RAnalytics] counter read failed ({}): {}", key, error.what());
        return 0;
    }
}

void Increment(const char* key) {
    try {
        Preferences::SaveTogether([&] { Preferences::SetInt(key, Read(key) + 1); });
    } catch (const std::exception& error) {
        engine::Log::Warning("[RAnalytics] counter write failed ({}): {}", key, error.what());
    }
}

}  // namespace

int32_t AnalyticsCounters::LobbiesEntered() { return Read(LobbiesEnteredKey); }
int32_t AnalyticsCounters::MatchesEntered() { return Read(MatchesEnteredKey); }
void AnalyticsCounters::CommitLobbyEntered() { Increment(LobbiesEnteredKey); }
void AnalyticsCounters::CommitMatchEntered() { Increment(MatchesEnteredKey); }
