/*
 * Answers the agent's HTTP requests on the loopback address, on threads separate from the game's.
 * TryStart opens the socket and starts a detached accepting thread, which starts a detached Serve
 * thread for each connection. Nobody joins these threads, so they share ownership of the Listener
 * with the server object. Stop raises a flag first and then shuts the socket down, which wakes the
 * accepting thread to see the flag.
 */
#include "game/testing/bridge/BridgeServer.h"

#include "engine/core/Log.h"
#include "game/testing/bridge/BridgeConnection.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <pthread.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <system_error>
#include <thread>

/// Lives as long as a thread needs it.
struct BridgeServer::Listener {
    int socket = -1;
    Handler handle;
    // Lets the threads tell an intended stop from a failure, so it must be set before the
    // shutdown.
    std::atomic<bool> isStopping = false;

    // Runs once the last owner lets go. Closing the socket sooner would let the system give its
    // number to another file while the accepting thread still uses it.
    ~Listener() {
        if (socket >= 0) close(socket);
    }
};

// With firstPort 8000 and 3 attempts, the ports 8000 to 8002 are tried. A failed attempt drops its
// listener, which closes that socket, and the handler is copied each time so that the next attempt
// still has it.
std::unique_ptr<BridgeServer> BridgeServer::TryStart(int firstPort, int attempts, Handler handle) {
    for (int port = firstPort; port < firstPort + attempts; ++port) {
        auto listener = std::make_shared<Listener>();
        listener->handle = handle;
        listener->socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        const int on = 1;
        // Lets a new run bind the port despite recently closed connections.
        setsockopt(listener->socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(uint16_t(port));
        if (bind(listener->socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) continue;
        if (listen(listener->socket, SOMAXCONN) != 0) continue;

        std::thread([listener] { Accept(listener); }).detach();
        return std::unique_ptr<BridgeServer>(new BridgeServer(port, listener));
    }
    return nullptr;
}

void BridgeServer::Stop() {
    // A repeated call returns here, such as the destructor's after an explicit Stop.
    if (_listener->isStopping.exchange(true)) return;
    shutdown(_listener->socket, SHUT_RDWR);  // ends the wait for a connection
}

void BridgeServer::Accept(const std::shared_ptr<Listener>& listener) {
    pthread_setname_np(pthread_self(), "AgentBridge");
    while (!listener->isStopping) {
        const int connection = accept4(listener->socket, nullptr, nullptr, SOCK_CLOEXEC);
        try {
            if (connection < 0) throw std::system_error(errno, std::generic_category());
            // The thread's copy of the pointer keeps the listener alive for Serve, which takes
            // only a reference.
            std::thread([listener, connection] { Serve(connection, *listener); }).detach();
        } catch (const std::system_error& error) {
            // Reached with an open connection when its thread could not be started, so no one else
            // would close it.
            if (connection >= 0) close(connection);
            if (listener->isStopping) return;
            engine::Log::Warning("[AgentBridge] accept: {}", error.what());
            // Keeps a lasting failure, such as running out of descriptors, from turning into a
            // busy loop.
            std::this_thread::sleep_for(std::chrono::milliseconds(200));
        }
    }
}

// The inner try turns a handler's failure into an answer, and the outer one logs failures of the
// connection itself.
void BridgeServer::Serve(int socket, const Listener& listener) {
    pthread_setname_np(pthread_self(), "AgentBridge req");
    const BridgeConnection connection(socket);
    try {
        BridgeResponse response;
        try {
            if (auto request = connection.ReadRequest()) {
                // Refers to the local connection, so the callback must not be used after Serve
                // returns.
                request->clientGone = [&connection] { return connection.IsClosed(); };
                response = listener.handle(*request);
            } else {
                response = BridgeResponse::Error(400, "не HTTP-запрос");
            }
        } catch (const std::system_error&) {
            throw;  // of the connection: nobody would read an answer
        } catch (...) {
            response = BridgeResponse::Error(std::current_exception());
        }
        connection.Write(response);
    } catch (const std::exception& error) {
        if (!listener.isStopping) engine::Log::Warning("[AgentBridge] соединение: {}", error.what());
    }
}
