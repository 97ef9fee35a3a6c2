// Names an asset of a type without loading it. Two references with the same key mean the same asset.
#pragma once

#include <functional>
#include <string>
#include <utility>

namespace engine {

template <class T>
struct AssetReference {
    std::string key;

    AssetReference() = default;
    explicit AssetReference(std::string key) : key(std::move(key)) {}

    /// Whether there is a key at all; the asset may still be missing.
    bool IsValid() const { return !key.empty(); }

    friend bool operator==(const AssetReference&, const AssetReference&) = default;
};

}  // namespace engine

template <class T>
struct std::hash<engine::AssetReference<T>> {
    size_t operator()(const engine::AssetReference<T>& reference) const {
        return std::hash<std::string>{}(reference.key);
    }
};
