// What can be destroyed while others still refer to it. Each object has a slot and a generation that name it
// for good; its memory outlives its destruction while a suspended coroutine of its own still needs it.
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

/// Ends an object's life: every reference reads as none from here on, and the memory goes with the last pin.
struct Retire {
    void operator()(Managed* object) const;
};

template <class T>
using Owned = std::unique_ptr<T, Retire>;

/// Keeps the memory of an object, not its life.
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
