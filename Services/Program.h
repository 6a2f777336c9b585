#pragma once
#include "Basics.h"
#include <sys/types.h>

/// The services as a program of their own, and plain connections to them: for tests and measuring.
struct Program {
    explicit Program(const vector<string>& options);    // waits until it answers
    ~Program() { Kill(); }
    Program(const Program&) = delete;

    json::object Order(const json::object& order);
    json::object ReadLine();         // empty when it has ended
    void Kill();                     // at once, as a power failure would
    int Close();                     // its standard input; the code with which it ends
    size_t BytesWritten() const;     // to files, since it began
    double SecondsAtWork() const;    // of a processor, since it began

    json::object ready;
    string url, address;
    int port = 0;

private:
    pid_t process = -1;
    int input = -1;
    FILE* output = nullptr;
};

/// One connection that sends and reads exactly what it is told to.
struct Wire {
    Wire(const string& address, int port, const string& from = "");
    ~Wire();
    Wire(const Wire&) = delete;

    bool Send(const string& text);
    string Read(size_t count, int milliseconds = 5000);    // fewer when nothing more comes
    string ReadReply(int* status = nullptr);               // the body of one HTTP answer
    string Ask(const string& method, const string& target, const string& headers, const string& body, int* status = nullptr);

    static constexpr int Text = 1, Ping = 9, Pong = 10;
    int OpenLine(const string& token);    // it is a WebSocket from then on, if the status is 101
    static string Frame(int kind, const string& text);
    std::pair<int, string> ReadFrame();    // 0 when nothing more comes

    int socket = -1;
};
