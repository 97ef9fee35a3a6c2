// The links between the programs, each with its own set of messages.
#pragma once

#include <boost/describe/enum.hpp>

#include <string_view>

namespace Project::Contracts {

enum class ContractLink { Unknown, ClientNode, GsNode, ClientApi, GsApi, NodeApi };
BOOST_DESCRIBE_ENUM(ContractLink, Unknown, ClientNode, GsNode, ClientApi, GsApi, NodeApi)

/// The versions that this build speaks.
struct ProtocolVersions {
    static constexpr int Session = 1;     ///< client and node
    static constexpr int GameServer = 1;  ///< game server and node
    static constexpr int Ticket = 1;
};

/// Where the node listens for websockets, below its address.
struct NodePaths {
    static constexpr const char* Clients = "/node";
    static constexpr const char* GameServers = "/gs";

    /// The node is hosted beside the rest of the backend: ws://... for http://..., and wss://... for https://...
    static std::string UrlBeside(const std::string& apiUrl, const char* path) {
        return "ws" + apiUrl.substr(std::min<size_t>(4, apiUrl.size())) + path;
    }
};

struct ContractLinks {
    /// Both throw std::out_of_range for an unknown link.
    static std::string_view Name(ContractLink link);
    static std::string_view VersionFolder(ContractLink link);
};

}  // namespace Project::Contracts
