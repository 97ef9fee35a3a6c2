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

/// A placeholder for the portal's social page, which no platform of this build has.
class SocialButton : public engine::Component {};

/// The banner of the publisher's other games on the portal.
class CollectionsButton : public engine::Component {
public:
    // Set by the scene
    std::shared_ptr<const engine::Image> _defautTextureRU, _defautTextureEN;
    engine::Ref<engine::PushButton> _button;

    static constexpr const char* URL_TEXTURE = "URL_BANNER";
};

/// Signs in at the portal. Android players are signed in by the game, and never see it.
class LoginSystem : public engine::Component {
public:
    void OnStart() override { Object().SetActive(false); }
};

}  // namespace Tessaro
