// A stand-in for Firebase's remote configuration. Its server is a file with one JSON object, by default
// "remote_config.json" in the data folder; edits apply to the next launch. Fetched values take effect once activated,
// and persist for later launches.
#pragma once

#include "engine/frame/Time.h"
#include "engine/json/Json.h"
#include "engine/tasks/Task.h"

#include <boost/describe/enum.hpp>

#include <filesystem>
#include <map>
#include <string>

namespace engine {

enum class ValueSource { StaticValue, RemoteValue, DefaultValue };
BOOST_DESCRIBE_ENUM(ValueSource, StaticValue, RemoteValue, DefaultValue)
enum class LastFetchStatus { Success, Failure, Pending };
BOOST_DESCRIBE_ENUM(LastFetchStatus, Success, Failure, Pending)
enum class FetchFailureReason { Invalid, Throttled, Error };
BOOST_DESCRIBE_ENUM(FetchFailureReason, Invalid, Throttled, Error)

/// A string that can be read as other types. A failed conversion throws std::invalid_argument.
struct ConfigValue {
    std::string text;
    ValueSource source = ValueSource::StaticValue;  ///< static when the key was never set

    const std::string& StringValue() const { return text; }
    int64_t LongValue() const;
    double DoubleValue() const;
    bool BooleanValue() const;
};

struct ConfigInfo {
    LastFetchStatus lastFetchStatus = LastFetchStatus::Success;
    FetchFailureReason lastFetchFailureReason = FetchFailureReason::Invalid;
    UtcTime fetchTime;  ///< 1970 before the first fetch
    UtcTime throttledEndTime;
};

struct RemoteConfigAnswers {
    std::filesystem::path source;  ///< empty takes the file in the data folder
    double seconds = 0;            ///< real time that a fetch takes
    bool isThrottled = false;      ///< fetches fail for the next hour
    std::string fetchError;        ///< when set, fetches fail with it
    std::string infoError;         ///< when set, reading the fetch info throws std::out_of_range
};

class FirebaseRemoteConfig {
public:
    static FirebaseRemoteConfig& DefaultInstance();
    static RemoteConfigAnswers& Answers();

    static constexpr double DefaultCacheExpiration = 12 * 3600;  ///< seconds

    Task<ConfigInfo> EnsureInitializedAsync();
    /// An object of strings, numbers and bools; any other value becomes its JSON text.
    Task<> SetDefaultsAsync(Json defaults);
    /// The file is cheap to read, so it is read every time and `cacheExpiration` is ignored.
    Task<> FetchAsync(double cacheExpiration);
    /// Returns whether new values were activated.
    Task<bool> ActivateAsync();

    ConfigInfo Info() const;
    ConfigValue GetValue(const std::string& key) const;
    std::map<std::string, ConfigValue> AllValues() const;

private:
    using Values = std::map<std::string, std::string>;
    static Values ToValues(const Json& json);

    FirebaseRemoteConfig();

    ConfigInfo _info;
    Values _defaults;
    Values _fetched;
    Values _active;
};

}  // namespace engine
