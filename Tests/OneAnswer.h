/*
 * Listens on a local port, takes one connection in a thread of its own, keeps what it reads and
 * sends back the prepared reply. The constructor leaves url ready for a request; HeardFrom then
 * drives the game until the task is done, joins the thread and returns the bytes. It must run
 * exactly once before destruction, because a std::thread that is still joinable ends the program.
 */
#pragma once
#include "net/Web.h"
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

/// A real server, for tests of what travels: answers one request, and has its bytes.
struct OneAnswer {
    explicit OneAnswer(string reply) {
        // Port 0 lets the system choose a free one; getsockname then tells which.
        sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        socklen_t size = sizeof(place);
        bind(door, reinterpret_cast<sockaddr*>(&place), size);
        listen(door, 1);
        getsockname(door, reinterpret_cast<sockaddr*>(&place), &size);
        url = Format("http://127.0.0.1:{0}/", int(ntohs(place.sin_port)));
        thread = std::thread([this, reply] {
            const int line = accept(door, nullptr, nullptr);
            char bytes[4096];
            for (ssize_t count = 1; count > 0 && !IsWhole(); heard.append(bytes, size_t(std::max<ssize_t>(0, count))))
                count = read(line, bytes, sizeof(bytes));
            if (write(line, reply.data(), reply.size()) < 0) heard = "gone";
            close(line);
        });
    }
    ~OneAnswer() { close(door); }
    /// The request that this task has sent.
    template <class T> const string& HeardFrom(const Task<T>& task) {
        for (int i = 0; i < 2000 && !task.IsDone(); ++i) {
            Web::Update();
            Frame::Step();
            Web::Settle();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Wakes a thread that still waits in accept. Its read and write then fail, and heard
        // becomes "gone".
        shutdown(door, SHUT_RDWR);    // nobody came
        thread.join();
        return heard;
    }
    string url;
private:
    bool IsWhole() const {
        const size_t end = heard.find("\r\n\r\n"), length = heard.find("Content-Length: ");
        // Without a length the headers are all. With headers ending at 100 and a length of 20, 124
        // bytes must have come.
        return end != string::npos && (length > end || heard.size() >= end + 4 + std::stoul(heard.substr(length + 16)));
    }
    string heard;
    const int door = socket(AF_INET, SOCK_STREAM, 0);
    std::thread thread;
};
