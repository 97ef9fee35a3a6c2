/*
 * Turns timestamps into text and back. Parsing moves a Scanner over the text from front to back
 * and checks the ranges once all parts are read. Formatting splits a time into date and clock and
 * fills in a pattern; IsoTime adds the fraction to that, while FormatLocalTime shifts the time by
 * the zone's offset and then formats it as if it were UTC.
 */
#include "engine/text/TimeText.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <ctime>

namespace engine {

using namespace std::chrono;

namespace {

/// Consumes numbers and separators from the front of a string.
class Scanner {
public:
    explicit Scanner(std::string_view text) : _rest(text) {}

    bool Skip(char mark) {
        if (!_rest.starts_with(mark)) return false;
        _rest.remove_prefix(1);
        return true;
    }
    // Reads a group of fixed width. On failure the text does not move on, but value may already
    // have changed.
    bool Take(size_t digits, int& value) {
        if (_rest.size() < digits) return false;
        auto [end, error] = std::from_chars(_rest.data(), _rest.data() + digits, value);
        if (error != std::errc() || end != _rest.data() + digits || value < 0) return false;
        _rest.remove_prefix(digits);
        return true;
    }
    /// The digits after a decimal point, truncated to ticks.
    Ticks TakeFraction() {
        // The unit starts at a tenth of a second and reaches 0 once digits are finer than a tick;
        // those are still consumed, so that a zone can follow.
        int64_t ticks = 0, unit = Ticks::period::den / 10;
        while (!_rest.empty() && _rest[0] >= '0' && _rest[0] <= '9') {
            ticks += (_rest[0] - '0') * unit;
            unit /= 10;
            _rest.remove_prefix(1);
        }
        return Ticks{ticks};
    }
    bool IsAtEnd() const { return _rest.empty(); }

private:
    std::string_view _rest;
};

}  // namespace

std::string IsoTime(UtcTime time) {
    if (time == EarliestTime) return "0001-01-01T00:00:00";
    std::string text = FormatTime(time, "yyyy-MM-dd'T'HH:mm:ss");
    // Rounding down keeps the fraction positive before 1970 too. A quarter of a second is written
    // as .2500000 and trimmed to .25.
    if (int64_t fraction = (time - floor<seconds>(time)).count()) {
        text += fmt::format(".{:07}", fraction);
        text.erase(text.find_last_not_of('0') + 1);
    }
    return text + 'Z';
}

std::optional<UtcTime> ParseIsoTime(std::string_view text) {
    Scanner scanner(text);
    int y, m, d, hour = 0, minute = 0, second = 0;
    Ticks fraction{}, zone{};
    if (!scanner.Take(4, y) || !scanner.Skip('-') || !scanner.Take(2, m) || !scanner.Skip('-') || !scanner.Take(2, d)) {
        return {};
    }
    // A date alone counts as midnight UTC.
    if (scanner.Skip('T') || scanner.Skip(' ')) {
        if (!scanner.Take(2, hour) || !scanner.Skip(':') || !scanner.Take(2, minute)) return {};
        if (scanner.Skip(':') && !scanner.Take(2, second)) return {};
        if (scanner.Skip('.')) fraction = scanner.TakeFraction();
        if (!scanner.Skip('Z')) {
            // Without Z or a sign the zone stays 0, and whatever else is left fails at IsAtEnd.
            int sign = scanner.Skip('+') ? 1 : scanner.Skip('-') ? -1 : 0, hours = 0, minutes = 0;
            if (sign != 0 && (!scanner.Take(2, hours) || !scanner.Skip(':') || !scanner.Take(2, minutes))) return {};
            zone = sign * (std::chrono::hours{hours} + std::chrono::minutes{minutes});
        }
    }
    year_month_day date{year{y}, month(m), day(d)};
    // ok() refuses days such as 30 February but accepts year 0, which lies before EarliestTime.
    if (!scanner.IsAtEnd() || !date.ok() || y < 1 || hour > 23 || minute > 59 || second > 59) return {};
    UtcTime time = sys_days{date} + std::chrono::hours{hour} + std::chrono::minutes{minute} +
                   std::chrono::seconds{second} + fraction;
    // The zone is subtracted, so 10:00+02:00 becomes 08:00 UTC. That can push a time in year 1 or
    // 9999 over the limit, hence the clamp.
    return std::clamp<UtcTime>(time - zone, EarliestTime, LatestTime);
}

std::string FormatTime(UtcTime time, std::string_view pattern) {
    auto midnight = floor<days>(time);
    year_month_day date{midnight};
    // Milliseconds are cut off, not rounded, so the last instant of a day stays in that day.
    hh_mm_ss clock{floor<milliseconds>(time - midnight)};
    const std::pair<std::string_view, std::string> parts[] = {
        {"yyyy", fmt::format("{:04}", int(date.year()))},         {"MM", fmt::format("{:02}", unsigned(date.month()))},
        {"dd", fmt::format("{:02}", unsigned(date.day()))},       {"HH", fmt::format("{:02}", clock.hours().count())},
        {"mm", fmt::format("{:02}", clock.minutes().count())},    {"ss", fmt::format("{:02}", clock.seconds().count())},
        {"fff", fmt::format("{:03}", clock.subseconds().count())}};

    std::string text;
    for (bool isQuoted = false; !pattern.empty();) {
        // Inside quotes no part matches and letters are copied: at 08:05, "HH'h'mm" gives "08h05".
        auto part = std::find_if(std::begin(parts), std::end(parts),
                                 [&](auto& p) { return !isQuoted && pattern.starts_with(p.first); });
        if (part != std::end(parts)) {
            text += part->second;
            pattern.remove_prefix(part->first.size());
            continue;
        }
        if (pattern[0] == '\'') {
            isQuoted = !isQuoted;
        } else {
            text += pattern[0];
        }
        pattern.remove_prefix(1);
    }
    return text;
}

std::optional<std::string> FormatLocalTime(UtcTime time, std::string_view pattern) {
    std::time_t stamp = floor<seconds>(time).time_since_epoch().count();
    std::tm local{};
    if (!localtime_r(&stamp, &local)) return {};
    // The offset is the one in force at that time, daylight saving included. With 3600 seconds,
    // 23:30 UTC becomes 00:30 of the next day.
    auto shifted = time + seconds{local.tm_gmtoff};
    if (shifted < EarliestTime || shifted > LatestTime) return {};
    return FormatTime(shifted, pattern);
}

int64_t UnixMilliseconds(UtcTime time) { return floor<milliseconds>(time).time_since_epoch().count(); }

UtcTime FromUnixMilliseconds(int64_t value) {
    // Clamped while still in milliseconds, because the conversion to finer ticks could overflow.
    // The upper limit therefore ends in .999 seconds.
    return UtcTime{milliseconds{std::clamp(value, UnixMilliseconds(EarliestTime), UnixMilliseconds(LatestTime))}};
}

}  // namespace engine
