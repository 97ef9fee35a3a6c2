// A phone's on-screen keyboard. Only one is open at a time; the code that opened it polls its text each frame.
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
        bool secure = false;  ///< hides what is typed
        std::string placeholder = "";
    };

    /// Replaces an open keyboard, which loses focus.
    static std::shared_ptr<ScreenKeyboard> Open(std::string text, Options options);
    static std::shared_ptr<ScreenKeyboard> Open(std::string text) { return Open(std::move(text), {}); }
    /// The open keyboard, or null. For the device side and for tests: set its text, then end it.
    static std::shared_ptr<ScreenKeyboard> Shown();

    Status GetStatus() const { return _status; }
    void Close() { End(Status::Done); }
    /// Only the first call has an effect.
    void End(Status status);

    std::string text;
    const Options options;

private:
    ScreenKeyboard(std::string text, Options options) : text(std::move(text)), options(std::move(options)) {}

    Status _status = Status::Visible;
};

}  // namespace engine
