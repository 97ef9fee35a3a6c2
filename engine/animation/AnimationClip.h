// An animation: a function that poses the figure over time, plus events sent to its components.
#pragma once

#include "engine/animation/Pose.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

class Animator;

using AnimationArgument = std::variant<std::monostate, bool, int, float, std::string>;

/// A named event, fired when the clip passes this fraction of its length.
struct AnimationEvent {
    float at;
    std::string name;
    AnimationArgument argument = {};
};

/// For components on the animator's object that handle its events.
class AnimationEventHandler {
public:
    virtual ~AnimationEventHandler() = default;
    /// Returns false if it has no handler of this name.
    virtual bool OnAnimationEvent(std::string_view name, const AnimationArgument& argument) = 0;
};

///   AnimationClip{.name = "Walk", .length = 0.8f, .loop = true,
///                 .pose = [](Pose& pose, float phase, const Animator& animator) {
///                     pose.Turn(LeftLeg, {30 * std::sin(phase * 2 * pi) * animator.GetFloat("Speed"), 0, 0});
///                 },
///                 .events = {{0.5f, "A_PlayAudio", "Step"}}}
struct AnimationClip {
    std::string name;
    float length = 1;  ///< in seconds
    bool loop = false;
    /// The phase runs from 0 to 1.
    std::function<void(Pose&, float phase, const Animator&)> pose = nullptr;
    std::vector<AnimationEvent> events = {};
};

using AnimationClipPtr = std::shared_ptr<const AnimationClip>;

inline AnimationClipPtr MakeClip(AnimationClip clip) { return std::make_shared<AnimationClip>(std::move(clip)); }

}  // namespace engine
