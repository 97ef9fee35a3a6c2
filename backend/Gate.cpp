/*
 * Turns callers away with a refusal that carries the details, either of the maintenance or of the
 * version needed.
 */
#include "backend/Gate.h"

#include "game/net/contracts/Refusal.h"

#include <array>
#include <cstdio>

namespace Project::Backend {

using namespace Contracts;

namespace {

std::array<int, 3> Numbers(const std::string& version) {
    std::array<int, 3> numbers{};
    // Compared as numbers, 1.10.0 is above 1.9.0. Missing parts stay 0, and nine digits fit an
    // int.
    std::sscanf(version.c_str(), "%9d.%9d.%9d", &numbers[0], &numbers[1], &numbers[2]);
    return numbers;
}

}  // namespace

void Gate::CheckOpen() const {
    if (!maintenance.enabled) return;
    throw Refusal::With(ErrorCodes::Maintenance, MaintenanceDetails{maintenance.message, maintenance.untilAt});
}

void Gate::CheckVersion(const std::string& appVersion) const {
    if (Numbers(appVersion) >= Numbers(minVersion)) return;
    throw Refusal::With(ErrorCodes::UpdateRequired, UpdateRequiredDetails{minVersion});
}

}  // namespace Project::Backend
