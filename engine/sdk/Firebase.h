// A stand-in for Firebase and its analytics. Nothing leaves this machine: what would be sent is raised as an event.
#pragma once

#include "engine/core/Event.h"
#include "engine/tasks/Task.h"

#include <boost/describe/enum.hpp>

#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

enum class DependencyStatus { Available, UnavailableMissing, UnavailableUpdateRequired, UnavailableOther };
BOOST_DESCRIBE_ENUM(DependencyStatus, Available, UnavailableMissing, UnavailableUpdateRequired, UnavailableOther)

struct FirebaseAnswers {
    DependencyStatus dependencies = DependencyStatus::Available;
    std::exception_ptr dependencyError;  ///< when set, the check fails with it
    double seconds = 0;                  ///< real time that the check takes
};

class FirebaseApp {
public:
    static Task<DependencyStatus> CheckDependenciesAsync();
    static FirebaseAnswers& Answers();
};

class FirebaseAnalytics {
public:
    using Parameters = std::vector<std::pair<std::string, std::variant<std::string, int64_t, double>>>;

    static void LogEvent(const std::string& name, const Parameters& parameters);
    static void SetAnalyticsCollectionEnabled(bool isEnabled);

    static Event<const std::string&, const Parameters&>& EventSent();
};

}  // namespace engine
