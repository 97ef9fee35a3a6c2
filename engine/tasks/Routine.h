// Routines belong to a component and run after its updates, one step per frame. Deactivating the component's object
// ends them silently, wherever they are suspended.
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <utility>

namespace engine {

/// What a routine yields: when its next step is due. `co_yield {}` means the next frame.
struct RoutineWait {
    std::function<bool()> isOver;

    static RoutineWait Seconds(double seconds);
    static RoutineWait RealSeconds(double seconds);
    static RoutineWait Until(std::function<bool()> condition) { return {std::move(condition)}; }
};

class [[nodiscard]] Routine {
public:
    struct promise_type {
        RoutineWait wait;
        std::exception_ptr error;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() const noexcept { return {}; }
        std::suspend_always final_suspend() const noexcept { return {}; }
        std::suspend_always yield_value(RoutineWait next) {
            wait = std::move(next);
            return {};
        }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };

    explicit Routine(std::coroutine_handle<promise_type> handle) : _handle(handle) {}
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine() {
        if (_handle) _handle.destroy();
    }

    /// Runs the next step when it is due. False when the routine has ended.
    bool Step();

private:
    std::coroutine_handle<promise_type> _handle;
};

/// Identifies a started routine; 0 is none.
using RoutineId = uint64_t;

}  // namespace engine
