// What the lobby shows of the player's party and of invitations.
#pragma once

#include "game/ui/Window.h"

namespace Content {

/// Sits below the currency counters. Its invite button opens `friendsWindow`.
engine::SceneObject& AddPartyBar(engine::SceneObject& screen, UI::Window& friendsWindow);
/// Fills the area with the member list and the invite-by-id button.
void AddPartyPanel(engine::SceneObject& area);
/// The pop-ups for a party invitation, a friend request and a full party.
engine::SceneObject& AddSocialPopUps();

}  // namespace Content
