// Awaitables beyond the frame points: an accumulated duration, and an event's next raise.
#pragma once

#include "engine/Engine.h"

struct AsyncTimer {
    /// Completes once the frame times since the call reach the duration. A duration of 0 or less completes immediately.
    static engine::Task<> Wait(float duration, engine::CancellationToken token = {});
};

struct EventAwaiter {
    /// Completes on the event's next raise; the awaiter resumes inside that raise. Cancelling ends it immediately.
    template <class... Args>
    // NOLINTNEXTLINE(*-coroutine-parameters): the event is used only before the first suspension
    static engine::Task<> AwaitOnce(engine::Event<Args...>& event, engine::CancellationToken token = {}) {
        token.ThrowIfCancelled();
        // Only the handlers own the source: destroying the event and the token also destroys the awaiter.
        auto source = std::make_optional<engine::CompletionSource<>>();
        auto raised = source->Task();
        auto subscription = event.Subscribe([source = *source](Args...) { source.TrySetResult(); });
        auto registration = token.Register([source = *source] { source.TryCancel(); });
        source.reset();
        co_await raised;
    }
};
