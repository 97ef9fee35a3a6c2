// The game's interface to its publishing platform.
#pragma once

#include "engine/frame/Time.h"
#include "engine/tasks/Task.h"

#include <optional>
#include <string>

namespace Tessaro {

class App {
public:
    /// The player can act.
    void GameReady() { _gameReadySentAt = float(engine::Time::Real()); }
    /// Seconds since the process started.
    std::optional<float> GameReadySentAt() const { return _gameReadySentAt; }

    /// Offers the mini-games to the player.
    void ShowMinigamesPopup();

    // These mainly serve web portals. Android has no names or invitations, and asks for reviews itself.

    engine::Task<std::string> GetPlayerNameAsync() const { co_return ""; }
    bool IsModerationCompleted() const { return true; }
    void ShowInviteButton(const std::string& /*roomId*/) {}
    void HideInviteButton() {}
    std::string GetInviteRoomId() const { return ""; }
    bool IsInstantJoin() const { return false; }
    void GameplayStart() {}
    void GameplayStop() {}
    void HappyTime() {}
    void ShowRequestShortcut() {}
    void ShowRequestReview() {}

private:
    std::optional<float> _gameReadySentAt;
};

}  // namespace Tessaro
