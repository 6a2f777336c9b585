/*
 * Talks to the running services over HTTP for the keeper. The constructor finds their address and
 * keys in the folder, SignIn fetches a token, and Ask sends a work and turns the reply into a code
 * and a text. Each Post opens a connection of its own and waits until it is over. SignIn has to
 * come before Ask, which uses its token and, when that has ended, the password it kept.
 */
#include "Session.h"
#include "../Clock.h"
#include "../Folder.h"
#include "../Secrets.h"
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <fstream>

namespace net = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
// One limit for the whole exchange, from connecting to the last byte, as it is set once and
// interim replies don't renew it.
constexpr auto Patience = std::chrono::seconds(20);

Session::Session(const string& folder) {
    string url;
    std::ifstream(Folder::AddressFile(folder)) >> url;    // http://127.0.0.1:8420
    auto cut = url.rfind(':');
    if (!url.starts_with("http://") || cut < 7) throw std::runtime_error("no services are running in " + folder);
    address = url.substr(7, cut - 7);
    port = url.substr(cut + 1);
    std::ifstream file(folder + "/keys.json");
    boost::system::error_code error;
    auto known = json::parse(string(std::istreambuf_iterator<char>(file), {}), error);
    // Keys that can't be read are no error here: they stay empty, and the requests are signed
    // without them.
    if (!error && known.is_object()) keys = known.get_object();
}

/// The answer, or nothing when none came that can be read.
json::object Session::Post(const string& path, const json::object& body) {
    net::io_context context;
    string text;
    // The coroutine uses the lambda's captures while it runs, so the lambda has a name and lives
    // until context.run() has returned.
    auto talk = [&]() -> net::awaitable<void> {
        beast::tcp_stream stream(context);
        stream.expires_after(Patience);
        co_await stream.async_connect(
            net::ip::tcp::endpoint(net::ip::make_address(address), uint16_t(std::stoi(port))), net::use_awaitable);
        http::request<http::string_body> request{http::verb::post, path, 11, json::serialize(body)};
        request.set(http::field::host, address);
        request.set(http::field::content_type, "application/json");
        // The header, the hash and the middle of the sign need the same time, so it is read once.
        auto time = std::to_string(Clock::Milliseconds());
        request.set("App-Id", TextOf(keys, "appId"));
        request.set("timestamp", time);
        request.set("sign", Secrets::Md5(time + TextOf(keys, "masterKey")) + "," + time + ",master");
        if (!token.empty()) request.set("token", token);
        request.prepare_payload();
        co_await http::async_write(stream, request, net::use_awaitable);
        beast::flat_buffer buffer;
        http::response<http::string_body> answer;
        do {    // an interim one says that the work takes its time
            // Each reply needs a fresh message, but the buffer is kept: it may already hold the
            // beginning of the next one.
            answer = {};
            co_await http::async_read(stream, buffer, answer, net::use_awaitable);
        } while (answer.result_int() < 200);
        text = answer.body();
    };
    net::co_spawn(context, talk(), [](std::exception_ptr) {});    // whatever happened on the way: no answer came
    context.run();
    boost::system::error_code error;
    // After a failure the text is empty, which doesn't parse, so the caller gets an empty object.
    auto answer = json::parse(text, error);
    return !error && answer.is_object() ? answer.get_object() : json::object();
}

void Session::SignIn(const string& given) {
    password = given;
    // Without this the old token would go along with the login.
    token.clear();
    auto answer = Post("/wendle/userAdminLogin", {{"account", "operator"}, {"password", password}});
    if (answer.empty()) throw std::runtime_error("the services don't answer");
    auto code = TextOf(answer, "code");
    if (code == "401")
        throw std::runtime_error(
            "that is not the operator's password; `build/daily/Services/services --operator` prints a new one");
    if (code != "200" || !answer["data"].is_object()) throw std::runtime_error(TextOf(answer, "message") + " (" + code + ")");
    token = TextOf(answer["data"].get_object(), "token");
}

Session::Answer Session::Ask(const string& work, const json::object& form) {
    auto answer = Post("/keeper/" + work, form);
    auto code = TextOf(answer, "code");
    // Signs in and asks again once; a second refusal goes to the caller. SignIn throws when the
    // password no longer fits.
    if (static const set<string> ended{"401", "450", "720"}; ended.contains(code)) {    // another keeper has signed in
        SignIn(password);
        answer = Post("/keeper/" + work, form);
        code = TextOf(answer, "code");
    }
    // No reply leaves the code empty, which Insist in main.cpp takes as a reason to ask again.
    return {code, TextOf(answer, code == "200" ? "data" : "message")};
}
