/*
 * Plays a story step by step: Play hands each line to Do, which acts on the services, the files or
 * the clock itself, or lets PlayFrames offer the step to the active game until it is done or
 * patience runs out. Games are spoken to through Tell and services through Order, one JSON line
 * each way. Both keep count in `spoken`, from which a game learns that there may be news. Programs
 * start when they are first needed, and each failure is an exception that Play catches and
 * reports. After the last step JudgeErrors reads the games' logs.
 */
#include "script/conductor/Performance.h"
#include "net/Gzip.h"
#include "resources/Profile.h"
#include <fcntl.h>
#include <unistd.h>

static constexpr int MostFramesATurn = 250;      // so that a stuck game is noticed
static constexpr float SecondsToShow = 0.52f;    // in which a wrong change would show
static constexpr float LongestSaving = 60;

/// Each player and each start rolls other numbers: what is made from them must not meet itself again.
static string SeedFor(int seed, int player, int starts) { return Text(seed + 1'000'003LL * (player - 1) + 7'919LL * starts); }
static long long TicksIn(double seconds) { return std::llround(seconds * DateTime::TicksPerSecond); }

Performance::Performance(Cast given) : cast(std::move(given)) {
    seed = cast.seed;
    folder = (std::filesystem::temp_directory_path() / "story-XXXXXX").string();
    if (!mkdtemp(folder.data()))
        throw Error("no folder can be made in {0}: {1}", std::filesystem::temp_directory_path().string(), std::strerror(errno));
    // The process number is spread over the last three parts: 70000 gives 65, 17 and 112. The
    // first of them stays between 64 and 127.
    const int process = getpid();    // an address of our own: many stories play at once
    address = Format("127.{0}.{1}.{2}", 64 + (process >> 16 & 63), process >> 8 & 255, process & 255);
    // Ten in the morning, local time. The file has to be there before a program starts, since each
    // is given its path.
    SetClock(DateTime(2026, 5, 1, 10).ToUtc().ticks);
    startTicks = clock;
}

// The programs end before their folder goes. Errors in removing it are ignored, as a destructor
// must not throw.
Performance::~Performance() {
    for (auto& [number, player] : players) player->game.Kill();
    services.Kill();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
}

// The eight bytes are overwritten in place and the file is never truncated, so whoever shares it
// doesn't find it empty.
void Performance::SetClock(long long ticks) {
    clock = ticks;
    const int file = open((folder + "/clock").c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644);
    const bool isWritten = file >= 0 && pwrite(file, &ticks, sizeof(ticks), 0) == sizeof(ticks);
    if (file >= 0) close(file);
    if (!isWritten) throw Error("{0}/clock can't be written: {1}", folder, std::strerror(errno));
}

void Performance::StartServices() {
    if (cast.services.empty() || services.IsRunning()) return;
    List<string> command{cast.services, "--script", "--data", folder + "/services", "--address", address, "--port", Text(port),
        "--clock", folder + "/clock"};
    command.AddRange(cast.options);
    services.Start(command, Child::Line::InAndOut, folder + "/services.log");
    // The first line the services say is their greeting, so nothing may be asked before it has
    // been read.
    auto ready = FromJson<Dictionary<string, Value>>(services.Read());
    url = ready.Get("url").ToText();
    servicesData = ready.Get("data").ToText();
    // A greeting without an operator leaves the password from an earlier start as it was.
    if (auto* account = ready.Find("operator")) password = account->To<Value::Fields>().Get("password").ToText();
    // The port they really took is asked for again at the next start, so that the url the games
    // were given stays good.
    port = ParseNumber<int>(url.substr(url.rfind(':') + 1)).value_or(port);
}

void Performance::StartGame(Player& player) {
    if (url.empty()) StartServices();    // later ones only when the story says `services up`
    // The seed takes `starts` before it is raised. With seed 7, player 2 gets 1000010 at the first
    // start and 1007929 at the second.
    List<string> command{cast.game, "--conductor", "3", "--clock", folder + "/clock", "--seed",
        SeedFor(seed, player.number, player.starts), "--size", cast.size, "--profile",
        Format("{0}/player{1}", folder, player.number)};
    if (!url.empty()) command.AddRange(List<string>{"--services", url, "--services-data", servicesData});
    command.AddRange(cast.arguments);
    player.game.Start(command, Child::Line::OwnNumber, Format("{0}/game{1}.log", folder, player.number));
    ++player.starts;
    ++spoken;    // its former lines have ended
    // A new process doesn't know how wrong its device's clock is; Player keeps that over restarts,
    // and it is told before anything else.
    Tell(player, {.order = "ahead", .text = Text(player.ahead)});
}

// Only a game that was never started is started here. One that has ended is an error, so a crash
// can't be hidden by the next step.
Performance::Player& Performance::Active() {
    auto& player = players[active];
    if (!player) {
        player = std::make_unique<Player>();
        player->number = active;
    }
    if (!player->starts) StartGame(*player);
    if (!player->game.IsRunning()) throw Error("the game has ended; `restart` starts it again");
    return *player;
}

TurnReply Performance::Tell(Player& player, Turn turn) {
    // The exchange marks all as heard and compares with what was heard before. If both stand at 4
    // and another game speaks, `spoken` is 5 and this game's next turn has news.
    if (turn.order == "play") turn.hasNews = std::exchange(player.heard, spoken) != spoken;
    auto reply = FromJson<TurnReply>(player.game.Ask(ToJson(turn)));
    // What a game has said itself is no news to it, but it is to the others, whose `heard` stays
    // behind.
    if (reply.hasSpoken) player.heard = ++spoken;
    // A quit with code 0 is left to the caller to judge; the game no longer runs after this.
    if (reply.hasQuit)
        if (const int code = player.game.Wait())
            throw Error("the game has quit, and ended with {0} {1}", code < 0 ? "signal" : "code", std::abs(code));
    if (!reply.error.empty()) throw Error("{0}", reply.error);
    return reply;
}

// A `display` of 0 means uneven frames: a roll below 80 gives one sixtieth of a second, 80 to 98
// gives two, and from 99 on a hang of 0.1 to 0.25 s.
float Performance::NextFrame() {
    if (display > 0) return 1 / display;
    const int chance = dice.Roll(0, 100);    // 60 Hz, but it misses some, and now and then the game hangs
    return chance < 80 ? 1 / 60.0f : chance < 99 ? 2 / 60.0f : dice.Roll(0.1f, 0.25f);
}

/// In a long wait frames are long, as in a window that is hidden; but not the first and last ones.
static constexpr float LongFrame = 0.2f;
static bool IsLong(long long played, long long whole) {
    // In a wait of 60 s the long frames begin after 10 s, and the last one starts no later than
    // 49.8 s, which leaves 10 s of usual frames.
    return whole >= TicksIn(60) && played >= TicksIn(10) && whole - played >= TicksIn(10 + LongFrame);
}

bool Performance::PlayFrames(const ScriptStep& step, float patience) {
    const bool isWait = step.verb == "wait" && step.text.empty();
    // Frames are rounded to ticks, so their sum can fall just short of the whole. Without this 0.4
    // ms of tolerance one more frame would be played. With no patience at all the game still gets
    // one turn, without frames.
    const long long whole = TicksIn(patience), almost = whole - TicksIn(0.0004f);
    auto& player = Active();
    long long played = 0;
    for (bool isNew = true;; isNew = false) {
        // Gathered anew each turn, as any of them may have quit in the last one.
        std::vector<Player*> others;
        for (auto& [number, other] : players)
            if (other.get() != &player && other->game.IsRunning()) others.push_back(other.get());
        // Answers that the services hold back are let go between frames. Once none is left the
        // flag falls and turns can be long again.
        if (isAnswerLate) isAnswerLate = Order({{"order", "deliver"}}).Get("rest").To<int>() > 0;
        List<int> frames;
        // With other games or late answers about, a turn is a single frame, so that all move in
        // step. A game alone gets up to 250 frames, about 4 s at 60 Hz, which saves many
        // exchanges.
        const int most = others.empty() && !isAnswerLate ? MostFramesATurn : 1;
        for (long long end = played; end < almost && frames.Count() < most; end += frames.Last())
            frames.Add(int(TicksIn(isWait && IsLong(end, whole) ? LongFrame : NextFrame())));
        const auto reply = Tell(player, {.order = "play",
                                            .clock = clock,
                                            .frames = frames,
                                            .isNew = isNew,
                                            .isWatching = isWait,
                                            .step = step,
                                            .habits = habits});
        // The others play the same frame from the same clock, so this comes before `clock` moves
        // on. They only watch: the step belongs to the active game.
        for (auto* other : others)
            if (reply.played)
                Tell(*other, {.order = "play", .clock = clock, .frames = frames, .isWatching = true, .habits = habits});
        clock += reply.played;
        played += reply.played;
        seconds += double(reply.played) / DateTime::TicksPerSecond;
        if (reply.isDone) return true;
        // A step that looks for something, or has a text, can't be met by a game that is gone; for
        // others the quit counts as done.
        if (reply.hasQuit) {    // as the step wanted, or too early for it
            if (step.verb == "see" || step.verb == "gone" || step.verb == "expect" || !step.text.empty())
                throw Error("the game has quit");
            return true;
        }
        // Time running out is success for a plain wait and failure for any other step.
        if (played >= almost) return isWait;
    }
}

// The game plays on until it has saved, then quits, then starts with the same profile. Without the
// first part a restart could lose what the player just did.
void Performance::Restart() {
    auto& player = Active();
    ScriptStep saved;
    saved.verb = "saved";
    if (!PlayFrames(saved, LongestSaving))
        throw Error("after {0} s {1}", LongestSaving, Tell(player, {.order = "explain", .step = saved}).text);
    // It may have quit by itself while saving, and then there is nobody left to tell.
    if (player.game.IsRunning()) Tell(player, {.order = "quit"});
    StartGame(player);
}

Dictionary<string, Value> Performance::Order(Dictionary<string, Value> order) {
    StartServices();
    if (!services.IsRunning()) throw Error("this game plays without services");
    // Counted before the answer is known: even a refused order makes the games look for news.
    ++spoken;
    auto reply = FromJson<Dictionary<string, Value>>(services.Ask(ToJson(order)));
    if (!reply.Get("ok").To<bool>()) throw Error("the services refuse: {0}", reply.Get("error").ToText());
    return reply;
}

void Performance::Service(const List<string>& words) {
    if (words[0] == "down") {
        // They run once even if they are to be down, because StartGame starts them itself as long
        // as `url` is empty.
        if (!services.IsRunning()) StartServices();
        services.Kill();
        ++spoken;
        // Otherwise the next frame would send `deliver`, and Order would start the services again.
        isAnswerLate = false;
    } else if (words[0] == "up") StartServices();
    else if (words[0] == "restore") GoBack(words[1]);
    else if (words[0] == "full" || words[0] == "room" || words[0] == "spare") Order({{"order", words[0]}});
    else if (words[0].starts_with("--")) {
        if (!url.empty()) throw Error("the services have begun without it: write it before the first other step");
        cast.options.AddRange(words);
    } else {
        Dictionary<string, Value> fault{{"order", words[0]}, {"kind", words[1]}, {"count", *ParseNumber<int>(words[2])}};
        if (words.Count() > 3) {
            // The story's seconds go out as whole milliseconds: 1.5 becomes 1500.
            fault["delay"] = int(*ScriptStep::ParseSeconds(words[3]) * 1000);
            isAnswerLate = true;
        }
        Order(fault);
    }
}

/// What a program says and how it ends, run beside the story.
static int Run(const List<string>& command, const string& input, const string& log) {
    Child program;
    program.Start(command, Child::Line::InAndOut, log);
    program.Write(input);
    // ReadRest comes back when the program closes its output, so Wait has little left to wait for.
    std::printf("%s", program.ReadRest().c_str());
    const int code = program.Wait();
    if (code) std::printf("%s", program.LastWords(5).c_str());
    return code;
}

/// To the copy of that day, as somebody does who has lost something.
void Performance::GoBack(const string& day) {
    // Their data folder is known only from their greeting, so they must have run once. They are
    // ended before another program changes that folder.
    if (!services.IsRunning()) StartServices();
    services.Kill();
    ++spoken;
    if (Run({cast.services, "--data", servicesData, "--restore", day}, "", folder + "/restore.log"))
        throw Error("the services can't go back to {0}", day);
    StartServices();
}

/// He gives the password, and says yes once, to what he is shown.
void Performance::Keep(List<string> words) {
    StartServices();
    const bool isRefused = words[0] == "refused";
    if (isRefused) words = words.Range(1, words.Count() - 1);
    List<string> command{(std::filesystem::path(cast.services).parent_path() / "keeper").string(), "--data", servicesData};
    command.AddRange(words);
    // Three lines: the password, one yes, and a no for whatever is asked after that. Run adds the
    // last line break.
    const int code = Run(command, password + "\nyes\nno", folder + "/keeper.log");
    ++spoken;
    // Passes when a refusal was expected and the code isn't 0, or none was expected and it is.
    if (isRefused != (code != 0))
        throw Error(
            isRefused ? "that was done, though it should have been refused" : "the keeper's program has ended with {0}", code);
}

/// The order for a row of the active game's player. Where the game can't tell who that is, the services take who signed in last.
static Dictionary<string, Value> RowOrder(const char* order, const string& table, const string& column, const string& player) {
    Dictionary<string, Value> result{{"order", order}, {"table", table}, {"column", column}};
    if (!player.empty()) result["player"] = player;
    return result;
}

/// What stands after the "=".
static Value Given(const ScriptStep& step) {
    // The order decides the type: a quoted 12 stays text, a bare 12 is a whole number, 1.5 a
    // fraction, and none is null. Whole numbers are tried first, or 12 would become a fraction
    // too.
    if (step.isQuoted) return step.text;
    if (step.text == "none") return nullptr;
    if (step.text == "true" || step.text == "false") return step.text == "true";
    if (auto whole = ParseNumber<long long>(step.text)) return *whole;
    if (auto number = ParseNumber<double>(step.text)) return *number;
    return step.text;
}

void Performance::ChangeRow(const StoryLine& line) {
    auto& step = line.step;
    // If no game has begun, none is started just to ask who plays.
    auto order = RowOrder("row", step.words[0], step.words[1], players.empty() ? "" : Tell(Active(), {.order = "player"}).text);
    if (step.words.Count() == 3) {
        // A third word names a file, looked for beside the script that holds the line.
        const string path = (std::filesystem::path(line.file).parent_path() / step.words[2]).string();
        auto content = ReadFile(path);
        if (!content) throw Error("there is no file {0}", path);
        if (Gzip::IsPacked(*content)) content = Gzip::Unpack(*content).value_or("");
        // For `all` the file is a JSON object of columns and their texts. Each goes as an order of
        // its own, so a refusal midway leaves the earlier ones done.
        if (step.words[1] == "all") {
            for (auto& [column, text] : FromJson<Dictionary<string, string>>(*content)) {
                order["column"] = column;
                order["value"] = text;
                Order(order);
            }
            return;
        }
        order["value"] = *content;
    } else order["value"] = Given(step);
    Order(order);
}

/// What a dying disk does.
void Performance::Damage(const string& beginning) {
    bool hasFound = false;
    // Only the last part of the path is a beginning; what stands before it must be a real folder.
    // Every file that fits is cut to half, 1001 bytes to 500.
    const auto path = std::filesystem::path(Format("{0}/player{1}", folder, Active().number)) / beginning;
    for (auto& entry : std::filesystem::directory_iterator(path.parent_path())) {
        if (!entry.path().filename().string().starts_with(path.filename().string())) continue;
        std::filesystem::resize_file(entry.path(), entry.file_size() / 2);
        hasFound = true;
    }
    // A story that damages nothing would prove nothing, so this is an error.
    if (!hasFound) throw Error("the player has no file {0}..", beginning);
}

void Performance::ExpectRow(const ScriptStep& step) {
    if (step.words.Count() != 3) throw Error("write: expect row TABLE COLUMN = VALUE");
    ScriptStep wait;
    wait.verb = "wait";
    List<string> found;
    float pause = SecondsToShow;
    // The first look comes after 0.52 s, so that a row still about to change wrongly isn't
    // accepted too soon. Later looks follow each test step until `within` has passed as well.
    // PlayFrames moves `seconds`.
    for (const double end = seconds + pause + step.within; seconds < end; pause = Frame::TestStep) {
        PlayFrames(wait, pause);
        auto reply = Order(RowOrder("read", step.words[1], step.words[2], Tell(Active(), {.order = "player"}).text));
        const Value value = reply.Get("value");
        // A missing row and a null value both count as none.
        found = reply.Get("found").To<bool>() && !value.IsNull() ? List<string>{value.ToText()} : List<string>();
        if (step.Fits(found)) return;
    }
    throw Error("it is {0}", found.IsEmpty() ? "none" : "\"" + Utf16Cut(found[0], 0, 200) + "\"");
}

/// Of the services, or of the player's device: the others keep theirs.
void Performance::SetWrong(const ScriptStep& step) {
    // The services take milliseconds, the game takes ticks.
    if (step.text == "services") Order({{"order", "clock"}, {"ahead", (long long)step.amount * 1000}});
    else {
        auto& player = Active();
        player.ahead = (long long)step.amount * DateTime::TicksPerSecond;
        Tell(player, {.order = "ahead", .text = Text(player.ahead)});
    }
}

// The order of the branches matters: `expect row` and `expect` with a remembered value must be
// caught before the last branch, which gives the step to the game.
void Performance::Do(const StoryLine& line) {
    auto& step = line.step;
    if (step.verb == "clock" && !step.text.empty()) SetWrong(step);
    else if (step.verb == "clock") {
        const string text = Join(step.words, " ");
        const auto day = DateTime::Parse(text);    // "tomorrow" is none
        // A plus moves on from the present time, a date is taken as local time, and anything else
        // means ten o'clock on the next local day: from 23:30 that is ten and a half hours later.
        if (text[0] == '+')
            SetClock(clock + (long long)(*ScriptStep::ParseSeconds(text.substr(1)) * double(DateTime::TicksPerSecond)));
        else SetClock((day ? *day : DateTime(clock, TimeZone::Utc).ToLocal().Date().AddDays(1).AddHours(10)).ToUtc().ticks);
    } else if (step.verb == "seed") {
        seed = *ParseNumber<int>(step.words[0]);
        // Games that don't run get the new seed when they start.
        for (auto& [number, player] : players)
            if (player->game.IsRunning()) Tell(*player, {.order = "seed", .text = SeedFor(seed, number, 0)});
    } else if (step.verb == "display") {
        constexpr float Any[] = {UsualDisplay, 144, 60, Uneven};
        // The unsigned remainder keeps a negative seed inside the table. Seed 7 gives index 3, the
        // uneven display.
        display = step.words[0] == "any" ? Any[unsigned(seed) % 4] : step.words[0] == "uneven" ? Uneven : step.amount;
        // The same seed then brings the same hitches in each run.
        dice.state = (unsigned long long)seed;
    } else if (step.verb == "arguments") {
        if (!players.empty()) throw Error("the game has begun without them: write them before its first step");
        cast.arguments.AddRange(step.words);
    } else if (step.verb == "program") {
        if (!players.empty()) throw Error("the game has begun already: write it before its first step");
        cast.game = (std::filesystem::path(cast.game).parent_path() / step.words[0]).string();
    } else if (step.verb == "client") {
        active = *ParseNumber<int>(step.words[0]);
        Active();
    } else if (step.verb == "restart") {
        // A game that has ended can't save any more, so it is only started.
        if (players.contains(active) && !players[active]->game.IsRunning()) StartGame(*players[active]);
        else Restart();
    } else if (step.verb == "kill") {
        // Unlike `restart`, this gives the game no chance to save or to quit.
        auto& player = Active();
        player.game.Kill();
        StartGame(player);
    } else if (step.verb == "services") Service(step.words);
    else if (step.verb == "keeper") Keep(step.words);
    else if (step.verb == "row") ChangeRow(line);
    else if (step.verb == "damage") Damage(step.words[0]);
    else if (step.verb == "error") expected.Add(step.text);
    else if (step.verb == "habit") step.targets[0].ToText() == "none" ? habits.Clear() : void(habits.Add(step.targets[0]));
    else if (step.verb == "zone") {
        setenv("TZ", step.words[0].c_str(), 1);    // games and services inherit it
        // Makes our own local times, as for `clock`, follow the new zone too. Programs already
        // running keep theirs.
        tzset();
    } else if (step.verb == "config") Order({{"order", "config"}, {"name", step.words[0]}, {"value", Given(step)}});
    else if (step.verb == "expect" && step.words[0] == "row") ExpectRow(step);
    else if (step.verb == "shot") {
        auto& player = Active();
        Tell(player, {.order = "shot", .text = cast.shots.empty() ? "" : Format("{0}/{1}.png", cast.shots, step.words[0])});
    } else if (step.verb == "remember") remembered[Join(step.words, " ")] = Tell(Active(), {.order = "ask", .step = step}).text;
    else if (step.verb == "tell")
        std::printf("%s  = %s\n", Now().c_str(), Tell(Active(), {.order = "ask", .step = step}).text.c_str());
    else if (step.verb == "expect" && step.text == "remembered" && !step.isQuoted) {
        auto* known = remembered.Find(Join(step.words, " "));
        if (!known) throw Error("nobody has remembered {0}", Join(step.words, " "));
        StoryLine same = line;
        same.step.text = *known;
        // Quoted, the remembered text is compared as it is, and even the word "remembered" can't
        // lead back here. Only none stays bare, to keep its meaning.
        same.step.isQuoted = *known != "none";
        Do(same);
    } else {
        // A step that lasts for a time of its own gets that on top: within 5 s, a hold of 2 s may
        // take 7.
        const float patience = step.verb == "wait" && step.text.empty()                                ? step.amount
                               : step.verb == "hold" || step.verb == "monkey" || step.verb == "follow" ? step.within + step.amount
                                                                                                       : step.within;
        if (!PlayFrames(step, patience))
            throw Error("within {0} s: {1}", patience, Tell(Active(), {.order = "explain", .step = step}).text);
    }
}

string Performance::Now() const { return Format("{0:00}:{1:00.00}", int(seconds) / 60, std::fmod(seconds, 60)); }

void Performance::Report(const StoryLine& line, const string& problem) {
    std::printf("\n%s: %s\n    %s\n", line.Place().c_str(), line.text.c_str(), problem.c_str());
    for (auto& [number, player] : players) {
        const string who = players.size() > 1 ? Format(" of player {0}", number) : "";
        const string shots = cast.shots.empty() ? std::filesystem::temp_directory_path().string() : cast.shots;
        const string picture = Format("{0}/{1}-failed{2}.png", shots, std::filesystem::path(line.file).stem().string(),
            players.size() > 1 ? Text(number) : "");
        if (player->game.IsRunning()) {
            // A game that can't give its picture must not keep the rest of the report from being
            // printed.
            try {
                Tell(*player, {.order = "shot", .text = picture});
                std::printf("    picture%s: %s\n", who.c_str(), picture.c_str());
            } catch (const std::exception& error) { std::printf("    no picture%s: %s\n", who.c_str(), error.what()); }
        }
        if (const string words = player->game.LastWords(25); !words.empty())
            std::printf("    the game%s said last:\n%s", who.c_str(), words.c_str());
    }
    if (const string words = services.LastWords(10); !words.empty())
        std::printf("    the services said last:\n%s", words.c_str());
}

bool Performance::Play(const List<StoryLine>& story) {
    for (auto& line : story) {
        if (!cast.isQuiet) {
            std::printf("%s  %s\n", Now().c_str(), line.text.c_str());
            std::fflush(stdout);
        }
        try {
            Do(line);
        } catch (const std::exception& error) {
            // An interruption is no failure of the story, so it is not reported, but the story
            // hasn't passed either.
            if (!Child::interrupted) Report(line, error.what());
            return false;
        }
        ++passed;
    }
    const string problem = JudgeErrors();
    if (!problem.empty()) std::printf("\n%s", problem.c_str());
    return problem.empty();
}

/// A game that gets to its end, but with errors in its log, has not passed.
string Performance::JudgeErrors() const {
    string problem;
    // Each part found in a log line is struck from this copy, while `expected` stays whole, so an
    // announced error may come many times but must come once.
    List<string> missed = expected;
    for (auto& [number, player] : players)
        for (auto& line : Split(ReadFile(player->game.Log()).value_or(""), "\n")) {
            if (!line.starts_with("ERROR ") && !line.starts_with("ASSERT ")) continue;
            missed.RemoveWhere([&](auto& part) { return Contains(line, part); });
            if (!expected.Any([&](auto& part) { return Contains(line, part); }))
                problem += "    the game's log says: " + line + "\n";
        }
    for (auto& part : missed) problem += Format("    the log never said the error \"{0}\"\n", part);
    return problem;
}
