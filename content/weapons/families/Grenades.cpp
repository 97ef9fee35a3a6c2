// Grenades and other throwables.
#include "content/weapons/OwnerWeapons.h"
#include "content/weapons/RemoteDesigns.h"
#include "content/weapons/WeaponFamilies.h"
#include "content/weapons/modelling/ShotEffects.h"
#include "content/weapons/modelling/WeaponLooks.h"
#include "content/weapons/projectiles/OwnerBullets.h"
#include "game/weapons/core/data/ProjectileData.h"
#include "game/weapons/kinds/throwables/Throwables.h"
#include "game/weapons/views/firstperson/HandModelsFPS.h"

using namespace engine;
using namespace engine::waves;
using namespace Modelling;
using namespace WeaponSounds;

namespace {

// clang-format off
/// With fuse, lever and pin on top of a can that is modelled along z and ends at `top`.
WeaponShape WithFuse(Solids can, float top, float radius) {
    // The can arrives lying along z, so its solids are stood up before the fuse parts join them.
    // Those parts are laid out in upright coordinates, with `top` as a height: for a `top` of 5
    // the steel block spans 4.6 to 7.4. Turning them too would lay the fuse on its side. `can` is
    // a copy, so the caller's solids stay as they were. The pin takes the slide's place in the
    // shape, which lets a move pull it out on its own.
    for (Solid& solid : can) solid = solid.Upright();
    return {
        .frame = can + Solids{Box(steel, 2.2f, -1.2f, 1.2f, top - 0.4f, top + 2.4f),
                              Slab(iron, 1.5f, {{-1.4f, top + 2.9f}, {1.8f, top + 2.9f}, {radius + 0.7f, top - 1.5f}, {radius + 0.7f, -2}, {radius + 0.2f, -2},
                                                {radius + 0.2f, top - 1.7f}, {1.5f, top + 2.3f}, {-1.4f, top + 2.3f}})},
        .slide = {{-2.6f, top + 1, 0}, {Tube(brass, top + 1, -0.15f, 0.15f, 3, 0.3f).Aside(-2.6f)}},
        .right = {{1.4f, -2.6f, 0.6f}, Identity}, .hip = {25, -19, 39}, .hipTurn = {8, -10, 8},
    };
}

// The studs reach 4.1 from the axis, and a radius of 4 puts the inner face of the lever at 4.2,
// just clear of them. Raise the radius along with the studs, or the lever sinks into the body. The
// tilted rings of studs lean 36 degrees either way from the middle one.
WeaponShape GrenadeShape() {
    return WithFuse({Lathe(shaded, 0, {{-5, 2.4f}, {-3.6f, 6}, {0, 7.6f}, {3.4f, 6}, {4.8f, 2.6f}}), Box(body, 2.2f, -1, 1, 3, 4.1f).Around(8),
                     Box(body, 1.9f, -1, 1, 3, 4.1f).Turned({-36, 0, 0}).Around(8), Box(body, 1.9f, -1, 1, 3, 4.1f).Turned({36, 0, 0}).Around(8),
                     Rod(accent, 0, 4.2f, 5.2f, 3.2f)}, 5, 4);
}

// The row of two puts a rim at each end, from -6.8 to -6 and from 4.6 to 5.4. A rim is 7.2 across,
// so 3.6 from the axis, and the lever at 3.5 + 0.2 passes just outside it.
WeaponShape SmokeGrenadeShape() {
    return WithFuse({Lathe(body, 0, {{-6.5f, 6.8f}, {5.5f, 6.8f}, {6.5f, 4}}), Rod(accent, 0, 1, 4, 7), Rod(shaded, 0, -6.8f, -6, 7.2f).Row(2, {0, 0, 11.4f})}, 6.5f, 3.5f);
}

// The upper collar ends at -4.8 + 11.2 = 6.4, which is the `top` handed to WithFuse. Change the
// two together, or the fuse floats above the can or sinks into it.
WeaponShape FlashGrenadeShape() {
    return WithFuse({Rod(body, 0, -6, 6, 5), Lathe(accent, 0, {{-6.6f, 6.2f}, {-4.8f, 6.2f}}, 6).Row(2, {0, 0, 11.2f}),
                     Box(Glow(0xFFFBE0), 1, -3.6f, -2.2f, 2, 2.55f).Row(3, {0, 0, 2.8f}).Around(6)}, 6.4f, 3);
}

// It does without WithFuse, having neither lever nor pin, and gives no slide. The round solids are
// turned upright one by one, because the rag is a slab that is already drawn upright. The bands
// are 7.15 and 7.25 wide on a bottle of 7, so that their surfaces don't coincide and flicker.
WeaponShape MolotovShape() {
    return {
        .frame = {Lathe(body, 0, {{-9, 6.2f}, {-8.4f, 7}, {3, 7}, {5.5f, 5.6f}, {7.5f, 2.9f}, {13, 2.6f}, {13, 3.2f}, {14, 3.2f}}).Upright(),
                  Rod(accent, 0, -4.5f, 1.5f, 7.15f).Upright(), Rod(red, 0, -2.2f, -0.8f, 7.25f).Upright(),
                  Slab(accent, 1.8f, {{-0.9f, 13.5f}, {-1.4f, 16.5f}, {1, 17.4f}, {3.6f, 15}, {4, 10.5f}, {2.6f, 11.5f}, {2, 14.6f}, {0.9f, 13.5f}})},
        .right = {{1.4f, -4, 0.6f}, Identity}, .hip = {27, -22, 41}, .hipTurn = {10, -10, 10},
    };
}
// clang-format on

template <class Model>
WeaponModelFPS& Thrown(const Rig& rig) {
    // The view is told which object is in the hand, and that is the rig's own shape. `Model` can
    // be any first-person view with a `_heldModel`.
    return rig.root.Add<Model>([&](Model& model) { model._heldModel = rig.shape; });
}

/// `pitch` is that of its metal; `thrown` is added to the swish of the arm.
template <class Model>
WeaponLooks PinnedLooks(WeaponShape (*shape)(), float pitch, const Wave& thrown) {
    // A click, then a faint chime half as high again 0.05 seconds later: a pitch of 1200 gives a
    // chime of 1800.
    const Wave pin = Mix({Click(pitch), Later(Louder(Chime(pitch * 1.5f, 0.06f), 0.25f), 0.05f)});
    return {.shape = shape,
            .moves = [](WeaponMoves& moves) { moves.OnThrows(); },
            .sounds = WithHandling(
                pitch, {Sound("Attack", 0.5f, Mix({Louder(Swish(2200), 0.6f), thrown})), Sound("Pin", 0.35f, pin)}),
            .grip = Grip::Throw,
            .firstPerson = Thrown<Model>,
            .thirdPerson = ThirdPerson<ThrowableModelTPS>};
}

// This one has a view of its own, ThrowableGrenadeModelFPS, where the smoke and flash grenades
// share ThrowableProjectileModelFPS.
WeaponLooks GrenadeLooks() {
    return PinnedLooks<ThrowableGrenadeModelFPS>(GrenadeShape, 1200, Louder(Chime(1900, 0.06f), 0.3f));
}

WeaponLooks SmokeGrenadeLooks() {
    return PinnedLooks<ThrowableProjectileModelFPS>(SmokeGrenadeShape, 700,
                                                    Louder(Struck(Noise(12000), 0.15f, 0.1f), 0.25f));
}

WeaponLooks FlashGrenadeLooks() {
    return PinnedLooks<ThrowableProjectileModelFPS>(FlashGrenadeShape, 1900,
                                                    Louder(Struck(Tone(2500, 5000, 0.4f), 0.15f, 0.1f), 0.15f));
}

// PinnedLooks doesn't fit here, since both views must light the rag first and the sounds differ:
// the "Pin" cue plays the flare of the rag instead of metal.
WeaponLooks MolotovLooks() {
    const Wave flare = Louder(Struck(Noise(500), 0.15f, 0.08f), 0.5f);
    // Two short gulps, the second higher, a little quieter and 0.12 seconds later.
    const Wave slosh = Mix({Louder(Zap(300, 520, 0.04f), 0.5f), Later(Louder(Zap(380, 700, 0.04f), 0.4f), 0.12f)});
    // Where the flame sits, just under the tip of the rag, which MolotovShape draws up to 17.4.
    // Move it whenever the neck or the rag changes. Being static, it can be used by the lambdas
    // below without a capture.
    static constexpr Vector3 rag{0, 17, 0.5f};
    return {.shape = MolotovShape,
            .moves = [](WeaponMoves& moves) { moves.OnThrows(); },
            .sounds = WithHandling(2400, {Sound("Attack", 0.6f, Mix({Louder(Swish(2200), 0.5f), flare})),
                                          Sound("Pin", 0.5f, flare), Sound("Draw", 0.4f, slosh)}),
            .grip = Grip::Throw,
            .firstPerson = [](const Rig& rig) -> WeaponModelFPS& {
                // The flame goes onto the shape before Thrown hands that same shape to the view as
                // the held model.
                AddFlame(rig.shape, rag);
                return Thrown<ThrowableProjectileModelFPS>(rig);
            },
            .thirdPerson = [](const Rig& rig) -> WeaponModelTPS& {
                AddFlame(rig.shape, rag);
                return ThirdPerson<ThrowableModelTPS>(rig);
            }};
}

}  // namespace

// `looks` holds a function and not its result, so shapes and sounds are built when it is called,
// while `data` and `remote` are made right here. The designated fields have to keep the order in
// which WeaponDesign declares them. The Molotov alone names a second bullet, for its flames.
std::vector<WeaponDesign> WeaponFamilies::Grenades() {
    return {
        {
            .key = WeaponKey::Grenade,
            .category = WeaponCategory::Utility,
            .looks = GrenadeLooks,
            .data = MakeData<GrenadeData>(WeaponButtons::TwoAttacks(Icon::Grenade)),
            .owner = OwnerWeapons::Plain<WeaponSpace::ExplosiveGrenade>,
            .bullets = {.owner = OwnerBullets::Grenade},
            .remote = RemoteDesigns::Grenade(),
        },
        {
            .key = WeaponKey::SmokeGrenade,
            .category = WeaponCategory::Utility,
            .looks = SmokeGrenadeLooks,
            .data = MakeData<SmokeGrenadeData>(WeaponButtons::TwoAttacks(Icon::Grenade)),
            .owner = OwnerWeapons::Plain<WeaponSpace::SmokeGrenade>,
            .bullets = {.owner = OwnerBullets::SmokeGrenade},
            .remote = RemoteDesigns::SmokeGrenade(),
        },
        {
            .key = WeaponKey::FlashGrenade,
            .category = WeaponCategory::Utility,
            .looks = FlashGrenadeLooks,
            .data = MakeData<FlashGrenadeData>(WeaponButtons::TwoAttacks(Icon::Grenade)),
            .owner = OwnerWeapons::Plain<WeaponSpace::FlashGrenade>,
            .bullets = {.owner = OwnerBullets::FlashGrenade},
            .remote = RemoteDesigns::FlashGrenade(),
        },
        {
            .key = WeaponKey::Molotov,
            .category = WeaponCategory::Utility,
            .looks = MolotovLooks,
            .data = MakeData<MolotovData>(WeaponButtons::TwoAttacks(Icon::Grenade)),
            .owner = OwnerWeapons::Plain<WeaponSpace::Molotow>,
            .bullets = {.owner = OwnerBullets::Molotov, .flame = OwnerBullets::Flame},
            .remote = RemoteDesigns::Molotov(),
        },
    };
}
