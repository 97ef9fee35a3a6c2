// A weak reference to a managed object. It reads as null once the object is destroyed, keeps its identity as a map key,
// and throws when dereferenced while null.
#pragma once

#include "engine/core/Errors.h"
#include "engine/core/Managed.h"
#include "engine/core/TypeName.h"

#include <concepts>
#include <functional>

namespace engine {

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T& object) : Ref(&object) {}

    /// T may also be an interface that a managed object implements.
    Ref(T* object) {
        if (!object) return;
        const Managed* managed;
        if constexpr (std::derived_from<T, Managed>) {
            managed = object;
        } else {
            managed = dynamic_cast<const Managed*>(object);
        }
        if (!managed) return;
        _object = object;
        _slot = managed->Slot();
        _generation = managed->Generation();
    }

    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : _object(other._object), _slot(other._slot), _generation(other._generation) {}

    explicit operator bool() const { return Managed::IsCurrent(_slot, _generation); }

    /// The object, or null when there is none any more.
    T* Get() const { return *this ? _object : nullptr; }

    T& operator*() const {
        if (!*this) throw MissingReference(ShortTypeName<T>());
        return *_object;
    }
    T* operator->() const { return &**this; }

    /// Dynamic cast; null when the object is not of that type.
    template <class U>
    Ref<U> As() const {
        return Ref<U>(dynamic_cast<U*>(Get()));
    }

    /// Same identity, whether the object still lives or not.
    friend bool operator==(const Ref& a, const Ref& b) { return a._slot == b._slot && a._generation == b._generation; }
    /// Comparing with nullptr tests whether the object is alive.
    friend bool operator==(const Ref& ref, std::nullptr_t) { return !ref; }

    size_t Hash() const { return std::hash<uint64_t>{}(uint64_t{_generation} << 32 | _slot); }

private:
    template <class U>
    friend class Ref;

    T* _object = nullptr;
    uint32_t _slot = 0;
    uint32_t _generation = 0;
};

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    size_t operator()(const engine::Ref<T>& ref) const { return ref.Hash(); }
};
