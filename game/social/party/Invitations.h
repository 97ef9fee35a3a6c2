// What pops up in the lobby when somebody invites the player or asks to be a friend, and the invitation by id.
#pragma once

#include "engine/ui/Label.h"
#include "game/base/inhouse/Timer.h"
#include "game/net/contracts/messages/FriendMessages.h"
#include "game/ui/StandardWindows.h"
#include "game/ui/widgets/SwitchingPanel.h"

#include <set>

namespace Project::Net::Services {
class PartyService;
}

/// One invitation, with its countdown.
class PartyInvitePopUp : public engine::Component {
public:
    // Set by the scene
    engine::Ref<SwitchingPanel> _switchingPanel;
    engine::Ref<engine::Label> _nameText;
    engine::Ref<engine::Picture> _ratingImage;
    engine::Ref<engine::Picture> _timerImage;
    engine::Ref<engine::PushButton> _buttonAccept, _buttonDecline;

    void Show(int32_t rating, const std::string& name, float secondsLeft);
    void Hide();
    void SetActionsEnabled(bool enabled);
    void Accept() { End(OnAccept); }
    void Decline() { End(OnDecline); }
    void Expire() { End(OnExpired); }

    engine::Event<> OnAccept, OnDecline, OnExpired;

    void OnCreate() override;
    void OnDestroy() override { _timer.Dispose(); }

private:
    void End(const engine::Event<>& outcome);

    Timer _timer;
};

/// Shows the invitations to the player, one after the other.
class PartyInviteUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<PartyInvitePopUp> _invitePopup;
    std::shared_ptr<Project::Net::Services::PartyService> _party;  ///< defaults to ClientApp::Party()

    void OnStart() override;

private:
    void ShowNext();
    void UpdateActions();
    void OnInviteRemoved(const std::string& inviteId);
    /// nullopt means that the invitation expired.
    void Answer(std::optional<bool> accept);
    engine::Task<> RespondAsync(std::string inviteId, bool accept);

    std::optional<std::string> _shown;
    std::set<std::string> _done;  ///< ids of answered and expired invitations
};

/// Shows why an invitation was refused when the party has no room.
class FullPartyPopUp : public engine::Component {
public:
    // Set by the scene
    engine::Ref<UI::PopUpConfirmation> _popUp;

    void OnInviteRefused(const std::string& code);

    void OnStart() override;
};

/// Briefly shows a friend request.
class PartyNewFrendPopUp : public engine::Component {
public:
    // Set by the scene
    engine::Ref<SwitchingPanel> _switchingPanel;
    float _displayTime = 4;
    engine::Ref<engine::Label> _nameText;
    engine::Ref<engine::Picture> _ratingImage;

    void OnNewFrend(const Project::Contracts::FriendCard& card);

    void OnStart() override;

private:
    engine::Task<> TimerToHide(engine::CancellationToken cancellation);

    engine::CancellationSource _cts;
};

class SendInviteScreen : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _headerText;
    std::vector<engine::Ref<engine::SceneObject>> _uiElements;  ///< hidden while an invitation is sent

    void SetInviteID(std::string text) { _inviteID = std::move(text); }
    engine::Task<> SendInvite();

    void OnStart() override { ShowForm(); }

private:
    void ShowForm();
    void ShowProgress(const char* key, int64_t playerId);

    std::string _inviteID;
};
