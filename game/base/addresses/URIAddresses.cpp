#include "game/base/addresses/URIAddresses.h"

#include "game/base/addresses/ConfigVersions.h"

namespace {

std::string ConfigFolder(const std::string& host, const std::string& folder) {
    return host + "/Kordel_Config/" + folder + "/";
}

}  // namespace

ServiceHosts& URIAddresses::Hosts() {
    static auto& hosts = *new ServiceHosts;
    return hosts;
}

std::string URIAddresses::MainConfigsProdactionUSA() {
    return ConfigFolder(Hosts().configsUsa, ConfigVersions::FolderName(ConfigVersions::Instance().AndroidUsa));
}

std::string URIAddresses::MainConfigsProdactionRU() {
    return ConfigFolder(Hosts().configsRu, ConfigVersions::FolderName(ConfigVersions::Instance().AndroidRu));
}

std::string URIAddresses::MainConfigsEditor() { return ConfigFolder(Hosts().configsDev, "DevA"); }

std::string URIAddresses::AnalyticsURL() { return Hosts().analytics.empty() ? "" : Hosts().analytics + "/v1/events"; }
std::string URIAddresses::AnalyticsRegionURL() { return Hosts().analytics + "/v1/region"; }
