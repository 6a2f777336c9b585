/*
 * Measures the network's share of a scripted frame while one web socket stays open to a local
 * server that reads and sends no text of its own. In each frame Settle pings that line and waits
 * for the pong, so a round trip between two threads is part of the figure.
 */
#include "net/Web.h"
#include "Tests/Budget.h"
#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <thread>

namespace asio = boost::asio;
using asio::ip::tcp;

/// What a frame of a script costs beside the game's own work: with a socket open, as in the town.
static void PlaySettledFrame(benchmark::State& state) {
    asio::io_context io;
    tcp::acceptor acceptor(io, {asio::ip::make_address("127.0.0.1"), 0});
    std::thread server([&] {
        try {
            boost::beast::websocket::stream<tcp::socket> stream(acceptor.accept());
            stream.next_layer().set_option(tcp::no_delay(true));
            stream.accept();
            for (boost::beast::flat_buffer buffer;; buffer.clear()) stream.read(buffer);
        } catch (const std::exception&) {}
    });
    auto socket = New<WebSocket>(Format("ws://127.0.0.1:{0}/", int(acceptor.local_endpoint().port())));
    auto opened = socket->Open();
    Web::isScripted = true;
    const auto play = [] {
        Web::Update();
        Frame::Step();
        Web::Settle();
    };
    while (!opened.IsDone()) play();
    for (auto _ : state) play();
    socket->Close();
    // Settle carries out the close in here. Only then does the server's read fail and its thread
    // end, which join waits for.
    play();
    Web::isScripted = false;
    server.join();
}
static Budget settledFrame{"a frame of a script, without the game's own", {.work = PlaySettledFrame, .seconds = 0.00004}};
