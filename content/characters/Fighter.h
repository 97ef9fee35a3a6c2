// A figure that can be fought: another player, a dummy of the range, an enemy of the tutorial.
#pragma once

#include "content/characters/CharacterFigure.h"

class AutoCombatTarget;
class EnemyDieEffect;
class HitBoxesOwner;
class IceBlockEffectRemote;
class RagdollSwitcher;
class RemoteShooterController;
class TextDMG;

namespace Content {

struct Fighter {
    CharacterFigure figure;
    AimRig& aim;
    HitBoxesOwner& hitBoxes;
    AutoCombatTarget& target;
    RagdollSwitcher& ragdoll;
    IceBlockEffectRemote& iceBlock;
    TextDMG& damageNumber;
    EnemyDieEffect& dieEffect;
};

/// The figure stands below `body`, which may be `root` itself; the root gets the owner of the hit boxes, the target
/// and an AnimationOutsideWeapons. For a tree that is not active yet.
Fighter AddFighter(engine::SceneObject& root, engine::SceneObject& body);

/// Makes the figure's bones fall when it is switched on.
RagdollSwitcher& AddRagdoll(const CharacterFigure& figure);

/// A rim that sets another living player off from any map: red, or white while they can't be hurt.
void AddOutline(const Fighter& fighter, RemoteShooterController& player);

/// Above this object, at the given height in metres.
TextDMG& AddDamageNumber(engine::SceneObject& parent, float height);

}  // namespace Content
