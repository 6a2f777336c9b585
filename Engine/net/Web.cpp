#include "net/Web.h"
#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <openssl/x509.h>
#include <sys/socket.h>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::use_awaitable;
using asio::ip::tcp;
using Secure = asio::ssl::stream<tcp::socket>;

namespace {

constexpr int MostAtOnce = 4;
constexpr float IdlePatience = 30;                   // a connection unused for longer may be dead without saying so
constexpr auto LongestSettle = std::chrono::minutes(1);

struct Address {
    bool isSecure = false;
    string host, port, target;

    string Key() const { return (isSecure ? "s " : "p ") + host + " " + port; }
    string HostHeader() const {
        const string name = host.find(':') == string::npos ? host : "[" + host + "]";
        return port == (isSecure ? "443" : "80") ? name : name + ":" + port;
    }

    static Address Parse(const string& url, string_view plainScheme, string_view secureScheme) {
        Address address;
        const size_t colon = url.find("://");
        const string scheme = ToLower(url.substr(0, std::min(colon, url.size()))), shown = url.substr(0, url.find('?'));      // what follows may be a secret
        if (colon == string::npos || (scheme != plainScheme && scheme != secureScheme))
            throw Error("\"{0}\" is no address: it has to begin with {1}:// or {2}://", shown, plainScheme, secureScheme);
        for (unsigned char sign : url)
            if (sign <= ' ' || sign == 127) throw Error("the address \"{0}\" has a blank or control character in it", shown);
        address.isSecure = scheme == secureScheme;
        const size_t start = colon + 3, end = std::min(url.find_first_of("/?#", start), url.size());
        string place = url.substr(start, end - start);
        address.target = url.substr(end, url.find('#', end) - end);
        if (!address.target.starts_with('/')) address.target = "/" + address.target;
        if (place.find('@') != string::npos) throw Error("an address with a password in it is refused");
        const size_t bracket = place.find(']');
        const size_t portColon = place.find(':', bracket == string::npos ? 0 : bracket);
        address.port = portColon == string::npos ? (address.isSecure ? "443" : "80") : place.substr(portColon + 1);
        address.host = bracket == string::npos ? place.substr(0, portColon) : place.substr(1, bracket - 1);
        if (address.host.empty() || !ParseNumber<unsigned short>(address.port)) throw Error("\"{0}\" names no server", shown);
        return address;
    }
};

/// A connection to a server; kept for the next request if the server agrees.
struct Connection {
    Connection(asio::io_context& io, Address address) : address(std::move(address)), resolver(io), plain(io) {}

    tcp::socket& Socket() { return secure ? secure->next_layer() : plain; }
    void HangUp() {
        boost::system::error_code ignored;
        resolver.cancel();
        Socket().close(ignored);
    }
    /// Whether the other side has kept it, too: writing to a dead one succeeds.
    bool IsAlive() {
        char byte;
        return recv(Socket().native_handle(), &byte, 1, MSG_PEEK | MSG_DONTWAIT) < 0 && (errno == EAGAIN || errno == EWOULDBLOCK);
    }
    asio::awaitable<void> Connect();

    Address address;
    tcp::resolver resolver;
    tcp::socket plain;
    optional<Secure> secure;
    beast::flat_buffer buffer;
    float idleSince = 0;
};

}  // namespace

/// What is under way or waits for its turn: a request, or something that a socket does.
struct WebExchange {
    enum class Kind { Request, Open, Text, Close };

    void Finish(string problem = {}) {
        if (isFinished) return;
        isFinished = true;
        if (!problem.empty()) { reply = {}; reply.error = std::move(problem); }
    }

    /// Without what is secret or different each time: the query may hold a token.
    string ToText() const {
        static constexpr const char* names[] = {"", "OPEN", "TEXT", "CLOSE"};
        return Format("{0} {1} {2} bytes: {3}, {4} bytes {5}", kind == Kind::Request ? method : string(names[int(kind)]),
                      address.target.substr(0, address.target.find('?')), sent, reply.status, reply.body.size(), reply.error);
    }

    Kind kind = Kind::Request;
    unsigned long long number = 0;
    string method, body;
    Address address;
    Dictionary<string, string> headers;
    float patience = 20;
    size_t mostBytes = 0;

    WebReply reply;
    std::shared_ptr<Connection> connection;
    std::shared_ptr<WebLine> line;
    float startedAt = 0;
    bool isStarted = false;
    bool isHeld = false;                             // the server has said that it will take its time
    bool isFinished = false;
    size_t sent = 0, received = 0, expected = 0;

    Ref<Core::Strand> strand;                        // who waits for it
    std::coroutine_handle<> innermost;
};

/// The network side of a WebSocket.
struct WebLine : std::enable_shared_from_this<WebLine> {
    using Plain = websocket::stream<tcp::socket>;
    using SecureLine = websocket::stream<Secure>;

    template <class F> auto With(F work) { return secure ? work(*secure) : work(*plain); }
    void End(string reason);
    void HangUp();
    void Write(string text);
    void Ping(unsigned long long number);
    void OnControl(websocket::frame_type kind, beast::string_view payload);

    Weak<WebSocket> socket;
    std::shared_ptr<Connection> connection;          // only while it opens
    std::unique_ptr<Plain> plain;
    std::unique_ptr<SecureLine> secure;
    bool isOpen = false;
    bool isUnwanted = false;                         // the game has closed it
    optional<string> end;
    std::deque<string> arrived;
    std::deque<string> leaving;
    unsigned long long pinged = 0, ponged = 0;
    std::shared_ptr<WebExchange> waitsForPong;
};

namespace {

struct Network {
    Network() : work(asio::make_work_guard(io)), tls(asio::ssl::context::tls_client) {
        boost::system::error_code ignored;
        tls.set_default_verify_paths(ignored);
        tls.set_options(asio::ssl::context::no_sslv2 | asio::ssl::context::no_sslv3 | asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
    }
    ~Network() {
        // Objects of the game may live on and hold these; what belongs to `io` ends with it.
        for (auto& line : lines) { line->plain.reset(); line->secure.reset(); line->connection.reset(); }
        for (auto* list : {&waiting, &running}) for (auto& exchange : *list) exchange->connection.reset();
    }

    std::shared_ptr<WebExchange> Add(std::shared_ptr<WebExchange> exchange) {
        exchange->number = ++lastNumber;
        waiting.push_back(exchange);
        return exchange;
    }
    void Begin();
    void Run() { for (int i = 0; i < 500 && io.poll_one(); ++i) {} }         // a large download must not hold up the frame
    bool HasWork() const { return std::any_of(running.begin(), running.end(), [](auto& one) { return !one->isFinished && !one->isHeld; }); }
    std::shared_ptr<Connection> Take(const Address& address);
    void Keep(const std::shared_ptr<Connection>& connection);

    asio::io_context io{1};
    asio::executor_work_guard<asio::io_context::executor_type> work;         // without work the loop would stop for good
    asio::ssl::context tls;
    std::vector<std::shared_ptr<WebExchange>> waiting, running;
    std::vector<std::shared_ptr<Connection>> idle;
    std::vector<std::shared_ptr<WebLine>> lines;
    unsigned long long lastNumber = 0;
};

PerGame<std::unique_ptr<Network>> current;
Network& Net() {
    auto& known = current.Get();
    if (!known) known = std::make_unique<Network>();
    return *known;
}

std::unordered_set<string>& TrustedCertificates() {
    static std::unordered_set<string> trusted;
    return trusted;
}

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

string Readable(const std::exception& error) {
    if (auto* known = dynamic_cast<const boost::system::system_error*>(&error)) {
        const auto code = known->code();
        if (code == http::error::body_limit) return "the answer is too long";
        if (code == http::error::end_of_stream || code == asio::error::eof) return "the server hung up";
        return code.message();
    }
    return error.what();
}

asio::awaitable<void> Connection::Connect() {
    boost::system::error_code isName;
    const auto number = asio::ip::make_address(address.host, isName);
    if (!isName) co_await Socket().async_connect({number, ParseNumber<unsigned short>(address.port).value_or(0)}, use_awaitable);
    else co_await asio::async_connect(Socket(), co_await resolver.async_resolve(address.host, address.port, use_awaitable), use_awaitable);
    Socket().set_option(tcp::no_delay(true));
    if (!address.isSecure) co_return;
    secure.emplace(std::move(plain), Net().tls);
    if (isName) SSL_set_tlsext_host_name(secure->native_handle(), address.host.c_str());
    secure->set_verify_mode(asio::ssl::verify_peer);
    secure->set_verify_callback([check = asio::ssl::host_name_verification(address.host)](bool isGood, asio::ssl::verify_context& context) {
        return IsTrusted(context) || check(isGood, context);
    });
    co_await secure->async_handshake(asio::ssl::stream_base::client, use_awaitable);
}

template <class Stream> asio::awaitable<bool> Talk(Stream& stream, beast::flat_buffer& buffer, WebExchange& exchange) {
    http::request<http::string_body> request;
    request.method_string(exchange.method);
    request.target(exchange.address.target);
    request.set(http::field::host, exchange.address.HostHeader());
    if (!exchange.body.empty()) request.set(http::field::content_type, "application/json; charset=utf-8");
    for (auto& [name, value] : exchange.headers) {
        if (value.empty()) request.erase(name);
        else request.set(name, value);
    }
    request.body() = std::move(exchange.body);
    request.prepare_payload();
    co_await http::async_write(stream, request, use_awaitable);

    for (;;) {
        http::response_parser<http::string_body> parser;
        parser.body_limit(exchange.mostBytes);
        parser.skip(exchange.method == "HEAD");
        co_await http::async_read_header(stream, buffer, parser, use_awaitable);
        auto& answer = parser.get();
        if (answer.result_int() < 200) {             // an interim answer: the real one follows
            exchange.isHeld |= answer.result_int() == 102;
            continue;
        }
        exchange.isHeld = false;                     // it comes after all
        exchange.expected = size_t(parser.content_length().value_or(0));
        while (!parser.is_done()) {
            co_await http::async_read_some(stream, buffer, parser, use_awaitable);
            exchange.received = answer.body().size();
        }
        auto& reply = exchange.reply;
        reply.status = int(answer.result_int());
        if (!reply.IsOk()) reply.error = Format("{0} {1}", reply.status, string(answer.reason().empty() ? http::obsolete_reason(answer.result()) : answer.reason()));
        reply.body = std::move(answer.body());
        for (auto& field : answer) {
            auto& value = reply.headers[ToLower(string(field.name_string()))];
            value += (value.empty() ? "" : ",") + string(field.value());
        }
        co_return answer.keep_alive();
    }
}

asio::awaitable<void> RunRequest(std::shared_ptr<WebExchange> exchange) {
    try {
        auto connection = exchange->connection = Net().Take(exchange->address);
        if (!connection->Socket().is_open()) co_await connection->Connect();
        const bool isKept = connection->secure ? co_await Talk(*connection->secure, connection->buffer, *exchange)
                                               : co_await Talk(connection->plain, connection->buffer, *exchange);
        if (isKept && !exchange->isFinished) Net().Keep(connection);
        exchange->Finish();
    } catch (const std::exception& error) {
        exchange->Finish(Readable(error));
    }
}

// ---- sockets

asio::awaitable<void> Read(std::shared_ptr<WebLine> line) {
    try {
        for (;;) {
            beast::flat_buffer buffer;
            if (line->secure) co_await line->secure->async_read(buffer, use_awaitable);
            else co_await line->plain->async_read(buffer, use_awaitable);
            line->arrived.push_back(beast::buffers_to_string(buffer.data()));
        }
    } catch (const std::exception& error) {
        string reason = line->With([](auto& stream) { return string(stream.reason().reason.c_str()); });
        line->End(reason.empty() ? Readable(error) : reason);
    }
}

template <class Stream> asio::awaitable<void> OpenStream(Stream& stream, std::shared_ptr<WebExchange> exchange) {
    auto* line = exchange->line.get();
    // In play a dead link is noticed by the stream's own pings. Where time is virtual the game's patience decides.
    if (!Frame::isVirtual) stream.set_option(websocket::stream_base::timeout::suggested(beast::role_type::client));
    else stream.set_option(websocket::stream_base::timeout{websocket::stream_base::none(), websocket::stream_base::none(), false});
    stream.set_option(websocket::stream_base::decorator([exchange](websocket::request_type& request) {
        for (auto& [name, value] : exchange->headers) request.set(name, value);
    }));
    stream.control_callback([line](websocket::frame_type kind, beast::string_view payload) { line->OnControl(kind, payload); });
    stream.read_message_max(exchange->mostBytes);
    co_await stream.async_handshake(exchange->address.HostHeader(), exchange->address.target, use_awaitable);
}

asio::awaitable<void> RunOpen(std::shared_ptr<WebExchange> exchange) {
    auto line = exchange->line;
    try {
        auto connection = exchange->connection = line->connection = std::make_shared<Connection>(Net().io, exchange->address);
        co_await connection->Connect();
        if (connection->secure) {
            line->secure = std::make_unique<WebLine::SecureLine>(std::move(*connection->secure));
            co_await OpenStream(*line->secure, exchange);
        } else {
            line->plain = std::make_unique<WebLine::Plain>(std::move(connection->plain));
            co_await OpenStream(*line->plain, exchange);
        }
        if (exchange->isFinished) { line->HangUp(); co_return; }     // it came too late
        line->isOpen = true;
        exchange->reply.status = 101;
        exchange->Finish();
        asio::co_spawn(Net().io, Read(line), asio::detached);
    } catch (const std::exception& error) {
        exchange->Finish(Readable(error));
    }
}

asio::awaitable<void> RunClose(std::shared_ptr<WebExchange> exchange) {
    auto line = exchange->line;
    try {
        if (line->isOpen) {
            if (line->secure) co_await line->secure->async_close(websocket::close_code::normal, use_awaitable);
            else co_await line->plain->async_close(websocket::close_code::normal, use_awaitable);
        }
    } catch (const std::exception&) {}               // it is gone either way
    line->HangUp();
    exchange->Finish();
}

asio::awaitable<void> WriteAll(std::shared_ptr<WebLine> line) {
    try {
        while (!line->leaving.empty()) {
            if (line->secure) co_await line->secure->async_write(asio::buffer(line->leaving.front()), use_awaitable);
            else co_await line->plain->async_write(asio::buffer(line->leaving.front()), use_awaitable);
            line->leaving.pop_front();
        }
    } catch (const std::exception& error) {
        line->leaving.clear();
        line->End(Readable(error));
    }
}

/// In a script a text counts as under way until the server has dealt with it: the pong comes after that.
asio::awaitable<void> RunText(std::shared_ptr<WebExchange> exchange) {
    auto line = exchange->line;
    if (!line->isOpen) { exchange->Finish(); co_return; }
    line->waitsForPong = exchange;
    line->leaving.push_back(std::move(exchange->body));
    co_await WriteAll(line);
    if (line->isOpen) line->Ping(exchange->number);
    else exchange->Finish();
}

void Network::Begin() {
    for (size_t i = 0; i < waiting.size();) {
        auto exchange = waiting[i];
        if (Web::isScripted && HasWork()) return;
        const bool needsPlace = exchange->kind == WebExchange::Kind::Request || exchange->kind == WebExchange::Kind::Open;
        const auto places = std::count_if(running.begin(), running.end(), [](auto& one) { return !one->isFinished && one->kind <= WebExchange::Kind::Open; });
        if (exchange->isFinished || (needsPlace && places >= MostAtOnce)) { ++i; continue; }
        waiting.erase(waiting.begin() + long(i));
        running.push_back(exchange);
        exchange->isStarted = true;
        exchange->startedAt = Frame::unscaledTime;
        switch (exchange->kind) {
        case WebExchange::Kind::Request: asio::co_spawn(io, RunRequest(exchange), asio::detached); break;
        case WebExchange::Kind::Open: asio::co_spawn(io, RunOpen(exchange), asio::detached); break;
        case WebExchange::Kind::Text: asio::co_spawn(io, RunText(exchange), asio::detached); break;
        case WebExchange::Kind::Close: asio::co_spawn(io, RunClose(exchange), asio::detached); break;
        }
    }
}

std::shared_ptr<Connection> Network::Take(const Address& address) {
    std::erase_if(idle, [](auto& one) { return Frame::unscaledTime - one->idleSince > IdlePatience || !one->IsAlive(); });
    for (size_t i = 0; i < idle.size(); ++i)
        if (idle[i]->address.Key() == address.Key()) {
            auto found = idle[i];
            idle.erase(idle.begin() + long(i));
            return found;
        }
    return std::make_shared<Connection>(io, address);
}

void Network::Keep(const std::shared_ptr<Connection>& connection) {
    if (connection->buffer.size() || idle.size() >= MostAtOnce) return;
    connection->idleSince = Frame::unscaledTime;
    idle.push_back(connection);
}

/// Sends what this frame has asked for, instead of leaving it for the next one.
void SendNow() {
    if (Web::isScripted || !current.Get()) return;
    Net().Begin();
    Net().Run();
}
const Core::InFrame sending(Phase::EndOfFrame, &SendNow);

/// Waits for an exchange, and gives it up when nobody waits any longer.
struct Answer {
    explicit Answer(std::shared_ptr<WebExchange> exchange) : exchange(std::move(exchange)) {}
    Answer(const Answer&) = delete;
    ~Answer() { if (exchange->strand) { exchange->strand = nullptr; GiveUp(*exchange, "cancelled"); } }
    bool await_ready() const { return false; }
    template <class P> void await_suspend(std::coroutine_handle<P> handle) {
        exchange->strand = handle.promise().strand;
        exchange->strand->isRunning = false;
        exchange->innermost = handle;
    }
    void await_resume() const {}
    static void GiveUp(WebExchange& exchange, const string& why) {
        exchange.Finish(why);
        if (exchange.connection) exchange.connection->HangUp();
        if (exchange.line) exchange.line->HangUp();
    }
    std::shared_ptr<WebExchange> exchange;
};

/// Headers may carry what players type: nothing in them begins a new line.
void CheckHeaders(const Dictionary<string, string>& headers) {
    for (auto& [name, value] : headers) {
        const bool isName = !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char sign) { return std::isalnum(sign) || sign == '-' || sign == '_'; });
        if (!isName || std::any_of(value.begin(), value.end(), [](unsigned char sign) { return (sign < ' ' && sign != '\t') || sign == 127; }))
            throw Error("the header \"{0}\" has a sign that does not belong there", name);
    }
}

}  // namespace

void WebLine::End(string reason) {
    if (!end) end = std::move(reason);
    isOpen = false;
    if (auto exchange = std::exchange(waitsForPong, nullptr)) exchange->Finish();
}

void WebLine::HangUp() {
    boost::system::error_code ignored;
    isOpen = false;
    if (connection) connection->HangUp();
    if (secure) beast::get_lowest_layer(*secure).close(ignored);
    if (plain) beast::get_lowest_layer(*plain).close(ignored);
    if (auto exchange = std::exchange(waitsForPong, nullptr)) exchange->Finish();
}

void WebLine::Write(string text) {
    leaving.push_back(std::move(text));
    if (leaving.size() == 1) asio::co_spawn(Net().io, WriteAll(shared_from_this()), asio::detached);
}

void WebLine::Ping(unsigned long long number) {
    pinged = number;
    const string payload = Text(number);
    With([&](auto& stream) {
        stream.async_ping(websocket::ping_data(payload.c_str()), [self = shared_from_this()](beast::error_code error) { if (error) self->End(error.message()); });
    });
}

void WebLine::OnControl(websocket::frame_type kind, beast::string_view payload) {
    if (kind != websocket::frame_type::pong) return;
    ponged = std::max(ponged, ParseNumber<unsigned long long>(string_view(payload.data(), payload.size())).value_or(0));
    if (waitsForPong && ponged >= waitsForPong->number) std::exchange(waitsForPong, nullptr)->Finish();
}

Task<WebReply> WebRequest::Send() {
    if (exchange && !exchange->isFinished) throw Error("this request is under way already");
    auto made = std::make_shared<WebExchange>();
    try {
        made->address = Address::Parse(url, "http", "https");
        CheckHeaders(headers);
    } catch (const Error& error) {
        WebReply reply;
        reply.error = error.message;
        co_return reply;
    }
    made->method = ToUpper(method);
    made->sent = body.size();
    made->body = isSentOnce ? std::move(body) : body;
    made->headers = headers;
    made->patience = patience;
    made->mostBytes = mostBytes;
    exchange = Net().Add(made);
    {
        Answer answer(made);
        co_await answer;
    }
    co_return std::move(made->reply);
}

void WebRequest::Cancel() {
    if (exchange) Answer::GiveUp(*exchange, "cancelled");
}

float WebRequest::Progress() const {
    if (!exchange) return 0;
    if (exchange->isFinished) return 1;
    return exchange->expected ? std::min(1.0f, float(exchange->received) / float(exchange->expected)) : 0;
}

WebSocket::~WebSocket() { Close(); }

Task<bool> WebSocket::Open() {
    Close();
    auto made = std::make_shared<WebExchange>();
    made->kind = WebExchange::Kind::Open;
    try {
        made->address = Address::Parse(url, "ws", "wss");
        CheckHeaders(headers);
    } catch (const Error& problem) {
        error = problem.message;
        co_return false;
    }
    made->headers = headers;
    made->patience = patience;
    made->mostBytes = size_t(64) << 20;
    auto opening = line = made->line = std::make_shared<WebLine>();
    line->socket = this;
    Net().Add(made);
    Net().lines.push_back(line);
    {
        Answer answer(made);
        co_await answer;
    }
    error = made->reply.error;
    if (line != opening) co_return false;            // closed, or opened again, meanwhile
    isOpen = error.empty();
    if (!isOpen) std::exchange(line, nullptr)->isUnwanted = true;
    co_return isOpen;
}

bool WebSocket::Send(string text) {
    if (!isOpen) return false;
    if (!Web::isScripted) { line->Write(std::move(text)); return true; }
    auto made = std::make_shared<WebExchange>();
    made->kind = WebExchange::Kind::Text;
    made->line = line;
    made->body = std::move(text);
    made->sent = made->body.size();
    Net().Add(made);
    return true;
}

void WebSocket::Close() {
    auto closing = std::exchange(line, nullptr);
    isOpen = false;
    if (!closing || !current.Get()) return;
    closing->isUnwanted = true;
    auto made = std::make_shared<WebExchange>();
    made->kind = WebExchange::Kind::Close;
    made->line = closing;
    Net().Add(made);
}

void Web::Update() {
    if (!current.Get()) return;
    if (!isScripted) {
        Net().Begin();
        Net().Run();
    }
    std::vector<std::shared_ptr<WebExchange>> done;
    for (auto& exchange : Net().running)
        if (!exchange->isFinished && exchange->kind <= WebExchange::Kind::Open && Frame::unscaledTime - exchange->startedAt >= exchange->patience)
            Answer::GiveUp(*exchange, Format("no answer within {0} s", exchange->patience));
    for (auto* list : {&Net().running, &Net().waiting})
        std::erase_if(*list, [&](auto& one) { if (one->isFinished) done.push_back(one); return one->isFinished; });

    // Replies in the order of asking, then what the sockets have heard: whoever was faster makes no difference.
    std::sort(done.begin(), done.end(), [](auto& a, auto& b) { return a->number < b->number; });
    for (auto& exchange : done) {
        if (journal) journal(exchange->ToText());
        exchange->connection = nullptr;
        exchange->line = nullptr;
        if (auto strand = std::exchange(exchange->strand, nullptr)) strand->Resume(exchange->innermost);
    }
    if (!current.Get()) return;
    for (auto& line : std::vector(Net().lines)) {
        while (!line->arrived.empty() && !line->isUnwanted) {
            const string text = std::move(line->arrived.front());
            line->arrived.pop_front();
            if (journal) journal(Format("HEARD {0} bytes", text.size()));
            if (Ref<WebSocket> socket = line->socket) Guard([&] { socket->onText(text); });
        }
        if (!line->end || line->isUnwanted) continue;
        if (Ref<WebSocket> socket = line->socket) {
            line->isUnwanted = true;
            if (socket->line == line) { socket->line = nullptr; socket->isOpen = false; }
            Guard([&] { socket->onClosed(*line->end); });
        }
    }
    std::erase_if(Net().lines, [](auto& line) { return line->isUnwanted; });
}

bool Web::Settle(bool haveOthersSpoken) {
    if (!current.Get()) return false;
    auto& net = Net();
    const auto deadline = std::chrono::steady_clock::now() + LongestSettle;
    auto run = [&] { if (!net.io.run_one_until(deadline)) throw Error("a server has said nothing for a minute"); };
    net.io.poll();                                   // what was held has begun to arrive
    net.Begin();
    const bool hasSpoken = net.HasWork();
    for (; net.HasWork(); net.Begin()) run();
    if (hasSpoken || haveOthersSpoken) for (auto& line : net.lines) if (line->isOpen) line->Ping(++net.lastNumber);
    for (auto& line : net.lines) while (line->isOpen && line->ponged < line->pinged) run();
    net.io.poll();                                   // what a held exchange has heard, such as the end of its server
    return hasSpoken;
}

bool Web::IsBusy() { return current.Get() && (!Net().waiting.empty() || !Net().running.empty()); }

string Web::Escape(string_view text) {
    string result;
    for (unsigned char sign : text) {
        if (std::isalnum(sign) || sign == '-' || sign == '_' || sign == '.' || sign == '~') result += char(sign);
        else result += Format("%{0:X2}", int(sign));
    }
    return result;
}

void Web::Trust(const string& fingerprint) { TrustedCertificates().insert(ToLower(Replace(fingerprint, ":", ""))); }
