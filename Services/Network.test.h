/*
 * Runs a whole Program for each test and talks to it over real connections, signed with the keys
 * found in its folder. SetUp starts it; Meet then gives the id and token that Save and other calls
 * on a player's behalf need. Calling Start again restarts it on the same data.
 */
#pragma once
#include "Program.h"
#include "Visitors.test.h"

/// The services as they run, at an address and in a folder of their own.
struct Network : testing::Test {
    vector<string> Options(const vector<string>& more = {}) const {
        vector<string> all{"--script", "--data", folder.path, "--address", "127.3.2.1", "--port", std::to_string(port)};
        all.insert(all.end(), more.begin(), more.end());
        return all;
    }
    void Start() {
        // The old program must be gone before the new one takes the same folder and port. The port
        // is 0 at first; the one received is kept for later starts.
        services.reset();
        services = std::make_unique<Program>(Options());
        port = services->port;
        std::ifstream file(folder.path + "/keys.json");
        keys = json::parse(string(std::istreambuf_iterator<char>(file), {})).as_object();
    }
    void SetUp() override { Start(); }

    std::unique_ptr<Wire> Connect() const { return std::make_unique<Wire>("127.3.2.1", port); }
    string Headers(const string& token = "") const {
        // The 5 must agree in the timestamp, in the hash before the key, and after the hash.
        return "Content-Type: application/json\r\nApp-Id: " + TextOf(keys, "appId") +
               "\r\ntimestamp: 5\r\nsign: " + Secrets::Md5("5" + TextOf(keys, "masterKey")) + ",5,master\r\n" +
               (token.empty() ? "" : "token: " + token + "\r\n");
    }
    json::object Ask(const string& path, const json::object& body, const string& token = "") const {
        auto text = Connect()->Ask("POST", path, Headers(token), json::serialize(body));
        boost::system::error_code error;
        auto reply = json::parse(text, error);
        // An unreadable reply becomes a code, so a test fails on a comparison instead of an
        // exception.
        return reply.is_object() ? reply.get_object() : json::object{{"code", "no JSON"}};
    }
    std::pair<string, string> Meet(const string& name) const {    // id and token
        Ask("/wendle/register", {{"account", name}, {"password", "password_1"}});
        auto data = Ask("/wendle/playerLogin", {{"account", name}, {"password", "password_1"}}).at("data").as_object();
        return {TextOf(data.at("data").as_object(), "userId"), TextOf(data, "token")};
    }
    string Save(const std::pair<string, string>& player, const string& text) const {
        return TextOf(Ask("/cloud-storage/execute/update",
                          {{"sql", "UPDATE GameSaveData SET DataFactory_ItemDiskData = ? WHERE objectId = ?"},
                              {"placeholderParamList", {text, player.first}}},
                          player.second),
            "code");
    }
    string Saved() {
        return TextOf(
            services->Order({{"order", "read"}, {"table", "GameSaveData"}, {"column", "DataFactory_ItemDiskData"}}), "value");
    }

    // Declared before services and so destroyed after them.
    TemporaryFolder folder;
    std::unique_ptr<Program> services;
    json::object keys;
    int port = 0;
};
