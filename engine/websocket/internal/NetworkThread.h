// A thread that serves sockets. It lives as long as the process, so a connection never outlives its context.
#pragma once

#include <boost/asio/io_context.hpp>

#include <functional>
#include <thread>

namespace engine::detail {

class NetworkThread {
public:
    static NetworkThread& ForClients();
    static NetworkThread& ForServers();

    boost::asio::io_context& Context() { return _context; }

    /// Runs the work on the thread and blocks until it is done.
    void Run(const std::function<void()>& work);

private:
    class StopAtExit;
    explicit NetworkThread(const char* name);
    void Serve();

    boost::asio::io_context _context;
    boost::asio::executor_work_guard<boost::asio::io_context::executor_type> _keepGoing;
    std::thread _thread;
};

}  // namespace engine::detail
