// The figure of a character: its parts on their bones, the movements and the skins.
#pragma once

#include "engine/animation/Animator.h"
#include "game/character/animation/AimRig.h"
#include "game/skins/CharacterSkinSetter.h"

namespace Content {

struct CharacterFigure {
    struct Side {
        engine::Ref<engine::SceneObject> arm, forearm, hand, thigh, shin, foot;
    };

    engine::SceneObject& object;
    engine::SceneObject& hips;
    engine::SceneObject& torso;
    engine::SceneObject& head;
    engine::Animator& animator;
    CharacterSkinSetterTPS& skin;
    Side sides[2] = {};  ///< left, right

    // What holds a weapon by its grip, the barrel along z
    engine::SceneObject& LeftHand() const { return *sides[0].hand; }
    engine::SceneObject& RightHand() const { return *sides[1].hand; }
};

/// An empty child at this place.
engine::SceneObject& AddPart(engine::SceneObject& parent, std::string name,
                             const engine::Vector3& position = engine::Zero);

/// Added under this object, with the feet at its origin and facing its way. It has no skin until one is set.
CharacterFigure AddCharacterFigure(engine::SceneObject& parent);
/// Looks straight ahead until it is given a target.
AimRig& AddAimRig(const CharacterFigure& figure);

}  // namespace Content
