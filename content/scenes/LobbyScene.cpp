#include "content/scenes/LobbyScene.h"

#include "engine/physics/Collider.h"
#include "game/match/MonoRoomLobby.h"

using namespace engine;

void Content::BuildLobbyScene() {
    SceneObject& ground = SceneObject::Create("Ground");
    ground.SetPosition({0, -0.5f, 0});
    ground.Add<BoxCollider>([](BoxCollider& box) { box.SetSize({60, 1, 60}); });

    SceneObject& spawn = SceneObject::Create("Spawn");
    SceneObject::Create("Room").Add<MonoRoomLobby>([&](MonoRoomLobby& room) { room._spawnPosirion = spawn; });
}
