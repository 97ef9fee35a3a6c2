// The wire format: little-endian, no padding, no tags. One function both reads and writes: a record lists its fields
// once, in wire order.
#pragma once

#include "engine/core/Ref.h"
#include "engine/draw/Color.h"
#include "engine/math/Vector.h"
#include "engine/net/Bytes.h"

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

class NetworkBehaviour;
class NetworkSerializer;
class NetworkSession;

/// Data from a peer is truncated or malformed.
class NetworkOverflow : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A record has a method that passes its fields on: `wire.Fields(id, name, rating);`
template <class T>
concept NetworkRecord = requires(T& record, NetworkSerializer& wire) { record.NetworkSerialize(wire); };

/// Plain values that are copied bytewise.
template <class T>
concept NetworkPlain =
    (std::is_arithmetic_v<T> && !std::same_as<T, bool>) || std::is_enum_v<T> || std::same_as<T, Vector2> ||
    std::same_as<T, Vector3> || std::same_as<T, Vector4> || std::same_as<T, Quaternion> || std::same_as<T, Color>;

class NetworkSerializer {
public:
    /// Appends to these bytes.
    static NetworkSerializer Writing(Bytes& out) { return {&out, {}, nullptr}; }
    /// Reads these bytes. The session finds the networked objects that are referred to.
    static NetworkSerializer Reading(std::span<const uint8_t> in, const NetworkSession* session = nullptr) {
        return {nullptr, in, session};
    }

    bool IsReading() const { return _out == nullptr; }
    size_t BytesLeft() const { return _in.size(); }

    template <class... T>
    void Fields(T&... values) {
        (Field(values), ...);
    }
    /// Writing does not modify its values, so they may be const.
    template <class... T>
    void Write(const T&... values) {
        (Field(const_cast<T&>(values)), ...);
    }

    /// The bytes that a new value takes, which is there if it may be absent.
    template <class T>
    static size_t WireSize() {
        T value{};
        if constexpr (requires { value.emplace(); }) value.emplace();
        Bytes bytes;
        Writing(bytes).Write(value);
        return bytes.size();
    }

    /// The encoding of call arguments: integers are packed, strings and arrays are preceded by a presence byte.
    template <class T>
    void Argument(T& value) {
        if constexpr (std::integral<T> && sizeof(T) > 1) {
            Packed(value);
        } else if constexpr (std::same_as<T, std::string> || isArray<T>) {
            bool isPresent = true;
            Field(isPresent);
            if (isPresent) Field(value);
        } else {
            Field(value);
        }
    }

    /// Small numbers take few bytes, negative ones too.
    template <std::integral T>
    void Packed(T& value) {
        if (IsReading()) {
            uint64_t bits = ReadPacked();
            int64_t number = std::is_signed_v<T> ? int64_t(bits >> 1) ^ -int64_t(bits & 1) : int64_t(bits);
            value = T(number);
            if (int64_t(value) != number) throw NetworkOverflow("A packed number is too large");
        } else if constexpr (std::is_signed_v<T>) {
            WritePacked(uint64_t(value) << 1 ^ uint64_t(int64_t(value) >> 63));
        } else {
            WritePacked(value);
        }
    }

    void Raw(void* data, size_t size);
    /// Splits off the next `size` bytes, to be read separately.
    NetworkSerializer Take(size_t size);
    /// Throws if bytes remain: the two sides disagree on the format.
    void ExpectEnd() const;

private:
    NetworkSerializer(Bytes* out, std::span<const uint8_t> in, const NetworkSession* session)
        : _out(out), _in(in), _session(session) {}

    template <class T>
    static constexpr bool isArray = false;
    template <class T>
    static constexpr bool isArray<std::vector<T>> = true;

    void Field(bool& value);
    void Field(std::string& text);

    template <NetworkPlain T>
    void Field(T& value) {
        Raw(&value, sizeof value);
    }
    template <NetworkRecord T>
    void Field(T& record) {
        record.NetworkSerialize(*this);
    }
    template <class T>
    void Field(std::optional<T>& value) {
        bool isPresent = value.has_value();
        Field(isPresent);
        if (IsReading()) value = isPresent ? std::optional<T>(std::in_place) : std::nullopt;
        if (isPresent) Field(*value);
    }
    template <class T>
    void Field(std::vector<T>& values) {
        int32_t count = int32_t(values.size());
        Field(count);
        count = std::max(count, 0);
        if constexpr (NetworkPlain<T>) {
            if (IsReading()) {
                ExpectBytes(count, sizeof(T));
                values.resize(count);
            }
            Raw(values.data(), count * sizeof(T));
        } else {
            if (IsReading()) {
                ExpectBytes(count, 1);
                values.clear();
            }
            // One by one, so that memory grows with the data received, not with the claimed count.
            for (int32_t i = 0; i < count; ++i) Field(IsReading() ? values.emplace_back() : values[i]);
        }
    }
    /// Read as none when the object doesn't exist here, or isn't shown to the sender.
    template <class T>
    void Field(Ref<T>& object) {
        Ref<NetworkBehaviour> any = object;
        Object(any);
        if (IsReading()) object = any.template As<T>();
    }

    void Object(Ref<NetworkBehaviour>& object);
    void ExpectBytes(uint64_t count, size_t each) const;
    uint64_t ReadPacked();
    void WritePacked(uint64_t bits);

    Bytes* _out;  ///< null when reading
    std::span<const uint8_t> _in;
    const NetworkSession* _session;
};

}  // namespace engine
