// A replicated value. Records that may be absent are held as std::optional.
#pragma once

#include "engine/core/Event.h"
#include "engine/net/NetworkField.h"

#include <utility>

namespace engine {

template <class T>
class NetworkVariable final : public NetworkField {
public:
    /// A standalone variable, which works without a network.
    explicit NetworkVariable(T initial = {}) : _value(std::move(initial)) {}

    template <std::derived_from<NetworkBehaviour> Self>
    NetworkVariable(Self& object, std::string_view name, T initial = {}, WrittenBy writer = WrittenBy::Server,
                    IsSound<T> isSound = nullptr)
        : NetworkField(object, name, writer), _value(std::move(initial)), _isSound(isSound) {}

    const T& Value() const { return _value; }

    /// An equal value changes nothing. Otherwise the event is raised here before this returns, and at every reader when
    /// the change arrives there; of several changes in one network tick readers may see only the last.
    void Set(T value) {
        if (value == _value || !MayWrite()) return;
        Replace(std::move(value));
    }

    /// Changes the value in place. Always counts as a change.
    template <class Change>
    void Edit(Change change) {
        if (!MayWrite()) return;
        T value = _value;
        change(value);
        Replace(std::move(value));
    }

    /// With the previous and the current value.
    Event<const T&, const T&>& Changed() { return _changed; }

private:
    size_t WireSize() const override { return NetworkSerializer::WireSize<T>(); }
    void WriteAll(NetworkSerializer& wire) const override { wire.Write(_value); }
    void ReadAll(NetworkSerializer& wire) override { wire.Fields(_value); }
    void WriteChanges(NetworkSerializer& wire) override { wire.Write(_value); }
    void ReadChanges(NetworkSerializer& wire) override {
        T value = _value;
        wire.Fields(value);
        if (_isSound && !_isSound(value)) throw NetworkOverflow("Not a value for " + std::string(Name()));
        Replace(std::move(value));
    }

    void Replace(T value) {
        T previous = std::exchange(_value, std::move(value));
        MarkChanged();
        if (!_changed.HasSubscribers()) return;
        // The handlers get a copy: one of them may write again.
        T current = _value;
        _changed.RaiseGuarded(Name(), previous, current);
    }

    T _value;
    IsSound<T> _isSound = nullptr;
    Event<const T&, const T&> _changed;
};

}  // namespace engine
