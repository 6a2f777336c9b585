/*
 * The keeper's program: it signs in, then carries out the one command it was given or reads
 * commands from standard input. Do leads each through the same talk: ask what would happen, show
 * it, wait for "yes", then ask again with the shown text as proof of what was agreed to. Insist
 * repeats a request that got no answer under the same job. Converse gathers the outcomes, and the
 * worst one becomes the program's exit code.
 */
#include "../Folder.h"
#include "../Secrets.h"
#include "Commands.h"
#include "Session.h"
#include <chrono>
#include <iostream>
#include <poll.h>
#include <termios.h>
#include <thread>
#include <unistd.h>

// Ordered from mild to grave, as Converse keeps the greatest: one NotDone and one NobodyKnows end
// with 3.
enum Outcome { Fine, NotDone, NotUnderstood, NobodyKnows };    // and the code with which the program ends

// Counts every line read, the password and each "yes" included, so that it matches the lines of a
// file.
static int linesRead = 0;
static bool ReadLine(string& line) {
    ++linesRead;
    const bool isThere = bool(std::getline(std::cin, line));
    if (line.ends_with('\r')) line.pop_back();    // a file from Windows
    return isThere;
}

/// From the terminal, without showing it, or from standard input.
static string ReadPassword() {
    termios before;
    // tcgetattr fails when the input is no terminal; `before` is then never filled, and never
    // used.
    bool isTerminal = !tcgetattr(0, &before);
    if (isTerminal) {
        auto silent = before;
        silent.c_lflag &= ~tcflag_t(ECHO);
        tcsetattr(0, TCSANOW, &silent);
        std::cout << "The operator's password: " << std::flush;
    }
    string password;
    ReadLine(password);
    if (isTerminal) {
        // The terminal would otherwise stay silent after the program. The Enter wasn't shown
        // either, hence the line break.
        tcsetattr(0, TCSANOW, &before);
        std::cout << std::endl;
    }
    return password;
}

/// Asks until an answer comes: services that have just ended may be back in a moment, and nothing is done twice.
static Session::Answer Insist(Session& session, const string& work, const json::object& form) {
    constexpr int Tries = 5;
    Session::Answer answer;
    // Any code ends it, a refusal too. When nothing ever comes it takes up to five waits of 20
    // seconds and four pauses, about 104 seconds.
    for (int i = 0; i < Tries && answer.code.empty(); ++i) {
        if (i) {
            std::cout << "No answer; asking again." << std::endl;
            std::this_thread::sleep_for(std::chrono::seconds(1));
        }
        answer = session.Ask(work, form);
    }
    return answer;
}

// The job stays the same through all rounds, so an order that is repeated can be known again.
static Outcome Do(Session& session, const Commands::Wish& wish, const string& job) {
    auto form = wish.form;
    form["job"] = job;
    while (true) {
        bool hasAgreed = form.contains("seen");
        auto answer = Insist(session, wish.work, form);
        // Without "seen" in the form this was a command that only tells something, and its text is
        // printed; otherwise the agreed change is done.
        if (answer.code == "200") {
            std::cout << (hasAgreed ? "Done; `undo " + job + "` takes it back.\n" : answer.text) << std::flush;
            return Fine;
        }
        if (answer.code.empty()) {
            std::cout << "The services don't answer. "
                      << (hasAgreed ? "It may be done or not: when they are back, `done` shows " + job +
                                          " if it is. Or say it again after --job " + job + ": then it isn't done twice."
                                    : "Nothing was done.")
                      << std::endl;
            // After a "yes" the request may have arrived and only its answer been lost, so this
            // isn't NotDone.
            return hasAgreed ? NobodyKnows : NotDone;
        }
        if (answer.code != "100") {
            std::cout << answer.text << " Nothing was done." << std::endl;
            return NotDone;
        }
        std::cout << (hasAgreed ? "Something has changed meanwhile, and nothing was done. Now it would be:\n" : "") << answer.text
                  << "Do it? Write yes: " << std::flush;
        string line;
        // At the end of the input the line stays empty, which counts as no.
        ReadLine(line);
        if (!isatty(0)) std::cout << std::endl;
        if (line != "yes") {
            std::cout << "Nothing was done." << std::endl;
            return NotDone;
        }
        // The services get back the very text that was agreed to. If they answer "100" again, the
        // loop shows the new text and asks anew.
        form["seen"] = answer.text;
    }
}

static string NewJob() { return Secrets::Digest(Secrets::Token()).substr(0, 8); }

/// What was pasted behind a command counts on it: its "yes" would agree to something else.
static void ForgetTheRest() {
    pollfd input{0, POLLIN, 0};
    if (poll(&input, 1, 0) == 1 && !tcflush(0, TCIFLUSH)) std::cout << "The lines behind it were left out.\n";
}

/// One command after the other, until "end". A file ends with the first one that is refused.
static int Converse(Session& session) {
    bool isTerminal = isatty(0);
    if (isTerminal) std::cout << "Write `help`, or `end`.\n";
    int worst = Fine;
    // Prints the prompt, then reads; the comma leaves ReadLine's result as the condition, so the
    // end of the input ends the loop.
    for (string line; std::cout << (isTerminal ? "keeper> " : "") << std::flush, ReadLine(line);) {
        const int number = linesRead;
        auto words = Commands::Split(line);
        if (words.empty()) continue;
        if (words[0] == "end" || words[0] == "exit" || words[0] == "quit") break;
        if (words[0] == "help") {
            std::cout << Commands::Help();
            continue;
        }
        // Stays so when Commands::Read throws.
        int outcome = NotUnderstood;
        try {
            outcome = Do(session, Commands::Read(words), NewJob());
        } catch (const std::exception& problem) { std::cout << problem.what() << std::endl; }
        worst = std::max(worst, outcome);
        if (outcome == Fine) continue;
        // In a file, later commands may build on the refused one; at a terminal the keeper can go
        // on.
        if (!isTerminal) {
            std::cout << "That was line " << number << "; those behind it were left out." << std::endl;
            break;
        }
        ForgetTheRest();
    }
    return worst;
}

int main(int count, char** values) {
    vector<string> words(values + 1, values + count);
    string folder, job;
    try {
        // Both options count only in front of the command, and only with a value behind them.
        while (words.size() > 1 && (words[0] == "--data" || words[0] == "--job")) {
            (words[0] == "--data" ? folder : job) = words[1];
            words.erase(words.begin(), words.begin() + 2);
        }
        if (!words.empty() && (words[0] == "help" || words[0] == "--help" || words[0] == "-h")) {
            std::cout << Commands::Help();
            return Fine;
        }
        auto wish = words.empty() ? Commands::Wish() : Commands::Read(words);    // before he has to type a password
        Session session(folder.empty() ? Folder::Default() : folder);
        // From here on a failure such as a wrong password ends with 1; a command that isn't
        // understood, or a folder without running services, ends with 2.
        try {
            session.SignIn(ReadPassword());
            return words.empty() ? Converse(session) : Do(session, wish, job.empty() ? NewJob() : job);
        } catch (const std::exception& problem) {
            std::cerr << "keeper: " << problem.what() << std::endl;
            return NotDone;
        }
    } catch (const std::exception& problem) {
        std::cerr << problem.what() << std::endl;
        return NotUnderstood;
    }
}
