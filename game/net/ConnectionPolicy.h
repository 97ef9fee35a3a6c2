// Every timing, retry schedule, count and probe address that the client's connections follow. The backend may change
// them in the section CONNECTION_POLICY of PlayerSettings.json.
#pragma once

#include "engine/json/Json.h"

#include <string>
#include <string_view>
#include <vector>

namespace Project::App {

/// Durations are real-time seconds here, and whole milliseconds in the JSON. Each user keeps its own copy.
struct ConnectionPolicy {
    using Schedule = std::vector<double>;  ///< the pause after the first failure, the second, ...

    static constexpr const char* SectionName = "CONNECTION_POLICY";

    Schedule retryDelays{1, 2, 4, 8, 16, 30};  ///< of the node, the HTTP API, node requests and lobby seats
    double retryJitter = 0.3;                  ///< random variation of each delay, as a fraction of it
    double noInternetRetryInterval = 3;

    double badgeDelay = 3;            ///< offline for this long: the badge shows, and actions count as unavailable
    double startupWindowDelay = 8;    ///< until a problem window opens while the app starts
    double nodeWindowDelay = 20;      ///< the same later on
    double restartButtonDelay = 120;  ///< until that window advises to restart

    double pingInterval = 30;
    double pingTimeout = 10;
    double resumePingTimeout = 5;    ///< right after the app resumes
    double nodeRequestTimeout = 10;  ///< also of the hello and of region pings

    int roomEnterAttempts = 2;
    double roomEnterAttemptTimeout = 10;
    double roomEnterTotalTimeout = 24;
    double seatWaitTimeout = 15;  ///< until the node is asked for the seat again
    double matchSeatWait = 25;
    int matchSeatRequests = 3;
    Schedule matchSeatRequestDelays{1, 2};
    Schedule rejoinDelays{1, 2, 4, 8, 16};
    double rejoinWindow = 90;  ///< a lost match is rejoined for this long

    double probeTimeout = 3;
    double probeResultTtl = 5;
    /// The first answers 204 without a body, so that a captive portal can be detected. The second is any large site.
    std::vector<std::string> internetProbeUrls{"https://connectivitycheck.gstatic.com/generate_204",
                                               "https://www.wikipedia.org/"};

    double retryButtonMinInterval = 3;
    double maintenanceRetryInterval = 30;
    double heldSaveRetryInterval = 30;
    double tokenRefreshThreshold = 0.1;  ///< a token is renewed when less than this fraction of its life is left
    double loadingStallTimeout = 40;

    static const ConnectionPolicy& Default();

    /// Invalid values keep their default and add a line to the problems.
    static ConnectionPolicy FromPlayerSettings(std::string_view playerSettingsJson, std::vector<std::string>& problems);
    static ConnectionPolicy FromSection(const engine::Json& section, std::vector<std::string>& problems);

    /// The delay after that many consecutive failures; further ones reuse the last entry. `unitRandom` is from 0 to 1.
    double Delay(const Schedule& schedule, int failedAttempts, double unitRandom) const;
    double RetryDelay(int failedAttempts, double unitRandom) const {
        return Delay(retryDelays, failedAttempts, unitRandom);
    }
    double RejoinDelay(int failedAttempts, double unitRandom) const {
        return Delay(rejoinDelays, failedAttempts, unitRandom);
    }
    double MatchSeatRequestDelay(int failedAttempts, double unitRandom) const {
        return Delay(matchSeatRequestDelays, failedAttempts, unitRandom);
    }
    static double WithJitter(double delay, double jitter, double unitRandom);

    bool operator==(const ConnectionPolicy&) const = default;
};

}  // namespace Project::App
