/*
 * Turns the reasons why a server can't listen into exceptions whose text names the address and,
 * for the common cases, what to do about it.
 */
#include "engine/server/ListenAddress.h"

#include <fmt/format.h>

#include <stdexcept>

namespace engine {

void RequireReachable(const std::string& address) {
    if (address != "0.0.0.0") return;
    throw std::runtime_error("Players can't reach 0.0.0.0: name one of the addresses that `hostname -I` lists");
}

void FailToListen(const char* protocol, const std::string& address, uint16_t port, const std::error_code& reason) {
    // Comparing with std::errc matches by meaning, so system codes from Boost fit too once
    // converted. Text that is no address ends up here when parsing it fails.
    if (reason == std::errc::invalid_argument) {
        throw std::runtime_error(fmt::format("{} is not an IPv4 address, such as 192.168.1.20", address));
    }
    if (reason == std::errc::address_not_available) {
        throw std::runtime_error(
            fmt::format("{} is not an address of this machine: name one of those that `hostname -I` lists", address));
    }
    if (reason == std::errc::address_in_use) {
        throw std::runtime_error(
            fmt::format("Another program uses {} port {} of {}: end it first", protocol, port, address));
    }
    // Each path ends in a throw, as [[noreturn]] requires.
    throw std::runtime_error(
        fmt::format("{} port {} of {} can't be opened: {}", protocol, port, address, reason.message()));
}

}  // namespace engine
