// The catalogue of character skins. Its order defines the network indices, so all clients and servers share it.
#pragma once

#include "game/base/inhouse/AddrUsageHandle.h"
#include "game/skins/CharacterSkinData.h"

#include <map>
#include <memory>

/// The tabs of the shop. Their names are also keys of texts.
enum class CSkinCategoryType : int32_t { Color = 0, Special = 1, SWAT = 2, Terrorist = 3, Military = 4 };
BOOST_DESCRIBE_ENUM(CSkinCategoryType, Color, Special, SWAT, Terrorist, Military)

class CharacterSkinsStorage : public std::enable_shared_from_this<CharacterSkinsStorage> {
public:
    using Skin = AddrUsageHandle<CharacterSkinData>;

    struct ItemReferences {
        std::string key;
        engine::AssetReference<CharacterSkinData> reference;
    };
    struct CharacterSkinsCategoryContainer {
        CSkinCategoryType type = CSkinCategoryType::Color;
        engine::SpriteRef sprite;
        std::vector<ItemReferences> itemsReferences;
    };

    // Set by the content
    std::vector<CharacterSkinsCategoryContainer> categories;

    /// Loads every skin and keeps them. Never fails; what cannot be loaded is logged and left out.
    engine::Task<> Init();
    bool IsLoaded() const { return _isLoaded; }
    void ReleaseLoadedSkins();

    // These wait while the skin may still be loading. A missing skin is logged and returns null.

    engine::Task<Skin> GetSkinAsync(std::string key, engine::CancellationToken token = {});
    engine::Task<Skin> GetSkinAsync(int index, engine::CancellationToken token = {});
    engine::Task<std::vector<Skin>> GetSkinsAsync(CSkinCategoryType category, engine::CancellationToken token = {});

    // Indices run across all categories, including skins that failed to load. These work at any time.

    /// 0, with an error in the log, for an unknown key.
    int GetIndexOfKey(std::string_view key) const;
    /// Empty, with an error in the log, when there is no such index.
    std::string GetKeyOfIndex(int index) const;
    CSkinCategoryType GetCategoryType(std::string_view key) const;
    engine::SpriteRef GetCategorySprite(CSkinCategoryType category) const;
    std::vector<CSkinCategoryType> GetAllCategories() const;

private:
    void Keep(CSkinCategoryType category, const ItemReferences& item, Skin skin);

    bool _isLoaded = false;
    std::map<CSkinCategoryType, std::vector<std::string>> _loadedCategoryKeys;
    std::map<std::string, Skin, std::less<>> _loadedSkinHandles;
};
