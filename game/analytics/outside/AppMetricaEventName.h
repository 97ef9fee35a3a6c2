// The AppMetrica events that track player progression.
#pragma once

#include "engine/text/EnumNames.h"

#include <stdexcept>

// Pairs a fixed set of event types with the snake_case names under which they are reported, so
// MatchStart goes out as match_start. ToWire finds the name in the enum's Boost.Describe data.
enum class AppMetricaEventName : int32_t {
    GameReady,
    MatchAttempt,
    PrematchEnter,
    PrematchReady,
    MatchStart,
    MatchExit,
    MatchInterrupted,
    MatchFinish,
    MatchReward,
    MatchNextAction,
    Purchase,
    AdRewarded,
    AdInterstitial,
    ShopOpen,
    FirstSpawn,
    FirstShot,
};
// An enumerator missing from this list makes ToWire throw, and AppMetricaEvents::Send then logs
// the failure and sends nothing.
BOOST_DESCRIBE_ENUM(AppMetricaEventName, GameReady, MatchAttempt, PrematchEnter, PrematchReady, MatchStart, MatchExit,
                    MatchInterrupted, MatchFinish, MatchReward, MatchNextAction, Purchase, AdRewarded, AdInterstitial,
                    ShopOpen, FirstSpawn, FirstShot)

struct AppMetricaEventNameExtensions {
    /// Throws std::out_of_range for an invalid value.
    static const std::string& ToWire(AppMetricaEventName name) {
        auto* member = engine::FindEnumMember(engine::MembersOf<AppMetricaEventName>(), int64_t(name));
        if (!member) throw std::out_of_range("name");
        return member->snakeName;
    }
};
