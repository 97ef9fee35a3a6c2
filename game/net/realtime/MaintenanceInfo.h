// What the backend tells players of its maintenance.
#pragma once

#include "game/net/contracts/ErrorInfo.h"
#include "game/net/contracts/messages/SessionMessages.h"

namespace Project::Net::Realtime {

struct MaintenanceInfo {
    Contracts::TextByLanguage message;
    std::optional<int64_t> untilAt;      ///< the planned end, in Unix milliseconds
    std::optional<int64_t> remainingMs;  ///< from the report until the maintenance begins

    static MaintenanceInfo From(const Contracts::MaintenanceDetails& details) {
        return {details.message, details.untilAt, {}};
    }
    static MaintenanceInfo From(const Contracts::SessionNoticeEvent& notice) {
        return {notice.text, {}, notice.atInMs};
    }

    bool operator==(const MaintenanceInfo&) const = default;
    bool IsEmpty() const { return message.empty() && !untilAt && !remainingMs; }
    std::optional<std::string> TextFor(const std::string& language) const {
        return Contracts::LocalizedTexts::Pick(message, language);
    }
    /// The end on the player's own clock, for example in the pattern "HH:mm".
    std::optional<std::string> LocalUntil(std::string_view pattern) const;
};

}  // namespace Project::Net::Realtime
