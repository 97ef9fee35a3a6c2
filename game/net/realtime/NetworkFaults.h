// Simulates the loss of the client's links, for testers. Each link asks here before it opens a connection or sends a
// request.
#pragma once

#include "engine/core/Event.h"

#include <cstdint>
#include <string>

namespace Project::Net::Realtime {

/// The numbers are what tools send.
enum class NetworkLinks : int32_t {
    None = 0,
    Http = 1,
    Node = 2,
    GameServer = 4,
    All = Http | Node | GameServer,
};

constexpr NetworkLinks operator|(NetworkLinks a, NetworkLinks b) { return NetworkLinks(int32_t(a) | int32_t(b)); }
constexpr NetworkLinks operator&(NetworkLinks a, NetworkLinks b) { return NetworkLinks(int32_t(a) & int32_t(b)); }
constexpr NetworkLinks operator~(NetworkLinks links) { return NetworkLinks(~int32_t(links)); }

class NetworkFaults {
public:
    /// Writing it changes nothing else: testers' tools use Set, which tells everybody.
    static NetworkLinks& Blocked();
    /// Whether any of these links is blocked.
    static bool Blocks(NetworkLinks links) { return (Blocked() & links) != NetworkLinks::None; }
    static bool IsOffline() { return Blocked() == NetworkLinks::All; }

    static void Set(NetworkLinks links, bool blocked);
    static void ResetOnLaunch() { Blocked() = NetworkLinks::None; }
    /// Raised when the set of blocked links changes.
    static engine::Event<>& Changed();

    /// For the testers' window.
    static std::string Describe(NetworkLinks links);
};

}  // namespace Project::Net::Realtime
