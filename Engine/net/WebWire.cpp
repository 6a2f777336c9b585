/*
 * Connects a socket to a host, wraps it in TLS when asked, and then passes reads, writes and
 * teardown to whichever stream is in use. Connect comes first, because it decides whether `secure`
 * is filled, and the forwarding methods go by that alone. The TLS settings and the accepted
 * certificate fingerprints are shared by all connections of the process.
 */
#include "net/WebWire.h"
#include "net/Web.h"
#include <boost/asio/connect.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/teardown.hpp>
#include <openssl/x509.h>
#include <sys/socket.h>

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::use_awaitable;

namespace {

asio::ssl::context& Tls() {
    // Built by the first secure connection and shared by later ones. The options leave TLS 1.2 and
    // newer.
    static auto made = [] {
        asio::ssl::context tls(asio::ssl::context::tls_client);
        boost::system::error_code ignored;
        tls.set_default_verify_paths(ignored);
        tls.set_options(asio::ssl::context::no_sslv2 | asio::ssl::context::no_sslv3 | asio::ssl::context::no_tlsv1 |
                        asio::ssl::context::no_tlsv1_1);
        return tls;
    }();
    return made;
}

std::unordered_set<string>& TrustedCertificates() {
    static std::unordered_set<string> trusted;
    return trusted;
}

// Only depth 0, the server's own certificate, can match. Its SHA-256 digest becomes 64 lower-case
// hex digits, the form that Web::Trust stores: "AB:0F" is kept there as "ab0f".
bool IsTrusted(asio::ssl::verify_context& context) {
    auto* store = context.native_handle();
    auto* certificate = X509_STORE_CTX_get_current_cert(store);
    if (!certificate || X509_STORE_CTX_get_error_depth(store) != 0) return false;
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (!X509_digest(certificate, EVP_sha256(), digest, &length)) return false;
    string text;
    for (unsigned i = 0; i < length; ++i) text += Format("{0:x2}", int(digest[i]));
    return TrustedCertificates().contains(text);
}

}    // namespace

void Web::Trust(const string& fingerprint) { TrustedCertificates().insert(ToLower(Replace(fingerprint, ":", ""))); }

asio::awaitable<void> WebWire::Connect(string host, string port, bool isSecure) {
    boost::system::error_code isName;
    const auto number = asio::ip::make_address(host, isName);
    if (!isName) co_await plain.async_connect({number, ParseNumber<unsigned short>(port).value_or(0)}, use_awaitable);
    else co_await asio::async_connect(plain, co_await resolver.async_resolve(host, port, use_awaitable), use_awaitable);
    plain.set_option(asio::ip::tcp::no_delay(true));
    if (!isSecure) co_return;
    secure.emplace(std::move(plain), Tls());
    // The handshake carries this name, so it is set before; a literal address is not a name and is
    // left out.
    if (isName) SSL_set_tlsext_host_name(secure->native_handle(), host.c_str());
    secure->set_verify_mode(asio::ssl::verify_peer);
    // A matching fingerprint is accepted even where the library's own check failed; otherwise the
    // chain must be good and the certificate must fit `host`.
    secure->set_verify_callback([check = asio::ssl::host_name_verification(host)](bool isGood,
                                    asio::ssl::verify_context& context) { return IsTrusted(context) || check(isGood, context); });
    co_await secure->async_handshake(asio::ssl::stream_base::client, use_awaitable);
}

void WebWire::Close() {
    boost::system::error_code ignored;
    resolver.cancel();
    Socket().close(ignored);
}

bool WebWire::IsAlive() {
    char byte;
    // Peeks, so nothing is consumed. Only "nothing to read yet" counts as alive: 0 means that the
    // other side has closed, and a waiting byte counts as dead, too.
    return recv(Socket().native_handle(), &byte, 1, MSG_PEEK | MSG_DONTWAIT) < 0 && (errno == EAGAIN || errno == EWOULDBLOCK);
}

void WebWire::Read(std::vector<asio::mutable_buffer> parts, asio::any_completion_handler<Moved> handler) {
    if (secure) secure->async_read_some(parts, std::move(handler));
    else plain.async_read_some(parts, std::move(handler));
}

void WebWire::Write(std::vector<asio::const_buffer> parts, asio::any_completion_handler<Moved> handler) {
    if (secure) secure->async_write_some(parts, std::move(handler));
    else plain.async_write_some(parts, std::move(handler));
}

void WebWire::End(beast::role_type role, asio::any_completion_handler<Ended> handler) {
    auto ended = [handler = std::move(handler)](boost::system::error_code error) mutable { std::move(handler)(error); };
    if (secure) beast::async_teardown(role, *secure, std::move(ended));
    else beast::websocket::async_teardown(role, plain, std::move(ended));
}
