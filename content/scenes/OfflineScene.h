// The scene in which the game begins once the app has started. Rooms are loaded beside it.
#pragma once

namespace Content {

void BuildOfflineScene();

}  // namespace Content
