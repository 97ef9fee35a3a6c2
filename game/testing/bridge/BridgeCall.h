// One command passed from a bridge thread to the main thread and back. Either the main thread starts it or the waiting
// thread abandons it, never both.
#pragma once

#include "game/testing/bridge/BridgeCommands.h"

#include <atomic>
#include <future>

class BridgeCall : public std::enable_shared_from_this<BridgeCall> {
public:
    BridgeCall(const BridgeCommand& command, BridgeArgs args) : _command(command), _args(std::move(args)) {}

    /// On the main thread. The command may span several frames; an abandoned one does not start.
    void Run();

    bool TryAbandon() { return Leave(State::Queued, State::Abandoned); }
    /// None when the time is up.
    std::optional<BridgeResponse> Wait(double seconds);

private:
    enum class State { Queued, Started, Abandoned };

    bool Leave(State from, State to) { return _state.compare_exchange_strong(from, to); }
    engine::Task<> Execute();

    const BridgeCommand& _command;
    const BridgeArgs _args;
    std::atomic<State> _state = State::Queued;
    std::promise<BridgeResponse> _response;
    std::future<BridgeResponse> _answer = _response.get_future();
};
