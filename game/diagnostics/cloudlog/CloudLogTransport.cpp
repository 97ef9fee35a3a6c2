/*
 * Keeps one log file per run on the device and uploads the files as chunks addressed by byte
 * offset. Start queues what earlier runs left and opens the current file; Write appends to it,
 * while SendLoop reads the same files back, sends a chunk and moves that run's confirmed offset,
 * which is mirrored in a .sent file beside the log. A finished run is deleted once its whole
 * length is confirmed. Failures stretch the wait between attempts and show up in Status.
 */
#include "game/diagnostics/cloudlog/CloudLogTransport.h"

#include "engine/http/HttpClient.h"
#include "engine/http/Url.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "engine/text/ParseNumber.h"
#include "engine/text/Unicode.h"
#include "game/diagnostics/cloudlog/CloudLog.h"

using namespace engine;
namespace fs = std::filesystem;

static std::string Kilobytes(size_t bytes) {
    constexpr size_t mega = 1 << 20;
    // Rounds up, so a single byte shows as 1 КБ and only zero shows as 0.
    return bytes < mega ? fmt::format("{0} КБ", (bytes + 1023) / 1024)
                        : FormatNumber(double(bytes) / mega, "0.0") + " МБ";
}

CloudLogTransport& CloudLogTransport::Instance() {
    // Allocated and not deleted, so it still exists for code that logs during static destruction.
    static auto& instance = *new CloudLogTransport;
    return instance;
}

std::optional<size_t> CloudLogTransport::RunFile::Length() const {
    std::error_code error;
    // On failure file_size returns the largest possible value, so the error has to be checked
    // before the number is used.
    const size_t length = fs::file_size(log, error);
    if (error == std::errc::no_such_file_or_directory) return 0;
    return error ? std::nullopt : std::optional(length);
}

// Writing

void CloudLogTransport::Start(const std::string& device, const std::string& run) {
    const std::lock_guard guard(_lock);
    const fs::path root = DataFolder() / "CloudLog";
    try {
        // The scan runs once per process, and before this run's file exists; otherwise that file
        // would be listed a second time as a finished leftover.
        if (!std::exchange(_hasScanned, true) && exists(root)) ScanLeftovers(root);
    } catch (const fs::filesystem_error& error) {
        Log::Warning("[CloudLog] журналы прошлых запусков не найдены: {}", error.what());
    }
    std::error_code ignored;  // opening the file reports the failure
    create_directories(root / device, ignored);
    _runs.push_back({.log = root / device / (run + ".log"), .isFinished = false});
    _writer = std::ofstream(_runs.back().log, std::ios::binary | std::ios::app);
    _written = 0;
    if (!_writer) Log::Warning("[CloudLog] журнал в файл не пишется: {}", std::strerror(errno));
}

void CloudLogTransport::ScanLeftovers(const fs::path& root) {
    for (const auto& folder : fs::directory_iterator(root)) {
        if (!folder.is_directory()) continue;
        for (const auto& file : fs::directory_iterator(folder)) {
            if (file.path().extension() != ".log") continue;
            RunFile& run = _runs.emplace_back(file.path());
            // A missing or unreadable count becomes 0, and the run is sent from its beginning.
            run.sent = ParseNumber<size_t>(Trim(ReadFile(run.SentPath()).value_or(""))).value_or(0);
            // A count of 900 for a 500-byte log falls back to 0, while a length that cannot be
            // read leaves the count alone.
            if (run.sent > run.Length().value_or(run.sent)) run.sent = 0;  // a damaged count is no proof of delivery
        }
    }
    // Sorted by run name across all device folders, so the names must sort by time for the oldest
    // to go first. With 35 leftovers the first 5 are deleted, sent or not.
    _runs.sort([](const RunFile& a, const RunFile& b) { return a.Run() < b.Run(); });
    while (_runs.size() > MaxKeptRuns) Drop(_runs.begin());
}

void CloudLogTransport::Write(std::string_view text, bool flush) {
    const std::lock_guard guard(_lock);
    if (!_writer.is_open()) return;
    // Counted before writing: the text that would cross the limit is replaced by the notice below.
    // Closing the writer then makes later calls return at the check above.
    _written += text.size();
    if (_written > MaxRunBytes) {
        _writer << fmt::format("\n[журнал запуска обрезан на устройстве: больше {0} МБ]\n", MaxRunBytes >> 20);
        return _writer.close();
    }
    _writer << text;
    if (flush) Flush();
}

void CloudLogTransport::Flush() {
    const std::lock_guard guard(_lock);
    // A failed flush closes the writer, which turns further writes into no-ops.
    if (_writer.is_open() && !_writer.flush()) _writer.close();
}

void CloudLogTransport::Finish() {
    const std::lock_guard guard(_lock);
    // Closing puts the buffered text into the file before the runs count as finished. From then on
    // TryTakeChunk may send a last line without a line break and delete the run.
    _writer.close();
    for (RunFile& run : _runs) run.isFinished = true;
}

void CloudLogTransport::AppendToFinished(const std::string& key, std::string_view text) {
    const std::lock_guard guard(_lock);
    const auto run = std::ranges::find(_runs, key, &RunFile::Key);
    // The current run is refused because its file is still being written through _writer.
    if (run == _runs.end() || !run->isFinished) return;
    // The flush makes the test cover the write to the file, not just the copy into the stream's
    // buffer.
    if (std::ofstream(run->log, std::ios::binary | std::ios::app) << text << std::flush) return;
    Log::Warning("[CloudLog] не дописан конец запуска {}: {}", key, std::strerror(errno));
}

CloudLogTransport::Runs::iterator CloudLogTransport::Drop(Runs::iterator run) {
    const std::lock_guard guard(_lock);
    // Dropping the current run ends its writing too; later Write calls find the writer closed.
    if (!run->isFinished) _writer.close();
    std::error_code ignored;  // the folder stays while it holds other runs
    for (const fs::path& path : {run->log, run->SentPath(), run->log.parent_path()}) fs::remove(path, ignored);
    return _runs.erase(run);
}

// Sending

size_t CloudLogTransport::CutPoint(std::string_view chunk, bool wholeRest) {
    if (wholeRest) return chunk.size();
    // For "ab\ncd" this gives 3; the unfinished "cd" stays for a later chunk.
    if (const size_t lineEnd = chunk.rfind('\n'); lineEnd != chunk.npos) return lineEnd + 1;
    // The last line is still being written, so nothing is sent until it ends or the run finishes.
    if (chunk.size() < MaxChunkBytes) return 0;
    size_t present = 1;
    while (present < 4 && (uint8_t(chunk[chunk.size() - present]) & 0xC0) == 0x80) ++present;
    const uint8_t lead = chunk[chunk.size() - present];
    // The lead byte tells how long the last character should be. If the chunk ends in E2 82, the
    // first two bytes of "€", present is 2 and announced is 3, so both bytes wait for the next
    // chunk. With the third byte there, nothing is cut.
    const size_t announced = lead < 0xC0 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
    return present < announced ? chunk.size() - present : chunk.size();
}

std::optional<CloudLogTransport::Chunk> CloudLogTransport::TryTakeChunk() {
    const std::lock_guard guard(_lock);
    // Length looks at the file, so buffered text has to reach it first.
    Flush();
    for (auto next = _runs.begin(); next != _runs.end();) {
        // The iterator moves on before the body runs, because Drop erases the element it pointed
        // to.
        const auto run = next++;
        const auto length = run->Length();
        if (!length) continue;  // it may be readable later; it has not been delivered
        if (run->sent >= *length) {
            // An unfinished run stays listed even when all of it is sent, since it can still grow.
            if (run->isFinished) Drop(run);
            continue;
        }
        std::string bytes(std::min(MaxChunkBytes, *length - run->sent), '\0');
        std::ifstream file(run->log, std::ios::binary);
        if (!file.seekg(std::streamoff(run->sent)).read(bytes.data(), std::streamsize(bytes.size()))) {
            Log::Warning("[CloudLog] журнал {} не прочитан, пропущен: {}", run->Key(), std::strerror(errno));
            Drop(run);
            continue;
        }
        // The rest may go out whole only if the run is finished and this chunk reaches its end. An
        // empty result means an incomplete line, and the search goes on with the next run.
        bytes.resize(CutPoint(bytes, run->isFinished && run->sent + bytes.size() >= *length));
        if (!bytes.empty()) return Chunk{run, std::move(bytes)};
    }
    return std::nullopt;
}

Task<> CloudLogTransport::SendLoop(CancellationToken cancellation) {
    constexpr double sendSeconds = 5, maxRetrySeconds = 120;
    for (double wait = sendSeconds;;) {
        co_await WaitUntil([this, until = Time::Real() + wait] { return _sendNow || Time::Real() >= until; },
                           cancellation);
        // Cleared before sending, so a SendSoon that arrives during the upload still shortens the
        // next wait.
        _sendNow = false;
        wait = sendSeconds;
        while (auto chunk = TryTakeChunk()) {
            if (co_await Send(std::move(*chunk), cancellation)) continue;
            // The wait doubles with each failure in a row: 10, 20, 40 and 80 seconds, then 120,
            // where the cap cuts 160. The inner limit keeps the shift small however long the
            // outage lasts.
            wait = std::min(sendSeconds * (1 << std::min(_failures, 5)), maxRetrySeconds);
            break;
        }
    }
}

Task<bool> CloudLogTransport::Send(Chunk chunk, CancellationToken cancellation) {
    RunFile& run = *chunk.run;  // only this loop takes runs off the list
    const HttpRequest request{.method = "POST",
                              .url = fmt::format("{}/api/append?device={}&run={}&offset={}", CloudLog::ServerUrl(),
                                                 Url::Escape(run.Device()), Url::Escape(run.Run()), run.sent),
                              .headers = {{"Content-Type", "text/plain; charset=utf-8"}},
                              .body = chunk.bytes,
                              .timeout = 20};
    const HttpResponse response = co_await HttpClient::Send(request, cancellation);
    if (response.Succeeded()) {
        Confirm(run, chunk.bytes.size());
        ReportRecovered();
    } else if (response.status == 400) {
        // This answer is treated as final. Kept in the list, the run would be picked again on each
        // pass and hold up the ones behind it; dropping it and returning true lets the loop go on.
        _rejected = fmt::format("сервер отклонил журнал {0}: HTTP {1} {2}", run.Key(), response.status, response.body);
        Log::Warning("[CloudLog] {}", _rejected);
        Drop(chunk.run);
    } else {
        ReportFailure(response.status < 1 ? response.error : fmt::format("HTTP {0}", response.status));
        // The offset has not moved, so the next attempt reads the same bytes again.
        co_return false;
    }
    co_return true;
}

void CloudLogTransport::Confirm(RunFile& run, size_t bytes) {
    run.sent += bytes;
    _sentThisLaunch += bytes;
    std::ofstream(run.SentPath()) << run.sent;  // without it, a restart only sends some bytes again
}

void CloudLogTransport::ReportFailure(std::string error) {
    _lastError = std::move(error);
    // Only the first failure of a streak is logged, or a long outage would fill the journal with
    // its own warnings.
    if (++_failures == 1)
        Log::Warning("[CloudLog] сервер журналов недоступен: {}; журнал копится на устройстве", _lastError);
}

void CloudLogTransport::ReportRecovered() {
    // Resetting the count also resets the backoff and lets the next outage be logged.
    if (const int failures = std::exchange(_failures, 0)) {
        Log::Warning("[CloudLog] связь с сервером журналов восстановлена после {0} неудачных попыток", failures);
    }
}

void CloudLogTransport::Tick() {
    Flush();
    _unsent = 0;
    // The maximum keeps the unsigned subtraction from wrapping: a missing file with 500 bytes sent
    // gives 500 - 500 = 0.
    for (const RunFile& run : _runs) _unsent += std::max(run.Length().value_or(0), run.sent) - run.sent;
}

std::string CloudLogTransport::Status() const {
    // The unsent amount is as of the last Tick.
    std::string status = fmt::format("отправлено {}, ждёт отправки {}", Kilobytes(_sentThisLaunch), Kilobytes(_unsent));
    if (_failures > 0) status += "; сервер недоступен: " + _lastError;
    if (!_rejected.empty()) status += "; " + _rejected;
    return status;
}
