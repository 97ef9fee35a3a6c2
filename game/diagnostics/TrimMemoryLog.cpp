/*
 * Subscribes once to Android's two memory signals and logs each with the process's resident memory
 * and the memory still available on the device. Trim signals carry a level and are thinned out
 * when the same level repeats; low memory signals are all logged.
 */
#include "game/diagnostics/TrimMemoryLog.h"

#include "engine/device/Android.h"
#include "engine/text/Numbers.h"
#include "game/diagnostics/ProcFiles.h"

using namespace engine;

namespace {

const char* LevelName(int level) {
    switch (level) {
        case 5: return "RUNNING_MODERATE (на экране, памяти мало)";
        case 10: return "RUNNING_LOW (на экране, памяти очень мало)";
        case 15: return "RUNNING_CRITICAL (на экране, система уже снимает фоновые процессы)";
        case 20: return "UI_HIDDEN (интерфейс скрыт)";
        case 40: return "BACKGROUND (в фоне, в списке на снятие)";
        case 60: return "MODERATE (в фоне, середина списка на снятие)";
        case 80: return "COMPLETE (в фоне, снимут одним из первых)";
        default: return "(неизвестный уровень)";
    }
}

std::string MemoryNow() {
    const auto megabytes = [](const char* path, const char* key) {
        // A figure that cannot be read shows as 0.0; 204800 kB shows as 200.0.
        return FormatNumber(double(ProcFigures(path).Kilobytes(key).value_or(0)) / 1024, "0.0");
    };
    return fmt::format("rss={}MB avail_mem={}MB", megabytes("/proc/self/status", "VmRSS:"),
                       megabytes("/proc/meminfo", "MemAvailable:"));
}

void OnTrimMemory(int level) {
    constexpr auto repeatAfter = std::chrono::seconds(30);
    static int lastLevel = -1;
    static UtcTime lastLoggedAt;
    // Level 10 at 0 s is logged, again at 20 s dropped, again at 31 s logged, as dropped signals
    // do not restart the 30 seconds. Another level is logged at once.
    if (level == lastLevel && Time::Utc() - lastLoggedAt < repeatAfter) return;
    lastLevel = level;
    lastLoggedAt = Time::Utc();
    Log::Info("[Memory] система просит освободить память: уровень {} {}, {}", level, LevelName(level), MemoryNow());
}

}  // namespace

void TrimMemoryLog::Register() {
    static bool isRegistered = false;
    try {
        // Without an activity nothing is marked as done, so a later call can still subscribe.
        if (isRegistered || !Android::HasActivity()) return;
        Android::TrimMemory().SubscribeForever(OnTrimMemory);
        Android::LowMemory().SubscribeForever(
            [] { Log::Info("[Memory] система сообщила о нехватке памяти (onLowMemory), {}", MemoryNow()); });
        isRegistered = true;
    } catch (const std::exception& error) {
        Log::Warning("[TrimMemoryLog] подписка на сигналы памяти не удалась: {}", error.what());
    }
}
