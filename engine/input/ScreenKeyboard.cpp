#include "engine/input/ScreenKeyboard.h"

namespace engine {

namespace {

std::shared_ptr<ScreenKeyboard>& Latest() {
    static auto& latest = *new std::shared_ptr<ScreenKeyboard>;
    return latest;
}

}  // namespace

std::shared_ptr<ScreenKeyboard> ScreenKeyboard::Open(std::string text, Options options) {
    if (Latest()) Latest()->End(Status::LostFocus);
    Latest().reset(new ScreenKeyboard(std::move(text), std::move(options)));
    return Latest();
}

std::shared_ptr<ScreenKeyboard> ScreenKeyboard::Shown() {
    return Latest() && Latest()->_status == Status::Visible ? Latest() : nullptr;
}

void ScreenKeyboard::End(Status status) {
    if (_status == Status::Visible) _status = status;
}

}  // namespace engine
