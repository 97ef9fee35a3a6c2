// Device and build information. The program fills in its part before startup, a test whatever it needs. Size and
// resolution are in Screen, the refresh rate in Window.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>

namespace engine {

/// Selects the controls: touch, or keyboard and mouse.
enum class DeviceKind { Phone, Pc };
BOOST_DESCRIBE_ENUM(DeviceKind, Phone, Pc)

enum class Reachability { NotReachable, MobileData, LocalNetwork };
BOOST_DESCRIBE_ENUM(Reachability, NotReachable, MobileData, LocalNetwork)

struct DeviceProfile {
    DeviceKind kind = DeviceKind::Phone;
    std::string platform = "Android";

    // Default to this machine's values.
    std::string deviceId;  ///< stays the same as long as the data folder; "n/a" without one
    std::string model;
    std::string operatingSystem;
    std::string language;  ///< in English, for example "Russian"
    int64_t memoryMegabytes = 0;
    int processorCount = 0;
    std::optional<Reachability> reachability;  ///< nullopt: query the network interfaces

    // Set by the program.
    std::string productName;
    std::string packageId;
    std::string appVersion;
    std::string buildId;
    std::string engineVersion = "1.0";
    bool isDevelopmentBuild = false;
    bool isBatchMode = false;  ///< runs unattended, as a server or a tool does

    int sleepTimeout = 60;  ///< seconds until an untouched screen goes dark; -1 keeps it lit

    static DeviceProfile& Current();

    bool IsPhone() const { return kind == DeviceKind::Phone; }
    /// Cheap enough to ask in every frame.
    Reachability GetReachability() const;
};

}  // namespace engine
