// How the system and the terminal end a program.
#pragma once

#include <functional>

namespace engine {

/// Ctrl-C and the system's request to end lead to FrameLoop::Quit, so that everything is saved and said goodbye to.
/// A second one ends the process at once. That nobody reads its output any more does not end it.
void QuitOnSignals();

/// The same for a program that has more to do before it quits. Called within a frame.
void OnStopSignal(std::function<void()> handler);

}  // namespace engine
