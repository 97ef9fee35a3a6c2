// A stand-in for Firebase's remote configuration. Its server is a file with one JSON object, "remote_config.json" in
// the data folder unless another is named: who edits it changes what the next launch plays by. Fetched values count
// once they are activated, and then stay for later launches.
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

/// A text that can be read as other types. A text that is none of that type raises std::invalid_argument.
struct ConfigValue {
    std::string text;
    ValueSource source = ValueSource::StaticValue;  ///< static when nobody ever set the key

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
    std::string infoError;         ///< when set, asking for the fetch information raises std::out_of_range
};

class FirebaseRemoteConfig {
public:
    static FirebaseRemoteConfig& DefaultInstance();
    static RemoteConfigAnswers& Answers();

    static constexpr double DefaultCacheExpiration = 12 * 3600;  ///< seconds

    Task<ConfigInfo> EnsureInitializedAsync();
    /// An object of texts, numbers, truth values; whatever else becomes its JSON text.
    Task<> SetDefaultsAsync(Json defaults);
    /// The file is read every time: looking costs nothing, so no answer is kept for `cacheExpiration`.
    Task<> FetchAsync(double cacheExpiration);
    /// Whether that brought new values.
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
