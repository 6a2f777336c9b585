/*
 * Turns what a keeper types into a Wish, a work with its form, by way of one table of commands.
 * Split cuts a line into words, and Read finds the command, sorts the words behind it into places
 * and options, and refuses what doesn't fit with the usage from the table. Help prints the same
 * table, so a command added there is understood and explained at once. Whether a player or letter
 * exists is not looked at here.
 */
#include "Commands.h"
#include <algorithm>

namespace {
// Places with a question mark have to stand behind those without, since Read only looks at the
// first one left empty. Places and options land in one form, so within a command their names must
// differ.
struct Command {
    string words;              // "save back" is the work "save-back"
    vector<string> places;     // what follows them, in this order; with a question mark it may be missing
    vector<string> options;    // each with a value
    const char *usage, *text;
};
}

// No one-word command here is also the beginning of a two-word one. Keep it so: Read takes the
// last entry that fits, and "save" alone could then no longer list its two forms.
static const vector<Command> All{
    {"letter", {"letter?"}, {"to", "until", "title", "text", "sender", "items", "days", "code"},
        "letter Storm --to all|testers|russet01,8 [--until 2026-06-01], or letter --title \"..\" --text \"..\" [--items "
        "5001#100;5301#2] [--days 14] [--sender ..] --to ..|--code SUNNY",
        "sends a letter of Assets/Config/Services/Mail.csv, or your own; with a code it comes to whoever types that"},
    {"letters", {"player?"}, {}, "letters [PLAYER]", "those that were sent; or that his game has written to itself"},
    {"correct", {"letter"}, {"title", "text", "sender", "items", "until", "days", "code", "to"},
        "correct Storm|ID --title \"..\" [--text \"..\"] [--sender ..] [--items 5001#100] [--until ..] [--days 14] [--code ..] "
        "[--to russet01]",
        "changes only that in a letter"},
    {"news", {"news?"}, {"title", "text", "page"}, "news Closed, or news --title \"..\" --text \"..\" | --page NAME",
        "puts up news; a page is a file of Assets/UI/Announcement"},
    {"close", {"message"}, {"until", "platform"}, "close \"Back at tea time.\" [--until \"2026-05-02 08:30\"] [--platform Linux]",
        "nobody comes in, and reads why"},
    {"open", {}, {}, "open", "all come in again"},
    {"contact", {"text?"}, {}, "contact [\"Knock at number 12, or write to tea@example.org\"]",
        "how players reach you, in their settings; without a text the line hides"},
    {"version", {"version"}, {"platform", "page"}, "version 1.2.0 [--platform Linux] [--page https://..]",
        "older games have to be updated"},
    {"season", {"season?"}, {}, "season [ID]", "the dates that all players share, mended where they are wrong"},
    {"teams", {}, {}, "teams", "the computer's teams race as the design table says"},
    {"look", {"player?"}, {"level", "empty"}, "look russet01 | --level 7 | --empty", "what players have done"},
    {"saves", {"player"}, {}, "saves russet01", "his older saves"},
    {"save back", {"player", "time"}, {}, "save back russet01 1|\"2026-05-01 10:30:00\"", "gives him one of them"},
    {"save copy", {"from", "to"}, {}, "save copy russet01 slate01", "gives slate01 the save of russet01"},
    {"mend starts", {}, {}, "mend starts", "when players began, where it is wrong"},
    {"mend rows", {}, {}, "mend rows", "takes away what nobody uses"},
    {"done", {}, {}, "done", "all that was done in the last 30 days"},
    {"undo", {"number?"}, {}, "undo [NUMBER]", "the last of it, or that one"},
};

static string UsageOf(const Command& command) { return string("Write: ") + command.usage; }

Commands::Wish Commands::Read(const vector<string>& words) {
    string start = words.empty() ? "" : words[0], longer = words.size() > 1 ? start + " " + words[1] : "";
    const Command* command = nullptr;
    for (auto& one : All)
        if (one.words == start || one.words == longer) command = &one;
    if (!command) {
        // The beginning of a two-word command gets the usage of each that fits: "mend" shows "mend
        // starts" and "mend rows".
        string near;
        for (auto& one : All)
            if (!start.empty() && one.words.starts_with(start + " ")) near += (near.empty() ? "" : "\n") + UsageOf(one);
        throw std::runtime_error(near.empty() ? "There is no \"" + start + "\"; `help` lists all." : near);
    }
    Wish wish{command->words, {}};
    // The work becomes the end of a request's path in Session::Ask, so "save back" goes to
    // /keeper/save-back.
    std::replace(wish.work.begin(), wish.work.end(), ' ', '-');
    // Skips the command itself: "save back russet01 1" begins at word 2, "look russet01" at word
    // 1.
    size_t place = command->words == longer ? 2 : 1, filled = 0;
    for (; place < words.size(); ++place) {
        auto& word = words[place];
        if (word.starts_with("--")) {
            auto option = word.substr(2);
            // "empty" is the one option that takes no value; it stands in the form as "1".
            bool isKnown = std::count(command->options.begin(), command->options.end(), option) > 0, isFlag = option == "empty";
            // Refuses an unknown option, one given twice and one at the end without its value.
            if (!isKnown || wish.form.contains(option) || (!isFlag && place + 1 >= words.size()))
                throw std::runtime_error(UsageOf(*command));
            // Steps over the value too, and takes it as it is, even when it begins with two
            // dashes.
            wish.form[option] = isFlag ? "1" : words[++place];
        } else {
            if (filled == command->places.size()) throw std::runtime_error(UsageOf(*command));
            string name = command->places[filled++];
            if (name.ends_with('?')) name.pop_back();
            wish.form[name] = word;
        }
    }
    // "save back russet01" fills one of two places, and "time" has no question mark, so it is
    // refused; "undo" alone passes. The first half keeps places[filled] within the list.
    bool isWhole = filled == command->places.size() || command->places[filled].ends_with('?');
    // These three have nothing that must be given, yet mean nothing when bare. "letters", "season"
    // or "undo" alone are whole commands.
    bool saysWhat = (wish.work != "look" && wish.work != "news" && wish.work != "letter") || !wish.form.empty();
    if (!isWhole || !saysWhat) throw std::runtime_error(UsageOf(*command));
    return wish;
}

vector<string> Commands::Split(const string& line) {
    vector<string> words;
    for (size_t place = 0; place < line.size();) {
        // The cast matters for Chinese text: isspace must not be given a negative char.
        if (isspace(static_cast<unsigned char>(line[place]))) {
            ++place;
            continue;
        }
        // Only at the start of a word does # begin a remark, so 5001#100 stays whole.
        if (line[place] == '#') break;
        string word;
        // Quotation marks switch blanks on and off as part of the word and are dropped, so ""
        // gives an empty word. One that is never closed reaches to the end of the line. A
        // backslash before the mark keeps it as a letter.
        for (bool isQuoted = false; place < line.size() && (isQuoted || !isspace(static_cast<unsigned char>(line[place])));
            ++place)
            if (line.compare(place, 2, "\\\"") == 0) word += line[++place];
            else if (line[place] == '"') isQuoted = !isQuoted;
            else word += line[place];
        words.push_back(word);
    }
    return words;
}

string Commands::Help() {
    string text =
        "keeper [--data FOLDER] [COMMAND]: letters, news and mending for whoever runs the services. It asks for the operator's\n"
        "password, shows what would happen, and does it after a \"yes\". Without a command it takes one after the other.\n"
        "A keeper's week stands in Services/README.md\n\n";
    for (auto& command : All) text += string("  ") + command.usage + "\n      " + command.text + "\n";
    return text;
}
