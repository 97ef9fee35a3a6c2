#include "content/characters/CharacterMovements.h"

#include "content/characters/CharacterShapes.h"
#include "content/characters/WeaponMovements.h"
#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

using CharacterMovements::Bone;
using CharacterMovements::Corner;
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

/// The foot keeps its own direction, level unless told otherwise.
void PoseLeg(Pose& pose, int side, const Quaternion& thigh, float knee, const Quaternion& foot = Identity) {
    const Quaternion bent = Euler(knee, 0, 0);
    pose.Turn(Bone::LeftLeg + side, thigh);
    pose.Turn(Bone::LeftShin + side, bent);
    pose.Turn(Bone::LeftFoot + side, glm::inverse(thigh * bent) * foot);
}

/// Also puts the hips where the lower foot stands on the ground.
void PoseLegs(Pose& pose, const Limb (&legs)[2]) {
    using namespace CharacterShapes;
    float reach = 0;
    for (int side : {0, 1}) {
        const Limb& leg = legs[side];
        PoseLeg(pose, side, Euler(-leg.forwards, 0, sides[side] * leg.outwards), leg.bent);
        const float thigh = glm::radians(leg.forwards), shin = glm::radians(leg.forwards - leg.bent);
        const float drop = Thigh * std::cos(thigh) + Shin * std::cos(shin);
        reach = std::max(reach, drop * std::cos(glm::radians(leg.outwards)));
    }
    pose.Move(Bone::Hips, {0, reach - Thigh - Shin, 0});
}

/// Bends a leg so that its ankle is there, seen from the hip joint: thigh, shin and the way between them are a
/// triangle.
void StandAt(Pose& pose, int side, const Vector3& ankle, const Quaternion& turn, float toesDown) {
    using namespace CharacterShapes;
    const float length = std::clamp(Length(ankle), 0.2f, Thigh + Shin - 0.002f);
    const Vector3 way = Normalized(ankle);
    const Vector3 knee{0, 0.5f, 1};  // points forwards, and up when the way leads forwards
    const Quaternion straight = LookRotation(ProjectOnPlane(turn * knee, way), -way);
    const Quaternion thigh = straight * Euler(-Corner(Thigh, length, Shin), 0, 0);
    PoseLeg(pose, side, thigh, 180 - Corner(Thigh, Shin, length), turn * Euler(toesDown, 0, 0));
}

// Metres until the same foot is on the ground again
constexpr float walkCycle = 1.85f, crouchCycle = 1.1f;

struct Gait {
    float cycle;
    float grounded;  ///< the part of the cycle in which a foot is on the ground
    float lift;      ///< of the foot in the air
    Vector3 hips;    ///< from the ground below the body
};

/// How far a foot is ahead of the body, and above the ground. On the ground it stays where it is while the body goes
/// on. Then it overtakes the body in an arc, which begins and ends as fast as the ground passes by.
Vector2 FootPath(const Gait& gait, float phase) {
    const float reach = gait.cycle * gait.grounded / 2;
    if (phase < gait.grounded) return {reach - gait.cycle * phase, 0};
    const float air = 1 - gait.grounded, t = (phase - gait.grounded) / air;
    const float arc = std::sin(t * std::numbers::pi_v<float>);
    return {reach * (t * t * (6 - 4 * t) - 1) - gait.cycle * air * t * (1 - t) * (1 - 2 * t), gait.lift * arc * arc};
}

/// How far the hips and knees turn towards the way, in degrees. Who walks back keeps them straight.
float HipsTowards(const Vector2& way) {
    const float degrees = glm::degrees(std::atan2(way.x, way.y)), off = std::abs(degrees);
    return std::copysign(std::min({off, 45.f, std::max(0.f, 135 - off)}), degrees);
}

/// Steps towards any side. The left foot stands that many metres before the right one.
void Stride(Pose& pose, float phase, const Vector2& way, const Gait& gait, float apart = 0) {
    using namespace CharacterShapes;
    const float share = std::min(Length(way), 1.f);  // small steps when it starts, stops or turns round
    const Quaternion turn = Euler(0, share * HipsTowards(way), 0);
    pose.Move(Bone::Hips, gait.hips - Up * CharacterShapes::Hips);
    for (int side : {0, 1}) {
        const Vector2 path = FootPath(gait, std::fmod(phase + 0.5f * float(side), 1.f)) * share;
        const Vector2 along = Normalized(way) * path.x;
        const Vector3 ankle(along.x, Sole + path.y, along.y - sides[side] * apart / 2);
        const Vector3 joint = Right * (sides[side] * HipAside);
        const float toesDown = 400 * path.y * (0.35f - path.x);  // until the foot has overtaken the body
        pose.Move(Bone::LeftLeg + side, turn * joint - joint);
        StandAt(pose, side, ankle - gait.hips, turn, toesDown);
    }
}

void Idle(Pose& pose, float phase, const Animator&) {
    const float breath = Swing(phase * 2);
    pose.Turn(Bone::Torso, {1 + breath, 0, 0});
    // Now and then a look to the side.
    const float look = std::clamp(Swing(phase) * 3, -1.f, 1.f);
    pose.Turn(Bone::Head, {-1 - breath, look * 14, 0});
    for (int side : {0, 1}) PoseArm(pose, side, {-2, 7 + breath * 1.5f, 12});
    PoseLegs(pose, {{2, 4, 3}, {-2, 4, 3}});
}

void StandAtEase(Pose& pose, float phase, const Animator& figure) {
    Idle(pose, phase, figure);
    const float breath = Swing(phase * 2);
    const Vector3 hips{0.015f, 0.825f + 0.003f * breath, 0};
    pose.Move(Bone::Hips, hips - Up * CharacterShapes::Hips);
    for (int side : {0, 1}) {
        const float aside = sides[side];
        const Vector3 ankle{aside * 0.03f, CharacterShapes::Sole, aside * -0.06f};  // the left one ahead
        StandAt(pose, side, ankle - hips, Euler(0, aside * 10, 0), 0);
        pose.Turn(Bone::LeftArm + side, {4, aside * -30, aside * (17 + breath * 1.5f)});
        pose.Turn(Bone::LeftForearm + side, {-32, 0, 0});
    }
}

Vector2 WayOf(const Animator& figure) { return {figure.GetFloat("Move_H"), figure.GetFloat("Move_V")}; }

void Walk(Pose& pose, float phase, const Animator& figure) {
    const float run = std::clamp((figure.GetFloat("Speed_Smooth") - 3.4f) / 0.8f, 0.f, 1.f);
    const Vector2 way = WayOf(figure);
    const float grounded = Lerp(0.35f, 0.31f, run);
    const float hips = 0.77f - 0.02f * Swing(2 * phase, 0.25f - grounded);  // lowest while a foot is below them
    Stride(pose, phase, way, {walkCycle, grounded, Lerp(0.2f, 0.29f, run), {0, hips, 0}});
    for (int side : {0, 1}) {
        const float swing = Swing(phase, side * 0.5f + 0.32f) * way.y;
        PoseArm(pose, 1 - side, {swing * (30 + 20 * run) + 4, 7 + 3 * run, 22 + 62 * run + swing * 10});
    }
    const float twist = Swing(phase, 0.32f) * way.y;
    pose.Turn(Bone::Torso, {(3 + 10 * run) * way.y, -twist * 10, way.x * -3});
    pose.Turn(Bone::Head, {-(2 + 8 * run) * way.y, twist * 6, 0});
}

void Crouch(Pose& pose, float phase, const Animator& figure) {
    // Higher on the move, so that the knees pass above the ground; the head stays where it is.
    const float move = std::clamp(figure.GetFloat("Speed_Smooth") - 1, 0.f, 1.f);
    const float lean = Lerp(38, 53, move);
    const Vector3 hips = Lerp(Vector3(0, 0.27f, -0.15f), Vector3(0, 0.37f, -0.22f), move);
    Stride(pose, phase, WayOf(figure), {crouchCycle, 0.35f, 0.1f, hips}, 0.1f);
    for (int side : {0, 1}) PoseArm(pose, side, {26 - Swing(phase, side * 0.5f) * 12 * move, 12, 62});
    pose.Turn(Bone::Torso, {lean + Swing(phase * 2), 0, 0});
    pose.Turn(Bone::Head, {4 - lean, 0, 0});
}

void Jump(Pose& pose, float phase, const Animator&) {
    const float up = std::sin(std::min(phase * 1.4f, 1.f) * std::numbers::pi_v<float> / 2);
    pose.Turn(Bone::Torso, {10 - 14 * up, 0, 0});
    pose.Turn(Bone::Head, {-6 - 8 * up, 0, 0});
    for (int side : {0, 1}) PoseArm(pose, side, {-30 + 150 * up, 12 + 14 * up, 40 - 20 * up});
    PoseLegs(pose, {{62 * up, 4, 20 + 70 * up}, {-14 * up, 4, 16 + 14 * up}});
}

void Fall(Pose& pose, float phase, const Animator&) {
    pose.Turn(Bone::Torso, {8, Swing(phase) * 3, 0});
    pose.Turn(Bone::Head, {14, 0, 0});
    for (int side : {0, 1})
        PoseArm(pose, side, {20 + Swing(phase, side * 0.5f) * 16, 68 + Swing(phase, side * 0.3f) * 12, 24});
    PoseLegs(pose, {{34 + Swing(phase) * 8, 8, 46}, {-4 - Swing(phase) * 8, 8, 30}});
}

void Land(Pose& pose, float phase, const Animator&) {
    const float down = std::sin(std::min(phase, 1.f) * std::numbers::pi_v<float>);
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

AnimationLayer Body(auto idle) {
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
                {"Idle", clip("Idle", 6, true, idle), {jump, fall, crouch, walk}},
                // At a metre per second, a cycle takes as many seconds as it has metres.
                {"Walk",
                 clip("Walk", walkCycle, true, Walk),
                 {jump, fall, crouch, {.to = "Idle", .when = Not<IsMoving>, .seconds = 0.18f}},
                 1,
                 "Speed_Horizontal"},
                {"Crouch",
                 clip("Crouch", crouchCycle, true, Crouch),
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

AnimationController MakeMovements(auto idle) {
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
    addLimbs(Hips, Legs, {LowerLeg, Foot});
    controller.parameters = {{"Move_H", Float},        {"Move_V", Float},           {"Speed_Horizontal", Float, 1},
                             {"Speed_Smooth", Float},  {"Speed_Vertical", Float},   {"IsGround", Bool, 1},
                             {"IsCrouch", Bool},       {"isClimbing", Bool},        {"AttackHold", Bool},
                             {"UseGun", Bool},         {"Climbing_Start", Trigger}, {"Jump", Trigger},
                             {"Attack1", Trigger},     {"Attack2", Trigger},        {"Reload", Trigger},
                             {"ChangeWeapon", Trigger}};
    controller.layers = {Body(idle), WeaponMovements::Layer()};
    return controller;
}

}  // namespace

const std::shared_ptr<const AnimationController>& CharacterMovements::Controller() {
    static const auto& controller = *new auto(std::make_shared<const AnimationController>(MakeMovements(Idle)));
    return controller;
}

const std::shared_ptr<const AnimationController>& CharacterMovements::AtEase() {
    static const auto& controller = *new auto(std::make_shared<const AnimationController>(MakeMovements(StandAtEase)));
    return controller;
}

float CharacterMovements::Corner(float a, float b, float opposite) {
    return glm::degrees(std::acos((a * a + b * b - opposite * opposite) / (2 * a * b)));
}

float CharacterMovements::Swing(float phase, float shift) {
    return std::sin((phase + shift) * 2 * std::numbers::pi_v<float>);
}
