// A small HTTP and websocket server for our own programs. It listens on loopback by default.
#pragma once

#include "engine/http/HttpHeaders.h"
#include "engine/websocket/WebSocket.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace engine {

struct ServerRequest {
    std::string method;
    std::string path;                               ///< decoded, without the query
    std::map<std::string, std::string> parameters;  ///< of the query, and the {names} of the route's path
    HttpHeaders headers;
    std::string body;

    /// Empty when there is none.
    std::string Parameter(const std::string& name) const {
        auto place = parameters.find(name);
        return place == parameters.end() ? "" : place->second;
    }
};

struct ServerResponse {
    int status = 200;
    std::string body;
    std::string contentType = "application/json; charset=utf-8";
    HttpHeaders headers;
};

struct ServerSettings {
    std::string address = "127.0.0.1";
    uint16_t port = 0;              ///< 0 picks a free one
    bool runsOnMainThread = false;  ///< handlers run once per frame there; otherwise at once, on a thread of the server
    double idleTimeout = 10;        ///< real seconds for the head of the next request to come in
    double timeout = 30;            ///< real seconds for its body, and for sending the response
    size_t maxHeaderBytes = 16 << 10;
    size_t maxBodyBytes = 8 << 20;
    size_t maxConnections = 1000;
    WebSocketSettings webSockets;
};

class Server {
public:
    using Handler = std::function<ServerResponse(const ServerRequest&)>;
    using SocketHandler = std::function<void(std::unique_ptr<WebSocket>, const ServerRequest&)>;

    explicit Server(ServerSettings settings = {});
    Server(const Server&) = delete;
    ~Server();  ///< ends every connection; no handler runs afterwards

    /// A path may hold {names}, and a last {name...} takes the rest of the path. GET answers HEAD as well.
    void Route(std::string method, std::string path, Handler handler);
    /// The connection lasts as long as its socket is held. Its events are raised where handlers run, and it must
    /// be used and dropped there.
    void RouteSocket(std::string path, SocketHandler handler);

    /// After the routes are set. Throws when the port is taken.
    void Start();
    uint16_t Port() const;

private:
    class Service;
    std::shared_ptr<Service> _service;
};

}  // namespace engine
