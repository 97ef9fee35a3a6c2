// A websocket server with TLS, and its certificate.
#pragma once

#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <string>
#include <thread>

namespace engine::test {

namespace beast = boost::beast;
namespace net = boost::asio;

/// Writes a certificate for "localhost" and its key into one file.
inline void WriteCertificate(const std::string& path) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_set_version(certificate, 2);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
    X509_add_ext(certificate, names, -1);
    X509_sign(certificate, key, EVP_sha256());
    FILE* file = fopen(path.c_str(), "w");
    PEM_write_X509(file, certificate);
    PEM_write_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
    fclose(file);
    X509_EXTENSION_free(names);
    X509_free(certificate);
    EVP_PKEY_free(key);
}

/// Greets one client and closes.
class EncryptedServer {
public:
    explicit EncryptedServer(const std::string& certificate) {
        _tls.use_certificate_file(certificate, net::ssl::context::pem);
        _tls.use_private_key_file(certificate, net::ssl::context::pem);
        _thread = std::thread([this] {
            try {
                beast::websocket::stream<beast::ssl_stream<net::ip::tcp::socket>> socket(_acceptor.accept(), _tls);
                socket.next_layer().handshake(net::ssl::stream_base::server);
                socket.accept();
                socket.write(net::buffer("hello", 5));
                socket.close(beast::websocket::close_code::normal);
            } catch (const std::exception&) {  // the client rejected the certificate
            }
        });
    }
    ~EncryptedServer() { _thread.join(); }

    uint16_t Port() const { return _acceptor.local_endpoint().port(); }

private:
    net::io_context _context;
    net::ip::tcp::acceptor _acceptor{_context, {net::ip::address_v4::loopback(), 0}};
    net::ssl::context _tls{net::ssl::context::tls_server};
    std::thread _thread;
};

}  // namespace engine::test
