// Keeps the last good remote configuration on the device, for a start when its server is out of reach.
#pragma once

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>

/// The files as downloaded.
struct ConfigSet {
    std::string playerConfig;
    std::string roomConfig;
    std::string gameSettings;
    std::string launchConfig;
    std::string weaponBalance;  ///< may be missing
};
BOOST_DESCRIBE_STRUCT(ConfigSet, (), (playerConfig, roomConfig, gameSettings, launchConfig, weaponBalance))

class NetworkConfigCache {
public:
    static constexpr const char* Key = "NetworkConfigCache";

    struct Stamp {
        std::string version;  ///< of the app
        std::string address;  ///< where the files came from
        int64_t savedAtUnix = 0;
    };

    struct Entry : Stamp, ConfigSet {
        int64_t AgeMinutes() const;
    };

    // Cache miss reasons
    static constexpr const char* MissNone = "none";
    static constexpr const char* MissOtherVersion = "other_version";
    static constexpr const char* MissOtherAddress = "other_address";
    static constexpr const char* MissCorrupted = "corrupted";

    struct Lookup {
        std::optional<Entry> entry;
        std::string miss;  ///< empty when there is an entry
    };

    /// Keeps what is stored when one of the files that a start needs is not valid JSON.
    static void Save(const std::string& address, const ConfigSet& configs);
    /// A set for this version of the app and this address.
    static Lookup Load(const std::string& address);

    static bool IsSameConfigSet(const std::string& cachedAddress, const std::string& address);
    static bool IsProductionAddress(const std::string& address);
};
BOOST_DESCRIBE_STRUCT(NetworkConfigCache::Stamp, (), (version, address, savedAtUnix))
BOOST_DESCRIBE_STRUCT(NetworkConfigCache::Entry, (NetworkConfigCache::Stamp, ConfigSet), ())
