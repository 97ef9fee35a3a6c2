// A flat floor with the local player at the origin, facing +z. The test adds weapons and enemies.
#pragma once

#include "content/characters/Fighter.h"
#include "content/characters/MatchCharacters.h"
#include "content/hud/MatchHud.h"
#include "content/places/Sky.h"
#include "content/scenes/MatchBasics.h"
#include "engine/render/meshes/Shapes.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/input/AutoCombatTarget.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/weapons/core/WeaponsController.h"
#include "tests/game/support/Stage.h"

namespace engine::test {

// The constructor leaves the player standing and settled, so a test can aim or move at once. It
// borrows the stage's frames, so the stage has to outlive it.
class Fight {
public:
    explicit Fight(Stage& stage) : frames(stage.frames) {
        stage.Load([] {
            Content::AddSky();
            Content::AddMatchBasics();
            Content::AddShooterHud();
            // The block is one high with its centre at -0.5, so its top lies at y = 0 and heights
            // in the tests count from the floor.
            AddBlock({0, -0.5f, 0}, {200, 1, 200});
        });
        // Starts 0.05 above the floor and settles onto it during the 15 frames below, instead of
        // starting inside it.
        player = Content::MatchOwnCharacter.Instantiate(Up * 0.05f, Identity).Get<OwnerShooterController>();
        player->Init(nullptr);
        Run(0.3);
    }

    static SceneObject& AddBlock(const Vector3& center, const Vector3& size) {
        SceneObject& block = SceneObject::Create("Block");
        block.SetPosition(center);
        block.SetLocalScale(size);
        block.Add<BoxCollider>();
        block.Add<MeshRenderer>([](MeshRenderer& renderer) {
            renderer.mesh = Shapes::Box();
            renderer.sharedMaterials = {Material::Make(Color::Rgb(0x9AA3AD))};
        });
        return block;
    }

    /// A target that can be aimed at and takes no damage.
    static Content::Fighter AddEnemy(const Vector3& feet) {
        // Inactive until the fighter is complete, so that nothing in it starts half wired. Turned
        // by 180 degrees, it faces a player at the origin.
        SceneObject& root = SceneObject::CreateInactive("Enemy");
        root.SetPose(feet, Euler(0, 180, 0));
        const Content::Fighter enemy = Content::AddFighter(root, root);
        enemy.target.SetActive(true);
        root.SetActive(true);
        return enemy;
    }

    /// A remote player without a server.
    static RemoteShooterController& AddReplica(const Vector3& feet) {
        auto& replica = *Content::MatchRemoteCharacter.Instantiate(feet, Identity).Get<RemoteShooterController>();
        replica.Init(SceneObject::CreateInactive("Shooter").Add<PlayerNetworkShooter>());
        return replica;
    }

    /// Drawn and ready.
    void Arm(WeaponKey weapon) {
        weapons().SetNewWeapons({{weapon, "Standard"}});
        // Gives the draw time to finish before a test sends an attack.
        Run(1.5);
    }

    // Counts frames of 0.02 seconds. Rounding keeps a quotient just below a whole number from
    // losing a frame.
    void Run(double seconds) { frames.Run(int(std::lround(seconds / 0.02))); }
    OwnerController& body() const { return player->OwnerController(); }
    WeaponsController& weapons() const { return *player->_weaponsController; }

    Frames& frames;
    Ref<OwnerShooterController> player;
};

}  // namespace engine::test
