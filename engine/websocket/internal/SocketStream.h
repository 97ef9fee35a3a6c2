// A plain or an encrypted connection behind one type: the templates that read and write websockets are large, and
// compiling them once is enough.
#pragma once

#include <boost/asio/any_io_executor.hpp>
#include <boost/asio/async_result.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/buffer.hpp>
#include <boost/beast/core/role.hpp>
#include <boost/beast/core/tcp_stream.hpp>

#include <array>
#include <functional>
#include <memory>
#include <string>

namespace engine::detail {

class SocketStream {
public:
    using executor_type = boost::asio::any_io_executor;
    using Error = boost::beast::error_code;
    using Done = std::function<void(Error, size_t)>;

    explicit SocketStream(boost::beast::tcp_stream tcp);
    SocketStream(SocketStream&&) noexcept;
    ~SocketStream();

    executor_type get_executor() { return Tcp().get_executor(); }
    boost::beast::tcp_stream& Tcp() const;

    /// Everything after this is encrypted. The server has to prove that it is the host.
    boost::asio::awaitable<void> Encrypt(std::string host);

    template <class Buffers, class Token>
    auto async_read_some(const Buffers& buffers, Token&& token) {
        auto start = [this](auto handler, const Buffers& buffers) {
            Read(FirstOf<boost::asio::mutable_buffer>(buffers), Erased(std::move(handler)));
        };
        return boost::asio::async_initiate<Token, void(Error, size_t)>(start, token, buffers);
    }
    template <class Buffers, class Token>
    auto async_write_some(const Buffers& buffers, Token&& token) {
        auto start = [this](auto handler, const Buffers& buffers) {
            Write(FirstOf<boost::asio::const_buffer>(buffers), Erased(std::move(handler)));
        };
        return boost::asio::async_initiate<Token, void(Error, size_t)>(start, token, buffers);
    }

    // How websockets end a connection.
    template <class Handler>
    friend void async_teardown(boost::beast::role_type role, SocketStream& stream, Handler&& handler) {
        auto done = Erased([kept = std::forward<Handler>(handler)](Error error, size_t) mutable { kept(error); });
        stream.TearDown(role, std::move(done));
    }
    friend void beast_close_socket(SocketStream& stream) { stream.Tcp().close(); }

private:
    /// A frame's header and its content fit in; a longer sequence takes several calls.
    template <class Buffer>
    using Some = std::array<Buffer, 4>;

    template <class Buffer, class Buffers>
    static Some<Buffer> FirstOf(const Buffers& buffers) {
        Some<Buffer> some;
        size_t count = 0;
        for (auto place = boost::asio::buffer_sequence_begin(buffers);
             place != boost::asio::buffer_sequence_end(buffers) && count < some.size(); ++place) {
            if (const Buffer buffer = *place; buffer.size() > 0) some[count++] = buffer;
        }
        return some;
    }
    template <class Handler>
    static Done Erased(Handler handler) {
        return
            [kept = std::make_shared<Handler>(std::move(handler))](Error error, size_t size) { (*kept)(error, size); };
    }

    void Read(const Some<boost::asio::mutable_buffer>& buffers, Done done);
    void Write(const Some<boost::asio::const_buffer>& buffers, Done done);
    void TearDown(boost::beast::role_type role, Done done);

    struct Layers;
    std::unique_ptr<Layers> _layers;
};

}  // namespace engine::detail
