/*
 * Carries texts ended by a zero byte over TCP, and sends one broadcast question over UDP. Hear and
 * Welcome each start a detached thread that holds a Ref to its object, so the handle stays open
 * while the thread uses it. HangUp and Close only shut the socket down, which ends those loops;
 * the destructors close the handle. Many threads may call Say, one text at a time.
 */
#include "net/Link.h"
#include <arpa/inet.h>
#include <netdb.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

static constexpr float ConnectPatience = 5;

static void SetPatience(int handle, int option, float seconds) {
    // 0.25 becomes 0 seconds and 250000 microseconds. Zero in both means waiting without limit.
    const timeval time{time_t(seconds), suseconds_t((seconds - std::floor(seconds)) * 1e6f)};
    setsockopt(handle, SOL_SOCKET, option, &time, sizeof(time));
}
static sockaddr_in AddressOf(in_addr_t host, int port) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = htonl(host);
    return address;
}

// ---- a line

TextLine::~TextLine() { close(handle); }

Ref<TextLine> TextLine::Open(const string& address, int port) {
    const addrinfo wanted{.ai_family = AF_UNSPEC, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    if (const int problem = getaddrinfo(address.c_str(), Text(port).c_str(), &wanted, &found))
        throw Error("{0}: {1}", address, gai_strerror(problem));
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> places(found, &freeaddrinfo);
    int problem = 0;
    for (auto* place = found; place; place = place->ai_next) {
        auto line = New<TextLine>(socket(place->ai_family, SOCK_STREAM | SOCK_CLOEXEC, 0));
        // It stays set after connecting: a Say that can't send anything for that long fails and
        // hangs up.
        SetPatience(line->handle, SO_SNDTIMEO, ConnectPatience);    // of the connecting, too
        if (connect(line->handle, place->ai_addr, place->ai_addrlen) == 0) return line;
        // Kept before the line goes out of scope, as closing its handle may change errno. The last
        // address tried decides the message.
        problem = errno;
    }
    throw Error("{0}:{1}: {2}", address, port, std::strerror(problem));
}

void TextLine::Hear(std::function<void(const string& text)> onText) {
    std::thread([line = Ref<TextLine>(this), onText = std::move(onText)] {
        string arrived;
        char part[1024];
        for (ssize_t count; (count = recv(line->handle, part, sizeof(part), 0)) > 0 || (count < 0 && errno == EINTR);) {
            if (count < 0) continue;
            // What was left over has no zero in it, so the search starts behind it. With "ab" left
            // and "c\0d" arriving, it starts at 2, finds the zero at 3, hands over "abc" and keeps
            // "d".
            size_t start = 0, end = arrived.size();
            arrived.append(part, size_t(count));
            for (; (end = arrived.find('\0', end)) != string::npos; start = ++end) onText(arrived.substr(start, end - start));
            arrived.erase(0, start);
        }
        line->isOpen = false;
    }).detach();
}

bool TextLine::Say(const string& text) {
    const std::lock_guard lock(speaking);
    // Up to and including size(), because the ending zero counts, too: an empty text still sends
    // one byte.
    for (size_t sent = 0; isOpen && sent <= text.size();) {
        const ssize_t count =
            send(handle, text.c_str() + sent, text.size() + 1 - sent, MSG_NOSIGNAL);    // with the zero at its end
        if (count > 0) sent += size_t(count);
        else if (errno != EINTR) HangUp();    // half a text would spoil the next one
    }
    return isOpen;
}
// Takes no lock: Say calls it while holding speaking, and another thread may need it to end a Say
// that is stuck.
void TextLine::HangUp() {
    isOpen = false;
    shutdown(handle, SHUT_RDWR);    // who waits for a text wakes up
}

// ---- a door

TextDoor::TextDoor(int port) : handle(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const int yes = 1;
    setsockopt(handle, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
    const auto address = AddressOf(INADDR_LOOPBACK, port);
    if (bind(handle, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0 && listen(handle, SOMAXCONN) == 0) return;
    const int problem = errno;
    // A constructor that throws gets no destructor call, so the handle is closed here, after errno
    // was saved.
    close(handle);
    throw Error("port {0}: {1}", port, std::strerror(problem));
}
TextDoor::~TextDoor() { close(handle); }
void TextDoor::Close() { shutdown(handle, SHUT_RDWR); }
int TextDoor::Port() const {
    sockaddr_in address{};
    socklen_t size = sizeof(address);
    getsockname(handle, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}
void TextDoor::Welcome(std::function<void(const Ref<TextLine>& line)> onLine) {
    std::thread([door = Ref<TextDoor>(this), onLine = std::move(onLine)] {
        // An interrupted call or a caller who left before being accepted doesn't end the loop;
        // other errors do, such as the one after Close.
        for (int handle;
            (handle = accept4(door->handle, nullptr, nullptr, SOCK_CLOEXEC)) >= 0 || errno == EINTR || errno == ECONNABORTED;)
            if (handle >= 0) onLine(New<TextLine>(handle));
    }).detach();
}

// ---- who is there?

string AskNetwork(const string& question, int port, float patience) {
    const int handle = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0), yes = 1;
    setsockopt(handle, SOL_SOCKET, SO_BROADCAST, &yes, sizeof(yes));
    SetPatience(handle, SO_RCVTIMEO, patience);
    const auto all = AddressOf(INADDR_BROADCAST, port);
    char answer[1024];
    ssize_t size = sendto(handle, question.data(), question.size(), 0, reinterpret_cast<const sockaddr*>(&all), sizeof(all));
    if (size >= 0) size = recv(handle, answer, sizeof(answer), 0);
    close(handle);
    // A failed send or a timeout leaves -1, which becomes an empty text. An answer beyond 1024
    // bytes is cut off.
    return string(answer, size_t(std::max<ssize_t>(size, 0)));
}
