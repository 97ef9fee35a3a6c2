// The player's party, twice: as the bar that the lobby always shows, and as the panel of the friends window, where
// members are kicked.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"
#include "game/net/contracts/messages/PartyMessages.h"
#include "game/social/PlayerRows.h"
#include "game/ui/Window.h"

/// A member on the bar.
class PartyElementUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _ratingImage;
    engine::Ref<engine::Label> _nameText;
    engine::Ref<engine::SceneObject> _readyIndicatorTrueGO, _readyIndicatorFalseGO;

    static bool IsReady(const Project::Contracts::PartyMember& member);
    void Init(const Project::Contracts::PartyMember& member);
    void InitAsLeader() { Object().SetSiblingIndex(0); }
    void SetReadyUI(bool isReady);
};

/// A member on the panel.
class YouPartyElementUI : public PartyElementUI {
public:
    // Set by the scene
    engine::Ref<engine::Label> _exitText;
    engine::Ref<engine::PushButton> _exitButton;
    engine::Ref<engine::SceneObject> _leaderIndicatorGO;
    engine::Ref<engine::Picture> _backgroundImage;
    engine::Color _leaderColor, _casualColor;

    /// The owner is the local player. `online`: the node is reachable.
    void Init(const Project::Contracts::PartyMember& member, bool ownerIsLeader, bool isOwner, bool online);
    void InitAsLeader();

    void OnCreate() override;

private:
    engine::Task<> ExitAsync();

    int64_t _playerId = 0;
    bool _isOwner = false;
    bool _online = false;
    bool _busy = false;
};

/// The local player's card, shown on the bar while not in a party.
class EmptyPatryElement : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _ratingImage;
    engine::Ref<engine::Label> _nameText;

    void OnStart() override;
};

class GlobalLobbyUI : public engine::Component {
public:
    // Set by the scene
    PlayerRows<PartyElementUI> _partyElementsUI;
    engine::Ref<engine::Label> _mainHeaderText;
    // Both are kept after the members in the layout.
    engine::Ref<engine::PushButton> _openMenuButton;
    engine::Ref<engine::PushButton> _exitMenuButton;
    engine::Ref<UI::Window> _menuWindow;
    engine::Ref<engine::SceneObject> _partyView;           ///< shown while in a party
    engine::Ref<engine::SceneObject> _emptyElementObject;  ///< shown otherwise

    void Show(const std::optional<Project::Contracts::PartyState>& party, bool online);
    static engine::Task<> LeaveFromParty();

    void OnStart() override;

private:
    void ApplyPartyInfo();

    engine::Subscription _keys;
};

class PartyMenuUI : public engine::Component {
public:
    // Set by the scene
    PlayerRows<YouPartyElementUI> _partyElementsUI;
    engine::Ref<engine::Label> _mainHeaderText;

    void Show(const Project::Contracts::PartyState& party, int64_t selfId, bool online);

    void OnStart() override;

private:
    void ApplyPartyInfo();
};
