// Hides single packet losses on a reliable, ordered connection. A lost packet holds up all later ones until it has been
// resent, a round trip later. So on a lossy line each packet takes along an unreliable copy of the one before, and the
// receiver uses whichever of the two comes first.
#pragma once

#include "engine/net/Bytes.h"

#include <optional>
#include <span>

namespace engine {

/// One end of a connection. Both ends count the originals, so only a copy carries its number.
class PacketCopies {
public:
    using View = std::span<const uint8_t>;

    /// Call for every original that is sent. Returns the copy to send with it, or nothing.
    Bytes OnSend(View original, bool isLineLossy);

    /// Call for every original that arrives. Returns the packet to deliver, unless its copy came first.
    std::optional<View> OnOriginal(View original);
    /// Returns the packet to deliver, if it is the next one of the stream.
    std::optional<View> OnCopy(View copy);

private:
    std::optional<View> Deliver(uint32_t number, View packet);

    Bytes _nextCopy;
    uint32_t _sent = 0;
    uint32_t _received = 0;  ///< originals
    uint32_t _delivered = 0;
};

}  // namespace engine
