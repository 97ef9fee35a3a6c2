/*
 * Collects the typed password and calls the accept action at the first match. On a phone Update
 * polls the on-screen keyboard; on a computer the field in Draw takes the letters. Show waits for
 * a running check of the testers' list before it opens the keyboard, and Hide wipes what was
 * typed.
 */
#include "game/testing/qa/window/PasswordPrompt.h"

#include "engine/crypto/Hash.h"
#include "engine/device/Android.h"
#include "engine/text/Hex.h"
#include "engine/text/Unicode.h"
#include "game/config/GameLaunchSettings.h"
#include "game/diagnostics/tester/TesterRegistry.h"

using namespace engine;

namespace {

constexpr float PromptWidth = 360, PromptHeight = 140, MobilePromptHeight = 186;
constexpr float Margin = TestWindowGui::Margin;

}  // namespace

bool PasswordPrompt::IsPasswordValid(std::string_view input) {
    const std::string property = Android::SystemProperty(DigestProperty);
    const auto digest = FromHex(property.empty() ? GameLaunchSettings::Instance().PasswordSha256 : property);
    // Spaces around the input do not count, and text that yields no digest accepts nothing.
    return digest && EqualSecrets(*digest, Sha256(Trim(input)));
}

void PasswordPrompt::Show() {
    _keyboardAfterCheck = true;
    Update();
}

void PasswordPrompt::Hide() {
    _password.clear();
    _keyboardAfterCheck = false;
    if (const auto keyboard = std::exchange(_keyboard, nullptr)) keyboard->Close();
}

void PasswordPrompt::OpenKeyboard() {
    // Cleared here too, since the button may open the keyboard during the check; Update would open
    // a second one after it.
    _keyboardAfterCheck = false;
    if (TestWindowGui::IsMobilePlayer())
        _keyboard = ScreenKeyboard::Open(_password, {.autocorrection = false, .secure = true});
}

void PasswordPrompt::Update() {
    if (_keyboardAfterCheck && !TesterRegistry::IsChecking()) OpenKeyboard();
    if (!_keyboard) return;
    if (_keyboard->text != _password) {
        _password = _keyboard->text;
        // Accepting makes the owner call Hide, which drops the keyboard, so the line below must
        // not run after it.
        if (IsPasswordValid(_password)) return _accept();
    }
    if (_keyboard->GetStatus() != ScreenKeyboard::Status::Visible) _keyboard = nullptr;
}

void PasswordPrompt::Draw(TestWindowGui& ui, const Area& area) {
    const bool isMobile = TestWindowGui::IsMobilePlayer();
    const std::string listCheck = TesterRegistry::CheckDescription();
    // On an area 300 wide the plate gets 280 and the hint wraps at 260.
    Vector2 size(std::min(area.Width() - 2 * Margin, PromptWidth), isMobile ? MobilePromptHeight : PromptHeight);
    if (!listCheck.empty()) size.y += ui.gui.Height(listCheck, TestWindowGui::HintLook, size.x - 2 * Margin) + Margin;

    ui.Panel(Area::FromSize(area.min + Vector2((area.Width() - size.x) / 2, Margin), size), [&] {
        ui.gui.Label("Пароль тестового окна", TestWindowGui::HeaderLook);
        if (!listCheck.empty()) ui.Hint(listCheck);
        if (isMobile) {
            // Counts letters, not bytes: a Cyrillic letter takes two bytes in UTF-8 but shows one
            // star.
            ui.gui.Value(std::string(Utf16Length(_password), '*'));
            ui.Button(_keyboard ? "Ввод идёт" : "Ввести пароль", [this] { OpenKeyboard(); });
            ui.Hint(_keyboard ? fmt::format("Символов: {}", Utf16Length(_password)) : "Клавиатура закрыта");
        } else {
            ui.gui.Focus(PasswordControlName);  // every frame, or an eleventh tap would take the focus away
            // Deferred, as accepting replaces this prompt while it is still being drawn.
            if (ui.gui.PasswordField(PasswordControlName, _password) && IsPasswordValid(_password)) ui.Defer(_accept);
        }
        ui.Button("Закрыть", _close);
    });
}
