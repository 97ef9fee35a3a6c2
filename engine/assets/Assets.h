// Every asset that the game can load, by key or label. Content registers each with a function that makes it:
//
//     Assets::Register<WeaponSkinData>("Skins/Bow/Standard", {"Weapon Skin"}, [] {
//         auto skin = std::make_shared<WeaponSkinData>();
//         skin->price = 300;
//         return skin;
//     });
#pragma once

#include "engine/assets/AssetHandle.h"
#include "engine/assets/AssetReference.h"
#include "engine/scene/Scenes.h"

#include <string>
#include <typeindex>
#include <vector>

namespace engine {

using AssetList = std::vector<std::shared_ptr<void>>;

/// Faults that a test injects into the loads of a key or label.
struct AssetTrial {
    bool isStalled = false;  ///< the loads hang until this is cleared
    bool fails = false;
    int64_t downloadBytes = 0;
};

class Assets {
public:
    /// The function returns a shared pointer, or a reference to an object that lives as long as the process. Throws
    /// when the key is taken.
    template <class T, class Make>
    static void Register(std::string key, std::vector<std::string> labels, Make make) {
        Add(std::move(key), typeid(T), std::move(labels), [make]() -> std::shared_ptr<void> {
            if constexpr (std::is_reference_v<decltype(make())>) {
                T& asset = make();
                return {std::shared_ptr<void>(), const_cast<std::remove_const_t<T>*>(&asset)};
            } else {
                return std::const_pointer_cast<std::remove_const_t<T>>(std::shared_ptr<T>(make()));
            }
        });
    }

    // Loads end in a later frame than they begin. All loads of one asset share it, and the last release frees it.

    template <class T>
    static AssetHandle<T> Load(const AssetReference<T>& reference) {
        return AssetHandle<T>(Load(reference.key, typeid(T)));
    }
    /// Everything with that label, in the order of registration.
    static AssetHandle<AssetList> LoadLabel(const std::string& label);
    static AssetHandle<int64_t> DownloadSize(const std::string& label);
    static AssetHandle<AssetList> Download(const std::string& label);

    /// Adds a scene to the open ones. Its key is the scene's name.
    static AssetHandle<Scene> LoadScene(const AssetReference<Scene>& reference);
    /// Releases the handle as well.
    static Task<> UnloadScene(AssetHandle<Scene> handle);

    // Built-in assets are available synchronously.

    /// Null when there is none of that type under the path.
    template <class T>
    static std::shared_ptr<T> Find(const std::string& path) {
        return std::static_pointer_cast<T>(Find(path, typeid(T)));
    }
    /// All of a type below a folder, in the order of registration.
    template <class T>
    static std::vector<std::shared_ptr<T>> FindAll(const std::string& folder) {
        std::vector<std::shared_ptr<T>> assets;
        for (auto& asset : FindAll(folder, typeid(T))) assets.push_back(std::static_pointer_cast<T>(asset));
        return assets;
    }

    static AssetTrial& Trial(const std::string& keyOrLabel);

private:
    using Make = std::function<std::shared_ptr<void>()>;

    static void Add(std::string key, std::type_index type, std::vector<std::string> labels, Make make);
    static std::shared_ptr<detail::AssetLoad> Load(const std::string& key, std::type_index type);
    static std::shared_ptr<void> Find(const std::string& path, std::type_index type);
    static AssetList FindAll(const std::string& folder, std::type_index type);
};

}  // namespace engine
