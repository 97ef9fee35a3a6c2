/*
 * Converts bytes to pairs of hexadecimal digits, high half first, and back.
 */
#include "engine/text/Hex.h"

#include <charconv>

namespace engine {

std::string ToHex(std::string_view bytes) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    // Unsigned, so that bytes from 0x80 up don't give a negative index.
    for (unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::optional<std::string> FromHex(std::string_view digits) {
    if (digits.size() % 2 != 0) return {};
    std::string bytes;
    for (size_t i = 0; i < digits.size(); i += 2) {
        const char* pair = digits.data() + i;
        uint8_t byte = 0;
        auto [end, error] = std::from_chars(pair, pair + 2, byte, 16);
        // Parsing must use up both characters: "0x" stops after the 0 and is refused.
        if (error != std::errc() || end != pair + 2) return {};
        bytes += char(byte);
    }
    return bytes;
}

}  // namespace engine
