#pragma once
#include "core/Core.h"

/// A line to another program, on which both sides say texts. Each ends with a zero byte, so none may have one inside.
/// What arrives is heard on a thread of the line's own.
struct TextLine : Object {
    explicit TextLine(int handle) : handle(handle) {}
    ~TextLine() override;

    static Ref<TextLine> Open(const string& address, int port);    // waits for a few seconds; throws when nobody is there
    void Hear(std::function<void(const string& text)> onText);     // until either side hangs up
    bool Say(const string& text);                                  // whole, whoever else speaks. False: nobody hears it
    void HangUp();
    bool IsOpen() const { return isOpen; }

private:
    const int handle;
    std::atomic<bool> isOpen = true;
    std::mutex speaking;
};

/// Takes lines of programs on this machine.
struct TextDoor : Object {
    explicit TextDoor(int port);    // 0: any free one. Throws when another program has it
    ~TextDoor() override;
    void Welcome(std::function<void(const Ref<TextLine>& line)> onLine);    // on a thread of its own, until it closes
    void Close();
    int Port() const;
private:
    const int handle;
};

/// Calls into the local network and gives the first answer; empty when nobody has one.
string AskNetwork(const string& question, int port, float patience);
