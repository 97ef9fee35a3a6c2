// Plain TCP on 127.0.0.1, for peers that do not keep to their protocol.
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <string_view>
#include <thread>
#include <utility>

namespace engine::test {

// Wraps a blocking TCP socket that it owns and closes, with helpers to send any bytes, read up to
// a given text and end the connection politely or abruptly. To and ToWebSocket connect as a
// client, while RawPeer accepts connections and hands them to a callback on its thread. Reads give
// up after ten seconds without data, so a silent peer can't hang a test forever.
class RawConnection {
public:
    explicit RawConnection(int socket) : _socket(socket) {
        timeval limit{.tv_sec = 10, .tv_usec = 0};
        setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
    }
    // The -1 keeps the destructor of the moved-from object from closing the socket that now
    // belongs to this one.
    RawConnection(RawConnection&& other) noexcept : _socket(std::exchange(other._socket, -1)) {}
    ~RawConnection() { Close(); }

    static RawConnection To(int port) {
        sockaddr_in address = Loopback(port);
        int socket = ::socket(AF_INET, SOCK_STREAM, 0);
        if (connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) std::abort();
        return RawConnection(socket);
    }
    /// The handshake is done; frames are up to the caller.
    static RawConnection ToWebSocket(int port, const std::function<void()>& whileWaiting = [] {}) {
        RawConnection connection = To(port);
        connection.Send(
            "GET / HTTP/1.1\r\nHost: here\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
            "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n");
        // Runs between the request and the blocking read, so a server that is driven by the
        // calling thread gets a chance to answer.
        whileWaiting();
        connection.ReadUntil("\r\n\r\n");
        return connection;
    }
    static sockaddr_in Loopback(int port) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return address;
    }

    /// False when the other side is gone.
    bool Send(std::string_view bytes) {
        while (!bytes.empty()) {
            // May accept just a part, so the loop sends the rest. MSG_NOSIGNAL makes a closed
            // connection an error here instead of a SIGPIPE that would end the process.
            ssize_t sent = send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            if (sent <= 0) return false;
            bytes.remove_prefix(static_cast<size_t>(sent));
        }
        return true;
    }

    /// Reads until this text has come, or to the end of the connection.
    std::string ReadUntil(std::string_view end) {
        std::string received;
        char chunk[4096];
        // An empty text would be found at once, so it is taken to mean reading to the end, as
        // ReadAll does.
        while (end.empty() || received.find(end) == std::string::npos) {
            ssize_t size = recv(_socket, chunk, sizeof chunk, 0);
            if (size <= 0) break;
            received.append(chunk, static_cast<size_t>(size));
        }
        return received;
    }
    std::string ReadAll() { return ReadUntil(""); }

    /// Half-closes: stops sending, but still receives.
    void EndSending() { shutdown(_socket, SHUT_WR); }

    /// Ends the connection so that the peer's next write fails.
    void Reset() {
        // Lingering for zero seconds makes close send a reset instead of the normal end of stream,
        // and discards unsent data.
        const linger none{.l_onoff = 1, .l_linger = 0};
        setsockopt(_socket, SOL_SOCKET, SO_LINGER, &none, sizeof none);
        Close();
    }

    void Close() {
        if (_socket >= 0) close(_socket);
        _socket = -1;
    }

private:
    int _socket;
};

/// Serves connections one after the other on a thread of its own.
class RawPeer {
public:
    explicit RawPeer(std::function<void(RawConnection&)> serve) {
        _listener = socket(AF_INET, SOCK_STREAM, 0);
        // Port 0 lets the system pick a free one; getsockname below finds out which.
        sockaddr_in address = RawConnection::Loopback(0);
        socklen_t size = sizeof address;
        if (bind(_listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(_listener, 16) != 0) {
            std::abort();
        }
        getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        _thread = std::thread([this, serve = std::move(serve)] {
            for (int socket; (socket = accept(_listener, nullptr, nullptr)) >= 0;) {
                // Closes when serve returns, before the next accept; meanwhile other clients wait
                // in the backlog.
                RawConnection connection(socket);
                serve(connection);
            }
        });
    }
    ~RawPeer() {
        // Makes the blocked accept fail, which ends the thread's loop. The listener is closed
        // after the join, so that the thread never uses a descriptor that is already closed.
        shutdown(_listener, SHUT_RDWR);
        _thread.join();
        close(_listener);
    }

    int port = 0;

private:
    int _listener;
    std::thread _thread;
};

}  // namespace engine::test
