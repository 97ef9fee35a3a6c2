// The bodies of a match: how they hold weapons, aim, freeze and fall, and what the player's own screen shows.
#include "game/character/death/HitFeedback.h"
#include "game/character/health/HitMarker.h"
#include "game/character/view/PlayerFreezeController.h"
#include "game/character/view/ViewChanger.h"
#include "tests/demo/view/Viewer.h"
#include "tests/game/character/Fight.h"

namespace engine::test {

// Stages a row of armed figures and the player's own view, and saves a picture at each step of one
// continuous fight. AddArmed places a replica with a weapon and a skin picked from the weapon's
// number; the view then changes poses, health and camera between pictures. Each step starts from
// the state the last one left, so their order matters.
static RemoteShooterController& AddArmed(WeaponKey weapon, const Vector3& feet, float yaw, float pitch = 0) {
    RemoteShooterController& replica = Fight::AddReplica(feet);
    replica.SI_ForceSetPosition(feet, yaw, pitch);
    replica.SI_SetSkin(int(weapon) % 12);
    replica.SI_SetWeaponSet(std::vector<NetworkWeaponId>{{weapon, 0}});
    return replica;
}

static const View figures("figure", [](Viewer& viewer) {
    Fight fight(viewer.stage);
    // Time passes even when the picture is not wanted, so leaving some out does not change those
    // that follow.
    const auto save = [&](const char* name, double after) {
        fight.Run(after);
        if (viewer.Wants(name)) viewer.Save(name);
    };
    using enum WeaponKey;
    std::vector<Ref<RemoteShooterController>> row;
    // Seven figures, 1.2 apart, from -3.6 to 3.6. Later steps address them by their place in this
    // list.
    for (float x = -3.6f; WeaponKey weapon : {M16, P226, RPG, Minigun, Bow, Scythe, Fists}) {
        row.push_back(AddArmed(weapon, {x, 0, 3.6f}, 135));
        x += 1.2f;
    }
    save("Grips", 1.5);

    for (float pitch = -60; const auto& replica : row) {
        // Pitch rises by 20 a figure, from -60 to 60, so one picture covers the whole range.
        replica->SI_ForceSetPosition(replica->Object().Position(), 110, pitch);
        pitch += 20;
    }
    row[1]->SetUpPlayerState(std::vector<PlayerState>{{PlayerState::Frozen}});
    row[4]->SI_ChangePlayerData({.position = row[4]->Object().Position()},
                                {.isCrouch = true, .position = row[4]->Object().Position(), .yRotation = 110});
    save("Aiming", 0.6);

    fight.Arm(M16);
    // Spares the frozen figure, 1, and the crouching one, 4.
    for (int i : {0, 2, 3, 5, 6}) row[i]->SI_Die();
    save("Falling", 0.3);
    AddArmed(M16, {1, 0, 25}, 180)._textDMG->UpdateDmg({48, true});
    row[4]->_textDMG->UpdateDmg({24});
    fight.player->ApplayDamage({{60}, {9, 0, 3}}, 7);
    Scenes::FindAll<HitMarker>().front()->Play(false);
    save("Hurt", 0.12);
    RemoteShooterController& inside = AddArmed(P226, Zero, 0);
    save("Inside Another", 1.5);
    // Removed before the camera moves out, or it would stand inside the player in the third-person
    // picture.
    inside.Destroy();
    ViewChanger::SetView(ViewType::TPS);
    save("Third Person", 3);
    PlayerShooterComponents::Instance()->_playerFreezeController->FreezeIntoIceBlock(5);
    save("Frozen", 0.1);
    // Back to first person, so that the death is seen through the player's own eyes.
    ViewChanger::SetView(ViewType::FPS);
    fight.player->SI_Die();
    save("Dead", 2);
});

}  // namespace engine::test
