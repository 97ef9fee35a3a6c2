#include "engine/animation/Pose.h"

namespace engine {

void Pose::FadeFrom(const Pose& earlier, float progress) {
    for (size_t i = 0; i < _bones.size(); ++i) {
        Bone& bone = _bones[i];
        const Bone& from = earlier._bones[i];
        float weight = Lerp(from.weight, bone.weight, progress);
        // A bone that only one of the two touches keeps that value and fades by its weight.
        float share = weight > 0 ? progress * bone.weight / weight : 0;
        bone = {Lerp(from.turn, bone.turn, share), Lerp(from.move, bone.move, share), weight};
    }
}

void Pose::Cover(const Pose& above, float weight) {
    for (size_t i = 0; i < _bones.size(); ++i) {
        Bone& bone = _bones[i];
        const Bone& over = above._bones[i];
        float share = over.weight * weight;
        bone = {Lerp(bone.turn, over.turn, share), Lerp(bone.move, over.move, share), std::max(bone.weight, share)};
    }
}

}  // namespace engine
