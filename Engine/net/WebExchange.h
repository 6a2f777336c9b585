#pragma once
#include "net/Web.h"
#include "net/WebWire.h"
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream_fwd.hpp>

struct WebLine;

struct WebAddress {
    static WebAddress Parse(const string& url, string_view plainScheme, string_view secureScheme);
    string Key() const { return (isSecure ? "s " : "p ") + host + " " + port; }
    string HostHeader() const;

    bool isSecure = false;
    string host, port, target;
};

/// A connection to a server; kept for the next request if the server agrees.
struct WebConnection {
    WebConnection(boost::asio::io_context& io, WebAddress address) : address(std::move(address)), wire(io) {}

    WebAddress address;
    WebWire wire;
    boost::beast::flat_buffer buffer;
    double idleSince = 0;
};

/// What is under way or waits for its turn: a request, or something that a socket does.
struct WebExchange {
    enum class Kind { Request, Open, Text, Close };

    void GoTo(const string& url, string_view plainScheme, string_view secureScheme,
        const Dictionary<string, string>& sent);    // throws if they are wrong
    void Finish(string problem = {});
    void Finish(const std::exception& error) { Finish(Reason(error)); }
    void GiveUp(const string& why);
    static string Reason(const std::exception& error);
    string ToText() const;    // without what is secret or different each time

    Kind kind = Kind::Request;
    unsigned long long number = 0;
    string method, body;
    bool isPacked = false;    // the body
    WebAddress address;
    Dictionary<string, string> headers;
    float patience = 20;
    size_t mostBytes = 0;

    WebReply reply;
    std::shared_ptr<WebConnection> connection;
    std::shared_ptr<WebLine> line;
    double startedAt = 0;
    bool isStarted = false;
    bool isHeld = false;    // the server has said that it will take its time
    bool isFinished = false;
    size_t sent = 0, received = 0, expected = 0;

    Ref<Core::Strand> strand;    // who waits for it
    std::coroutine_handle<> innermost;
};

/// The network side of a WebSocket.
struct WebLine : std::enable_shared_from_this<WebLine> {
    ~WebLine();
    static boost::asio::awaitable<void> Run(std::shared_ptr<WebExchange> exchange);    // opens it, sends a text, closes it
    static boost::asio::awaitable<void> Open(std::shared_ptr<WebExchange> exchange);
    void Begin();
    void End(string reason);
    void HangUp();
    void Write(string text);
    void Ping(unsigned long long number);
    void OnPong(unsigned long long number);
    void LeaveNetwork();

    Weak<WebSocket> socket;
    std::shared_ptr<WebConnection> connection;                                  // only while it opens
    std::unique_ptr<boost::beast::websocket::stream<WebWire, false>> stream;    // false: texts are never compressed
    bool isOpen = false;
    bool isUnwanted = false;    // the game has closed it
    optional<string> end;
    std::deque<string> arrived;
    std::deque<string> leaving;
    unsigned long long pinged = 0, ponged = 0;
    std::shared_ptr<WebExchange> waitsForPong;
};

/// All that is under way in one game.
struct WebNetwork {
    static WebNetwork& Current();
    static bool Exists();
    ~WebNetwork();

    void Add(std::shared_ptr<WebExchange> exchange);
    void Begin();
    void Run();
    bool HasWork() const;
    std::shared_ptr<WebConnection> Take(const WebAddress& address);
    void Keep(const std::shared_ptr<WebConnection>& connection);

    boost::asio::io_context io{1};
    boost::asio::executor_work_guard<boost::asio::io_context::executor_type> work{
        io.get_executor()};    // without work the loop would stop for good
    std::vector<std::shared_ptr<WebExchange>> waiting, running;
    std::vector<std::shared_ptr<WebConnection>> idle;
    std::set<string> unpacking;                        // servers that have said so, by address
    std::optional<boost::asio::thread_pool> packer;    // made when it is needed
    std::vector<std::shared_ptr<WebLine>> lines;
    unsigned long long lastNumber = 0;
};

/// Waits for an exchange, and gives it up when nobody waits any longer.
struct WebAnswer {
    explicit WebAnswer(std::shared_ptr<WebExchange> exchange) : exchange(std::move(exchange)) {}
    WebAnswer(const WebAnswer&) = delete;
    ~WebAnswer() {
        if (exchange->strand) {
            exchange->strand = nullptr;
            exchange->GiveUp("cancelled");
        }
    }
    bool await_ready() const { return false; }
    template <class P> void await_suspend(std::coroutine_handle<P> handle) {
        exchange->strand = handle.promise().strand;
        exchange->strand->isRunning = false;
        exchange->innermost = handle;
    }
    void await_resume() const {}
    std::shared_ptr<WebExchange> exchange;
};
