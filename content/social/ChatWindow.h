// The chat: its last lines and its button in the lower left corner, and the window that opens from there.
#pragma once

#include "engine/scene/SceneObject.h"

class ChatUi;

namespace Content {

/// In a scene that outlasts the rooms, so that conversations do.
void AddChatModel();
/// With the global chat, or with that of the room.
ChatUi& AddChat(engine::SceneObject& screen, bool hasGlobalChat);

}  // namespace Content
