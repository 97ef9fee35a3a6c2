// The keys for menus as the screens of a match hear them: while the player types, no key is pressed.
#pragma once

#include "engine/core/Event.h"
#include "game/input/InputRecords.h"

class MenuKeys {
public:
    [[nodiscard]] static engine::Subscription Listen(std::function<void(const InputMainControol&)> handler);

    /// The chat window says so when it opens and closes.
    static void SetTyping(bool isTyping);
};
