/*
 * Changes and reads the balances; Add and TrySpend raise the event after a change, and a refused
 * amount touches nothing.
 */
#include "game/profile/records/ResourceData.h"

void ResourceData::Add(ResourceType type, int32_t amount) {
    if (amount < 1) {
        engine::Log::Error("Invalid amount: must be greater than zero");
        return;
    }
    int32_t& balance = resources[type];
    // The sum is formed in 64 bits and then capped: 2147483000 plus 1000 gives 2147483647.
    balance = int32_t(std::min<int64_t>(int64_t(balance) + amount, std::numeric_limits<int32_t>::max()));
    OnResourcesChangedEvent.Raise();
}

bool ResourceData::TrySpend(ResourceType type, int32_t amount) {
    // HasEnough also proves that the entry exists, so operator[] below cannot create one.
    if (amount < 0 || !HasEnough(type, amount)) return false;
    resources[type] -= amount;
    OnResourcesChangedEvent.Raise();
    return true;
}

bool ResourceData::HasEnough(ResourceType type, int32_t amount) const {
    auto balance = TryGet(type);
    return balance && *balance >= amount;
}

std::optional<int32_t> ResourceData::TryGet(ResourceType type) const {
    auto place = resources.find(type);
    return place == resources.end() ? std::nullopt : std::optional(place->second);
}
