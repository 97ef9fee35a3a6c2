/*
 * Keeps one offset in memory and mirrors it in the preferences as whole seconds. Load fills the
 * memory from the store, Set writes both, and Offset reads the memory alone, so it gives zero
 * until one of them has run.
 */
#include "game/profile/TimeShift.h"

#include "engine/core/Log.h"
#include "engine/math/Rounding.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Numbers.h"

using engine::Preferences;

namespace {

constexpr std::string_view SecondsKey = "TimeShift.Seconds";

engine::Ticks& Current() {
    static engine::Ticks offset{0};
    return offset;
}

void LogOffset() { engine::Log::Warning("[TimeShift] Игровое время сдвинуто на {}", TimeShift::Format(Current())); }

}  // namespace

engine::Ticks TimeShift::Offset() { return Current(); }

void TimeShift::Load() {
    Current() = std::chrono::seconds(Preferences::GetInt(SecondsKey));
    if (Current().count() != 0) LogOffset();
}

void TimeShift::Set(engine::Ticks offset) {
    int32_t seconds = engine::RoundToInt(std::chrono::duration<double>(offset).count());
    // The rounded value is used in memory too, so that this run and the next one, which reads the
    // store, have the same offset.
    Current() = std::chrono::seconds(seconds);
    Preferences::SetInt(SecondsKey, seconds);
    Preferences::Save();
    LogOffset();
}

std::string TimeShift::Format(engine::Ticks offset) {
    double hours = std::chrono::duration<double, std::ratio<3600>>(offset).count();
    // The sign is written apart from the number, so minus 5400 seconds gives "-1.5 ч" and zero
    // gets a plus.
    return fmt::format("{}{} ч", hours < 0 ? "-" : "+", engine::FormatNumber(std::abs(hours), "0.##"));
}
