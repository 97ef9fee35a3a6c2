/*
 * Keeps values that are made once and then read back from small files in the data folder, so they
 * last as long as that folder.
 */
#include "engine/device/Installation.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/storage/Files.h"
#include "engine/text/TimeText.h"

#include <functional>

namespace engine {

namespace {

std::string ReadMark(const char* name, const std::function<std::string()>& make) {
    auto path = DataFolder() / name;
    // An empty file counts as missing and is written anew.
    if (auto text = ReadFile(path); text && !text->empty()) return *text;
    std::string text = make();
    WriteFile(path, text);
    return text;
}

}  // namespace

std::string Installation::DeviceId() {
    try {
        return ReadMark("device_id", NewGuidDigits);
    } catch (const std::exception&) {
        return "n/a";
    }
}

UtcTime Installation::FirstInstallTime() {
    // The stamp is the time of the first query, not of the installation itself.
    std::string text = ReadMark("install_stamp", [] { return std::to_string(UnixMilliseconds(Time::Utc())); });
    return FromUnixMilliseconds(std::stoll(text));
}

}  // namespace engine
