// A replicated list. Each change is sent and reported individually.
#pragma once

#include "engine/core/Event.h"
#include "engine/net/NetworkField.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

namespace engine {

// The kind travels as its number, so the order is part of the wire format. Clear must stay last,
// because Serialize rejects every number above it.
enum class ListChangeKind : uint8_t { Add, Insert, Remove, Value, Clear };

template <class T>
struct ListChange {
    ListChangeKind kind;
    // For an Add, the size of the list before it; a Clear leaves it at 0.
    uint32_t index = 0;
    // A Remove doesn't carry it on the wire: Apply fills it in from the item that it takes out.
    T value{};     ///< what was added, set or removed
    T previous{};  ///< the value before a set
};

template <class T>
class NetworkList final : public NetworkField {
public:
    /// A standalone list, which works without a network.
    NetworkList() = default;

    template <std::derived_from<NetworkBehaviour> Self>
    NetworkList(Self& object, std::string_view name, WrittenBy writer = WrittenBy::Server)
        : NetworkField(object, name, writer) {}

    /// For a list that clients write, which they can't make longer than `most`.
    template <std::derived_from<NetworkBehaviour> Self>
    NetworkList(Self& object, std::string_view name, size_t most, IsSound<T> isSound)
        : NetworkField(object, name, WrittenBy::Owner), _most(most), _isSound(isSound) {}

    size_t Count() const { return _items.size(); }
    const T& operator[](size_t index) const { return _items.at(index); }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }
    bool Contains(const T& value) const { return std::ranges::find(_items, value) != _items.end(); }

    // Sends the current size as the index, so that Fits on the reading side notices when the two
    // lists differ in length.
    void Add(T value) { Write({ListChangeKind::Add, uint32_t(_items.size()), std::move(value)}); }
    void Insert(size_t index, T value) { Write({ListChangeKind::Insert, uint32_t(index), std::move(value)}); }
    void RemoveAt(size_t index) { Write({ListChangeKind::Remove, uint32_t(index)}); }
    void Clear() { Write({ListChangeKind::Clear}); }
    /// An equal value changes nothing.
    void Set(size_t index, T value) {
        // at() throws on a bad index, so this comparison never reads outside the list.
        if (_items.at(index) == value) return;
        Write({ListChangeKind::Value, uint32_t(index), std::move(value)});
    }

    /// Raised for each change; on the writer, before the write returns. Not raised for a new copy's initial items.
    Event<const ListChange<T>&>& Changed() { return _changed; }

private:
    size_t WireSize() const override { return NetworkSerializer::WireSize<T>(); }
    void WriteAll(NetworkSerializer& wire) const override { wire.Write(_items); }
    void ReadAll(NetworkSerializer& wire) override { wire.Fields(_items); }

    void WriteChanges(NetworkSerializer& wire) override {
        // However often a client changes its list, the others get no more than all of it.
        if (_waitingCount > _items.size() + 1) {
            ForgetChanges();
            AddWaiting({ListChangeKind::Clear});
            // The indices count up from 0, matching the size that the reader's list has after the
            // Clear and each Add.
            for (uint32_t index = 0; index < _items.size(); ++index) {
                AddWaiting({ListChangeKind::Add, index, _items[index]});
            }
        }
        // The encoded changes have no end mark, so the reader needs their count first.
        wire.Packed(_waitingCount);
        wire.Raw(_waiting.data(), _waiting.size());
        ForgetChanges();
    }
    void ForgetChanges() override {
        _waitingCount = 0;
        _waiting.clear();
    }
    // Checks and applies one change at a time, since each index refers to the list as the changes
    // before it left it. When one is rejected, those before it stay applied and their events have
    // been raised.
    void ReadChanges(NetworkSerializer& wire) override {
        uint32_t count;
        wire.Packed(count);
        for (uint32_t i = 0; i < count; ++i) {
            ListChange<T> change{};
            Serialize(wire, change);
            if (!Fits(change)) throw NetworkOverflow("A list change lies outside the list");
            if (_isSound && HasValue(change) && !_isSound(change.value)) {
                throw NetworkOverflow("Not a value for " + std::string(Name()));
            }
            Apply(std::move(change));
        }
    }

    // Serves both directions, so reader and writer can't drift apart. A Clear is one byte; a
    // Remove at index 5 is two, the kind and the packed index.
    static void Serialize(NetworkSerializer& wire, ListChange<T>& change) {
        wire.Fields(change.kind);
        // An enum is read as a plain byte and can hold any number, so it is checked before
        // anything branches on it.
        if (change.kind > ListChangeKind::Clear) throw NetworkOverflow("Unknown kind of list change");
        if (change.kind == ListChangeKind::Clear) return;
        wire.Packed(change.index);
        if (HasValue(change)) wire.Fields(change.value);
    }

    static bool HasValue(const ListChange<T>& change) {
        return change.kind != ListChangeKind::Remove && change.kind != ListChangeKind::Clear;
    }

    // Tests a change against the present size, for local writes and received ones alike. With 3
    // items, Insert takes indices 0 to 3, where 3 appends, while Remove and Value take 0 to 2 and
    // fail on an empty list.
    bool Fits(const ListChange<T>& change) const {
        switch (change.kind) {
            case ListChangeKind::Add: return change.index == _items.size() && _items.size() < _most;
            case ListChangeKind::Insert: return change.index <= _items.size() && _items.size() < _most;
            case ListChangeKind::Clear: return true;
            default: return change.index < _items.size();
        }
    }

    void Write(ListChange<T> change) {
        // The range comes before the permission: a bad index throws for everybody, while a missing
        // permission is only logged and leaves the list as it was.
        if (!Fits(change)) throw std::out_of_range("NetworkList " + std::string(Name()));
        if (MayWrite()) Apply(std::move(change));
    }

    void AddWaiting(ListChange<T> change) {
        auto wire = NetworkSerializer::Writing(_waiting);
        Serialize(wire, change);
        ++_waitingCount;
    }

    // The common path of local and received changes. On a server IsSent holds for any spawned
    // object, so a change read from an owner is queued again for sending.
    void Apply(ListChange<T> change) {
        if (IsSent()) {
            AddWaiting(change);
            MarkChanged();
        }
        // Valid for every kind because Fits has passed; for a Clear it is simply the beginning.
        auto place = _items.begin() + change.index;
        switch (change.kind) {
            case ListChangeKind::Add:
            case ListChangeKind::Insert: _items.insert(place, change.value); break;
            case ListChangeKind::Remove:
                change.value = std::move(*place);
                _items.erase(place);
                break;
            case ListChangeKind::Value: change.previous = std::exchange(*place, change.value); break;
            case ListChangeKind::Clear: _items.clear(); break;
        }
        // Listeners see the list with the change already made.
        _changed.RaiseGuarded(Name(), change);
    }

    std::vector<T> _items;
    // Counts items. Fits applies it to local writes too, so adding to a full list throws.
    size_t _most = std::numeric_limits<size_t>::max();
    IsSound<T> _isSound = nullptr;
    // Already encoded, so a later change to an item doesn't alter what was recorded before.
    Bytes _waiting;  ///< changes not yet sent to readers
    uint32_t _waitingCount = 0;
    Event<const ListChange<T>&> _changed;
};

}  // namespace engine
