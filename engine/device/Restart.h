// How the app starts itself again.
#pragma once

namespace engine {

/// Ends the app in order and starts it again in its place: same process id, same arguments, nothing of its memory.
void RestartApp();

}  // namespace engine
