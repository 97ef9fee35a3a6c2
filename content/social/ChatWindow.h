// The chat: its last lines and its button in the lower left corner, and the window that opens from there.
#pragma once

#include "engine/scene/SceneObject.h"

class ChatUi;

namespace Content {

/// Add to a persistent scene, so that conversations survive room changes.
void AddChatModel();
/// Shows the room's chat if `hasGlobalChat` is false.
ChatUi& AddChat(engine::SceneObject& screen, bool hasGlobalChat);

}  // namespace Content
