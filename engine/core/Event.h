// Ordered, synchronous events. Raising iterates over a snapshot of the handlers, so they may subscribe, unsubscribe and
// destroy things meanwhile. Subscribing without an owner is thread-safe.
#pragma once

#include "engine/core/Log.h"
#include "engine/core/Managed.h"

#include <algorithm>
#include <atomic>
#include <concepts>
#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {

namespace detail {

/// State shared by a subscription and its event: the owner, and whether the handler may still be called.
struct HandlerBase {
    bool hasOwner = false;
    uint32_t ownerSlot = 0;
    uint32_t ownerGeneration = 0;
    std::atomic<bool> dead = false;

    virtual ~HandlerBase() = default;
    bool CanRun() const { return !dead && (!hasOwner || Managed::IsCurrent(ownerSlot, ownerGeneration)); }
};

/// The handlers of one event, copied on write. Not a template, so that it is compiled once for all signatures.
class HandlerList {
public:
    using Handlers = std::vector<std::shared_ptr<HandlerBase>>;

    static std::shared_ptr<HandlerList> Make();

    /// Null when there are none.
    std::shared_ptr<const Handlers> Snapshot() const;
    std::shared_ptr<HandlerBase> Add(std::unique_ptr<HandlerBase> handler, const Managed* owner = nullptr);
    void Remove(const HandlerBase* handler);
    void RemoveOwner(const Managed& owner);
    void Clear();

private:
    void Change(const std::function<void(Handlers&)>& edit);

    mutable std::mutex _mutex;
    std::shared_ptr<const Handlers> _handlers;
};

}  // namespace detail

/// RAII handle to a subscription. Once it is destroyed, the handler is never called again.
class Subscription {
public:
    Subscription() = default;
    Subscription(std::weak_ptr<detail::HandlerList> list, std::shared_ptr<detail::HandlerBase> handler)
        : _list(std::move(list)), _handler(std::move(handler)) {}
    Subscription(Subscription&&) noexcept = default;
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            Drop();
            _list = std::move(other._list);
            _handler = std::move(other._handler);
        }
        return *this;
    }
    ~Subscription() { Drop(); }

    /// Unsubscribes the handler. A raise in progress still calls it.
    void End() {
        if (auto list = _list.lock()) list->Remove(_handler.get());
        _list.reset();
        _handler.reset();
    }

    explicit operator bool() const { return _handler != nullptr; }

private:
    void Drop() {
        if (_handler) _handler->dead = true;
        End();
    }

    std::weak_ptr<detail::HandlerList> _list;
    std::shared_ptr<detail::HandlerBase> _handler;
};

template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    /// Lasts as long as the returned subscription.
    [[nodiscard]] Subscription Subscribe(Handler handler) { return {_list, _list->Add(Wrap(std::move(handler)))}; }
    /// Lasts as long as its owner.
    void Subscribe(const Managed& owner, Handler handler) { _list->Add(Wrap(std::move(handler)), &owner); }
    /// Lasts as long as the event itself: for handlers that live as long as the process.
    void SubscribeForever(Handler handler) { _list->Add(Wrap(std::move(handler))); }

    /// Removes every subscription of this owner.
    void Unsubscribe(const Managed& owner) { _list->RemoveOwner(owner); }

    void Clear() { _list->Clear(); }
    bool HasSubscribers() const { return _list->Snapshot() != nullptr; }

    /// A handler's exception propagates to the caller; later handlers are not called.
    void Raise(Args... args) const {
        auto handlers = _list->Snapshot();
        if (!handlers) return;
        for (const auto& handler : *handlers) {
            if (handler->CanRun()) static_cast<Entry&>(*handler).call(args...);
        }
    }

    /// Logs a handler's exception, prefixed with `context`, and still runs the rest.
    void RaiseGuarded(std::string_view context, Args... args) const {
        RaiseGuarded([&](const std::exception& error) { Log::Exception(error, context); }, args...);
    }
    /// The same with a custom error reporter.
    template <std::invocable<const std::exception&> Report>
    void RaiseGuarded(Report report, Args... args) const {
        auto handlers = _list->Snapshot();
        if (!handlers) return;
        for (const auto& handler : *handlers) {
            try {
                if (handler->CanRun()) static_cast<Entry&>(*handler).call(args...);
            } catch (const std::exception& error) {
                report(error);
            }
        }
    }

private:
    struct Entry : detail::HandlerBase {
        explicit Entry(Handler call) : call(std::move(call)) {}
        Handler call;
    };

    static std::unique_ptr<detail::HandlerBase> Wrap(Handler handler) {
        return std::unique_ptr<detail::HandlerBase>(new Entry(std::move(handler)));
    }

    std::shared_ptr<detail::HandlerList> _list = detail::HandlerList::Make();
};

}  // namespace engine
