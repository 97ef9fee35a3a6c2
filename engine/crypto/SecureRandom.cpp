/*
 * Draws random bytes from OpenSSL and shapes 16 of them into identifiers.
 */
#include "engine/crypto/SecureRandom.h"

#include "engine/text/Hex.h"

#include <openssl/rand.h>

#include <stdexcept>

namespace engine {

std::string SecureRandomBytes(size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(count)) != 1) {
        throw std::runtime_error("The system has no secure random numbers");
    }
    return bytes;
}

std::string NewGuidDigits() {
    std::string bytes = SecureRandomBytes(16);
    bytes[6] = char((bytes[6] & 0x0F) | 0x40);  // version 4: random
    // The variant bits: the 17th digit becomes 8, 9, a or b.
    bytes[8] = char((bytes[8] & 0x3F) | 0x80);
    return ToHex(bytes);
}

std::string NewGuid() {
    std::string guid = NewGuidDigits();
    // Ascending positions that count the dashes already inserted: 13 is 12 digits and one dash.
    for (size_t dash : {8, 13, 18, 23}) guid.insert(dash, 1, '-');
    return guid;
}

}  // namespace engine
