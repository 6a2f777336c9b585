/*
 * Starts another program with fork and execv, joined to it by a socket pair, and talks with it in
 * lines of text. Start ends whatever ran before; Write sends, ReadMore gathers bytes in `pending`,
 * and Read and ReadRest take them from there. Wait collects the exit code and closes the line, and
 * Kill ends through it too, so the object can be started again.
 */
#include "script/conductor/Child.h"
#include "resources/Profile.h"
#include <csignal>
#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

static constexpr int LongestSilence = 120;    // seconds: some frames build a whole town, and a sanitizer is slow

void Child::Start(const List<string>& command, Line kind, const string& logFile) {
    Kill();
    log = logFile;
    name = std::filesystem::path(command[0]).filename().string();
    // The log is appended to, so its size now marks where this run begins; LastWords shows nothing
    // older.
    logStart = ReadFile(log).value_or("").size();
    pending.clear();
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0)
        throw Error("no line to {0}: {1}", name, std::strerror(errno));
    std::vector<char*> words;
    for (auto& word : command) words.push_back(const_cast<char*>(word.c_str()));
    words.push_back(nullptr);
    process = fork();
    if (process == 0) {
        const int file = open(log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0644);
        const int nothing = open("/dev/null", O_RDONLY);
        const int own = fcntl(ends[1], F_DUPFD, 10);    // out of the way of what follows
        dup2(file, 2);
        if (kind == Line::InAndOut) {
            dup2(own, 0);
            dup2(own, 1);
        } else {
            dup2(nothing, 0);
            dup2(file, 1);
            dup2(own, 3);
        }
        // F_DUPFD leaves close-on-exec off, so the copy at 10 or above would outlive execv if it
        // were not closed here.
        for (int other = kind == Line::InAndOut ? 3 : 4; other < 64; ++other) close(other);
        execv(words[0], words.data());
        dprintf(2, "%s can't be started: %s\n", words[0], std::strerror(errno));
        _exit(127);
    }
    // While we held the program's end as well, reading would never report that the program has
    // gone.
    close(ends[1]);
    line = ends[0];
    if (process < 0) throw Error("{0} can't be started: {1}", name, std::strerror(errno));
}

void Child::Write(const string& text) {
    if (!IsRunning()) throw Error("{0} is not running", name);
    const string whole = text + "\n";
    for (size_t sent = 0; sent < whole.size();) {
        const auto length = send(line, whole.data() + sent, whole.size() - sent, MSG_NOSIGNAL);
        if (length > 0) sent += size_t(length);
        else if (errno != EINTR) break;    // Read tells how it ended
    }
}

// The limit holds for each wait for bytes, not for a whole answer. A signal breaks the poll, and
// the loop then looks at `interrupted` again.
bool Child::ReadMore() {
    for (;;) {
        if (interrupted) throw Error("interrupted");
        pollfd wait{line, POLLIN, 0};
        const int ready = poll(&wait, 1, LongestSilence * 1000);
        if (ready < 0 && errno == EINTR) continue;
        if (ready == 0) {
            Kill();
            throw Error("{0} has said nothing for {1} s and was ended", name, LongestSilence);
        }
        char part[65536];
        const auto length = read(line, part, sizeof(part));
        if (length > 0) pending.append(part, size_t(length));
        if (length >= 0 || errno != EINTR) return length > 0;
    }
}

string Child::Read() {
    size_t end;
    while ((end = pending.find('\n')) == string::npos) {
        if (ReadMore()) continue;
        const int code = Wait();
        throw Error("{0} has ended {1}", name,
            code < 0 ? Format("by signal {0} ({1})", -code, strsignal(-code)) : Format("with code {0}", code));
    }
    // Bytes after the line break stay in `pending` for the next call, as one read may bring
    // several lines.
    string text = pending.substr(0, end);
    pending.erase(0, end + 1);
    return text;
}

string Child::ReadRest() {
    while (ReadMore()) {}
    return std::exchange(pending, {});
}

int Child::Wait() {
    if (!IsRunning()) return 0;
    int status = 0;
    // A hundred tries of 1 ms, then 10 ms each: about 119 s in all. The last try kills the program
    // and waits without a limit.
    for (int i = 0; i < LongestSilence * 100; ++i) {
        const auto ended = waitpid(process, &status, WNOHANG);
        if (ended == process) break;
        if (i == LongestSilence * 100 - 1) {
            kill(process, SIGKILL);
            waitpid(process, &status, 0);
        }
        usleep(i < 100 ? 1000 : 10'000);
    }
    process = 0;
    close(std::exchange(line, -1));
    // Signal 9 becomes -9, which no exit code can be.
    return WIFSIGNALED(status) ? -WTERMSIG(status) : WEXITSTATUS(status);
}

void Child::Kill() {
    if (!IsRunning()) return;
    kill(process, SIGKILL);
    Wait();
}

string Child::LastWords(int count) const {
    auto lines = Split(ReadFile(log).value_or("").substr(logStart), "\n", true);
    string text;
    for (size_t i = lines.size() > size_t(count) ? lines.size() - size_t(count) : 0; i < lines.size(); ++i)
        text += "    " + lines[i] + "\n";
    return text;
}
