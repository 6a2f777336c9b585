#pragma once
#include "core/Core.h"
#include <boost/asio/any_completion_handler.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/beast/core/role.hpp>

/// The bytes of a connection, plain or secure. One class for both: what the library makes of it is compiled once, which
/// takes long enough.
struct WebWire {
    using executor_type = boost::asio::ip::tcp::socket::executor_type;
    using Moved = void(boost::system::error_code, size_t);
    using Ended = void(boost::system::error_code);

    explicit WebWire(boost::asio::io_context& io) : resolver(io), plain(io) {}

    boost::asio::awaitable<void> Connect(string host, string port, bool isSecure);
    void Close();    // whatever it does
    bool IsOpen() { return Socket().is_open(); }
    /// Whether the other side has kept it, too: writing to a dead one succeeds.
    bool IsAlive();

    // What the library asks of a stream.
    executor_type get_executor() { return Socket().get_executor(); }
    template <class Buffers, class Token> auto async_read_some(const Buffers& buffers, Token&& token) {
        return boost::asio::async_initiate<Token, Moved>([this](auto handler, auto parts) {
            Read(std::move(parts), std::move(handler));
        }, token, PartsOf<boost::asio::mutable_buffer>(buffers));
    }
    template <class Buffers, class Token> auto async_write_some(const Buffers& buffers, Token&& token) {
        return boost::asio::async_initiate<Token, Moved>([this](auto handler, auto parts) {
            Write(std::move(parts), std::move(handler));
        }, token, PartsOf<boost::asio::const_buffer>(buffers));
    }
    friend void beast_close_socket(WebWire& wire) { wire.Close(); }
    template <class Handler> friend void async_teardown(boost::beast::role_type role, WebWire& wire, Handler&& handler) {
        wire.End(role, std::forward<Handler>(handler));
    }

private:
    template <class Part, class Buffers> static std::vector<Part> PartsOf(const Buffers& buffers) {
        return {boost::asio::buffer_sequence_begin(buffers), boost::asio::buffer_sequence_end(buffers)};
    }
    boost::asio::ip::tcp::socket& Socket() { return secure ? secure->next_layer() : plain; }
    void Read(std::vector<boost::asio::mutable_buffer> parts, boost::asio::any_completion_handler<Moved> handler);
    void Write(std::vector<boost::asio::const_buffer> parts, boost::asio::any_completion_handler<Moved> handler);
    void End(boost::beast::role_type role, boost::asio::any_completion_handler<Ended> handler);

    boost::asio::ip::tcp::resolver resolver;
    boost::asio::ip::tcp::socket plain;
    optional<boost::asio::ssl::stream<boost::asio::ip::tcp::socket>> secure;
};
