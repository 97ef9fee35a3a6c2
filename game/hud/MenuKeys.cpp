/*
 * Passes the menu keys on to subscribers, or blank input while the player types and in the frame
 * where typing ends.
 */
#include "game/hud/MenuKeys.h"

#include "game/input/InputListeneer.h"

using engine::Time;

static bool typing = false;
static int64_t typedUntil = -1;  ///< the key that ends the typing does nothing else in its frame

bool MenuKeys::IsTyping() { return typing || typedUntil == Time::FrameCount(); }

engine::Subscription MenuKeys::Listen(std::function<void(const InputMainControol&)> handler) {
    return InputListeneer::OnUpdateMainControol().Subscribe(
        [handler = std::move(handler)](const InputMainControol& keys) {
            handler(IsTyping() ? InputMainControol{} : keys);
        });
}

void MenuKeys::SetTyping(bool isTyping) {
    // Only a change from typing to not typing marks the frame; a repeated false does nothing.
    if (std::exchange(typing, isTyping) && !isTyping) typedUntil = Time::FrameCount();
}
