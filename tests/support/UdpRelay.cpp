/*
 * Relays UDP packets between clients and one server on its own thread, holding them for half the
 * round trip and dropping a share. Sockets receives packets and readdresses them to the other
 * side; the loop in UdpRelay's constructor decides which are lost and sends the others when due.
 * The public methods reach that thread through atomics.
 */
#include "tests/support/UdpRelay.h"

#include "engine/math/Random.h"

#include <arpa/inet.h>
#include <poll.h>
#include <unistd.h>

#include <deque>
#include <stdexcept>
#include <string>
#include <vector>

namespace engine::test {

using namespace std::chrono;

namespace {

sockaddr_in Address(const char* host, uint16_t port) {
    return {.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {inet_addr(host)}};
}

int OpenSocket(const sockaddr_in& address) {
    const int opened = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    if (bind(opened, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return opened;
    close(opened);
    throw std::runtime_error("The relay can't listen");
}

struct Packet {
    int socket;
    sockaddr_in to;
    std::string bytes;
    steady_clock::time_point due = {};
};

/// The first socket faces all clients. Each client has another towards the server, which tells them apart by it.
class Sockets {
public:
    // The relay can use the server's port because it binds another loopback address. The empty
    // client fills index 0, so that both vectors share their indexes.
    explicit Sockets(uint16_t port) : _server(Address("127.0.0.1", port)) { Add(Address(UdpRelay::Host, port), {}); }
    Sockets(const Sockets&) = delete;
    ~Sockets() {
        for (const pollfd& open : _sockets) close(open.fd);
    }

    /// The packets that arrive within a millisecond, addressed to the other side.
    std::vector<Packet> Receive() {
        std::vector<Packet> packets;
        // The short timeout brings the relay's loop back to send held packets and notice a stop
        // request even when nothing arrives.
        poll(_sockets.data(), _sockets.size(), 1);
        // Goes by index, since SocketOf may add a socket and move the elements. The new one has no
        // revents yet and is skipped until the next poll.
        for (size_t index = 0; index < _sockets.size(); ++index) {
            if (!(_sockets[index].revents & POLLIN)) continue;
            char buffer[4096];
            sockaddr_in from{};
            socklen_t size = sizeof from;
            const ssize_t count =
                recvfrom(_sockets[index].fd, buffer, sizeof buffer, 0, reinterpret_cast<sockaddr*>(&from), &size);
            if (count < 0) continue;
            const std::string bytes(buffer, size_t(count));
            packets.push_back(index == 0 ? Packet{SocketOf(from), _server, bytes}
                                         : Packet{_sockets[0].fd, _clients[index], bytes});
        }
        return packets;
    }

private:
    int SocketOf(const sockaddr_in& client) {
        for (size_t index = 1; index < _clients.size(); ++index) {
            // Clients are told apart by port alone, so no two may share one.
            if (_clients[index].sin_port == client.sin_port) return _sockets[index].fd;
        }
        return Add(Address("127.0.0.1", 0), client);
    }
    int Add(const sockaddr_in& own, const sockaddr_in& client) {
        _clients.push_back(client);
        return _sockets.emplace_back(pollfd{.fd = OpenSocket(own), .events = POLLIN}).fd;
    }

    const sockaddr_in _server;
    std::vector<pollfd> _sockets;
    std::vector<sockaddr_in> _clients;  ///< of each socket
};

}  // namespace

UdpRelay::UdpRelay(uint16_t port, milliseconds roundTrip, double loss) {
    // The sockets are opened before the thread starts, so a failing bind throws from the
    // constructor, in the caller's thread.
    _thread = std::jthread([=, this, sockets = std::make_unique<Sockets>(port)](std::stop_token stop) {
        Random random(1);
        std::deque<Packet> held;
        while (!stop.stop_requested()) {
            for (Packet& packet : sockets->Receive()) {
                const auto now = steady_clock::now();
                // A round trip of 100 ms delays a packet by 50 ms in each direction.
                packet.due = now + roundTrip / 2;
                if (random.Unit() < loss || now < _standsUntil.load()) {
                    ++_lost;
                } else {
                    held.push_back(std::move(packet));
                }
            }
            // The delay is the same for all packets, so the queue is ordered by due time and
            // looking at its front is enough.
            for (; !held.empty() && held.front().due <= steady_clock::now(); held.pop_front()) {
                const Packet& packet = held.front();
                sendto(packet.socket, packet.bytes.data(), packet.bytes.size(), 0,
                       reinterpret_cast<const sockaddr*>(&packet.to), sizeof packet.to);
            }
        }
    });
}

}  // namespace engine::test
