/*
 * Gives an agent the tester's commands: grant currency, hang or background the game, switch
 * account, shift the clock, force a config region and drive the test window. Each handler checks
 * its arguments and the game's state, throws BridgeException when it must refuse, and otherwise
 * hands the work to the class that owns the state and answers with JSON. Account plans, the forced
 * region and the bridge's own start are stored for the next launch, so they need app.restart
 * afterwards. Grants and time shifts act on the running process and are read back for the answer.
 */
#include "game/testing/bridge/commands/BridgeTools.h"

#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "engine/text/Numbers.h"
#include "engine/text/TimeText.h"
#include "game/config/LaunchOverrides.h"
#include "game/diagnostics/tester/TesterRegistry.h"
#include "game/profile/DataBase.h"
#include "game/profile/DateTimeUts.h"
#include "game/profile/TimeShift.h"
#include "game/testing/AccountReset.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/BridgeHost.h"
#include "game/testing/bridge/commands/BridgeGame.h"
#include "game/testing/qa/window/TestWindow.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <thread>

using engine::Json;

namespace {

// Adds currency and answers with the new balance, read after the grant. Amounts below 1 are
// refused, so this can't be used to take currency away. The player data must be loaded first,
// because both the grant and the answer work on it.
Json Grant(const BridgeArgs& args) {
    const auto type = args.EnumValue<ResourceType>("type");
    const int32_t amount = args.Int("amount");
    if (amount < 1) throw BridgeException("amount: нужно положительное число");
    if (!DataBase::HasPlayerData()) throw BridgeException("прогресс игрока ещё не загружен", 409);
    engine::Log::Warning("[AgentBridge] player.grant {} {}", amount, type);
    TestWindow::AddResource(type, amount);
    return {{"type", engine::EnumName(type)}, {"now", DataBase::PlayerData().progress.resource.GetAmmount(type)}};
}

// Registration uses this too, so the duration given to AddAsync and the real sleep come from the
// same clamp. A missing sec means 5, sec=0 becomes 0.1 and sec=300 becomes 60.
float FreezeSeconds(const BridgeArgs& args) { return std::clamp(args.Float("sec", 5), 0.1f, 60.f); }

engine::Task<Json> Freeze(BridgeArgs args) {
    const float seconds = FreezeSeconds(args);
    engine::Log::Warning("[AgentBridge] главный поток остановлен на {} с", engine::FormatNumber(seconds, "0.#"));
    // A blocking sleep on purpose: a co_await here would give the thread back and the frames would
    // go on. The log line comes first, so that the journal explains the gap that follows.
    std::this_thread::sleep_for(std::chrono::duration<float>(seconds));
    co_return Json{{"frozen", engine::ShortNumber(seconds)}};
}

Json Background(const BridgeArgs&) {
    engine::Log::Info("[AgentBridge] app.background");
    // The result of the call is passed on rather than assumed. The hint carries this process's own
    // pid, so it is of no use once the game has been restarted.
    return {{"background", engine::Android::MoveTaskToBack()},
            {"package", engine::DeviceProfile::Current().packageId},
            {"hint", fmt::format("вернуть на компьютере: kill -USR1 {}", getpid())}};
}

// Does not end the process. It arms the bridge for one launch and returns what the caller needs to
// restart the game from outside; the run id lets the caller tell the new launch from this one.
Json Restart(const BridgeArgs& args) {
    if (args.Has("layout")) {
        throw BridgeException("layout есть только в редакторе: на телефоне раскладка всегда мобильная");
    }
    // Read before the bridge is armed, so that a failure here leaves nothing set for the next
    // launch.
    const std::string activity = engine::Android::ActivityClass();
    BridgeHost::StartOnceOnNextLaunch();
    engine::Log::Info("[AgentBridge] app.restart: мост поднимется при следующем запуске, перезапуск - снаружи по adb");
    return {
        {"run", BridgeHost::RunId()},
        {"restart", "adb"},
        {"package", engine::DeviceProfile::Current().packageId},
        {"activity", activity},
        {"hint", fmt::format("на компьютере: Ctrl-C у ./play и снова ./play; без него - kill {} и снова та же команда",
                             getpid())}};
}

// Builds the handler for all three account commands. The plan is captured by value, because the
// handler outlives this call.
BridgeCommands::Handler PlanAccount(AccountReset::Plan plan) {
    return [plan](const BridgeArgs&) -> Json {
        // Checked when the command runs, not when it is registered, since the original id may be
        // saved in between. The other plans need no saved id and skip this.
        if (plan == AccountReset::Plan::Restore && !AccountReset::HasOriginal()) {
            throw BridgeException("прежний id не сохранён: возвращать нечего", 409);
        }
        AccountReset::SetPlan(plan);
        return {{"nextLaunch", AccountReset::Describe(plan)}};
    };
}

Json BlockBackup(const BridgeArgs& args) {
    AccountReset::SetBlockBackupRestore(args.RequireBool("block"));
    return BridgeGame::Account();
}

Json ShiftTime(const BridgeArgs& args) {
    if (!args.Has("hours")) throw BridgeException("нужен аргумент hours");
    // The shift is relative unless set=1. From a shift of 24 hours, hours=2 gives 26 hours, and
    // with set=1 it gives 2.
    const engine::Ticks before = args.Bool("set") ? engine::Ticks(0) : TimeShift::Offset();
    // Far beyond what any calendar holds, and still small enough to be added.
    const double hours = std::clamp<double>(args.Float("hours"), -1e7, 1e7);
    // Hours go through a floating-point duration, so fractions survive the conversion to ticks:
    // 1.5 hours are 5400 seconds.
    TimeShift::Set(before +
                   std::chrono::duration_cast<engine::Ticks>(std::chrono::duration<double, std::ratio<3600>>(hours)));
    // Read back, so that the answer and the warning below describe the shift that is in force, not
    // the one asked for.
    const engine::Ticks offset = TimeShift::Offset();
    Json answer = {{"shift", TimeShift::Format(offset)},
                   {"now", engine::FormatTime(DateTimeUts::Now(), "yyyy-MM-dd HH:mm")}};
    // A zero shift gives no warning, so returning to real time with hours=0 set=1 is quiet on any
    // account.
    if (offset.count() != 0 && !AccountReset::IsAgentAccount()) {
        answer["warning"] =
            "аккаунт не из account.new: даты, сохранённые при сдвиге, останутся сдвинутыми и после сброса (например, "
            "следующая ежедневная награда - позже на величину сдвига)";
    }
    return answer;
}

Json ForceRegion(const BridgeArgs& args) {
    const auto configs = LaunchOverrides::Parse(args.RequireStr("region"));
    // Parsing comes before saving, so an unknown region leaves the stored choice as it was.
    if (!configs) throw BridgeException("region: Prod или Dev");
    LaunchOverrides::SaveForNextLaunch(*configs);
    Json answer = BridgeGame::Launch();
    answer["hint"] = "применится после app.restart: режимы запуска читаются один раз за процесс";
    return answer;
}

Json OpenTestWindow(const BridgeArgs& args) {
    // Keeps a missing scroll apart from scroll=0, which asks for the top of the window.
    const auto scroll = args.Has("scroll") ? std::optional(args.Float("scroll")) : std::nullopt;
    if (!TestWindow::OpenForAgent(scroll, args.Bool("gesture"))) {
        throw BridgeException("тестового окна нет: игра ещё не загрузила первую сцену", 409);
    }
    // Must stay after the check above: StateForAgent() is dereferenced without a test of its own.
    return {{"open", TestWindow::IsOpen()},
            {"window", engine::EnumName(*TestWindow::StateForAgent())},
            {"check", TesterRegistry::CheckDescription()}};
}

Json CloseTestWindow(const BridgeArgs&) {
    TestWindow::CloseForAgent();
    return Json::object({{"open", false}});
}

// Unlike the single launch that app.restart arms, this setting holds for every launch until it is
// changed.
Json Autostart(const BridgeArgs& args) {
    BridgeHost::SetStartOnLaunch(args.RequireBool("on"));
    return {{"autostart", BridgeHost::StartOnLaunch()}};
}

}  // namespace

void BridgeTools::Register() {
    using Plan = AccountReset::Plan;
    BridgeCommands::Add("player.grant", "type=Gem|Obolin amount=<число> - начислить валюту и сохранить", Grant);
    // The last argument works out from the same arguments how many seconds the command takes, here
    // up to 60.
    BridgeCommands::AddAsync("app.freeze",
                             "sec=<0.1..60> - остановить главный поток (подвисание кадра). Паузы приложения при этом "
                             "нет: рекламу и уход в фон воспроизводит app.background",
                             Freeze, FreezeSeconds);
    BridgeCommands::Add("app.background",
                        "свернуть игру (только Android), как реклама или кнопка «Домой»; вернуть - adb shell monkey -p "
                        "<пакет> -c android.intent.category.LAUNCHER 1, на компьютере - сигнал USR1 процессу игры",
                        Background);
    BridgeCommands::Add(
        "app.restart",
        "[layout=mobile|pc|scene] - перезапустить игру, после чего мост поднимется сам в любой сборке. Редактор - "
        "заново Play Mode; layout задаёт раскладку до закрытия редактора без правки сцены, scene - вернуть раскладку "
        "сцены (сделать в конце работы). Android - снаружи по adb, в ответе пакет и активность. agent_bridge.py "
        "app.restart делает всё сам и ждёт новый запуск (новый run)",
        Restart);
    BridgeCommands::Add("account.new",
                        "со следующего запуска - новый аккаунт, как после свежей установки; прежний id запоминается. "
                        "Затем app.restart",
                        PlanAccount(Plan::Fresh));
    BridgeCommands::Add("account.restore", "со следующего запуска - вернуть прежний аккаунт",
                        PlanAccount(Plan::Restore));
    // Cancelling is simply the plan None, which overwrites whatever was planned before.
    BridgeCommands::Add("account.cancel", "отменить запланированную смену аккаунта", PlanAccount(Plan::None));
    BridgeCommands::Add("time.shift",
                        "hours=<число> - сдвинуть игровое время (бонус новичка, ежедневные награды) от текущего "
                        "сдвига; set=1 - задать сдвиг целиком. Сохранение пишет сдвинутые даты, и после сброса они "
                        "остаются: на основном аккаунте в ответе предупреждение",
                        ShiftTime);
    BridgeCommands::Add(
        "region.force",
        "region=Prod|Dev - папка конфигов со следующего запуска, как тестовое окно; затем app.restart. Prod - как без "
        "принудительной папки: прод-папка по стране, в редакторе - всегда RU (прежние Ru, Usa, off - тоже Prod). Dev: "
        "Android-сборка читает DevA, остальные - DevW (API и узел dev). Регион боя выбирает узел: принудительно - "
        "правило узла regions.testAccounts (id игрока -> регион), id - state.net.session.playerId; действует со "
        "следующей сессии: правка правил на сервере, POST /rules/reload админки узла, затем новая сессия (app.restart) "
        "- переподключение регион не меняет. Итог - state.net.region (rule: test_account)",
        ForceRegion);
    BridgeCommands::Add("account.backup",
                        "block=0|1 - не возвращать аккаунт из резервной копии Android при переустановке, как галочка "
                        "тестового окна",
                        BlockBackup);
    BridgeCommands::Add("bridge.autostart",
                        "on=0|1 - включать мост при каждом запуске игры, как галочка тестового окна", Autostart);
    BridgeCommands::Add(
        "testwindow.open",
        "[scroll=<пиксели от верха; большое число - конец>] [gesture=1] - открыть тестовое окно без жеста и пароля. "
        "gesture=1 - как десять нажатий в угол: поиск устройства в списке тестовых на dev-сервере и запрос пароля, "
        "если устройство не тестовое (пароль мост не вводит; закрыть - testwindow.close). Окно на IMGUI: ui.list и "
        "ui.texts его не видят, смотреть screenshot; всё, что в нём нажимается, есть командами моста",
        OpenTestWindow);
    BridgeCommands::Add("testwindow.close", "закрыть тестовое окно", CloseTestWindow);
}
