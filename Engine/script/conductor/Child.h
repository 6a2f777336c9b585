#pragma once
#include "core/Core.h"
#include <sys/types.h>

/// A program that the conductor has started. It ends when the line to it closes.
struct Child {
    enum class Line { OwnNumber, InAndOut };    // 3, or its standard input and output
    ~Child() { Kill(); }
    void Start(const List<string>& command, Line kind, const string& log);
    void Write(const string& line);
    string Read();        // a whole line; throws when the program ends or says nothing for long
    string ReadRest();    // all that it says until it ends
    string Ask(const string& line) {
        Write(line);
        return Read();
    }
    void Kill();
    int Wait();    // for its end; the exit code, or less than 0 for a signal
    bool IsRunning() const { return process > 0; }
    string LastWords(int lines) const;    // of its log
    const string& Log() const { return log; }

    static inline volatile int interrupted = 0;    // a signal asks us to end

private:
    bool ReadMore();    // false when there is no more
    pid_t process = 0;
    int line = -1;
    string pending;
    string name, log;
    size_t logStart = 0;
};
