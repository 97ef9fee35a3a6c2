// The scene that the app begins with. It holds what starts the game and then stays for as long as the app runs.
#pragma once

namespace Content {

void BuildStartScene();

}  // namespace Content
