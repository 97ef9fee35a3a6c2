// What is wrong with the address that a program was told to listen on, in words for whoever told it.
#pragma once

#include <cstdint>
#include <string>
#include <system_error>

namespace engine {

/// Throws for 0.0.0.0: it means every address of this machine, but other machines can't call it.
void RequireReachable(const std::string& address);

[[noreturn]] void FailToListen(const char* protocol, const std::string& address, uint16_t port,
                               const std::error_code& reason);

}  // namespace engine
