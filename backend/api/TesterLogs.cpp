/*
 * Takes a chunk of a log with its offset and writes it into the file of its run. The Store adds up
 * the folder once at the start and then counts its own writes, so the total can be checked without
 * another scan. Names, length and total are all checked before anything is written.
 */
#include "backend/api/TesterLogs.h"

#include <charconv>
#include <fstream>

namespace Project::Backend {

namespace fs = std::filesystem;
using engine::ServerRequest;
using engine::ServerResponse;

namespace {

constexpr size_t mostRunBytes = 33 << 20;  ///< a device stops at 32 MiB, and adds a line or two
constexpr size_t mostFolderBytes = 1 << 30;
constexpr size_t bytesForAFile = 64 << 10;  ///< overhead charged per file, which also limits their number

// Names become parts of a path, so dots and slashes are excluded. Without capitals, no two names
// differ by case alone.
bool IsName(const std::string& text) {
    return !text.empty() && text.size() <= 64 &&
           text.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-_") == std::string::npos;
}

ServerResponse Refuse(int status, std::string reason) {
    return {.status = status, .body = std::move(reason), .contentType = "text/plain"};
}

class Store {
public:
    explicit Store(fs::path folder) : _folder(std::move(folder)) {
        std::error_code missing;
        // A folder that does not exist yet only sets the error code, and the count starts at 0.
        for (const auto& entry : fs::recursive_directory_iterator(_folder, missing)) {
            if (entry.is_regular_file()) _taken += entry.file_size() + bytesForAFile;
        }
    }

    /// A resent chunk overwrites itself; one that follows what was deleted here is appended. 400 makes the device
    /// abandon the run; any other failure is retried.
    ServerResponse Append(const ServerRequest& request) {
        const std::string device = request.Parameter("device"), run = request.Parameter("run");
        const std::string number = request.Parameter("offset");
        size_t offset = 0;
        const auto [rest, error] = std::from_chars(number.data(), number.data() + number.size(), offset);
        // The whole text must be a number: "12x" stops at the x, while empty, negative or too
        // large input sets the error.
        if (!IsName(device) || !IsName(run) || error != std::errc() || *rest)
            return Refuse(400, "bad device, run or offset");
        // The offset is checked alone first, so that the sum can't wrap around.
        if (offset > mostRunBytes || offset + request.body.size() > mostRunBytes)
            return Refuse(400, "the run is too long");

        const fs::path path = _folder / device / (run + ".log");
        const bool isNew = !exists(path);
        const size_t stored = isNew ? 0 : file_size(path);
        // An offset beyond the end moves back to it, which avoids a gap: with 100 bytes stored,
        // 500 becomes 100.
        offset = std::min(offset, stored);
        // Only bytes past the old end count: 100 stored, offset 60 and a body of 70 give 130 - 100
        // = 30.
        const size_t growth = std::max(stored, offset + request.body.size()) - stored + (isNew ? bytesForAFile : 0);
        if (_taken + growth > mostFolderBytes) return Refuse(507, "no room for more logs");
        create_directories(path.parent_path());
        // Opening with in keeps what an existing file holds, but can't create one; trunc creates
        // it.
        std::fstream file(path, std::ios::binary | std::ios::out | (isNew ? std::ios::trunc : std::ios::in));
        // Flushed here so that a failed write shows before it is counted.
        if (!(file.seekp(std::streamoff(offset)) << request.body << std::flush)) return Refuse(507, "not written");
        _taken += growth;
        return {.body = "{}"};
    }

private:
    const fs::path _folder;
    size_t _taken = 0;
};

}  // namespace

void ServeTesterLogs(engine::Server& server, fs::path folder) {
    // Copies of the handler share one Store, and so one count.
    server.Route("POST", "/testlogs/api/append",
                 std::bind_front(&Store::Append, std::make_shared<Store>(std::move(folder))));
}

}  // namespace Project::Backend
