#include "content/characters/CharacterMovements.h"

#include "content/characters/CharacterShapes.h"
#include "content/characters/WeaponMovements.h"
#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

using CharacterMovements::Bone;
using CharacterMovements::Swing;

// Forwards is positive for arms and legs, so that a clip reads naturally. The sides are left and right.
struct Limb {
    float forwards = 0;
    float outwards = 0;
    float bent = 0;  ///< the elbow or the knee
};

constexpr float sides[] = {-1, 1};

void PoseArm(Pose& pose, int side, const Limb& arm) {
    pose.Turn(Bone::LeftArm + side, {-arm.forwards, 0, sides[side] * arm.outwards});
    pose.Turn(Bone::LeftForearm + side, {-arm.bent, 0, 0});
}

/// Also puts the hips where the lower foot stands on the ground, or higher.
void PoseLegs(Pose& pose, const Limb (&legs)[2], float above = 0) {
    using namespace CharacterShapes;
    float reach = 0;
    for (int side : {0, 1}) {
        const Limb& leg = legs[side];
        pose.Turn(Bone::LeftLeg + side, {-leg.forwards, 0, sides[side] * leg.outwards});
        pose.Turn(Bone::LeftShin + side, {leg.bent, 0, 0});
        const float thigh = glm::radians(leg.forwards), shin = glm::radians(leg.forwards - leg.bent);
        const float drop = Thigh * std::cos(thigh) + (Shin + Sole) * std::cos(shin);
        reach = std::max(reach, drop * std::cos(glm::radians(leg.outwards)));
    }
    pose.Move(Bone::Hips, {0, reach - CharacterShapes::Hips + above, 0});
}

/// The walk-to-run blend.
float Running(const Animator& figure) {
    return std::clamp((figure.GetFloat("Speed_Horizontal") - 3.4f) / 0.8f, 0.f, 1.f);
}

void Idle(Pose& pose, float phase, const Animator&) {
    const float breath = Swing(phase * 2);
    pose.Turn(Bone::Hips, {0, 0, 0});
    pose.Turn(Bone::Torso, {1 + breath, 0, 0});
    // Now and then a look to the side.
    const float look = std::clamp(Swing(phase) * 3, -1.f, 1.f);
    pose.Turn(Bone::Head, {-1 - breath, look * 14, 0});
    for (int side : {0, 1}) PoseArm(pose, side, {-2, 7 + breath * 1.5f, 12});
    PoseLegs(pose, {{2, 4, 3}, {-2, 4, 3}});
}

void Walk(Pose& pose, float phase, const Animator& figure) {
    const float run = Running(figure);
    const float forwards = figure.GetFloat("Move_V"), aside = figure.GetFloat("Move_H");
    const float way = forwards < 0 ? -1 : 1;
    const float stride = (36 + 12 * run) * std::max(std::abs(forwards), 0.25f);
    Limb legs[2];
    for (int side : {0, 1}) {
        const float swing = Swing(phase, side * 0.5f), lift = std::max(0.f, Swing(phase, side * 0.5f + 0.25f));
        legs[side] = {swing * stride * way + 6 * run, 2 + std::abs(aside) * 14 * Swing(phase, 0.25f + side * 0.5f),
                      10 + lift * (44 + 46 * run)};
        PoseArm(pose, 1 - side, {swing * (30 + 20 * run) * way + 4, 7 + 3 * run, 22 + 62 * run + swing * 10});
    }
    PoseLegs(pose, legs, run * 0.05f * std::abs(Swing(phase, 0.1f)));
    pose.Turn(Bone::Hips, {0, Swing(phase) * 6 * way, aside * -3});
    pose.Turn(Bone::Torso, {(3 + 10 * run) * forwards, -Swing(phase) * 13 * way, Swing(phase, 0.25f) * 2});
    pose.Turn(Bone::Head, {-(2 + 8 * run) * forwards, Swing(phase) * 7 * way, 0});
}

void Crouch(Pose& pose, float phase, const Animator& figure) {
    const float move = std::clamp(std::hypot(figure.GetFloat("Move_V"), figure.GetFloat("Move_H")), 0.f, 1.f);
    Limb legs[2];
    for (int side : {0, 1}) {
        const float swing = Swing(phase, side * 0.5f), lift = std::max(0.f, Swing(phase, side * 0.5f + 0.25f));
        legs[side] = {80 + swing * 24 * move + (side ? -8 : 8), 9, 116 + lift * 12 * move};
        PoseArm(pose, side, {26 - swing * 12 * move, 12, 62});
    }
    PoseLegs(pose, legs);
    pose.Turn(Bone::Hips, {0, Swing(phase) * 4 * move, 0});
    pose.Turn(Bone::Torso, {26 + Swing(phase * 2) * 1.5f, 0, 0});
    pose.Turn(Bone::Head, {-22, 0, 0});
}

void Jump(Pose& pose, float phase, const Animator&) {
    const float up = std::sin(std::min(phase * 1.4f, 1.f) * std::numbers::pi_v<float> / 2);
    pose.Turn(Bone::Hips, {0, 0, 0});
    pose.Turn(Bone::Torso, {10 - 14 * up, 0, 0});
    pose.Turn(Bone::Head, {-6 - 8 * up, 0, 0});
    for (int side : {0, 1}) PoseArm(pose, side, {-30 + 150 * up, 12 + 14 * up, 40 - 20 * up});
    PoseLegs(pose, {{62 * up, 4, 20 + 70 * up}, {-14 * up, 4, 16 + 14 * up}});
}

void Fall(Pose& pose, float phase, const Animator&) {
    pose.Turn(Bone::Hips, {0, 0, 0});
    pose.Turn(Bone::Torso, {8, Swing(phase) * 3, 0});
    pose.Turn(Bone::Head, {14, 0, 0});
    for (int side : {0, 1})
        PoseArm(pose, side, {20 + Swing(phase, side * 0.5f) * 16, 68 + Swing(phase, side * 0.3f) * 12, 24});
    PoseLegs(pose, {{34 + Swing(phase) * 8, 8, 46}, {-4 - Swing(phase) * 8, 8, 30}});
}

void Land(Pose& pose, float phase, const Animator&) {
    const float down = std::sin(std::min(phase, 1.f) * std::numbers::pi_v<float>);
    pose.Turn(Bone::Hips, {0, 0, 0});
    pose.Turn(Bone::Torso, {22 * down, 0, 0});
    pose.Turn(Bone::Head, {-12 * down, 0, 0});
    for (int side : {0, 1}) PoseArm(pose, side, {-24 * down, 12 + 26 * down, 20});
    PoseLegs(pose, {{50 * down + 2, 6, 78 * down + 3}, {42 * down - 2, 6, 78 * down + 3}});
}

void Climb(Pose& pose, float phase, const Animator&) {
    Limb legs[2];
    for (int side : {0, 1}) {
        const float reach = Swing(phase, side * 0.5f);
        PoseArm(pose, side, {128 + reach * 32, 4, 34 - reach * 26});
        legs[side] = {44 - reach * 32, 8, 66 - reach * 34};
    }
    PoseLegs(pose, legs);
    pose.Move(Bone::Hips, {0, 0, 0.06f});
    pose.Turn(Bone::Hips, {0, 0, Swing(phase) * 4});
    pose.Turn(Bone::Torso, {-4, 0, -Swing(phase) * 7});
    pose.Turn(Bone::Head, {-16, 0, 0});
}

bool IsMoving(const Animator& figure) {
    return std::hypot(figure.GetFloat("Move_V"), figure.GetFloat("Move_H")) > 0.1f;
}
bool IsOnGround(const Animator& figure) { return figure.GetBool("IsGround"); }
/// Not yet on the way down from one step to the next.
bool IsFalling(const Animator& figure) { return !IsOnGround(figure) && figure.GetFloat("Speed_Vertical") < -5; }
bool IsCrouching(const Animator& figure) { return figure.GetBool("IsCrouch"); }
bool IsClimbing(const Animator& figure) { return figure.GetBool("isClimbing"); }

template <bool (*Condition)(const Animator&)>
bool Not(const Animator& figure) {
    return !Condition(figure);
}

AnimationLayer Body() {
    const AnimationTransition walk{.to = "Walk", .when = IsMoving, .seconds = 0.12f};
    const AnimationTransition fall{.to = "Fall", .when = IsFalling, .seconds = 0.25f};
    const AnimationTransition jump{.to = "Jump", .trigger = "Jump", .seconds = 0.06f};
    const AnimationTransition crouch{.to = "Crouch", .when = IsCrouching, .seconds = 0.16f};
    auto clip = [](const char* name, float length, bool loop, auto pose) {
        return MakeClip({.name = name, .length = length, .loop = loop, .pose = pose});
    };
    return {
        .name = "Body",
        .states =
            {
                {"Idle", clip("Idle", 6, true, Idle), {jump, fall, crouch, walk}},
                // A step of a walking body is as long as the metres that it makes meanwhile.
                {"Walk",
                 clip("Walk", 1.85f, true, Walk),
                 {jump, fall, crouch, {.to = "Idle", .when = Not<IsMoving>, .seconds = 0.18f}},
                 1,
                 "Speed_Horizontal"},
                {"Crouch",
                 clip("Crouch", 1.5f, true, Crouch),
                 {jump, fall, {.to = "Idle", .when = Not<IsCrouching>, .seconds = 0.16f}},
                 1,
                 "Speed_Horizontal"},
                {"Jump",
                 clip("Jump", 0.35f, false, Jump),
                 {{.to = "Land", .when = IsOnGround, .atEnd = true, .seconds = 0.08f},
                  {.to = "Fall", .atEnd = true, .seconds = 0.3f}}},
                {"Fall", clip("Fall", 0.9f, true, Fall), {jump, {.to = "Land", .when = IsOnGround, .seconds = 0.08f}}},
                {"Land", clip("Land", 0.3f, false, Land), {jump, walk, crouch, {.to = "Idle", .atEnd = true}}},
                {"Climb",
                 clip("Climb", 2.6f, true, Climb),
                 {{.to = "Idle", .when = Not<IsClimbing>, .seconds = 0.12f}},
                 1,
                 "Speed_Vertical"},
            },
        .fromAnyState = {{.to = "Climb", .when = IsClimbing, .seconds = 0.15f}},
    };
}

AnimationController MakeMovements() {
    using enum AnimationParameterType;
    AnimationController controller;
    using namespace CharacterMovements;
    const auto below = [](const std::string& parent, const char* name) { return parent + "/" + name; };
    const std::string torso = below(below(Hips, Spine), Torso);
    controller.bones = {Hips, torso, below(below(torso, Neck), Head)};
    const auto addLimbs = [&](const std::string& parent, auto& names, std::initializer_list<const char*> joints) {
        std::string paths[] = {below(parent, names[0]), below(parent, names[1])};
        for (const std::string& path : paths) controller.bones.push_back(path);
        for (const char* joint : joints) {
            for (std::string& path : paths) controller.bones.push_back(path = below(path, joint));
        }
    };
    addLimbs(below(torso, Shoulders), Arms, {Forearm, Hand});
    addLimbs(Hips, Legs, {LowerLeg});
    controller.parameters = {{"Move_H", Float},           {"Move_V", Float},     {"Speed_Horizontal", Float, 1},
                             {"Speed_Vertical", Float},   {"IsGround", Bool, 1}, {"IsCrouch", Bool},
                             {"isClimbing", Bool},        {"AttackHold", Bool},  {"UseGun", Bool},
                             {"Climbing_Start", Trigger}, {"Jump", Trigger},     {"Attack1", Trigger},
                             {"Attack2", Trigger},        {"Reload", Trigger},   {"ChangeWeapon", Trigger}};
    controller.layers = {Body(), WeaponMovements::Layer()};
    return controller;
}

}  // namespace

const std::shared_ptr<const AnimationController>& CharacterMovements::Controller() {
    static const auto& controller =
        *new std::shared_ptr<const AnimationController>(std::make_shared<AnimationController>(MakeMovements()));
    return controller;
}

float CharacterMovements::Swing(float phase, float shift) {
    return std::sin((phase + shift) * 2 * std::numbers::pi_v<float>);
}
