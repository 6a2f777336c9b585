/*
 * Runs the services as a separate program and talks to them over real sockets: plain HTTP,
 * WebSocket frames and TLS, with a script's orders given beside them. The Network tests lean on
 * the fixture's running program, which they kill, start again or order to misbehave; what is
 * stored afterwards tells a lost reply from lost work. The Lan tests work on the certificate in a
 * folder and on the address in the join code, the latter inside a network made just for it.
 */
#include "Lan.h"
#include "Network.test.h"
#include "net/Gzip.h"
#include <openssl/ssl.h>

TEST_F(Network, KilledServicesKeepWhatTheyConfirmed) {
    auto russet = Meet("russet01");
    // The text differs from round to round ("gold 0xx..", "gold 1xx.."), so a save left over from
    // the round before can't pass for the one just confirmed.
    for (int round = 0; round < 3; ++round) {
        auto text = "gold " + std::to_string(round) + string(100'000, 'x');
        EXPECT_EQ(Save(russet, text), "200");
        services->Kill();
        Start();
        EXPECT_EQ(Saved(), text);
    }
    EXPECT_EQ(services->Close(), 0) << "ends with its standard input";
}

TEST_F(Network, BreaksWhatTheScriptWants) {
    auto russet = Meet("russet01");
    // Gives back whether the order was understood. With a count of 1 the fault is used up by the
    // next request it fits, so the line after that can already look at what is stored.
    auto order = [&](const char* what, const char* kind) {
        return services->Order({{"order", what}, {"kind", kind}, {"count", 1}}).at("ok").as_bool();
    };
    EXPECT_EQ(Save(russet, "one"), "200");
    EXPECT_TRUE(order("refuse", "save"));
    EXPECT_EQ(Save(russet, "two"), "503");
    EXPECT_EQ(Saved(), "one");
    EXPECT_TRUE(order("garble", "all"));
    EXPECT_EQ(Save(russet, "three"), "no JSON");
    EXPECT_EQ(Saved(), "three") << "the work is done";

    EXPECT_TRUE(order("hang", "time"));
    auto wire = Connect();
    wire->Send("POST /cloud-storage/common/server/getServerTimestamp HTTP/1.1\r\nHost: town\r\n" + Headers() +
               "Content-Length: 0\r\n\r\n");
    // The interim reply is exactly these 27 bytes: 23 of text and two line ends. Reading just as
    // many leaves anything that follows for the next check, which wants nothing.
    EXPECT_EQ(wire->Read(27), "HTTP/1.1 102 Processing\r\n\r\n");
    EXPECT_EQ(wire->Read(1, 200), "");
    EXPECT_EQ(TextOf(Ask("/cloud-storage/common/server/getServerTimestamp", {}), "code"), "200") << "only one";

    EXPECT_FALSE(order("hang", "everything"));
    // An order writes past the checks a client's save would meet, so text that is no JSON can be
    // stored and must come back unchanged.
    EXPECT_EQ(
        services
            ->Order({{"order", "row"}, {"table", "GameSaveData"}, {"column", "DataFactory_ItemDiskData"}, {"value", "{broken"}})
            .at("ok"),
        true);
    EXPECT_EQ(Saved(), "{broken");
    EXPECT_EQ(services->Order({{"order", "read"}, {"table", "UserData"}, {"column", "Level"}}).at("found"), false);
    EXPECT_EQ(services->Order({{"order", "row"}, {"table", "UserData"}, {"column", "Level"}, {"value", 1}}).at("ok"), false);
}

TEST_F(Network, GivesNoFilesAndStandsWhatIsTooMuch) {
    auto russet = Meet("russet01");
    int status;
    // Ways out of the served folders: dots at the root, dots below a real folder, dots written as
    // %2e, a doubled slash. The last two ask plainly, for a file of the data folder and for a row.
    for (auto* path : {"/../keys.json", "/Privacy/Web/../../keys.json", "/%2e%2e/keys.json", "//etc/passwd",
             "/hotupdate/x/CDN/../../accounts.db", "/keys.json", "/cloud-storage/1.1/classes/UserData/u1"}) {
        auto text = Connect()->Ask("GET", path, "", "", &status);
        EXPECT_EQ(status, 404) << path;
        EXPECT_EQ(text.find("masterKey"), string::npos);
    }
    // A page that does exist is still served, so the 404s above don't come from a server that
    // serves no files.
    EXPECT_NE(Connect()->Ask("GET", "/Privacy/Web/privacy_cn.htm", "", "", &status).find("隐私"), string::npos);

    // Sends raw text, so that requests can be malformed or stop after their headers. Each has its
    // own connection, since the server may close one it refuses.
    auto answerTo = [&](const string& request) {
        auto wire = Connect();
        wire->Send(request);
        wire->ReadReply(&status);
        return status;
    };
    string post = "POST /cloud-storage/execute/update HTTP/1.1\r\nHost: town\r\n";
    // No body follows the headers here, so the answer has to come from the declared length alone.
    // A server that waited for the two million bytes would leave this hanging.
    EXPECT_EQ(answerTo(post + "Content-Length: 2000000\r\n\r\n"), 413) << "nobody signed in";
    EXPECT_EQ(answerTo(post + Headers(russet.second) + "Content-Length: 99000000\r\n\r\n"), 200)
        << "more than any save: a sentence says so";
    EXPECT_EQ(answerTo(post + "X: " + string(100'000, 'x') + "\r\n\r\n"), 0);
    EXPECT_EQ(answerTo(post + "Transfer-Encoding: chunked\r\n\r\n"), 403);
    EXPECT_EQ(answerTo(post + "Origin: http://elsewhere\r\nContent-Length: 0\r\n\r\n"), 403) << "a page in a browser";
    EXPECT_EQ(answerTo("nonsense\r\n\r\n"), 0);
    // Half a million open brackets are small as a body but would exhaust the stack of a parser
    // that recurses without a limit. The refusal is a code within the JSON reply.
    auto deep = Connect()->Ask("POST", "/wendle/playerLogin", "", string(500'000, '['), &status);
    EXPECT_EQ(TextOf(json::parse(deep).as_object(), "code"), "400");
    EXPECT_EQ(Save(russet, string(3'000'000, 'x')), "200") << "a town may be large";
    // The same three million bytes that pass as a save are refused in a column of UserData: the
    // limit depends on where the text goes, not just on the size of the request.
    auto large = Ask("/cloud-storage/execute/update",
        {{"sql", "UPDATE UserData SET Friends = ? WHERE objectId = ?"}, {"placeholderParamList", {string(3'000'000, 'x'), "1"}}},
        russet.second);
    EXPECT_EQ(TextOf(large, "code"), "413");
}

TEST_F(Network, TakesSavesPackedAndKeepsThemSo) {
    auto russet = Meet("russet01");
    string town = "{\"cells\":\"" + string(300'000, 'x') + "\"}";
    // Folds two kinds of refusal into one text: the HTTP status where it isn't 200, otherwise the
    // code inside the reply.
    auto send = [&](string body) {
        int status;
        auto reply = Connect()->Ask(
            "POST", "/cloud-storage/execute/update", Headers(russet.second) + "Content-Encoding: gzip\r\n", body, &status);
        return status == 200 ? TextOf(json::parse(reply).as_object(), "code") : std::to_string(status);
    };
    auto call = [&](const string& text) {
        return Gzip::Pack(
            json::serialize(json::object{{"sql", "UPDATE GameSaveData SET DataFactory_ItemDiskData = ? WHERE objectId = ?"},
                {"placeholderParamList", {text, russet.first}}}));
    };
    EXPECT_EQ(send(call(town)), "200");
    EXPECT_EQ(Saved(), town);
    // A hundred million equal letters pack into roughly a hundred kilobytes, so the size of the
    // body says nothing about what it unpacks to.
    EXPECT_EQ(send(call(string(100'000'000, 'x'))), "413") << "it is refused unread";
    auto boasting = call(town), modest = boasting;
    boasting.back() = '\x7f';    // two gigabytes, as it says
    // Gzip ends with the unpacked length in four bytes, lowest first. The third from the end
    // counts 256s, so setting it to 1 turns about 300,000 into about 262,000: less than really
    // comes out. The other two broken ones have damage in the middle and no gzip at all.
    modest[modest.size() - 3] = 1;
    for (auto& broken : {boasting, modest, call(town).replace(50, 5, "xxxxx"), string("{}")}) EXPECT_EQ(send(broken), "400");
    EXPECT_EQ(Saved(), town);
}

TEST_F(Network, AnswersAPingAfterAllThatCameBefore) {
    constexpr int Text = Wire::Text, Ping = Wire::Ping, Pong = Wire::Pong;
    const auto Frame = &Wire::Frame;
    auto russet = Meet("russet01"), slate = Meet("slate01");
    auto open = [&](const string& token, int expected) {
        auto wire = Connect();
        EXPECT_EQ(wire->OpenLine(token), expected);
        return wire;
    };
    open("stolen", 401);
    auto one = open(russet.second, 101), two = open(slate.second, 101);

    // All 200 requests and the ping leave in one write, so the server finds many frames waiting at
    // once. The replies must keep their order, and the pong, carrying the ping's own text, must
    // come after the last.
    string burst;
    for (int i = 0; i < 200; ++i)
        burst += Frame(Text, json::serialize(json::object{
                                 {"event", "QUERY_CONTACT_LIST"}, {"requestId", std::to_string(i)}, {"body", json::object()}}));
    one->Send(burst + Frame(Ping, "now"));
    for (int i = 0; i < 200; ++i) {
        auto [kind, text] = one->ReadFrame();
        ASSERT_EQ(kind, Text);
        ASSERT_EQ(TextOf(json::parse(text).as_object(), "requestId"), std::to_string(i));
    }
    EXPECT_EQ(one->ReadFrame(), std::pair(Pong, string("now")));

    // Friends is a text column that holds JSON, so the list is serialized once by itself and again
    // as part of the request. The objectId is null because the server gives the ids.
    Ask("/cloud-storage/execute/create",
        {{"sql", "INSERT INTO UserData (objectId, Friends) VALUES (?, ?)"},
            {"placeholderParamList", {nullptr, json::serialize(json::array{json::value(russet.first)})}}},
        slate.second);
    // The sender waits for its reply before the other player pings. The event must then come ahead
    // of the pong; if it were handed over later, the pong could overtake it. A hundred rounds give
    // such a race a chance to show.
    for (int i = 0; i < 100; ++i) {    // what one player causes has reached the other
        one->Send(
            Frame(Text, json::serialize(json::object{{"event", "EVENT_MESSAGE"}, {"requestId", "e"},
                            {"body", {{"eventType", 1}, {"targetUseridList", json::array{json::value(slate.first)}},
                                         {"params", {{"ChatChannelId", "Friend_" + russet.first + "_" + slate.first}}}}}})));
        EXPECT_EQ(one->ReadFrame().first, Text);
        two->Send(Frame(Ping, ""));
        ASSERT_EQ(two->ReadFrame().first, Text);
        ASSERT_EQ(two->ReadFrame().first, Pong);
    }

    services->Order({{"order", "hang"}, {"kind", "message"}, {"count", 1}});
    one->Send(Frame(Text, R"({"event":"QUERY_CONTACT_LIST","requestId":"x"})") + Frame(Ping, ""));
    EXPECT_EQ(one->ReadFrame().first, Pong) << "lost, but pings are answered";

    // One player has one line: the new sign-in ends the older one, which then reads 0 in place of
    // a kind of frame.
    Meet("russet01");    // signs in again elsewhere
    EXPECT_EQ(one->ReadFrame().first, 0);
}

TEST_F(Network, RunsOnlyOnceInAFolderAndAtAnAddress) {
    TemporaryFolder other;
    // The same options as the running services, so the same folder. An empty ready means that the
    // program ended without announcing itself.
    EXPECT_TRUE(Program(Options()).ready.empty()) << "folder";
    // A folder of its own takes away the first reason to refuse, so the port alone must be enough.
    EXPECT_TRUE(
        Program({"--script", "--data", other.path, "--address", "127.3.2.1", "--port", std::to_string(port)}).ready.empty())
        << "port";
    // Port 0 lets the system choose a free one, so neither port nor folder stands in the way and
    // only the address, which means all interfaces, is left to refuse.
    EXPECT_TRUE(Program({"--script", "--data", other.path, "--address", "0.0.0.0", "--port", "0"}).ready.empty())
        << "no open door without encryption";
    // Uses the folder of the two refused programs again, so they must have let go of it. With
    // nobody connecting, it ends by itself after a second, which is why the next line read is
    // empty.
    Program idle({"--data", other.path, "--port", "0", "--idle", "1"});
    EXPECT_FALSE(idle.ready.contains("operator")) << "this output may be a log";
    EXPECT_TRUE(idle.ReadLine().empty());
    EXPECT_EQ(idle.Close(), 0);
}

TEST_F(Network, ShowsOtherMachinesTheCertificateOfTheJoinCode) {
    TemporaryFolder other;
    std::unique_ptr<Program> lan;
    // Twice the process id keeps the port even and leaves the odd one above it for TLS. Process
    // 1234 tries 22468, then 22568, and so on, between 20000 and 29998.
    for (int i = 0; i < 20 && (!lan || lan->ready.empty()); ++i)    // the next port may be taken
        lan = std::make_unique<Program>(
            vector<string>{"--lan", "--data", other.path, "--port", std::to_string(20'000 + (getpid() * 2 + i * 100) % 10'000)});
    ASSERT_FALSE(lan->ready.empty());
    EXPECT_GT(TextOf(lan->ReadLine(), "join").size(), 100u);

    Wire wire("127.0.0.3", lan->port + 1);
    // The order of declaration matters: destruction runs backwards, so the session goes before its
    // context, and both before the wire that owns the socket.
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
    std::unique_ptr<SSL, decltype(&SSL_free)> secret(SSL_new(context.get()), SSL_free);
    SSL_set_fd(secret.get(), wire.socket);
    // An OpenSSL client doesn't verify the certificate unless told to, so the handshake succeeds
    // with a self-made one. The comparison of fingerprints below is the real check.
    ASSERT_EQ(SSL_connect(secret.get()), 1);
    unsigned char digest[32];
    unsigned size;
    std::unique_ptr<X509, decltype(&X509_free)> shown(SSL_get1_peer_certificate(secret.get()), X509_free);
    X509_digest(shown.get(), EVP_sha256(), digest, &size);
    string hex;
    // Two letters a byte, the high half first: 0xa7 becomes "a7", and 32 bytes make 64 letters.
    for (auto byte : digest) (hex += "0123456789abcdef"[byte >> 4]) += "0123456789abcdef"[byte & 15];
    EXPECT_EQ(hex, Lan(other.path).fingerprint);
    std::ifstream file(other.path + "/keys.json");
    // This program made keys of its own in its folder. They have to replace the fixture's before
    // Headers() is called.
    keys = json::parse(string(std::istreambuf_iterator<char>(file), {})).as_object();
    string ask =
        "POST /wendle/projectAntiAddictionSetting HTTP/1.1\r\nHost: town\r\n" + Headers() + "Content-Length: 2\r\n\r\n{}";
    SSL_write(secret.get(), ask.data(), int(ask.size()));
    string answer, more(10'000, 0);
    // The reply may come in several pieces, so reading goes on until the awaited name is in it or
    // the connection ends.
    for (int length; answer.find("isGameUrl") == string::npos && (length = SSL_read(secret.get(), more.data(), 10'000)) > 0;)
        answer.append(more, 0, size_t(length));
    EXPECT_NE(answer.find("\"isHolidayUrl\":\"https://127.0.0.3:" + std::to_string(lan->port + 1)), string::npos)
        << "where this guest has found it: " << answer;
}

TEST(Lan, MakesACertificateAnewWhenOneIsNotWhole) {
    TemporaryFolder other;
    // Either file may be empty or cut short, as after an interrupted write. In all four cases a
    // new pair must replace the old, while an unharmed pair keeps its fingerprint.
    for (string name : {"/certificate.pem", "/certificate.key"})
        for (string left : {"", "-----BEGIN"}) {
            const string known = Lan(other.path).fingerprint;
            EXPECT_EQ(Lan(other.path).fingerprint, known) << "guests know it";
            std::ofstream(other.path + name) << left;
            EXPECT_NE(Lan(other.path).fingerprint, known) << name;
        }
    const string known = Lan(other.path).fingerprint, key = other.path + "/certificate.key";
    std::filesystem::rename(key, key + ".away");
    // A link to itself exists but can't be opened, not even by root, whom file permissions
    // wouldn't stop. That sets it apart from a missing file, and the old certificate must survive
    // the failure.
    std::filesystem::create_symlink(key, key);
    EXPECT_THROW(Lan{other.path}, std::runtime_error) << "what can't be read now may be whole";
    std::filesystem::rename(key + ".away", key);
    EXPECT_EQ(Lan(other.path).fingerprint, known);
}

/// The network of virtual machines is no way to this one, and a router may give it another address at any time.
TEST(Lan, CodeNamesWhereOthersFindThisMachine) {
    TemporaryFolder other;
    // Gives docker0 and wlan0 an address each but only wlan0 the default route. Once the file
    // "moves" exists, wlan0 has no address for three seconds, then another. The shell prints its
    // process id and turns into timeout by exec, so that id stays good for the signal at the end,
    // and nothing outlives thirty seconds by much.
    std::ofstream(other.path + "/house") << R"(
        for name in docker0 wlan0; do
            ip link add $name type veth peer name far_$name && ip link set far_$name up && ip link set $name up || exit
        done
        move() { ip addr add $1 dev wlan0; ip route add default via 192.168.1.1; }
        ip link set lo up; ip addr add 172.17.0.1/16 dev docker0; move 192.168.1.20/24
        (until [ -e moves ]; do sleep 0.1; done; ip addr flush dev wlan0; sleep 3; move 192.168.1.77/24) &
        echo $$; exec timeout 30 "$1" --lan --data .)";
    const string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "services";
    FILE* house = popen(("cd " + other.path + " && unshare -rn sh house " + program + " 2>&1").c_str(), "r");
    auto line = [&] {
        char text[2000];
        return string(fgets(text, sizeof text, house) ? text : "");
    };
    // The code is base64 in its URL form without padding, while EVP_DecodeBlock wants the usual
    // alphabet and whole groups of four. Filling up with 'A' adds only zero bits at the end. The
    // 23 letters cut out reach to the first two digits of the port.
    auto url = [&] {
        auto code = TextOf(json::parse(line()).as_object(), "join");
        code.resize((code.size() + 3) / 4 * 4, 'A');
        for (auto& letter : code) letter = letter == '-' ? '+' : letter == '_' ? '/' : letter;
        string text(code.size(), 0);
        EVP_DecodeBlock(
            reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(code.data()), int(code.size()));
        return text.substr(text.find("https://"), 23);
    };
    int process = atoi(line().c_str());
    // Where unshare or ip fails, the first line is an error message or nothing, and atoi makes 0
    // of it.
    if (!process) {
        pclose(house);
        GTEST_SKIP() << "the system lends no network";
    }
    line();
    EXPECT_EQ(url(), "https://192.168.1.20:84");
    std::ofstream(other.path + "/moves");
    // The next line must already name the new address: no code may be printed for the seconds
    // without one.
    EXPECT_EQ(url(), "https://192.168.1.77:84");
    kill(process, SIGTERM);
    pclose(house);
}
