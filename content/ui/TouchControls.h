// What players with a touch screen walk, look and shoot with.
#pragma once

class MobileInputControlShooter;

namespace Content {

void AddLobbyTouchControls();
MobileInputControlShooter& AddMatchTouchControls();

}  // namespace Content
