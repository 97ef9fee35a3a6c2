// Simulates a slow DNS lookup. A test program that includes this (in one file) replaces the system resolver for the
// name "slow.example", and answers only when told to.
#pragma once

#include <dlfcn.h>
#include <netdb.h>

#include <atomic>
#include <chrono>
#include <string_view>
#include <thread>

namespace engine::test {

struct SlowLookup {
    static inline std::atomic<bool> isAsked = false;
    static inline std::atomic<bool> mayAnswer = false;
    static inline std::atomic<bool> hasAnswered = false;
};

}  // namespace engine::test

extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** result) {
    using engine::test::SlowLookup;
    if (host && std::string_view(host) == "slow.example") {
        SlowLookup::isAsked = true;
        for (int i = 0; i < 3000 && !SlowLookup::mayAnswer; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        SlowLookup::hasAnswered = true;
        return EAI_AGAIN;
    }
    static auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return real(host, service, hints, result);
}
