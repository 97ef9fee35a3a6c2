// Animates one figure from its controller. Restarts whenever its object is reactivated; disabling only the component
// keeps its state.
#pragma once

#include "engine/animation/AnimationController.h"
#include "engine/scene/Listed.h"

#include <span>

namespace engine {

/// A clip of the controller, and what this figure plays in its place; null for the clip itself.
struct ClipOverride {
    AnimationClipPtr original;
    AnimationClipPtr replacement;
};

class Animator : public Listed<Animator> {
public:
    // Set by the scene
    std::shared_ptr<const AnimationController> controller;
    float speed = 1;

    // Parameters. Without a controller nothing happens; a name that it lacks is logged once.
    void SetFloat(std::string_view name, float value) { Set(name, value); }
    void SetInt(std::string_view name, int value) { Set(name, static_cast<float>(value)); }
    void SetBool(std::string_view name, bool value) { Set(name, value); }
    void SetTrigger(std::string_view name) { Set(name, 1); }
    void ResetTrigger(std::string_view name) { Set(name, 0); }
    float GetFloat(std::string_view name) const;
    int GetInt(std::string_view name) const { return static_cast<int>(GetFloat(name)); }
    /// For a trigger: whether it is set and not yet consumed.
    bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
    std::span<const AnimationParameter> Parameters() const;
    bool HasParameter(std::string_view name) const;

    // States
    /// Starts at this phase of the clip and cross-fades from the current pose over `fadeSeconds`.
    void Play(std::string_view state, int layer = 0, float phase = 0, float fadeSeconds = 0);
    /// Empty before the first frame.
    std::string CurrentState(int layer = 0) const;
    float StateLength(std::string_view state, int layer = 0) const;
    void SetLayerWeight(int layer, float weight);

    // Clips
    /// One for each clip of the controller.
    std::vector<ClipOverride> Overrides() const;
    void SetOverrides(std::vector<ClipOverride> overrides);

    /// Restarts, with all parameters at their initial values.
    void Rebind();
    /// Resets every bone to its rest pose, even those that no clip animates. Use it after other code has moved them.
    void ReturnToRest();
    /// Steps manually; every enabled animator is stepped once per frame.
    void Advance(float seconds);
    /// Sends this event to the components on the same object, as a clip does.
    void Call(std::string_view operation, const AnimationArgument& argument = {});

    /// When off, states and events still run but no bone is moved. On by default.
    static void ShowPoses(bool show);

    void OnEnable() override;
    void OnDisable() override;

private:
    struct Layer {
        float weight = 1;
        int state = -1;
        float phase = 0;
        float calledUpTo = 0;  ///< events before this phase have fired
        float fade = 1;        ///< progress of the cross-fade from the previous pose
        float fadeSeconds = 0;
        Pose pose;
        Pose left;
    };
    struct Bone {
        Ref<SceneObject> object;
        Vector3 position;
        Quaternion rotation;
        bool isMoved = false;
    };

    static void AdvanceAll();
    void Bind();
    void Set(std::string_view name, float value);
    const AnimationState* StateOf(int layer) const;
    int FindState(std::string_view name, int layer) const;
    void Enter(int layer, int state, float phase, float fadeSeconds);
    bool TakeTransition(int layer, const std::vector<AnimationTransition>& transitions);
    AnimationClipPtr ClipOf(const AnimationState& state) const;
    void AdvanceLayer(int layer, float seconds, std::vector<AnimationEvent>& due);
    void FindBones();
    void MoveBones();

    std::shared_ptr<const AnimationController> _bound;
    std::vector<float> _values;
    std::vector<Layer> _layers;
    std::vector<Bone> _bones;
    Pose _blended;  ///< of all layers; a member, so that a frame allocates nothing
    std::vector<ClipOverride> _overrides;
    bool _startsAnew = false;
};

}  // namespace engine
