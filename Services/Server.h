#pragma once
#include "Town.h"
#include <memory>

struct Lan;

/// Listens for the games: HTTP, WebSockets, and the orders of a scripted play on standard input. All on one thread.
struct Server {
    struct Options {
        string address = "127.0.0.1";
        int port = 8420;
        bool mayMove = false;    // to a free port, where others have this one
        int idle = 600;          // seconds without a connection; 0 is never
        bool takesOrders = false;
        Lan* lan = nullptr;
    };
    Server(Town& town, const Options& options);
    ~Server();

    string url;
    int port = 0;
    std::function<void()> onNewAddress = [] {};    // others of the house find this machine elsewhere now
    bool Run();    // until it is idle, told to stop, or its standard input closes. False: a file is damaged, so all begins anew

private:
    Town& town;
    struct Inner;
    std::unique_ptr<Inner> inner;
};
