// Buttons on the SDK layer's canvas that belong to web portals.
#pragma once

#include "engine/ui/controls/PushButton.h"

namespace Tessaro {

/// Opens the portal's leaderboard.
class LeaderboardButton : public engine::Component {
public:
    void OnCreate() override { _btn = Object().Get<engine::PushButton>(); }
    void OnEnable() override;
    void OnDisable() override { _btn->clicked.Clear(); }

private:
    void Show();

    engine::Ref<engine::PushButton> _btn;
};

/// Signs in at the portal. Android players are signed in by the game, and never see it.
class LoginSystem : public engine::Component {
public:
    void OnStart() override { Object().SetActive(false); }
};

}  // namespace Tessaro
