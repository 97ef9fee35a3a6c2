// The lobby's play and social windows, and how the play window follows the player's party.
#pragma once

#include "game/ui/StandardWindows.h"

/// The choice of a mode.
class GameModeLauncherWindow : public UI::StandardWindowHotClose {
public:
    void Open() override;
};

class FriendsPartyWindow : public UI::StandardWindowHotClose {
public:
    void Open() override;
};

/// Closes the mode selection when the player becomes a non-leader party member.
class SwitcherPartyMode : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _buttonPlay;
    engine::Ref<UI::Window> _windowPlayGame;

    /// None outside of the lobby.
    static engine::Ref<SwitcherPartyMode> Instance();

    bool IsInParty() const { return _isInParty; }
    bool IsLeader() const { return _isLeader; }
    /// One of the two has changed.
    engine::Event<> OnChange;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { _partyChanged.End(); }
    void OnStart() override { UpdateParty(); }

private:
    void UpdateParty();

    bool _isInParty = false;
    bool _isLeader = false;
    engine::Subscription _partyChanged;
};
