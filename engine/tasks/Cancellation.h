// Cancelling sets a flag, which frame waits check at their frame point; callbacks registered on a token run inside the
// cancelling call. Tokens may be cancelled and read on any thread.
#pragma once

#include "engine/core/Errors.h"

#include <functional>
#include <initializer_list>
#include <memory>

namespace engine {

namespace detail {
struct CancelState;
}

/// A callback on a token; unregistered when this is destroyed.
class CancellationRegistration {
public:
    CancellationRegistration() = default;
    CancellationRegistration(std::weak_ptr<detail::CancelState> state, uint64_t id)
        : _state(std::move(state)), _id(id) {}
    CancellationRegistration(CancellationRegistration&& other) noexcept { *this = std::move(other); }
    CancellationRegistration& operator=(CancellationRegistration&& other) noexcept;
    ~CancellationRegistration() { End(); }
    void End();

private:
    std::weak_ptr<detail::CancelState> _state;
    uint64_t _id = 0;
};

class CancellationToken {
public:
    /// A token that is never cancelled.
    CancellationToken() = default;
    explicit CancellationToken(std::shared_ptr<detail::CancelState> state) : _state(std::move(state)) {}

    bool IsCancelled() const;
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw OperationCanceled();
    }

    /// Runs the callback at once when the token is cancelled already.
    [[nodiscard]] CancellationRegistration Register(std::function<void()> callback) const;

    friend bool operator==(const CancellationToken&, const CancellationToken&) = default;

private:
    std::shared_ptr<detail::CancelState> _state;
};

/// A handle to one cancellation; copies share it. Cancelling twice is harmless.
class CancellationSource {
public:
    CancellationSource();

    /// Cancelled itself as soon as one of these tokens is.
    static CancellationSource Linked(std::initializer_list<CancellationToken> tokens);

    void Cancel() const;
    /// Fires after this much real time, unless the source is gone by then.
    void CancelAfter(double seconds) const;

    CancellationToken Token() const { return CancellationToken(_state); }
    bool IsCancelled() const { return Token().IsCancelled(); }

    friend bool operator==(const CancellationSource&, const CancellationSource&) = default;

private:
    std::shared_ptr<detail::CancelState> _state;
};

}  // namespace engine
