// App-wide events. Components have hooks for the same events.
#pragma once

#include "engine/core/Event.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace engine {

class AppEvents {
public:
    static Event<bool>& Paused();
    static Event<bool>& FocusChanged();
    /// Listeners add the work that must finish first. Frames go on until it has, for three seconds at most.
    static Event<std::vector<Task<>>&>& QuitRequested();
    static Event<>& Quitting();
    /// Cancelled when the app quits.
    static CancellationToken QuitToken();

    static void Pause(bool paused);
    static void ChangeFocus(bool focused);
    /// Another screen, such as an ad's, takes the focus until it is gone. Each cover has an end.
    static void Cover(bool covered);
    static bool IsFocused();
    static void BeginQuit();

private:
    static void UpdateFocus();
};

}  // namespace engine
