// The look of a weapon and of its shots, and how players obtain it.
#pragma once

#include "engine/assets/AssetReference.h"
#include "engine/draw/Sprite.h"
#include "engine/render/Material.h"
#include "game/base/terms/Resource.h"
#include "game/base/terms/WeaponId.h"

#include <vector>

enum class SkinUnlockType : int32_t {
    Purchase = 0,  ///< for its price
    Other = 1,     ///< not in the shop, which shows the inscription
    Reward = 2,    ///< for points, one for each rewarded ad
};
BOOST_DESCRIBE_ENUM(SkinUnlockType, Purchase, Other, Reward)

/// The materials for one set of renderers, one for each of their parts.
struct SkinMaterials {
    std::vector<engine::MaterialRef> materials;
};

struct WeaponSkinData {
    virtual ~WeaponSkinData() = default;

    std::string key;
    WeaponKey weaponKey = WeaponKey::None;
    engine::SpriteRef sprite;
    SkinUnlockType unlockType = SkinUnlockType::Purchase;
    Resource price;
    std::string inscription;  ///< key of a text
    int32_t rewardCount = 0;  ///< points needed
    std::vector<SkinMaterials> skinRenderMaterials;
    std::vector<SkinMaterials> bulletSkinRenderMaterials;

    WeaponId Id() const { return {weaponKey, key}; }
};

struct PortalGunSkinData : WeaponSkinData {
    engine::SpriteRef firstPlayerPortal;
    engine::SpriteRef secondPlayerPortal;
    engine::SpriteRef enemyPortal;

    const engine::SpriteRef& GetPlayerPortal(int index) const {
        return index == 0 ? firstPlayerPortal : secondPlayerPortal;
    }
};

/// A skin's place in the weapon's list is its index on the network.
struct WeaponSkinDataReferences {
    std::string key;
    engine::AssetReference<WeaponSkinData> reference;
};
