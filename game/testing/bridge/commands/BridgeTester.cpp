/*
 * Registers the agent's commands for tester mode and the on-screen log console. The tester
 * commands all answer with TesterAnswer, built after any change, so the agent sees the result
 * without a second request. The state itself lives in TesterMode, TesterRegistry and TestWindow,
 * and nothing is stored here.
 */
#include "game/testing/bridge/commands/BridgeTester.h"

#include "engine/text/Unicode.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "game/diagnostics/tester/TesterRegistry.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/qa/window/TestWindow.h"

using engine::Json;

namespace {

// Walks the enum itself, so a new setting shows up in the answer without a change here. The extra
// key, such as "CloudLogUntilRestart", is added only when it is true, and its absence means no.
Json Settings() {
    Json settings = Json::object();
    for (const auto& member : engine::MembersOf<TesterSetting>()) {
        const auto setting = TesterSetting(member.value);
        const std::string name(member.name);
        settings[name] = TesterMode::Get(setting);
        if (TesterMode::IsUntilRestart(setting)) settings[name + "UntilRestart"] = true;
    }
    return settings;
}

// The state is lowercased to match the words in the help of tester.state. The window is null when
// TestWindow has no state to give.
Json TesterAnswer() {
    const auto window = TestWindow::StateForAgent();
    return {{"state", engine::ToLower(engine::EnumName(TesterMode::State()))},
            {"settings", Settings()},
            {"server", TesterRegistry::ServerDescription()},
            {"checking", TesterRegistry::IsChecking()},
            {"check", TesterRegistry::CheckDescription()},
            {"window", window ? Json(engine::EnumName(*window)) : Json()}};
}

// The mode is checked before the arguments, so with the mode off the agent is told to call
// tester.on first. A missing "on" is an error of its own, so that a forgotten value doesn't pass
// for a choice.
Json SetTester(const BridgeArgs& args) {
    if (!TesterMode::IsOn()) throw BridgeException("режим выключен: tester.on", 409);
    if (!args.Has("on")) throw BridgeException("нужен on=0|1");
    TesterMode::Set(args.EnumValue<TesterSetting>("setting"), args.Bool("on"));
    return TesterAnswer();
}

Json ShowConsole(const BridgeArgs& args) {
    const bool on = args.RequireBool("on");
    // A refusal becomes a 409, so the answer below repeats the requested value only when the
    // window has accepted it.
    if (!TestWindow::SetLogConsoleOpen(on)) throw BridgeException("консоли логов нет в этой сборке", 409);
    return {{"console", on}};
}

}  // namespace

void BridgeTester::Register() {
    BridgeCommands::Add(
        "tester.state",
        "режим тестировщика: state (on, off - снят, undecided - ни разу не включали, решит список при открытии окна), "
        "настройки, список на dev-сервере, идёт ли поиск в нём и чем кончился, состояние тестового окна",
        [](const BridgeArgs&) { return TesterAnswer(); });
    BridgeCommands::Add(
        "tester.on",
        "сделать устройство тестовым, как кнопка тестового окна: устройство записывается в список на dev-сервере",
        [](const BridgeArgs&) {
            // The answer is taken straight after this call, so "checking" tells whether the
            // registry is still being searched, and tester.state can be asked again later.
            TesterMode::TurnOn("мост агента");
            return TesterAnswer();
        });
    BridgeCommands::Add(
        "tester.off",
        "снять режим тестировщика, как кнопка тестового окна: устройство снимается со списка на dev-сервере",
        [](const BridgeArgs&) {
            TesterMode::TurnOff();
            return TesterAnswer();
        });
    // The setting names in this help are written by hand, unlike those in Settings, so a new one
    // has to be added here as well.
    BridgeCommands::Add("tester.set",
                        "setting=PasswordFree|CloudLog|ThirdPartyAnalyticsOff on=0|1 - настройка режима, как галочка "
                        "тестового окна; выключенные ThirdPartyAnalyticsOff действуют до перезапуска",
                        SetTester);
    BridgeCommands::Add("console.show",
                        "on=0|1 - консоль логов на экране, как кнопка тестового окна; журнал удобнее читать log.tail",
                        ShowConsole);
}
