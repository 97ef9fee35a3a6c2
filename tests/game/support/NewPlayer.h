// A new player's profile and the catalogue of skins, which every body in a scene asks for.
#pragma once

#include "content/Content.h"
#include "content/sounds/GameMixer.h"
#include "engine/assets/Assets.h"
#include "game/profile/AnalyticsSave.h"
#include "game/profile/DataBase.h"
#include "game/shop/CharacterSkinsStorage.h"
#include "game/social/RatingSpriteCollection.h"

/// Also makes the content known, and lets sounds follow the player's volumes.
inline void StartAsNewPlayer() {
    Content::Register();
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    AnalyticsSave::TryAddEvent("FIRST_START");  // nothing is there yet to save it with
    auto skins = engine::Assets::Find<CharacterSkinsStorage>("CharacterSkinsStorage");
    DataBase::SetStaticData(
        {.characterSkinsStorage = skins,
         .ratingSpriteCollection = engine::Assets::Find<RatingSpriteCollection>("RatingSpriteCollection")});
    skins->Init().Forget();
    Content::AddAudioController(engine::SceneObject::Create("Volumes")).Init();
}
