// Handling of termination signals.
#pragma once

#include <functional>

namespace engine {

/// Ctrl-C, SIGTERM and a closed terminal (SIGHUP) call FrameLoop::Quit, so that everything is saved and connections
/// close cleanly. A second Ctrl-C ends the process at once. A second SIGTERM doesn't: when a machine shuts down, ./play
/// sends one too. Nor does SIGPIPE.
void QuitOnSignals();

/// The same for a program that has more to do before it quits. Called within a frame. Replaces the handler before it.
void OnStopSignal(std::function<void()> handler);

/// Whether the next frame will handle such a signal.
bool IsStopSignalled();

}  // namespace engine
