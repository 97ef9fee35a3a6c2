// Building blocks for menus, beside the plain widgets of Style::Widgets(). Texts follow the player's language.
#pragma once

#include "content/pictures/Icons.h"
#include "content/style/Style.h"
#include "game/audio/AudioUiController.h"

namespace Content {

engine::Label& AddText(engine::SceneObject& parent, const char* key, const engine::Placement& place,
                       engine::TextLook look = engine::TextLook::Normal,
                       engine::Anchor alignment = engine::Anchor::Left);
/// For what code fills in, such as a name or a number. It shrinks to fit.
engine::Label& AddValue(engine::SceneObject& parent, const char* name, const engine::Placement& place,
                        engine::TextLook look = engine::TextLook::Normal,
                        engine::Anchor alignment = engine::Anchor::Left);
/// For text from other players: tags are shown literally.
void ShowPlain(engine::Label& label);
/// Named after its text, as are toggles.
engine::PushButton& AddButton(engine::SceneObject& parent, const char* key, const engine::Placement& place,
                              engine::ButtonLook look = engine::ButtonLook::Normal);
engine::Picture& AddSign(engine::SceneObject& parent, Icon icon, const engine::Placement& place);
engine::Picture& AddSign(engine::SceneObject& parent, const engine::SpriteRef& sprite, const engine::Placement& place);
engine::PushButton& AddIconButton(engine::SceneObject& parent, const char* name, const engine::SpriteRef& sprite,
                                  const engine::Placement& place);
engine::PushButton& AddIconButton(engine::SceneObject& parent, const char* name, Icon icon,
                                  const engine::Placement& place);
engine::Toggle& AddToggle(engine::SceneObject& parent, const char* key, const engine::Placement& place);

/// In place of the one that its look gives it.
void SetSound(engine::PushButton& button, AudioUiController::UiSoundType type);

/// Darkens what lies behind a window. A click there closes it.
engine::Picture& AddBackdrop(engine::SceneObject& window);

}  // namespace Content
