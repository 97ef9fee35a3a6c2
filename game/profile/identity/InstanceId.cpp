/*
 * Reads the installation's id from the preferences or makes one there, and remembers in wasCreated
 * that it was made in this launch. An exception from the store is logged and becomes an empty id
 * or false.
 */
#include "game/profile/identity/InstanceId.h"

#include "engine/core/Log.h"
#include "engine/crypto/SecureRandom.h"
#include "engine/storage/Preferences.h"

using engine::Preferences;

namespace {

bool wasCreated = false;

void LogUnavailable(const std::exception& error) { engine::Log::Warning("[InstanceId] unavailable: {}", error.what()); }

}  // namespace

std::string InstanceId::GetInstanceId() {
    try {
        std::string id = Preferences::GetText(InstanceIdPrefsKey);
        if (!id.empty()) return id;
        id = engine::NewGuid();
        Preferences::SetText(InstanceIdPrefsKey, id);
        Preferences::Save();
        wasCreated = true;
        return id;
    } catch (const std::exception& error) {
        LogUnavailable(error);
        return "";
    }
}

bool InstanceId::ExistedBeforeLaunch() {
    try {
        // Once GetInstanceId has run, a new id is in the store just like an old one, and only the
        // flag tells them apart. On a first launch the answer is therefore false both before and
        // after that call.
        return !wasCreated && !Preferences::GetText(InstanceIdPrefsKey).empty();
    } catch (const std::exception& error) {
        LogUnavailable(error);
        return false;
    }
}

bool InstanceId::WasCreatedThisLaunch() { return wasCreated; }
