/*
 * Copies the engine's log into a journal per run and hands it to the transport. Begin opens a run,
 * writes a header and subscribes OnLog; End unsubscribes, writes a last line and finishes the
 * file. The switch, the launch and tester mode changes all lead to these two, which do nothing if
 * the run is already in the wanted state. The key of each run is saved, so that the next launch
 * can add to the old file why that run ended.
 */
#include "game/diagnostics/cloudlog/CloudLog.h"

#include "engine/core/MainThread.h"
#include "engine/crypto/SecureRandom.h"
#include "engine/device/DeviceProfile.h"
#include "engine/draw/Screen.h"
#include "engine/storage/Preferences.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/diagnostics/PreviousRunExit.h"
#include "game/diagnostics/cloudlog/CloudLogRunner.h"
#include "game/diagnostics/cloudlog/CloudLogTransport.h"
#include "game/diagnostics/console/ConsoleViewer.h"
#include "game/diagnostics/tester/TesterMode.h"

#include <fstream>

using namespace engine;

namespace {

// An account reset keeps the keys that begin with "CloudLog.".
constexpr const char* EnabledKey = "CloudLog.Enabled";
constexpr const char* NameKey = "CloudLog.Name";
constexpr const char* DeviceCodeKey = "CloudLog.DeviceCode";
constexpr const char* LastMarkKey = "CloudLog.LastMark";
// Written when a run begins and removed when the journal is switched off, so a key found at launch
// belongs to a run that ended with its process.
constexpr const char* LastRunKey = "CloudLog.LastRun";

struct State {
    Subscription listening;
    // Atomic because OnLog reads it on whatever thread logs.
    std::atomic<bool> isRunning = false;
    std::string run, runDevice;
    std::string previousRun;
    int32_t lastMark = 0;
    UtcTime lastMarkTime;
};

// Never destroyed, so lines logged while the process exits still find a valid state.
State& Get() {
    static auto& state = *new State;
    return state;
}

CloudLogTransport& Transport() { return CloudLogTransport::Instance(); }

/// A full disk must not keep the game from starting.
void SavePreferences() {
    try {
        Preferences::Save();
    } catch (const std::system_error& error) {
        Log::Exception(error, "CloudLog");
    }
}

/// Omits easily confused characters.
std::string RandomCode(size_t length) {
    constexpr std::string_view alphabet = "abcdefghijkmnpqrstuvwxyz23456789";
    std::string code = SecureRandomBytes(length);
    // The alphabet has 32 signs and 256 is a multiple of 32, so each sign is equally likely; byte
    // 33 gives index 1, "b". The cast keeps bytes above 127 from becoming negative indexes.
    for (char& sign : code) sign = alphabet[uint8_t(sign) % alphabet.size()];
    return code;
}

std::string Line(char letter, std::string_view text) {
    return fmt::format("{} {} {}\n", FormatTime(Time::Utc(), "HH:mm:ss.fff"), letter, text);
}

// The form in which a run is saved and later passed to AppendToFinished.
std::string RunKey() { return Get().runDevice + "/" + Get().run; }

std::string Header(bool midRun) {
    const DeviceProfile& device = DeviceProfile::Current();
    std::string header = "===== Журнал тестировщика; время строк - UTC =====\n";
    header += fmt::format("устройство: {} (код {}), запуск: {}\n", Get().runDevice, CloudLog::DeviceCode(), Get().run);
    header +=
        fmt::format("игра: {}{}, {}, {} {}, {}\n", device.appVersion, device.isDevelopmentBuild ? " development" : "",
                    device.packageId, device.productName, device.engineVersion, device.platform);
    header +=
        fmt::format("система: {0}, {1}, память {2} МБ, ", device.model, device.operatingSystem, device.memoryMegabytes);
    header += fmt::format("экран {0}x{1}\n", Screen::Width(), Screen::Height());
    if (midRun) header += fmt::format("журнал включён посреди запуска, в {}\n", FormatTime(Time::Utc(), "HH:mm:ss"));
    return header;
}

/// The end of what was logged before the journal was switched on.
std::string ConsoleCopy() {
    constexpr std::streamoff maxBytes = 1 << 20;
    // Flushed first, or the newest lines could be absent from the file that is read below.
    if (const auto console = ConsoleViewer::Instance()) console->FlushLogFile();
    const std::filesystem::path path = ConsoleViewer::CurrentLogFilePath();
    std::error_code missing;
    if (path.empty() || !exists(path, missing)) return "";
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return Line('-', fmt::format("копия консоли логов не прочитана: {}", std::strerror(errno)));
    // A 3 MiB file is read from 2 MiB on, a file under 1 MiB from its start.
    const std::streamoff start = std::max<std::streamoff>(0, std::streamoff(file.tellg()) - maxBytes);
    file.seekg(start);
    std::string text(std::istreambuf_iterator<char>(file), {});
    // The cut may fall inside a line, or even inside a UTF-8 character, so the broken first line
    // goes. Without any line break npos + 1 is 0 and nothing is erased.
    if (start > 0) text.erase(0, text.find('\n') + 1);
    if (!text.ends_with('\n')) text += '\n';
    return "--- начало запуска до включения журнала: копия консоли логов ---\n" + text + "--- конец копии ---\n";
}

/// Errors and the lines of other threads go to the disk at once, so that they survive a crash.
void OnLog(const LogLine& line) {
    // If writing logs something itself, that line would come back here and recurse without end.
    // The flag is per thread, so lines from other threads still get through meanwhile.
    thread_local bool isInside = false;
    if (isInside || !Get().isRunning) return;
    isInside = true;
    const char letter = line.type == LogType::Log ? 'I' : line.type == LogType::Warning ? 'W' : 'E';
    std::string text = Line(letter, line.message);
    // Only errors carry their stack, with trailing blanks cut so that exactly one line break ends
    // it.
    if (letter == 'E' && !line.stack.empty())
        text += line.stack.substr(0, line.stack.find_last_not_of(" \t\r\n") + 1) + "\n";
    Transport().Write(text, letter == 'E' || !MainThread::IsCurrent());
    isInside = false;
}

void Begin(bool midRun) {
    State& state = Get();
    if (state.isRunning) return;
    state.runDevice = CloudLog::DeviceFolder();
    // The time makes names sort by start; the random code tells apart runs that start in the same
    // second.
    state.run = FormatTime(Time::Utc(), "yyyy-MM-dd_HH-mm-ss") + "_" + RandomCode(4);
    // Must be read before the next line overwrites the key with this run's.
    state.previousRun = Preferences::GetText(LastRunKey);
    Preferences::SetText(LastRunKey, RunKey());
    SavePreferences();
    Transport().Start(state.runDevice, state.run);
    // Written before OnLog is subscribed, so the header comes first in the file.
    Transport().Write(Header(midRun) + (midRun ? ConsoleCopy() : ""), true);
    // Set before subscribing, as OnLog drops lines while this is false.
    state.isRunning = true;
    state.listening = Log::Received().Subscribe(OnLog);
    CloudLogRunner::Ensure();
}

/// Returns false if no run was being written.
bool End(std::string_view lastLine) {
    // The exchange lets only one call end a run, and makes OnLog drop new lines before the last
    // line is written.
    if (!Get().isRunning.exchange(false)) return false;
    Get().listening.End();
    Transport().Write(Line('-', lastLine), true);
    Transport().Finish();
    return true;
}

void Reconcile() {
    if (CloudLog::IsEnabled()) return Begin(true);
    if (!End("журнал выключен в тестовом окне")) return;
    // A run ended by the switch needs no cause of death at the next launch. Shutdown keeps the
    // key, so a normal quit is still reported.
    Preferences::Delete(LastRunKey);
    SavePreferences();
}

}  // namespace

std::string CloudLog::ServerUrl() { return URIAddresses::Hosts().testLogs + "/testlogs"; }
bool CloudLog::IsRunning() { return Get().isRunning; }
const std::string& CloudLog::Run() { return Get().run; }
const std::string& CloudLog::RunDevice() { return Get().runDevice; }
int32_t CloudLog::LastMark() { return Get().lastMark; }
UtcTime CloudLog::LastMarkTimeUtc() { return Get().lastMarkTime; }
std::string CloudLog::Status() { return IsRunning() ? RunKey() + ": " + Transport().Status() : "выключен"; }

// The switch

bool CloudLog::IsEnabled() {
    // While tester mode is on its setting decides alone, and the saved preference is ignored.
    return TesterMode::IsOn() ? TesterMode::Get(TesterSetting::CloudLog) : Preferences::GetInt(EnabledKey) == 1;
}

void CloudLog::SetEnabled(bool isEnabled) {
    if (isEnabled == IsEnabled()) return;
    // Reconcile is left to the TesterMode::Changed subscription made in BeginAtLaunch.
    if (TesterMode::IsOn()) return TesterMode::Set(TesterSetting::CloudLog, isEnabled);
    Preferences::SetInt(EnabledKey, isEnabled);
    SavePreferences();
    Reconcile();
}

void CloudLog::BeginAtLaunch() {
    TesterMode::Changed().SubscribeForever(Reconcile);
    // At launch there is no earlier part of the run to copy from the console's log.
    if (IsEnabled()) Begin(false);
}

void CloudLog::Shutdown() { End("игра закрывается"); }

void CloudLog::ReportPreviousRun() {
    if (!IsRunning() || Get().previousRun.empty()) return;
    // Emptied here, so a second call reports nothing. The cause then goes both into the current
    // journal and to the end of the old one.
    const std::string previous = std::exchange(Get().previousRun, "");
    const auto& exit = PreviousRunExit::Current();
    const std::string reason = exit ? exit->Describe() : "причину система не сообщила";
    Note(fmt::format("прошлый запуск {}: {}", previous, reason));
    Transport().AppendToFinished(
        previous, Line('-', fmt::format("===== запуск закончился: {}; следующий запуск {} =====", reason, RunKey())));
}

// Names

std::string CloudLog::Name() { return Preferences::GetText(NameKey); }
std::string CloudLog::PlatformTag() { return DeviceProfile::Current().platform == "Android" ? "android" : "other"; }
std::string CloudLog::DeviceFolder() { return Name().empty() ? PlatformTag() + "-" + DeviceCode() : Name(); }

// Made on first use and then saved, so the device keeps its code and its default folder across
// runs.
std::string CloudLog::DeviceCode() {
    if (Preferences::GetText(DeviceCodeKey).empty()) {
        Preferences::SetText(DeviceCodeKey, RandomCode(6));
        SavePreferences();
    }
    return Preferences::GetText(DeviceCodeKey);
}

// Each run of separators becomes one hyphen and leading ones vanish: "Test Phone_2." gives
// "test-phone-2". Any other sign refuses the whole name, and so does a name of separators alone.
std::optional<std::string> CloudLog::CleanName(std::string_view name) {
    constexpr size_t maxNameLength = 32;
    std::string clean;
    for (const char sign : ToLower(Trim(name))) {
        if (clean.size() == maxNameLength) break;
        if ((sign >= 'a' && sign <= 'z') || (sign >= '0' && sign <= '9')) {
            clean += sign;
        } else if (std::string_view(" -._").find(sign) == std::string_view::npos) {
            return std::nullopt;
        } else if (!clean.empty() && !clean.ends_with('-')) {
            clean += '-';
        }
    }
    // Left by a separator at the end, or by the cut at 32 characters.
    if (clean.ends_with('-')) clean.pop_back();
    return clean.empty() ? std::nullopt : std::optional(clean);
}

std::optional<std::string> CloudLog::SetName(std::string_view name) {
    // The running journal took its folder name in Begin, so a new name would no longer match it.
    if (IsRunning()) return "имя меняется при выключенном журнале";
    if (IsBlank(name)) {
        Preferences::Delete(NameKey);
    } else if (const auto clean = CleanName(name)) {
        Preferences::SetText(NameKey, *clean);
    } else {
        return "только латиница, цифры и дефис";
    }
    SavePreferences();
    Log::Warning("[CloudLog] Имя устройства для журнала: {}", DeviceFolder());
    return std::nullopt;
}

// Notes

void CloudLog::Note(std::string_view text) {
    // Bypasses the engine's log, so the console does not show the line.
    if (IsRunning()) Transport().Write(Line('-', text), false);
}

int32_t CloudLog::Mark() {
    State& state = Get();
    state.lastMark = Preferences::GetInt(LastMarkKey) + 1;
    state.lastMarkTime = Time::Utc();
    // Saved before the mark is logged, so a crash right after it does not lead to the same number
    // being given twice.
    Preferences::SetInt(LastMarkKey, state.lastMark);
    SavePreferences();
    // Reaches the journal through OnLog like any other line; with the journal off, the mark still
    // counts and appears in the engine's log.
    Log::Warning("===== МЕТКА {0} · {1} · {2} UTC =====", state.lastMark, state.runDevice,
                 FormatTime(state.lastMarkTime, "HH:mm:ss"));
    // Comes after the log call, so that the mark's own line is already with the transport.
    Transport().SendSoon();
    return state.lastMark;
}
