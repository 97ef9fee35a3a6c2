// What a figure can do and when: parameters that the game writes, and layers of states that follow them. Written in
// code, shared by all figures of a kind.
#pragma once

#include "engine/animation/AnimationClip.h"

namespace engine {

/// The numbers are part of what scenes store.
enum class AnimationParameterType { Float = 1, Int = 3, Bool = 4, Trigger = 9 };

struct AnimationParameter {
    std::string name;
    AnimationParameterType type;
    float initial = 0;
};

/// Taken as soon as all that it names is true.
struct AnimationTransition {
    std::string to;
    std::string trigger = "";  ///< used up by the transition
    std::function<bool(const Animator&)> when = nullptr;
    bool atEnd = false;     ///< only once the clip has come to its end
    float seconds = 0.15f;  ///< how long the figure takes to get from one to the other
};

struct AnimationState {
    std::string name;
    AnimationClipPtr clip = nullptr;
    std::vector<AnimationTransition> transitions = {};
    float speed = 1;
    std::string speedParameter = "";  ///< a float that multiplies the speed
    std::function<void(Animator&, int layer)> onEnter = nullptr;
};

/// Covers the layers before it with the bones that its clips touch. Begins in its first state.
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
