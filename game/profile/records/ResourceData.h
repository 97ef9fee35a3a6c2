// The player's balances, one for each currency ever received. None of the operations saves.
#pragma once

#include "engine/core/Event.h"
#include "engine/text/TimeText.h"
#include "game/base/terms/Resource.h"

#include <map>
#include <optional>

struct ResourceData {
    std::map<ResourceType, int32_t> resources;

    /// Refuses amounts below 1. A balance saturates instead of overflowing.
    void Add(ResourceType type, int32_t amount);
    void Add(const Resource& resource) { Add(resource.type, resource.amount); }
    /// A price below 0 is never paid.
    bool TrySpend(ResourceType type, int32_t amount);
    bool TrySpend(const Resource& price) { return TrySpend(price.type, price.amount); }

    /// A currency that was never received is not enough, even for 0.
    bool HasEnough(ResourceType type, int32_t amount) const;
    bool HasEnough(const Resource& resource) const { return HasEnough(resource.type, resource.amount); }
    int32_t GetAmmount(ResourceType type) const { return TryGet(type).value_or(0); }
    bool Contains(ResourceType type) const { return resources.contains(type); }
    std::optional<int32_t> TryGet(ResourceType type) const;
    /// Throws std::out_of_range for a currency that was never received.
    int32_t operator[](ResourceType type) const { return resources.at(type); }

    engine::Event<> OnResourcesChangedEvent;
};
BOOST_DESCRIBE_STRUCT(ResourceData, (), (resources))

/// How much of the daily gift of soft currency was taken.
struct DailyResourceData {
    struct ResourceData {
        int32_t collectedCount = 0;                                ///< since the last reset
        engine::UtcTime dateLastCollected = engine::EarliestTime;  ///< midnight of the day of the last reset
    };

    ResourceData obolin;
};
BOOST_DESCRIBE_STRUCT(DailyResourceData::ResourceData, (), (collectedCount, dateLastCollected))
BOOST_DESCRIBE_STRUCT(DailyResourceData, (), (obolin))
