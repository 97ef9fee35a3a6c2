// The secrets of our servers, in a file that only its owner can read. The backend makes the keys that the file lacks
// when it first starts; its game servers read the same file.
#pragma once

#include <boost/describe/class.hpp>

#include <filesystem>
#include <string>

namespace Project::Contracts {

struct ServerKeys {
    std::string accessTokens;  ///< signs players' access tokens
    std::string tickets;       ///< signs the tickets of seats
    std::string gameServers;   ///< authenticates game servers to the node and the HTTP server
    std::string service;       ///< authenticates the backend's operator

    /// Throws if the file cannot be read or written, or holds something else.
    static ServerKeys Load(const std::filesystem::path& file);
};
BOOST_DESCRIBE_STRUCT(ServerKeys, (), (accessTokens, tickets, gameServers, service))

}  // namespace Project::Contracts
