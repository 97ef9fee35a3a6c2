/*
 * Wraps OpenSSL's one-shot functions so that they take and return raw bytes in strings. Both
 * hashes write into a buffer of the largest digest size and cut it to the length that OpenSSL
 * reports, which is 32 bytes for SHA-256.
 */
#include "engine/crypto/Hash.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <stdexcept>

namespace engine {

std::string Sha256(std::string_view bytes) {
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned length = 0;
    auto* out = reinterpret_cast<unsigned char*>(digest.data());
    if (!EVP_Digest(bytes.data(), bytes.size(), out, &length, EVP_sha256(), nullptr)) {
        throw std::runtime_error("SHA-256 is not available");
    }
    digest.resize(length);
    return digest;
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned length = 0;
    auto* in = reinterpret_cast<const unsigned char*>(bytes.data());
    auto* out = reinterpret_cast<unsigned char*>(digest.data());
    if (!HMAC(EVP_sha256(), key.data(), int(key.size()), in, bytes.size(), out, &length)) {
        throw std::runtime_error("HMAC-SHA-256 is not available");
    }
    digest.resize(length);
    return digest;
}

bool EqualSecrets(std::string_view a, std::string_view b) {
    // The sizes are compared first, since CRYPTO_memcmp reads the same number of bytes from both.
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

}  // namespace engine
