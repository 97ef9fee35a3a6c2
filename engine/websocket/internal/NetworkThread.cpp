/*
 * Runs event loops for sockets, one thread for clients and one for servers, each started on first
 * use. The NetworkThread objects are never freed; at exit a static StopAtExit ends the loop and
 * joins the thread. Other threads use Run to have work done there and to get its exceptions back.
 */
#include "engine/websocket/internal/NetworkThread.h"

#include "engine/core/Log.h"

#include <openssl/ssl.h>
#include <pthread.h>
#include <boost/asio/post.hpp>

#include <future>

namespace engine::detail {

class NetworkThread::StopAtExit {
public:
    explicit StopAtExit(NetworkThread& thread) : _thread(thread) {}

    // Work posted earlier, such as a final close frame, still goes out.
    ~StopAtExit() {
        boost::asio::post(_thread._context, [this] { _thread._context.stop(); });
        _thread._thread.join();
    }

private:
    NetworkThread& _thread;
};

NetworkThread& NetworkThread::ForClients() {
    static auto& thread = *new NetworkThread("WebSockets");
    static StopAtExit stop(thread);
    return thread;
}

NetworkThread& NetworkThread::ForServers() {
    static auto& thread = *new NetworkThread("Server");
    static StopAtExit stop(thread);
    return thread;
}

NetworkThread::NetworkThread(const char* name) : _keepGoing(_context.get_executor()) {
    // Its clean-up at exit is registered here, and thus runs after this thread has ended.
    OPENSSL_init_ssl(0, nullptr);
    // Started last, when the context and its work guard exist. Without the guard, run() would
    // return as soon as it had nothing to do, and Serve would end.
    _thread = std::thread([this] { Serve(); });
    pthread_setname_np(_thread.native_handle(), name);
}

void NetworkThread::Serve() {
    while (!_context.stopped()) {
        try {
            _context.run();
        } catch (const std::exception& error) {
            // An exception from a handler leaves run() without stopping the context, so the loop
            // goes on with the remaining handlers.
            Log::Exception(error, "NetworkThread");
        }
    }
}

void NetworkThread::Run(const std::function<void()>& work) {
    // Waiting for posted work on this very thread would block forever.
    if (_context.get_executor().running_in_this_thread()) return work();
    std::promise<void> done;
    boost::asio::post(_context, [&] {
        try {
            work();
            done.set_value();
        } catch (...) {
            done.set_exception(std::current_exception());
        }
    });
    done.get_future().get();
}

}  // namespace engine::detail
