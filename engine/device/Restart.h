// How the app starts itself again.
#pragma once

namespace engine {

/// Shuts down cleanly and re-executes the app: same process id and arguments, fresh memory.
void RestartApp();

}  // namespace engine
