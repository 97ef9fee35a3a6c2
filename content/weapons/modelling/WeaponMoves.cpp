/*
 * Turns moves described by keyframes into the states, triggers and layers of a weapon's animation
 * controller. The constructor lists the bones, parameters and layers and adds drawing, walking,
 * aiming and inspection; further calls add reloads, shots, swings, throws or a stance, and Finish
 * hands out a copy. StateOf makes a state from a move, and Follow computes the pose from its
 * tracks while the clip plays. Key times are fractions of the move's length, and key positions are
 * in centimetres.
 */
#include "content/weapons/modelling/WeaponMoves.h"

#include <numbers>

using namespace engine;

namespace Modelling {

namespace {

// The values index `_controller.layers`, so both must keep the same order. Aim comes after Walk
// and Breath because its aimed pose covers their bones.
enum Layer { WalkLayer, BreathLayer, AimLayer, StanceLayer, ShotLayer, ActionLayer };

float Swing(float turns) { return std::sin(turns * 2 * std::numbers::pi_v<float>); }

// Keys must be sorted by time. Before the first key and after the last, the track blends from and
// to rest at 0 and 1. Between keys at 0.2 and 0.6, phase 0.3 is a quarter of the way, which
// smoothstep eases to about 0.16.
void Follow(Pose& pose, const Track& track, float phase) {
    Key from{0}, to{1};
    for (const Key& key : track.keys) {
        if (key.at <= phase) from = key;
        if (key.at >= phase) {
            to = key;
            break;
        }
    }
    // A phase exactly on a key finds it as both `from` and `to`; the share of 1 then takes that
    // key without dividing by zero.
    const float share = to.at > from.at ? glm::smoothstep(from.at, to.at, phase) : 1;
    pose.Move(track.bone, Metres(Lerp(from.move, to.move, share)));
    pose.Turn(track.bone, Lerp(from.turn, to.turn, share));
}

AnimationState StateOf(const std::string& name, const Move& move) {
    AnimationClip clip{.name = name, .length = move.seconds, .loop = move.end == Move::Repeats};
    // The tracks are copied, since the clip outlives the move, which is often a temporary.
    clip.pose = [tracks = move.tracks](Pose& pose, float phase, const Animator&) {
        for (const Track& track : tracks) Follow(pose, track, phase);
    };
    // Events at time 0 don't wait for the clip's first frame: a shot must sound together with its flash.
    std::vector<AnimationEvent> first;
    for (const AnimationEvent& event : move.events) (event.at == 0 ? first : clip.events).push_back(event);
    AnimationState state{name, MakeClip(std::move(clip))};
    state.onEnter = [first](Animator& animator, int) {
        for (const AnimationEvent& event : first) animator.Call(event.name, event.argument);
    };
    // Idle is found by name, so such a move belongs in a layer with an Idle state. The Aim layer
    // has none, and its states use Stays.
    if (move.end == Move::Returns) state.transitions = {{.to = "Idle", .atEnd = true, .seconds = 0.05f}};
    return state;
}

AnimationClipPtr Loop(std::string name, float seconds, decltype(AnimationClip::pose) pose) {
    return MakeClip({.name = std::move(name), .length = seconds, .loop = true, .pose = std::move(pose)});
}

Move Draw(float seconds) {
    return {seconds,
            {{Action, {{0, {4, -24, -10}, {45, -15, -20}}, {0.7f, {0, 0.6f, 0.6f}, {-3, 0, 3}}}},
             {View, {{0.5f, Zero, {0.3f, 0, -0.4f}}}}},
            {Cue(0, "Draw")}};
}

Move Inspection() {
    return {.seconds = 2.6f,
            .tracks = {{Action,
                        {{0.18f, {-3, 5, 3}, {-14, -52, -16}},
                         {0.42f, {-3, 5.5f, 3}, {-18, -58, -22}},
                         {0.62f, {-7, 4, 4}, {-22, 14, 52}},
                         {0.82f, {-7, 4.5f, 4}, {-25, 18, 58}}}}},
            .events = {Cue(0, "Scope"), Cue(0.5f, "Scope")},
            .fade = 0.15f};
}

}  // namespace

Move Move::With(const std::vector<Track>& more) const {
    Move move = *this;
    move.tracks.insert(move.tracks.end(), more.begin(), more.end());
    return move;
}

WeaponMoves::WeaponMoves(const WeaponShape& shape, const WeaponData& data) : shape(shape), data(data) {
    std::string path;
    _controller.bones = {"View"};
    for (const char* bone : {"Aim", "Sway", "Breath", "Action", "Kick", "Tilt"}) {
        // Each bone hangs under the one before: Aim, Aim/Sway, Aim/Sway/Breath and so on, with the
        // hands and the moving parts below Tilt. View stays outside this chain.
        _controller.bones.push_back(path + bone);
        path = _controller.bones.back() + "/";
    }
    for (const char* hand : {"Right", "Left"}) _controller.bones.push_back(path + "Hands/" + hand);
    for (const char* part : {"Slide", "Magazine", "Barrel"}) {
        _controller.bones.push_back(path + "Container/Weapon/Shape/" + part);
    }

    auto& parameters = _controller.parameters;
    for (const char* name : {"MoveVectorX", "MoveVectorY", "RunBlend", "MoveSpeed", "MoveState", "AnimationMoveSpeed",
                             "AnimationIdleSpeed", "GroundState", "RechargeState", "AimingProgress", "PullProgress"}) {
        parameters.push_back({name, AnimationParameterType::Float});
    }
    for (const char* name : {"IsMove", "IsAim", "IsPreparingAttack", "IsWarmingUp", "IsInvertAttack", "IsAltAttack"}) {
        parameters.push_back({name, AnimationParameterType::Bool});
    }
    parameters.push_back({"Ammo", AnimationParameterType::Int, 1});

    _controller.layers = {
        {"Walk", {}},         {"Breath", {}},
        {"Aim", {}},          {"Stance", {}},
        {"Shot", {{"Idle"}}}, {"Action", {StateOf("Draw", Draw(data.settings.timePreparation)), {"Idle"}}}};
    AddWalk();
    AddAim();
    On("Inspect", Inspection());
    const auto isBusy = [](const Animator& animator) {
        return animator.GetBool("IsAim") || animator.GetBool("IsPreparingAttack") || animator.GetBool("IsWarmingUp") ||
               animator.CurrentState(ShotLayer) != "Idle";
    };
    // Applies to the state added last, so it must directly follow the Inspect call. Aiming,
    // preparing, warming up or shooting cuts the inspection short.
    _controller.layers[ActionLayer].states.back().transitions.push_back(
        {.to = "Idle", .when = isBusy, .seconds = 0.08f});
}

void WeaponMoves::AddWalk() {
    // A cycle is two steps. At a run the weapon is carried across the chest.
    auto walk = [](Pose& pose, float phase, const Animator& animator) {
        // At a full run the stride is 2.4 times as wide.
        const float run = animator.GetFloat("RunBlend"), stride = animator.GetFloat("MoveState") * (1 + 1.4f * run);
        const Vector3 lag{-animator.GetFloat("MoveVectorX"), 0, -animator.GetFloat("MoveVectorY")};
        // Up and down swings twice in a cycle, once for each step, and left and right once.
        const Vector3 bob{0.55f * Swing(phase), 0.35f * Swing(2 * phase), 0};
        pose.Move(Sway, Metres(bob * stride + lag * 0.6f + Vector3(-2, -3, -1) * run));
        pose.Turn(Sway, Vector3(0.7f * Swing(2 * phase + 0.2f), Swing(phase), Swing(phase + 0.25f)) * stride +
                            Vector3(10, -28, 14) * run);
    };
    auto breathe = [](Pose& pose, float phase, const Animator&) {
        pose.Move(Breath, Metres({0, 0.18f * Swing(phase), 0}));
        pose.Turn(Breath, {0.3f * Swing(phase + 0.2f), 0, 0});
    };
    _controller.layers[WalkLayer].states = {
        {.name = "Walk", .clip = Loop("Walk", 1.1f, walk), .speedParameter = "AnimationMoveSpeed"}};
    _controller.layers[BreathLayer].states = {
        {.name = "Breath", .clip = Loop("Breath", 3.6f, breathe), .speedParameter = "AnimationIdleSpeed"}};
}

void WeaponMoves::AddAim() {
    auto& states = _controller.layers[AimLayer].states;
    states = {StateOf("Hip", {1, {Held(Aim, Zero), Held(Tilt, Zero, shape.hipTurn)}, {}, Move::Stays})};
    const auto* aiming = data.settings.GetSetting<WSettings::Aiming>();
    if (!aiming) return;
    // Sway and breath are covered, so that the sights stay on the target.
    const std::vector<Track> aimed{Held(Aim, -shape.eye - shape.hip), Held(Tilt, Zero), Held(Sway, Zero),
                                   Held(Breath, Zero)};
    states.push_back(StateOf("Aimed", {1, aimed, {}, Move::Stays}));
    // Both poses are held still, so the time to aim comes from these transitions and not from the
    // clips' length of 1.
    states[0].transitions = {{.to = "Aimed", .when = Is("IsAim"), .seconds = aiming->enterTime}};
    states[1].transitions = {{.to = "Hip", .when = std::not_fn(Is("IsAim")), .seconds = aiming->exitTime}};
}

// A trigger can have several variants: a second Recharge becomes the state "Recharge 2" but shares
// the parameter, and `when` tells them apart. The callers here add the variant with a condition
// before the one without.
void WeaponMoves::Add(int index, const std::string& trigger, const Move& move, Condition when) {
    AnimationLayer& layer = _controller.layers[index];
    const auto earlier = std::ranges::count(layer.fromAnyState, trigger, &AnimationTransition::trigger);
    const std::string name = earlier == 0 ? trigger : fmt::format("{} {}", trigger, earlier + 1);
    if (earlier == 0) _controller.parameters.push_back({trigger, AnimationParameterType::Trigger});
    layer.states.push_back(StateOf(name, move));
    layer.fromAnyState.push_back({.to = name, .trigger = trigger, .when = std::move(when), .seconds = move.fade});
}

void WeaponMoves::On(const std::string& trigger, const Move& move, Condition when) {
    Add(ActionLayer, trigger, move, std::move(when));
}

// Needs an earlier On with the same trigger, as the search result is used unchecked. Only the
// first variant bears the plain trigger name, so the follow-up is linked from that one. The search
// comes after push_back, which can move the states.
void WeaponMoves::After(const std::string& trigger, const Move& move, Condition when) {
    auto& states = _controller.layers[ActionLayer].states;
    const std::string name = "After " + trigger;
    states.push_back(StateOf(name, move));
    std::ranges::find(states, trigger, &AnimationState::name)
        ->transitions.push_back({.to = name, .when = std::move(when), .seconds = move.fade});
}

// Shots have a layer of their own, so they don't replace the state of the Action layer.
void WeaponMoves::OnShot(const Move& move) { Add(ShotLayer, "Attack", move, nullptr); }

void WeaponMoves::SetStance(Stance stance) {
    auto pose = [stance = std::move(stance)](Pose& pose, float, const Animator& animator) { stance(pose, animator); };
    _controller.layers[StanceLayer].states = {{"Stance", Loop("Stance", 1, pose)}};
}

std::shared_ptr<const AnimationController> WeaponMoves::Finish() const {
    // A copy, so moves added later don't reach a controller already handed out.
    return std::make_shared<AnimationController>(_controller);
}

const WSettings::Recharge::Duration& WeaponMoves::ReloadTimes(size_t index) const {
    const auto& times = data.settings.GetSetting<WSettings::Recharge>()->times;
    // An index past the end takes the last entry, so a single time serves both reloads. The list
    // must hold at least one, or `at` throws.
    return times.at(std::min(index, times.size() - 1));
}

// Shared moves

Move WeaponMoves::Recoil(float back, float rise, float seconds) {
    // Puts the peak at 0.035 seconds and the return to rest at 0.3: in a move of 0.5 seconds, the
    // keys are 0.07 and 0.6. The caps keep the keys in order when the move is very short.
    const float peak = std::min(0.035f / seconds, 0.3f), settled = std::min(0.3f / seconds, 0.9f);
    const Vector3 move{0, 0, -back}, turn{-rise, 0, -rise * 0.2f};
    return {.seconds = seconds,
            .tracks = {{Kick, {{0, move * 0.6f, turn * 0.4f}, {peak, move, turn}, {settled}}}},
            .events = {Cue(0, "Attack")},
            .fade = 0};
}

std::vector<Track> WeaponMoves::Carry(const std::vector<Key>& keys) const {
    const Vector3 grab = LeftHandTo(shape.magazine.pivot + Vector3(-1.5f, -2.5f, 0));
    // The hand leaves rest 0.13 before the magazine's first key and is back 0.14 after the last:
    // keys from 0.16 to 0.6 give 0.03 and 0.74. `keys` must not be empty, and the hand has to stay
    // the second track, which OnMagazineReload alters.
    Track hand{LeftHand, {{std::max(keys.front().at - 0.13f, 0.f)}}};
    for (const Key& key : keys) hand.keys.push_back({key.at, grab + key.move});
    hand.keys.push_back({std::min(keys.back().at + 0.14f, 1.f)});
    return {{Magazine, keys}, hand};
}

void WeaponMoves::OnMagazineReload(const Vector3& out, float slideTravel) {
    const auto reload = [&](size_t index, bool pullsSlide) {
        const float in = pullsSlide ? 0.6f : 0.72f;
        const Vector3 raised{-3, 7, 3}, tilted{-16, -18, -26}, pulled{0, 0, -slideTravel};
        std::vector<Track> carry = Carry({{0.16f},
                                          {0.25f, out * 9.f},
                                          {in * 0.62f, out * 9.f + belt},
                                          {in * 0.68f, out * 9.f + belt},
                                          {in - 0.06f, out * 7.f},
                                          {in}});
        Move move{
            ReloadSeconds(index),
            {{Action,
              {{0.14f, raised, tilted},
               {in - 0.02f, raised - Up, tilted * 1.1f},
               {in + 0.03f, raised - out * 1.6f, tilted + Vector3(-4, 0, 0)},
               {0.84f, raised * 0.7f, tilted * 0.6f}}},
             {View, {{0.2f, Zero, {0.5f, 0, -0.7f}}, {in, Zero, {0.6f, 0, -0.5f}}, {in + 0.04f, Zero, {-0.4f, 0, 0}}}}},
            {Cue(0.17f, "MagazineOut"), Cue(in - 0.02f, "MagazineIn")}};
        if (pullsSlide) {
            const Vector3 handle = LeftHandTo(shape.slide.pivot + Vector3(-3, -1, 0));
            // Replaces the hand's return to rest, so that it goes straight from the magazine to
            // the slide. The slide is home again at 0.83, while the hand, still back at 0.82,
            // takes until 0.95.
            carry[1].keys.back() = {0.72f, handle};
            carry[1].keys.insert(carry[1].keys.end(), {{0.79f, handle + pulled}, {0.82f, handle + pulled}, {0.95f}});
            carry.push_back({Slide, {{0.72f}, {0.79f, pulled}, {0.81f, pulled}, {0.83f}}});
            move.events.push_back(Cue(0.75f, "Bolt"));
        }
        return move.With(carry);
    };
    // The first variant pulls the slide if it has any travel. The second has no condition and
    // leaves the slide alone.
    On("Recharge", reload(0, slideTravel > 0), Is("RechargeState"));
    On("Recharge", reload(1, false));
}

void WeaponMoves::OnSwings(float reach) {
    // The minimum of 0.25 leaves time to wind up. A delay of 0.3 in a swing of 1 second puts the
    // keys at 0.165 and 0.48, so the weapon crosses near the middle at 0.3. Above 0.625, the last
    // key would lie past the end of the clip.
    const float seconds = AttackSeconds(), hit = std::max(data.settings.timeAttackDelay / seconds, 0.25f);
    // `side` is where the swing comes from; the weapon rests on the right.
    const auto swing = [&](float side) {
        const Vector3 middle{-shape.hip.x, 7, 10};
        return Move{seconds,
                    {{Action,
                      {{hit * 0.55f, middle + Vector3(side * 22, 7, -10) * reach, {-12, side * 42, side * -50}},
                       {hit * 1.6f, middle + Vector3(side * -24, -9, 0) * reach, {38, side * -62, side * -62}}}},
                     {View, {{hit * 0.55f, Zero, {0, side * 0.6f, 0}}, {hit * 1.6f, Zero, {0.6f, -side, side}}}}},
                    {Cue(0, "Attack")},
                    Move::Returns,
                    0.04f};
    };
    On("Attack", swing(1), Is("IsInvertAttack"));
    On("Attack", swing(-1));
}

void WeaponMoves::OnThrows() {
    const Track pinOut{Slide, {{0.15f}, {0.5f, {-7, 0, 0}, {0, 0, 90}}, {1, {-40, -70, -20}, {0, 0, 300}}}};
    // Holds the pin 200 centimetres down and puts it back by 0.51, while the weapon is at `belt`
    // from 0.42 to 0.6.
    const Track pinGone{Slide, {{0, {0, -200, 0}}, {0.5f, {0, -200, 0}}, {0.51f}}};
    // `back` ends the wind-up and, with its own time of 0, also begins the throw, so the throw
    // starts from the pose in which the wind-up stays.
    const auto add = [&](const Key& back, const Key& released, Condition when) {
        const Track windUp{Action, {{0.2f, {-3, 2, 0}}, {1, back.move, back.turn}}};
        On("PreparingAttack", {0.3f, {windUp, pinOut}, {Cue(0, "Pin")}, Move::Stays}, when);
        const Track arc{Action, {back, released, {0.42f, belt, {50, 0, 0}}, {0.6f, belt, {50, 0, 0}}}};
        const Track view{View, {{0.15f, Zero, {1.2f, -0.6f, 0.6f}}, {0.5f}}};
        On("Attack",
           {AttackSeconds(), {arc, pinGone, view}, {Cue(0, "Attack"), {0.55f, "A_TakeNext"}}, Move::Returns, 0.03f},
           when);
    };
    add({0, {0, -6, -2}, {30, 0, 0}}, {0.16f, {-6, 5, 16}, {-20, 0, 0}}, Is("IsAltAttack"));
    add({0, {7, 13, -5}, {-35, 0, -10}}, {0.14f, {-7, 11, 20}, {40, -10, 0}}, nullptr);
    // There are no tracks, so the fade of 0.2 seconds alone brings the weapon back.
    On("CancelPreparing", {.seconds = 0.05f, .tracks = {}, .fade = 0.2f});
}

}  // namespace Modelling
