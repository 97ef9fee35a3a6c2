// The keyboard that a phone shows over the app. There is one at a time; who opened it reads its text each frame.
#pragma once

#include <memory>
#include <string>

namespace engine {

class ScreenKeyboard {
public:
    enum class Status { Visible, Done, Cancelled, LostFocus };

    struct Options {
        bool asciiOnly = false;
        bool autocorrection = true;
        bool multiline = false;
        std::string placeholder = "";
    };

    /// Takes the place of one that is open, which loses its focus.
    static std::shared_ptr<ScreenKeyboard> Open(std::string text, Options options);
    static std::shared_ptr<ScreenKeyboard> Open(std::string text) { return Open(std::move(text), {}); }
    /// The one on the screen, or null. The device's side of it, and a test's: set its text, then end it.
    static std::shared_ptr<ScreenKeyboard> Shown();

    Status GetStatus() const { return _status; }
    void Close() { End(Status::Done); }
    /// Only the first end counts.
    void End(Status status);

    std::string text;
    const Options options;

private:
    ScreenKeyboard(std::string text, Options options) : text(std::move(text)), options(std::move(options)) {}

    Status _status = Status::Visible;
};

}  // namespace engine
