// How a weapon and the hands that hold it move in first person. All weapons share one rig, its walk, run and aim; the
// rest is moves of a few keys each, most of them made here from numbers.
#pragma once

#include "content/weapons/modelling/WeaponShape.h"
#include "engine/animation/Animator.h"
#include "game/weapons/core/data/WeaponData.h"

namespace Modelling {

/// Aim to Tilt each hold the next, and turn about the grip. Moves use View, Action, Kick, the hands and the parts.
enum Bone { View, Aim, Sway, Breath, Action, Kick, Tilt, RightHand, LeftHand, Slide, Magazine, Barrel };

/// An offset from the rest pose, at a fraction of the move's duration.
struct Key {
    float at;
    engine::Vector3 move{0};  ///< in centimetres
    engine::Vector3 turn{0};  ///< in degrees: muzzle down, muzzle right, top to the left
};

/// Comes from rest and returns to it, unless it has keys at 0 and 1.
struct Track {
    Bone bone;
    std::vector<Key> keys;
};

struct Move {
    float seconds;
    std::vector<Track> tracks;
    std::vector<engine::AnimationEvent> events = {};
    enum End { Returns, Stays, Repeats } end = Returns;
    float fade = 0.08f;  ///< in seconds, from the pose before

    Move With(const std::vector<Track>& more) const;
};

inline engine::AnimationEvent Cue(float at, std::string sound) { return {at, "A_PlayAudio", std::move(sound)}; }
/// The same pose throughout.
inline Track Held(Bone bone, const engine::Vector3& move, const engine::Vector3& turn = engine::Zero) {
    return {bone, {{0, move, turn}, {1, move, turn}}};
}

class WeaponMoves {
public:
    using Condition = std::function<bool(const engine::Animator&)>;
    using Stance = std::function<void(engine::Pose&, const engine::Animator&)>;

    /// With draw and inspection, which any weapon has.
    WeaponMoves(const WeaponShape& shape, const WeaponData& data);

    const WeaponShape& shape;
    const WeaponData& data;

    /// Replaces the current move. Of several for one trigger, the first whose condition holds plays.
    void On(const std::string& trigger, const Move& move, Condition when = nullptr);
    /// Follows the move of that trigger as soon as the condition holds.
    void After(const std::string& trigger, const Move& move, Condition when);
    /// On "Attack", beside the other moves.
    void OnShot(const Move& move);
    /// The pose driven by parameters alone, such as how far a string is drawn. Moves override it.
    void SetStance(Stance stance);
    std::shared_ptr<const engine::AnimationController> Finish() const;

    // Moves that many weapons share

    /// Back by `back` centimetres and up by `rise` degrees, with the shot's sound.
    static Move Recoil(float back, float rise, float seconds);
    /// The magazine leaves in this direction. An empty gun then has its slide pulled by `slideTravel`.
    void OnMagazineReload(const engine::Vector3& out, float slideTravel = 0);
    /// From the left and from the right in turn; `reach` scales the swing.
    void OnSwings(float reach);
    /// Wind-up, throw from above or below, and the next one from the belt.
    void OnThrows();

    /// From where the left hand rests to a point of the weapon.
    engine::Vector3 LeftHandTo(const engine::Vector3& point) const { return point - shape.left->position; }
    /// The left hand carrying the magazine along these keys, from a little before them to a little after.
    std::vector<Track> Carry(const std::vector<Key>& keys) const;
    /// The times of the reload variant with this index, or of the last one.
    const WSettings::Recharge::Duration& ReloadTimes(size_t index = 0) const;
    float ReloadSeconds(size_t index = 0) const { return ReloadTimes(index).preReload + ReloadTimes(index).postReload; }
    float AttackSeconds() const { return data.settings.timeAttackDelay + data.settings.timeBetweenAttack; }

private:
    void Add(int layer, const std::string& trigger, const Move& move, Condition when);
    void AddWalk();
    void AddAim();

    engine::AnimationController _controller;
};

inline WeaponMoves::Condition Is(const char* flag) {
    return [flag](const engine::Animator& animator) { return animator.GetBool(flag); };
}

/// Out of sight, where the belt is.
inline constexpr engine::Vector3 belt{-8, -38, -16};

}  // namespace Modelling
