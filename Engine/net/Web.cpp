/*
 * Carries requests from the game to servers and their answers back, on one `io`. WebRequest::Send
 * puts an exchange into `waiting`; WebNetwork::Begin moves it to `running` and starts its
 * coroutine, which fills the reply and marks it finished. The asking task does not go on at that
 * point: Web::Update later takes out what is finished, resumes the tasks in the order of asking
 * and then calls the handlers of the sockets. In a script Web::Settle alone drives `io`, one
 * exchange after another, and blocks until none is left to wait for.
 */
#include "net/Gzip.h"
#include "net/WebExchange.h"
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/http.hpp>

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::use_awaitable;

namespace {

constexpr int MostAtOnce = 4;
constexpr size_t WorthPacking = 10'000;    // bytes
constexpr float IdlePatience = 30;         // a connection unused for longer may be dead without saying so
constexpr auto LongestSettle = std::chrono::minutes(1);

PerGame<std::unique_ptr<WebNetwork>> current;

asio::awaitable<bool> Talk(WebConnection& connection, WebExchange& exchange) {
    http::request<http::string_body> request;
    request.method_string(exchange.method);
    request.target(exchange.address.target);
    request.set(http::field::host, exchange.address.HostHeader());
    if (!exchange.body.empty()) request.set(http::field::content_type, "application/json; charset=utf-8");
    // The caller's headers come after the defaults and so replace them; an empty value takes one
    // away, such as the content type.
    for (auto& [name, value] : exchange.headers) {
        if (value.empty()) request.erase(name);
        else request.set(name, value);
    }
    // Set last, since it has to match the body whatever the caller's headers say.
    if (exchange.isPacked) request.set(http::field::content_encoding, "gzip");
    request.body() = std::move(exchange.body);
    request.prepare_payload();
    co_await http::async_write(connection.wire, request, use_awaitable);

    for (;;) {
        // A parser reads one message, so each interim answer needs a fresh one. The buffer
        // outlives them because it may already hold the start of the next.
        http::response_parser<http::string_body> parser;
        parser.body_limit(exchange.mostBytes);
        // An answer to HEAD may name a length but has no body; without this the read would wait
        // for one.
        parser.skip(exchange.method == "HEAD");
        co_await http::async_read_header(connection.wire, connection.buffer, parser, use_awaitable);
        auto& answer = parser.get();
        if (answer.result_int() < 200) {    // an interim answer: the real one follows
            // A held exchange no longer counts in HasWork, so Settle stops waiting for it. Other
            // interim answers, such as 100, change nothing.
            exchange.isHeld |= answer.result_int() == 102;
            continue;
        }
        exchange.isHeld = false;    // it comes after all
        exchange.expected = size_t(parser.content_length().value_or(0));
        while (!parser.is_done()) {
            co_await http::async_read_some(connection.wire, connection.buffer, parser, use_awaitable);
            exchange.received = answer.body().size();
        }
        auto& reply = exchange.reply;
        reply.status = int(answer.result_int());
        if (!reply.IsOk())
            reply.error = Format("{0} {1}", reply.status,
                string(answer.reason().empty() ? http::obsolete_reason(answer.result()) : answer.reason()));
        reply.body = std::move(answer.body());
        for (auto& field : answer) {
            auto& value = reply.headers[ToLower(string(field.name_string()))];
            value += (value.empty() ? "" : ",") + string(field.value());
        }
        // Each answer settles anew whether its server gets packed bodies, so one that has been
        // replaced by a server without unpacking is found out after one exchange.
        auto& unpacking = WebNetwork::Current().unpacking;
        if (reply.Header("Accept-Encoding") == "gzip") unpacking.insert(connection.address.Key());
        else unpacking.erase(connection.address.Key());
        co_return answer.keep_alive();
    }
}

/// Beside the frames, which must not wait for it.
asio::awaitable<void> Pack(WebNetwork& net, std::shared_ptr<WebExchange> exchange) {
    // The first long body to a server goes out as it is, because only an answer can put the
    // server's key into the set.
    if (exchange->body.size() < WorthPacking || !net.unpacking.contains(exchange->address.Key())) co_return;
    if (!net.packer) net.packer.emplace(1);
    // The pool's one thread packs while this coroutine sleeps and later continues on `io`, so they
    // do not touch the body at the same time. The exchange is a parameter because those are copied
    // into the coroutine, which keeps it alive.
    co_await asio::co_spawn(*net.packer, [](auto exchange) -> asio::awaitable<void> {
        exchange->body = Gzip::Pack(exchange->body);
        co_return;
    }(exchange), use_awaitable);
    exchange->isPacked = true;
}

asio::awaitable<void> RunRequest(std::shared_ptr<WebExchange> exchange) {
    try {
        auto& net = WebNetwork::Current();
        co_await Pack(net, exchange);
        if (exchange->isFinished) co_return;    // nobody waits for it any more
        // Stored in the exchange as well, so that GiveUp can close the wire under a waiting read.
        auto connection = exchange->connection = net.Take(exchange->address);
        if (!connection->wire.IsOpen())
            co_await connection->wire.Connect(exchange->address.host, exchange->address.port, exchange->address.isSecure);
        if (co_await Talk(*connection, *exchange) && !exchange->isFinished) net.Keep(connection);
        exchange->Finish();
    } catch (const std::exception& error) { exchange->Finish(error); }
}

/// Sends what this frame has asked for, instead of leaving it for the next one.
void SendNow() {
    if (Web::isScripted || !WebNetwork::Exists()) return;
    WebNetwork::Current().Begin();
    WebNetwork::Current().Run();
}
const Core::InFrame sending(Phase::EndOfFrame, &SendNow);

}    // namespace

WebAddress WebAddress::Parse(const string& url, string_view plainScheme, string_view secureScheme) {
    WebAddress address;
    const size_t colon = url.find("://");
    const string scheme = ToLower(url.substr(0, std::min(colon, url.size()))),
                 shown = url.substr(0, url.find('?'));    // what follows may be a secret
    if (colon == string::npos || (scheme != plainScheme && scheme != secureScheme))
        throw Error("\"{0}\" is no address: it has to begin with {1}:// or {2}://", shown, plainScheme, secureScheme);
    for (unsigned char sign : url)
        if (sign <= ' ' || sign == 127) throw Error("the address \"{0}\" has a blank or control character in it", shown);
    address.isSecure = scheme == secureScheme;
    // With the scheme "http" the colon is at 4 and the place starts at 7. The target runs from the
    // first of / ? # up to the fragment, which is not sent: "?x#y" becomes "/?x".
    const size_t start = colon + 3, end = std::min(url.find_first_of("/?#", start), url.size());
    string place = url.substr(start, end - start);
    address.target = url.substr(end, url.find('#', end) - end);
    if (!address.target.starts_with('/')) address.target = "/" + address.target;
    if (place.find('@') != string::npos) throw Error("an address with a password in it is refused");
    const size_t bracket = place.find(']');
    // A host in brackets has colons of its own, so the search begins at the bracket: in "[a:b]:81"
    // that is 4, the colon is found at 5, the port is "81" and the host "a:b".
    const size_t portColon = place.find(':', bracket == string::npos ? 0 : bracket);
    address.port = portColon == string::npos ? (address.isSecure ? "443" : "80") : place.substr(portColon + 1);
    address.host = bracket == string::npos ? place.substr(0, portColon) : place.substr(1, bracket - 1);
    if (address.host.empty() || !ParseNumber<unsigned short>(address.port)) throw Error("\"{0}\" names no server", shown);
    return address;
}

string WebAddress::HostHeader() const {
    const string name = host.find(':') == string::npos ? host : "[" + host + "]";
    return port == (isSecure ? "443" : "80") ? name : name + ":" + port;
}

void WebExchange::GoTo(
    const string& url, string_view plainScheme, string_view secureScheme, const Dictionary<string, string>& sent) {
    address = WebAddress::Parse(url, plainScheme, secureScheme);
    for (auto& [name, value] : sent) {    // they may carry what players type: nothing in them begins a new line
        const bool isName = !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char sign) {
            return std::isalnum(sign) || sign == '-' || sign == '_';
        });
        if (!isName || std::any_of(value.begin(), value.end(),
                           [](unsigned char sign) { return (sign < ' ' && sign != '\t') || sign == 127; }))
            throw Error("the header \"{0}\" has a sign that does not belong there", name);
    }
    headers = sent;
}

void WebExchange::Finish(string problem) {
    // The first outcome counts. A read that fails because GiveUp closed its wire comes here second
    // and cannot replace the reason.
    if (isFinished) return;
    isFinished = true;
    if (!problem.empty()) {
        reply = {};
        reply.error = std::move(problem);
    }
}

void WebExchange::GiveUp(const string& why) {
    Finish(why);
    if (connection) connection->wire.Close();
    if (line) line->HangUp();
}

string WebExchange::Reason(const std::exception& error) {
    if (auto* known = dynamic_cast<const boost::system::system_error*>(&error)) {
        const auto code = known->code();
        if (code == http::error::body_limit) return "the answer is too long";
        if (code == http::error::end_of_stream || code == asio::error::eof) return "the server hung up";
        return code.message();
    }
    return error.what();
}

string WebExchange::ToText() const {
    static constexpr const char* names[] = {"", "OPEN", "TEXT", "CLOSE"};
    return Format("{0} {1} {2} bytes: {3}, {4} bytes {5}", kind == Kind::Request ? method : string(names[int(kind)]),
        address.target.substr(0, address.target.find('?')), sent, reply.status, reply.body.size(), reply.error);
}

bool WebNetwork::Exists() { return current.Get() != nullptr; }

WebNetwork& WebNetwork::Current() {
    auto& known = current.Get();
    if (!known) known = std::make_unique<WebNetwork>();
    return *known;
}

WebNetwork::~WebNetwork() {
    // Objects of the game may live on and hold these; what belongs to `io` ends with it.
    for (auto& line : lines) line->LeaveNetwork();
    for (auto* list : {&waiting, &running})
        for (auto& exchange : *list) exchange->connection.reset();
}

void WebNetwork::Add(std::shared_ptr<WebExchange> exchange) {
    exchange->number = ++lastNumber;
    waiting.push_back(std::move(exchange));
}

bool WebNetwork::HasWork() const {
    return std::any_of(running.begin(), running.end(), [](auto& one) { return !one->isFinished && !one->isHeld; });
}

void WebNetwork::Run() {
    for (int i = 0; i < 500 && io.poll_one(); ++i) {}
}    // a large download must not hold up the frame

void WebNetwork::Begin() {
    for (size_t i = 0; i < waiting.size();) {
        auto exchange = waiting[i];
        // In a script the next one starts only when the last is finished or held, which keeps the
        // order of asking.
        if (Web::isScripted && HasWork()) return;
        // Texts and closes use a line that exists already, so they pass even when 4 exchanges fill
        // all the places. Held ones still take theirs.
        const bool needsPlace = exchange->kind == WebExchange::Kind::Request || exchange->kind == WebExchange::Kind::Open;
        const auto places = std::count_if(
            running.begin(), running.end(), [](auto& one) { return !one->isFinished && one->kind <= WebExchange::Kind::Open; });
        if (exchange->isFinished || (needsPlace && places >= MostAtOnce)) {
            ++i;
            continue;
        }
        waiting.erase(waiting.begin() + long(i));
        running.push_back(exchange);
        exchange->isStarted = true;
        // Patience counts from here, not from the asking, so time spent in the queue is not held
        // against the server.
        exchange->startedAt = Frame::unscaledTime;
        asio::co_spawn(
            io, exchange->kind == WebExchange::Kind::Request ? RunRequest(exchange) : WebLine::Run(exchange), asio::detached);
    }
}

// A connection leaves `idle` while it is in use, so two exchanges do not share one. A new one is
// not connected yet; RunRequest does that.
std::shared_ptr<WebConnection> WebNetwork::Take(const WebAddress& address) {
    std::erase_if(idle, [](auto& one) { return Frame::unscaledTime - one->idleSince > IdlePatience || !one->wire.IsAlive(); });
    for (size_t i = 0; i < idle.size(); ++i)
        if (idle[i]->address.Key() == address.Key()) {
            auto found = idle[i];
            idle.erase(idle.begin() + long(i));
            return found;
        }
    return std::make_shared<WebConnection>(io, address);
}

void WebNetwork::Keep(const std::shared_ptr<WebConnection>& connection) {
    // Bytes left in the buffer belong to no answer that was asked for and would be read as the
    // start of the next.
    if (connection->buffer.size() || idle.size() >= MostAtOnce) return;
    connection->idleSince = Frame::unscaledTime;
    idle.push_back(connection);
}

Task<WebReply> WebRequest::Send() {
    if (exchange && !exchange->isFinished) throw Error("this request is under way already");
    auto made = std::make_shared<WebExchange>();
    try {
        made->GoTo(url, "http", "https", headers);
    } catch (const Error& error) {
        WebReply reply;
        reply.error = error.message;
        co_return reply;
    }
    made->method = ToUpper(method);
    made->sent = body.size();
    // Has to follow the line that takes the size. After a move, a second Send no longer has the
    // body.
    made->body = isSentOnce ? std::move(body) : body;
    made->patience = patience;
    made->mostBytes = mostBytes;
    exchange = made;
    WebNetwork::Current().Add(made);
    {
        WebAnswer answer(made);
        co_await answer;
    }
    co_return std::move(made->reply);
}

void WebRequest::Cancel() {
    if (exchange) exchange->GiveUp("cancelled");
}

float WebRequest::Progress() const {
    if (!exchange) return 0;
    if (exchange->isFinished) return 1;
    return exchange->expected ? std::min(1.0f, float(exchange->received) / float(exchange->expected)) : 0;
}

void Web::Update() {
    if (!WebNetwork::Exists()) return;
    if (!isScripted) {
        WebNetwork::Current().Begin();
        WebNetwork::Current().Run();
    }
    std::vector<std::shared_ptr<WebExchange>> done;
    for (auto& exchange : WebNetwork::Current().running)
        if (!exchange->isFinished && exchange->kind <= WebExchange::Kind::Open &&
            Frame::unscaledTime - exchange->startedAt >= exchange->patience) {
            exchange->GiveUp(Format("no answer within {0} s", exchange->patience));
            WebNetwork::Current().idle.clear();    // after a change of networks all are dead, and each would take as long
        }
    for (auto* list : {&WebNetwork::Current().running, &WebNetwork::Current().waiting})
        std::erase_if(*list, [&](auto& one) {
            if (one->isFinished) done.push_back(one);
            return one->isFinished;
        });

    // Replies in the order of asking, then what the sockets have heard: whoever was faster makes no difference.
    std::sort(done.begin(), done.end(), [](auto& a, auto& b) { return a->number < b->number; });
    // The list is local because a resumed task may send new requests at once, or end the network,
    // which is why Exists is asked again below.
    for (auto& exchange : done) {
        if (journal) journal(exchange->ToText());
        // The WebRequest still holds this exchange. If the connection stayed in it, a late Cancel
        // would close the wire under whoever has it by then.
        exchange->connection = nullptr;
        exchange->line = nullptr;
        if (auto strand = std::exchange(exchange->strand, nullptr)) strand->Resume(exchange->innermost);
    }
    if (!WebNetwork::Exists()) return;
    // A copy, so that handlers which open or close sockets cannot disturb the loop.
    for (auto& line : std::vector(WebNetwork::Current().lines)) {
        // Asked again for each text, as onText may close the socket. What was heard comes before
        // the end.
        while (!line->arrived.empty() && !line->isUnwanted) {
            const string text = std::move(line->arrived.front());
            line->arrived.pop_front();
            if (journal) journal(Format("HEARD {0} bytes", text.size()));
            if (Ref<WebSocket> socket = line->socket) Guard([&] { socket->onText(text); });
        }
        if (!line->end || line->isUnwanted) continue;
        if (Ref<WebSocket> socket = line->socket) {
            // Done before the handler runs, so that it may call Open again; a line that the socket
            // got meanwhile stays.
            line->isUnwanted = true;
            if (socket->line == line) {
                socket->line = nullptr;
                socket->isOpen = false;
            }
            Guard([&] { socket->onClosed(*line->end); });
        }
    }
    std::erase_if(WebNetwork::Current().lines, [](auto& line) { return line->isUnwanted; });
}

bool Web::Settle(bool haveOthersSpoken) {
    if (!WebNetwork::Exists()) return false;
    auto& net = WebNetwork::Current();
    const auto deadline = std::chrono::steady_clock::now() + LongestSettle;
    // Runs a single handler and blocks until there is one. The minute is for the whole call, not
    // for each wait.
    auto run = [&] {
        if (!net.io.run_one_until(deadline)) throw Error("a server has said nothing for a minute");
    };
    net.io.poll();    // what was held has begun to arrive
    net.Begin();
    const bool hasSpoken = net.HasWork();
    for (; net.HasWork(); net.Begin()) run();
    // A pong comes behind what the server sent before it, so once it is here `arrived` holds all
    // of that. The pings go out on all lines before the first wait, so the waits overlap. With
    // lastNumber at 7 the first line gets 8 and has to reach it.
    if (hasSpoken || haveOthersSpoken)
        for (auto& line : net.lines)
            if (line->isOpen) line->Ping(++net.lastNumber);
    // A line that fails ends its wait too, since End clears isOpen.
    for (auto& line : net.lines)
        while (line->isOpen && line->ponged < line->pinged) run();
    net.io.poll();    // what a held exchange has heard, such as the end of its server
    return hasSpoken;
}

bool Web::IsBusy() {
    return WebNetwork::Exists() && (!WebNetwork::Current().waiting.empty() || !WebNetwork::Current().running.empty());
}

string Web::Escape(string_view text) {
    string result;
    for (unsigned char sign : text) {
        // Works on bytes: one outside the unreserved set becomes a percent sign and two hex
        // digits, so a blank is %20 and a character of three bytes takes nine signs.
        if (std::isalnum(sign) || sign == '-' || sign == '_' || sign == '.' || sign == '~') result += char(sign);
        else result += Format("%{0:X2}", int(sign));
    }
    return result;
}
