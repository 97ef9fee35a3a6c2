#include "engine/core/Event.h"

namespace engine::detail {

std::shared_ptr<HandlerList> HandlerList::Make() { return std::make_shared<HandlerList>(); }

std::shared_ptr<const HandlerList::Handlers> HandlerList::Snapshot() const {
    std::lock_guard guard(_mutex);
    return _handlers;
}

std::shared_ptr<HandlerBase> HandlerList::Add(std::unique_ptr<HandlerBase> handler, const Managed* owner) {
    if (owner) {
        handler->hasOwner = true;
        handler->ownerSlot = owner->Slot();
        handler->ownerGeneration = owner->Generation();
    }
    std::shared_ptr<HandlerBase> added = std::move(handler);
    Change([&](Handlers& next) {
        // An event may outlive any number of owners, so the handlers of destroyed ones are pruned here.
        if (owner) std::erase_if(next, [](auto& other) { return other->hasOwner && !other->CanRun(); });
        next.push_back(added);
    });
    return added;
}

void HandlerList::Remove(const HandlerBase* handler) {
    Change([&](Handlers& next) { std::erase_if(next, [&](auto& other) { return other.get() == handler; }); });
}

void HandlerList::RemoveOwner(const Managed& owner) {
    Change([&](Handlers& next) {
        std::erase_if(next, [&](auto& other) {
            return other->hasOwner && other->ownerSlot == owner.Slot() && other->ownerGeneration == owner.Generation();
        });
    });
}

void HandlerList::Clear() {
    Change([](Handlers& next) { next.clear(); });
}

void HandlerList::Change(const std::function<void(Handlers&)>& edit) {
    // The old list is released outside the lock: a handler's captures may run any destructor.
    std::shared_ptr<const Handlers> old;
    std::lock_guard guard(_mutex);
    auto next = _handlers ? std::make_shared<Handlers>(*_handlers) : std::make_shared<Handlers>();
    edit(*next);
    old = std::exchange(_handlers, next->empty() ? nullptr : std::move(next));
}

}  // namespace engine::detail
