// Reports player actions to the publishing platform.
#pragma once

#include <cstdint>
#include <string>
#include <variant>

namespace Tessaro {

// Defines the calls by which the game reports custom events, level progress and reward ads. Both
// platform classes inherit the empty overrides of SilentAnalyticManager, so callers can report on
// either without a check and nothing is sent.
class AnalyticManager {
public:
    using Value = std::variant<int32_t, float, std::string, bool>;

    virtual ~AnalyticManager() = default;

    // A double doesn't convert to Value; pass 1.5f, not 1.5.
    virtual void SendAnalyticCustom(const std::string& nameEvent, const Value& value) = 0;
    virtual void SendAnalyticStartLevel(int32_t level) = 0;
    virtual void SendAnalyticCompletedLevel(int32_t level) = 0;
    virtual void SendAnalyticFailedLevel(int32_t level) = 0;
    virtual void SendAnalyticRewardAdShowed(const std::string& nameRewardAd) = 0;
};

/// Neither Android's store nor the web portals take analytics.
class SilentAnalyticManager : public AnalyticManager {
public:
    // A new pure virtual method needs an empty override here too, or both platform classes become
    // abstract.
    void SendAnalyticCustom(const std::string&, const Value&) override {}
    void SendAnalyticStartLevel(int32_t) override {}
    void SendAnalyticCompletedLevel(int32_t) override {}
    void SendAnalyticFailedLevel(int32_t) override {}
    void SendAnalyticRewardAdShowed(const std::string&) override {}
};

class AnalyticManagerAndroid final : public SilentAnalyticManager {};
class AnalyticManagerBridge final : public SilentAnalyticManager {};

}  // namespace Tessaro
