// A member coroutine's hold on its object, so that code which resumes after the object's destruction finds a dead
// object and never freed memory.
#pragma once

#include "engine/core/Managed.h"

#include <concepts>
#include <memory>

namespace engine::detail {

class KeepAlive {
public:
    KeepAlive() = default;

    template <class Self>
    explicit KeepAlive(const Self& self) {
        if constexpr (std::derived_from<Self, Managed>) {
            _pin = Pin(self);
        } else if constexpr (requires { self.weak_from_this(); }) {
            _shared = self.weak_from_this().lock();
        }
    }

private:
    Pin _pin;
    std::shared_ptr<const void> _shared;
};

}  // namespace engine::detail
