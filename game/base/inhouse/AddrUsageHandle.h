// Assets that are loaded by reference and shared by everybody who uses them.
#pragma once

#include "engine/assets/Assets.h"

#include <unordered_map>

/// Reference-counted: the last copy frees the asset. Null when it could not be loaded.
template <class T>
using AddrUsageHandle = std::shared_ptr<T>;

/// What the last copy of a handle does.
template <class T>
struct AssetRelease {
    engine::AssetReference<T> reference;
    std::shared_ptr<T> asset;
    engine::Event<engine::AssetReference<T>> released = {};

    void operator()(T*) {
        asset = nullptr;
        released.RaiseGuarded("OnRelease", reference);
    }
};

/// Raised once, when the last copy has freed the asset. Only for what LoadAsset has given.
template <class T>
engine::Event<engine::AssetReference<T>>& OnRelease(const std::shared_ptr<T>& handle) {
    return std::get_deleter<AssetRelease<T>>(handle)->released;
}

/// Joins a load of the same asset that is under way.
template <class T>
engine::Task<AddrUsageHandle<T>> LoadAsset(engine::AssetReference<T> reference) {
    static auto& handles = *new std::unordered_map<engine::AssetReference<T>, std::weak_ptr<T>>;
    engine::AssetHandle<T> load = engine::Assets::Load(reference);
    co_await load;
    const std::shared_ptr<T> asset = load.Result();
    if (!asset) engine::Log::Error("Failed to load Handle {}", reference.key);
    load.Release();
    AddrUsageHandle<T> handle = asset ? handles[reference].lock() : nullptr;
    if (asset && !handle) {
        handle = {asset.get(), AssetRelease<T>{reference, asset}};
        handles[reference] = handle;
    }
    co_return handle;
}
