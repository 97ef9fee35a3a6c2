// Retry counts, delays and timeouts for a web request.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

struct RetryPolicy {
    static constexpr int UnlimitedAttempts = -1;

    int maxAttempts;
    double baseDelaySeconds;       ///< the pause after the first failure
    double maxDelaySeconds;        ///< no pause is longer
    double backoffMultiplier;      ///< each pause is this many times the one before, and never shorter
    double jitterRatio;            ///< random variation of a pause, as a fraction of it
    double totalDeadlineSeconds;   ///< of all attempts and pauses; 0 sets none
    double attemptTimeoutSeconds;  ///< 0 sets none

    constexpr RetryPolicy(int maxAttempts, double baseDelaySeconds, double maxDelaySeconds, double backoffMultiplier,
                          double jitterRatio, double totalDeadlineSeconds, double attemptTimeoutSeconds)
        : maxAttempts(maxAttempts),
          baseDelaySeconds(std::max(baseDelaySeconds, 0.)),
          maxDelaySeconds(std::max(maxDelaySeconds, 0.)),
          backoffMultiplier(std::max(backoffMultiplier, 1.)),
          jitterRatio(std::clamp(jitterRatio, 0., 1.)),
          totalDeadlineSeconds(totalDeadlineSeconds),
          attemptTimeoutSeconds(attemptTimeoutSeconds) {}

    double DelaySeconds(int completedAttempts) const {
        double growth = std::pow(backoffMultiplier, std::max(completedAttempts - 1, 0));
        return std::min(baseDelaySeconds * growth, maxDelaySeconds);
    }

    /// The next attempt's timeout, given the operation's elapsed time.
    double AttemptTimeoutSeconds(double elapsedSeconds) const {
        constexpr double forever = std::numeric_limits<double>::infinity();
        return std::min(attemptTimeoutSeconds > 0 ? attemptTimeoutSeconds : forever,
                        totalDeadlineSeconds > 0 ? totalDeadlineSeconds - elapsedSeconds : forever);
    }

    static const RetryPolicy Persistent;
    static const RetryPolicy Startup;
    static const RetryPolicy Durable;  ///< for events that must not get lost, and for the weapons' numbers
    static const RetryPolicy Bounded;
    static const RetryPolicy Transient;   ///< for the other configuration files
    static const RetryPolicy BestEffort;  ///< for events that may get lost
    static const RetryPolicy Single;
};

inline constexpr RetryPolicy RetryPolicy::Persistent{4, 0.5, 4, 2, 0.25, 30, 6};
inline constexpr RetryPolicy RetryPolicy::Startup{UnlimitedAttempts, 0.5, 5, 2, 0.5, 120, 10};
inline constexpr RetryPolicy RetryPolicy::Durable{4, 0.5, 2, 2, 0.25, 45, 10};
inline constexpr RetryPolicy RetryPolicy::Bounded{3, 0.5, 2, 2, 0.25, 20, 6};
inline constexpr RetryPolicy RetryPolicy::Transient{4, 0.3, 1, 2, 0.25, 24, 5};
inline constexpr RetryPolicy RetryPolicy::BestEffort{3, 0.5, 2, 2, 0.25, 15, 4};
inline constexpr RetryPolicy RetryPolicy::Single{1, 0, 0, 1, 0, 0, 10};
