/*
 * Builds the page inside the window: build and frame figures, switches for the network, configs,
 * language, bridge and account, then the player's currency and rewarded ads. CountFrame and Update
 * gather the figures that need a clock, and Draw shows them together with settings read afresh
 * from their owners. The free Draw functions hold no state of their own. A press does not act at
 * once: its action runs in the window's next update, so the lambdas capture by value what they
 * need from the drawing.
 */
#include "game/testing/qa/window/TestWindowPage.h"

#include "engine/text/Numbers.h"
#include "game/ads/AdManager.h"
#include "game/analytics/probes/MemoryProbe.h"
#include "game/config/GameLaunchConfiguration.h"
#include "game/config/LaunchOverrides.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/diagnostics/console/ConsolePanel.h"
#include "game/diagnostics/console/ConsoleViewer.h"
#include "game/localisation/LocalizationManager.h"
#include "game/net/realtime/NetworkFaults.h"
#include "game/profile/DataBase.h"
#include "game/profile/TimeShift.h"
#include "game/sdk/TessaroInit.h"
#include "game/testing/AccountReset.h"
#include "game/testing/bridge/BridgeHost.h"
#include "game/testing/bridge/commands/BridgeNet.h"
#include "game/testing/qa/window/TestWindow.h"

#include <charconv>

using namespace engine;
using Project::Net::Realtime::NetworkFaults;
using Project::Net::Realtime::NetworkLinks;

namespace {

constexpr float FpsWindowSeconds = 0.5f;
constexpr double MemoryRefreshSeconds = 1;
constexpr std::string_view BytesSuffix = "_bytes";
constexpr int32_t GemGrant = 1000, ObolinGrant = 10000;

std::string ReadMemory() {
    std::string text = "Память:";
    for (const auto& [key, value] : MemoryProbe::ReadSnapshot()) {
        int64_t bytes = 0;
        const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), bytes);
        // The whole value must be a number that fits 64 bits: heap_bytes with 52428800 becomes
        // "heap: 50.0 MB". Text such as "12 kB" or a number too large fails the test, and the pair
        // is shown as it came.
        if (key.ends_with(BytesSuffix) && error == std::errc() && end == value.data() + value.size()) {
            text += fmt::format("\n  {}: {} MB", key.substr(0, key.size() - BytesSuffix.size()),
                                FormatNumber(double(bytes) / (1 << 20), "0.0"));
        } else {
            text += fmt::format("\n  {}: {}", key, value);
        }
    }
    return text;
}

void DrawConnection(TestWindowGui& ui) {
    ui.Section("Связь");
    ui.Label(BridgeNet::Summary(BridgeNet::Sources::FromClientApp()));
    ui.Hint(
        "Регион боя выбирает узел. Принудительно для тестового аккаунта — правило узла regions.testAccounts («id "
        "игрока»: «ru» или «usa»), его ставят на сервере; действует со следующей сессии (после перечитывания правил "
        "узлом и перезапуска игры), переподключение регион не меняет.");
}

void DrawNetworkFaults(TestWindowGui& ui) {
    constexpr std::pair<const char*, NetworkLinks> toggles[] = {
        {" Нет сети: HTTP (API)", NetworkLinks::Http},
        {" Нет сети: узел", NetworkLinks::Node},
        {" Нет сети: геймсервер", NetworkLinks::GameServer},
        {" Нет сети: всё (как режим полёта)", NetworkLinks::All}};
    ui.Label("Без сети сейчас: " + NetworkFaults::Describe(NetworkFaults::Blocked()));
    for (const auto& [text, links] : toggles) {
        // Shown as on only when each link in the group is blocked: with Http alone blocked, the
        // switch for All stays off, and pressing it asks to block the whole group.
        ui.Toggle(text, (NetworkFaults::Blocked() & links) == links,
                  [links](bool isBlocked) { NetworkFaults::Set(links, isBlocked); });
    }
    ui.Hint(
        "Включили — узел рвётся без кадра закрытия, геймсервер — сразу (жёстче настоящей сети), идущие HTTP-запросы "
        "доживают; новые попытки не удаются. Выключили — связь возвращается своим расписанием или по «Повторить». До "
        "перезапуска игры.");
}

void DrawConfigs(TestWindowGui& ui) {
    const auto orNone = [](const std::string& text) { return text.empty() ? "нет" : text; };
    // The running choice and the saved one may differ. Running Prod with Dev saved shows Prod in
    // the label, Dev in the choice and the hint about a restart; equal values bring the other
    // hint.
    const bool isDev = GameLaunchConfiguration::IsDevConfigs(), nextIsDev = GameLaunchConfiguration::NextIsDevConfigs();
    ui.Section("Конфиги");
    ui.Label(
        fmt::format("Сейчас: {}, страна {}", isDev ? "Dev" : "Прод", orNone(RegionDetector::DetectedCountryCode())));
    ui.Label("Конфиги: " + orNone(NetworkConfigLoader::MainConfigsAddress()));
    ui.Choice({"Прод", "Dev"}, nextIsDev,
              [](bool dev) { LaunchOverrides::SaveForNextLaunch(dev ? ConfigsChoice::Dev : ConfigsChoice::Prod); });
    ui.Hint(
        "Прод — как без принудительной папки: прод-папка по стране, в редакторе — всегда RU; RU и USA ведут на те же "
        "API и узел. Dev — API и узел dev (Android — DevA, остальные — DevW).");
    ui.Hint(nextIsDev != isDev ? "Изменено. Применится после перезапуска игры." : "Совпадает с текущим запуском.");
}

void DrawLanguage(TestWindowGui& ui) {
    // The instance is tested first, so the language is not asked for before it exists. Until then
    // the choice stands on English, but it stays disabled until initialisation is done.
    const bool isRussian =
        Tessaro::TessaroInit::Instance() && LocalizationManager::CurrentLanguage() == Language::Russian;
    ui.Section("Язык / Language");
    ui.Choice(
        {"Русский", "English"}, !isRussian,
        [](bool english) { LocalizationManager::SetLanguage(english ? Language::English : Language::Russian); },
        Tessaro::TessaroInit::IsInitialized());
    ui.Hint("Применяется сразу на текущий запуск игры.");
}

void ToggleBridge() {
    // Asks for the state when the press is carried out, not when the button was drawn, so Run is
    // called only while no bridge runs.
    if (BridgeHost::IsRunning()) return BridgeHost::Stop();
    if (!BridgeHost::Run("тестовое окно", true)) {
        Log::Warning("[TestWindow] Мост агента не запустился, причина в журнале выше");
    }
}

void DrawAgentBridge(TestWindowGui& ui) {
    const bool isRunning = BridgeHost::IsRunning();
    ui.Section("Мост агента");
    if (!BridgeHost::IsSupported()) return ui.Hint("В браузере мост недоступен: нет сокетов");
    ui.Label(isRunning ? fmt::format("Работает: 127.0.0.1:{}, включил: {}", BridgeHost::Port(), BridgeHost::StartedBy())
                       : "Выключен");
    ui.Button(isRunning ? "Выключить мост" : "Включить мост", ToggleBridge);
    ui.Toggle(" Включать при запуске", BridgeHost::StartOnLaunch(), BridgeHost::SetStartOnLaunch);
    ui.Hint("С компьютера: adb forward tcp:7900 tcp:7900, дальше запросы на 127.0.0.1:7900");
}

void DrawAccount(TestWindowGui& ui) {
    const AccountReset::Plan plan = AccountReset::NextLaunch();
    ui.Section("Аккаунт");
    ui.Label("Следующий запуск: " + AccountReset::Describe(plan));
    if (!AccountReset::AppliedThisLaunch().empty()) ui.Hint("Этот запуск: " + AccountReset::AppliedThisLaunch());
    ui.Button("Следующий запуск - с нового аккаунта", AccountReset::RequestFresh);
    // The way back is offered only with an original account to return to, and cancelling only
    // while something is planned.
    if (AccountReset::HasOriginal())
        ui.Button("Следующий запуск - вернуть прежний аккаунт", AccountReset::RequestRestore);
    if (plan != AccountReset::Plan::None) ui.Button("Отменить смену аккаунта", AccountReset::Cancel);
    ui.Toggle(" Не возвращать аккаунт из резервной копии Android", AccountReset::BlockBackupRestore(),
              AccountReset::SetBlockBackupRestore);
    ui.Hint(fmt::format(
        "Новый аккаунт - как после свежей установки: настройки сбрасываются, прежний id запоминается для возврата. "
        "Резервную копию Android снимает сама, обычно раз в сутки на зарядке, сразу - adb shell bmgr backupnow {}: "
        "галочка сработает при переустановке, только если она уже была в снятой копии.",
        DeviceProfile::Current().packageId));
}

void DrawTimeShift(TestWindowGui& ui) {
    // Without a shift the section is left out; here it can only be cleared, not set.
    if (TimeShift::Offset().count() == 0) return;
    ui.Section("Время");
    ui.Label("Игровое время сдвинуто на " + TimeShift::Format(TimeShift::Offset()));
    ui.Button("Сбросить сдвиг", [] { TimeShift::Set({}); });
}

void DrawProgress(TestWindowGui& ui) {
    // The title doubles as the message. Nothing below may run before the data is loaded, as it
    // reads the player's progress.
    if (!DataBase::HasPlayerData()) return ui.Section("Прогресс ещё не загружен");
    const ResourceData& owned = DataBase::PlayerData().progress.resource;
    ui.Section("Валюта");
    ui.Label(fmt::format("Кристаллы: {}, валюта: {}", owned.GetAmmount(ResourceType::Gem),
                         owned.GetAmmount(ResourceType::Obolin)));
    ui.gui.Row({0, 0});
    // A press is carried out in a later update, so AddResource tests for player data again; the
    // label shows the new sum at the next drawing after that.
    ui.Button(fmt::format("+{} кристаллов", GemGrant), [] { TestWindow::AddResource(ResourceType::Gem, GemGrant); });
    ui.Button(fmt::format("+{} валюты", ObolinGrant),
              [] { TestWindow::AddResource(ResourceType::Obolin, ObolinGrant); });

    const bool isSkipped = AdManager::IsRewardAdsSkipped();
    ui.Section("Реклама");
    ui.Label(fmt::format("Реклама за награду: {}", isSkipped ? "пропускается, награда сразу" : "показывается"));
    // The lambda keeps the value that was drawn, so a press does what the button's text said.
    ui.Button(isSkipped ? "Включить рекламу за награду" : "Выключить рекламу за награду",
              [isSkipped] { TestWindow::SetRewardAdsSkipped(!isSkipped); });
}

}  // namespace

void TestWindowPage::CountFrame() {
    ++_frames;
    // Unscaled time, so slowed or paused play does not distort the rate.
    _framesSeconds += Time::UnscaledDelta();
    if (_framesSeconds < FpsWindowSeconds) return;
    // 30 frames in 0.5 seconds give 60. Both counters restart at zero, and the shown figure holds
    // still until the next half second is full.
    _fps = float(std::exchange(_frames, 0)) / std::exchange(_framesSeconds, 0);
}

void TestWindowPage::Open() {
    // Makes the next Update read at once, so a quick reopening does not go on showing the figures
    // of the last one.
    _nextMemoryReadTime = 0;
    _testerMode.Open();
}

void TestWindowPage::Update() {
    _testerMode.Update();
    if (Time::Real() < _nextMemoryReadTime) return;
    // Counted from now, not from the missed time, so a long stall is followed by one reading and
    // not by several.
    _nextMemoryReadTime = Time::Real() + MemoryRefreshSeconds;
    _memoryText = ReadMemory();
}

void TestWindowPage::Draw(TestWindowGui& ui, bool hasTwoColumns) {
    // Three cells: a column, a gap of 2 and a column. The empty Space below fills the gap's cell;
    // without it the second column would land there. In the narrow layout, progress follows under
    // the tools.
    if (hasTwoColumns) ui.gui.Row({0, 2, 0});
    ui.gui.Column([&] { DrawTools(ui); });
    if (hasTwoColumns) ui.gui.Space(0);
    ui.gui.Column([&] { DrawProgress(ui); });
}

void TestWindowPage::DrawTools(TestWindowGui& ui) {
    _testerMode.Draw(ui);

    ui.Label("Версия: " + DeviceProfile::Current().appVersion);
    ui.Label("FPS: " + FormatNumber(_fps, "0.0"));
    ui.Label(_memoryText);
    DrawLogConsole(ui);
    DrawConnection(ui);
    DrawNetworkFaults(ui);
    DrawConfigs(ui);

    DrawLanguage(ui);
    DrawAgentBridge(ui);
    DrawAccount(ui);
    DrawTimeShift(ui);
}

void TestWindowPage::DrawLogConsole(TestWindowGui& ui) {
    ui.Section("Консоль логов");
    const auto console = ConsolePanel::Find();
    if (!console) return ui.Hint("В веб-сборке консоль отключена");
    const bool isOpen = console->IsOpen();
    ui.gui.Row({0, 0});
    ui.Button(isOpen ? "Закрыть консоль логов" : "Открыть консоль логов",
              [isOpen] { TestWindow::SetLogConsoleOpen(!isOpen); });
    // The text is chosen by the clock at each drawing, so it changes back by itself: pressed at 10
    // seconds, it confirms the copy until 11.5.
    ui.Button(Time::Real() < _logCopiedUntil ? "Скопировано" : "Скопировать журнал", [this] {
        if (const auto viewer = ConsoleViewer::Instance()) viewer->CopyAllToClipboard();
        _logCopiedUntil = Time::Real() + TestWindowGui::CopiedSeconds;
    });
}
