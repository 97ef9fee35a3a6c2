// What lies over the lobby: the player's card, the Play button, and a button for each of its windows.
#pragma once

#include "content/ui/SceneUi.h"

namespace Content {

struct LobbyUi : SceneUi {
    engine::SceneObject& buttons;  ///< below the player's card; there is room for nine

    /// A tile with an icon above its text, after the existing ones.
    engine::PushButton& AddButton(const char* key, const engine::SpriteRef& icon, std::function<void()> action) const;
};

LobbyUi AddLobbyUi(const SceneUi& scene);

}  // namespace Content
