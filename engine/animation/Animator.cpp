/*
 * Steps each running animator once a frame: picks its states, fires the events its clips have
 * passed and writes the blended pose to the bones. Advance moves the layers on one by one, with
 * AdvanceLayer collecting the due events and taking transitions, then MoveBones blends what the
 * layers show, and only then are the events sent. Parameters are the input: game code sets them,
 * and the transitions and clips read them. The values and layers belong to the bound controller,
 * so methods that change them call Bind first, which starts afresh when the controller has been
 * swapped.
 */
#include "engine/animation/Animator.h"

#include "engine/core/Log.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace engine {

namespace {

struct State {
    // Shared by all animators, so a missing name is logged once in total, not once per figure.
    std::set<std::string, std::less<>> unknownParameters;
    bool showsPoses = true;
};

State& Get() {
    // Never deleted, so it stays usable while other static objects are destroyed at exit.
    static auto& state = *new State;
    return state;
}

template <class List>
int IndexOf(const List& list, std::string_view name) {
    auto found = std::ranges::find_if(list, [&](const auto& one) { return one.name == name; });
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

}  // namespace

void Animator::ShowPoses(bool show) { Get().showsPoses = show; }

void Animator::OnEnable() {
    // The static makes the first animator to be enabled register the update for all of them; later
    // ones skip this.
    [[maybe_unused]] static const bool isAdded = FrameLoop::Add("Animation", {"Animators", AdvanceAll});
    Listed::OnEnable();
    if (std::exchange(_startsAnew, false)) Rebind();
}

void Animator::OnDisable() {
    Listed::OnDisable();
    // Still active here means that only the component was switched off, so its state is kept for
    // the next OnEnable.
    _startsAnew = !Object().IsActiveInHierarchy();
    // Other code may take over the bones from here on.
    if (!_startsAnew && !IsBeingDestroyed()) FindBones();
}

// By index, since events enable and disable other animators. One that throws does not stop the rest.
void Animator::AdvanceAll() {
    for (size_t i = 0; i < Running().size(); ++i) {
        try {
            Running()[i]->Advance(Time::Delta());
        } catch (const std::exception& error) {
            Log::Exception(error, "Animation");
        }
    }
}

// Parameters

void Animator::Set(std::string_view name, float value) {
    // Without this, a value set after a controller change would be lost when the next frame
    // rebinds.
    Bind();
    if (!_bound) return;
    int index = IndexOf(_bound->parameters, name);
    if (index >= 0) {
        _values[index] = value;
    } else if (Get().unknownParameters.emplace(name).second) {
        Log::Warning("There is no animation parameter {} on {}", name, Object().name);
    }
}

float Animator::GetFloat(std::string_view name) const {
    int index = IndexOf(Parameters(), name);
    if (index < 0) return 0;
    // Until the new controller is bound, _values still belongs to the old one, so its indices
    // would not match; the initial value stands in.
    return controller == _bound ? _values[index] : controller->parameters[index].initial;
}

std::span<const AnimationParameter> Animator::Parameters() const {
    return controller ? std::span(controller->parameters) : std::span<const AnimationParameter>();
}

bool Animator::HasParameter(std::string_view name) const { return IndexOf(Parameters(), name) >= 0; }

// Clips

std::vector<ClipOverride> Animator::Overrides() const {
    std::vector<ClipOverride> all;
    if (!controller) return all;
    for (const AnimationLayer& layer : controller->layers) {
        for (const AnimationState& state : layer.states) {
            // States may share a clip, which is listed once.
            if (!state.clip || std::ranges::find(all, state.clip, &ClipOverride::original) != all.end()) continue;
            AnimationClipPtr clip = ClipOf(state);
            all.push_back({state.clip, clip == state.clip ? nullptr : clip});
        }
    }
    return all;
}

void Animator::SetOverrides(std::vector<ClipOverride> overrides) { _overrides = std::move(overrides); }

// Looked up anew on each use, so new overrides also take effect in a state that is already
// playing, at its current phase.
AnimationClipPtr Animator::ClipOf(const AnimationState& state) const {
    auto found = std::ranges::find(_overrides, state.clip, &ClipOverride::original);
    return found != _overrides.end() && found->replacement ? found->replacement : state.clip;
}

// States

void Animator::Bind() {
    if (controller != _bound) Rebind();
}

// Layers come back with no state; the next AdvanceLayer enters the first one. Overrides and bone
// rest poses are kept.
void Animator::Rebind() {
    _bound = controller;
    _values.clear();
    _layers.clear();
    if (!_bound) return;
    _blended = Pose(_bound->bones.size());
    for (const AnimationParameter& parameter : _bound->parameters) _values.push_back(parameter.initial);
    for (const AnimationLayer& layer : _bound->layers) {
        _layers.push_back({.weight = layer.weight, .pose = _blended, .left = _blended});
    }
}

const AnimationState* Animator::StateOf(int layer) const {
    // The cast turns a negative layer into a huge number, so one comparison checks both ends.
    int state = static_cast<size_t>(layer) < _layers.size() ? _layers[layer].state : -1;
    return state < 0 ? nullptr : &_bound->layers[layer].states[state];
}

int Animator::FindState(std::string_view name, int layer) const {
    int state = controller && static_cast<size_t>(layer) < controller->layers.size()
                    ? IndexOf(controller->layers[layer].states, name)
                    : -1;
    if (state < 0) Log::Error("There is no animation state {} in layer {} of {}", name, layer, Object().name);
    return state;
}

void Animator::Play(std::string_view name, int layer, float phase, float fadeSeconds) {
    Bind();
    int state = FindState(name, layer);
    if (state >= 0) Enter(layer, state, phase, fadeSeconds);
}

std::string Animator::CurrentState(int layer) const {
    const AnimationState* state = StateOf(layer);
    return state ? state->name : "";
}

float Animator::StateLength(std::string_view name, int layer) const {
    int state = FindState(name, layer);
    AnimationClipPtr clip = state < 0 ? nullptr : ClipOf(controller->layers[layer].states[state]);
    return clip ? clip->length : 0;
}

void Animator::SetLayerWeight(int layer, float weight) {
    Bind();
    _layers.at(layer).weight = weight;
}

// The state's own callback comes last: it may play something else.
void Animator::Enter(int index, int state, float phase, float fadeSeconds) {
    Layer& layer = _layers[index];
    layer.state = state;
    // Events before the starting phase are skipped: started at 0.5, an event at 0.2 does not fire
    // in this pass.
    layer.phase = layer.calledUpTo = phase;
    // Without a fade it counts as finished, which also keeps AdvanceLayer from dividing by zero
    // seconds.
    layer.fade = fadeSeconds > 0 ? 0 : 1;
    layer.fadeSeconds = fadeSeconds;
    // The last pose shown may itself be part of a fade, so an interrupted fade continues without a
    // jump.
    layer.left = layer.pose;
    // Keeps the controller, and with it the callback being run, alive if that callback swaps
    // controllers.
    auto bound = _bound;
    const auto& onEnter = bound->layers[index].states[state].onEnter;
    if (onEnter) onEnter(*this, index);
}

// Takes the first transition in list order whose conditions all hold, and at most one per call.
bool Animator::TakeTransition(int layer, const std::vector<AnimationTransition>& transitions) {
    for (const AnimationTransition& transition : transitions) {
        // The phase has not been wrapped yet, so a looping clip also passes this at the end of
        // each round.
        if (transition.atEnd && _layers[layer].phase < 1) continue;
        if (!transition.trigger.empty() && !GetBool(transition.trigger)) continue;
        if (transition.when && !transition.when(*this)) continue;
        // A condition-only transition from any state would restart its target every frame.
        if (transition.trigger.empty() && !transition.atEnd && transition.to == StateOf(layer)->name) continue;
        // Consumed before Play, so that a trigger set by the new state's callback survives.
        if (!transition.trigger.empty()) ResetTrigger(transition.trigger);
        Play(transition.to, layer, 0, transition.seconds);
        return true;
    }
    return false;
}

void Animator::AdvanceLayer(int index, float seconds, std::vector<AnimationEvent>& due) {
    auto bound = _bound;
    if (bound->layers[index].states.empty()) return;
    if (_layers[index].state < 0) Enter(index, 0, 0, 0);
    // The state's callback may have restarted the animator or changed its controller.
    if (_bound != bound || !StateOf(index)) return;
    Layer& layer = _layers[index];
    const AnimationState& state = *StateOf(index);
    AnimationClipPtr clip = ClipOf(state);

    if (layer.fade < 1) layer.fade = std::min(layer.fade + seconds / layer.fadeSeconds, 1.0f);
    float rate = state.speed * (state.speedParameter.empty() ? 1 : GetFloat(state.speedParameter));
    // With a 0.8 s clip at rate 1, a 0.016 s frame adds 0.02. A state without a clip, or with one
    // of no length, is over at once.
    layer.phase = clip && clip->length > 0 ? layer.phase + seconds * rate / clip->length : 1;

    if (clip) {
        for (const AnimationEvent& event : clip->events) {
            // Moving from 0.48 to 0.52 fires an event at 0.5, and the next frame starts at 0.52
            // and skips it. In the frame that ends the clip, all remaining events fire, including
            // one at exactly 1.
            bool isDue = event.at >= layer.calledUpTo && (event.at < layer.phase || layer.phase >= 1);
            if (isDue) due.push_back(event);
        }
    }
    bool isOver = layer.phase >= 1;
    layer.calledUpTo = isOver ? 2 : layer.phase;  // past every event

    // Transitions from any state go first. Once one is taken, the layer already has its new phase,
    // which the lines below must not alter.
    if (TakeTransition(index, bound->layers[index].fromAnyState) || TakeTransition(index, state.transitions)) return;
    if (!isOver) return;
    // A loop that reached 1.03 goes on at 0.03, and events from 0 on become due again; other clips
    // hold their last pose.
    layer.phase = clip && clip->loop ? layer.phase - std::floor(layer.phase) : 1;
    if (clip && clip->loop) layer.calledUpTo = 0;
}

void Animator::Advance(float seconds) {
    Bind();
    if (!_bound) return;
    std::vector<AnimationEvent> due;
    for (size_t i = 0; i < _layers.size(); ++i) AdvanceLayer(static_cast<int>(i), seconds * speed, due);
    if (Get().showsPoses) MoveBones();
    // Sent last, so handlers find the bones in this frame's pose and may play states or rebind
    // without disturbing the loop over the layers.
    for (const AnimationEvent& event : due) Call(event.name, event.argument);
}

// Each handler on the object is offered the event, even after another has taken it.
void Animator::Call(std::string_view operation, const AnimationArgument& argument) {
    bool isTaken = false;
    for (const Ref<Component>& component : Object().Components()) {
        auto* handler = dynamic_cast<AnimationEventHandler*>(component.Get());
        if (handler && handler->OnAnimationEvent(operation, argument)) isTaken = true;
    }
    if (!isTaken) Log::Warning("Nothing on {} takes the animation call {}", Object().name, operation);
}

// Runs once and records the bones' current pose as their rest pose, so it must come before
// anything moves them. A missing bone keeps an empty entry, so that indices still match the
// controller's list.
void Animator::FindBones() {
    if (!_bones.empty() || !controller) return;
    for (const std::string& path : controller->bones) {
        Ref<SceneObject> bone = Object().Find(path);
        if (!bone) Log::Warning("{} has no bone {}", Object().name, path);
        _bones.push_back({bone, bone ? bone->LocalPosition() : Zero, bone ? bone->LocalRotation() : Identity});
    }
}

void Animator::ReturnToRest() {
    for (Bone& bone : _bones) {
        if (bone.object) bone.object->SetLocalPose(bone.position, bone.rotation);
        bone.isMoved = false;
    }
}

void Animator::MoveBones() {
    FindBones();
    _blended.Clear();
    for (size_t i = 0; i < _layers.size(); ++i) {
        Layer& layer = _layers[i];
        const AnimationState* state = StateOf(static_cast<int>(i));
        AnimationClipPtr clip = state ? ClipOf(*state) : nullptr;
        layer.pose.Clear();
        if (clip && clip->pose) clip->pose(layer.pose, layer.phase, *this);
        if (layer.fade < 1) layer.pose.FadeFrom(layer.left, layer.fade);
        // Layers are applied in order, so later ones cover earlier ones.
        _blended.Cover(layer.pose, layer.weight);
    }
    for (size_t i = 0; i < _bones.size(); ++i) {
        Bone& bone = _bones[i];
        const Pose::Bone& pose = _blended.Bones().at(i);
        bool isPosed = pose.weight > 0;
        // A bone that no clip animates is reset to its rest pose once, then left alone.
        if (bone.object && (isPosed || bone.isMoved)) {
            // Clips give offsets from the rest pose, not absolute positions, so nothing
            // accumulates from frame to frame.
            bone.object->SetLocalPose(bone.position + pose.move, bone.rotation * pose.turn);
        }
        bone.isMoved = isPosed;
    }
}

}  // namespace engine
