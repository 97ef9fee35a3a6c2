/*
 * Copies the room's state changes into the analytics context as stage names. The handler skips
 * None, so the last real stage stays in the context instead of being overwritten with an empty
 * string.
 */
#include "game/analytics/probes/MatchStageTracker.h"

#include "game/analytics/collector/AnalyticsContext.h"
#include "game/base/terms/GameShoteorStatus.h"

void MatchStageTracker::Subscribe() {
    static auto& subscription = *new engine::Subscription;
    subscription = GameShoteorStatus::OnChangeState().Subscribe([](ShooterModeStatus status) {
        if (status != ShooterModeStatus::None) AnalyticsContext::SetMatchStage(ToWire(status));
    });
}

std::string MatchStageTracker::ToWire(ShooterModeStatus status) {
    switch (status) {
        case ShooterModeStatus::Voting: return MatchStages::PreMatch;
        case ShooterModeStatus::GameStartPause: return MatchStages::StartPause;
        case ShooterModeStatus::GameRun: return MatchStages::Run;
        case ShooterModeStatus::GameKillPause: return MatchStages::KillPause;
        case ShooterModeStatus::GameFinish: return MatchStages::Finish;
        case ShooterModeStatus::None: break;
    }
    return "";
}
