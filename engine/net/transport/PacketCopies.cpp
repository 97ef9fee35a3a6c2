/*
 * Sends small packets twice on a lossy line: the copy, with its number in front, is handed out at
 * the next OnSend. The receiver counts originals as they arrive, and Deliver lets through
 * whichever comes first.
 */
#include "engine/net/transport/PacketCopies.h"

#include "engine/net/NetworkSerializer.h"

#include <utility>

namespace engine {

/// So that a copy fits into one datagram with the next original.
static constexpr size_t maxCopyBytes = 560;

Bytes PacketCopies::OnSend(View original, bool isLineLossy) {
    const uint32_t number = _sent++;
    Bytes copy = std::exchange(_nextCopy, {});
    if (isLineLossy && original.size() <= maxCopyBytes) {
        NetworkSerializer::Writing(_nextCopy).Write(number);
        _nextCopy.insert(_nextCopy.end(), original.begin(), original.end());
    }
    return copy;
}

std::optional<PacketCopies::View> PacketCopies::OnOriginal(View original) { return Deliver(_received++, original); }

std::optional<PacketCopies::View> PacketCopies::OnCopy(View copy) {
    uint32_t number;
    if (copy.size() < sizeof number) return std::nullopt;
    NetworkSerializer::Reading(copy).Fields(number);
    return Deliver(number, copy.subspan(sizeof number));
}

std::optional<PacketCopies::View> PacketCopies::Deliver(uint32_t number, View packet) {
    // If copy 5 came first, _delivered is 6 when original 5 arrives, and that is dropped.
    if (number != _delivered) return std::nullopt;
    ++_delivered;
    return packet;
}

}  // namespace engine
