// A short string stored inline, such as a room id.
#pragma once

#include "engine/net/NetworkSerializer.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace engine {

// Holds up to 125 bytes and a length in the object itself, with no allocation for the text.
// Construction and reading from the wire both enforce the limit, so View stays inside the array.
class FixedText {
public:
    static constexpr size_t MaxBytes = 125;  ///< of UTF-8

    FixedText() = default;
    /// A longer text is rejected: truncation could make two ids equal.
    FixedText(std::string_view text) : _length(uint16_t(text.size())) {
        if (text.size() > MaxBytes) throw std::length_error("The text has more than 125 bytes: " + std::string(text));
        std::ranges::copy(text, _bytes.begin());
    }
    FixedText(const std::string& text) : FixedText(std::string_view(text)) {}
    FixedText(const char* text) : FixedText(std::string_view(text)) {}

    std::string_view View() const { return {_bytes.data(), _length}; }
    std::string ToString() const { return std::string(View()); }
    bool IsEmpty() const { return _length == 0; }

    // Compares only the bytes in use, since a shorter text read over a longer one leaves the old
    // tail behind.
    friend bool operator==(const FixedText& a, const FixedText& b) { return a.View() == b.View(); }

    void NetworkSerialize(NetworkSerializer& wire) {
        uint16_t length = _length;
        wire.Fields(length);
        // Checked before Raw, which would otherwise write past the array. _length changes only
        // after the bytes are read.
        if (length > MaxBytes) throw NetworkOverflow("A fixed text is too long");
        wire.Raw(_bytes.data(), length);
        if (wire.IsReading()) _length = length;
    }

private:
    uint16_t _length = 0;
    std::array<char, MaxBytes + 1> _bytes{};
};

}  // namespace engine
