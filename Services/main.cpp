#include "Clock.h"
#include "Lan.h"
#include "Log.h"
#include "Server.h"
#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <iostream>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

static const char* Help = R"(services: the online service that the game talks to. More in Services/README.md

  --data FOLDER      where its files lie
  --address 127.0.0.1, --port 8420
  --idle SECONDS     ends after so long without a connection (600); 0 is never
  --real-names       players have to verify their age
  --lan              also for other machines of the house; prints the code to join
  --script           takes orders from standard input and ends with it
  --clock FILE       follows the time in this file
  --operator         prints a new password for the operator, and ends
)";

static string DefaultFolder() {
    auto* data = getenv("XDG_DATA_HOME");
    auto* home = getenv("HOME");
    if ((!data || !*data) && (!home || !*home)) throw std::runtime_error("no home folder; say --data FOLDER");
    return (data && *data ? string(data) : string(home) + "/.local/share") + "/tumbrovale/services";
}

/// Two of them in one folder would undo each other's work.
static void Lock(const string& folder) {
    int file = open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) throw std::runtime_error("cannot write into " + folder);
    if (flock(file, LOCK_EX | LOCK_NB)) throw std::runtime_error("other services are running in " + folder);
}

static void Print(const json::object& line) { std::cout << json::serialize(line) << std::endl; }

static int Run(const vector<string>& arguments) {
    Server::Options options;
    Town::Options town;
    string clock;
    bool isScript = false, isLan = false, wantsPassword = false;
    for (size_t i = 0; i < arguments.size(); ++i) {
        auto& name = arguments[i];
        auto value = [&]() -> const string& {
            if (i + 1 >= arguments.size()) throw std::runtime_error(name + " needs a value");
            return arguments[++i];
        };
        auto number = [&](int most) {
            auto& text = value();
            if (text.empty() || text.size() > 9 || text.find_first_not_of("0123456789") != string::npos || std::stoi(text) > most)
                throw std::runtime_error(name + " needs a number up to " + std::to_string(most));
            return std::stoi(text);
        };
        if (name == "--data") town.folder = value();
        else if (name == "--address") options.address = value();
        else if (name == "--port") options.port = number(65534);
        else if (name == "--idle") options.idle = number(100'000'000);
        else if (name == "--clock") clock = value();
        else if (name == "--script") isScript = options.takesOrders = true;
        else if (name == "--lan") isLan = true;
        else if (name == "--real-names") town.asksRealNames = true;
        else if (name == "--operator") wantsPassword = true;
        else {
            std::cout << Help;
            return name == "--help" || name == "-h" ? 0 : 2;
        }
    }
    if (isScript || isLan) options.idle = 0;

    umask(077);    // its files are nobody else's
    signal(SIGPIPE, SIG_IGN);
    rlimit files;
    if (!getrlimit(RLIMIT_NOFILE, &files)) {
        files.rlim_cur = files.rlim_max;
        setrlimit(RLIMIT_NOFILE, &files);
    }
    if (town.folder.empty()) town.folder = DefaultFolder();
    std::filesystem::create_directories(town.folder);
    town.folder = std::filesystem::canonical(town.folder);
    if (wantsPassword) {
        Accounts accounts(town.folder + "/accounts.db", town.asksRealNames);
        std::cout << "operator: " << accounts.NewOperatorPassword() << std::endl;
        return 0;
    }
    Lock(town.folder);
    if (!clock.empty()) Clock::Follow(clock);
    Log::Open(town.folder + "/log.txt", isScript);

    Town services(town);
    optional<Lan> lan;
    if (isLan) options.lan = &lan.emplace(town.folder);
    Server server(services, options);
    Log::Write("started at " + server.url);

    json::object ready{{"ready", true}, {"url", server.url}, {"data", town.folder}};
    if (!services.accounts.HasOperator()) {
        auto password = services.accounts.NewOperatorPassword();
        if (isScript || isatty(1)) ready["operator"] = {{"account", "operator"}, {"password", password}};    // never into a log
    }
    Print(ready);
    if (lan) Print({{"join", lan->JoinCode(server.port + 1, services.keys)}});
    services.accounts.showCode = [](const string& phone, const string& code) { Print({{"phone", phone}, {"code", code}}); };
    server.Run();
    Log::Write("ended");
    return 0;
}

int main(int count, char** values) {
    try {
        return Run({values + 1, values + count});
    } catch (const std::exception& error) {
        std::cerr << "services: " << error.what() << std::endl;
        return 1;
    }
}
