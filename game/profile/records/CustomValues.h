// The typed operations of CustomDataStorage.
#pragma once

#include "engine/json/Records.h"
#include "engine/text/Unicode.h"
#include "game/profile/records/CustomDataStorage.h"

namespace profile {

// Set writes and Get reads with this one dialect; changing it would leave texts already stored
// under the former member names.
inline constexpr engine::JsonDialect CustomJson{.members = engine::Naming::PascalCase};

inline void CheckKey(const std::string& key) {
    if (engine::IsBlank(key)) throw std::invalid_argument("Key cannot be null or empty. (key)");
}

}  // namespace profile

template <class T>
void CustomDataStorage::Set(const std::string& key, const T& value) {
    profile::CheckKey(key);
    data[key] = engine::WriteRecord(value, profile::CustomJson);
}

template <class T>
std::optional<T> CustomDataStorage::TryGet(const std::string& key) const {
    profile::CheckKey(key);
    // None means a missing key. A stored text that does not fit T still throws out of Get.
    return Contains(key) ? std::optional(Get<T>(key)) : std::nullopt;
}

template <class T>
T CustomDataStorage::Get(const std::string& key) const {
    // A blank key is not refused here as in Set; it is looked up like another.
    auto place = data.find(key);
    if (place == data.end()) {
        throw std::out_of_range(fmt::format("[CustomDataStorage] Data with key '{}' was not found.", key));
    }
    try {
        return engine::ReadRecord<T>(place->second, profile::CustomJson);
    } catch (const engine::JsonError&) {
        // The JsonError stays nested inside, so the cause can still be unwrapped.
        std::throw_with_nested(std::logic_error(fmt::format(
            "[CustomDataStorage] Cannot deserialize data with key '{}' as '{}'.", key, engine::ShortTypeName<T>())));
    }
}

template <class T>
T CustomDataStorage::GetOrNew(const std::string& key) const {
    // T must be default constructible, and the new value is not stored.
    return TryGet<T>(key).value_or(T{});
}
