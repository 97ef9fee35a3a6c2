// Base of objects that can be destroyed while still referenced. A slot and a generation identify each one permanently;
// its memory outlives its destruction while one of its suspended coroutines still needs it.
#pragma once

#include <cstdint>
#include <memory>

namespace engine {

class Managed {
public:
    Managed(const Managed&) = delete;
    Managed& operator=(const Managed&) = delete;

    bool IsAlive() const { return IsCurrent(_slot, _generation); }
    uint32_t Slot() const { return _slot; }
    uint32_t Generation() const { return _generation; }

    static bool IsCurrent(uint32_t slot, uint32_t generation);

protected:
    Managed();
    virtual ~Managed();

private:
    friend class Pin;
    friend struct Retire;

    uint32_t _slot;
    uint32_t _generation;
    mutable uint32_t _pins = 0;
    mutable bool _retired = false;
};

/// Destroys an object: every reference reads as null from here on, and the last pin frees the memory.
struct Retire {
    void operator()(Managed* object) const;
};

template <class T>
using Owned = std::unique_ptr<T, Retire>;

/// Keeps an object's memory allocated, but does not prevent its destruction.
class Pin {
public:
    Pin() = default;
    explicit Pin(const Managed& object) : _object(&object) { ++object._pins; }
    Pin(Pin&& other) noexcept : _object(other._object) { other._object = nullptr; }
    Pin& operator=(Pin&& other) noexcept {
        std::swap(_object, other._object);
        return *this;
    }
    ~Pin();

private:
    const Managed* _object = nullptr;
};

}  // namespace engine
