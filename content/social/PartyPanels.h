// What the lobby shows of the player's party and of invitations.
#pragma once

#include "game/ui/Window.h"

namespace Content {

/// Below the balances. Its plus opens the window.
engine::SceneObject& AddPartyBar(engine::SceneObject& screen, UI::Window& friendsWindow);
/// Fills the area with the members, and the way to invite by id.
void AddPartyPanel(engine::SceneObject& area);
/// An invitation, a friend request, a full party.
engine::SceneObject& AddSocialPopUps();

}  // namespace Content
