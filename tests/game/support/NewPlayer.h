// The state that the first scene sets up for all others: a new player's profile, the skin catalogue and the event
// system.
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

/// Also registers the content, and applies the player's volumes.
inline void StartAsNewPlayer() {
    Content::Register();
    engine::SceneObject::Create("Events").Add<engine::EventSystem>();
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    AnalyticsSave::TryAddEvent("FIRST_START");  // there is no save service yet
    // The welcome gift's window would block the controls in the lobby.
    DataBase::PlayerData().progress.simpleStorage.Set(NewPlayerBonusManager::STORAGE_KEY, NewPlayerBonusData{});
    auto skins = engine::Assets::Find<CharacterSkinsStorage>("CharacterSkinsStorage");
    auto badges = engine::Assets::Find<RatingSpriteCollection>("RatingSpriteCollection");
    badges->InitCollections({{.min = 0, .max = 9999, .key = 1}});
    DataBase::SetStaticData({.characterSkinsStorage = skins, .ratingSpriteCollection = badges});
    skins->Init().Forget();
    Content::AddAudioController(engine::SceneObject::Create("Volumes")).Init();
}
