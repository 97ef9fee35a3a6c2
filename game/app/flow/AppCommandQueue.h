// The commands that the running state has accepted and not taken yet. What it does not accept is refused at once, so
// that a button pressed at the wrong moment does nothing later on.
#pragma once

#include "engine/core/Event.h"
#include "game/app/flow/AppCommand.h"

#include <deque>

namespace Project::App {

class AppCommandQueue {
public:
    /// Gives the reason for which a command is refused; nothing when it is accepted.
    using Filter = std::function<std::string(const AppCommand&)>;

    /// False when the command was refused.
    bool Post(AppCommand command);

    /// From now on this filter decides, also about what is waiting. The owner is named in the log.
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
