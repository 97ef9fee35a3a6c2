/*
 * Looks up how the game's last process ended in Android's exit records and turns the first
 * matching record into a name, bytes and elapsed time. Current reads once and keeps the result,
 * while DiedUnexpectedly and Describe only interpret its fields. An empty optional means the
 * records are unsupported or could not be read; a value with found false means they were read but
 * held none for the game.
 */
#include "game/diagnostics/PreviousRunExit.h"

#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "engine/text/Numbers.h"

using namespace engine;

namespace {

constexpr int ExitReasonsApiLevel = 30;
constexpr size_t ExitReasonsToScan = 5;
constexpr int ForegroundImportance = 100;

/// By Android's code.
constexpr const char* Reasons[] = {"unknown",
                                   "exit_self",
                                   "signaled",
                                   "low_memory",
                                   "crash",
                                   "crash_native",
                                   "anr",
                                   "initialization_failure",
                                   "permission_change",
                                   "excessive_resource_usage",
                                   "user_requested",
                                   "user_stopped",
                                   "dependency_died",
                                   "other",
                                   "freezer",
                                   "package_state_change",
                                   "package_updated"};

std::optional<PreviousRunExit> Read() {
    if (Android::ApiLevel() < ExitReasonsApiLevel || !Android::HasActivity()) return {};
    PreviousRunExit exit{.lowMemoryKillReportSupported = Android::ReportsLowMemoryKills()};
    const auto records = Android::ExitRecords(ExitReasonsToScan);
    // An app's main process is by default named exactly like its package, so only an exact match
    // counts.
    const auto own = std::ranges::find(records, DeviceProfile::Current().packageId, &AndroidExitRecord::processName);
    if (own == records.end()) return exit;  // the package's other processes say nothing about the game
    exit.found = true;
    // Codes outside the table become "unknown": with 17 names, 16 gives package_updated and 17
    // falls back to index 0.
    exit.reason = Reasons[own->reason > 0 && own->reason < int(std::size(Reasons)) ? own->reason : 0];
    exit.status = own->status;
    exit.importance = own->importance;
    exit.pssBytes = own->pssKilobytes * 1024;
    // Measured on the wall clock at the first read and then kept, so it does not grow during the
    // run.
    exit.agoMs = std::chrono::duration_cast<std::chrono::milliseconds>(Time::Utc() - own->time).count();
    return exit;
}

}  // namespace

const std::optional<PreviousRunExit>& PreviousRunExit::Current() {
    static const auto& current = *new std::optional<PreviousRunExit>([]() -> std::optional<PreviousRunExit> {
        try {
            return Read();
        } catch (const std::exception& error) {
            // A failed read is cached too, as none, and is not tried again in this run.
            Log::Warning("[PreviousRunExit] причина смерти прошлого запуска не прочитана: {}", error.what());
            return {};
        }
    }());
    return current;
}

bool PreviousRunExit::DiedUnexpectedly() const {
    // On devices that cannot report low memory kills, such a kill appears as signaled.
    constexpr std::string_view deaths[] = {"low_memory", "signaled", "crash", "crash_native", "anr"};
    return found && std::ranges::find(deaths, reason) != std::end(deaths);
}

std::string PreviousRunExit::Describe() const {
    if (!found) return "записи о прошлом процессе нет";
    const std::string place =
        importance == ForegroundImportance ? "на переднем плане" : fmt::format("в фоне (importance {})", importance);
    // A size of 0 is left out; 209715200 bytes show as 200.
    const std::string memory = pssBytes > 0 ? ", занимал " + FormatNumber(double(pssBytes) / 1048576, "0") + " МБ" : "";
    return fmt::format("{} (status {}), {}{}, {} с назад", reason, status, place, memory,
                       FormatNumber(double(agoMs) / 1000, "0.0"));
}
