/*
 * Builds service addresses from the shared, changeable set of hosts. They are put together anew on
 * each call, so a changed host applies from the next call on.
 */
#include "game/base/addresses/URIAddresses.h"

#include "game/base/addresses/AliasURL.h"
#include "game/base/addresses/ConfigVersions.h"

namespace {

// The closing slash lets callers append a file name directly. Version 1.9.0 for Android gives the
// folder "Prodaction_1.9.0A".
std::string ConfigFolder(const std::string& host, const std::string& folder) {
    return AliasURL::GetLinkWithAlias(host + "/Kordel_Config/" + folder + "/");
}

}  // namespace

ServiceHosts& URIAddresses::Hosts() {
    static auto& hosts = *new ServiceHosts;
    return hosts;
}

std::string URIAddresses::MainConfigsProdactionUSA() {
    return ConfigFolder(Hosts().configsUsa, ConfigVersions::FolderName(ConfigVersions::Instance().AndroidUsa, true));
}

std::string URIAddresses::MainConfigsProdactionRU() {
    return ConfigFolder(Hosts().configsRu, ConfigVersions::FolderName(ConfigVersions::Instance().AndroidRu, true));
}

std::string URIAddresses::MainConfigsEditor() { return ConfigFolder(Hosts().configsDev, "DevA"); }

std::string URIAddresses::AnalyticsURL() {
    // Without a host the result is empty rather than a bare path, so callers can test for it.
    return Hosts().analytics.empty() ? "" : AliasURL::GetLinkWithAlias(Hosts().analytics + "/v1/events");
}
std::string URIAddresses::AnalyticsRegionURL() { return AliasURL::GetLinkWithAlias(Hosts().analytics + "/v1/region"); }
