/*
 * Runs the lines of web sockets as coroutines on the network's `io`: one reads until the line
 * fails, one empties the queue `leaving`, and others carry out closes and the texts of a script.
 * What is heard collects in `arrived` and the reason for an ending in `end`, both for Web::Update
 * to hand over. Outside a script a text goes straight to the queue; in one it becomes an exchange
 * that lasts until its pong or the end of the line.
 */
#include "net/WebExchange.h"
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/websocket/stream.hpp>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::use_awaitable;

namespace {

asio::awaitable<void> Read(std::shared_ptr<WebLine> line) {
    try {
        for (;;) {
            beast::flat_buffer buffer;
            co_await line->stream->async_read(buffer, use_awaitable);
            line->arrived.push_back(beast::buffers_to_string(buffer.data()));
        }
    } catch (const std::exception& error) {
        // A close by the server arrives as an exception too. The words it gave, such as "closing
        // time", tell more than the error, which stands in when there are none.
        const string reason = line->stream->reason().reason.c_str();
        line->End(reason.empty() ? WebExchange::Reason(error) : reason);
    }
}

asio::awaitable<void> RunClose(std::shared_ptr<WebExchange> exchange) {
    auto line = exchange->line;
    try {
        if (line->isOpen) co_await line->stream->async_close(websocket::close_code::normal, use_awaitable);
    } catch (const std::exception&) {}    // it is gone either way
    line->HangUp();
    exchange->Finish();
}

asio::awaitable<void> WriteAll(std::shared_ptr<WebLine> line) {
    try {
        while (!line->leaving.empty()) {
            co_await line->stream->async_write(asio::buffer(line->leaving.front()), use_awaitable);
            // Only now may the text go, since the write reads from its memory. Until then it also
            // tells Write that a writer is at work.
            line->leaving.pop_front();
        }
    } catch (const std::exception& error) {
        line->leaving.clear();
        line->End(WebExchange::Reason(error));
    }
}

/// In a script a text counts as under way until the server has dealt with it: the pong comes after that.
asio::awaitable<void> RunText(std::shared_ptr<WebExchange> exchange) {
    auto line = exchange->line;
    if (!line->isOpen) {
        exchange->Finish();
        co_return;
    }
    // Set before the write, so that End or HangUp can finish the exchange while the write is still
    // stuck.
    line->waitsForPong = exchange;
    line->leaving.push_back(std::move(exchange->body));
    co_await WriteAll(line);
    if (line->isOpen) line->Ping(exchange->number);
    else exchange->Finish();
}

}    // namespace

asio::awaitable<void> WebLine::Run(std::shared_ptr<WebExchange> exchange) {
    switch (exchange->kind) {
    case WebExchange::Kind::Open: return Open(exchange);
    case WebExchange::Kind::Text: return RunText(exchange);
    default: return RunClose(exchange);
    }
}

WebLine::~WebLine() = default;

void WebLine::LeaveNetwork() {
    stream.reset();
    connection.reset();
}

void WebLine::Begin() {
    isOpen = true;
    asio::co_spawn(WebNetwork::Current().io, Read(shared_from_this()), asio::detached);
}

void WebLine::End(string reason) {
    // The first reason stays: a failed write and the failed read after it both come here.
    if (!end) end = std::move(reason);
    isOpen = false;
    if (auto exchange = std::exchange(waitsForPong, nullptr)) exchange->Finish();
}

void WebLine::HangUp() {
    isOpen = false;
    if (connection) connection->wire.Close();
    if (stream) stream->next_layer().Close();
    if (auto exchange = std::exchange(waitsForPong, nullptr)) exchange->Finish();
}

void WebLine::Write(string text) {
    leaving.push_back(std::move(text));
    // Beast allows one write at a time. Size 1 means that the queue was empty and no writer runs;
    // at 2 the running one gets to this text by itself.
    if (leaving.size() == 1) asio::co_spawn(WebNetwork::Current().io, WriteAll(shared_from_this()), asio::detached);
}

void WebLine::Ping(unsigned long long number) {
    pinged = number;
    const string payload = Text(number);
    stream->async_ping(websocket::ping_data(payload.c_str()), [self = shared_from_this()](beast::error_code error) {
        if (error) self->End(error.message());
    });
}

void WebLine::OnPong(unsigned long long number) {
    ponged = std::max(ponged, number);
    // A late pong for 7 does not finish a text numbered 9.
    if (waitsForPong && ponged >= waitsForPong->number) std::exchange(waitsForPong, nullptr)->Finish();
}

WebSocket::~WebSocket() { Close(); }

bool WebSocket::Send(string text) {
    if (!isOpen) return false;
    if (!Web::isScripted) {
        line->Write(std::move(text));
        return true;
    }
    auto made = std::make_shared<WebExchange>();
    made->kind = WebExchange::Kind::Text;
    made->line = line;
    made->body = std::move(text);
    made->sent = made->body.size();
    WebNetwork::Current().Add(made);
    return true;
}

void WebSocket::Close() {
    auto closing = std::exchange(line, nullptr);
    isOpen = false;
    if (!closing || !WebNetwork::Exists()) return;
    // Keeps Update from calling the handlers for this line. `closing->isOpen` stays as it is, so
    // RunClose can still take leave of the server.
    closing->isUnwanted = true;
    auto made = std::make_shared<WebExchange>();
    made->kind = WebExchange::Kind::Close;
    made->line = closing;
    WebNetwork::Current().Add(made);
}
