// Commands the current state has accepted but not yet handled. Others are refused immediately, so a mistimed button
// press has no delayed effect.
#pragma once

#include "engine/core/Event.h"
#include "game/app/flow/AppCommand.h"

#include <deque>

namespace Project::App {

class AppCommandQueue {
public:
    /// Returns the reason for refusing a command; empty to accept it.
    using Filter = std::function<std::string(const AppCommand&)>;

    /// False when the command was refused.
    bool Post(AppCommand command);

    /// Replaces the filter and applies it to queued commands too. `owner` is for the log.
    void Accept(std::string owner, Filter filter);
    /// Refuses everything until the next Accept.
    void Close(const std::string& owner);

    /// The oldest.
    std::optional<AppCommand> TryTake();
    int Count() const { return int(_pending.size()); }

    engine::Event<> Posted;
    engine::Event<const AppCommand&, const std::string&> Rejected;  ///< with the reason

private:
    std::string ReasonToReject(const AppCommand& command) const;
    void Reject(const AppCommand& command, const std::string& reason) const;

    std::deque<AppCommand> _pending;
    Filter _filter;
    std::string _owner = "no state";
};

}  // namespace Project::App
