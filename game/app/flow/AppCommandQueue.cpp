/*
 * Passes the player's commands through the current owner's filter and keeps the accepted ones in
 * order of arrival. Post checks a command when it comes, Accept checks the waiting ones again
 * under a new filter, and TryTake hands them out without another check.
 */
#include "game/app/flow/AppCommandQueue.h"

namespace Project::App {

using engine::Log;

bool AppCommandQueue::Post(AppCommand command) {
    if (std::string reason = ReasonToReject(command); !reason.empty()) {
        Reject(command, reason);
        return false;
    }
    Log::Info("[AppFlow] {} queued in {}", command.ToString(), _owner);
    _pending.push_back(std::move(command));
    Posted.RaiseGuarded("[AppFlow] a command was posted");
    return true;
}

void AppCommandQueue::Accept(std::string owner, Filter filter) {
    _owner = std::move(owner);
    _filter = std::move(filter);
    std::vector<std::pair<AppCommand, std::string>> rejected;
    // Goes backwards, so erasing an entry does not shift those still to be checked.
    for (size_t i = _pending.size(); i-- > 0;) {
        std::string reason = ReasonToReject(_pending[i]);
        if (reason.empty()) continue;
        rejected.emplace_back(std::move(_pending[i]), std::move(reason));
        _pending.erase(_pending.begin() + ptrdiff_t(i));
    }
    // Raised after the loop, so a handler that posts a command does not change _pending while it
    // is walked.
    for (const auto& [command, reason] : rejected) Reject(command, reason);
}

void AppCommandQueue::Close(const std::string& owner) {
    Accept(owner + " (ended)", [](const AppCommand&) { return "between_states"; });
}

std::optional<AppCommand> AppCommandQueue::TryTake() {
    if (_pending.empty()) return {};
    AppCommand oldest = std::move(_pending.front());
    _pending.pop_front();
    return oldest;
}

std::string AppCommandQueue::ReasonToReject(const AppCommand& command) const {
    if (!_filter) return "no_state";
    try {
        return _filter(command);
    } catch (const std::exception& error) {
        Log::Exception(error, "[AppFlow] the filter of " + _owner);
        // A filter that throws refuses the command instead of breaking the caller.
        return "filter_failed";
    }
}

void AppCommandQueue::Reject(const AppCommand& command, const std::string& reason) const {
    Log::Warning("[AppFlow] {} rejected in {}: {}", command.ToString(), _owner, reason);
    Rejected.RaiseGuarded("[AppFlow] a command was rejected", command, reason);
}

}  // namespace Project::App
