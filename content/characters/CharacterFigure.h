// The figure of a character: its parts on their bones, the movements and the skins.
#pragma once

#include "engine/animation/Animator.h"
#include "game/skins/CharacterSkinSetter.h"

namespace Content {

struct CharacterFigure {
    engine::SceneObject& object;
    engine::SceneObject& head;
    engine::Animator& animator;
    CharacterSkinSetterTPS& skin;
};

/// Below this object, with the feet at its origin and facing where it does. In a skin only once it is told one.
CharacterFigure AddCharacterFigure(engine::SceneObject& parent);

}  // namespace Content
