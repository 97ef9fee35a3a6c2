/*
 * Builds each event as one JSON object by appending to a string: first the fixed keys, then the
 * caller's fields through a visitor that picks the format by type, and at last an optional
 * exception. Text is made valid UTF-8, shortened and escaped on its way in. The redaction helpers
 * search text for known markers; Build applies them to exception messages only, so callers have to
 * redact their own fields.
 */
#include "game/diagnostics/serverlog/ServerLogLine.h"

#include "engine/core/TypeName.h"
#include "engine/crypto/Hash.h"
#include "engine/frame/Time.h"
#include "engine/text/Hex.h"
#include "engine/text/Numbers.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"

#include <algorithm>
#include <cmath>

namespace Project::ServerLogging {

namespace {

// In UTF-16 units, before escaping.
constexpr size_t StringLimit = 512;
// Applies to the field with the key msg; StackLimit to the one with the key stack.
constexpr size_t MessageLimit = 256;
constexpr size_t FailureMessageLimit = 1024;
constexpr size_t StackLimit = 4096;

// Matched anywhere in a text and without regard to case. One match is enough to withhold the whole
// text.
constexpr std::string_view SecretMarkers[] = {
    "DISCORD_PROXY_PASS", "SERVER_SECRET", "ApplyMatchResultSecret", "\"secret\"",        "secret=", "password",
    "PRIVATE KEY",        "privkey",       "Authorization:",         "ConnectionSettings"};

void AddEscaped(std::string& line, std::string_view text, size_t limit) {
    const std::string_view kept = engine::CutUtf16(text, limit);
    line += '"';
    for (const char c : kept) {
        switch (c) {
            case '\t': line += "\\t"; break;
            case '\n': line += "\\n"; break;
            case '\r': line += "\\r"; break;
            case '"': line += "\\\""; break;
            case '\\': line += "\\\\"; break;
            default:
                // The cast matters where char is signed: the bytes of non-ASCII characters would
                // be negative, pass for control characters and be escaped one by one.
                if (uint8_t(c) < 0x20 || c == 0x7F || c == '&' || c == '<' || c == '>') {
                    fmt::format_to(std::back_inserter(line), "\\u{:04x}", uint8_t(c));
                } else {
                    line += c;
                }
        }
    }
    // Shows the reader that the text was cut; it comes on top of the limit.
    if (kept.size() < text.size()) line += "…";
    line += '"';
}

void AddText(std::string& line, std::string_view text, size_t limit) {
    // Valid text, the usual case, is used without making a copy.
    if (engine::IsUtf8(text)) {
        AddEscaped(line, text, limit);
    } else {
        AddEscaped(line, engine::ToValidUtf8(text), limit);
    }
}

// The key is not escaped, so it must be a plain name. The leading comma is right because ts has
// always been written before.
void AddKey(std::string& line, std::string_view key) { fmt::format_to(std::back_inserter(line), ",\"{}\":", key); }

void AddText(std::string& line, std::string_view key, std::string_view text, size_t limit) {
    AddKey(line, key);
    AddText(line, text, limit);
}

bool IsAbsent(const LogField& field) {
    const auto* text = std::get_if<std::string_view>(&field.value);
    // Tells null from empty: a null const char* leaves its field out, while an empty std::string
    // is written as "".
    return field.key.empty() || (text && !text->data());
}

struct ValueWriter {
    std::string& line;
    std::string_view key;

    void operator()(std::string_view text) const {
        AddText(line, text, key == "msg" ? MessageLimit : key == "stack" ? StackLimit : StringLimit);
    }
    void operator()(double number) const {
        // JSON has no notation for NaN or infinity.
        line += std::isfinite(number) ? engine::FormatNumber(number, "0.###") : "null";
    }
    void operator()(bool flag) const { line += flag ? "true" : "false"; }
    // Takes the signed and unsigned integers; the other types match the overloads above exactly.
    void operator()(auto number) const { fmt::format_to(std::back_inserter(line), "{}", number); }
};

}  // namespace

std::string ServerLogLine::Build(const ServerLogIdentity& identity, uint64_t sequence, ServerLogLevel level,
                                 std::string_view event, std::span<const LogField> fields,
                                 const std::exception* failure) {
    std::string line;
    line.reserve(512);
    line += "{\"ts\":\"" + engine::FormatTime(engine::Time::Utc(), "yyyy-MM-dd'T'HH:mm:ss.fff'Z'") + "\"";
    AddText(line, "lvl", LevelName(level), StringLimit);
    AddText(line, "event", event, StringLimit);
    AddText(line, "svc", "gameserver", StringLimit);
    AddText(line, "ver", identity.version, StringLimit);
    AddText(line, "inst", identity.instance, StringLimit);
    fmt::format_to(std::back_inserter(line), ",\"seq\":{}", sequence);
    if (identity.port > 0) fmt::format_to(std::back_inserter(line), ",\"port\":{}", identity.port);
    if (!identity.server.empty()) AddText(line, "gs", identity.server, StringLimit);
    // Fields share the top level with the fixed keys, so a field named seq or ver would make that
    // key appear twice.
    for (const LogField& field : fields) {
        if (IsAbsent(field)) continue;
        AddKey(line, field.key);
        std::visit(ValueWriter{line, field.key}, field.value);
    }
    if (failure) {
        line += ",\"ex\":{\"type\":";
        AddText(line, engine::ShortTypeName(typeid(*failure)), StringLimit);
        AddText(line, "message", LogRedaction::Sanitize(failure->what()), FailureMessageLimit);
        line += '}';
    }
    // Line feeds inside texts are escaped, so this is the one that ends the line. LogFileSink
    // relies on it to count lines and to find where a partial write has to be cut.
    return line += "}\n";
}

std::string_view ServerLogLine::LevelName(ServerLogLevel level) {
    static constexpr std::string_view Names[] = {"trace", "debug", "info", "warn", "error", "critical"};
    const auto index = size_t(level);
    // A value outside the enum is written as info; a negative one becomes a huge index and fails
    // the same test.
    return index < std::size(Names) ? Names[index] : "info";
}

std::string ServerLogLine::ServerId(std::string_view address, int port) {
    // Six bytes of the hash make twelve hex digits. The same address and port give the same id in
    // every run, so lines can be matched across restarts.
    return engine::ToHex(engine::Sha256(fmt::format("{}:{}", address, port)).substr(0, 6));
}

bool LogRedaction::ContainsSecret(std::string_view text) {
    return std::any_of(std::begin(SecretMarkers), std::end(SecretMarkers),
                       [&](std::string_view marker) { return engine::ContainsIgnoringCase(text, marker); });
}

// Returns either a constant or a view of the argument, so the caller's text has to outlive the
// result.
std::string_view LogRedaction::Sanitize(std::string_view text) { return ContainsSecret(text) ? "<redacted>" : text; }

}  // namespace Project::ServerLogging
