// What the first scene leaves to all others: a new player's profile, the catalogue of skins, and fingers that are
// heard.
#pragma once

#include "content/Content.h"
#include "content/sounds/GameMixer.h"
#include "engine/assets/Assets.h"
#include "engine/ui/events/EventSystem.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/profile/AnalyticsSave.h"
#include "game/profile/DataBase.h"
#include "game/profile/records/CustomValues.h"
#include "game/skins/CharacterSkinsStorage.h"
#include "game/weapons/core/loadout/NewPlayerBonusManager.h"

/// Also makes the content known, and lets sounds follow the player's volumes.
inline void StartAsNewPlayer() {
    Content::Register();
    engine::SceneObject::Create("Events").Add<engine::EventSystem>();
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    AnalyticsSave::TryAddEvent("FIRST_START");  // nothing is there yet to save it with
    // The welcome gift's window would hold the controls in the lobby.
    DataBase::PlayerData().progress.simpleStorage.Set(NewPlayerBonusManager::STORAGE_KEY, NewPlayerBonusData{});
    auto skins = engine::Assets::Find<CharacterSkinsStorage>("CharacterSkinsStorage");
    auto badges = engine::Assets::Find<RatingSpriteCollection>("RatingSpriteCollection");
    badges->InitCollections({{.min = 0, .max = 9999, .key = 1}});
    DataBase::SetStaticData({.characterSkinsStorage = skins, .ratingSpriteCollection = badges});
    skins->Init().Forget();
    Content::AddAudioController(engine::SceneObject::Create("Volumes")).Init();
}
