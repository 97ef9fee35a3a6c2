/*
 * Gathers memory figures from /proc, the Java heap and the engine and turns them into text
 * properties. AddSnapshot and AddDeviceFacts first fill a separate block; Flush then copies it
 * into the event and logs the same values. Whatever was read before an exception is therefore
 * still reported. ReadSnapshot returns the figures alone, without a log line.
 */
#include "game/analytics/probes/MemoryProbe.h"

#include "engine/core/Log.h"
#include "engine/device/Android.h"
#include "engine/render/Quality.h"
#include "engine/text/Numbers.h"
#include "engine/text/ParseNumber.h"
#include "game/diagnostics/PreviousRunExit.h"
#include "game/diagnostics/ProcFiles.h"

using engine::Android;
using engine::Log;

namespace {

constexpr std::string_view BytesSuffix = "_bytes";

constexpr std::pair<const char*, const char*> ProcessStatusFields[] = {
    {"VmRSS:", "rss_bytes"},          {"RssAnon:", "rss_anon_bytes"}, {"RssFile:", "rss_file_bytes"},
    {"RssShmem:", "rss_shmem_bytes"}, {"VmSwap:", "swap_bytes"},
};

// Leaves out zero and negative values, so a missing key means that there was no usable figure.
void AddPositive(AnalyticsProperties& properties, const char* key, int64_t value) {
    if (value > 0) properties[key] = std::to_string(value);
}

void AddMachineMemory(AnalyticsProperties& properties, const char* key, const char* line) {
    // The source counts in kilobytes. A line that isn't there becomes 0, which AddPositive drops.
    AddPositive(properties, key, ProcFigures("/proc/meminfo").Kilobytes(line).value_or(0) * 1024);
}

void AddProcessStatus(AnalyticsProperties& properties) {
    const ProcFigures status("/proc/self/status");
    for (const auto& [line, key] : ProcessStatusFields) {
        // Zero is kept here, unlike in AddPositive: a process with nothing swapped out reports
        // swap_bytes as 0, while a line that isn't there adds no key.
        if (const auto size = status.Kilobytes(line); size && *size >= 0)
            properties[key] = std::to_string(*size * 1024);
    }
}

/// A device that has failed to answer is not asked again.
std::optional<engine::AndroidJavaHeap> JavaHeap() {
    static bool hasFailed = false;
    if (hasFailed) return std::nullopt;
    // Set before the call and cleared after it, so if the call throws, the flag stays set and
    // later calls return nullopt. The first exception still reaches the caller, which catches it
    // and keeps the figures it already has.
    hasFailed = true;
    const auto heap = Android::JavaHeap();
    hasFailed = false;
    return heap;
}

void AddPreviousExit(AnalyticsProperties& properties) {
    const auto& exit = PreviousRunExit::Current();
    if (!exit) return;
    properties["lmk_report_supported"] = AnalyticsFlag(exit->lowMemoryKillReportSupported);
    // The support flag above goes out even without a record, which tells a device that can't
    // report such kills from one that had nothing to report.
    if (!exit->found) return;
    properties["prev_exit_reason"] = exit->reason;
    properties["prev_exit_status"] = std::to_string(exit->status);
    properties["prev_exit_importance"] = std::to_string(exit->importance);
    AddPositive(properties, "prev_exit_pss_bytes", exit->pssBytes);
    AddPositive(properties, "prev_exit_ago_ms", exit->agoMs);
}

void AddAndroidLimits(AnalyticsProperties& properties) {
    if (const auto heap = JavaHeap()) AddPositive(properties, "java_heap_max_bytes", heap->maxBytes);
    properties["api_level"] = std::to_string(Android::ApiLevel());
    // Without an activity the block ends here, with the API level already in it.
    if (!Android::HasActivity()) return;
    properties["memory_class_mb"] = std::to_string(Android::MemoryClassMegabytes());
    AddPreviousExit(properties);
}

/// Sizes in megabytes, as people read them.
std::string Field(std::string_view key, const std::string& value) {
    // For the log only; the event keeps bytes. The key rss_bytes with 157286400 becomes
    // "rss=150.0MB". Values that aren't whole numbers, and keys without the suffix, are printed
    // unchanged.
    const auto bytes = engine::ParseNumber<int64_t>(value);
    if (!key.ends_with(BytesSuffix) || !bytes) return fmt::format("{}={}", key, value);
    key.remove_suffix(BytesSuffix.size());
    return fmt::format("{}={}MB", key, engine::FormatNumber(double(*bytes) / (1 << 20), "0.0"));
}

void Flush(AnalyticsProperties& properties, const AnalyticsProperties& block, const char* kind,
           RAnalyticsEventName point) {
    if (block.empty()) return;
    std::string line = fmt::format("[Memory] {} {}", kind, RAnalyticsEventNameExtensions::ToWire(point));
    for (const auto& [key, value] : block) {
        // Replaces a property that the event already has under the same key.
        properties[key] = value;
        line += " " + Field(key, value);
    }
    Log::Info("{}", line);
}

}  // namespace

void MemoryProbe::AddSnapshot(AnalyticsProperties& properties, RAnalyticsEventName point) {
    Flush(properties, ReadSnapshot(), "snapshot", point);
}

AnalyticsProperties MemoryProbe::ReadSnapshot() {
    AnalyticsProperties figures;
    try {
        figures["mono_heap_bytes"] = std::to_string(HeapBytes());
        AddProcessStatus(figures);
        AddMachineMemory(figures, "avail_mem_bytes", "MemAvailable:");
        // Read last, so a failing Java call costs none of the figures above.
        if (const auto java = JavaHeap()) AddPositive(figures, "java_heap_used_bytes", java->usedBytes);
    } catch (const std::exception& error) {
        Log::Warning("[MemoryProbe] snapshot failed: {}", error.what());
    }
    return figures;
}

void MemoryProbe::AddDeviceFacts(AnalyticsProperties& properties, RAnalyticsEventName point) {
    AnalyticsProperties facts;
    try {
        // The pointer size of the running process, 32 or 64, which on a 64-bit device can still be
        // 32.
        facts["process_bits"] = std::to_string(sizeof(void*) * 8);
        AddMachineMemory(facts, "total_mem_bytes", "MemTotal:");
        AddAndroidLimits(facts);
    } catch (const std::exception& error) {
        Log::Warning("[MemoryProbe] device facts failed: {}", error.what());
    }
    Flush(properties, facts, "device", point);
}

void MemoryProbe::AddRenderSettings(AnalyticsProperties& properties) {
    properties["quality_level"] = std::to_string(engine::Quality::Level());
    properties["quality_levels"] = std::to_string(engine::Quality::LevelCount());
    properties["render_scale"] = engine::FormatNumber(engine::Quality::Current().renderScale, "0.##");
}
