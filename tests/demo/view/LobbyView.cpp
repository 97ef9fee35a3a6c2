// The lobby through the player's camera, with other players in it: standing, running, jumping and climbing.
#include "content/characters/LobbyCharacters.h"
#include "content/scenes/LobbyScene.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/InputListeneer.h"
#include "game/match/replicas/NetworkPlayerInfo.h"
#include "game/match/replicas/RemoteLobbyController.h"
#include "game/skins/CharacterSkinSetter.h"
#include "tests/demo/view/Viewer.h"

namespace engine::test {
namespace {

/// One remote player per style of skin.
void AddCompany() {
    // Nine skins, an odd number, so the fifth stands in the middle of the row. The offset of 4 in
    // the loop depends on this count.
    const char* skins[] = {"Flamingo", "Ninja",  "Astronaut", "GoldRush", "Champion",
                           "SwatBlue", "Bandit", "Commander", "DesertFox"};
    for (int i = 0; const char* skin : skins) {
        // The counter goes up here, so aside runs from -4 to 4 while the rating below already sees
        // i from 1 to 9: the first card reads 150 and the last 1350.
        const float aside = float(i++) - 4;
        // The row bends towards negative z: the middle player stands at z -7, the outer two at x
        // -4.4 and 4.4 and z -8.2.
        auto& player =
            Content::LobbyRemoteCharacter.Instantiate({aside * 1.1f, 0, -7 - std::abs(aside) * 0.3f}, Identity);
        player.Get<RemoteLobbyController>()->ForceSetPosition(player.Position(), 180 - aside * 6);
        player.GetInChildren<CharacterSkinSetterTPS>()->SetSkin(skin);
        auto card = player.GetInChildren<NetworkPlayerInfo>();
        card->_name->SetText(skin);
        card->_ratingText->SetText(std::to_string(i * 150));
    }
}

struct Stop {
    const char* name;
    Vector3 feet;
    float yaw, pitch;
    // Held from the end of the settling frames until the picture is saved, so a runner is caught
    // in mid-run.
    InputMotion input = {};
    // How long the input lasts before the picture, turned into frames of 0.02 seconds: 1 gives 50
    // frames.
    double seconds = 0.7;
};

constexpr InputButton held{.pressed = true};
const Stop stops[] = {
    {"arrival", {0, 0, -13}, 0, 6},
    {"company", {0, 0, -9.6f}, 0, 6},
    {"walk", {-2, 0, -9}, 60, 8, {.move = {0, 1}}},
    {"run", {-6, 0, -4}, 90, 8, {.move = {0, 1}, .sprint = held}},
    {"jump", {3, 0, -9}, -30, 6, {.move = {0, 1}, .jump = held}, 0.35},
    {"crouch", {6, 0, 7}, 120, 10, {.move = {0, 1}, .crouch = held}, 0.5},
    {"climb", {6.6f, 0, 12.9f}, 0, -4, {.move = {0, 1}}, 1},
    {"terrace", {-2, 3.5f, 17}, 165, 12},
    {"club", {0, 0, 15.5f}, 10, 6},
    {"tower", {19.5f, 4, 3}, -120, 14},
    {"market", {-12, 0, 1.5f}, -80, 6},
    {"dance", {-10, 0, 6}, -50, 10},
    {"corner", {-6.8f, 0, 20}, 130, 4},
    {"tunnel", {14.3f, 0, 1.2f}, 0, 6, {.move = {0, 1}, .crouch = held}, 1.6},
    {"ramp", {-9.6f, 0, 10}, 0, 6, {.move = {0, 1}, .sprint = held}, 1.5},
    {"stairs", {9.6f, 0, 11.5f}, 0, 6, {.move = {0, 1}}, 1.5},
    {"front", {-14, 0, -2}, 200, 4, {.move = {0, -1}}, 0.8},
};

const View lobby("lobby", [](Viewer& viewer) {
    Frames& frames = viewer.stage.frames;
    Scenes::Load(Content::OfflineLobbySceneName);
    // The stops below go through the player's components, so nothing may touch them until the
    // scene has made the player.
    frames.RunUntil([] { return bool(PlayerLobbyComponents::Instance()); });
    frames.Run(50);
    AddCompany();
    for (const Stop& stop : stops) {
        if (!viewer.Wants(stop.name)) continue;
        // Input outlives a stop. Without this reset the player would walk away from the new place
        // during the 30 frames meant for settling.
        InputListeneer::SetInputMotion({});
        PlayerComponents::Instance()->_ownerController->Respawn(stop.feet, stop.yaw, stop.pitch);
        frames.Run(30);
        InputListeneer::SetInputMotion(stop.input);
        frames.Run(int(stop.seconds / 0.02));
        viewer.Save(stop.name);
    }
});

}  // namespace
}  // namespace engine::test
