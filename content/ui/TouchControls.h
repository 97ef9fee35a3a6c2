// The touch controls for moving, looking and shooting.
#pragma once

class MobileInputControlShooter;

namespace Content {

void AddLobbyTouchControls();
MobileInputControlShooter& AddMatchTouchControls();

}  // namespace Content
