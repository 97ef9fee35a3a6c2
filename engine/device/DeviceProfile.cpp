/*
 * Collects what this machine says about itself. Current fills the profile once, on its first call,
 * and returns a reference that can be written to, so that later assignments replace the machine's
 * values. Reachability is the exception: unless it was set, it is asked again as time passes.
 */
#include "engine/device/DeviceProfile.h"

#include "engine/device/Installation.h"
#include "engine/frame/Time.h"
#include "engine/storage/Files.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/sysinfo.h>
#include <sys/utsname.h>
#include <unicode/locid.h>

#include <thread>

namespace engine {

namespace {

std::string FirstLine(const char* path, std::string otherwise) {
    std::string text = ReadFile(path).value_or("");
    // Without a line break find returns npos, and the whole text is kept.
    text = text.substr(0, text.find('\n'));
    return text.empty() ? otherwise : text;
}

std::string OperatingSystem() {
    utsname system{};
    uname(&system);
    return std::string(system.sysname) + " " + system.release;
}

std::string Language() {
    icu::UnicodeString name;
    icu::Locale::getDefault().getDisplayLanguage(icu::Locale::getEnglish(), name);
    std::string text;
    return name.toUTF8String(text);
}

int64_t MemoryMegabytes() {
    struct sysinfo info{};
    sysinfo(&info);
    // Widened before the multiplication, since totalram counts units of mem_unit bytes. 8589934592
    // bytes shifted by 20 give 8192.
    return static_cast<int64_t>(info.totalram) * info.mem_unit >> 20;
}

Reachability AskInterfaces() {
    ifaddrs* interfaces = nullptr;
    if (getifaddrs(&interfaces) != 0) return Reachability::NotReachable;
    auto found = Reachability::NotReachable;
    for (auto* place = interfaces; place; place = place->ifa_next) {
        bool isUp = (place->ifa_flags & IFF_UP) && !(place->ifa_flags & IFF_LOOPBACK);
        // An interface may have no address, in which case the pointer is null.
        int family = place->ifa_addr ? place->ifa_addr->sa_family : AF_UNSPEC;
        // Any running interface with an IP address counts as the local network; MobileData comes
        // only from a profile that sets it.
        if (isUp && (family == AF_INET || family == AF_INET6)) found = Reachability::LocalNetwork;
    }
    freeifaddrs(interfaces);
    return found;
}

}  // namespace

DeviceProfile& DeviceProfile::Current() {
    static auto& profile = *new DeviceProfile{
        .deviceId = Installation::DeviceId(),
        .model = FirstLine("/sys/devices/virtual/dmi/id/product_name", "PC"),
        .operatingSystem = OperatingSystem(),
        .language = Language(),
        .memoryMegabytes = MemoryMegabytes(),
        .processorCount = static_cast<int>(std::thread::hardware_concurrency()),
    };
    return profile;
}

Reachability DeviceProfile::GetReachability() const {
    if (reachability) return *reachability;
    // Shared by all profiles, and kept until Time::Real has advanced by 0.25, so that most calls
    // don't walk the interfaces.
    static Reachability answer = AskInterfaces();
    static double askedAt = Time::Real();
    if (Time::Real() >= askedAt + 0.25) {
        answer = AskInterfaces();
        askedAt = Time::Real();
    }
    return answer;
}

}  // namespace engine
