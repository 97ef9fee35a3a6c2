// An animation state machine: parameters that the game sets, and layers of states driven by them. Defined in code and
// shared by all figures of a kind.
#pragma once

#include "engine/animation/AnimationClip.h"

namespace engine {

/// Scenes store these numbers.
enum class AnimationParameterType { Float = 1, Int = 3, Bool = 4, Trigger = 9 };

struct AnimationParameter {
    std::string name;
    AnimationParameterType type;
    float initial = 0;
};

/// Taken as soon as all its conditions hold.
struct AnimationTransition {
    std::string to;
    std::string trigger = "";  ///< consumed by the transition
    std::function<bool(const Animator&)> when = nullptr;
    bool atEnd = false;     ///< only once the clip has finished
    float seconds = 0.15f;  ///< cross-fade duration
};

struct AnimationState {
    std::string name;
    AnimationClipPtr clip = nullptr;
    std::vector<AnimationTransition> transitions = {};
    float speed = 1;
    std::string speedParameter = "";  ///< a float that multiplies the speed
    std::function<void(Animator&, int layer)> onEnter = nullptr;
};

/// Overrides earlier layers for the bones that its clips animate. Starts in its first state.
struct AnimationLayer {
    std::string name;
    std::vector<AnimationState> states;
    std::vector<AnimationTransition> fromAnyState = {};
    float weight = 1;
};

struct AnimationController {
    std::vector<std::string> bones;  ///< paths below the animator's object, such as "Body/Head"
    std::vector<AnimationParameter> parameters;
    std::vector<AnimationLayer> layers;
};

}  // namespace engine
