// The rows of the friends window: a player, where they are, and the buttons that fit the relation. A pressed button
// hides itself until the list is drawn again, which follows every answer of the node.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"
#include "game/net/contracts/messages/PresenceMessages.h"
#include "game/social/SocialUi.h"

enum class PlayerStatusType { None = 0, Offline = 1, InLobby = 2, InGame = 3, InParty = 4 };
BOOST_DESCRIBE_ENUM(PlayerStatusType, None, Offline, InLobby, InGame, InParty)

class PlayerStatusUI : public engine::Component {
public:
    // Set by the scene. Each may be missing.
    engine::Ref<engine::SceneObject> _offlineStateObject, _inLobbyStateObject, _inGameStateObject, _inPartyStateObject;

    using Presence = std::optional<Project::Contracts::FriendPresence>;
    static PlayerStatusType StatusOf(const Presence& presence);
    void SetPresence(const Presence& presence) { SetStatus(StatusOf(presence)); }
    void SetStatus(PlayerStatusType status);

private:
    PlayerStatusType _currentStatus = PlayerStatusType::None;
};

/// What all four kinds of row have.
class PlayerElementUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _ratingImage;
    engine::Ref<engine::Label> _playerNameText;
    engine::Ref<PlayerStatusUI> _playerStatusUI;
    engine::Ref<engine::PushButton> _removeFriendsButton;
    engine::Ref<engine::PushButton> _addFriendsButton;  ///< on rows that can add
    // On rows that can invite
    engine::Ref<engine::PushButton> _inviteButton;
    engine::Ref<engine::SceneObject> _invitePlaceholder;  ///< while the invitation is open

protected:
    void Show(int64_t playerId, const std::string& name, std::optional<double> rating, PlayerStatusType status);
    void Show(const Project::Contracts::FriendCard& card);
    void ShowFriendButtons(bool canAdd, bool canRemove);
    void ShowInvite(InviteButtonState state);
    void Bind(engine::PushButton& button, Project::Net::Services::FriendAction action);
    /// The source identifies the list for analytics.
    void BindInvite(const char* source);

    int64_t _playerId = 0;
    std::string _name;
};

class FriendElementUI : public PlayerElementUI {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _chatButton;

    /// `online`: the node is reachable.
    void Init(const Project::Contracts::FriendCard& card, bool online);
    void ClickChatButton();

    engine::Event<> OnClickChatButton;

    void OnCreate() override;

private:
    PlayerStatusType _playerStatusType = PlayerStatusType::None;
    bool _canChat = false;
};

/// An incoming friend request.
class FriendIncomingElementUI : public PlayerElementUI {
public:
    void Init(const Project::Contracts::FriendCard& card, bool online);

    void OnCreate() override;
};

/// An outgoing friend request.
class FriendSendedElementUI : public PlayerElementUI {
public:
    void Init(const Project::Contracts::FriendCard& card, bool online);

    void OnCreate() override;
};

/// Somebody in the same lobby.
class LobbyElementUI : public PlayerElementUI {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _friendIndicator;
    engine::Ref<engine::SceneObject> _requestIndicator;  ///< while the player's friend request is open

    void Init(const Project::Contracts::LobbyMember& member);

    void OnCreate() override;
};
