// Waits that are no frame point: a sum of frame times, and the next raise of an event.
#pragma once

#include "engine/Engine.h"

struct AsyncTimer {
    /// Ends once the frame times since the call reach the duration. One of 0 or less goes on without a frame.
    static engine::Task<> Wait(float duration, engine::CancellationToken token = {});
};

struct EventAwaiter {
    /// Ends with the next raise of the event, and who awaits it goes on inside that raise. Cancelling ends it at once.
    template <class... Args>
    static engine::Task<> AwaitOnce(engine::Event<Args...>& event, engine::CancellationToken token = {}) {
        token.ThrowIfCancelled();
        // Only the handlers hold the source: when the event and the token go, so does whoever waits.
        auto source = std::make_optional<engine::CompletionSource<>>();
        auto raised = source->Task();
        auto subscription = event.Subscribe([source = *source](Args...) { source.TrySetResult(); });
        auto registration = token.Register([source = *source] { source.TryCancel(); });
        source.reset();
        co_await raised;
    }
};
