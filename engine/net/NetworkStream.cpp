#include "engine/net/NetworkStream.h"

#include "engine/core/Log.h"
#include "engine/net/NetworkSerializer.h"

#include <utility>

namespace engine {

namespace {

/// A packet is flushed early when it reaches this size.
constexpr size_t fullPacket = 32 * 1024;

}  // namespace

void AppendMessage(Bytes& packet, const Bytes& message) {
    auto wire = NetworkSerializer::Writing(packet);
    size_t length = message.size();
    wire.Packed(length);
    packet.insert(packet.end(), message.begin(), message.end());
}

void NetworkStream::Add(const Bytes& message) {
    if (_isClosed) return;
    if (message.size() > MaxPacketBytes - 16) {
        Log::Error("A message of {} bytes is too long to be sent", message.size());
        return;
    }
    // A long message gets its own packet, so that no packet exceeds the limit.
    if (_packet.size() + message.size() > fullPacket) Flush();
    AppendMessage(_packet, message);
}

void NetworkStream::Flush() {
    if (!_packet.empty()) _transport.Send(_connection, std::exchange(_packet, {}));
}

void NetworkStream::Close(Farewell farewell) {
    if (_isClosed) return;
    if (farewell == Farewell::AfterQueue) Flush();
    _isClosed = true;
    _transport.Disconnect(_connection, farewell);
}

}  // namespace engine
