// Where the app finds its outside services.
#pragma once

#include <string>

/// Each as a scheme and a host, such as "https://host". The program may override them before the first scene.
struct ServiceHosts {
    std::string configsUsa = "https://configs-usa.halvex.example";
    std::string configsRu = "https://configs-ru.halvex.example";
    std::string configsDev = "https://configs-dev.halvex.example";
    std::string analytics = "https://analytics.halvex.example";
    std::string testLogs = "https://dev.halvex.example";  ///< testers' logs and the list of their devices
    /// Two public IP geolocation services.
    std::string ipGeolocation = "https://ipwho.is";
    std::string ipToCountry = "https://api.country.is";

    std::string analyticsClientKey;  ///< sent to the collector: 32 letters and digits
    std::string appMetricaKey;       ///< without it nothing is sent to AppMetrica

    /// One server that stands in for all of them, and takes any key.
    static ServiceHosts At(const std::string& origin) {
        return {origin, origin, origin, origin, origin, origin, origin, std::string(32, '0'), "local"};
    }
};

class URIAddresses {
public:
    static constexpr const char* badwords_RUS = "Badwords/RUS.txt";  ///< in the folder of the configuration

    static ServiceHosts& Hosts();

    // Folders with the remote configuration; a file's name follows directly.
    static std::string MainConfigsProdactionUSA();
    static std::string MainConfigsProdactionRU();
    static std::string MainConfigsEditor();

    static std::string AnalyticsURL();
    static std::string AnalyticsRegionURL();
    static const std::string& AnalyticsClientKey() { return Hosts().analyticsClientKey; }
};
