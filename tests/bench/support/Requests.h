// Talks to the real servers from a benchmark's own process, whose frames must run for answers to arrive.
#pragma once

#include "engine/tasks/Task.h"

#include <functional>
#include <string>

namespace engine::test {

/// Runs frames in real time, or fewer once the condition holds. Returns whether it does.
bool RunFor(double seconds, const std::function<bool()>& condition = [] { return false; });
/// Throws after a minute.
void RunUntil(const std::function<bool()>& condition);

template <class T>
T Await(const Task<T>& task) {
    RunUntil([&] { return task.IsDone(); });
    return task.Result();
}

/// Returns the token of that player, whose account is made by the first login.
Task<std::string> LogIn(std::string backendUrl, int player);

}  // namespace engine::test
