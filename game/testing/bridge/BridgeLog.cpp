/*
 * Captures the engine's log lines as numbered entries and serves them to the log.tail command and
 * to Find. OnLog shortens each line before storing it; both readers share one filter, by severity
 * and by text regardless of case, and one JSON form. Uninstall only ends the subscription, so
 * entries captured earlier stay readable.
 */
#include "game/testing/bridge/BridgeLog.h"

#include "engine/math/Rounding.h"
#include "engine/text/Unicode.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/BridgeRing.h"

using engine::Json;
using engine::LogType;

namespace {

constexpr size_t MaxMessageLength = 2000;
constexpr size_t MaxStackLength = 1500;
constexpr int DefaultCount = 50;
constexpr int MaxCount = 500;

struct Entry {
    int64_t seq = 0;
    double time = 0;
    LogType type = LogType::Log;
    std::string message;
    std::string stack;
};

struct CapturedLog {
    // Entries are numbered by the ring, and a cursor from an earlier answer refers to those
    // numbers.
    BridgeRing<Entry, 2000> ring{"журнала"};
    engine::Subscription lines;
};

CapturedLog& Captured() {
    static auto& state = *new CapturedLog;
    return state;
}

// Errors, asserts and exceptions all count as 2, so min=error lets the three of them through.
int Severity(LogType type) {
    if (type == LogType::Log) return 0;
    return type == LogType::Warning ? 1 : 2;
}

std::string Cut(std::string_view text, size_t length) {
    const std::string_view kept = engine::CutUtf16(text, length);
    // The ellipsis shows that something was cut and comes on top of the length limit.
    return std::string(kept) + (kept.size() < text.size() ? "…" : "");
}

void OnLog(const engine::LogLine& line) {
    Captured().ring.Add({.time = BridgeHost::Uptime(),
                         .type = line.type,
                         .message = Cut(line.message, MaxMessageLength),
                         .stack = Severity(line.type) == 2 ? Cut(line.stack, MaxStackLength) : ""});
}

Json ToJson(const Entry& entry) {
    // Indexed by the value of LogType, so the order must match that enum.
    static constexpr const char* Names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    Json json = {{"seq", entry.seq},
                 {"t", engine::RoundToEven(entry.time, 2)},
                 {"type", Names[int(entry.type)]},
                 {"msg", entry.message}};
    if (!entry.stack.empty()) json["stack"] = entry.stack;
    return json;
}

auto Filter(std::string_view grep, int minSeverity) {
    // Captures grep as a view, so its text must outlive the filter. Tail keeps it in a local
    // string for that reason.
    return [grep, minSeverity](const Entry& entry) {
        return Severity(entry.type) >= minSeverity && engine::ContainsIgnoringCase(entry.message, grep);
    };
}

Json Tail(const BridgeArgs& args) {
    const std::string grep = args.Str("grep");
    return Captured().ring.Page(args, DefaultCount, MaxCount, "entries",
                                Filter(grep, BridgeLog::ParseSeverity(args.Str("min"))), ToJson);
}

}  // namespace

void BridgeLog::Install() {
    // The check keeps a second Install from recording every line twice.
    if (!Captured().lines) Captured().lines = engine::Log::Received().Subscribe(OnLog);
}

void BridgeLog::Uninstall() { Captured().lines = {}; }

void BridgeLog::Register() {
    BridgeCommands::Add("log.tail",
                        "[since=<seq> run=<run из курсора>] [count=50] [min=log|warning|error] [grep=<подстрока>] - "
                        "записи журнала после since, без since - последние count",
                        Tail, true);
}

int64_t BridgeLog::NextSeq() { return Captured().ring.NextSeq(); }
int64_t BridgeLog::CheckCursor(int64_t since) { return Captured().ring.CheckCursor(since); }

// Returns the same scale as Severity. No text means no limit, " Warn " gives 1, and an unknown
// word is refused instead of being ignored.
int BridgeLog::ParseSeverity(std::string_view text) {
    const std::string word = engine::ToLower(engine::Trim(text));
    if (word.empty() || word == "log") return 0;
    if (word == "warning" || word == "warn") return 1;
    if (word == "error") return 2;
    throw BridgeException("min: допустимо log, warning, error");
}

Json BridgeLog::Find(int64_t since, std::string_view grep, int minSeverity) {
    const auto entry = Captured().ring.Find(since, Filter(grep, minSeverity));
    // Without a match the result is an empty Json, not an exception.
    return entry ? ToJson(*entry) : Json();
}
