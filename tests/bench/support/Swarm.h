// Many players behind one UDP socket. They run nothing of the game: each is a Bot that reads and writes the messages of
// the stream by hand.
#pragma once

#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkConfig.h"
#include "engine/net/NetworkSerializer.h"
#include "engine/net/NetworkStream.h"
#include "tests/support/ChildProcess.h"

#include <chrono>
#include <memory>
#include <stop_token>

namespace engine::test {

class Bot {
public:
    struct Spawn {
        uint32_t object, source;
        ClientId owner;
        bool isConnection;
    };

    virtual ~Bot() = default;

    virtual Bytes ConnectionData() const { return {}; }
    virtual void OnSpawn(const Spawn&) {}
    /// A change or a call; `rest` follows the object's id.
    virtual void OnMessage(MessageKind, uint32_t /*object*/, NetworkSerializer& /*rest*/) {}
    /// Thirty times a second. All that it writes leaves as one packet.
    virtual void Act(int tick) = 0;

    ClientId id = 0;

protected:
    template <class... Arguments>
    void Call(uint32_t object, uint32_t call, Arguments... arguments) {
        Send(MessageKind::Call, object, [&](NetworkSerializer& wire) {
            wire.Write(call);
            (wire.Argument(arguments), ...);
        });
    }
    /// Fields count from the first one of the most derived class.
    template <class... Values>
    void Change(uint32_t object, uint8_t field, const Values&... values) {
        Send(MessageKind::Changes, object, [&](NetworkSerializer& wire) { wire.Write(field, values...); });
    }

private:
    friend class Swarm;

    void Send(MessageKind kind, uint32_t object, const std::function<void(NetworkSerializer&)>& writeRest);
    void Read(NetworkSerializer packet);

    Bytes _outgoing;
};

class Swarm {
public:
    static constexpr std::chrono::nanoseconds Tick{1'000'000'000 / 30};

    uint64_t configHash = 0;
    std::vector<std::shared_ptr<Bot>> bots;

    /// The bots' turns are spread over each tick, as those of real clients are. `onSecond` gets the bytes that came and
    /// went.
    void Play(uint16_t port, std::stop_token stop, const std::function<void(size_t, size_t)>& onSecond = {});
    /// For a ChildProcess: begins when it hears a port, and says those two numbers once a second until it is killed.
    int Run(LinePipe& test);
};

}  // namespace engine::test
