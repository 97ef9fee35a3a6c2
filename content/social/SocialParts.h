// Building blocks for the chat and the social windows.
#pragma once

#include "content/hud/HudParts.h"
#include "content/ui/WindowFrame.h"
#include "game/ui/StandardWindows.h"

namespace Content {

enum class SocialIcon { Chat, Send, Friends, AddFriend, Trophy, Crown, Pencil, Clock, Spinner };

const engine::SpriteRef& SpriteOf(SocialIcon icon);

/// Shows markup as plain text.
engine::Label& AddName(engine::SceneObject& parent, const engine::Placement& place,
                       engine::TextLook look = engine::TextLook::Normal,
                       engine::Anchor alignment = engine::Anchor::Left);
engine::Picture& AddDot(engine::SceneObject& parent, const char* name, const engine::Placement& place,
                        const engine::Color& color);
/// `key` is the localisation key of the placeholder.
engine::InputField& AddField(engine::SceneObject& parent, const char* name, const char* key,
                             const engine::Placement& place, size_t characterLimit);

struct Message {
    UI::PopUpConfirmation& window;
    engine::Label& text;
};
/// A dialog with an OK button, above other dialogs. With a null `textKey` the caller sets the text.
Message AddMessage(const char* name, const char* titleKey, const char* textKey);

}  // namespace Content
