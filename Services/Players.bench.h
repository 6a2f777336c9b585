/*
 * Sets up a town with many signed-up players and judges measured figures against budgets. World
 * starts the services once to get a port and keys, closes them, and signs its players up directly
 * in the accounts file. Whoever measures must call Start before a Player can Ask. Within boils
 * many times down to one, and Judge prints and counts the verdicts.
 */
#pragma once
#include "Accounts.h"
#include "Program.h"
#include "Secrets.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>
#include <unistd.h>

/// One of many who play at once, each from a computer of his own.
struct Player {
    // Account name, phone number and network address are all derived from it, so it must differ
    // for each player.
    int number;
    int port;
    json::object keys;
    string id, token;
    std::unique_ptr<Wire> wire;

    std::unique_ptr<Wire> Connect() const {
        return std::make_unique<Wire>(
            "127.0.0.1", port, "127.1." + std::to_string(number / 100) + "." + std::to_string(number % 100 + 1));
    }
    // The sign is a hash over the timestamp and the master key, so the 5 in the header, in the
    // hash and behind it must stay the same.
    string Call(const string& path, const json::object& body) const {
        auto text = json::serialize(body);
        return "POST " + path + " HTTP/1.1\r\nHost: town\r\n" +
               "Content-Type: application/json\r\nApp-Id: " + TextOf(keys, "appId") +
               "\r\ntimestamp: 5\r\nsign: " + Secrets::Md5("5" + TextOf(keys, "masterKey")) + ",5,master\r\n" +
               (token.empty() ? "" : "token: " + token + "\r\n") + "Content-Length: " + std::to_string(text.size()) + "\r\n\r\n" +
               text;
    }
    // Connects at the first call and keeps the connection. After an empty answer it is dropped,
    // and the next call opens a new one.
    string Ask(const string& path, const json::object& body) {    // empty when no answer came
        if (!wire) wire = Connect();
        wire->Send(Call(path, body));
        auto answer = wire->ReadReply();
        if (answer.empty()) wire.reset();
        return answer;
    }
    void SignUp(Accounts& accounts) {    // before the services run: hashing so many passwords would take them a minute
        Caller here{.address = "computer " + std::to_string(number), .isLocal = true};
        // Number 7 gets 13810000007: adding to ten million keeps the length the same.
        string phone = "138" + std::to_string(10'000'000 + number);
        auto code = accounts.SendCode(phone, "", here);
        accounts.Register({{"account", "player" + std::to_string(number)}, {"phone", phone}, {"captcha", code}}, {}, here);
        // Registering used up its own code, so signing in asks for a second one.
        auto data = accounts.SignInByPhone(phone, accounts.SendCode(phone, "", here), here).as_object();
        token = TextOf(data, "token");
        id = TextOf(data.at("data").as_object(), "userId");
    }
};

/// Services in a folder of their own, and who plays there.
template <class One> struct World {
    explicit World(int count) {
        folder = std::filesystem::temp_directory_path() / "services-bench-XXXXXX";
        if (!mkdtemp(folder.data())) throw std::runtime_error("no folder");
        Start();
        // The first start ran with port 0 and found a free one. It is kept, so players and later
        // starts use the same.
        port = services->port;
        // The services must have ended before the accounts file is opened here.
        services->Close();
        std::ifstream file(folder + "/keys.json");
        keys = json::parse(string(std::istreambuf_iterator<char>(file), {})).as_object();
        for (int i = 0; i < count; ++i) Add(i);
        Accounts accounts(folder + "/accounts.db", false);
        for (auto& player : players) player.SignUp(accounts);
    }
    ~World() {
        // The program goes first, so that it doesn't write into a folder that is being removed.
        services.reset();
        std::filesystem::remove_all(folder);
    }
    // The reference holds only until the next Add, which may move the whole vector.
    One& Add(int number) {
        auto& player = players.emplace_back();
        player.number = number;
        player.port = port;
        player.keys = keys;
        return player;
    }
    void Start() {
        // The new program is started before the old pointer is let go, so the old one must be
        // closed by then to free the port.
        services = std::make_unique<Program>(vector<string>{"--script", "--data", folder, "--port", std::to_string(port)});
    }

    string folder;
    int port = 0;
    json::object keys;
    std::unique_ptr<Program> services;
    vector<One> players;
};

// In bytes, to be compared with JournalBytes, which measures the write-ahead file that SQLite
// keeps beside world.db.
constexpr double MostJournal = 24e6;
inline double JournalBytes(const string& folder) { return double(std::filesystem::file_size(folder + "/world.db-wal")); }

/// What so great a part of them stays below.
inline double Within(vector<double> times, double part) {
    // Of ten times and a part of 0.5 it returns the sixth smallest. No times at all give 1e9, so a
    // measurement that failed can't pass as a fast one.
    std::sort(times.begin(), times.end());
    return times.empty() ? 1e9 : times[std::min(times.size() - 1, size_t(double(times.size()) * part))];
}

/// Prints each figure beside its budget, and counts them.
struct Judge {
    template <class... Numbers> void operator()(bool isWithin, const string& figure, const char* format, Numbers... numbers) {
        ++(isWithin ? within : over);
        printf("%-7s %s: ", isWithin ? "within" : "OVER", figure.c_str());
        printf(format, numbers...);
        printf("\n");
        // Shows each line at once, also when the output goes into a pipe.
        fflush(stdout);
    }
    int within = 0, over = 0;
};

void MeasureChat(Judge& judge);
void MeasureCalls(Judge& judge);
void MeasureFloods(Judge& judge);
void MeasureEvening(Judge& judge, int seconds);
