/*
 * Walks through the commands of a raw ENet datagram and refuses all of it at the first one that
 * breaks a rule. Reliable packets and fragments are measured against the sequence numbers of the
 * peer's channels, and fragments also against the largest packet allowed. The peer is only read,
 * never changed.
 */
#include "engine/net/transport/DatagramRules.h"

#include <enet/enet.h>

#include <cstring>

namespace engine {

namespace {

constexpr uint16_t mostAhead = 2048;        ///< of the last packet in order; sequence numbers wrap around
constexpr size_t leastFragmentBytes = 400;  ///< ENet makes no shorter ones, but for the last

bool IsInReach(enet_uint16 number, const ENetProtocolCommandHeader& header, const ENetPeer& peer) {
    if (header.channelID >= peer.channelCount) return false;
    // The cast makes the difference wrap: after 65530, number 10 is 16 ahead.
    const uint16_t ahead = ENET_NET_TO_HOST_16(number) - peer.channels[header.channelID].incomingReliableSequenceNumber;
    // After 100, number 3000 is 2900 ahead and refused. Number 90 gives 65526, which counts as an
    // old one.
    return ahead <= mostAhead || ahead >= 0x8000;  // one that has come before is acknowledged again
}

// 1000 bytes may come in at most 1000 / 400 + 1 = 3 fragments.
bool HasHonestSize(const ENetProtocolSendFragment& fragment, size_t mostPacketBytes) {
    const size_t length = ENET_NET_TO_HOST_32(fragment.totalLength);
    return length <= mostPacketBytes && ENET_NET_TO_HOST_32(fragment.fragmentCount) <= length / leastFragmentBytes + 1;
}

}  // namespace

// The datagram must not be empty, as its first byte is read at once. That byte tells whether the
// header has a time, and so whether it takes 4 bytes or 2.
bool IsFromOurClient(std::span<const uint8_t> datagram, const ENetPeer& peer, size_t mostPacketBytes) {
    constexpr uint8_t hasTime = ENET_PROTOCOL_HEADER_FLAG_SENT_TIME >> 8;
    size_t next = datagram[0] & hasTime ? sizeof(ENetProtocolHeader) : sizeof(ENetProtocolHeader::peerID);
    for (int count = 0; next < datagram.size(); ++count) {
        ENetProtocol command;
        const int kind = datagram[next] & ENET_PROTOCOL_COMMAND_MASK;
        if (kind >= ENET_PROTOCOL_COMMAND_COUNT) return false;  // ENet would read past its table of sizes
        const size_t size = enet_protocol_command_size(datagram[next]);
        // A size of 0 would keep the walk from moving on.
        if (count == ENET_PROTOCOL_MAXIMUM_PACKET_COMMANDS || size == 0 || size > datagram.size() - next) return false;
        // Copied because commands may lie at unaligned addresses.
        std::memcpy(&command, &datagram[next], size);
        next += size;
        switch (kind) {
            case ENET_PROTOCOL_COMMAND_SEND_RELIABLE:
                if (!IsInReach(command.header.reliableSequenceNumber, command.header, peer)) return false;
                next += ENET_NET_TO_HOST_16(command.sendReliable.dataLength);
                break;
            case ENET_PROTOCOL_COMMAND_SEND_FRAGMENT:
                // All fragments of a packet carry the number of the first, and ENet files them
                // under it.
                if (!IsInReach(command.sendFragment.startSequenceNumber, command.header, peer)) return false;
                if (!HasHonestSize(command.sendFragment, mostPacketBytes)) return false;
                next += ENET_NET_TO_HOST_16(command.sendFragment.dataLength);
                break;
            case ENET_PROTOCOL_COMMAND_SEND_UNSEQUENCED:
                next += ENET_NET_TO_HOST_16(command.sendUnsequenced.dataLength);
                break;
            case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE:
            // UdpLink sends its packets as reliable, so its clients have no use for these.
            case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT: return false;
            default: break;
        }
    }
    return true;
}

}  // namespace engine
