// A stand-in for the ad network AppLovin MAX. It shows nothing: an ad takes a moment of real time and raises a real
// ad's events on the main thread, while the app loses focus as it would behind a real one. Its answers set the outcome
// of loads and shows.
#pragma once

#include "engine/core/Event.h"

#include <string>
#include <vector>

namespace engine {

struct MaxAdInfo {
    std::string networkName;
    std::string creativeId;
    std::string adUnitId;
    std::string adFormat;
    std::string placement;
    double revenue = 0;  ///< US dollars
    std::string revenuePrecision;
};

struct MaxError {
    std::string code;
    std::string message;
};

struct MaxAnswers {
    bool initializes = true;
    bool hasAds = false;  ///< off by default, so that nobody waits for an invisible ad
    double loadSeconds = 0.5;
    double showSeconds = 1;
    int failingLoads = 0;  ///< the number of upcoming loads that fail
    MaxError error{"NoFill", "No ad to show"};
    bool failsToDisplay = false;
    bool neverHides = false;   ///< the end of the ad is not reported
    int rewards = 1;           ///< how often the reward of one show is reported
    bool rewardsLate = false;  ///< only after the ad is hidden
    MaxAdInfo ad{.networkName = "Stand-in", .creativeId = "1", .revenue = 0.01, .revenuePrecision = "exact"};
};

/// The ads of one format. Each event fires once per show, unless the answers ask for duplicates.
class MaxAds {
public:
    explicit MaxAds(std::string format) : _format(std::move(format)) {}

    Event<const std::string&, const MaxAdInfo&> Loaded;  ///< the first argument is always the ad unit's id
    Event<const std::string&, const MaxError&> LoadFailed;
    Event<const std::string&, const MaxAdInfo&> Displayed;
    Event<const std::string&, const MaxAdInfo&> Clicked;
    Event<const std::string&, const MaxError&, const MaxAdInfo&> DisplayFailed;
    Event<const std::string&, const MaxAdInfo&> Hidden;
    Event<const std::string&, const MaxAdInfo&> RewardReceived;
    Event<const std::string&, const MaxAdInfo&> RevenuePaid;

    void Load(const std::string& adUnitId);
    bool IsReady(const std::string& adUnitId) const;
    void Show(const std::string& adUnitId);

private:
    class Course;
    std::string _format;
    std::vector<std::string> _ready;
};

class MaxSdk {
public:
    static void SetTestDeviceAdvertisingIds(std::vector<std::string> ids);
    static void Initialize();
    static Event<>& Initialized();

    static MaxAds& Interstitial();
    static MaxAds& Rewarded();
    static MaxAds& Banner();
    static MaxAds& MRec();
    static MaxAds& AppOpen();

    static MaxAnswers& Answers();
};

}  // namespace engine
