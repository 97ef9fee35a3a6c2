/*
 * Replays jump pads and portals that other players place. Each weapon makes its pad or its two
 * portals once, in Init, and keeps them inactive. An attack sets their network indexes and
 * launches a bullet: the pad is handed to that bullet, while a portal is opened by OnOpenPortal
 * when the bullet raises its event.
 */
#include "game/weapons/views/remoteweapons/PlacersRemote.h"

#include "engine/math/Random.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/views/effects/Portals.h"
#include "game/weapons/views/remotebullets/RayBulletsRemote.h"
#include "game/world/interaction/JumpPad.h"

using namespace engine;

// Jump pad

JumpPad& JumpPadPlacerRemote::MakePad(const JumpPadPlacerData& data, SceneObject* parent) {
    JumpPad& pad = *data.jumpPadTemplate->Instantiate(parent).Get<JumpPad>();
    pad.Object().SetActive(false);
    pad.SetTossHeight(data.tossHeight);
    return pad;
}

void JumpPadPlacerRemote::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    LaunchingWeaponRemote::Init(key, std::move(data));
    // Without a parent the pad doesn't move with the weapon. It isn't destroyed with it either,
    // which is why OnDestroy does that.
    _jumpPad = MakePad(DataAs<JumpPadPlacerData>(), nullptr);
}

void JumpPadPlacerRemote::Attack(int32_t, const Attacker&, Vectors vectors) {
    OnAttackEvent.Raise();
    if (vectors.size() < 4 || !_jumpPad) return;
    _jumpPad->SetNetworkIndex(int32_t(vectors[3].x));
    // The bullet starts from the second vector, the pad's position. It gets the same pad at every
    // attack, so a placer has no more than one.
    auto& bullet = GetBullet<BulletJumpPadPlacerRemote>(vectors[1]);
    bullet.SetJumpPad(*_jumpPad);
    ApplyProjectileSkin(*_jumpPad);
    bullet.Launch(vectors);
}

void JumpPadPlacerRemote::OnDestroy() {
    LaunchingWeaponRemote::OnDestroy();
    if (_jumpPad) _jumpPad->Object().Destroy();
}

// Portals

PortalModel& PortalGunRemote::MakePortal(SceneObject* parent) const {
    SceneObject& portal = _portalPrefab->Instantiate(parent);
    portal.SetActive(false);
    return *portal.Get<PortalModel>();
}

SpriteRef PortalGunRemote::GetPortalImage(const WeaponSkinData* skin) const {
    const auto* portals = dynamic_cast<const PortalGunSkinData*>(skin);
    // A null skin, another weapon's skin or one without this image falls back to the default.
    return portals && portals->enemyPortal ? portals->enemyPortal : _defaultPortalSkin->enemyPortal;
}

void PortalGunRemote::Open(PortalModel& portal, const Vector3& position, const Vector3& normal,
                           const WeaponSkinData* skin) const {
    // The portal's forward direction follows the normal, so it faces away from the surface.
    portal.Object().SetPose(position, LookRotation(normal));
    portal.Object().SetActive(true);
    portal.SetActivePortal(GetPortalImage(skin), false);
}

void PortalGunRemote::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    LaunchingWeaponRemote::Init(key, std::move(data));
    for (auto& portal : _portals) portal = MakePortal(nullptr);
}

void PortalGunRemote::SetSkinData(AddrUsageHandle<WeaponSkinData> skin) {
    // Stored before the loop, which reads the image from it. Before Init there are no portals to
    // update, but OnOpenPortal uses the stored skin later.
    _portalSkinHandle = std::move(skin);
    for (const auto& portal : _portals) {
        if (portal) portal->SetImage(GetPortalImage(_portalSkinHandle.get()));
    }
}

void PortalGunRemote::Attack(int32_t, const Attacker& attackKey, Vectors vectors) {
    OnAttackEvent.Raise();
    if (vectors.size() < 4) return;
    // For a shot that missed, the server doesn't check that the index fits an integer.
    if (const float first = vectors[3].y; first >= 1 && first <= 2e9f) {
        // A first index of 41 numbers the portals 41 and 42. The upper limit leaves room for the
        // added slot within a 32-bit integer; a value out of range keeps the earlier indexes.
        for (int slot : {0, 1}) {
            if (_portals[slot]) _portals[slot]->SetNetworkIndex(int(first) + slot);
        }
    }
    auto& shot = GetBullet<BulletPortalGunRemote>(vectors[0], attackKey);
    // Subscribed before the launch, so that an event raised during it is heard.
    shot.OnOpenPortalEvent.Subscribe(*this, [this](int slot, auto hitData) { OnOpenPortal(slot, hitData); });
    // Whatever isn't exactly 1 counts as slot 0, so the slot is a valid index into _portals.
    shot.LaunchOverride(vectors[0], vectors[1], vectors[2], vectors[3].x == 1 ? 1 : 0);
}

void PortalGunRemote::OnOpenPortal(int portalIndex, const WeaponSpace::HitToGroundData& hitData) {
    // A shot that hit nothing is shown as a bullet but opens no portal.
    if (!hitData.IsHited() || !_portals[portalIndex]) return;
    const float lift = Random::Shared().Range(0.01f, 0.02f);  // so that portals on one wall don't flicker
    Open(*_portals[portalIndex], hitData.endPoint + hitData.normal * lift, hitData.normal, _portalSkinHandle.get());
}

void PortalGunRemote::OnDestroy() {
    LaunchingWeaponRemote::OnDestroy();
    _portalSkinHandle.reset();
    for (const auto& portal : _portals) {
        if (portal) portal->Object().Destroy();
    }
}
