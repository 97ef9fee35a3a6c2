/*
 * Gathers the datagrams that ENet sends and fetches those it receives up to 64 at a time, with
 * sendmmsg and recvmmsg. The two extern "C" functions at the end take the place of ENet's own and
 * look at a thread-local pointer. A DatagramBatch::Use sets it, which leads ENet's calls into the
 * batch's Buffers; without one they go on to the library. Datagrams leave when the batch is full
 * or the Use ends, while received ones that were not taken yet wait for the next Use. A batch
 * therefore belongs to one socket.
 */
#include "engine/net/transport/DatagramBatch.h"

#include <dlfcn.h>
#include <enet/enet.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <array>
#include <cstring>
#include <span>

namespace engine {

namespace {

constexpr size_t batchSize = 64;

// content points into the object's own bytes, so a copy would still refer to the original.
struct Datagram {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {}, .sin_zero = {}};
    std::array<char, ENET_PROTOCOL_MAXIMUM_MTU> bytes;
    iovec content{bytes.data(), bytes.size()};
};

/// Datagrams and their headers, as the system calls take them.
struct Datagrams {
    // The headers point into all, so this must never be moved; DatagramBatch keeps it on the heap
    // behind a unique_ptr.
    Datagrams() {
        for (size_t i = 0; i < batchSize; ++i) {
            headers[i].msg_hdr = {.msg_name = &all[i].address,
                                  .msg_namelen = sizeof(sockaddr_in),
                                  .msg_iov = &all[i].content,
                                  .msg_iovlen = 1,
                                  .msg_control = nullptr,
                                  .msg_controllen = 0,
                                  .msg_flags = 0};
        }
    }

    std::array<Datagram, batchSize> all;
    std::array<mmsghdr, batchSize> headers{};
    size_t count = 0;
};

}  // namespace

struct DatagramBatch::Buffers {
    ENetSocket socket = ENET_SOCKET_NULL;
    Datagrams outgoing, incoming;
    size_t taken = 0;  ///< of the incoming ones

    // sendmmsg may send fewer than asked, and fails only if the first one can't go. Of 10, results
    // of 4, -1 and 5 move next to 4, 5 and 10, with the fifth one given up.
    void Flush() {
        for (size_t next = 0; next < outgoing.count;) {
            const int sent = sendmmsg(socket, &outgoing.headers[next], unsigned(outgoing.count - next), MSG_NOSIGNAL);
            next += size_t(std::max(sent, 1));  // one that can't be sent counts as lost on the way
        }
        outgoing.count = 0;
    }

    // Copies the parts, since ENet's buffers may change after the call. The length is returned
    // although nothing has been sent yet, so a later failure looks to ENet like a lost datagram.
    int Send(ENetSocket from, const ENetAddress& to, std::span<const ENetBuffer> parts) {
        socket = from;
        Datagram& datagram = outgoing.all[outgoing.count];
        datagram.address.sin_port = htons(to.port);
        datagram.address.sin_addr.s_addr = to.host;
        // The slot still has the length of its last use.
        datagram.content.iov_len = 0;
        for (const ENetBuffer& part : parts) {
            std::memcpy(&datagram.bytes[datagram.content.iov_len], part.data, part.dataLength);
            datagram.content.iov_len += part.dataLength;
        }
        // Flushing at 64 guarantees a free slot at the next call.
        if (++outgoing.count == batchSize) Flush();
        return int(datagram.content.iov_len);
    }

    int Receive(ENetSocket to, ENetAddress& from, const ENetBuffer& buffer) {
        if (taken == incoming.count) {
            taken = incoming.count = 0;
            const int received = recvmmsg(to, incoming.headers.data(), batchSize, MSG_DONTWAIT, nullptr);
            // ENet takes 0 as nothing to read and a negative result as a failure.
            if (received < 0) return errno == EWOULDBLOCK ? 0 : -1;
            incoming.count = size_t(received);
        }
        const Datagram& datagram = incoming.all[taken];
        // What doesn't fit into ENet's buffer is cut off.
        const size_t length = std::min<size_t>(incoming.headers[taken++].msg_len, buffer.dataLength);
        from = {datagram.address.sin_addr.s_addr, ntohs(datagram.address.sin_port)};
        std::memcpy(buffer.data, datagram.bytes.data(), length);
        return int(length);
    }
};

// Per thread, so a Use doesn't affect ENet on other threads.
static thread_local DatagramBatch::Buffers* used = nullptr;

DatagramBatch::DatagramBatch() : _buffers(std::make_unique<Buffers>()) {}
DatagramBatch::~DatagramBatch() = default;

// Uses on one thread must not be nested: the inner one's end clears the pointer that the outer one
// still needs.
DatagramBatch::Use::Use(DatagramBatch& batch) { used = batch._buffers.get(); }
DatagramBatch::Use::~Use() { std::exchange(used, nullptr)->Flush(); }

}  // namespace engine

// ENet's own calls of these two functions end here, since a program's symbols go before those of its libraries.

extern "C" int enet_socket_send(ENetSocket socket, const ENetAddress* address, const ENetBuffer* buffers,
                                size_t count) {
    if (engine::used) return engine::used->Send(socket, *address, {buffers, count});
    // RTLD_NEXT finds the next definition after this one, which is the library's. The static keeps
    // it after the first call.
    static const auto original = decltype(&enet_socket_send)(dlsym(RTLD_NEXT, "enet_socket_send"));
    return original(socket, address, buffers, count);
}

extern "C" int enet_socket_receive(ENetSocket socket, ENetAddress* address, ENetBuffer* buffers, size_t count) {
    if (engine::used) return engine::used->Receive(socket, *address, buffers[0]);
    static const auto original = decltype(&enet_socket_receive)(dlsym(RTLD_NEXT, "enet_socket_receive"));
    return original(socket, address, buffers, count);
}
