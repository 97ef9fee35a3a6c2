// Reports to analytics what the player does in the lobby.
#pragma once

#include "game/analytics/collector/AnalyticsProperties.h"
#include "game/base/terms/GameModeType.h"
#include "game/base/terms/ShopPage.h"
#include "game/profile/identity/NicknameService.h"

#include <optional>

namespace Project::Scripts::Analytics::Facades {

class LobbyAnalytics {
public:
    using Text = const std::string&;

    /// What opened a window.
    enum class LobbyOpenSource {
        Unknown,
        Ui,
        Scene,  ///< an object that the player walked up to
        Auto,
    };

    /// A new visit each time.
    static void LobbyEntered();
    static void GameServerDisconnected(Text serverId, int64_t uptimeMs, Text disconnectEvent, Text reason,
                                       const AnalyticsProperties& properties);

    static void ShopOpened(ShopPage page, LobbyOpenSource source);
    static void ShopClosed(ShopPage page);
    static void RewardSkinsOpened(LobbyOpenSource source);
    static void RewardSkinsClosed();
    static void MatchSelectionOpened();
    static void MatchSelected(GameModeType gameMode);
    /// None when the window was closed without a change.
    static void NameChangeFinished(std::optional<NicknameChangeResult> lastSave, bool sawTaken,
                                   int32_t changesLeftAtOpen, int64_t durationMs);

    static void FriendsPartyOpened();
    static void PartyJoined();
    static void FriendRequestSent();
    static void FriendInviteSent(Text source, int32_t partySize, Text invitationId);
    static void FriendJoinedParty(int32_t partySize, Text invitationId);
};

}  // namespace Project::Scripts::Analytics::Facades
