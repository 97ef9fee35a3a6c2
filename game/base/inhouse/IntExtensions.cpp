/*
 * Draws each character independently and with equal chance from 62 letters and digits.
 */
#include "game/base/inhouse/IntExtensions.h"

#include <random>
#include <stdexcept>
#include <string_view>

namespace Quorvane {

std::string IntExtensions::GetRandomString(int length) {
    static constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    // Must precede the string's construction, where a negative length would turn into a huge size.
    if (length < 1) throw std::invalid_argument("Length must be greater than zero.");
    std::random_device source;  // the system's secure source
    // Both bounds are inclusive, hence the last index, 61.
    std::uniform_int_distribution<size_t> index(0, alphabet.size() - 1);
    std::string text(length, ' ');
    for (char& letter : text) letter = alphabet[index(source)];
    return text;
}

}  // namespace Quorvane
