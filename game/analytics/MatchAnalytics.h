// Reports the match flow to analytics: the play request, each entry step, the match itself, and the player's next
// action. Calls that don't apply to the current state are ignored.
#pragma once

#include "game/analytics/collector/AnalyticsErrorCode.h"
#include "game/analytics/collector/AnalyticsProperties.h"
#include "game/analytics/collector/MatchVocabulary.h"
#include "game/base/terms/Damage.h"
#include "game/base/terms/MatchRows.h"
#include "game/base/terms/WeaponKey.h"

#include <span>

namespace Project::Scripts::Analytics::Facades {

class MatchAnalytics {
public:
    using Text = const std::string&;
    using Rating = std::span<const NetworkRaitingValues>;

    enum class NextActionSource { Unknown, AutoTimer, Button, Party };

    // Match entry steps, in order

    /// Begins a flow.
    static void MatchStartRequested(GameModeType mode, AnalyticsConnectionPath path);
    static void ConfigReady();
    static void MatchSeatAssigned(GameModeType mode, const AnalyticsProperties& properties);
    /// Starts a flow if none is running, as when a party pulls its members in.
    static void MatchGameServerConnectStarted(GameModeType mode, AnalyticsConnectionPath path);
    static void MatchGameServerConnected(Text serverId, GameModeType mode, const AnalyticsProperties& properties);
    static void EnterRoomSent();
    static void RoomSpawned();
    static void RoomSceneLoaded(bool battleVariant);
    static void PreMatchStarted();
    static void BattleSceneLoading();
    static void MapLoadStarted();
    /// A wait below 0 is unknown.
    static void MapLoaded(Text mapName, bool battleVariant, int64_t sharedWaitMs, int64_t weaponsWaitMs);
    static void MatchEntered(GameModeType mode, int64_t playerWaitMs);

    // When it leads nowhere

    static void ConnectStuck(int32_t step, int32_t stuckStep, int32_t thresholdMs);
    static void MatchEntryFailed(Text code, GameModeType mode, const AnalyticsProperties& properties);
    static void MatchGameServerConnectFailed(AnalyticsErrorCode error, Text serverId, GameModeType mode,
                                             const AnalyticsProperties& properties, bool endFlow);
    static void PreMatchAbandoned(Text reason);
    static void PreMatchAbandonedByOpponent() { PreMatchAbandoned("opponent_left"); }

    // In the match

    static void PlayersChanged(int32_t currentPlayers, int32_t maxPlayers);
    static void RatingChanged(Rating rating, uint64_t localNetworkId);
    static void WeaponsChanged(std::span<const WeaponKey> weaponKeys);
    static void PlayerDied(WeaponKey weaponKey, WeaponKey ownWeaponKey, DamageType damageType, bool selfInflicted);
    static void FirstKill(WeaponKey weaponKey);

    // Its end

    static void MatchFinished(Rating rating, uint64_t localNetworkId, bool opponentLeft);
    /// The player leaves, at any stage of the flow.
    static void MatchExited(Text leaveReason = "");
    static void MatchLeaveRequested(Text leaveReason);
    /// Sets the source reported with the next exit.
    static void ExitRequestedBy(Text source);
    static void MatchDisconnected(GameModeType mode, Text serverId, int64_t uptimeMs, Text disconnectEvent, Text reason,
                                  const AnalyticsProperties& properties);
    static void MatchReconnectStarted(GameModeType interruptedMode, GameModeType targetMode, Text reason);
    static void MatchReconnectCompleted(Text result, int64_t durationMs, int32_t attempts, Text code);
    static void MatchReconnectCompleted(Text result, int64_t durationMs, AnalyticsErrorCode error);

    // After it

    static void FinishScreenOpened();
    static void MatchReward(int32_t cash, int32_t hard, int32_t ratingChange, int32_t ratingBefore, int64_t waitedMs);
    static void RematchClicked(GameModeType nextMode, Text source, int32_t partySize, bool partyLeader);
    static void PartyRematchDecided(GameModeType nextMode, Text source, int32_t partySize);
    /// Sets the source reported with the next action.
    static void NextActionRequestedBy(NextActionSource source);
    static void NextActionByParty(GameModeType nextMode, int32_t partySize);
    static void NextAction(GameModeType nextMode);
    static void CancelTransitionRequest();
};

}  // namespace Project::Scripts::Analytics::Facades
