/*
 * Sets up a scene with the local player and drives his weapons as the buttons would. NewScene
 * builds the floor and the player and subscribes to what the weapons report, and Carry then hands
 * him weapons and empties the record of sent attacks. Button changes go through Hold, which works
 * out the edges, and Send, which runs a frame. Targets and walls are plain boxes set at world
 * positions.
 */
#include "tests/game/weapons/support/ArmedPlayer.h"

#include "content/characters/MatchCharacters.h"
#include "content/hud/MatchHud.h"
#include "content/scenes/MatchBasics.h"
#include "engine/physics/Layers.h"
#include "engine/render/cameras/Camera.h"

namespace engine::test {

float Victim::Total() const {
    float total = 0;
    for (const Damage& hit : hits) total += hit.value;
    return total;
}

void ArmedPlayer::NewScene() {
    stage.Load([] {
        Content::AddMatchBasics();
        Content::AddShooterHud();
        // One metre thick with its middle at -0.5, so the floor's surface is at y 0.
        AddWall({0, -0.5f, 0}, {400, 1, 400});
    });
    player = Content::MatchOwnCharacter.Instantiate(Zero, Identity).GetInChildren<OwnerShooterController>();
    player->Init(nullptr);
    weapons = player->_weaponsController;
    weapons->OnRunPermissionChanged.SubscribeForever([this](bool may) { mayRun = may; });
    weapons->OnAttackEvent.SubscribeForever([this](WeaponKey, int id, uint32_t index, const auto& vectors) {
        sent.push_back({id, index, vectors, Time::Now()});
    });
    // Buttons still down in the last scene must not reach the new player as held.
    _held = {};
    mayRun = true;
    Wait(0.2);
}

WeaponOwner& ArmedPlayer::Carry(const std::vector<WeaponKey>& keys) {
    std::vector<WeaponId> ids;
    for (WeaponKey key : keys) ids.push_back({key, "Standard"});
    weapons->SetNewWeapons(ids);
    EXPECT_TRUE(WaitFor(WeaponState::ReadyToAttack));
    // Cleared after the wait, so whatever was sent while equipping is gone and tests can count
    // from zero. NewScene does not clear the list itself.
    sent.clear();
    return Weapon();
}

Vector3 ArmedPlayer::Eye() { return Camera::Main()->Object().Position(); }

void ArmedPlayer::Look(float yaw, float pitch) {
    // Passes the current position back in, so only the angles change. The wait gives the camera,
    // which Eye reads, time to follow.
    Body().ForceSetPosition(Body().MotionIndicators().PositionData().position, yaw, pitch);
    Wait(0.1);
}

// The box is 0.1 thick, and adding half of that puts its front at the distance asked for. The
// direction is the world's z and not the player's view, so a turned player does not face this
// target.
Victim& ArmedPlayer::AddVictim(float distance) { return AddVictim(Eye() + Forward * (distance + 0.05f), {3, 3, 0.1f}); }

Victim& ArmedPlayer::AddVictim(const Vector3& middle, const Vector3& size) {
    // Inactive until the hit box, the owner and the subscription are in place, so that they all
    // start together.
    SceneObject& root = SceneObject::CreateInactive("Victim");
    root.SetPosition(middle);
    SceneObject& part = SceneObject::Create("Body", &root);
    part.SetLayer(Layers::Named("Hit Box"));
    part.Add<BoxCollider>().SetSize(size);
    part.Add<HitBox>();
    Victim& victim = root.Add<Victim>();
    root.Add<HitBoxesOwner>().OnAttackedEvent.Subscribe(
        victim, [&victim](const AttackResult& hit) { victim.hits.push_back(hit.damage); });
    root.SetActive(true);
    return victim;
}

SceneObject& ArmedPlayer::AddWall(const Vector3& middle, const Vector3& size) {
    SceneObject& wall = SceneObject::Create("Wall");
    wall.SetPosition(middle);
    wall.Add<BoxCollider>().SetSize(size);
    return wall;
}

void ArmedPlayer::Hold(bool attack, bool alt) {
    // The first two values mark the frame of a change: going up gives true, false, false and going
    // down false, true, true. A button that stays down gives false, false, true.
    auto edge = [](const InputButton& was, bool is) { return InputButton{was.pressed && !is, !was.pressed && is, is}; };
    const InputWeapons change{.attack = edge(_held.attack, attack), .altAction = edge(_held.altAction, alt)};
    _held.attack.pressed = attack;
    _held.altAction.pressed = alt;
    Send(change);
}

void ArmedPlayer::Tap(bool alt) {
    const InputWeapons before = _held;
    // The other button keeps its state: with attack held, Tap(true) sends both down and then
    // attack alone. Tapping a button that is already held changes nothing, as no edge arises.
    Hold(!alt || before.attack.pressed, alt || before.altAction.pressed);
    Hold(before.attack.pressed, before.altAction.pressed);
}

void ArmedPlayer::AttackOnce() {
    sent.clear();
    Hold(true);
    // A gun sends during this wait. A throw does not, so the wait runs out, and the attack comes
    // in the one after the release.
    WaitUntil([&] { return !sent.empty(); }, 1.5);
    Release();
    WaitUntil([&] { return !sent.empty(); }, 1);
}

void ArmedPlayer::PressReload() {
    InputWeapons input = _held;
    input.recharge = true;
    Send(input);
}

// The edges of a change last for one frame. Afterwards the held state is sent without them, or a
// single press would count again. The frame in between can kill the player, hence the second
// check.
void ArmedPlayer::Send(const InputWeapons& input) {
    if (player->IsAlive()) weapons->UpdateInput(input);
    Wait(frame);
    if (player->IsAlive()) weapons->UpdateInput(_held);
}

}  // namespace engine::test
