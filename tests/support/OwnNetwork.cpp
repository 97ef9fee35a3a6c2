#include "tests/support/OwnNetwork.h"

#include <fmt/format.h>

#include <net/if.h>
#include <sched.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <fstream>

namespace engine::test {

/// A non-root user becomes root in a user namespace, to be allowed the others.
bool EnterOwnNamespaces(int kinds) {
    if (unshare(kinds) == 0) return true;
    const auto user = getuid();
    const auto group = getgid();
    if (unshare(CLONE_NEWUSER | kinds) != 0) return false;
    std::ofstream("/proc/self/setgroups") << "deny";
    std::ofstream("/proc/self/uid_map") << fmt::format("{0} {0} 1", user);
    std::ofstream("/proc/self/gid_map") << fmt::format("{0} {0} 1", group);
    return true;
}

void EnterOwnNetwork() {
    if (!EnterOwnNamespaces(CLONE_NEWNET)) return;
    // A new network namespace has only its loopback interface, which is down.
    const int any = socket(AF_INET, SOCK_DGRAM, 0);
    ifreq loopback{};
    std::strcpy(loopback.ifr_name, "lo");
    loopback.ifr_flags = IFF_UP | IFF_RUNNING;
    ioctl(any, SIOCSIFFLAGS, &loopback);
    close(any);
}

}  // namespace engine::test
