// A figure's pose: each bone's rotation and offset relative to its rest pose.
#pragma once

#include "engine/math/Vector.h"

#include <vector>

namespace engine {

class Pose {
public:
    explicit Pose(size_t bones = 0) : _bones(bones) {}

    /// Bones are numbered in the order of the controller's list. One that is not touched is left to the layers below.
    void Turn(int bone, const Quaternion& rotation) { Touch(bone).turn = rotation; }
    void Turn(int bone, const Vector3& degrees) { Turn(bone, Euler(degrees)); }
    void Move(int bone, const Vector3& metres) { Touch(bone).move = metres; }

    struct Bone {
        Quaternion turn = Identity;
        Vector3 move{0};
        float weight = 0;  ///< 0: not touched
    };
    const std::vector<Bone>& Bones() const { return _bones; }

    void Clear() { _bones.assign(_bones.size(), {}); }
    /// Blends with an earlier pose: 0 gives the earlier one, 1 this one.
    void FadeFrom(const Pose& earlier, float progress);
    void Cover(const Pose& above, float weight);

private:
    Bone& Touch(int bone) {
        _bones.at(bone).weight = 1;
        return _bones[bone];
    }

    std::vector<Bone> _bones;
};

}  // namespace engine
