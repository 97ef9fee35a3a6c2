// Assets that are loaded by reference and shared by everybody who uses them.
#pragma once

#include "engine/assets/Assets.h"

/// Reference-counted: the last copy frees the asset. Null when it could not be loaded.
template <class T>
using AddrUsageHandle = std::shared_ptr<T>;

/// Joins a load of the same asset that is under way.
template <class T>
engine::Task<AddrUsageHandle<T>> LoadAsset(engine::AssetReference<T> reference) {
    engine::AssetHandle<T> load = engine::Assets::Load(reference);
    co_await load;
    AddrUsageHandle<T> asset = load.Result();
    if (!asset) engine::Log::Error("Failed to load Handle {}", reference.key);
    load.Release();
    co_return asset;
}
