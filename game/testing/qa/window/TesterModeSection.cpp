/*
 * Draws the tester part of the QA window anew on each Draw, reading the mode, the log and the
 * marks from TesterMode and CloudLog each time, so a button changes them there and a later draw
 * shows the result. The section itself keeps just what belongs to the window: a name draft, the
 * outcome of the last rename, the end of the "copied" note and an open on-screen keyboard. A new
 * name comes from the text field or from that keyboard, and both ways end in ApplyCloudLogName.
 * The keyboard is polled, so its text is applied only if Update keeps running while it is up.
 */
#include "game/testing/qa/window/TesterModeSection.h"

#include "engine/text/TimeText.h"
#include "game/diagnostics/cloudlog/CloudLog.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "game/diagnostics/tester/TesterRegistry.h"

using namespace engine;

namespace {

constexpr float BigButtonHeight = 54;
constexpr int MaxNameLength = 32;

void ModeToggle(TestWindowGui& ui, TesterSetting setting, std::string text) {
    if (TesterMode::IsUntilRestart(setting)) text += " (до перезапуска)";
    // The setting is captured by value, so the callback does not depend on this call's parameters
    // still existing.
    ui.Toggle(text, TesterMode::Get(setting), [setting](bool isOn) { TesterMode::Set(setting, isOn); });
}

void DrawCloudLogToggle(TestWindowGui& ui) {
    ui.Toggle(" Писать журнал игры на dev-сервер", CloudLog::IsEnabled(), CloudLog::SetEnabled);
}

/// What goes into a bug report.
std::string MarkText(int number) { return fmt::format("{}, метка {}", CloudLog::DeviceFolder(), number); }

}  // namespace

// Starts from the saved name, which drops a draft left unsaved and the message of the previous
// visit.
void TesterModeSection::Open() {
    _cloudLogNameDraft = CloudLog::Name();
    _cloudLogMessage.clear();
}

void TesterModeSection::Close() {
    // The member is emptied before the keyboard closes, so Update finds nothing to apply: closing
    // the window abandons the entry.
    if (const auto keyboard = std::exchange(_nameKeyboard, nullptr)) keyboard->Close();
}

void TesterModeSection::Update() {
    if (!_nameKeyboard || _nameKeyboard->GetStatus() == ScreenKeyboard::Status::Visible) return;
    // Taken out of the member first, so the text is applied once and HasKeyboard turns false.
    const auto keyboard = std::exchange(_nameKeyboard, nullptr);
    // Any end other than a cancel counts as consent, even with an empty text.
    if (keyboard->GetStatus() != ScreenKeyboard::Status::Cancelled) ApplyCloudLogName(keyboard->text);
}

void TesterModeSection::Draw(TestWindowGui& ui) {
    ui.Section("Режим тестировщика");
    ui.Label(TesterMode::IsOn() ? "Устройство тестовое" : "Устройство не тестовое");
    ui.Hint("Список на dev-сервере: " + TesterRegistry::ServerDescription());
    TesterMode::IsOn() ? DrawForTester(ui) : DrawForPlayer(ui);
}

void TesterModeSection::DrawForPlayer(TestWindowGui& ui) {
    ui.Hint(
        "Одной кнопкой: окно без пароля, журнал на dev-сервер, "
        "Firebase, AppMetrica и AppsFlyer ничего не получают, наша аналитика с меткой tester=1. Устройство "
        "записывается в список на dev-сервере: после переустановки оно снова станет тестовым, как только откроют "
        "тестовое окно, — без пароля. Сначала задайте имя устройства для журнала.");
    // DrawCloudLogDetails leaves the name control out while the tester mode is off, so it is
    // offered here, above the button that turns the mode on.
    if (!CloudLog::IsRunning()) DrawCloudLogName(ui);
    ui.Button("Сделать устройство тестовым", [] { TesterMode::TurnOn("тестовое окно"); }, BigButtonHeight);
    ui.Label("Без режима — ручные флажки:");
    DrawCloudLogToggle(ui);
    ui.Hint("Флажки хранятся до удаления игры или очистки данных; смена аккаунта их не сбрасывает.");
    DrawMarkBug(ui);
    DrawCloudLogDetails(ui);
}

void TesterModeSection::DrawForTester(TestWindowGui& ui) {
    DrawMarkBug(ui);
    ModeToggle(ui, TesterSetting::PasswordFree, " Окно без пароля");
    DrawCloudLogToggle(ui);
    ModeToggle(ui, TesterSetting::ThirdPartyAnalyticsOff, " Firebase, AppMetrica, AppsFlyer ничего не получают");
    ui.Hint(
        "Наша аналитика с этого устройства помечается tester=1. "
        "Включённые Firebase, AppMetrica, AppsFlyer действуют до перезапуска игры: следующий запуск снова защищён "
        "(Firebase, если его включали, до своей готовности успевает отправить автособытия). Режим переживает смену "
        "аккаунта. После переустановки и очистки данных он вернётся, когда откроют тестовое окно (устройство найдёт "
        "себя в списке на dev-сервере, пароль не нужен); до этого устройство считается игроком.");
    DrawCloudLogDetails(ui);
    ui.Button("Снять режим тестировщика с устройства", TesterMode::TurnOff);
}

void TesterModeSection::DrawMarkBug(TestWindowGui& ui) {
    if (!CloudLog::IsRunning()) return;
    ui.Button("Отметить баг", [this] { MarkBug(); }, BigButtonHeight);
    const int mark = CloudLog::LastMark();
    // Numbers below 1 mean that no mark has been set yet.
    if (mark < 1) return;
    ui.Label(fmt::format("Метка {} поставлена в {} UTC. В баг-репорт: «{}».{}", mark,
                         FormatTime(CloudLog::LastMarkTimeUtc(), "HH:mm:ss"), MarkText(mark),
                         Time::Real() < _markCopiedUntil ? " Скопировано." : ""));
}

void TesterModeSection::MarkBug() {
    // Goes through the same MarkText as the label, so the clipboard holds exactly what the label
    // quotes: for mark 3, the device folder followed by ", метка 3".
    Clipboard::SetText(MarkText(CloudLog::Mark()));
    // Must use the clock that DrawMarkBug compares it with.
    _markCopiedUntil = Time::Real() + TestWindowGui::CopiedSeconds;
}

void TesterModeSection::DrawCloudLogDetails(TestWindowGui& ui) {
    ui.Label(fmt::format("Журнал: устройство {}, сейчас: {}", CloudLog::DeviceFolder(), CloudLog::Status()));
    if (!CloudLog::IsRunning() && TesterMode::IsOn()) DrawCloudLogName(ui);
    if (!_cloudLogMessage.empty()) ui.Hint(_cloudLogMessage);
    ui.Hint(
        "Журнал уходит на сервер каждые 5 с, отдельным файлом на каждый запуск. "
        "Если игра вылетела, остаток уйдёт при следующем запуске."
        " Имя устройства - латиница, цифры и дефис, пустое - имя по умолчанию; меняется при выключенном журнале.");
}

void TesterModeSection::DrawCloudLogName(TestWindowGui& ui) {
    // The mobile keyboard starts from the saved name, not from the draft, and its text arrives
    // later through Update.
    if (TestWindowGui::IsMobilePlayer()) {
        return ui.Button(_nameKeyboard ? "Ввод имени идёт" : "Сменить имя устройства", [this] {
            _nameKeyboard = ScreenKeyboard::Open(
                CloudLog::Name(), {.asciiOnly = true, .autocorrection = false, .placeholder = "demo-a22"});
        });
    }
    ui.gui.Row({0, 130});
    ui.gui.TextField(NameControlName, _cloudLogNameDraft, MaxNameLength);
    // The draft is read when the button is pressed, so it includes the latest typing.
    ui.Button("Сохранить имя", [this] { ApplyCloudLogName(_cloudLogNameDraft); });
}

void TesterModeSection::ApplyCloudLogName(const std::string& name) {
    // The name may be a reference to _cloudLogNameDraft itself, so the draft must not be
    // overwritten before this call has used it.
    const auto error = CloudLog::SetName(name);
    _cloudLogMessage = error ? "Имя не принято: " + *error : "Имя сохранено: " + CloudLog::DeviceFolder();
    // Read back from CloudLog, so the field shows the name in force even after a refusal.
    _cloudLogNameDraft = CloudLog::Name();
}
