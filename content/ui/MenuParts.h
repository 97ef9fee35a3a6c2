// Building blocks for menus, beside the plain widgets of `ui`. Texts follow the player's language.
#pragma once

#include "content/pictures/Icons.h"
#include "content/style/Style.h"
#include "game/audio/AudioUiController.h"

namespace Content {

/// An empty layout container.
engine::SceneObject& AddArea(engine::SceneObject& parent, const char* name,
                             const engine::Placement& place = engine::Placement::Fill());
/// A row whose children share its width equally and fill its height.
engine::SceneObject& AddEvenRow(engine::SceneObject& parent, const char* name, const engine::Placement& place,
                                float spacing = ui.theme.spacing);
/// A coloured rectangle that doesn't block touches. The default colour keeps its content readable over any scene.
engine::Picture& AddPlate(engine::SceneObject& parent, const char* name, const engine::Placement& place,
                          const engine::Color& color = Style::Unselected, float radius = 14);
engine::Picture& AddPlate(engine::SceneObject& parent, const char* name, const engine::Placement& place,
                          const engine::Color& color, const engine::PlateLook& look);
/// A square-cornered plate that fills the parent and blocks touches.
engine::Picture& AddBlocker(engine::SceneObject& parent, const char* name, const engine::Color& color);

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
/// For a button that no window lies behind. Returns its plate.
engine::Picture& PlaceOverScene(engine::PushButton& button);
engine::Toggle& AddToggle(engine::SceneObject& parent, const char* key, const engine::Placement& place);

engine::Label& LabelOf(const engine::PushButton& button);
/// Overrides the sound that the button's look gives it.
void SetSound(engine::PushButton& button, AudioUiController::UiSoundType type);

/// Makes the object's content appear and disappear over that time.
void SwitchWithin(engine::SceneObject& object, float seconds);

/// Darkens what lies behind a window. A click there closes it.
engine::Picture& AddBackdrop(engine::SceneObject& window);

}  // namespace Content
