/*
 * Settles a task's outcome and resumes the coroutines awaiting it, inside the completing call.
 */
#include "engine/tasks/Task.h"

namespace engine {

namespace detail {

TaskStateBase::~TaskStateBase() {
    if (_status == Status::Failed && !_observed) Log::Exception(_error);
}

void TaskStateBase::Fail(std::exception_ptr error) {
    _error = error;
    // Rethrown only to sort it by type: OperationCanceled means cancelled, anything else failed.
    try {
        std::rethrow_exception(error);
    } catch (const OperationCanceled&) {
        Finish(Status::Cancelled);
    } catch (...) {
        Finish(Status::Failed);
    }
}

void TaskStateBase::Finish(Status status) {
    // Set before resuming, so that awaiters find the task done.
    _status = status;
    auto awaiters = std::exchange(_awaiters, {});
    for (auto awaiter : awaiters) awaiter.resume();
}

void TaskStateBase::Abandon() {
    auto awaiters = std::exchange(_awaiters, {});
    for (auto awaiter : awaiters) awaiter.destroy();
}

}  // namespace detail

Task<> WhenAll(std::vector<Task<>> tasks) {
    for (auto& task : tasks) {
        try {
            co_await task;
        } catch (...) {  // rethrown below, once all have ended
        }
    }
    // All are done, so this rethrows the first failure by position, not by time.
    for (auto& task : tasks) co_await task;
}

}  // namespace engine
