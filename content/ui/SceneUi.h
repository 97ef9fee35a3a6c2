// What every scene with a player has over it: the menu with the settings, and the place for messages.
#pragma once

#include "content/ui/MenuParts.h"

namespace Content {

struct SceneUi {
    engine::SceneObject& screen;  ///< for what is seen while no other screen is open
    engine::SceneObject& menu;    ///< the entries, one below the other
    engine::PushButton& menuButton;
    engine::Rectangle& toast;  ///< where messages stop

    /// Closes the menu and runs the entry's action.
    engine::PushButton& AddMenuEntry(const char* key, Icon icon, std::function<void()> action,
                                     engine::ButtonLook look = engine::ButtonLook::Normal) const;
};

SceneUi AddSceneUi();

}  // namespace Content
