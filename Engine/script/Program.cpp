#include "script/Program.h"
#include "graphics/Screen.h"
#include "net/Base64.h"
#include "net/Web.h"
#include "resources/Device.h"
#include "resources/Preferences.h"
#include "resources/Profile.h"
#include "resources/Resources.h"
#include "script/Turns.h"
#include "text/Fonts.h"
#include <csignal>

namespace {

struct Options {
    Options(int argc, char** argv) {
        const std::map<string, string*> known = {{"--profile", &profile}, {"--size", &size}, {"--services", &Program::services},
            {"--services-data", &Program::servicesFolder}, {"--conductor", &conductor}, {"--clock", &clock}, {"--seed", &seed},
            {"--journal", &journal}, {"--join", &join}};
        for (int i = 1; i < argc; ++i) {
            auto option = known.find(argv[i]);
            if (option == known.end()) {
                Program::arguments.Add(argv[i]);
                continue;
            }
            if (i + 1 == argc) throw Error("{0} needs a word after it.", argv[i]);
            *option->second = argv[++i];
        }
        const auto parts = Split(size, "x");
        if (parts.size() == 2) width = ParseNumber<int>(parts[0]).value_or(0), height = ParseNumber<int>(parts[1]).value_or(0);
        if (width < 64 || height < 64 || width > 16384 || height > 16384)
            throw Error("\"{0}\" is no size for a window. Write it as --size 1920x1080.", size);
    }
    string profile = "player", size = "1920x1080", conductor, clock, seed, journal, join;
    int width = 0, height = 0;
};

/// Writes down each exchange with its time: two plays of one script must give the same file.
void KeepJournal(const string& path) {
    auto file = std::make_shared<std::ofstream>(path, std::ios::app);
    if (!*file) throw Error("{0} can't be written. Please choose another file for --journal.", path);
    Web::journal = [file](const string& line) {
        *file << Frame::count << " " << DateTime::UtcNow().ToText("HH:mm:ss.fff") << " " << line << std::endl;
    };
}

/// The code that the services of another machine have printed: where they are, their certificate, and the keys that
/// mark this game.
struct Host {
    explicit Host(const string& code);
    string url, certificate, keys;
};
/// Whoever copies it often takes the whole line, and a mail breaks it into several.
string OnlyCode(string text) {
    text.erase(0, std::min(text.find("eyJ"), text.size()));    // so each begins
    std::erase_if(text, [](unsigned char sign) { return !std::isalnum(sign) && sign != '-' && sign != '_'; });
    return text;
}
Host::Host(const string& code) {
    if (code.empty()) return;
    Dictionary<string, string> host;
    try {
        host = FromJson<Dictionary<string, string>>(FromBase64(OnlyCode(code)).value_or(""));
    } catch (const Error&) {}
    if (!host["url"].starts_with("https://") || host["certificate"].size() != 64)
        throw Error("This is no join code. Please copy the whole code that the other machine shows after services --lan.");
    url = host["url"];
    certificate = host["certificate"];
    keys = ToJson(host);
}

void PlayInRealTime() {
    // The terminal it was started from closes: that ends it like its own window, unless nohup has started it
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    while (!Program::isQuitting) {
        const float seconds = Screen::WaitForFrame();
        Screen::Poll();
        if (!Device::runsInBackground && Device::IsHidden()) continue;
        Web::Update();
        Frame::Step(std::min(seconds, 0.25f));    // after a long halt the game goes on where it was
    }
}

/// Services that keep silent don't hold up the end for long. Meanwhile the game stands still: what happened now would be lost.
void SayFarewell() {
    constexpr float Patience = 2;
    for (float passed = 0; !Program::farewell->IsDone() && passed < Patience;) {
        const float seconds = Frame::isVirtual ? Frame::TestStep : Screen::WaitForFrame();
        Frame::timeScale = 0;
        Web::Update();
        Frame::Step(std::min(seconds, 0.25f));
        if (Frame::isVirtual) Web::Settle();
        passed += seconds;
    }
}

}    // namespace

string Program::Option(string_view argument, string otherwise) {
    const int place = arguments.IndexOf(string(argument));
    return place >= 0 && place + 1 < arguments.Count() ? arguments[place + 1] : otherwise;
}
bool Program::IsScripted() { return Web::isScripted; }
void Program::Quit() { isQuitting = true; }

int RunProgram(int argc, char** argv, Action<> start) {
    try {
        const Options options(argc, argv);
        std::unique_ptr<Turns> turns;
        if (!options.conductor.empty())
            turns = std::make_unique<Turns>(ParseNumber<int>(options.conductor).value_or(-1), options.clock);
        else Frame::isVirtual = false;
        if (auto seed = ParseNumber<unsigned long long>(options.seed)) Dice::Seed(*seed);
        else if (!turns) Dice::Seed((unsigned long long)WallClock::Ticks());
        if (!options.journal.empty()) KeepJournal(options.journal);

        AssetFolders::Check();
        Fonts::Check();
        Profile::isForTests = turns != nullptr;
        const Host host(options.join);
        // What this machine remembers of its own player, as his password, is nothing for the host
        Profile::Open(Program::title, options.profile + (host.url.empty() ? "" : "@" + host.certificate.substr(0, 8)));
        if (Program::servicesFolder.empty() && !turns)
            Program::servicesFolder = Profile::ApplicationFolder(Program::title) + "/services";
        if (!host.url.empty()) {
            Web::Trust(host.certificate);
            Program::services = host.url;
            Program::hostKeys = host.keys;
        }
        if (turns) Screen::SetSize(options.width, options.height);
        else Screen::Open({.title = Program::title, .width = options.width, .height = options.height, .icon = Program::icon});

        try {
            start();
        } catch (const std::exception& error) {
            throw Error("The game can't begin: {0}. If you have changed nothing there, please copy the folder Assets/ anew.",
                error.what());
        }
        if (turns) turns->Play();
        else PlayInRealTime();
        Scene::TellQuit();
        SayFarewell();
        Preferences::Flush();
        Core::BeginFreshGame();    // all objects end as they do in a level's end
        Screen::Close();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
