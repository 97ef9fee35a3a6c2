// Limits what a server hears over UDP. ENet allocates for all the fragments that a packet claims to have, and walks the
// list of what came out of order for each command, so that one stranger could fill the memory and stall everybody.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

struct _ENetPeer;

namespace engine {

/// Whether one of our clients could have sent this datagram, with packets up to that size.
bool IsFromOurClient(std::span<const uint8_t> datagram, const _ENetPeer& peer, size_t mostPacketBytes);

}  // namespace engine
