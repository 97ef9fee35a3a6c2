// The state of the HTTP server.
#pragma once

#include "game/net/contracts/LocalizedTexts.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>

namespace Project::Contracts {

// Describes the health answer of the HTTP server: overall state, version, database state and an
// optional maintenance notice. The state starts as Unknown, so an answer that nobody filled in
// does not claim to be Ok.
enum class HealthState { Unknown, Ok, Degraded, Unhealthy };
BOOST_DESCRIBE_ENUM(HealthState, Unknown, Ok, Degraded, Unhealthy)

struct MaintenanceState {
    bool enabled = false;
    TextByLanguage message;
    std::optional<int64_t> untilAt;  ///< Unix milliseconds
};
BOOST_DESCRIBE_STRUCT(MaintenanceState, (), (enabled, message, untilAt))

struct HealthResponse {
    HealthState status{};
    std::string version;
    std::string db;  ///< state of the database
    // Presence is not enough: the record can be there with enabled false.
    std::optional<MaintenanceState> maintenance;
};
BOOST_DESCRIBE_STRUCT(HealthResponse, (), (status, version, db, maintenance))

}  // namespace Project::Contracts
