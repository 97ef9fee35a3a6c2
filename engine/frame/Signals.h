// How the system and the terminal end a program.
#pragma once

namespace engine {

/// Ctrl-C and the system's request to end lead to FrameLoop::Quit, so that everything is saved and said goodbye to.
/// A second one ends the process at once.
void QuitOnSignals();

}  // namespace engine
