/*
 * Runs the services as a child process and speaks to them from outside. Program talks with the
 * child over two pipes, one line of JSON each way, and reads its first line to learn the address.
 * Wire is a bare TCP connection that first speaks HTTP and, after OpenLine, WebSocket frames. It
 * takes from the socket only the bytes that belong to the current answer, since the next call
 * reads on from there.
 */
#include "Program.h"
#include <arpa/inet.h>
#include <csignal>
#include <ctime>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

Program::Program(const vector<string>& options) {
    // Writing to a child or a connection that is gone then returns an error instead of ending this
    // process.
    signal(SIGPIPE, SIG_IGN);
    // The binary lies beside the running one, so the current folder doesn't matter.
    static const string path = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "services";
    int in[2], out[2];
    // Closed on exec, so another child can't hold these pipes open; Close relies on the input
    // really ending. The copies that dup2 makes as 0 and 1 stay open.
    if (pipe2(in, O_CLOEXEC) || pipe2(out, O_CLOEXEC)) throw std::runtime_error("no pipe");
    vector<const char*> arguments{path.c_str()};
    for (auto& option : options) arguments.push_back(option.c_str());
    arguments.push_back(nullptr);
    process = fork();
    if (!process) {
        dup2(in[0], 0);
        dup2(out[1], 1);
        execv(path.c_str(), const_cast<char* const*>(arguments.data()));
        // Reached only if execv failed. _exit leaves out the parent's exit handlers and buffers,
        // which the fork has copied.
        _exit(127);
    }
    // The child's ends must be closed here, or ReadLine would not notice that the child has ended.
    close(in[0]);
    close(out[1]);
    input = in[1];
    output = fdopen(out[0], "r");
    // Blocks until the child reports. If it ends without a word, ready stays empty and port 0.
    ready = ReadLine();
    if (ready.empty()) return;
    url = TextOf(ready, "url");
    address = url.substr(7, url.rfind(':') - 7);
    port = atoi(url.c_str() + url.rfind(':') + 1);
}

json::object Program::ReadLine() {
    char* line = nullptr;
    size_t size = 0;
    // getline allocates the line itself, so it is freed even when the output has ended and the
    // length is -1.
    auto length = getline(&line, &size, output);
    string text(line ? line : "", length > 0 ? size_t(length) : 0);
    free(line);
    return text.empty() ? json::object() : json::parse(text).as_object();
}

// One line out, one line back. The child must answer each order with exactly one line, or later
// answers would belong to the wrong order.
json::object Program::Order(const json::object& order) {
    auto line = json::serialize(order) + "\n";
    if (write(input, line.data(), line.size()) != ssize_t(line.size())) return {};
    return ReadLine();
}

size_t Program::BytesWritten() const {
    std::ifstream counts("/proc/" + std::to_string(process) + "/io");
    // The file holds pairs of a name and a number. wchar counts the bytes handed to write calls,
    // whether or not they have reached the disk.
    for (string name, number; counts >> name >> number;)
        if (name == "wchar:") return size_t(atoll(number.c_str()));
    return 0;
}

double Program::SecondsAtWork() const {
    clockid_t clock;
    timespec time{};
    // The processor clock of the child, with all its threads. Once it has been closed the result
    // is 0.
    if (process > 0 && !clock_getcpuclockid(process, &clock)) clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

void Program::Kill() {
    // After Close the process is -1, and kill would take that as every process it may reach; hence
    // the check.
    if (process > 0) kill(process, SIGKILL);
    Close();
}

int Program::Close() {
    // The input must close before the wait, because its end is what tells the child to stop.
    if (input >= 0) close(input);
    input = -1;
    int state = 0;
    if (process > 0) waitpid(process, &state, 0);
    process = -1;
    if (output) fclose(output);
    output = nullptr;
    // -1 when a signal ended it, as after Kill. A second call finds nothing to wait for and
    // returns 0.
    return WIFEXITED(state) ? WEXITSTATUS(state) : -1;
}

Wire::Wire(const string& address, int port, const string& from) {
    socket = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int one = 1;
    // Small pieces go out at once instead of waiting to be joined with later ones.
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &one, sizeof one);
    sockaddr_in place{.sin_family = AF_INET};
    if (!from.empty()) {
        // The same structure first holds the sender's address, with port 0 so that the system
        // picks one, and then the target.
        inet_pton(AF_INET, from.c_str(), &place.sin_addr);
        bind(socket, reinterpret_cast<sockaddr*>(&place), sizeof place);
    }
    place.sin_port = htons(uint16_t(port));
    inet_pton(AF_INET, address.c_str(), &place.sin_addr);
    if (connect(socket, reinterpret_cast<sockaddr*>(&place), sizeof place)) {
        close(socket);
        // The constructor doesn't throw: on a failed connection Send returns false and the reads
        // come back empty.
        socket = -1;
    }
}

Wire::~Wire() {
    if (socket >= 0) close(socket);
}

bool Wire::Send(const string& text) {
    for (size_t sent = 0; sent < text.size();) {
        // send may take only part of the text, so the loop goes on from where it stopped.
        auto count = send(socket, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return false;
        sent += size_t(count);
    }
    return true;
}

string Wire::Read(size_t count, int milliseconds) {
    string text(count, '\0');
    size_t have = 0;
    while (socket >= 0 && have < count) {
        pollfd wait{socket, POLLIN, 0};
        // The time limit holds for each wait, so a sender that trickles can take longer in all.
        if (poll(&wait, 1, milliseconds) <= 0) break;
        auto more = recv(socket, text.data() + have, count - have, 0);
        if (more <= 0) break;
        have += size_t(more);
    }
    text.resize(have);
    return text;
}

string Wire::ReadReply(int* status) {
    string header;
    while (!header.ends_with("\r\n\r\n")) {    // and not a byte of what comes behind it
        char ahead[4096];
        pollfd wait{socket, POLLIN, 0};
        // MSG_PEEK leaves the bytes in the socket. Read then removes just the header, and a body
        // or a first frame behind it stays for the next read.
        auto size = socket >= 0 && poll(&wait, 1, 60'000) > 0 ? recv(socket, ahead, sizeof ahead, MSG_PEEK) : 0;
        if (size <= 0) break;
        auto known = header.size();
        header.append(ahead, size_t(size));
        header.resize(std::min(header.size(), header.find("\r\n\r\n", known < 3 ? 0 : known - 3) + 4));
        Read(header.size() - known);
    }
    // The code stands behind the nine characters of "HTTP/1.1 ".
    if (status) *status = header.size() > 12 ? atoi(header.c_str() + 9) : 0;
    auto place = header.find("Content-Length: ");
    // Without a length there is no body to wait for, as when a connection turns into a WebSocket.
    return place == string::npos ? "" : Read(size_t(atoll(header.c_str() + place + 16)), 60'000);
}

string Wire::Ask(const string& method, const string& target, const string& headers, const string& body, int* status) {
    Send(method + " " + target + " HTTP/1.1\r\nHost: town\r\n" + headers + "Content-Length: " + std::to_string(body.size()) +
         "\r\n\r\n" + body);
    return ReadReply(status);
}

int Wire::OpenLine(const string& token) {
    Send("GET /im/ws?projectName=wendle&token=" + token +
         " HTTP/1.1\r\nHost: town\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
         "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n\r\n");
    int status;
    ReadReply(&status);
    return status;
}

/// Its mask is zero, so the text stays readable.
string Wire::Frame(int kind, const string& text) {
    // The high bit marks a whole message, and in the second byte a masked one. "hi" becomes 0x81,
    // 0x82, four zeros, h, i. From 126 on the length follows in two bytes, the high one first: 300
    // is 126, 1, 44.
    string frame{char(0x80 | kind)};
    if (text.size() < 126) frame += char(0x80 | text.size());
    else (frame += char(0x80 | 126)) += {char(text.size() >> 8), char(text.size())};
    return frame + string(4, '\0') + text;
}

std::pair<int, string> Wire::ReadFrame() {
    auto head = Read(2);
    if (head.size() < 2) return {0, ""};
    size_t size = head[1] & 127;
    if (size == 126) {
        auto more = Read(2);
        if (more.size() < 2) return {0, ""};
        // Without the casts a byte above 127 would count as negative.
        size = size_t(static_cast<unsigned char>(more[0])) << 8 | static_cast<unsigned char>(more[1]);
    }
    return {head[0] & 15, Read(size)};
}
