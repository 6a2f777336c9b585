/*
 * Serves one Town to game clients over HTTP and WebSocket, with an event loop on a single thread,
 * so the handlers share their state without locks. Listen starts a Serve coroutine per connection;
 * that reads a call, gets a reply through Answer and writes it, or hands the connection to Talk
 * when the client upgrades to a WebSocket. Replies that follow changes wait in Failure until
 * Inner::Run has committed the round's work to the disk. The constructor opens the doors and hooks
 * into the town's callbacks, but nothing is accepted before Server::Run drives the loop. Password
 * hashing alone leaves the thread, by way of Beside.
 */
#include "Server.h"
#include "Guests.h"
#include "Lan.h"
#include "Log.h"
#include "Neighbours.h"
#include "net/Gzip.h"
#include "Turns.h"
#include <algorithm>
#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast.hpp>
#include <boost/beast/ssl.hpp>
#include <deque>
#include <iostream>
#include <unistd.h>

namespace net = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using net::ip::tcp;
using PlainStream = beast::tcp_stream;
using SecretStream = beast::ssl_stream<beast::tcp_stream>;
using Error = boost::system::error_code;
using namespace std::chrono_literals;

constexpr auto Quiet = net::as_tuple(net::use_awaitable);    // errors come as values
constexpr size_t LongestHeader = 16'000, LongestMessage = 64'000, BytesAtOnce = 1 << 16;
constexpr size_t MostLinks = 3, MostPasswords = 30;    // of one sign-in; waiting to be checked
constexpr auto LongestRound = 5ms;                     // of work, before it is written

/// An open WebSocket. Texts leave in order, and nothing more is read before they have: so the pong of a later ping
/// comes after them.
struct Link {
    // Links are searched by these two: events go to a player, while limits and sign-outs concern a
    // session.
    string player, session;
    virtual ~Link() = default;
    virtual void Push(const string& text) = 0;
    virtual void Close() = 0;
};

// The base class hides the stream type, so plain and encrypted links fit into one list. Coroutines
// hold the link by shared_ptr, because the list itself doesn't keep it alive.
template <class Stream> struct OpenLink : Link, std::enable_shared_from_this<OpenLink<Stream>> {
    explicit OpenLink(Stream&& stream) : socket(std::move(stream)), idle(socket.get_executor()) {}

    // A WebSocket stream allows one write at a time. Whoever comes first drains the queue, with
    // what is added meanwhile; a later caller waits until that is done and then usually finds
    // nothing left. So when this returns, the texts queued before the call have left or were
    // dropped after an error.
    net::awaitable<void> Flush() {
        while (isWriting) {
            // The hour is just an upper bound. The cancel() below ends the wait early, and the
            // loop tests isWriting again in either case.
            idle.expires_after(1h);
            co_await idle.async_wait(Quiet);
        }
        isWriting = true;
        while (!texts.empty()) {
            // The text stays in the queue while it is written, for the buffer points into it. A
            // deque keeps references to its elements valid when others are added at the end; a
            // vector would not.
            auto [error, size] = co_await socket.async_write(net::buffer(texts.front()), Quiet);
            if (error) texts.clear();
            else texts.pop_front();
        }
        isWriting = false;
        idle.cancel();
    }
    void Push(const string& text) override {
        constexpr size_t MostWaiting = 1000;
        if (texts.size() >= MostWaiting) return Close();    // nobody reads them
        texts.push_back(text);
        // When a Flush is under way it will find the new text by itself. Otherwise one is started,
        // and self keeps the link alive until it has ended.
        if (!isWriting)
            net::co_spawn(socket.get_executor(), [self = this->shared_from_this()] { return self->Flush(); }, net::detached);
    }
    // Closes the connection below the WebSocket, without a closing handshake. A pending read or
    // write then ends with an error, which is how Talk and Flush learn of it.
    void Close() override { beast::get_lowest_layer(socket).close(); }

    websocket::stream<Stream> socket;
    std::deque<string> texts;
    net::steady_timer idle;
    bool isWriting = false;
};

struct Server::Inner {
    Inner(Town& town, const Options& options) : town(town), options(options) {}

    Town& town;
    Options options;
    Guests guests;    // before the context: who is still here when it ends leaves then
    struct Late;
    // Each Late enters and removes itself. The list stands before the context because coroutines
    // destroyed along with the context may still own such objects, whose destructors need it.
    vector<Late*> late;
    Turns turns{context};
    net::io_context context{1};
    net::ssl::context secrets{net::ssl::context::tls_server};
    // Weak, so that a link ends with its coroutines. Links() clears out the expired ones.
    vector<std::weak_ptr<Link>> links;
    Flow work{Limits::WorkASecond, Limits::WorkAtOnce};
    Flow calls{Limits::CallsASecond, Limits::CallsAtOnce}, bytes{Limits::BytesASecond, Limits::BytesAtOnce};
    net::thread_pool beside{1};    // for what takes long: nobody waits for it but who asked
    std::chrono::steady_clock::time_point lastBusy = std::chrono::steady_clock::now();

    /// What came together is written to the disk together; then all of it is answered.
    struct Group {
        // Set to the end of time, so it serves as a signal: Run cancels it to wake all who wait.
        net::steady_timer written;
        optional<Reply> failure;    // what everybody hears when it went wrong
    };
    std::shared_ptr<Group> group;

    // Call this after the work and before the answer: it returns nothing when the answer may go
    // out, or else the reply to send instead. HasChanges looks at the whole town, so a call that
    // merely read also waits if others have changed something; its answer might show what is not
    // on the disk yet. Three calls handled in one round thus share one Group and one Commit.
    net::awaitable<optional<Reply>> Failure() {
        if (!town.HasChanges()) {
            town.Commit();
            co_return std::nullopt;
        }
        if (!group) group = std::make_shared<Group>(net::steady_timer(context, std::chrono::steady_clock::time_point::max()));
        // Own hold on the group: Run empties the member before the waiting coroutines go on, and
        // by then the next round may have made a new one.
        auto mine = group;
        co_await mine->written.async_wait(Quiet);
        co_return mine->failure;
    }
    // Turns what the commit throws into a reply, so that a failed write reaches the callers as an
    // answer and doesn't end the loop.
    optional<Reply> Commit() {
        try {
            town.Commit();
            return std::nullopt;
        } catch (const Refusal& refusal) {
            Log::Write("failed: the disk is full");
            return Town::Refuse(refusal);
        } catch (const std::exception& error) {
            Log::Write(string("failed: ") + error.what());
            return Town::Failure();
        }
    }

    // Each round waits for an event, runs handlers for a while, commits, wakes those who wait for
    // the commit, and then gives the town a go at its own work. It ends when the context is
    // stopped or the town is damaged.
    void Run() {
        while (!context.stopped() && !town.IsDamaged()) {
            // With work of its own pending, the town waits a millisecond at most for an event.
            // Without any, the thread sleeps until something happens.
            if (town.HasWork()) context.run_one_for(1ms);
            else context.run_one();
            // Takes handlers that are ready, without waiting. The time is tested between them, so
            // one long handler can exceed the limit.
            for (auto end = std::chrono::steady_clock::now() + LongestRound;
                std::chrono::steady_clock::now() < end && context.poll_one();) {}
            auto failure = Commit();
            if (auto done = std::exchange(group, nullptr)) {
                // The failure must be set before the cancel, since the woken coroutines read it.
                // They run in a later handler, not inside cancel().
                done->failure = failure;
                done->written.cancel();
            }
            town.Work();
        }
        // The last Work of the loop came after its Commit, so what it changed is written here.
        Commit();
        turns.isOver = true;
    }

    /// An answer that a scripted play holds back until it is due.
    struct Late {
        // The timer never fires by itself. Deliver compares due with the Clock and cancels the
        // timer, and that happens when an order arrives on the standard input.
        Late(Inner& inner, int64_t delay)
            : others(inner.late), due(Clock::Milliseconds() + delay),
              timer(inner.context, std::chrono::steady_clock::time_point::max()) {
            others.push_back(this);
        }
        ~Late() { std::erase(others, this); }
        Late(const Late&) = delete;
        vector<Late*>& others;
        int64_t due;
        net::steady_timer timer;
    };
    // The caller gets the Late back and decides how long it lives. As long as it does, it counts
    // as held back, and Deliver doesn't go on to the next.
    net::awaitable<std::unique_ptr<Late>> Wait(int64_t delay) {
        auto mine = std::make_unique<Late>(*this, delay);
        co_await mine->timer.async_wait(Quiet);
        co_return mine;
    }
    /// Lets go whose time has come, one after the other, and returns when they are on their way.
    net::awaitable<void> Deliver() {
        while (true) {
            // The earliest goes first. With answers due at 100, 250 and 400 and the clock at 300,
            // the first two leave in this order and the third stays.
            auto next = std::ranges::min_element(late, {}, &Late::due);
            if (next == late.end() || (*next)->due > Clock::Milliseconds()) co_return;
            (*next)->timer.cancel();
            // Posting to the context lets other handlers run, and the rounds of Run with their
            // commits. The count changes once the woken answer has destroyed its Late.
            for (auto count = late.size(); late.size() == count;) co_await net::post(context, net::use_awaitable);
        }
    }

    // Returns strong pointers, so the links stay alive while the caller uses them. They come in
    // the order of their opening, which Talk relies on to find the oldest.
    vector<std::shared_ptr<Link>> Links(const std::function<bool(const Link&)>& test) {
        vector<std::shared_ptr<Link>> found;
        std::erase_if(links, [](auto& link) { return link.expired(); });
        for (auto& weak : links)
            if (auto link = weak.lock(); link && test(*link)) found.push_back(link);
        return found;
    }

    // Runs apart from Talk, which can read further messages meanwhile. The Late lives until the
    // text is flushed, so that answers leave one after the other.
    template <class Stream>
    net::awaitable<void> AnswerLate(std::shared_ptr<OpenLink<Stream>> link, string text, Caller caller, Reply reply) {
        auto late = co_await Wait(reply.delay);
        // An undone message gets its real answer only now. It was counted against the limit when
        // it arrived, hence the false.
        if (reply.isUndone) reply = town.AnswerMessage(text, caller, false, true);
        if (co_await Failure() || reply.isHeld) co_return;
        link->texts.push_back(reply.body);
        co_await link->Flush();
    }

    template <class Stream> net::awaitable<void> Talk(Stream stream, http::request<http::string_body> request, Caller caller) {
        auto link = std::make_shared<OpenLink<Stream>>(std::move(stream));
        auto& socket = link->socket;
        // Serve has set a deadline for the call, which would otherwise cut off the WebSocket.
        beast::get_lowest_layer(socket).expires_never();
        socket.read_message_max(LongestMessage);
        if (auto [error] = co_await socket.async_accept(request, Quiet); error) co_return;
        socket.text(true);
        link->player = caller.id;
        link->session = caller.session;
        auto others = Links([&](auto& other) { return other.session == caller.session; });
        // The new link is not in the list yet. With three others of the same session, i = 0 passes
        // and the oldest is closed; with two, none is. So three remain, the new one included.
        for (size_t i = 0; i + MostLinks <= others.size(); ++i) others[i]->Close();
        links.push_back(link);
        // Nothing suspends between entering the list and this line, so no event can slip through
        // between the stored ones and the live ones.
        if (auto events = town.messages.Waiting(caller.id); !events.empty()) link->Push(events);

        beast::flat_buffer buffer;
        while (true) {
            auto [error, size] = co_await socket.async_read(buffer, Quiet);
            // Asked again for each message, because the session may have ended since the link was
            // opened.
            if (error || !socket.got_text() || !town.accounts.IsSignedIn(caller.session)) break;
            auto text = beast::buffers_to_string(buffer.data());
            buffer.consume(buffer.size());
            auto reply = co_await InTurn(caller.id, [&] { return town.AnswerMessage(text, caller, !calls.Take(caller.id)); });
            // What could not be stored is not answered: the link closes instead.
            if (co_await Failure()) break;
            if (reply.delay) net::co_spawn(context, AnswerLate(link, text, caller, reply), net::detached);
            else if (!reply.isHeld) link->texts.push_back(reply.body);
            co_await link->Flush();
        }
        link->Close();
    }

    // Builds the call from the header alone, since Serve needs it to decide how much body may
    // follow. The body is added later.
    Call Read(const http::request<http::string_body>& request, const tcp::endpoint& remote, const string& url) {
        auto text = [&](string_view name) { return string(request[beast::string_view(name.data(), name.size())]); };
        string target(request.target());
        // Without a question mark, find returns the largest number and the minimum is the whole
        // length. For "/a?b=1" the cut is 2, which gives the path "/a" and the query "b=1".
        auto cut = std::min(target.find('?'), target.size());
        Call call{.method = string(request.method_string()),
            .path = target.substr(0, cut),
            .query = cut < target.size() ? target.substr(cut + 1) : "",
            .token = text("token"),
            .appId = text("App-Id"),
            .timestamp = text("timestamp"),
            .sign = text("sign"),
            .clientTag = text("Client-Tag"),
            .address = remote.address().to_string(),
            .url = url,
            .isPacked = beast::iequals(request[http::field::content_encoding], "gzip")};
        auto isDouble = [](char one, char next) { return one == '/' && next == '/'; };
        // Runs of slashes become one: "//a///b" turns into "/a/b".
        call.path.erase(std::unique(call.path.begin(), call.path.end(), isDouble), call.path.end());
        return call;
    }

    /// Work that would hold up everybody else.
    net::awaitable<void> Beside(std::function<void()> work) {
        // The work is handed over as a parameter, which the coroutine's frame keeps; a capture
        // would die with the temporary lambda. Afterwards the caller goes on in its own context,
        // and an exception from the work reaches it there.
        co_await net::co_spawn(
            beside, [](auto work) -> net::awaitable<void> { co_return work(); }(std::move(work)), net::use_awaitable);
    }

    template <class Stream> static net::awaitable<bool> Write(Stream& stream, Reply reply, bool isKept, unsigned version = 11) {
        http::response<http::string_body> answer{http::status(reply.status), version, std::move(reply.body)};
        answer.set(http::field::content_type, reply.type);
        answer.set("X-Content-Type-Options", "nosniff");
        answer.set(http::field::accept_encoding, "gzip");    // of what comes next
        answer.keep_alive(isKept);
        answer.prepare_payload();
        // One minute for the whole answer. It also replaces the unlimited wait that
        // TellThatItLasts may have set.
        beast::get_lowest_layer(stream).expires_after(1min);
        auto [error, size] = co_await http::async_write(stream, answer, Quiet);
        co_return !error;
    }
    /// An answer to a call that is not read to its end. What still comes is thrown away for a while, else the answer
    /// would be too.
    template <class Stream> static net::awaitable<void> WriteAndLeave(Stream& stream, Reply reply) {
        if (!co_await Write(stream, std::move(reply), false)) co_return;
        auto& lowest = beast::get_lowest_layer(stream);
        Error ignored;
        lowest.socket().shutdown(tcp::socket::shutdown_send, ignored);
        // Set once before the loop, so the three seconds cover all reads together. They go below
        // the encryption, as nobody looks at the bytes.
        lowest.expires_after(3s);
        string rest(BytesAtOnce, '\0');
        while (!std::get<0>(co_await lowest.async_read_some(net::buffer(rest), Quiet))) {}
    }

    /// Who asks for much, again and again, shares one place with all who do so. And what he takes of our time, others get first.
    template <class Work> net::awaitable<Reply> InTurn(const string& who, Work answer) {
        // A player's own calls queue up here first, so he competes for the shared place with one
        // call at a time.
        auto turn = co_await turns.Take(who);
        std::unique_ptr<Turns::Turn> place;
        if (!work.IsLeft(who)) place = co_await turns.Take("busy");
        auto begin = std::chrono::steady_clock::now();
        auto worked = Clock::Worked();
        auto reply = answer();
        // Charged afterwards, when the cost is known; a call that exceeds what is left still gets
        // its answer, and the next one feels it.
        work.Spend(who, double(Clock::Worked() - worked) / 1000);
        auto time = std::chrono::steady_clock::now() - begin;
        // The place stays taken for as long again as the work lasted. After 40 ms of work it rests
        // 40 ms, so the busy ones together get about half of the time at most.
        if (place) net::co_spawn(context, Rest(std::move(place), time), net::detached);    // the answer itself doesn't wait
        co_return reply;
    }
    net::awaitable<void> Rest(std::unique_ptr<Turns::Turn> place, std::chrono::steady_clock::duration time) {
        net::steady_timer pause(context, time);
        co_await pause.async_wait(Quiet);
    }

    /// The work itself: in turn with the other calls of the same player, and with the passwords hashed before.
    net::awaitable<Reply> Answer(Call& call, const string& who) {
        // The limits go from cheap to costly: the number of calls, then the bytes, and only then
        // is anything unpacked or hashed.
        if (!calls.Take(who)) co_return Town::Refuse(Limits::TooManyCalls());
        auto size = call.isPacked ? Gzip::Size(call.body) : call.body.size();    // paid for before it is unpacked
        if (!bytes.Take(who, double(size))) co_return Town::Refuse(Limits::TooMuchAtOnce());
        // The mark is cleared together with the unpacking, because Serve passes the same call
        // again when its reply was undone.
        if (std::exchange(call.isPacked, false)) {
            auto text = Gzip::Unpack(call.body);
            if (!text) co_return Reply{.status = 400};
            call.body = std::move(*text);
        }
        if (town.ChecksPassword(call)) {
            // Refuses when more than 30 are waiting already, so that nobody queues for an answer
            // that takes too long.
            if (turns.Waiting("passwords") > MostPasswords) co_return Town::Refuse(Limits::TooManyCalls());
            auto turn = co_await turns.Take("passwords");
            call.password = town.PreparePassword(call);
            // Only the hashing runs on the other thread; the town is touched before and after it,
            // on this one. The reference to call holds, since this coroutine is suspended until
            // the work is done.
            if (call.password) co_await Beside([&] { call.password->Hash(); });
            co_return town.Answer(call);
        }
        co_return co_await InTurn(who, [&] { return town.Answer(call); });
    }

    // Looks after one connection from its first byte to its close, call after call. Each pass
    // reads the header, decides from it how much body is allowed, reads that, and answers.
    template <class Stream> net::awaitable<void> Serve(Stream stream, string url) {
        auto& lowest = beast::get_lowest_layer(stream);
        Error ignored;
        lowest.socket().set_option(tcp::no_delay(true), ignored);
        lowest.socket().set_option(net::socket_base::keep_alive(true), ignored);
        auto remote = lowest.socket().remote_endpoint(ignored);
        auto computer = Limits::ComputerOf(remote.address().to_string());
        Guests::Place place(guests, computer, [&lowest] { lowest.close(); });
        if constexpr (std::is_same_v<Stream, SecretStream>) {
            auto own = lowest.socket().local_endpoint(ignored);    // where he has found us: it may be new since the start
            url = "https://" + own.address().to_string() + ":" + std::to_string(own.port());
            lowest.expires_after(10s);
            if (auto [error] = co_await stream.async_handshake(net::ssl::stream_base::server, Quiet); error) co_return;
        }
        // Comes after the handshake, for an encrypted client couldn't read the refusal earlier.
        if (!place) co_return co_await WriteAndLeave(stream, Town::Refuse(Limits::TooManyConnections()));

        beast::flat_buffer buffer;
        // Later calls may take their time. And as long as a game is open here, be it only at its menu, the services stay.
        constexpr std::chrono::seconds FirstPatience = 20s, Patience = std::is_same_v<Stream, PlainStream> ? 24h * 365 : 600s;
        auto patience = FirstPatience;
        for (bool isKept = true; isKept; patience = Patience) {
            http::request_parser<http::string_body> parser;
            parser.header_limit(LongestHeader);
            // The parser's fixed limit is off, as the permitted size depends on the caller and is
            // checked below, once the header is known.
            parser.body_limit(boost::none);
            place.Silent(true);
            lowest.expires_after(patience);
            if (auto [error, size] = co_await http::async_read_header(stream, buffer, parser, Quiet); error) break;
            auto call = Read(parser.get(), remote, url);
            auto who = town.WhoCalls(call);

            // How much may follow depends on who asks. Browsers have no business here: only they name the page a call comes from.
            uint64_t length = parser.content_length().value_or(0);
            // A chunked body doesn't announce its length, so it could not be measured against
            // MostBytes before it comes.
            if (parser.chunked() || parser.get().count(http::field::origin)) {
                co_await Write(stream, Reply{.status = 403}, false);
                break;
            }
            if (length > town.MostBytes(call, !who.empty())) {
                co_await WriteAndLeave(stream, who.empty() ? Reply{.status = 413} : Town::Refuse(Limits::TooLong()));
                break;
            }
            lowest.expires_after(1min);
            // Such a client holds its body back until told to go on. It hears this after the check
            // of the length, so a body that is too long need not be sent.
            if (beast::iequals(parser.get()[http::field::expect], "100-continue"))
                co_await net::async_write(stream, net::buffer("HTTP/1.1 100 Continue\r\n\r\n", 25), Quiet);
            // Reserves 64 KB at most, whatever length the header claims.
            buffer.reserve(std::min(size_t(length), BytesAtOnce));
            Error problem;
            optional<Refusal> refusal;
            for (size_t known = 0; !parser.is_done() && !problem && !refusal;) {    // what is only announced counts for nothing
                std::tie(problem, std::ignore) = co_await http::async_read_some(stream, buffer, parser, Quiet);
                place.Silent(true);
                auto size = parser.get().body().size();
                // The refusal is kept for later, because a coroutine can't co_await inside a catch
                // block.
                try {
                    // Adds just what is new: when the body has grown from 40,000 to 65,000 bytes,
                    // 25,000 more are held.
                    place.Hold(size - std::exchange(known, size));
                } catch (const Refusal& tooMuch) { refusal = tooMuch; }
            }
            if (call.isPacked && !problem && !refusal) try {
                    auto size = Gzip::Size(parser.get().body());
                    // The first check saw the packed length. A small body can unpack to a large
                    // one, so the same limit applies to the unpacked size, which is held in
                    // addition.
                    if (size > town.MostBytes(call, !who.empty())) throw Limits::TooLong();
                    place.Hold(size);
                } catch (const Refusal& tooMuch) { refusal = tooMuch; }
            if (refusal) co_await WriteAndLeave(stream, Town::Refuse(*refusal));
            if (problem || refusal) break;
            place.Silent(false);
            auto request = parser.release();

            if (call.path == "/im/ws" && websocket::is_upgrade(request)) {
                optional<Caller> caller;
                // Looks for the token in the query if the header had none. In "a=1&token=xyz" the
                // second piece starts at 4 and ends at 13, so the token is the 3 characters from
                // 10 on.
                for (size_t start = 0; start < call.query.size() && call.token.empty();) {
                    auto end = std::min(call.query.find('&', start), call.query.size());
                    if (call.query.compare(start, 6, "token=") == 0) call.token = call.query.substr(start + 6, end - start - 6);
                    start = end + 1;
                }
                try {
                    // An unknown token leaves caller empty, and the request ends in the 401 below.
                    caller = town.accounts.Identify(call.token);
                } catch (const Refusal&) {}
                if (caller) {
                    co_await Talk(std::move(stream), std::move(request), *caller);
                    // The stream has moved into Talk, so nothing here may use it any more.
                    co_return;
                }
            }
            call.body = std::move(request.body());
            // A code for a phone goes to who plays here alone; others hear it from the host.
            call.isLocal =
                !options.lan && Town::SendsCode(call) && Neighbours::IsOwn(remote.address().to_string(), remote.port());
            // Who is not signed in is counted by his computer, so strangers from the same one
            // share their limits.
            auto reply = call.path == "/im/ws" ? Reply{.status = 401} : co_await Answer(call, who.empty() ? computer : who);
            std::unique_ptr<Late> late;    // until it leaves
            // Undone means that the work itself waits, not just its answer: the call is answered a
            // second time when it is due, and hasWaited tells the town so.
            if (reply.isUndone) {
                co_await TellThatItLasts(stream);
                late = co_await Wait(reply.delay);
                call.hasWaited = true;
                reply = co_await Answer(call, who.empty() ? computer : who);
            }
            // Frees the body before the waits that may follow.
            call.body = {};
            if (!reply.isHeld)
                if (auto failure = co_await Failure()) reply = *failure;
            // Here the work is done and committed already; only the answer is held back.
            if (reply.delay) {
                co_await TellThatItLasts(stream);
                late = co_await Wait(reply.delay);
            }
            if (reply.isHeld) {
                co_await TellThatItLasts(stream);
                char byte;
                // Such a call gets no answer. Reading goes on just to notice when the client gives
                // up.
                while (!std::get<0>(co_await stream.async_read_some(net::buffer(&byte, 1), Quiet))) {}
                break;
            }
            // The request no longer counts, but the reply does until it is written. If it doesn't
            // fit, a refusal goes out in its place.
            place.Release();
            try {
                place.Hold(reply.body.size());
            } catch (const Refusal& tooMuch) { reply = Town::Refuse(tooMuch); }
            // From here on the answer counts as on its way, and Deliver may let the next one go.
            late.reset();
            if (!co_await Write(stream, std::move(reply), isKept = request.keep_alive(), request.version())) break;
            place.Release();
        }
        lowest.close();
    }

    /// The client learns that it is being worked on.
    template <class Stream> static net::awaitable<void> TellThatItLasts(Stream& stream) {
        // The wait may be longer than any deadline set before. Write sets a new one.
        beast::get_lowest_layer(stream).expires_never();
        co_await net::async_write(stream, net::buffer("HTTP/1.1 102 Processing\r\n\r\n", 27), Quiet);
    }

    net::awaitable<void> Listen(tcp::acceptor door, string url, bool isSecret) {
        while (true) {
            auto [error, socket] = co_await door.async_accept(Quiet);
            lastBusy = std::chrono::steady_clock::now();
            if (error == net::error::operation_aborted) co_return;
            if (error) {    // too many open files: some will close
                net::steady_timer pause(context, 100ms);
                co_await pause.async_wait(Quiet);
                continue;
            }
            PlainStream stream(std::move(socket));
            // Logs what ends a connection unexpectedly; with net::detached the exception would
            // vanish unseen.
            auto onError = [](std::exception_ptr problem) {
                try {
                    if (problem) std::rethrow_exception(problem);
                } catch (const std::exception& error) { Log::Write(string("failed: connection: ") + error.what()); }
            };
            if (isSecret) net::co_spawn(context, Serve(SecretStream(std::move(stream), secrets), url), onError);
            else net::co_spawn(context, Serve(std::move(stream), url), onError);
        }
    }

    net::awaitable<void> EndWhenIdle() {
        auto most = std::chrono::seconds(options.idle);
        while (true) {
            // Looks at least every ten seconds, and more often for short limits: with 4 seconds
            // every 2.01. The halving is in whole seconds, so for a limit of 1 the added 10 ms
            // keep the pause from being zero.
            net::steady_timer pause(context, std::min<std::chrono::milliseconds>(10s, most / 2 + 10ms));
            co_await pause.async_wait(Quiet);
            auto now = std::chrono::steady_clock::now();
            // An open connection counts as use, even when it is quiet, so the time starts when the
            // last one has gone.
            if (guests.Count()) lastBusy = now;
            if (now - lastBusy >= most) context.stop();
        }
    }

    /// A router gives another one, or a laptop leaves its cable.
    net::awaitable<void> WatchAddress(string known, const std::function<void()>& onNew) {
        // The coroutine keeps onNew as a reference, so the function must outlive it.
        while (true) {
            net::steady_timer pause(context, 2s);
            co_await pause.async_wait(Quiet);
            auto now = Lan::Address(known != Lan::OnlyHere);       // without its cable it may still have virtual machines
            if (now == known || now == Lan::OnlyHere) continue;    // without a network the old one may come back
            known = now;
            onNew();
        }
    }

    net::awaitable<void> TakeOrders() {
        // The descriptor closes what it owns when it ends. With a duplicate, the standard input
        // itself stays open.
        net::posix::stream_descriptor input(context, dup(0));
        string text;
        while (true) {
            // May read past the line's end. size includes the newline, and what lies behind it
            // stays in text for the next pass.
            auto [error, size] = co_await net::async_read_until(input, net::dynamic_buffer(text), '\n', Quiet);
            if (error) break;
            // Answers that have come due leave before the order is carried out, and the number
            // held is counted after that.
            co_await Deliver();
            town.faults.held = int(late.size());
            auto answer = town.Order(text.substr(0, size));
            // Commits at once and not at the end of the round, so the changes are written before
            // the answer is printed. A failure is logged and doesn't alter the answer.
            Commit();
            std::cout << answer << std::endl;
            text.erase(0, size);
        }
        // The end of the input ends the server too.
        context.stop();
    }

    // Throws a runtime_error when the address can't be bound. Port 0 lets the system choose a free
    // one.
    tcp::acceptor Open(const net::ip::address& address, int port) {
        tcp::acceptor door(context);
        tcp::endpoint place(address, static_cast<unsigned short>(port));
        door.open(place.protocol());
        door.set_option(net::socket_base::reuse_address(true));
        // Set before listen(), because accepted connections take the size over from the listening
        // socket.
        door.set_option(net::socket_base::receive_buffer_size(1 << 20));    // a save arrives while the last one is being written
        Error error;
        door.bind(place, error);
        if (error && options.mayMove) door.bind({address, 0}, error);
        if (error)
            throw std::runtime_error(
                "cannot listen at " + address.to_string() + ":" + std::to_string(port) + ": " + error.message());
        door.listen();
        return door;
    }
};

Server::Server(Town& town, const Options& options) : town(town), inner(std::make_unique<Inner>(town, options)) {
    town.world.isShared = town.accounts.database.isShared = true;
    auto address = net::ip::make_address(options.address);
    if (!address.is_loopback())
        throw std::runtime_error("only loopback addresses go without encryption; for other machines use --lan");
    optional<tcp::acceptor> door, secretDoor;
    // The encrypted door belongs at the port after the plain one. If the system chose 50000 and
    // 50001 can't be opened, both are tried anew, up to ten times; with a port given in the
    // options the error goes to the caller at once.
    for (int tries = 1; !door; ++tries) {
        door = inner->Open(address, options.port);
        port = door->local_endpoint().port();
        try {
            if (options.lan) secretDoor = inner->Open(net::ip::address_v4::any(), port + 1);
        } catch (const std::runtime_error&) {
            if (options.port || tries == 10) throw;
            door.reset();    // a free port whose neighbour is taken
        }
    }
    url = "http://" + (address.is_v6() ? "[" + options.address + "]" : options.address) + ":" + std::to_string(port);
    net::co_spawn(inner->context, inner->Listen(std::move(*door), url, false), net::detached);

    if (options.lan) {
        SSL_CTX_set_min_proto_version(inner->secrets.native_handle(), TLS1_2_VERSION);
        // The certificate and the key must be loaded before the first encrypted connection is
        // served.
        inner->secrets.use_certificate_chain_file(options.lan->certificate);
        inner->secrets.use_private_key_file(options.lan->key, net::ssl::context::pem);
        net::co_spawn(inner->context, inner->Listen(std::move(*secretDoor), "", true), net::detached);
        net::co_spawn(inner->context, inner->WatchAddress(Lan::Address(), onNewAddress), net::detached);
    }
    if (options.idle) net::co_spawn(inner->context, inner->EndWhenIdle(), net::detached);
    if (options.takesOrders) net::co_spawn(inner->context, inner->TakeOrders(), net::detached);

    town.messages.onEvent = [this](const string& player, const string& text) {
        for (auto& link : inner->Links([&](auto& link) { return link.player == player; })) link->Push(text);
    };
    // A set, since a player with several links counts once.
    town.messages.whoPlays = [this] {
        set<string> players;
        for (auto& link : inner->Links([](auto&) { return true; })) players.insert(link->player);
        return players;
    };
    // Keeps the handler that was there and calls it first. It must have been set before, as it is
    // called without a test.
    auto forget = town.accounts.onEnded;
    town.accounts.onEnded = [this, forget](const string& session) {
        forget(session);
        for (auto& link : inner->Links([&](auto& link) { return link.session == session; })) link->Close();
    };
}

// Stands here because Inner is complete only in this file, and the unique_ptr needs that to
// destroy it.
Server::~Server() = default;

// Blocks until a signal, idleness, the end of the orders or damage ends the loop. False means that
// the town is damaged.
bool Server::Run() {
    net::signal_set signals(inner->context, SIGTERM, SIGINT);
    signals.async_wait([this](Error, int) { inner->context.stop(); });
    inner->Run();
    // Waits for a password still being hashed: it belongs to a call in a suspended coroutine,
    // which must outlive the work on it.
    inner->beside.join();
    return !town.IsDamaged();
}
