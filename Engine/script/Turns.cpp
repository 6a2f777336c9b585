/*
 * Lets a conductor play the game over a socket: Play reads a line of JSON, Answer carries out its
 * order, and a line goes back. Time moves by the frames that a turn brings, and PlayFrame sets the
 * clocks for each. The running step and the lead of the clock outlast a turn, so a long step can
 * be spread over several.
 */
#include "script/Turns.h"
#include "graphics/Screen.h"
#include "graphics/Pages.h"
#include "net/Web.h"
#include "resources/Profile.h"
#include "script/Eyes.h"
#include "script/Fingers.h"
#include "script/Program.h"
#include "script/Script.h"
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <unistd.h>

Turns::Turns(int line, const string& clockFile) : line(line) {
    const int file = open(clockFile.c_str(), O_RDWR | O_CLOEXEC);
    void* shared = file < 0 ? MAP_FAILED : mmap(nullptr, sizeof(long long), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    // The mapping outlives the descriptor, so the file can be closed at once. A failed open gives
    // MAP_FAILED too, and one test covers both.
    if (file >= 0) close(file);
    if (shared == MAP_FAILED) throw Error("the clock {0} can't be read: {1}", clockFile, std::strerror(errno));
    clock = static_cast<std::atomic<long long>*>(shared);
    WallClock::Set(*clock);
    Web::isScripted = true;
    ScriptNews::isWanted = true;
}

Turns::~Turns() {
    munmap(clock, sizeof(long long));
    close(line);
}

static bool areFramesDrawn = false;
static double longestFrame = 0;
static const ScriptWish drawFrames("frames", [](const string& what) {
    if (what != "drawn") throw Error("frames can be drawn, not \"{0}\"", what);
    Pages::KeepSpare();
    Screen::Capture();    // what stands here already was painted while the player waited
    areFramesDrawn = true;
});
// In milliseconds, as the division by 1000 below shows. It stays 0 until `let frames drawn`, and
// then keeps the longest.
static const ScriptEye frame("frame", [](const string&) -> Value { return longestFrame; });

/// What the game has worked since it was started, in seconds.
static const ScriptEye worked("worked", [](const string&) -> Value { return Eyes::Worked() / 1000; });

// The shared clock gets the plain ticks, the game's own clock the ticks plus its lead. Both are
// set first, so that the frame runs at its new time.
void Turns::PlayFrame(long long ticks, float seconds) {
    *clock = ticks;
    WallClock::Set(ticks + ahead);
    Web::Update();
    if (areFramesDrawn) Screen::NeedsPicture(true);
    const double before = Eyes::Worked();
    Frame::Step(seconds);
    if (areFramesDrawn) longestFrame = std::max(longestFrame, Eyes::Worked() - before);
}

TurnReply Turns::Answer(const Turn& turn) {
    TurnReply reply;
    if (turn.order == "play") {
        if (turn.isNew && !turn.isWatching) {
            step.Cancel();
            step = Fingers::Play(turn.step);
        }
        // A step that is done needs no further frame, unless frames are all that is wanted.
        for (const int ticks : turn.frames) {
            if (Program::isQuitting || (!turn.isWatching && step.IsDone())) break;
            Fingers::Follow(turn.habits);
            // Must be read before played grows: the news is passed on with the first frame only.
            const bool isFirst = reply.played == 0;
            reply.played += ticks;
            // The time at the frame's end: clock 1000 with frames of 10 and 20 gives 1010 and
            // 1030.
            PlayFrame(turn.clock + reply.played, float(double(ticks) / DateTime::TicksPerSecond));
            reply.hasSpoken |= Web::Settle(turn.hasNews && isFirst);
        }
        reply.isDone = !turn.isWatching && step.IsDone();
        if (reply.isDone) step.Result();
    } else if (turn.order == "explain") reply.text = Eyes::Explain(turn.step);
    else if (turn.order == "ask") {
        const auto found = Eyes::Ask(turn.step.words);
        reply.text = found.IsEmpty() ? "none" : found[0];
    } else if (turn.order == "player") {    // whose rows are meant; empty where the game does not say
        try {
            if (const auto found = Eyes::Ask({"player"}); !found.IsEmpty()) reply.text = found[0];
        } catch (const Error&) {}
    } else if (turn.order == "shot") {
        string problem;
        if (turn.text.empty()) Screen::Rehearse();
        else if (!WriteFileSafely(turn.text, Screen::Capture().ToPng(false), &problem)) throw Error("{0}", problem);
    } else if (turn.order == "seed") Dice::Seed(ParseNumber<unsigned long long>(turn.text).value_or(1));
    else if (turn.order == "ahead") ahead = ParseNumber<long long>(turn.text).value_or(0);
    else if (turn.order == "quit") Program::Quit();
    else throw Error("unknown order \"{0}\"", turn.order);
    return reply;
}

void Turns::Play() {
    // A read may end inside a line or bring more than one, so what follows the line break waits
    // here for the next round.
    string heard;
    char part[4096];
    while (!Program::isQuitting) {
        size_t end;
        while ((end = heard.find('\n')) == string::npos) {
            const auto length = read(line, part, sizeof(part));
            if (length < 0 && errno == EINTR) continue;
            if (length <= 0) return;    // the conductor has gone
            heard.append(part, size_t(length));
        }
        TurnReply reply;
        try {
            // When Answer throws, its reply is lost; the conductor gets the error with played at
            // 0, and the talk goes on.
            reply = Answer(FromJson<Turn>(string_view(heard).substr(0, end)));
        } catch (const std::exception& error) { reply.error = error.what(); }
        heard.erase(0, end + 1);
        reply.hasQuit = Program::isQuitting;
        const string said = ToJson(reply) + "\n";
        for (size_t sent = 0; sent < said.size();) {
            // send may take only a part, hence the loop. MSG_NOSIGNAL turns a closed far end into
            // an error; the signal would by default end the process.
            const auto length = send(line, said.data() + sent, said.size() - sent, MSG_NOSIGNAL);
            if (length < 0 && errno != EINTR) return;
            if (length > 0) sent += size_t(length);
        }
    }
}
