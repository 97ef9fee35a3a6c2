// Moves one figure as its controller says. It starts anew whenever its object is switched on again; while only the
// component is off, everything stays as it is.
#pragma once

#include "engine/animation/AnimationController.h"
#include "engine/scene/SceneObject.h"

#include <span>

namespace engine {

/// A clip of the controller, and what this figure plays in its place; null for the clip itself.
struct ClipOverride {
    AnimationClipPtr original;
    AnimationClipPtr replacement;
};

class Animator : public Component {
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
    /// Also whether a trigger is set and not yet used up.
    bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
    std::span<const AnimationParameter> Parameters() const;
    bool HasParameter(std::string_view name) const;

    // States
    /// Begins at this share of the clip, and takes so many seconds to get there from the pose of now.
    void Play(std::string_view state, int layer = 0, float phase = 0, float fadeSeconds = 0);
    /// Empty before the first frame.
    std::string CurrentState(int layer = 0) const;
    float StateLength(std::string_view state, int layer = 0) const;
    void SetLayerWeight(int layer, float weight);
    float LayerWeight(int layer) const;

    // Clips
    /// One for each clip of the controller.
    std::vector<ClipOverride> Overrides() const;
    void SetOverrides(std::vector<ClipOverride> overrides);

    /// Back to the beginning, with all parameters as they were.
    void Rebind();
    /// Puts every bone where it was built, also those that no clip touches: for after others have moved them.
    void ReturnToRest();
    /// One step by hand; every enabled animator makes one in each frame.
    void Advance(float seconds);
    /// Calls the operation of this name on the components beside this one, as a clip does.
    void Call(std::string_view operation, const AnimationArgument& argument = {});

    /// Where nobody looks, states and calls go on and no bone is moved. On from the start.
    static void ShowPoses(bool show);

    void OnEnable() override;
    void OnDisable() override;

private:
    struct Layer {
        float weight = 1;
        int state = -1;
        float phase = 0;
        float calledUpTo = 0;  ///< the events before this phase are done
        float fade = 1;        ///< how far it has come from the pose it left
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
    std::vector<ClipOverride> _overrides;
    bool _startsAnew = false;
};

}  // namespace engine
