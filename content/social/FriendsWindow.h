// The window with the party on the left, and friends, requests and the lobby's other players on the right.
#pragma once

#include "engine/scene/SceneObject.h"

class FriendListManager;

namespace Content {

/// Returns the list manager; its `_friendsWindow` is the window.
FriendListManager& AddFriendsWindow();
/// The button gets a dot while a friend request waits.
void ShowRequestsOn(engine::SceneObject& button, FriendListManager& lists);

}  // namespace Content
