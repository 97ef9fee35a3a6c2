// The lists of the friends window, and the search for a player. The lists live outside the window, since they also work
// while it is closed.
#pragma once

#include "engine/ui/controls/InputField.h"
#include "game/social/PlayerRows.h"
#include "game/social/friends/FriendRows.h"
#include "game/ui/StandardWindows.h"

class FriendListManager : public engine::Component {
public:
    // Set by the scene
    engine::Ref<UI::Window> _friendsWindow;
    PlayerRows<FriendElementUI> _friendElements;
    PlayerRows<FriendIncomingElementUI> _incomingElements;
    PlayerRows<FriendSendedElementUI> _sendedElements;
    std::vector<engine::Ref<engine::SceneObject>> _hasIncomingRequestIndicators;

    void Refresh();
    /// `online`: the node is reachable.
    void Show(const std::map<int64_t, Project::Contracts::FriendCard>& cards, bool online);

    void OnStart() override;
};

/// The others in the player's lobby room.
class UserInLobbyListManager : public engine::Component {
public:
    // Set by the scene
    PlayerRows<LobbyElementUI> _elements;

    void Refresh();
    void Show(const Project::Contracts::LobbyMember& member);
    void OnMemberLeft(int64_t playerId) { _elements.Remove(playerId); }

    void OnStart() override;
    void OnDestroy() override;
};

class TotalPlayerCountText : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _countText;

    void UpdatePlayerCount(int count) { _countText->SetText(std::to_string(count)); }

    void OnStart() override;
};

/// Sends a friend request to the player whose name is typed.
class FindFriend : public UI::Window, public UI::ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _buttonSend;  ///< hidden while a search runs
    engine::Ref<engine::InputField> _inputField;
    engine::Ref<UI::PopUpConfirmation> _popUpResult;
    engine::Ref<engine::Label> _popUpResultDescriptionText;

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    bool CanCloseHotButton() const override { return false; }
    void Open() override;

    void OnStart() override;

private:
    engine::Task<> ClickPopUpButton();
    /// The localisation key of the result; empty if a toast shows it.
    engine::Task<std::string> SendRequestAsync(std::string name);
};
