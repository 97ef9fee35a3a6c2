/*
 * Keeps log entries both in a bounded queue and in a text file, and builds the text that a tester
 * copies. Add numbers an entry, writes it to the file and queues it. CopyText flushes the file,
 * reads it back and splits it at lines that begin like an entry, so FormatEntry and BeginsEntry
 * have to agree on that form. One lock guards the queue, the counter and the file. After a failed
 * write the file stays closed, and copies are made from memory.
 */
#include "game/diagnostics/console/ConsoleLog.h"

#include "engine/core/MainThread.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"

using engine::LogType;

namespace {

// In UTF-16 units.
constexpr size_t MaxCopyChars = 300000;
// What the previous run takes is subtracted from MaxCopyChars, which leaves about 200000 units for
// the current one.
constexpr size_t MaxPreviousSessionCopyChars = 100000;
constexpr size_t MaxCopiedEntryChars = 4000;

bool IsError(LogType type) { return type == LogType::Error || type == LogType::Exception; }

char LetterOf(LogType type) {
    if (IsError(type)) return 'E';
    return type == LogType::Warning ? 'W' : 'I';
}

std::string FormatEntry(const ConsoleLog::Entry& entry) {
    std::string text =
        fmt::format("{} {} {}\n", engine::FormatTime(entry.time, "HH:mm:ss.fff"), LetterOf(entry.type), entry.text);
    // Trailing whitespace goes, so one line break ends the entry whether or not the stack brought
    // its own. The cast is needed because isspace is undefined for negative values, which UTF-8
    // bytes become where char is signed.
    std::string_view stack = entry.errorStack;
    while (!stack.empty() && std::isspace(static_cast<unsigned char>(stack.back()))) stack.remove_suffix(1);
    return stack.empty() ? text : text.append(stack) + "\n";
}

std::string DescribeSession() {
    const auto& device = engine::DeviceProfile::Current();
    return fmt::format("{} {} {}, время UTC", device.appVersion, device.platform, device.model);
}

std::string ReadWhole(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::system_error(errno, std::generic_category(), path.filename().string());
    return {std::istreambuf_iterator<char>(file), {}};
}

/// "12:34:56.789 E " at the beginning of a line.
bool BeginsEntry(std::string_view line) {
    // In this pattern '0' stands for any digit and 'X' for one of the three level letters; the
    // other characters must match exactly. A message line of the same form would also count as a
    // new entry.
    constexpr std::string_view Form = "00:00:00.000 X ";
    if (line.size() < Form.size()) return false;
    for (size_t i = 0; i < Form.size(); ++i) {
        const char c = line[i];
        const bool fits = Form[i] == '0'   ? c >= '0' && c <= '9'
                          : Form[i] == 'X' ? c == 'I' || c == 'W' || c == 'E'
                                           : c == Form[i];
        if (!fits) return false;
    }
    return true;
}

/// Any text before the first entry comes first.
std::vector<std::string_view> SplitEntries(std::string_view text) {
    std::vector<std::string_view> entries;
    size_t start = 0;
    for (size_t line = text.find('\n'); line != text.npos; line = text.find('\n', line)) {
        ++line;
        // Lines that do not begin an entry, such as stack frames, stay with the entry above them.
        // A header, a two-line entry and a one-line entry give three pieces.
        if (!BeginsEntry(text.substr(line))) continue;
        entries.push_back(text.substr(start, line - start));
        start = line;
    }
    if (start < text.size()) entries.push_back(text.substr(start));
    return entries;
}

std::string Shorten(std::string_view entry) {
    const std::string_view kept = engine::CutUtf16(entry, MaxCopiedEntryChars);
    // Sizes are in bytes here, while the limit is in UTF-16 units. An ASCII entry of 4500
    // characters keeps 4000 and reports 500; the note brings its own line break because the cut
    // removed the original.
    if (kept.size() == entry.size()) return std::string(entry);
    return fmt::format("{}… (обрезано {} символов)\n", kept, engine::Utf16Length(entry.substr(kept.size())));
}

std::string ReadLogTail(const std::filesystem::path& path, size_t budget) {
    const std::string text = engine::ToValidUtf8(ReadWhole(path));
    // The entries are views into text, which has to outlive them.
    const auto entries = SplitEntries(text);
    std::vector<std::string> kept;
    size_t length = 0;
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
        std::string shortened = Shorten(*entry);
        length += engine::Utf16Length(shortened);
        // Stops at the first entry that does not fit, even if an older one would, so the copy has
        // no gaps. With a budget of 10 and lengths 6, 3 and 5, the last two are kept and one is
        // reported as left out.
        if (length > budget) break;
        kept.push_back(std::move(shortened));
    }
    std::string tail;
    if (const size_t left = entries.size() - kept.size()) {
        tail = fmt::format("(начало журнала не поместилось в копию: ещё {} записей)\n", left);
    }
    for (auto entry = kept.rbegin(); entry != kept.rend(); ++entry) tail += *entry;
    return tail;
}

std::string ReadPreviousSession(const std::filesystem::path& path) {
    if (!std::filesystem::exists(path)) return {};
    try {
        return "\n===== Прошлый запуск =====\n" + ReadLogTail(path, MaxPreviousSessionCopyChars);
    } catch (const std::exception& error) {
        return fmt::format("\n===== Прошлый запуск не прочитан: {} =====\n", error.what());
    }
}

}  // namespace

ConsoleLog::ConsoleLog(const std::filesystem::path& folder)
    : path(folder / "console_log.txt"), previousPath(folder / "console_log_previous.txt") {
    try {
        // The copy has to be made before Begin, which empties the file.
        if (std::filesystem::exists(path)) {
            std::filesystem::copy_file(path, previousPath, std::filesystem::copy_options::overwrite_existing);
        }
        Begin();
        if (!_file) throw std::system_error(errno, std::generic_category(), path.string());
    } catch (const std::exception& error) {
        // A closed file is what the other methods check for; they then skip the file and leave the
        // entries in memory.
        _file.close();
        engine::Log::Warning("[ConsoleViewer] журнал в файл не пишется: {}", error.what());
    }
}

ConsoleLog::Entry ConsoleLog::ToEntry(const engine::LogLine& line) {
    return {.time = engine::Time::Utc(),
            .type = line.type,
            .text = line.message,
            .errorStack = IsError(line.type) ? line.stack : std::string()};
}

void ConsoleLog::Begin() {
    _file.close();  // first, or its buffered text would be written at the old offset
    _file = std::ofstream(path, std::ios::binary | std::ios::trunc);
    const std::string header = fmt::format("{}, запуск {}\n", DescribeSession(),
                                           engine::FormatTime(engine::Time::Utc(), "yyyy-MM-dd HH:mm:ss"));
    _file << header;
    _fileBytes = int64_t(header.size());
}

void ConsoleLog::Add(Entry entry) {
    std::lock_guard guard(_lock);
    // Numbered under the lock, so the file and the queue hold the entries in the same order.
    entry.seq = _nextSeq++;
    Write(entry);
    // Nobody comes back to flush what is logged while quitting.
    if (IsError(entry.type) || !engine::MainThread::IsCurrent() || engine::FrameLoop::IsQuitting()) WriteOut();
    _entries.push_back(std::move(entry));
    if (_entries.size() > MaxLogsCount) _entries.pop_front();
}

void ConsoleLog::Write(const Entry& entry) {
    if (!_file.is_open()) return;
    // Checked before the entry is added, so the file can pass the limit by one entry; the next one
    // starts it over. Everything in it is discarded then, not just the oldest part.
    if (_fileBytes > MaxLogFileBytes) {
        Begin();
        _file << "(начало журнала обрезано по размеру)\n";
    }
    const std::string text = FormatEntry(entry);
    _file << text;
    _fileBytes += int64_t(text.size());
    CheckFile();
}

bool ConsoleLog::Flush() {
    std::lock_guard guard(_lock);
    // Add already holds the lock, which is not recursive, so it calls WriteOut directly instead of
    // Flush.
    WriteOut();
    return _file.is_open();
}

void ConsoleLog::WriteOut() {
    if (!_file.is_open()) return;
    _file.flush();
    CheckFile();
}

void ConsoleLog::CheckFile() {
    if (!_file) _file.close();
}

std::vector<ConsoleLog::Entry> ConsoleLog::Entries() const {
    std::lock_guard guard(_lock);
    // A copy, so callers can go through it without holding up threads that log.
    return {_entries.begin(), _entries.end()};
}

int64_t ConsoleLog::LastSeq() const {
    std::lock_guard guard(_lock);
    return _nextSeq - 1;
}

std::string ConsoleLog::CopyText() {
    // Read first, because its length decides how much room the current run gets.
    const std::string previous = ReadPreviousSession(previousPath);
    std::string text = DescribeSession() + "\n";
    try {
        if (Flush()) return text + ReadLogTail(path, MaxCopyChars - engine::Utf16Length(previous)) + previous;
    } catch (const std::exception& error) {
        text += fmt::format("(журнал из файла не прочитан: {}, ниже записи из памяти)\n", error.what());
    }
    // Reached when there is no file or reading it failed; memory holds at most the last
    // MaxLogsCount entries.
    for (const Entry& entry : Entries()) text += FormatEntry(entry);
    return text + previous;
}
