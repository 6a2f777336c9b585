/*
 * Opens a WebSocket from both ends of a shared WebExchange. WebSocket::Open fills it with address,
 * headers and limits, registers it and waits for its answer; WebLine::Open connects, does the
 * handshake and finishes it with status 101 or an error. As either side may have moved on during a
 * wait, both look again before they use the result.
 */
#include "net/WebExchange.h"
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/websocket/stream.hpp>

// How a socket opens. What the library makes of this takes as long to compile as all else that sockets do.

namespace beast = boost::beast;
namespace websocket = beast::websocket;

namespace {

boost::asio::awaitable<void> OpenStream(std::shared_ptr<WebExchange> exchange) {
    auto* line = exchange->line.get();
    auto& stream = *line->stream;
    // In play a dead link is noticed by the stream's own pings. Where time is virtual the game's patience decides.
    if (!Frame::isVirtual) stream.set_option(websocket::stream_base::timeout::suggested(beast::role_type::client));
    else
        stream.set_option(websocket::stream_base::timeout{websocket::stream_base::none(), websocket::stream_base::none(), false});
    stream.set_option(websocket::stream_base::decorator([exchange](websocket::request_type& request) {
        // Replaces a header of the same name that the library has already put in.
        for (auto& [name, value] : exchange->headers) request.set(name, value);
    }));
    // The line owns the stream that keeps this callback, so it is captured as a bare pointer: a
    // shared one would keep the line alive through itself.
    stream.control_callback([line](websocket::frame_type kind, beast::string_view payload) {
        if (kind == websocket::frame_type::pong)
            line->OnPong(ParseNumber<unsigned long long>(string_view(payload.data(), payload.size())).value_or(0));
    });
    stream.read_message_max(exchange->mostBytes);
    co_await stream.async_handshake(exchange->address.HostHeader(), exchange->address.target, boost::asio::use_awaitable);
}

}    // namespace

boost::asio::awaitable<void> WebLine::Open(std::shared_ptr<WebExchange> exchange) {
    auto line = exchange->line;
    try {
        auto connection = exchange->connection = line->connection =
            std::make_shared<WebConnection>(WebNetwork::Current().io, exchange->address);
        co_await connection->wire.Connect(exchange->address.host, exchange->address.port, exchange->address.isSecure);
        // The wire moves into the stream only once it is connected, and OpenStream needs the
        // stream to exist.
        line->stream = std::make_unique<websocket::stream<WebWire, false>>(std::move(connection->wire));
        co_await OpenStream(exchange);
        if (exchange->isFinished) {
            line->HangUp();
            co_return;
        }    // it came too late
        line->Begin();
        exchange->reply.status = 101;
        exchange->Finish();
    } catch (const std::exception& error) { exchange->Finish(error); }
}

Task<bool> WebSocket::Open() {
    Close();
    auto made = std::make_shared<WebExchange>();
    made->kind = WebExchange::Kind::Open;
    try {
        made->GoTo(url, "ws", "wss", headers);
    } catch (const Error& problem) {
        error = problem.message;
        co_return false;
    }
    made->patience = patience;
    made->mostBytes = size_t(64) << 20;
    // The local copy tells after the wait whether the member still means this attempt.
    auto opening = line = made->line = std::make_shared<WebLine>();
    line->socket = this;
    WebNetwork::Current().Add(made);
    WebNetwork::Current().lines.push_back(line);
    {
        WebAnswer answer(made);
        co_await answer;
    }
    error = made->reply.error;
    if (line != opening) co_return false;    // closed, or opened again, meanwhile
    isOpen = error.empty();
    // The member is emptied in the same step, so a failed attempt leaves no line behind, and the
    // line itself learns that nobody wants it.
    if (!isOpen) std::exchange(line, nullptr)->isUnwanted = true;
    co_return isOpen;
}
