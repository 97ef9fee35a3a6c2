/*
 * Implements cancellation as a shared state with a flag and a list of callbacks. Sources and
 * tokens own that state together, while registrations, linked sources and timers hold it weakly
 * and so never keep it alive. Cancelling sets the flag, then runs the callbacks in the order they
 * were registered, with the lock released.
 */
#include "engine/tasks/Cancellation.h"

#include "engine/core/Log.h"
#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"

#include <atomic>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {

namespace detail {

struct CancelState {
    std::atomic<bool> cancelled = false;
    std::mutex lock;
    // Starts at 1, so that the 0 of an empty registration matches no callback.
    uint64_t nextId = 1;
    std::vector<std::pair<uint64_t, std::function<void()>>> callbacks;
    // Held by the linked state, so its callbacks leave the parent tokens when it is destroyed.
    std::vector<CancellationRegistration> parents;

    void Cancel() {
        // Only the first call gets past this, so each callback runs at most once.
        if (cancelled.exchange(true)) return;
        // One at a time: a callback may take others off the list.
        while (true) {
            std::function<void()> callback;
            {
                std::lock_guard guard(lock);
                if (callbacks.empty()) return;
                callback = std::move(callbacks.front().second);
                callbacks.erase(callbacks.begin());
            }
            try {
                callback();
            } catch (const std::exception& error) {
                Log::Exception(error);
            }
        }
    }
};

}  // namespace detail

CancellationRegistration& CancellationRegistration::operator=(CancellationRegistration&& other) noexcept {
    if (this == &other) return *this;
    End();
    _state = std::exchange(other._state, {});
    _id = std::exchange(other._id, 0);
    return *this;
}

// Does not wait: a callback that Cancel() has already taken off the list is not found here and may
// still be running on another thread.
void CancellationRegistration::End() {
    auto state = std::exchange(_state, {}).lock();
    if (!state) return;
    // Destroying its captures may run code that takes this same mutex, which is not recursive.
    std::function<void()> dropped;  // destroyed outside the lock
    std::lock_guard guard(state->lock);
    for (auto callback = state->callbacks.begin(); callback != state->callbacks.end(); ++callback) {
        if (callback->first != _id) continue;
        dropped = std::move(callback->second);
        state->callbacks.erase(callback);
        return;
    }
}

bool CancellationToken::IsCancelled() const { return _state && _state->cancelled; }

CancellationRegistration CancellationToken::Register(std::function<void()> callback) const {
    if (!_state) return {};
    {
        std::lock_guard guard(_state->lock);
        // Checked under the lock. Cancel() sets the flag before it takes the lock, so a callback
        // is either listed in time to be run or sees the flag and runs below.
        if (!_state->cancelled) {
            uint64_t id = _state->nextId++;
            _state->callbacks.emplace_back(id, std::move(callback));
            return {_state, id};
        }
    }
    callback();
    return {};
}

CancellationSource::CancellationSource() : _state(std::make_shared<detail::CancelState>()) {}

CancellationSource CancellationSource::Linked(std::initializer_list<CancellationToken> tokens) {
    CancellationSource source;
    for (const CancellationToken& token : tokens) {
        // Weak, as a strong reference in the parent's callback would keep the linked state alive
        // as long as the parent.
        std::weak_ptr<detail::CancelState> linked = source._state;
        // If the token is cancelled already, this runs at once and the source is returned
        // cancelled.
        auto registration = token.Register([linked] {
            if (auto state = linked.lock()) state->Cancel();
        });
        source._state->parents.push_back(std::move(registration));
    }
    return source;
}

void CancellationSource::Cancel() const {
    auto state = _state;  // a callback may drop the last handle
    state->Cancel();
}

namespace {

Task<> CancelLater(std::weak_ptr<detail::CancelState> linked, double seconds) {
    co_await DelayReal(seconds);
    // Tokens share the state as well, so this still fires while only a token is left.
    if (auto state = linked.lock()) state->Cancel();
}

}  // namespace

void CancellationSource::CancelAfter(double seconds) const { CancelLater(_state, seconds).Forget(); }

}  // namespace engine
