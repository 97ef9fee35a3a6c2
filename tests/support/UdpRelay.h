// A bad link between clients and a game server: relays their UDP packets with a delay, and drops some.
#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <thread>

namespace engine::test {

class UdpRelay {
public:
    /// Clients send to this address, at the port that the server has on 127.0.0.1.
    static constexpr const char* Host = "127.0.0.2";

    /// `loss` is the share of packets that is lost, in each direction.
    UdpRelay(uint16_t port, std::chrono::milliseconds roundTrip, double loss);

    /// Loses everything for that long, from now on.
    void StandStill(std::chrono::seconds time) { _standsUntil = std::chrono::steady_clock::now() + time; }

    int LostPackets() const { return _lost; }

private:
    std::atomic<int> _lost = 0;
    std::atomic<std::chrono::steady_clock::time_point> _standsUntil{};
    std::jthread _thread;
};

}  // namespace engine::test
