// Finds the addresses of a host without blocking the network thread.
#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>

#include <string>
#include <vector>

namespace engine::detail {

/// The system may take longer than anybody has patience, so this happens on a thread that nobody waits for. Throws
/// when the host is unknown or the real seconds are over.
boost::asio::awaitable<std::vector<boost::asio::ip::tcp::endpoint>> LookUpHost(std::string host, uint16_t port,
                                                                               double timeout);

}  // namespace engine::detail
