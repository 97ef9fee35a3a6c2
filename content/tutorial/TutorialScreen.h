// The widgets of the tutorial: card, toast, hints, markers, and the windows to skip it and to end it.
#pragma once

#include "content/ui/SceneUi.h"

class MobileInputControlShooter;
class TutorialUi;

namespace Tutorial {

/// The hints point at the touch controls.
TutorialUi& AddScreen(const Content::SceneUi& scene, const MobileInputControlShooter& touch);

}  // namespace Tutorial
