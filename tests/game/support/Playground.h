// The local player's match body in a level built by the test, without a server.
#pragma once

#include "content/characters/MatchCharacters.h"
#include "content/match/GameNetwork.h"
#include "content/places/Blocks.h"
#include "content/places/Paints.h"
#include "content/scenes/MatchBasics.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "tests/game/support/Stage.h"

namespace engine::test {

class Playground : public testing::Test {
protected:
    /// With a floor at 0 unless the level has its own.
    void Enter(const std::function<void(SceneObject& place)>& build, bool hasFloor = true) {
        stage.Load([&] {
            Content::AddMatchBasics();
            Content::AddGameNetwork();  // idle, but damage zones need one
            SceneObject& place = SceneObject::Create("Place");
            if (hasFloor) Content::Add(place, Content::Colors().stone, {-Up, {200, 1, 200}});
            build(place);
        });
        AddPlayer();
    }

    void AddPlayer() {
        Content::MatchOwnCharacter.Instantiate().Get<OwnerShooterController>()->Init(nullptr);
        stage.frames.Run(2);
    }

    static OwnerShooterController& Player() { return *Scenes::FindFirst<OwnerShooterController>(); }
    static OwnerController& Body() { return Player().OwnerController(); }
    static Vector3 Feet() { return Player().Object().Position(); }
    static void Put(const Vector3& feet, float yaw = 0, float pitch = 0) { Player().Respawn(feet, yaw, pitch); }
    static void Press(const InputMotion& input) { Body().SetInputMotion(input); }
    void Run(double seconds) { stage.frames.Run(int(std::lround(seconds / 0.02))); }

    static constexpr InputButton held{.pressed = true};
    Stage stage;
};

}  // namespace engine::test
