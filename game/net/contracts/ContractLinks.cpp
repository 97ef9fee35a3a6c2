/*
 * Maps each link to fixed strings: its name and its version folder. The views point to literals,
 * so they stay valid for the whole run.
 */
#include "game/net/contracts/ContractLinks.h"

#include <stdexcept>

namespace Project::Contracts {

std::string_view ContractLinks::Name(ContractLink link) {
    switch (link) {
        case ContractLink::ClientNode: return "client-node";
        case ContractLink::GsNode: return "gs-node";
        case ContractLink::ClientApi: return "client-api";
        case ContractLink::GsApi: return "gs-api";
        case ContractLink::NodeApi: return "node-api";
        case ContractLink::Unknown: break;
    }
    // Reached by Unknown and by values outside the enum; with no default case, compilers can warn
    // about a link missing from the switch.
    throw std::out_of_range("link");
}

std::string_view ContractLinks::VersionFolder(ContractLink link) {
    switch (link) {
        case ContractLink::ClientNode:
        case ContractLink::GsNode: return "1";
        case ContractLink::ClientApi:
        case ContractLink::GsApi:
        case ContractLink::NodeApi: return "v1";
        case ContractLink::Unknown: break;
    }
    throw std::out_of_range("link");
}

}  // namespace Project::Contracts
