/*
 * Starts the online services, or does one of two smaller jobs, and ends. Run reads the options,
 * prepares the process and the folder, and then makes a new password for the operator, goes back
 * to a copy, or serves. Serving means a Town and a Server on it, built anew in a loop as long as
 * Server::Run asks for it. The lock comes first, then the last port is read, and only then is the
 * old address removed. The new address is written for games and keepers to find, and a line of
 * JSON tells whoever started the program.
 */
#include "Clock.h"
#include "Copies.h"
#include "Folder.h"
#include "Lan.h"
#include "Limits.h"
#include "Log.h"
#include "Secrets.h"
#include "Server.h"
#include "Twin.h"
#include "Versions.h"
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <poll.h>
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
  --restore DATE     goes back to the copy of that day, and ends; without a date it lists the days
  --restore TIME --player NAME
                     brings back one player's save as it was; without a time it lists what there is
)";

/// Two of them in one folder would undo each other's work.
static void Lock(const string& folder) {
    // The file is left open on purpose: the lock lasts as long as the process and goes with it,
    // even after a crash. Call this once per process, since a second open would be refused by the
    // first.
    int file = open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) throw std::runtime_error("cannot write into " + folder);
    if (flock(file, LOCK_EX | LOCK_NB)) {
        // One byte is left over, so what was read always ends with a zero.
        char process[20] = "";
        if (read(file, process, sizeof process - 1) < 0) process[0] = 0;
        throw std::runtime_error(
            "other services are running in " + folder + (*process ? string("; `kill ") + process + "` ends them" : ""));
    }
    auto process = std::to_string(getpid());
    // Emptied first, or a shorter number would leave the end of a longer one: 987 over 12345 would
    // read 98745.
    if (ftruncate(file, 0) || write(file, process.data(), process.size()) < 0)
        return;    // a full disk: it is only told to others
}

/// The game looks here for the services of its own user: at the usual port may be somebody else's.
static void TellAddress(const string& folder, const string& url) {
    // Written aside and then renamed, so a reader finds the old address or the new one, never half
    // of one. The nameless stream is closed at the end of its line, before the rename.
    std::ofstream(Folder::AddressFile(folder) + ".new") << url;
    std::error_code ignored;    // a full disk stops nobody who plays already
    std::filesystem::rename(Folder::AddressFile(folder) + ".new", Folder::AddressFile(folder), ignored);
}
/// The one of the last time, for games that are still open.
static int LastPort(const string& folder) {
    string url;
    std::ifstream(Folder::AddressFile(folder)) >> url;
    return atoi(url.substr(url.rfind(':') + 1).c_str());
}

// std::endl also flushes, so a program at the other end of a pipe gets the line at once.
static void Print(const json::object& line) { std::cout << json::serialize(line) << std::endl; }

/// Who started us may not read what we say: then it is lost, and nobody waits.
static void TellIfHeard(const json::object& line) {
    pollfd output{1, POLLOUT, 0};
    // Waits not at all: a full pipe gives 0 here. A closed one sets more than POLLOUT, so the
    // comparison is exact.
    if (poll(&output, 1, 0) == 1 && output.revents == POLLOUT) Print(line);
}

// Without a player the whole folder goes back, with one only his save. In both cases a missing
// time lists what there is and changes nothing that was saved. The lock keeps running services
// from writing meanwhile.
static int GoBack(const string& folder, const string& time, const string& player) {
    Lock(folder);
    auto tellWaiting = [&] {
        if (auto waiting = Copies::Waiting(folder); !waiting.empty()) std::cout << waiting << std::endl;
    };
    if (player.empty()) {
        if (time.empty()) {
            const auto days = Copies::Days(folder);
            if (days.empty()) std::cout << "There is no copy in " << folder << std::endl;
            for (auto& day : days) std::cout << day << std::endl;
            for (auto& one : Copies::Replaced(folder)) std::cout << one << "  as it was before somebody went back" << std::endl;
            tellWaiting();
            return 0;
        }
        auto kept = Copies::Restore(folder, time);
        std::cout << "All is as it was on " << time << ". This brings back what stood there until now: services --restore "
                  << kept << std::endl;
        tellWaiting();
        return 0;
    }
    // Has to come before the two files are opened.
    Copies::CheckWhole(folder);
    Database world(folder + "/world.db");
    Accounts accounts(folder + "/accounts.db", false);
    auto id = accounts.Find(player);
    if (id.empty()) throw std::runtime_error("no player \"" + player + "\"");
    if (time.empty())
        for (auto& one : Versions::Times(world, id)) std::cout << one << std::endl;
    else {
        Versions::GoBack(world, id, time);
        accounts.SignOutEverywhere(id);    // a game that was left open would mix two times
    }
    return 0;
}

static int Run(const vector<string>& arguments) {
    Server::Options options;
    Town::Options town;
    string clock, time, player;
    optional<int> port;
    bool isScript = false, isLan = false, wantsPassword = false, goesBack = false;
    for (size_t i = 0; i < arguments.size(); ++i) {
        auto& name = arguments[i];
        // Moves i on to the value, so the loop doesn't take it for an option. `name` still refers
        // to the option itself, which the error needs.
        auto value = [&]() -> const string& {
            if (i + 1 >= arguments.size()) throw std::runtime_error(name + " needs a value");
            return arguments[++i];
        };
        auto number = [&](int most) {
            auto& text = value();
            // At most nine digits, so std::stoi can't overflow: 999'999'999 still fits an int. A
            // sign or a blank is refused as well. The port's limit of 65534 leaves room for the
            // port + 1 of the join code.
            if (text.empty() || text.size() > 9 || text.find_first_not_of("0123456789") != string::npos || std::stoi(text) > most)
                throw std::runtime_error(name + " needs a number up to " + std::to_string(most));
            return std::stoi(text);
        };
        if (name == "--data") town.folder = value();
        else if (name == "--address") options.address = value();
        else if (name == "--port") port = number(65534);
        else if (name == "--idle") options.idle = number(100'000'000);
        else if (name == "--clock") clock = value();
        else if (name == "--script") isScript = options.takesOrders = true;
        else if (name == "--lan") isLan = true;
        else if (name == "--real-names") town.asksRealNames = true;
        else if (name == "--operator") wantsPassword = true;
        else if (name == "--player") player = value();
        else if (name == "--restore") {
            goesBack = true;
            // The time may be missing: in "--restore --player russet01" the next word begins with
            // dashes and is left to the loop.
            if (i + 1 < arguments.size() && !arguments[i + 1].starts_with("--")) time = value();
        } else {
            std::cout << Help;
            // An unknown option shows the same help but ends with 2, so a script notices.
            return name == "--help" || name == "-h" ? 0 : 2;
        }
    }
    // Stands behind the loop, so it wins over --idle wherever that was written.
    if (isScript || isLan) options.idle = 0;

    // Has to come before the first file or folder is made, as it only counts for new ones.
    umask(077);    // its files are nobody else's
    // Writing to a connection or pipe that the other side has closed then fails with an error and
    // doesn't end the process.
    signal(SIGPIPE, SIG_IGN);
    rlimit files;
    if (!getrlimit(RLIMIT_NOFILE, &files)) {
        // Each connection takes a file handle, so the limit is raised as far as the system lets a
        // process go by itself.
        files.rlim_cur = files.rlim_max;
        setrlimit(RLIMIT_NOFILE, &files);
    }
    if (town.folder.empty()) town.folder = Folder::Default();
    std::filesystem::create_directories(town.folder);
    // canonical throws when the folder doesn't exist, so it is created first.
    town.folder = std::filesystem::canonical(town.folder);
    if (wantsPassword) {
        // With accounts.db in place no lock is asked for, so running services don't stand in the
        // way of a new password. Only when it is missing or empty are the files checked first, and
        // that needs the lock.
        if (!Twin::HasBytes(town.folder + "/accounts.db")) {    // a new one would take the place of its twin
            Lock(town.folder);
            Copies::CheckWhole(town.folder);
        }
        Accounts accounts(town.folder + "/accounts.db", town.asksRealNames);
        std::cout << "operator: " << accounts.NewOperatorPassword() << std::endl;
        return 0;
    }
    if (goesBack) return GoBack(town.folder, time, player);
    Lock(town.folder);
    // A port that was asked for, or that other machines rely on, must not be swapped for another.
    options.mayMove = !port && !isLan;
    if (port) options.port = *port;
    else if (int last = LastPort(town.folder); last > 0 && !isLan) options.port = last;
    // Until the server is up nobody should find the address of the last run.
    std::filesystem::remove(Folder::AddressFile(town.folder));
    if (!clock.empty()) Clock::Follow(clock);
    Log::Open(town.folder + "/log.txt", isScript);

    Limits::isEachLocalAddressAnother = isScript;
    if (isScript) Secrets::lanes = 1;    // nobody's passwords: they need no slow hash
    // Lives outside the loop, because options.lan points to it and each new Server gets the same
    // options.
    optional<Lan> lan;
    if (isLan) options.lan = &lan.emplace(town.folder);
    // Each round destroys the Server and then its Town before the next pair is built, so the files
    // are closed when they are opened again. What the starter waits for is printed in the first
    // round only.
    for (bool isFirst = true;; isFirst = false) {
        Town services(town);
        Server server(services, options);
        Log::Write("started at " + server.url);
        TellAddress(town.folder, server.url);
        json::object ready{{"ready", true}, {"url", server.url}, {"data", town.folder}};
        // Happens with a new folder. When the output is neither a script's nor a terminal, the
        // password is not shown, and --operator makes another.
        if (!services.accounts.HasOperator()) {
            auto password = services.accounts.NewOperatorPassword();
            if (isScript || isatty(1))
                ready["operator"] = {{"account", "operator"}, {"password", password}};    // never into a log
        }
        if (isFirst) Print(ready);
        if (isFirst && lan) {
            // The join code names the port after the server's own.
            Print({{"join", lan->JoinCode(server.port + 1, services.keys)}});
            if (Lan::Address() == Lan::OnlyHere)
                std::cerr << "services: there is no network, so this code only works on this computer. Once there is one, the "
                             "code for others follows."
                          << std::endl;
        }
        // Comes at any later time, when the reader may be gone, hence not Print.
        server.onNewAddress = [&] { TellIfHeard({{"join", lan->JoinCode(server.port + 1, services.keys)}}); };
        services.accounts.showCode = [](const string& phone, const string& code, const string& from) {
            TellIfHeard({{"phone", phone}, {"code", code}, {"from", from}});
        };
        // The next round asks for the port that this one got, so that games find the services
        // again.
        options.port = server.port;
        // True means a regular end; false leads to the next round.
        if (server.Run()) break;
        Log::Write("a file is damaged: beginning anew, which mends it");
    }
    Log::Write("ended");
    return 0;
}

/// The system hands out memory in large pages in a fraction of the time, and the end of a season needs much at once.
/// Only a program's begin can ask for them.
static void TakeLargePages(char** values) {
    // The C library reads this variable only when a program starts, so it is set and the program
    // starts itself again. Finding it set is also what stops the second start from doing the same,
    // and it leaves a value of the user's own alone.
    if (getenv("GLIBC_TUNABLES")) return;
    setenv("GLIBC_TUNABLES", "glibc.malloc.hugetlb=1", 1);
    std::error_code error;
    // Returns only when it fails. The process number stays the same, and the arguments are passed
    // on unchanged.
    execv(std::filesystem::read_symlink("/proc/self/exe", error).c_str(), values);    // if that fails, it goes on without
}

int main(int count, char** values) {
    // Stands before all else, since whatever was done until then would be lost with the new start.
    TakeLargePages(values);
    try {
        // Leaves out the program's own name. Handlers are tried in order, so the one for a full
        // disk has to stand before the general one.
        return Run({values + 1, values + count});
    } catch (const DiskFull&) {
        std::cerr << "services: the disk is full. Nothing was lost; make some room, then start them again." << std::endl;
        return 1;
    } catch (const std::exception& error) {
        std::cerr << "services: " << error.what() << std::endl;
        return 1;
    }
}
