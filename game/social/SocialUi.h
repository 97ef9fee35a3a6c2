// What the screens about other players share. They only send requests, and redraw when a service reports a change.
#pragma once

#include "engine/draw/Sprite.h"
#include "game/net/contracts/messages/FriendMessages.h"

namespace Project::Net::Services {
enum class FriendAction;
class PartyService;
}  // namespace Project::Net::Services

enum class InviteButtonState { Hidden = 0, Available = 1, Pending = 2 };

class SocialUi {
public:
    static int32_t Rating(std::optional<double> rating);
    static engine::SpriteRef Badge(std::optional<double> rating);
    /// nullopt if the text is not a number. Its digits may be wide, as Japanese input methods write them.
    static std::optional<int64_t> ParseId(std::string_view text);

    static InviteButtonState InviteState(const Project::Net::Services::PartyService* party, int64_t playerId,
                                         bool inLobby, bool inParty, Project::Contracts::FriendCompat compat);
    static bool FriendActionsOn();

    // Fire and forget: the services report the outcome.
    static void Invite(int64_t playerId, std::string name, std::string source);
    static void Friend(Project::Net::Services::FriendAction action, int64_t playerId);
};
