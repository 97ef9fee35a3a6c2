/*
 * Holds two ways for an animation to cause something else. Entering a state can start another
 * state on a chosen layer, if its conditions on the animator's parameters pass. A clip's event can
 * run a scene action, which is looked up by key through the groups in order.
 */
#include "game/character/animation/AnimatorBehaviours.h"

#include "engine/Engine.h"
#include "engine/text/Unicode.h"

using namespace engine;

// The caller decides equality, because floats are compared with Same and integers exactly.
static bool Compare(AnimatorParameterCompareMode mode, double value, double limit, bool isSame) {
    switch (mode) {
        case AnimatorParameterCompareMode::Greater: return value > limit;
        case AnimatorParameterCompareMode::Less: return value < limit;
        case AnimatorParameterCompareMode::Equals: return isSame;
        case AnimatorParameterCompareMode::NotEqual: return !isSame;
    }
    return false;
}

bool AnimatorParameterCondition::IsPassed(const Animator& animator) const {
    // A condition without a parameter name fails, and so blocks the state it guards.
    if (IsBlank(_parameterName)) return false;
    const float value = animator.GetFloat(_parameterName);
    switch (_parameterType) {
        case AnimationParameterType::Float: return Compare(_compareMode, value, _floatValue, Same(value, _floatValue));
        // The fraction is cut off before comparing: 2.9 counts as 2, so it is not greater than 2.
        case AnimationParameterType::Int: return Compare(_compareMode, int(value), _intValue, int(value) == _intValue);
        case AnimationParameterType::Bool: return (value != 0) == _boolValue;
        case AnimationParameterType::Trigger: return value != 0;
    }
    return false;
}

void PlayAnimatorStateOnEnter::operator()(Animator& animator, int) const {
    // With no conditions at all, this passes.
    if (!std::ranges::all_of(_conditions, [&](const auto& condition) { return condition.IsPassed(animator); })) return;
    // Raised even if the layer was faded out, or the state would play unseen; nothing here lowers
    // it again.
    animator.SetLayerWeight(_targetLayerIndex, 1);
    if (_transitionDuration <= 0) return animator.Play(_targetStateName, _targetLayerIndex, _transitionOffset);
    const float length = animator.StateLength(_targetStateName, _targetLayerIndex);
    // Play takes the offset as a fraction: 0.5 s into a 2 s state is 0.25. A length of 0 is not
    // divided by.
    const float phase = _fixedDuration && length > 0 ? _transitionOffset / length : _transitionOffset;
    // Play takes the blend in seconds: a fraction of 0.25 of a 2 s state becomes 0.5 s.
    animator.Play(_targetStateName, _targetLayerIndex, phase, _transitionDuration * (_fixedDuration ? 1 : length));
}

void AnimatorCallBacks::InvokeEvent(std::string_view key) const {
    for (const EventGroup& group : Groups) {
        const auto found = std::ranges::find(group.events, key, &AnimationEvent::key);
        if (found == group.events.end()) continue;
        // A key with an empty action still counts as found: the search ends without an error.
        if (found->event) found->event();
        return;
    }
    Log::Error("Event with key {} not found", key);
}

bool AnimatorCallBacks::OnAnimationEvent(std::string_view name, const AnimationArgument& argument) {
    const auto* key = std::get_if<std::string>(&argument);
    // Other events, and those whose argument is no string, are reported as not handled.
    if (name != "InvokeEvent" || !key) return false;
    InvokeEvent(*key);
    return true;
}
