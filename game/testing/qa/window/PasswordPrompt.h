// Asks for the QA window's password, and checks it letter by letter. A wrong one changes nothing.
#pragma once

#include "engine/input/ScreenKeyboard.h"
#include "game/testing/qa/window/TestWindowGui.h"

class PasswordPrompt {
public:
    static constexpr const char* PasswordControlName = "TestWindowPassword";
    /// Overrides the build's digest. On a computer it is the variable HALVEX_QA_PASSWORD_SHA256.
    static constexpr const char* DigestProperty = "debug.halvex.qa_password_sha256";

    PasswordPrompt(TestWindowGui::Action accept, TestWindowGui::Action close)
        : _accept(std::move(accept)), _close(std::move(close)) {}

    /// Without a digest in the settings nothing is valid.
    static bool IsPasswordValid(std::string_view input);

    void Show();
    void Hide();
    bool HasKeyboard() const { return _keyboard != nullptr; }
    void Update();
    void Draw(TestWindowGui& ui, const engine::Area& area);

private:
    void OpenKeyboard();

    TestWindowGui::Action _accept;
    TestWindowGui::Action _close;
    std::string _password;
    bool _keyboardAfterCheck = false;  ///< a device on the testers' list needs no password
    std::shared_ptr<engine::ScreenKeyboard> _keyboard;
};
