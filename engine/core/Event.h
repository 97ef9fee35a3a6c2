// Ordered, synchronous events. Raising iterates over a snapshot of the handlers, so they may subscribe, unsubscribe and
// destroy things meanwhile. Subscribing is thread-safe.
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

    bool CanRun() const { return !dead && (!hasOwner || Managed::IsCurrent(ownerSlot, ownerGeneration)); }
};

struct HandlerList {
    virtual ~HandlerList() = default;
    virtual void Remove(const HandlerBase* handler) = 0;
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
    [[nodiscard]] Subscription Subscribe(Handler handler) {
        auto entry = std::make_shared<Entry>();
        entry->call = std::move(handler);
        _list->Add(entry);
        return Subscription(_list, entry);
    }

    /// Lasts as long as its owner. One subscription of an owner can be taken off again with Unsubscribe.
    void Subscribe(const Managed& owner, Handler handler) {
        auto entry = std::make_shared<Entry>();
        entry->hasOwner = true;
        entry->ownerSlot = owner.Slot();
        entry->ownerGeneration = owner.Generation();
        entry->call = std::move(handler);
        _list->Add(entry);
    }

    /// Lasts as long as the event itself: for handlers that live as long as the process.
    void SubscribeForever(Handler handler) {
        auto entry = std::make_shared<Entry>();
        entry->call = std::move(handler);
        _list->Add(entry);
    }

    /// Removes every subscription of this owner.
    void Unsubscribe(const Managed& owner) { _list->RemoveOwner(owner.Slot(), owner.Generation()); }

    void Clear() { _list->Replace(nullptr); }
    bool HasSubscribers() const { return _list->Snapshot() != nullptr; }

    /// A handler's exception propagates to the caller; later handlers are not called.
    void Raise(Args... args) const {
        auto entries = _list->Snapshot();
        if (!entries) return;
        for (const auto& entry : *entries) {
            if (entry->CanRun()) entry->call(args...);
        }
    }

    /// Logs a handler's exception, prefixed with `context`, and still runs the rest.
    void RaiseGuarded(std::string_view context, Args... args) const {
        RaiseEach([&](const std::exception& error, const Entry&) { Log::Exception(error, context); }, args...);
    }
    /// The same with a custom error reporter.
    template <std::invocable<const std::exception&> Report>
    void RaiseGuarded(Report report, Args... args) const {
        RaiseEach([&](const std::exception& error, const Entry&) { report(error); }, args...);
    }
    /// Like RaiseGuarded, but a handler that throws is unsubscribed.
    void RaiseDropping(std::string_view context, Args... args) const {
        RaiseEach(
            [&](const std::exception& error, const Entry& entry) {
                Log::Exception(error, context);
                _list->Remove(&entry);
            },
            args...);
    }

private:
    template <class OnError>
    void RaiseEach(OnError onError, Args... args) const {
        auto entries = _list->Snapshot();
        if (!entries) return;
        for (const auto& entry : *entries) {
            if (!entry->CanRun()) continue;
            try {
                entry->call(args...);
            } catch (const std::exception& error) {
                onError(error, *entry);
            }
        }
    }

    struct Entry : detail::HandlerBase {
        Handler call;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    struct List : detail::HandlerList {
        std::shared_ptr<const Entries> Snapshot() const {
            std::lock_guard guard(lock);
            return entries;
        }
        void Replace(std::shared_ptr<const Entries> next) {
            std::lock_guard guard(lock);
            entries.swap(next);
        }
        void Add(std::shared_ptr<Entry> entry) {
            Change([&](Entries& next) {
                // An event may outlive any number of owners, so the entries of destroyed ones are pruned here.
                if (entry->hasOwner)
                    std::erase_if(next, [](auto& other) { return other->hasOwner && !other->CanRun(); });
                next.push_back(std::move(entry));
            });
        }
        void Remove(const detail::HandlerBase* handler) override {
            Change([&](Entries& next) { std::erase_if(next, [&](auto& entry) { return entry.get() == handler; }); });
        }
        void RemoveOwner(uint32_t slot, uint32_t generation) {
            Change([&](Entries& next) {
                std::erase_if(next, [&](auto& entry) {
                    return entry->hasOwner && entry->ownerSlot == slot && entry->ownerGeneration == generation;
                });
            });
        }

        // The old list is released outside the lock: a handler's captures may run any destructor.
        template <class Edit>
        void Change(Edit edit) {
            std::shared_ptr<const Entries> old;
            std::lock_guard guard(lock);
            auto next = entries ? std::make_shared<Entries>(*entries) : std::make_shared<Entries>();
            edit(*next);
            old = std::exchange(entries, next->empty() ? nullptr : std::move(next));
        }

        mutable std::mutex lock;
        std::shared_ptr<const Entries> entries;
    };

    std::shared_ptr<List> _list = std::make_shared<List>();
};

}  // namespace engine
