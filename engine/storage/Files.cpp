#include "engine/storage/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <fstream>
#include <sstream>
#include <system_error>
#include <thread>

namespace engine {

namespace {

std::filesystem::path& Folder() {
    static auto& folder = *new std::filesystem::path;
    return folder;
}

[[noreturn]] void Fail(const char* action, const std::filesystem::path& path) {
    throw std::system_error(errno, std::generic_category(), std::string(action) + " " + path.string());
}

class Descriptor {
public:
    explicit Descriptor(int fd) : _fd(fd) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (_fd >= 0) close(_fd);
    }
    operator int() const { return _fd; }

private:
    int _fd;
};

/// A second process may be writing the same file: each waits for the other's replacement.
bool IsOurs(int fd, const std::filesystem::path& path) {
    while (flock(fd, LOCK_EX) != 0) {
        if (errno != EINTR) Fail("Cannot lock", path);
    }
    struct stat opened, named;
    return fstat(fd, &opened) == 0 && stat(path.c_str(), &named) == 0 && opened.st_ino == named.st_ino;
}

void WriteAll(int fd, std::string_view content, const std::filesystem::path& path) {
    while (!content.empty()) {
        ssize_t written = write(fd, content.data(), content.size());
        if (written < 0 && errno != EINTR) Fail("Cannot write", path);
        if (written > 0) content.remove_prefix(written);
    }
}

/// A start as root would otherwise lock the player out of the file. Only root can give files away.
void KeepOwner(int fd, const std::filesystem::path& replaced) {
    struct stat old;
    if (stat(replaced.c_str(), &old) == 0) std::ignore = fchown(fd, old.st_uid, old.st_gid);
}

}  // namespace

void SetDataFolder(const std::filesystem::path& folder) {
    Folder() = std::filesystem::absolute(folder);
    if (std::filesystem::create_directories(Folder())) {
        std::filesystem::permissions(Folder(), std::filesystem::perms::owner_all);
    }
}

const std::filesystem::path& DataFolder() {
    if (Folder().empty()) throw std::logic_error("The program has set no data folder");
    return Folder();
}

bool ClaimDataFolder() {
    // Stays open. A folder that can't be written can't be damaged either.
    const int file = open((DataFolder() / "lock").c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    // A backend that is ending keeps it for up to 3 s.
    for (int tries = 0; file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++tries) {
        if (tries == 40) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    return true;
}

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream content;
    if (!file || !(content << file.rdbuf())) {
        // An empty file inserts nothing, which the stream counts as a failure.
        std::error_code error;
        return std::filesystem::is_empty(path, error) && !error ? std::optional(std::string()) : std::nullopt;
    }
    return std::move(content).str();
}

void WriteFile(const std::filesystem::path& path, std::string_view content) {
    std::filesystem::path draft = path;
    draft += ".new";
    for (;;) {
        // Through a link, root would give the player any file.
        Descriptor file(open(draft.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600));
        if (file < 0 && errno == EACCES) {
            if (unlink(draft.c_str()) == 0) continue;  // root's, from a start that was killed
            errno = EACCES;
        }
        if (file < 0) Fail("Cannot create", draft);
        if (!IsOurs(file, draft)) continue;
        if (ftruncate(file, 0) != 0) Fail("Cannot empty", draft);
        KeepOwner(file, path);
        try {
            WriteAll(file, content, draft);
            if (fsync(file) != 0) Fail("Cannot store", draft);
        } catch (...) {
            unlink(draft.c_str());  // on a full disk, half a file is in the way of others
            throw;
        }
        if (rename(draft.c_str(), path.c_str()) != 0) Fail("Cannot replace", path);
        break;
    }
    Descriptor folder(open(path.has_parent_path() ? path.parent_path().c_str() : ".", O_RDONLY | O_CLOEXEC));
    if (folder >= 0) fsync(folder);
}

}  // namespace engine
