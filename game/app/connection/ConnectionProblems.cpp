/*
 * Reduces a diagnosis to a problem kind, a problem kind to a status line, and formats a report as
 * one line of text.
 */
#include "game/app/connection/ConnectionProblems.h"

namespace Project::App {

using Net::Realtime::ConnectivityState;

ProblemKind ConnectionProblems::KindOf(const std::optional<Net::Realtime::ConnectivityDiagnosis>& diagnosis) {
    if (diagnosis && diagnosis->state == ConnectivityState::NoInternet) return ProblemKind::NoInternet;
    if (diagnosis && diagnosis->state == ConnectivityState::Maintenance) return ProblemKind::Maintenance;
    // Also the answer without a diagnosis or with the state Online: something failed, and no
    // better cause is known.
    return ProblemKind::ServerUnavailable;
}

StatusLineKind ConnectionProblems::LineOf(ProblemKind kind) {
    if (kind == ProblemKind::Maintenance) return StatusLineKind::Maintenance;
    if (kind == ProblemKind::NoInternet) return StatusLineKind::NoInternet;
    // Kinds without a line of their own, such as SavingStopped, end up here too.
    return StatusLineKind::ServerUnavailable;
}

std::string ConnectionProblemReport::ToString() const {
    return fmt::format("{} ({}, {}, {})", ConnectionProblems::Wire(kind), diag, AppStages::Wire(link),
                       AppStages::Wire(stage));
}

}  // namespace Project::App
