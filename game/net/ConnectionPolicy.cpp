/*
 * Turns the backend's JSON settings into a ConnectionPolicy and computes retry pauses from it.
 * FromPlayerSettings finds the section, and FromSection starts from the built-in defaults and lets
 * a SectionReader overwrite one field per key. A refused value leaves its field untouched and adds
 * a line to the caller's problem list, so one bad value does not affect the others. Unknown keys
 * are reported last, because the reader learns the known ones by being asked for them.
 */
#include "game/net/ConnectionPolicy.h"

#include "engine/http/Url.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>

namespace Project::App {

using engine::Json;

namespace {

constexpr int MaxCount = 20;  // also the length of a list
constexpr double MinDuration = 100;
constexpr double MaxDuration = 3'600'000;
constexpr double MinNodeRequestTimeout = 10'000;

// Both bounds are included. The value counts, not how it is written: 1500.0 passes and 1500.5 does
// not.
std::optional<double> WholeNumber(const Json& value, double least, double most) {
    if (!value.is_number()) return std::nullopt;
    double number = value.get<double>();
    if (number != std::floor(number) || number < least || number > most) return std::nullopt;
    return number;
}

std::string DurationRule(double minimum) {
    return fmt::format("whole milliseconds from {:.0f} to {:.0f}", minimum, MaxDuration);
}

/// Reads the members of the section one by one, and tracks which were never read.
class SectionReader {
public:
    SectionReader(const Json& section, std::vector<std::string>& problems) : _section(section), _problems(problems) {}

    // `seconds` comes in holding the default and is written only on success. With the usual
    // minimum, 2500 becomes 2.5, while 50 is refused.
    void Timeout(const char* key, double& seconds, double minimum = MinDuration) {
        const Json* value = Take(key);
        if (!value) return;
        if (auto milliseconds = WholeNumber(*value, minimum, MaxDuration)) {
            seconds = *milliseconds / 1000;
        } else {
            Refuse(key, "must be " + DurationRule(minimum));
        }
    }

    /// Like a timeout, but may also be zero.
    void Delay(const char* key, double& seconds) {
        const Json* value = Take(key);
        if (!value) return;
        // The range starts at 0 to let zero through, and the second test then cuts out 1 to 99.
        if (auto milliseconds = WholeNumber(*value, 0, MaxDuration);
            milliseconds && (*milliseconds == 0 || *milliseconds >= MinDuration)) {
            seconds = *milliseconds / 1000;
        } else {
            Refuse(key, "must be 0 or " + DurationRule(MinDuration));
        }
    }

    void Count(const char* key, int& count) {
        const Json* value = Take(key);
        if (!value) return;
        if (auto number = WholeNumber(*value, 1, MaxCount)) {
            count = int(*number);
        } else {
            Refuse(key, fmt::format("must be an integer from 1 to {}", MaxCount));
        }
    }

    void Fraction(const char* key, double& fraction, bool allowsZero) {
        const Json* value = Take(key);
        if (!value) return;
        // Anything but a number becomes -1, which the test below refuses like other negative
        // values.
        double number = value->is_number() ? value->get<double>() : -1;
        if ((number > 0 || (number == 0 && allowsZero)) && number < 1) {
            fraction = number;
        } else {
            Refuse(key, allowsZero ? "must be a number in [0, 1)" : "must be a number in (0, 1)");
        }
    }

    void Schedule(const char* key, ConnectionPolicy::Schedule& delays) {
        const Json* value = Take(key);
        if (!value) return;
        if (!IsList(*value)) {
            return Refuse(key, fmt::format("must be a list of 1 to {} durations in milliseconds", MaxCount));
        }
        // Collected apart from `delays`, so that one bad item keeps the whole default: [1000,
        // 2000] gives 1 and 2 seconds, but [1000, 50] changes nothing.
        ConnectionPolicy::Schedule accepted;
        for (const Json& item : *value) {
            auto milliseconds = WholeNumber(item, MinDuration, MaxDuration);
            if (!milliseconds) return Refuse(key, "items must be " + DurationRule(MinDuration));
            accepted.push_back(*milliseconds / 1000);
        }
        delays = std::move(accepted);
    }

    void Addresses(const char* key, std::vector<std::string>& urls) {
        const Json* value = Take(key);
        if (!value) return;
        if (!IsList(*value)) return Refuse(key, fmt::format("must be a list of 1 to {} URLs", MaxCount));
        // As with a schedule, the list replaces the default as a whole or not at all.
        std::vector<std::string> accepted;
        for (const Json& item : *value) {
            auto url = item.is_string() ? engine::Url::Parse(item) : std::nullopt;
            if (!url || (url->scheme != "http" && url->scheme != "https")) {
                return Refuse(key, "items must be absolute http or https URLs");
            }
            accepted.push_back(item);
        }
        urls = std::move(accepted);
    }

    // Call it after the last read, as a key not yet asked for would be reported as unknown.
    void ReportUnknownKeys() {
        for (auto& [key, value] : _section.items()) {
            if (std::ranges::find(_known, key) != _known.end()) continue;
            _problems.push_back(fmt::format("{}.{}: unknown key, ignored", ConnectionPolicy::SectionName, key));
        }
    }

private:
    static bool IsList(const Json& value) { return value.is_array() && !value.empty() && value.size() <= MaxCount; }

    // The key is recorded before the lookup, so a null or refused value still belongs to a known
    // key. Null is treated like an absent key: the default stays and no problem is added.
    const Json* Take(const char* key) {
        _known.push_back(key);
        const Json* value = engine::Find(_section, key);
        return value && !value->is_null() ? value : nullptr;
    }

    void Refuse(const char* key, const std::string& rule) {
        _problems.push_back(fmt::format("{}.{} {}; default kept", ConnectionPolicy::SectionName, key, rule));
    }

    const Json& _section;
    std::vector<std::string>& _problems;
    // Views, not copies: the keys must outlive the reader, as the string literals in FromSection
    // do.
    std::vector<std::string_view> _known;
};

}  // namespace

const ConnectionPolicy& ConnectionPolicy::Default() {
    // Created on first use and never destroyed, so the reference stays valid even while static
    // objects are torn down at exit.
    static const auto& policy = *new ConnectionPolicy;
    return policy;
}

ConnectionPolicy ConnectionPolicy::FromPlayerSettings(std::string_view playerSettingsJson,
                                                      std::vector<std::string>& problems) {
    // Blank settings give the defaults without a problem line, and so does a missing or null
    // section further down. Broken JSON or a section of the wrong type is reported.
    if (playerSettingsJson.find_first_not_of(" \t\r\n") == std::string_view::npos) return Default();
    Json settings;
    try {
        settings = engine::ParseJson(playerSettingsJson);
    } catch (const engine::JsonError& error) {
        problems.push_back(fmt::format("PlayerSettings.json is not valid JSON: {}", error.what()));
        return Default();
    }
    const Json* section = engine::Find(settings, SectionName);
    if (!section || section->is_null()) return Default();
    if (!section->is_object()) {
        problems.push_back(fmt::format("{} must be an object, defaults kept", SectionName));
        return Default();
    }
    return FromSection(*section, problems);
}

ConnectionPolicy ConnectionPolicy::FromSection(const Json& section, std::vector<std::string>& problems) {
    ConnectionPolicy policy;
    SectionReader reader(section, problems);
    reader.Schedule("retryDelaysMs", policy.retryDelays);
    reader.Fraction("retryJitter", policy.retryJitter, true);
    reader.Timeout("noInternetRetryMs", policy.noInternetRetryInterval);
    reader.Delay("badgeDelayMs", policy.badgeDelay);
    reader.Delay("startupWindowDelayMs", policy.startupWindowDelay);
    reader.Delay("nodeWindowDelayMs", policy.nodeWindowDelay);
    reader.Delay("restartButtonDelayMs", policy.restartButtonDelay);
    reader.Timeout("pingIntervalMs", policy.pingInterval);
    reader.Timeout("pingTimeoutMs", policy.pingTimeout);
    reader.Timeout("resumePingTimeoutMs", policy.resumePingTimeout);
    // The only timeout with a higher minimum. It equals the default of 10 seconds, so the backend
    // can lengthen this timeout but not shorten it.
    reader.Timeout("nodeRequestTimeoutMs", policy.nodeRequestTimeout, MinNodeRequestTimeout);
    reader.Count("roomEnterAttempts", policy.roomEnterAttempts);
    reader.Timeout("roomEnterAttemptTimeoutMs", policy.roomEnterAttemptTimeout);
    reader.Timeout("roomEnterTotalTimeoutMs", policy.roomEnterTotalTimeout);
    reader.Timeout("seatWaitTimeoutMs", policy.seatWaitTimeout);
    reader.Timeout("matchSeatWaitMs", policy.matchSeatWait);
    reader.Count("matchSeatRequests", policy.matchSeatRequests);
    reader.Schedule("matchSeatRequestDelaysMs", policy.matchSeatRequestDelays);
    reader.Schedule("rejoinDelaysMs", policy.rejoinDelays);
    reader.Timeout("rejoinWindowMs", policy.rejoinWindow);
    reader.Timeout("probeTimeoutMs", policy.probeTimeout);
    reader.Delay("probeResultTtlMs", policy.probeResultTtl);
    reader.Addresses("internetProbeUrls", policy.internetProbeUrls);
    reader.Delay("retryButtonMinIntervalMs", policy.retryButtonMinInterval);
    reader.Timeout("maintenanceRetryMs", policy.maintenanceRetryInterval);
    reader.Timeout("heldSaveRetryMs", policy.heldSaveRetryInterval);
    reader.Fraction("tokenRefreshThreshold", policy.tokenRefreshThreshold, false);
    reader.Timeout("loadingStallMs", policy.loadingStallTimeout);
    reader.ReportUnknownKeys();
    return policy;
}

double ConnectionPolicy::Delay(const Schedule& schedule, int failedAttempts, double unitRandom) const {
    if (schedule.empty() || failedAttempts <= 0) return 0;
    // The first failure uses entry 0, and the index stops at the last entry. With the default
    // retry delays, failure 3 gives 4 seconds and failure 10 still gives 30, before jitter. The
    // check above must come first, since a negative count would become a huge size_t.
    size_t place = std::min(size_t(failedAttempts), schedule.size()) - 1;
    return WithJitter(schedule[place], retryJitter, unitRandom);
}

double ConnectionPolicy::WithJitter(double delay, double jitter, double unitRandom) {
    if (jitter <= 0 || delay <= 0) return std::max(delay, 0.0);
    // Maps 0 to 1 onto a factor from 1 - jitter to 1 + jitter: a delay of 4 with jitter 0.3 gives
    // 2.8 for 0, 4 for 0.5 and 5.2 for 1. The outer max matters for a jitter above 1, which the
    // settings refuse but a direct caller could pass.
    return std::max(0.0, delay * (1 + (2 * std::clamp(unitRandom, 0.0, 1.0) - 1) * jitter));
}

}  // namespace Project::App
