/*
 * Runs the built services as a child process and talks with it over two pipes, one line of JSON
 * each way. The constructor writes the clock file, forks, and waits for the child's first line,
 * which holds the address that the rest of the program is then given through Program. After that
 * each order is one line written and one line read, so replies can't get mixed up. The clock file
 * carries the game's time across, and WaitUntil writes it anew after each frame.
 */
#pragma once
#include "net/Web.h"
#include "resources/Profile.h"
#include "script/Program.h"
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

/// For tests: services of their own, with the built program of Services/, until this ends. There it is ten in the morning of the
/// first of May, whenever and wherever a test runs, and time goes on with the frames.
struct OwnServices {
    explicit OwnServices(const List<string>& options = {}) {
        int orders[2], lines[2];
        if (pipe2(orders, O_CLOEXEC) || pipe2(lines, O_CLOEXEC)) throw Error("no pipes");
        const string program = (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "Services/services").string(),
                     data = Profile::Path("services");
        // The clock is written before the fork, so that the child finds a time in it when it
        // starts.
        clock = open(Profile::Path("services_clock").c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
        TellTime();
        List<string> words{program, "--script", "--data", data, "--port", "0", "--clock", Profile::Path("services_clock")};
        words.AddRange(options);
        std::vector<char*> arguments;
        // The pointers lead into words, so that list must stay unchanged until execv; the nullptr
        // marks its end.
        for (auto& word : words) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        process = fork();
        if (process == 0) {
            // A copy made by dup2 is without the close-on-exec flag: 0 and 1 stay open in the new
            // program, while the pipes' own descriptors close by themselves.
            dup2(orders[0], 0);
            dup2(lines[1], 1);
            execv(program.c_str(), arguments.data());
            _exit(127);
        }
        // With these ends left open here, a child that has died would never give an end of file,
        // and ReadLine would wait forever.
        close(orders[0]);
        close(lines[1]);
        input = orders[1];
        output = fdopen(lines[0], "r");
        auto ready = FromJson<Dictionary<string, Value>>(ReadLine());
        if (auto* account = ready.Find("operator")) keeperPassword = account->To<Value::Fields>().Get("password").ToText();
        Program::services = ready["url"].ToText();
        Program::servicesFolder = data;
    }
    ~OwnServices() {
        Program::services.clear();
        Program::servicesFolder.clear();
        // At -1 TellTime writes nothing, so WaitUntil also works when no services run.
        close(std::exchange(clock, -1));
        close(input);
        fclose(output);
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
    }
    /// As in Services/README.md: {"order":"refuse","kind":"save"}
    Dictionary<string, Value> Order(const string& line) {
        if (write(input, (line + "\n").data(), line.size() + 1) < 0) throw Error("the services have ended");
        auto reply = FromJson<Dictionary<string, Value>>(ReadLine());
        if (!reply["ok"].To<bool>()) throw Error("{0}", reply["error"].ToText());
        return reply;
    }
    void Kill() { kill(process, SIGKILL); }
    string keeperPassword;

    /// Plays frames as the program does until something is so, at most 30 seconds of the game: a question waits 20.
    static bool WaitUntil(const std::function<bool()>& isSo) {
        for (int i = 0; i < 750 && !isSo(); ++i) {
            Web::Update();
            Frame::Step();
            TellTime();
            Web::Settle();
        }
        return isSo();
    }
    template <class T> static T Get(const Task<T>& task) {
        WaitUntil([&] { return task.IsDone(); });
        return task.Result();
    }

private:
    static void TellTime() {
        const DateTime morning(2026, 5, 1, 10, 0, 0, TimeZone::Local);
        // With unscaledTime at 90 the child reads 10:01:30, local time, as UTC ticks.
        const long long ticks = morning.ToUtc().AddSeconds(Frame::unscaledTime).ticks;
        if (clock >= 0 && pwrite(clock, &ticks, sizeof(ticks), 0) < 0) throw Error("the services' clock can't be set");
    }
    string ReadLine() {
        string line;
        for (int letter; (letter = fgetc(output)) != EOF && letter != '\n';) line += char(letter);
        if (line.empty()) throw Error("the services did not start: build the target services");
        return line;
    }
    inline static int clock = -1;
    pid_t process = 0;
    int input = -1;
    FILE* output = nullptr;
};
