/*
 * Appends a point and the HMAC of the text in hex, and checks it by computing it again.
 */
#include "engine/crypto/SignedText.h"

#include "engine/crypto/Hash.h"
#include "engine/text/Hex.h"

namespace engine {

std::string SignText(std::string_view text, std::string_view key) {
    return std::string(text) + "." + ToHex(HmacSha256(key, text));
}

std::optional<std::string_view> ReadSignedText(std::string_view signedText, std::string_view key) {
    // The text may contain points itself, but the hex digits after the last one don't.
    const size_t point = signedText.rfind('.');
    if (point == std::string_view::npos) return {};
    const std::string_view text = signedText.substr(0, point);
    if (!EqualSecrets(signedText.substr(point + 1), ToHex(HmacSha256(key, text)))) return {};
    return text;
}

}  // namespace engine
