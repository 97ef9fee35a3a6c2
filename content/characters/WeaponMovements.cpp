/*
 * Computes the arm movements of a figure that holds a weapon, without recorded animation. A grip
 * gives both hands a home position, a movement function shifts them according to the clip's phase
 * from 0 to 1, and Reach bends the arms to fit. Clip binds a grip and a movement into an animation
 * clip. Set returns such clips for one grip, while Layer builds the state machine that plays them,
 * driven by the animator's UseGun and AttackHold flags and its triggers.
 */
#include "content/characters/WeaponMovements.h"

#include "content/characters/CharacterMovements.h"
#include "content/characters/CharacterShapes.h"

#include <map>

using namespace engine;
using CharacterMovements::Bone;
using CharacterMovements::Corner;
using CharacterMovements::Swing;
using WeaponMovements::Grip;
using Key = AnimationOutsideWeapons::AnimationKey;

namespace {

// Positions are x to the right, y up and z forwards. The turn is relative to the body, not to the
// forearm, because Reach cancels the arm's own rotation.
struct Hand {
    Vector3 at;           ///< from the middle between the shoulders
    Vector3 turn = Zero;  ///< of what it holds, in degrees
};

struct Hands {
    Hand left, right;
};

/// Bends an arm so that its hand is there. The shoulder follows where the arm alone is too short.
void Reach(Pose& pose, int side, const Hand& hand) {
    using namespace CharacterShapes;
    const float aside = side == 0 ? -1 : 1;
    const Vector3 way = hand.at - Right * (aside * ShoulderAside), direction = Normalized(way);
    // At most 95% of the full arm, so that the elbow always keeps a slight bend, and at least 0.1,
    // so that the arm doesn't fold up entirely.
    const float length = std::clamp(Length(way), 0.1f, (UpperArm + LowerArm) * 0.95f);
    const Vector3 elbow{aside * 0.5f, -1, -0.2f};  // points down and a little outwards
    // The arm hangs along its own -y, so "up" points away from the hand; its back faces the side
    // where the elbow should go.
    const Quaternion straight = LookRotation(-ProjectOnPlane(elbow, direction), -direction);
    // Tilts the upper arm off the straight line to the hand by the shoulder's angle in the
    // triangle of upper arm, lower arm and distance.
    const Quaternion arm = straight * Euler(Corner(UpperArm, length, LowerArm), 0, 0);
    // The elbow's inner angle less 180: a straight arm gives 0, a right angle -90.
    const float bend = Corner(UpperArm, LowerArm, length) - 180;
    // What the clamp cut off; zero for a hand within reach. Adding the side relies on each right
    // bone directly following its left one in the enum.
    pose.Move(Bone::LeftArm + side, way - direction * length);
    pose.Turn(Bone::LeftArm + side, arm);
    pose.Turn(Bone::LeftForearm + side, {bend, 0, 0});
    // Undoes the rotation inherited from shoulder and elbow, which leaves just the turn asked for.
    pose.Turn(Bone::LeftHand + side, glm::inverse(arm * Euler(bend, 0, 0)) * Euler(hand.turn));
}

Hands Holding(Grip grip) {
    switch (grip) {
        case Grip::Rifle: return {{{0.07f, -0.04f, 0.52f}}, {{0.16f, -0.06f, 0.32f}}};
        case Grip::Pistol: return {{{0.02f, -0.02f, 0.44f}}, {{0.12f, 0.02f, 0.47f}}};
        case Grip::Shoulder: return {{{0.14f, -0.02f, 0.42f}}, {{0.27f, 0.02f, 0.26f}}};
        case Grip::Heavy:
        case Grip::Saw: return {{{0.06f, -0.2f, 0.46f}}, {{0.22f, -0.3f, 0.24f}}};
        case Grip::Bow: return {{{-0.04f, 0.04f, 0.54f}}, {{0.06f, 0.04f, 0.26f}}};
        case Grip::Melee: return {{{-0.3f, -0.3f, 0.24f}}, {{0.32f, -0.2f, 0.34f}, {-25, -10, 0}}};
        case Grip::Throw: return {{{-0.24f, -0.2f, 0.36f}}, {{0.36f, 0.04f, 0.24f}}};
        case Grip::Fists: return {{{-0.18f, -0.02f, 0.36f}}, {{0.2f, -0.06f, 0.28f}}};
    }
    return {};
}

/// Moves and turns both hands as one with the weapon.
Hands Shifted(Hands hands, const Vector3& by, const Vector3& degrees = Zero) {
    // The right hand is the pivot: the left one circles around it and keeps its distance, so the
    // weapon between them stays rigid.
    hands.left.at = hands.right.at + Euler(degrees) * (hands.left.at - hands.right.at);
    for (Hand* hand : {&hands.left, &hands.right}) *hand = {hand->at + by, hand->turn + degrees};
    return hands;
}

/// From 0 up to 1 and back.
float Arc(float phase) { return Swing(phase / 2); }

/// Out to `back`, through `through`, and home again.
Hand Strike(const Hand& home, const Hand& back, const Hand& through, float phase) {
    const auto mix = [](const Hand& from, const Hand& to, float t) {
        return Hand{Lerp(from.at, to.at, t), Lerp(from.turn, to.turn, t)};
    };
    // Winds up until 0.2, strikes until 0.55 and returns until 1. In a clip of 0.42 s that is
    // about 0.08, 0.15 and 0.19 s.
    if (phase < 0.2f) return mix(home, back, phase / 0.2f);
    return phase < 0.55f ? mix(back, through, (phase - 0.2f) / 0.35f) : mix(through, home, (phase - 0.55f) / 0.45f);
}

Hands Sway(Grip grip, float phase) { return Shifted(Holding(grip), Up * (0.006f * Swing(phase))); }

Hands Draw(Grip grip, float phase) {
    // Falls fast at first and gently at the end: at half time a quarter is left, so 0.06 too low
    // and tilted by 11 degrees. At 1 the hands are exactly where Sway begins.
    const float low = (1 - phase) * (1 - phase);
    return Shifted(Holding(grip), Vector3(0, -0.25f, -0.08f) * low, {45 * low, 0, 0});
}

Hands Reload(Grip grip, float phase) {
    // Full as soon as Arc passes a third, and held until it drops below that again, so the weapon
    // stays tilted for most of the reload.
    const float tilt = std::min(Arc(phase) * 3, 1.f);
    Hands hands = Shifted(Holding(grip), Up * (-0.08f * tilt), Vector3(-14, -22, 0) * tilt);
    // The left hand holds a bow, so there the right one reaches down. A reference, so that the
    // change lands in the returned hands.
    Hand& free = grip == Grip::Bow ? hands.right : hands.left;
    free.at = Lerp(free.at, {grip == Grip::Bow ? 0.26f : -0.2f, -0.42f, 0.16f}, Arc(phase));
    return hands;
}

Hands Attack(Grip grip, float phase) {
    Hands hands = Holding(grip);
    // Recoil is full on the first frame and fades evenly to nothing, so a shot ends in the home
    // position.
    const float kick = 1 - phase;
    if (grip == Grip::Melee) {
        hands.right =
            Strike(hands.right, {{0.44f, 0.24f, 0.14f}, {-75, 30, 0}}, {{-0.02f, -0.24f, 0.46f}, {35, -55, 0}}, phase);
    } else if (grip == Grip::Throw) {
        const Hand out{{0.2f, 0, 0.54f}};  // at once: what is thrown has left it by now
        // With both targets the same, the hand is out at 0.2 of the clip and stays there until
        // 0.55.
        hands.right = Strike(hands.right, out, out, phase);
    } else if (grip == Grip::Saw) {
        hands = Shifted(hands, {-0.1f, 0.08f * Arc(phase), 0}, {0, 45 * Swing(phase), 0});
    } else if (grip == Grip::Fists) {
        hands.right.at = Lerp(hands.right.at, {0.08f, 0.04f, 0.62f}, Arc(phase));
    } else if (grip == Grip::Bow) {
        hands.right.at += Vector3(0.16f, 0, -0.16f) * kick;
    } else {
        // The pistol jumps by 16 degrees, the others by 5; halfway through, 8 and 2.5 are left.
        hands = Shifted(hands, Forward * (-0.05f * kick), {(grip == Grip::Pistol ? -16 : -5) * kick, 0, 0});
    }
    return hands;
}

Hands OtherAttack(Grip grip, float phase) {
    Hands hands = Holding(grip);
    if (grip == Grip::Melee) {
        hands.right = Strike(hands.right, {{0.36f, -0.16f, 0.12f}}, {{0.12f, -0.04f, 0.62f}}, phase);
    } else if (grip == Grip::Fists) {
        hands.left.at = Lerp(hands.left.at, {-0.06f, 0.04f, 0.62f}, Arc(phase));
    } else {
        // Heavy shares the saw's home position but takes the recoil branch, where Saw would sweep
        // sideways. A throw looks the same in both attacks.
        hands = Attack(grip == Grip::Saw ? Grip::Heavy : grip, phase);  // a saw's is the start or the end of its run
    }
    return hands;
}

/// A running saw, pushed forwards.
Hands HeldAttack(Grip grip, float phase) {
    // Raised and pushed forwards by 0.1 throughout, with a tremble on top. Looped every 0.08 s, it
    // shakes 12.5 times a second.
    return Shifted(Holding(grip), {0, 0.1f + 0.008f * Swing(phase), 0.1f}, {2 * Swing(phase, 0.25f), 0, 0});
}

AnimationClipPtr Clip(std::string name, float length, bool loop, Grip grip, Hands (*move)(Grip, float phase)) {
    // Captures by value, as the clip calls this long after Clip has returned.
    const auto pose = [grip, move](Pose& pose, float phase, const Animator&) {
        const Hands hands = move(grip, phase);
        Reach(pose, 0, hands.left);
        Reach(pose, 1, hands.right);
    };
    return MakeClip({.name = "Weapon_" + name, .length = length, .loop = loop, .pose = pose});
}

std::map<Key, AnimationClipPtr> Clips(Grip grip, float reload = 1) {
    const bool isSwung = grip == Grip::Melee || grip == Grip::Throw || grip == Grip::Fists;
    // Lengths in seconds: swings need time to wind up and return, while a shot is just its recoil.
    const float attack = isSwung ? 0.42f : grip == Grip::Saw ? 0.35f : 0.18f;
    return {{Key::Draw, Clip("Draw", 0.4f, false, grip, Draw)},
            {Key::Idle, Clip("Idle", 3, true, grip, Sway)},
            {Key::Attack1, Clip("Attack1", attack, false, grip, Attack)},
            {Key::Attack2, Clip("Attack2", attack, false, grip, OtherAttack)},
            {Key::Reload, Clip("Reload", reload, false, grip, Reload)}};
}

}  // namespace

// Yields one entry per key, in the order of the keys. Only the reload's length, in seconds, can be
// chosen; the loop for a held attack isn't among them and exists only in Layer.
std::vector<AnimationOutsideWeapons::WeaponOutsideAnimation> WeaponMovements::Set(Grip grip, float reload) {
    std::vector<AnimationOutsideWeapons::WeaponOutsideAnimation> set;
    for (const auto& [key, clip] : Clips(grip, reload)) set.push_back({key, clip});
    return set;
}

AnimationLayer WeaponMovements::Layer() {
    // Rifle clips fill the states that have a key.
    auto clips = Clips(Grip::Rifle);
    const auto isArmed = [](const Animator& figure) { return figure.GetBool("UseGun"); };
    const auto isHeld = [](const Animator& figure) { return figure.GetBool("AttackHold"); };
    const AnimationTransition hold{.to = "Hold", .atEnd = true, .seconds = 0.1f};
    // Doesn't wait for the end of the clip, unlike the one above: holding the attack cuts a single
    // attack short.
    const AnimationTransition keepOn{.to = "AttackHold", .when = isHeld, .seconds = 0.1f};
    // Only Hold leads to Empty, so a figure disarmed in the middle of an attack or reload passes
    // through Hold first. Empty has no clip and leaves the arms alone. Changing weapons restarts
    // Draw from any state, but only while armed.
    return {
        .name = "Weapon",
        .states =
            {
                {"Empty", nullptr, {{.to = "Draw", .when = isArmed}}},
                {"Draw", clips[Key::Draw], {hold}},
                {"Hold", clips[Key::Idle], {{.to = "Empty", .when = std::not_fn(isArmed)}, keepOn}},
                {"Attack1", clips[Key::Attack1], {keepOn, hold}},
                {"Attack2", clips[Key::Attack2], {keepOn, hold}},
                {"AttackHold",
                 Clip("AttackHold", 0.08f, true, Grip::Heavy, HeldAttack),
                 {{.to = "Hold", .when = std::not_fn(isHeld)}}},
                {"Reload", clips[Key::Reload], {hold}},
            },
        .fromAnyState = {{.to = "Attack1", .trigger = "Attack1", .seconds = 0.03f},
                         {.to = "Attack2", .trigger = "Attack2", .seconds = 0.05f},
                         {.to = "Reload", .trigger = "Reload"},
                         {.to = "Draw", .trigger = "ChangeWeapon", .when = isArmed}},
    };
}
