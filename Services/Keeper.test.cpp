/*
 * Runs the built keeper program as a process of its own, with the password and the typed lines on
 * its input, and checks its exit code, its words and what the services then list. One helper feeds
 * it through a pipe, another through a pseudo-terminal, and a third asks the services directly, so
 * that a kill can fall into the middle of a wish. The last test needs no services: it holds the
 * README's commands against a play script.
 */
#include "Network.test.h"
#include <thread>

// The keeper's program as it runs.

static const string ProgramFolder =
    std::filesystem::read_symlink("/proc/self/exe").parent_path();    // before a test mounts something there

struct KeeperOnline : Network {
    string Say(const string& password, const vector<string>& words, const string& lines) {    // its code, then what it says
        string command = "'" + ProgramFolder + "/keeper' --data " + folder.path;
        for (auto& word : words) command += " '" + word + "'";
        return Run(command, password, lines);
    }
    // `script` puts the program on a terminal in place of the pipe and hands its exit code on;
    // `timeout` ends a run that still waits after 20 seconds.
    string Paste(const string& password, const string& lines) {    // into a terminal
        return Run(
            "timeout 20 script -qec '\"" + ProgramFolder + "/keeper\" --data " + folder.path + "' /dev/null", password, lines);
    }
    static string Run(const string& program, const string& password, const string& lines) {
        // printf repeats its format, so the password and each shell word of `lines` arrive as a
        // line of their own: `undo yes` makes three lines with the password. `lines` stays
        // unquoted for that, and its callers do the quoting.
        auto command = "printf '%s\\n' '" + password + "' " + lines + " | " + program;
        auto* output = popen((command + " 2>&1").c_str(), "r");
        string text;
        for (int letter; (letter = fgetc(output)) != EOF;) text += char(letter);
        // The status of a pipeline is that of its last command, here the program. It stands before
        // the text, so one comparison covers both, as in "0 Send the letter".
        return std::to_string(WEXITSTATUS(pclose(output))) + " " + text;
    }
    json::object Ask(const string& token, const string& work, const string& job, const string& seen = "") const {
        return Network::Ask("/keeper/" + work, {{"letter", "Storm"}, {"to", "all"}, {"job", job}, {"seen", seen}}, token);
    }
    string SignIn(const string& password) const {
        return TextOf(
            Network::Ask("/wendle/userAdminLogin", {{"account", "operator"}, {"password", password}}).at("data").as_object(),
            "token");
    }
    static string Password(const Program& services) { return TextOf(services.ready.at("operator").as_object(), "password"); }
};

/// Killed while it is done: either it is done or not. Who asks again has it done, and once.
TEST_F(KeeperOnline, EndsInTheMiddleAndIsDoneOnce) {
    auto password = Password(*services), token = SignIn(password);
    for (int i = 0; i < 6; ++i) {
        // This call has an empty `seen` and fetches the message; the later ones hand that message
        // back under the same job name.
        auto job = "job" + std::to_string(i), text = TextOf(Ask(token, "letter", job), "message");
        std::thread wish([&] { Ask(token, "letter", job, text); });
        // The kill comes 0, 400 and up to 2000 microseconds after the wish sets out, to meet the
        // work at different points.
        std::this_thread::sleep_for(std::chrono::microseconds(i * 400));
        services->Kill();
        wish.join();
        Start();
        auto again = Ask(token, "letter", job, text);
        EXPECT_EQ(TextOf(again, "code"), "200") << json::serialize(again);
        auto letters = TextOf(Ask(token, "letters", ""), "data");
        EXPECT_EQ(std::count(letters.begin(), letters.end(), '\n'), 2) << letters;
        // Undone at the end of the round, else the next round would count a third line.
        auto undo = TextOf(Ask(token, "undo", job + "back"), "message");
        EXPECT_EQ(TextOf(Ask(token, "undo", job + "back", undo), "code"), "200");
    }
}

TEST_F(KeeperOnline, AsksForThePasswordAndAYes) {
    auto password = Password(*services);
    EXPECT_TRUE(
        Say("wrong", {"letter", "Storm", "--to", "all"}, "yes").starts_with("1 keeper: that is not the operator's password"));
    EXPECT_TRUE(Say(password, {"letter", "Storm", "--to", "all"}, "no").ends_with("Nothing was done.\n"));
    services->Order({{"order", "garble"}, {"kind", "keeper"}, {"count", 1}});
    EXPECT_TRUE(Say(password, {"letter", "Storm", "--to", "all"}, "yes")
            .starts_with("0 Send the letter \"That was some wind\" to all players\n"));
    auto session =
        Say(password, {}, "'letters' 'close \"Tea, then \\\"cake\\\"\"' yes 'open' \"$(printf 'yes\\r')\" 'save' 'undo' yes");
    for (auto* part : {"2 ", "\"That was some wind\" to all", "  Tea, then \"cake\"\n", "Open the island", "Write: save back"})
        EXPECT_NE(session.find(part), string::npos) << part << session;
    EXPECT_TRUE(session.ends_with("That was line 7; those behind it were left out.\n")) << session;
    auto letters = Say(password, {"letters"}, "");
    EXPECT_EQ(std::count(letters.begin(), letters.end(), '\n'), 2) << letters;
    EXPECT_TRUE(Say(password, {"letter", "Storm"}, "").starts_with("1 "));
    EXPECT_TRUE(Say(password, {"letter", "Storm", "--too", "all"}, "").starts_with("2 Write: letter"));

    std::ifstream log(folder.path + "/log.txt");
    string text(std::istreambuf_iterator<char>(log), {});
    for (auto& secret : {password, string("cake")}) EXPECT_EQ(text.find(secret), string::npos);
    services->Kill();
    EXPECT_TRUE(Say(password, {"letters"}, "").ends_with("the services don't answer\n"));
}

/// Of a week that is pasted whole, one line is refused: what comes behind it must not undo something else.
TEST_F(KeeperOnline, LeavesOutWhatWasPastedBehindARefusal) {
    auto password = Password(*services);
    EXPECT_TRUE(Say(password, {"close", "Tea"}, "yes").starts_with("0 "));
    auto said = Paste(password, "'look nobody' undo yes");
    EXPECT_NE(said.find("The lines behind it were left out."), string::npos) << said;
    EXPECT_EQ(Say(password, {"done"}, "").find("undone"), string::npos);
}

/// What the README tells keepers to paste is what a story plays.
TEST(KeepersWeek, IsPlayed) {
    auto read = [](const char* path) {
        std::ifstream file(path);
        return string(std::istreambuf_iterator<char>(file), {});
    };
    auto readme = read("Services/README.md"), story = read("Tests/Play/KeepersWeek.play");
    // Searching from `start + 1` keeps the section's own heading from being taken for its end.
    auto start = readme.find("\n## A keeper's week"), end = readme.find("\n## ", start + 1);
    ASSERT_NE(end, string::npos);
    std::istringstream lines(readme.substr(start, end - start));
    bool isCode = false;
    int count = 0;
    for (string line; std::getline(lines, line);) {
        if (line.starts_with("```")) isCode = !isCode;
        else if (isCode && !line.empty() && line != "yes" && !line.starts_with("./") && !line.starts_with("build/")) {
            ++count;
            // What follows three spaces explains the command and is cut off; without them `find`
            // gives npos and the whole line is compared.
            EXPECT_NE(story.find("\nkeeper " + line.substr(0, line.find("   ")) + "\n"), string::npos) << line;
        }
    }
    // Keeps the test from passing when hardly a command was found to compare.
    EXPECT_GT(count, 5);
}
