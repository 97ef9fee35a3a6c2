// The look of a player's body, and how players obtain it.
#pragma once

#include "game/skins/WeaponSkinData.h"

enum class CharacterPartHeadType : int32_t {
    Standard = 0,
    VersionA = 1,
    VersionB = 2,
    VersionC = 3,
    VersionD = 4,
    VersionF = 5,
    VersionG = 6,
    VersionH = 7,
    VersionI = 8,
};
BOOST_DESCRIBE_ENUM(CharacterPartHeadType, Standard, VersionA, VersionB, VersionC, VersionD, VersionF, VersionG,
                    VersionH, VersionI)

enum class CharacterPartBootsType : int32_t { Standard = 0, VersionA = 1, VersionB = 2 };
BOOST_DESCRIBE_ENUM(CharacterPartBootsType, Standard, VersionA, VersionB)

struct CharacterSkinData {
    std::string key;  ///< also the localisation key of the skin's name
    engine::SpriteRef sprite;

    engine::MaterialRef jacket;
    engine::MaterialRef arms;
    engine::MaterialRef legs;
    engine::MaterialRef armsFPS;
    CharacterPartHeadType headType = CharacterPartHeadType::Standard;
    engine::MaterialRef head;  ///< null: the head keeps its own
    CharacterPartBootsType bootsType = CharacterPartBootsType::Standard;
    engine::MaterialRef boots;  ///< null: the boots keep their own

    SkinUnlockType unlockType = SkinUnlockType::Purchase;
    Resource price;
    std::string inscription;  ///< shown as it stands
    int32_t rewardCount = 0;
};
