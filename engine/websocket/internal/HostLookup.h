// Resolves a host name without blocking the network thread.
#pragma once

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>

#include <string>
#include <vector>

namespace engine::detail {

/// IPv4 addresses first. The system resolver can block for very long, so this runs on a detached thread. Throws when
/// the host is unknown or the timeout (in real seconds) expires.
boost::asio::awaitable<std::vector<boost::asio::ip::tcp::endpoint>> LookUpHost(std::string host, uint16_t port,
                                                                               double timeout);

}  // namespace engine::detail
