/*
 * Carries a websocket's bytes over TCP, directly or through TLS. Encrypt puts the TLS layer on top
 * of the connected TCP stream, and from then on Read, Write and TearDown go through it, since each
 * looks whether that layer exists. So Encrypt has to come after connecting and before the first
 * byte of the websocket.
 */
#include "engine/websocket/internal/SocketStream.h"

#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/teardown.hpp>

#include <optional>

namespace engine::detail {

namespace beast = boost::beast;
namespace net = boost::asio;

static net::ssl::context& Certificates() {
    // Shared by all connections and never freed, so that one still open at exit doesn't lose it.
    static auto& context = *[] {
        auto* context = new net::ssl::context(net::ssl::context::tls_client);
        context->set_default_verify_paths();
        context->set_verify_mode(net::ssl::verify_peer);
        return context;
    }();
    return context;
}

// The TLS layer keeps a reference to tcp. On the heap, both stay in place when the SocketStream is
// moved.
struct SocketStream::Layers {
    beast::tcp_stream tcp;
    std::optional<beast::ssl_stream<beast::tcp_stream&>> tls;
};

SocketStream::SocketStream(beast::tcp_stream tcp) : _layers(new Layers{std::move(tcp), std::nullopt}) {}
SocketStream::SocketStream(SocketStream&&) noexcept = default;
SocketStream::~SocketStream() = default;

beast::tcp_stream& SocketStream::Tcp() const { return _layers->tcp; }

net::awaitable<void> SocketStream::Encrypt(std::string host) {
    auto& tls = _layers->tls.emplace(_layers->tcp, Certificates());
    // The context has only the certificate's chain checked; this ties the certificate to the host.
    tls.set_verify_callback(net::ssl::host_name_verification(host));
    // A server with several hosts at one address picks its certificate by this name.
    SSL_set_tlsext_host_name(tls.native_handle(), host.c_str());
    co_await tls.async_handshake(net::ssl::stream_base::client, net::use_awaitable);
}

void SocketStream::Read(const Some<net::mutable_buffer>& buffers, Done done) {
    _layers->tls ? _layers->tls->async_read_some(buffers, std::move(done))
                 : _layers->tcp.async_read_some(buffers, std::move(done));
}
void SocketStream::Write(const Some<net::const_buffer>& buffers, Done done) {
    _layers->tls ? _layers->tls->async_write_some(buffers, std::move(done))
                 : _layers->tcp.async_write_some(buffers, std::move(done));
}
void SocketStream::TearDown(beast::role_type role, Done done) {
    auto finish = [done = std::move(done)](Error error) { done(error, 0); };
    using beast::websocket::async_teardown;
    _layers->tls ? async_teardown(role, *_layers->tls, std::move(finish))
                 : async_teardown(role, _layers->tcp, std::move(finish));
}

}  // namespace engine::detail
