// Menu keys for the match screens, suppressed while the player types.
#pragma once

#include "engine/core/Event.h"
#include "game/input/InputRecords.h"

class MenuKeys {
public:
    [[nodiscard]] static engine::Subscription Listen(std::function<void(const InputMainControol&)> handler);

    /// Whether the keys are silent, because the chat is open.
    static bool IsTyping();
    /// Called by the chat window when it opens and closes.
    static void SetTyping(bool isTyping);
};
