// Scope guard: runs an action on scope exit, however it is left.
#pragma once

#include <utility>

namespace engine {

/// The action must not throw: test references before using them.
template <class Action>
class [[nodiscard]] Finally {
public:
    explicit Finally(Action action) : _action(std::move(action)) {}
    Finally(const Finally&) = delete;
    ~Finally() { _action(); }

private:
    Action _action;
};

}  // namespace engine
