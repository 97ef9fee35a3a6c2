/*
 * Moves raw bytes, strings, object references and packed numbers between values and a byte buffer.
 * Writing appends to _out; reading consumes _in from the front and checks the length first, so
 * truncated data throws instead of being read past its end.
 */
#include "engine/net/NetworkSerializer.h"

#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkSession.h"
#include "engine/text/Unicode.h"

#include <bit>
#include <cstring>

namespace engine {

static_assert(std::endian::native == std::endian::little, "Values are copied as they lie in memory");

void NetworkSerializer::Raw(void* data, size_t size) {
    if (!IsReading()) {
        auto* bytes = static_cast<const uint8_t*>(data);
        _out->insert(_out->end(), bytes, bytes + size);
        return;
    }
    ExpectBytes(size, 1);
    if (size) std::memcpy(data, _in.data(), size);
    _in = _in.subspan(size);
}

NetworkSerializer NetworkSerializer::Take(size_t size) {
    ExpectBytes(size, 1);
    NetworkSerializer part = Reading(_in.first(size), _session);
    _in = _in.subspan(size);
    return part;
}

void NetworkSerializer::ExpectBytes(uint64_t count, size_t each) const {
    // Divides because count * each could overflow. With 11 bytes left, 5 two-byte units pass and 6
    // throw.
    if (count > _in.size() / each) throw NetworkOverflow("The data ends before the value does");
}

void NetworkSerializer::ExpectEnd() const {
    if (!_in.empty()) throw NetworkOverflow("The data goes on after its last value");
}

void NetworkSerializer::Field(bool& value) {
    uint8_t byte = IsReading() ? 0 : value;
    Raw(&byte, 1);
    // Any nonzero byte counts as true; copying such a byte straight into a bool would be
    // undefined.
    if (IsReading()) value = byte != 0;
}

void NetworkSerializer::Field(std::string& text) {
    std::u16string units;
    if (!IsReading()) units = ToUtf16(text);
    uint32_t count = uint32_t(units.size());
    Field(count);
    if (IsReading()) {
        // The count is in UTF-16 units. Checking it before the resize keeps a false count from
        // allocating memory.
        ExpectBytes(count, sizeof(char16_t));
        units.resize(count);
    }
    Raw(units.data(), units.size() * sizeof(char16_t));
    if (IsReading()) text = ToUtf8(units);
}

void NetworkSerializer::Object(Ref<NetworkBehaviour>& object) {
    // An id of 0 stands for no object.
    uint32_t id = object && !IsReading() ? object->_id : 0;
    Packed(id);
    if (IsReading()) object = _session ? _session->Resolve(id) : nullptr;
}

// Seven bits per byte, lowest first, with the top bit set while more follow. 300 arrives as 172,
// 2: 44 + (2 << 7). Ten bytes are the most it accepts.
uint64_t NetworkSerializer::ReadPacked() {
    uint64_t bits = 0;
    for (int shift = 0; shift < 64; shift += 7) {
        uint8_t byte;
        Raw(&byte, 1);
        bits |= uint64_t(byte & 127) << shift;
        if (byte < 128) return bits;
    }
    throw NetworkOverflow("A packed number doesn't end");
}

void NetworkSerializer::WritePacked(uint64_t bits) {
    for (; bits > 127; bits >>= 7) _out->push_back(uint8_t(bits | 128));
    _out->push_back(uint8_t(bits));
}

}  // namespace engine
