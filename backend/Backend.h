// The stand-in for the outside servers, so that the game runs on one machine: configuration files, HTTP API and
// realtime node, on one port. Accounts, saves and friends are kept in one file; presence is not stored.
#pragma once

#include "game/net/contracts/ServerKeys.h"

#include <functional>
#include <map>
#include <memory>

namespace Project::Backend {

struct BackendSettings {
    std::string address = "127.0.0.1";  ///< to listen on
    std::string url;                    ///< the public URL, such as a proxy's; defaults to the listen address
    uint16_t port = 0;                  ///< 0 picks a free one
    std::filesystem::path storage;      ///< the database
    Contracts::ServerKeys keys;
    std::map<std::string, std::string> documents;  ///< of the configuration folder, by their path in it
    std::function<bool(const std::string&)> isBadWord = [](const std::string&) { return false; };
};

/// Serves until it is destroyed. Everything runs in the main thread's frames.
class Backend {
public:
    explicit Backend(const BackendSettings& settings);
    Backend(const Backend&) = delete;
    ~Backend();

    uint16_t Port() const;
    /// The URL given to players.
    const std::string& Url() const;

private:
    struct Parts;
    std::shared_ptr<Parts> _parts;
};

}  // namespace Project::Backend
