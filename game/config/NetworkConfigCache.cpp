/*
 * Stores one set of configuration texts in the preferences as a single JSON record, stamped with
 * the app version, the source address and the time. Save and Load share one key, so a new set
 * overwrites the old one whatever its address. Load hands a set back only when its stamp still
 * fits, and otherwise names the reason for the miss.
 */
#include "game/config/NetworkConfigCache.h"

#include "engine/core/Log.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/Time.h"
#include "engine/json/Records.h"
#include "engine/storage/Preferences.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"
#include "game/base/addresses/URIAddresses.h"

using engine::Log;
using engine::Preferences;

namespace {

// Save and Load must use the same dialect, because the member names in the stored text depend on
// it.
constexpr engine::JsonDialect CacheJson{.members = engine::Naming::PascalCase};

int64_t UnixNow() { return engine::UnixMilliseconds(engine::Time::Utc()) / 1000; }

// Leaves out weaponBalance, so a set without it can still be stored and loaded.
template <class Test>
bool AllRequired(const ConfigSet& configs, Test test) {
    return test(configs.playerConfig) && test(configs.roomConfig) && test(configs.gameSettings) &&
           test(configs.launchConfig);
}

}  // namespace

// Whole minutes, rounded down: 150 seconds give 2. A clock set back since the save would give a
// negative age, which becomes 0.
int64_t NetworkConfigCache::Entry::AgeMinutes() const { return std::max<int64_t>((UnixNow() - savedAtUnix) / 60, 0); }

void NetworkConfigCache::Save(const std::string& address, const ConfigSet& configs) {
    if (!AllRequired(configs, engine::IsJson)) {
        Log::Warning("[NetworkConfigCache] Загруженные конфиги не JSON, кэш не обновлён");
        return;
    }
    try {
        const Entry entry{{engine::DeviceProfile::Current().appVersion, address, UnixNow()}, configs};
        Preferences::SetText(Key, engine::WriteRecord(entry, CacheJson));
        Preferences::Save();
    } catch (const std::exception& error) {
        Log::Error("[NetworkConfigCache] Не удалось сохранить кэш конфигов: {}", error.what());
    }
}

NetworkConfigCache::Lookup NetworkConfigCache::Load(const std::string& address) {
    const std::string text = Preferences::GetText(Key);
    if (text.empty()) return {{}, MissNone};
    Entry entry;
    try {
        entry = engine::ReadRecord<Entry>(text, CacheJson);
    } catch (const engine::JsonError& error) {
        Log::Error("[NetworkConfigCache] Кэш конфигов не разобран: {}", error.what());
        return {{}, MissCorrupted};
    }
    if (!AllRequired(entry, [](auto& config) { return !engine::IsBlank(config); })) return {{}, MissCorrupted};
    if (entry.version != engine::DeviceProfile::Current().appVersion) return {{}, MissOtherVersion};
    if (!IsSameConfigSet(entry.address, address)) return {{}, MissOtherAddress};
    return {entry, ""};
}

bool NetworkConfigCache::IsSameConfigSet(const std::string& cachedAddress, const std::string& address) {
    // Both production addresses count as one source, so a set from one region still serves a start
    // in the other.
    return cachedAddress == address || (IsProductionAddress(cachedAddress) && IsProductionAddress(address));
}

bool NetworkConfigCache::IsProductionAddress(const std::string& address) {
    return address == URIAddresses::MainConfigsProdactionRU() || address == URIAddresses::MainConfigsProdactionUSA();
}
