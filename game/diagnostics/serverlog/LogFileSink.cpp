/*
 * Collects whole lines in a buffer and writes them to a file that is rolled over before it would
 * exceed its size limit. The public methods take the lock and leave the work to private ones,
 * which expect it to be held. Write, Open and Roll report failures by throwing; AppendLocked and
 * FlushLocked turn a system error into Disable, which drops the buffer and sets the time before
 * which new lines are only counted. The next append after that time opens the file again.
 */
#include "game/diagnostics/serverlog/LogFileSink.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <system_error>

namespace Project::ServerLogging {

namespace {

constexpr size_t BufferBytes = 16384;
constexpr std::chrono::seconds RetryCooldown{5};

[[noreturn]] void Fail(const char* action) { throw std::system_error(errno, std::generic_category(), action); }

int CountLines(std::string_view text) { return int(std::count(text.begin(), text.end(), '\n')); }

}  // namespace

LogFileSink::LogFileSink(std::filesystem::path path, int64_t maxBytes, int maxFiles, OnError onError)
    : path(std::move(path)), _maxBytes(maxBytes), _maxFiles(maxFiles), _onError(std::move(onError)) {
    // A failure here may be temporary; Open tries to create the folder again when it is missing.
    std::error_code ignored;
    std::filesystem::create_directories(this->path.parent_path(), ignored);
}

void LogFileSink::Append(std::string_view line) {
    std::lock_guard guard(_lock);
    AppendLocked(line);
}

void LogFileSink::Flush() {
    std::lock_guard guard(_lock);
    FlushLocked();
}

bool LogFileSink::TryAppend(std::string_view line, std::chrono::milliseconds timeout) {
    std::unique_lock guard(_lock, timeout);
    if (!guard || _isDisposed) return false;
    AppendLocked(line);
    return true;
}

bool LogFileSink::TryFlush(std::chrono::milliseconds timeout) {
    std::unique_lock guard(_lock, timeout);
    if (!guard || _isDisposed) return false;
    FlushLocked();
    return true;
}

void LogFileSink::Dispose(std::chrono::milliseconds timeout) {
    std::unique_lock guard(_lock, timeout);
    if (!guard) return;
    // The flush has to come before the flag, because FlushLocked does nothing once the sink is
    // disposed.
    FlushLocked();
    _isDisposed = true;
    Close();
}

int LogFileSink::TakeLost() {
    std::lock_guard guard(_lock);
    return std::exchange(_lost, 0);
}

bool LogFileSink::IsOpen() {
    std::lock_guard guard(_lock);
    return _file >= 0;
}

void LogFileSink::AppendLocked(std::string_view line) {
    if (_isDisposed || Clock::now() < _retryAt) {
        ++_lost;
        return;
    }
    // Tells who counts the line if a step fails: before it is in the buffer it is counted here,
    // afterwards Disable counts it with the rest of the buffer.
    bool isBuffered = false;
    try {
        if (_file < 0) Open();
        RollIfNeeded(line.size());
        _buffer += line;
        isBuffered = true;
        if (_buffer.size() >= BufferBytes) Write();
    } catch (const std::system_error& error) {
        if (!isBuffered) ++_lost;
        Disable(error.code().value());
    }
}

void LogFileSink::FlushLocked() {
    // The retry time needs no check: Disable leaves the buffer empty and nothing is added to it
    // until that time has passed.
    if (_buffer.empty() || _isDisposed) return;
    try {
        Write();
    } catch (const std::system_error& error) {
        Disable(error.code().value());
    }
}

void LogFileSink::Write() {
    struct stat status;
    // Writing to a deleted file would still succeed, but the lines would vanish with the
    // descriptor. A link count of 0 reveals this, and a new file is opened.
    if (_file >= 0 && fstat(_file, &status) == 0 && status.st_nlink == 0) Close();  // somebody removed the file
    if (_file < 0) Open();
    std::string_view rest = _buffer;
    while (!rest.empty()) {
        const ssize_t count = write(_file, rest.data(), rest.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) {
            // Saved at once, since ftruncate may overwrite errno.
            const int error = errno;
            // A full disk may have left half a line, which would corrupt the next one.
            const std::string_view written = std::string_view(_buffer).substr(0, _buffer.size() - rest.size());
            // If 6 bytes of "aaa\nbbb\n" were written, whole is 4: the file is cut after "aaa\n",
            // and "bbb\n" stays in the buffer to be counted as lost. Without any line feed rfind
            // gives npos, and adding 1 makes it 0.
            const size_t whole = written.rfind('\n') + 1;
            _size += int64_t(whole);
            [[maybe_unused]] const int cut = ftruncate(_file, _size);
            _buffer.erase(0, whole);
            throw std::system_error(error, std::generic_category(), "write");
        }
        rest.remove_prefix(size_t(count));
    }
    _size += int64_t(_buffer.size());
    _buffer.clear();
}

void LogFileSink::Open() {
    const auto open = [this] { return ::open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644); };
    _file = open();
    if (_file < 0 && errno == ENOENT) {
        std::error_code ignored;
        std::filesystem::create_directories(path.parent_path(), ignored);
        _file = open();
    }
    if (_file < 0) Fail("open");
    _size = lseek(_file, 0, SEEK_END);
}

void LogFileSink::RollIfNeeded(size_t nextBytes) {
    // With a limit of 1000, a file of 700 and a buffer of 200, a line of 100 bytes still fits and
    // one of 101 rolls the file.
    if (_size + int64_t(_buffer.size() + nextBytes) <= _maxBytes) return;
    // The buffered lines belong to the old file. It is closed before the renaming, because an open
    // descriptor would follow it to its new name.
    Write();
    Close();
    try {
        Roll();
    } catch (const std::exception&) {
        _onError("sink_roll_failed");  // goes on in the old file
    }
    Open();
}

void LogFileSink::Roll() {
    // With three files, number 2 is removed, then 1 becomes 2 and the live file becomes 1. Going
    // from the highest number down keeps a file from overwriting one that has yet to move. With a
    // single file, the live one is simply removed.
    std::filesystem::remove(RolledPath(_maxFiles - 1));
    for (int number = _maxFiles - 2; number >= 0; --number) {
        if (std::filesystem::exists(RolledPath(number))) {
            std::filesystem::rename(RolledPath(number), RolledPath(number + 1));
        }
    }
}

/// 0 is the live file.
std::filesystem::path LogFileSink::RolledPath(int number) const {
    if (number == 0) return path;
    auto name = path.stem();
    name += "." + std::to_string(number);
    name += path.extension();
    return path.parent_path() / name;
}

void LogFileSink::Disable(int error) {
    Close();
    _lost += CountLines(_buffer);
    _buffer.clear();
    const bool isForbidden = error == EACCES || error == EPERM || error == EROFS;
    // Missing permissions are not expected to change during the run, so the sink stays off for
    // good; other errors are retried after the cooldown.
    _retryAt = isForbidden ? Clock::time_point::max() : Clock::now() + RetryCooldown;
    const bool isFull = error == ENOSPC || error == EDQUOT;
    // Runs with the lock held, so the callback must not call the sink's public methods.
    _onError(isForbidden ? "sink_permission" : isFull ? "sink_disk_full" : "sink_open_failed");
}

void LogFileSink::Close() {
    if (_file >= 0) close(_file);
    _file = -1;
}

}  // namespace Project::ServerLogging
