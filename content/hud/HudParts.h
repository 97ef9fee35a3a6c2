// What the panels over a match are put together from. None of it is in the way of a finger, unless it is a button.
#pragma once

#include "content/ui/MenuParts.h"
#include "game/ui/widgets/Bar.h"
#include "game/ui/widgets/ButtonPromptUI.h"

namespace Content {

/// The canvases of a match, from the bottom. All lie over the touch controls and below the menu.
enum HudLayer { Panels = Style::Hud + 2, Flashes, Overlays, Screens };

enum class HudIcon { Skull, HeadShot, Table, Pistol, Swords, Target, Burst };
const engine::SpriteRef& SpriteOf(HudIcon icon);
using ::SpriteOf;

/// Makes "Infinity" and "AD2" known as sprites in texts.
void RegisterHudSprites();

/// An object that only gives its children a place.
engine::SceneObject& AddArea(engine::SceneObject& parent, const char* name,
                             const engine::Placement& place = engine::Placement::Fill());
/// Dark enough for what stands on it to be read over any scene.
engine::Picture& AddPlate(engine::SceneObject& parent, const char* name, const engine::Placement& place,
                          const engine::Color& color = Style::Unselected, float radius = 14);
/// Outlined, and at most this large. With a key it shows that text, otherwise code fills it in.
engine::Label& AddReadout(engine::SceneObject& parent, const char* name, const engine::Placement& place, float size,
                          engine::Anchor alignment = engine::Anchor::Center, const char* key = nullptr);
Bar& AddBar(engine::SceneObject& parent, const char* name, const engine::Placement& place, const engine::Color& color);

/// The n-th button to the right of the menu's, from 0.
engine::PushButton& AddCornerButton(engine::SceneObject& screen, const char* name, const engine::SpriteRef& icon,
                                    int position);
/// The name of a key at the lower edge of a button, where there is a keyboard.
ButtonPromptUI& AddKeyPrompt(engine::PushButton& button, std::optional<PreparedButton> key);
/// Lets what stands on the object come and go within that time.
void SwitchWithin(engine::SceneObject& object, float seconds);

}  // namespace Content
