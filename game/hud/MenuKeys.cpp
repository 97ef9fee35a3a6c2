#include "game/hud/MenuKeys.h"

#include "game/input/InputListeneer.h"

static bool typing = false;

engine::Subscription MenuKeys::Listen(std::function<void(const InputMainControol&)> handler) {
    return InputListeneer::OnUpdateMainControol().Subscribe(
        [handler = std::move(handler)](const InputMainControol& keys) {
            handler(typing ? InputMainControol{} : keys);
        });
}

void MenuKeys::SetTyping(bool isTyping) { typing = isTyping; }
