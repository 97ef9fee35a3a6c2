/*
 * Mounts a tmpfs of limited size on a folder in a mount namespace of its own, and fills it with a
 * ballast file until a write fails.
 */
#include "tests/support/SmallDisk.h"

#include "tests/support/OwnNetwork.h"

#include <fmt/format.h>

#include <sched.h>
#include <sys/mount.h>

#include <fstream>

namespace engine::test {

SmallDisk::SmallDisk(std::filesystem::path folder, size_t bytes)
    : _folder(std::move(folder)),
      _isMounted(EnterOwnNamespaces(CLONE_NEWNS) &&
                 // Or the disk would appear outside, too.
                 mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
                 mount("tmpfs", _folder.c_str(), "tmpfs", 0, fmt::format("size={}", bytes).c_str()) == 0) {}

SmallDisk::~SmallDisk() {
    // Detaching works even while files on the disk are open.
    if (_isMounted) umount2(_folder.c_str(), MNT_DETACH);
}

void SmallDisk::Fill() const {
    std::ofstream file(Ballast(), std::ios::binary);
    while (file << std::string(4096, ' ') << std::flush) {
    }
}

}  // namespace engine::test
