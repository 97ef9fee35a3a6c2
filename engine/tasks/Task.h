// Tasks are coroutines that start eagerly and run until they first suspend. Any number of coroutines may await one
// task; they resume inside the call that completes it. Awaiting is optional: an unobserved failure is logged, a
// cancellation is not.
#pragma once

#include "engine/core/Log.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/KeepAlive.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

namespace detail {

class TaskStateBase {
public:
    enum class Status { Running, Succeeded, Failed, Cancelled };

    TaskStateBase() = default;
    TaskStateBase(const TaskStateBase&) = delete;
    ~TaskStateBase();

    bool IsDone() const { return _status != Status::Running; }
    Status GetStatus() const { return _status; }
    std::exception_ptr Error() const {
        _observed = true;
        return _error;
    }

    void AddAwaiter(std::coroutine_handle<> awaiter) { _awaiters.push_back(awaiter); }

    void Fail(std::exception_ptr error);
    void Finish(Status status);

    /// Nothing can complete this task any more, so its awaiters are released without being resumed.
    void Abandon();

private:
    Status _status = Status::Running;
    mutable bool _observed = false;
    std::exception_ptr _error;
    std::vector<std::coroutine_handle<>> _awaiters;
};

template <class T>
struct TaskState : TaskStateBase {
    std::optional<T> value;
};
template <>
struct TaskState<void> : TaskStateBase {};

/// The side that completes a task: a running coroutine or a completion source.
template <class T>
struct Producer {
    std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();

    Producer() = default;
    Producer(const Producer&) = delete;
    ~Producer() {
        if (!state->IsDone()) state->Abandon();
    }
};

template <class T>
class Promise;

}  // namespace detail

template <class T = void>
class [[nodiscard]] Task {
public:
    using promise_type = detail::Promise<T>;
    using Status = detail::TaskStateBase::Status;

    /// An already completed task.
    Task()
        requires std::is_void_v<T>
        : _state(std::make_shared<detail::TaskState<T>>()) {
        _state->Finish(Status::Succeeded);
    }
    explicit Task(std::shared_ptr<detail::TaskState<T>> state) : _state(std::move(state)) {}

    template <class U = T>
        requires(!std::is_void_v<T>)
    static Task FromResult(U&& value) {
        auto state = std::make_shared<detail::TaskState<T>>();
        state->value.emplace(std::forward<U>(value));
        state->Finish(Status::Succeeded);
        return Task(std::move(state));
    }
    static Task FromError(std::exception_ptr error) {
        auto state = std::make_shared<detail::TaskState<T>>();
        state->Fail(error);
        return Task(std::move(state));
    }

    bool IsDone() const { return _state->IsDone(); }
    bool Succeeded() const { return _state->GetStatus() == Status::Succeeded; }
    bool IsCancelled() const { return _state->GetStatus() == Status::Cancelled; }
    bool Failed() const { return _state->GetStatus() == Status::Failed; }
    /// The failure or cancellation, null when there is none. Reading it marks it as observed.
    std::exception_ptr Error() const { return _state->Error(); }

    /// The result of a finished task; rethrows its failure or cancellation.
    T Result() const { return Awaiter{_state}.await_resume(); }

    /// Lets the task run without being awaited.
    void Forget() const {}

    struct Awaiter {
        std::shared_ptr<detail::TaskState<T>> state;

        bool await_ready() const { return state->IsDone(); }
        void await_suspend(std::coroutine_handle<> awaiter) const { state->AddAwaiter(awaiter); }
        T await_resume() const {
            if (auto error = state->Error()) std::rethrow_exception(error);
            if constexpr (std::is_void_v<T>) {
                return;
            } else if constexpr (std::is_copy_constructible_v<T>) {
                return *state->value;
            } else {
                return std::move(*state->value);
            }
        }
    };
    Awaiter operator co_await() const { return Awaiter{_state}; }

private:
    std::shared_ptr<detail::TaskState<T>> _state;
};

/// Completes a task from outside. Copies complete the same task; the first completion wins.
template <class T = void>
class CompletionSource {
public:
    engine::Task<T> Task() const { return engine::Task<T>(_producer->state); }
    bool IsDone() const { return _producer->state->IsDone(); }

    template <class... Value>
    bool TrySetResult(Value&&... value) const {
        auto state = _producer->state;
        if (state->IsDone()) return false;
        if constexpr (!std::is_void_v<T>) state->value.emplace(std::forward<Value>(value)...);
        state->Finish(detail::TaskStateBase::Status::Succeeded);
        return true;
    }
    bool TrySetError(std::exception_ptr error) const {
        auto state = _producer->state;
        if (state->IsDone()) return false;
        state->Fail(error);
        return true;
    }
    bool TryCancel() const { return TrySetError(std::make_exception_ptr(OperationCanceled())); }

    friend bool operator==(const CompletionSource&, const CompletionSource&) = default;

private:
    std::shared_ptr<detail::Producer<T>> _producer = std::make_shared<detail::Producer<T>>();
};

namespace detail {

template <class T>
class PromiseBase {
public:
    PromiseBase() = default;
    template <class Self, class... Rest>
    explicit PromiseBase(const Self& self, const Rest&...) : _self(self) {}

    Task<T> get_return_object() { return Task<T>(_producer.state); }
    std::suspend_never initial_suspend() const noexcept { return {}; }

    // The coroutine frame is destroyed first, so that its locals are gone when awaiters resume.
    struct Completion {
        bool await_ready() const noexcept { return false; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> self) const noexcept {
            auto state = self.promise()._producer.state;
            auto status = self.promise()._status;
            auto error = self.promise()._error;
            KeepAlive keep = std::move(self.promise()._self);
            self.promise()._producer.state = Finished();
            self.destroy();
            if (error) {
                state->Fail(error);
            } else {
                state->Finish(status);
            }
        }
        void await_resume() const noexcept {}
    };
    Completion final_suspend() const noexcept { return {}; }

    void unhandled_exception() { _error = std::current_exception(); }

protected:
    static const std::shared_ptr<TaskState<T>>& Finished() {
        static const auto finished = [] {
            auto state = std::make_shared<TaskState<T>>();
            state->Finish(TaskStateBase::Status::Succeeded);
            return state;
        }();
        return finished;
    }

    Producer<T> _producer;

private:
    KeepAlive _self;
    TaskStateBase::Status _status = TaskStateBase::Status::Succeeded;
    std::exception_ptr _error;
};

template <class T>
class Promise : public PromiseBase<T> {
public:
    using PromiseBase<T>::PromiseBase;
    template <class U>
    void return_value(U&& value) {
        this->_producer.state->value.emplace(std::forward<U>(value));
    }
};

template <>
class Promise<void> : public PromiseBase<void> {
public:
    using PromiseBase<void>::PromiseBase;
    void return_void() {}
};

}  // namespace detail

/// Completes when the task ends, whatever the outcome.
template <class T>
Task<> WhenEnded(Task<T> task) {
    try {
        co_await task;
    } catch (...) {  // observed by the task's own awaiters
    }
}

/// Awaits a shared task with a separate token: cancelling ends this wait, never the task.
template <class T>
Task<T> WithCancellation(Task<T> task, CancellationToken token) {
    if (task.IsDone()) co_return co_await task;
    token.ThrowIfCancelled();
    CompletionSource<> first;
    auto registration = token.Register([first] { first.TrySetResult(); });
    auto watch = [](Task<T> task, CompletionSource<> first) -> Task<> {
        co_await WhenEnded(task);
        first.TrySetResult();
    };
    watch(task, first).Forget();
    co_await first.Task();
    if (!task.IsDone()) throw OperationCanceled();
    co_return co_await task;
}

/// Completes when all have ended, then rethrows the first failure in their order.
template <class T>
    requires(!std::is_void_v<T>)
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks) {
    for (auto& task : tasks) {
        try {
            co_await task;
        } catch (...) {  // rethrown below, once all have ended
        }
    }
    std::vector<T> results;
    for (auto& task : tasks) results.push_back(co_await task);
    co_return results;
}
Task<> WhenAll(std::vector<Task<>> tasks);

/// The index of the task that ended first, whatever its outcome. The others keep running.
template <class... T>
Task<size_t> WhenAny(Task<T>... tasks) {
    CompletionSource<size_t> first;
    auto watch = [](auto task, size_t index, CompletionSource<size_t> first) -> Task<> {
        co_await WhenEnded(task);
        first.TrySetResult(index);
    };
    size_t index = 0;
    (watch(tasks, index++, first).Forget(), ...);
    co_return co_await first.Task();
}

}  // namespace engine
