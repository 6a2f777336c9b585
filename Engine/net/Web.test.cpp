/*
 * Tests the network from outside, against servers on threads of this process that echo what they
 * are asked and note it in `heard`. A test sends, plays frames by hand and then looks at the
 * reply, at what the server noted or at how many connections it took. In a frame Update comes
 * first and Settle last, so an answer that Settle waited for is handed over by the Update of the
 * next one. Web::isScripted is shared by all, so the tests that set it also reset it.
 */
#include "net/Gzip.h"
#include "net/Web.h"
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <thread>

namespace asio = boost::asio;
namespace http = boost::beast::http;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;

namespace {

/// Answers by path, each connection on a thread of its own.
struct TestServer {
    // Port 0 lets the system pick a free one, so servers can run side by side; Url asks the
    // acceptor which it got. The thread starts in the body, when the members declared after the
    // acceptor exist too.
    explicit TestServer(asio::ssl::context* tls = nullptr) : tls(tls), acceptor(io, {asio::ip::make_address("127.0.0.1"), 0}) {
        thread = std::thread([this] { Accept(); });
    }
    ~TestServer() {
        isEnding = true;
        boost::system::error_code ignored;
        // Accept looks at isEnding only once a connection comes in, so this makes one. After the
        // join no more threads are added, and HangUp can end the reads of the remaining ones
        // before they are joined; in another order a join could wait forever.
        tcp::socket(io).connect(acceptor.local_endpoint(), ignored);
        thread.join();
        HangUp();
        for (auto& one : threads) one.join();
    }
    void HangUp() {    // on all that are connected, as a server does that is killed
        std::lock_guard lock(mutex);
        // The numbers are duplicates of the descriptors, as the sockets themselves have moved into
        // the threads. A shutdown acts on the connection, so the thread's own read ends as well.
        for (auto& socket : sockets) shutdown(socket, SHUT_RDWR);
        sockets.clear();
    }
    string Url(const string& path, const string& scheme = "http") const {
        return Format("{0}://127.0.0.1:{1}{2}", scheme, int(acceptor.local_endpoint().port()), path);
    }

    void Accept() {
        for (;;) {
            tcp::socket socket(io);
            acceptor.accept(socket);
            if (isEnding) return;
            ++connections;
            std::lock_guard lock(mutex);
            sockets.push_back(dup(socket.native_handle()));
            threads.emplace_back([this, socket = std::move(socket)]() mutable {
                try {
                    if (tls) {
                        asio::ssl::stream<tcp::socket> stream(std::move(socket), *tls);
                        stream.handshake(asio::ssl::stream_base::server);
                        Serve(stream);
                    } else Serve(socket);
                } catch (const std::exception&) {}
            });
        }
    }
    template <class S> void Serve(S& stream) {
        boost::beast::flat_buffer buffer;
        for (;;) {
            http::request<http::string_body> request;
            http::read(stream, buffer, request);
            const string path(request.target());
            const bool isPacked = request[http::field::content_encoding] == "gzip";
            {
                std::lock_guard lock(mutex);
                // Noted before the answer goes out, so a test that has its answer finds the
                // request here. An empty body still leaves the blank, as in "/0 ".
                heard.push_back(
                    path + (isPacked ? " packed " + Gzip::Unpack(request.body()).value_or("") : " " + request.body()));
            }
            // A TLS stream does not fit Talk, so the branch must not even be compiled for it.
            if constexpr (std::same_as<S, tcp::socket>)
                if (websocket::is_upgrade(request)) return Talk(stream, request);
            // Promises an answer and never gives it; the connection stays open until the client
            // ends the wait.
            if (path == "/held") {
                asio::write(stream, asio::buffer(string("HTTP/1.1 102 Processing\r\n\r\n")));
                continue;
            }
            http::response<http::string_body> answer(http::status(path == "/missing" ? 404 : 200), 11);
            answer.set("X-Request-ID", "a");
            // insert adds a second field of the same name, where set would replace the first.
            answer.insert("X-Request-ID", "b");
            if (unpacks) answer.set(http::field::accept_encoding, "gzip");
            answer.body() = path == "/long" ? string(3'000'000, 'x')
                                            : string(request[http::field::content_type]) + "|" + string(request["token"]) + "|" +
                                                  request.body();
            answer.prepare_payload();
            http::write(stream, answer);
        }
    }
    void Talk(tcp::socket& socket, const http::request<http::string_body>& request) {
        websocket::stream<tcp::socket> stream(std::move(socket));
        stream.accept(request);
        for (;;) {
            boost::beast::flat_buffer buffer;
            stream.read(buffer);
            const string text = boost::beast::buffers_to_string(buffer.data());
            if (text == "bye") {
                stream.close({websocket::close_code::normal, "closing time"});
                return;
            }
            // Two texts for each one heard, so a test sees whether their order holds. The next
            // read also answers pings, after these are out.
            stream.write(asio::buffer("1 " + text));
            stream.write(asio::buffer("2 " + text));
        }
    }

    asio::ssl::context* tls;
    asio::io_context io;
    tcp::acceptor acceptor;
    std::atomic<bool> isEnding = false, unpacks = false;
    std::atomic<int> connections = 0;
    std::mutex mutex;
    std::vector<int> sockets;
    std::vector<string> heard;
    std::thread thread;
    std::vector<std::thread> threads;
};

/// Plays a frame as the program does.
void PlayFrame(float seconds = Frame::TestStep) {
    Web::Update();
    Frame::Step(seconds);
    Web::Settle();
}
// The first frame's Settle brings in the answer and the next Update hands it over, so two frames
// usually do. The limit of ten keeps a lost answer from looping forever.
template <class T> T Get(const Task<T>& task) {
    for (int i = 0; i < 10 && !task.IsDone(); ++i) PlayFrame();
    return task.Result();
}

TEST(Web, AsksAndIsAnswered) {
    TestServer server;
    auto request = New<WebRequest>("POST", server.Url("/a?b=" + Web::Escape("面 &")), R"({"x":1})");
    request->headers["token"] = "secret";
    auto sent = request->Send();
    EXPECT_FALSE(sent.IsDone());    // at least one frame
    auto reply = Get(sent);
    EXPECT_TRUE(reply.IsOk());
    EXPECT_EQ(reply.error, "");
    EXPECT_EQ(reply.body, "application/json; charset=utf-8|secret|{\"x\":1}");
    EXPECT_EQ(reply.Header("X-Request-Id"), "a,b");
    EXPECT_EQ(server.heard[0], "/a?b=%E9%9D%A2%20%26 {\"x\":1}");

    EXPECT_EQ(Get(New<WebRequest>("GET", server.Url("/long"))->Send()).body.size(), 3'000'000u);
    EXPECT_EQ(server.connections, 1);    // kept
    server.HangUp();                     // restarted meanwhile: nobody notices
    // The dead connection is found out when Take goes through `idle`, so this request opens a
    // second one instead of failing.
    EXPECT_TRUE(Get(New<WebRequest>("GET", server.Url("/"))->Send()).IsOk());
    EXPECT_EQ(server.connections, 2);
}

TEST(Web, PacksWhatIsLongForWhoUnpacksIt) {
    TestServer server;
    const string town(20'000, 'x');
    for (const bool unpacks : {true, false}) {
        server.unpacks = unpacks;    // an older one may take its place
        for (auto& text : {town, town, string("x")})
            EXPECT_TRUE(Get(New<WebRequest>("POST", server.Url("/"), text)->Send()).IsOk());
    }
    // The first long body goes plain, as nothing is known of the server yet; its answer allows
    // packing. In the second round the first is still packed, and the answer without the header
    // stops that. The "x" is 1 byte, far below the 10,000 that are worth packing.
    EXPECT_EQ(
        server.heard, (std::vector<string>{"/ " + town, "/ packed " + town, "/ x", "/ packed " + town, "/ " + town, "/ x"}));
}

TEST(Web, SaysWhyThereIsNoAnswer) {
    TestServer server;
    string closedPort;
    {
        TestServer gone;
        closedPort = gone.Url("/");
    }
    auto small = New<WebRequest>("GET", server.Url("/long"));
    small->mostBytes = 1000;
    auto split = New<WebRequest>("GET", server.Url("/"));
    split->headers["token"] = "a\r\nadmin: 1";
    const struct {
        Ref<WebRequest> request;
        int status;
        const char* error;
    } cases[] = {
        {New<WebRequest>("GET", server.Url("/missing")), 404, "404 Not Found"},
        {New<WebRequest>("GET", closedPort), 0, "Connection refused"},
        {New<WebRequest>("GET", "ftp://a"), 0, "\"ftp://a\" is no address: it has to begin with http:// or https://"},
        {New<WebRequest>("GET", server.Url("/a b")), 0, nullptr},
        {small, 0, "the answer is too long"},
        {split, 0, "the header \"token\" has a sign that does not belong there"},
    };
    for (auto& one : cases) {
        auto reply = Get(one.request->Send());
        EXPECT_EQ(reply.status, one.status) << one.request->url;
        EXPECT_FALSE(reply.IsOk());
        if (one.error) EXPECT_EQ(reply.error, one.error);
        else EXPECT_NE(reply.error, "");
    }
}

TEST(Web, GivesUpInGameTime) {
    TestServer server;
    auto request = New<WebRequest>("GET", server.Url("/held"));
    request->patience = 5;
    // The held one gets an interim answer and so leaves HasWork; otherwise Settle would block for
    // its minute in the first frame.
    auto held = request->Send(), other = New<WebRequest>("GET", server.Url("/"))->Send();
    const auto before = std::chrono::steady_clock::now();
    int frames = 0;
    for (; !held.IsDone() && frames < 1000; ++frames) PlayFrame();
    EXPECT_NEAR(float(frames) * Frame::TestStep, 5, 0.1f);
    EXPECT_EQ(held.Result().error, "no answer within 5 s");
    // 5 s of the game pass in less than 2 real ones, since no frame waits for the held request.
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(2));
    EXPECT_TRUE(other.Result().IsOk());
    // Two connections carried the pair. When the held one ran out of patience, Update also emptied
    // `idle`, where the other's was kept, so this request needs a third.
    EXPECT_TRUE(Get(New<WebRequest>("GET", server.Url("/"))->Send()).IsOk());
    EXPECT_EQ(server.connections, 3) << "what was kept beside a silent one may be as dead";

    auto cancelled = New<WebRequest>("GET", server.Url("/held"));
    auto sent = cancelled->Send();
    PlayFrame();
    cancelled->Cancel();
    PlayFrame();
    EXPECT_EQ(sent.Result().error, "cancelled");

    New<WebRequest>("GET", server.Url("/held"))->Send().Cancel();    // as does the end of its task
    PlayFrame();
    PlayFrame();
    EXPECT_FALSE(Web::IsBusy());
}

TEST(Web, AsksOneAfterAnotherInAScript) {
    TestServer server;
    Web::isScripted = true;
    List<string> expected;
    List<Task<WebReply>> tasks;
    auto socket = New<WebSocket>(server.Url("/line", "ws"));
    auto opened = socket->Open();
    PlayFrame();
    PlayFrame();
    ASSERT_TRUE(opened.Result());
    auto held = New<WebRequest>("GET", server.Url("/held"))->Send();    // does not stop the others
    // Far more than the 4 places, yet one Settle gets through all 20, each starting when the last
    // has finished.
    for (int i = 0; i < 20; ++i) {
        tasks.Add(New<WebRequest>("GET", server.Url(Format("/{0}", i)))->Send());
        expected.Add(Format("/{0} ", i));
    }
    PlayFrame();
    PlayFrame();
    Web::isScripted = false;
    for (auto& task : tasks) EXPECT_TRUE(task.Result().IsOk());
    EXPECT_FALSE(held.IsDone());
    std::lock_guard lock(server.mutex);
    // The first two entries are the upgrade of the socket and the held request.
    EXPECT_EQ(List<string>(std::vector(server.heard.begin() + 2, server.heard.end())), expected);
}

TEST(Web, TalksOverASocket) {
    TestServer server;
    for (const bool isScripted : {false, true}) {
        Web::isScripted = isScripted;
        auto socket = New<WebSocket>(server.Url("/line", "ws"));
        List<string> heard;
        string end;
        socket->onText = {nullptr, [&](string text) { heard.Add(text); }};
        socket->onClosed = {nullptr, [&](string reason) { end = reason; }};
        EXPECT_FALSE(socket->Send("too early"));
        EXPECT_TRUE(Get(socket->Open())) << socket->error;
        EXPECT_TRUE(socket->Send("a"));
        EXPECT_TRUE(socket->Send("b"));
        // In both modes Settle pings after the texts. The pong comes behind the server's four
        // replies, so the next Update finds them all.
        PlayFrame();    // all that the server said is here after one frame
        Web::Update();
        EXPECT_EQ(heard, (List<string>{"1 a", "2 a", "1 b", "2 b"}));
        socket->Send("bye");
        PlayFrame();
        PlayFrame();
        EXPECT_EQ(end, "closing time");
        EXPECT_FALSE(socket->IsOpen());

        EXPECT_TRUE(Get(socket->Open()));    // again
        end = "";
        server.HangUp();
        PlayFrame();
        PlayFrame();
        EXPECT_NE(end, "");

        EXPECT_TRUE(Get(socket->Open()));
        end = "";
        socket->Close();
        PlayFrame();
        PlayFrame();
        EXPECT_EQ(end, "");
    }
    Web::isScripted = false;
    auto refused = New<WebSocket>(server.Url("/held", "http"));
    EXPECT_FALSE(Get(refused->Open()));
    EXPECT_NE(refused->error, "");
}

/// A certificate that no authority has signed; its fingerprint comes back.
string MakeCertificate(asio::ssl::context& tls) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Counted from zero: 2 is version 3.
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    // Valid from an hour ago for an hour to come, so that the dates give no ground for a refusal.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    auto* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("island"), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX_use_certificate(tls.native_handle(), certificate);
    SSL_CTX_use_PrivateKey(tls.native_handle(), key);
    unsigned char digest[32];
    X509_digest(certificate, EVP_sha256(), digest, nullptr);
    string text;
    // Pairs of hex digits with colons between them: 32 bytes give 64 digits and 31 colons.
    for (int byte : digest) text += Format(text.empty() ? "{0:X2}" : ":{0:X2}", byte);
    // The context holds references of its own by now, so both can go.
    X509_free(certificate);
    EVP_PKEY_free(key);
    return text;
}

TEST(Web, ChecksCertificates) {
    asio::ssl::context tls(asio::ssl::context::tls_server);
    const string fingerprint = MakeCertificate(tls);
    TestServer server(&tls);
    auto refused = Get(New<WebRequest>("GET", server.Url("/", "https"))->Send());
    EXPECT_EQ(refused.status, 0);
    EXPECT_NE(refused.error, "");
    // The client leaves during the handshake, so not even the path reaches the server.
    EXPECT_TRUE(server.heard.empty());
    Web::Trust(fingerprint);
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(Get(New<WebRequest>("GET", server.Url("/", "https"))->Send()).IsOk());
    EXPECT_EQ(server.connections, 2);    // the refused one, and one that was kept
}

}    // namespace
