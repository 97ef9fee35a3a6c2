// What an animation can trigger: a state on another layer, or actions of the scene.
#pragma once

#include "engine/animation/Animator.h"

enum class AnimatorParameterCompareMode { Greater = 0, Less = 1, Equals = 2, NotEqual = 3 };

struct AnimatorParameterCondition {
    std::string _parameterName;
    engine::AnimationParameterType _parameterType = engine::AnimationParameterType::Float;
    AnimatorParameterCompareMode _compareMode = AnimatorParameterCompareMode::Greater;  ///< for numbers
    float _floatValue = 0;
    int _intValue = 0;
    bool _boolValue = false;

    bool IsPassed(const engine::Animator& animator) const;
};

/// For the onEnter of an AnimationState.
struct PlayAnimatorStateOnEnter {
    int _targetLayerIndex = 1;
    std::string _targetStateName = "State Name";
    bool _fixedDuration = false;  ///< the next two are seconds, not fractions of the state's length
    float _transitionDuration = 0;
    float _transitionOffset = 0;
    std::vector<AnimatorParameterCondition> _conditions = {};  ///< all must pass

    void operator()(engine::Animator& animator, int layer) const;
};

/// Beside an animator, whose clips call "InvokeEvent" with a key.
class AnimatorCallBacks : public engine::Component, public engine::AnimationEventHandler {
public:
    struct AnimationEvent {
        std::string key;
        std::function<void()> event;
    };
    struct EventGroup {
        std::string groupName;
        std::vector<AnimationEvent> events;
    };

    // Set by the scene
    std::vector<EventGroup> Groups;

    /// The first event with this key.
    void InvokeEvent(std::string_view key) const;

    bool OnAnimationEvent(std::string_view name, const engine::AnimationArgument& argument) override;
};
