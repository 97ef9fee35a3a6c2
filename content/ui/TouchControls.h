// What players with a touch screen walk, look and shoot with.
#pragma once

namespace Content {

void AddLobbyTouchControls();
void AddMatchTouchControls();

}  // namespace Content
