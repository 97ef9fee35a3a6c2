/*
 * Keeps one set of cut links for the whole process, as bits, and logs and announces the changes
 * made through Set.
 */
#include "game/net/realtime/NetworkFaults.h"

#include <fmt/ranges.h>

#include <array>

namespace Project::Net::Realtime {

namespace {

/// Names in the order HTTP, node, game server.
std::string List(NetworkLinks links, std::array<const char*, 3> names, const char* none) {
    std::vector<const char*> found;
    for (size_t i = 0; i < names.size(); ++i) {
        // Bit i belongs to name i: links 5 is 1 + 4 and lists the first and third names.
        if (int32_t(links) & (1 << i)) found.push_back(names[i]);
    }
    return found.empty() ? none : fmt::format("{}", fmt::join(found, ", "));
}

}  // namespace

NetworkLinks& NetworkFaults::Blocked() {
    static NetworkLinks blocked = NetworkLinks::None;
    return blocked;
}

void NetworkFaults::Set(NetworkLinks links, bool blocked) {
    // With Http and Node blocked (3), unblocking Node gives 3 & ~2 = 1, so Http stays blocked.
    NetworkLinks next = blocked ? Blocked() | links : Blocked() & ~links;
    if (next == Blocked()) return;
    // Stored before the log and the event, since IsOffline and the listeners read it.
    Blocked() = next;
    engine::Log::Warning("[NetworkFaults] Simulated network loss: {}",
                         IsOffline() ? "All" : List(next, {"Http", "Node", "GameServer"}, "None"));
    Changed().Raise();
}

engine::Event<>& NetworkFaults::Changed() {
    static auto& changed = *new engine::Event<>;
    return changed;
}

std::string NetworkFaults::Describe(NetworkLinks links) {
    return List(links, {"HTTP", "узел", "геймсервер"}, "ничего");
}

}  // namespace Project::Net::Realtime
