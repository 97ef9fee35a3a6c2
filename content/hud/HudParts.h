// Building blocks for the match HUD. Only buttons block touches.
#pragma once

#include "content/ui/MenuParts.h"
#include "game/ui/widgets/Bar.h"
#include "game/ui/widgets/ButtonPromptUI.h"

namespace Content {

/// The canvases of a match, from the bottom. All lie over the touch controls and below the menu.
enum HudLayer { Panels = Style::Hud + 2, Overlays, Screens };

enum class HudIcon { Skull, HeadShot, Table, Pistol, Swords, Target, Burst };
const engine::SpriteRef& SpriteOf(HudIcon icon);
using ::SpriteOf;

/// Registers "Infinity" and "AD2" as inline text sprites.
void RegisterHudSprites();

/// Outlined, and at most this large. With a key it shows that text, otherwise code fills it in.
engine::Label& AddReadout(engine::SceneObject& parent, const char* name, const engine::Placement& place, float size,
                          engine::Anchor alignment = engine::Anchor::Center, const char* key = nullptr);
Bar& AddBar(engine::SceneObject& parent, const char* name, const engine::Placement& place, const engine::Color& color);

/// The n-th button to the right of the menu's, from 0.
engine::PushButton& AddCornerButton(engine::SceneObject& screen, const char* name, const engine::SpriteRef& icon,
                                    int position);
/// The name of a key at the lower edge of a button, where there is a keyboard.
ButtonPromptUI& AddKeyPrompt(engine::PushButton& button, std::optional<PreparedButton> key);

}  // namespace Content
