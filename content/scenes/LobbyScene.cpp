#include "content/scenes/LobbyScene.h"

#include "content/characters/LobbyCharacters.h"
#include "content/scenes/LobbyPlace.h"
#include "content/sounds/LobbySounds.h"
#include "content/sounds/WorldSounds.h"
#include "content/ui/AdBreakOverlay.h"
#include "content/ui/PlayerStrip.h"
#include "content/ui/SceneUi.h"
#include "content/ui/TouchControls.h"
#include "engine/audio/AudioListener.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "game/ads/AdBreakController.h"
#include "game/character/FirstStart.h"
#include "game/character/SinglePlayerLobbyInitialization.h"
#include "game/character/camera/PlayerCamera.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/match/scenes/MonoRoomLobby.h"

using namespace engine;

namespace {

void AddSky() {
    Environment& around = Environment::Current() = {};
    around.sky = std::make_shared<Material>(Shader::Find("Sky"));
    around.sky->SetColor(SkyProperty::Top, Color::Rgb(0x2F7FD6));
    around.sky->SetColor(SkyProperty::Horizon, Color::Rgb(0xBFE3F7));
    around.sky->SetColor(SkyProperty::Ground, Color::Rgb(0x7FB4D9));
    around.fogColor = Color::Rgb(0xBFE3F7);
    around.ambientIntensity = 1.35f;
    around.shadowColor = Color::Rgb(0x8497BE);
    around.fogStart = 45;
    around.fogEnd = 190;

    SceneObject& sun = SceneObject::Create("Sun");
    sun.SetRotation(Euler(46, 38, 0));
    sun.Add<Light>([](Light& light) {
        light.kind = LightKind::Sun;
        light.color = Color::Rgb(0xFFF0D6);
        light.intensity = 1.4f;
    });
}

void AddCamera() {
    SceneObject& eye = SceneObject::Create("Main Camera");
    eye.tag = Camera::MainTag;
    eye.Add<Camera>();
    const Ref<AudioListener> ear = eye.Add<AudioListener>();
    SceneObject::Create("Player Camera").Add<PlayerCamera>([&](PlayerCamera& camera) { camera._audioListener = ear; });
}

/// All but who comes there. Returns where players begin.
SceneObject& Build() {
    AddSky();
    AddCamera();
    SceneObject::Create("Controls").Add<LobbyStateController>();
    SceneObject::Create("First Start").Add<FirstStart>();
    Content::AddWorldSounds();
    Content::AddPlayerStrip(Content::AddSceneUi().screen);
    Content::AddLobbyTouchControls();
    Content::AddAdBreak().Object().Add<AdBreakLobbyController>();
    Content::BuildLobbyPlace(SceneObject::Create("Place"));
    Content::AddLobbySounds();
    SceneObject& spawn = SceneObject::Create("Spawn");
    spawn.SetPosition(Content::LobbySpawn);
    return spawn;
}

}  // namespace

void Content::BuildLobbyScene() {
    SceneObject& spawn = Build();
    SceneObject::Create("Room").Add<MonoRoomLobby>([&](MonoRoomLobby& room) { room._spawnPosirion = spawn; });
}

void Content::BuildOfflineLobbyScene() {
    SceneObject& spawn = Build();
    SceneObject::Create("Player").Add<SinglePlayerLobbyInitialization>([&](SinglePlayerLobbyInitialization& player) {
        player._ownerCharacter = &LobbyOwnCharacter;
        player._spawnPoint = spawn;
    });
}
