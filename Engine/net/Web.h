#pragma once
#include "core/Core.h"

/// What came back for a request.
struct WebReply {
    int status = 0;    // of HTTP; 0: no answer came, and the work may be done all the same
    string error;      // why there is none, or the status in words; empty when all is well
    string body;
    Dictionary<string, string> headers;    // names in lower case; several of one name joined by ","

    bool IsOk() const { return status >= 200 && status < 300; }
    string Header(const string& name) const { return headers.Get(ToLower(name)); }
};

/// One question to a server: auto reply = co_await New<WebRequest>("POST", url, ToJson(form))->Send();
struct WebRequest : Object {
    explicit WebRequest(string method, string url, string body = {})
        : method(std::move(method)), url(std::move(url)), body(std::move(body)) {}

    Task<WebReply> Send();     // an answer takes at least one frame
    void Cancel();             // ends it early, without an answer
    float Progress() const;    // 0 to 1, of what comes back

    string method;
    string url;     // http or https
    string body;    // sent as JSON unless the headers say "Content-Type"; with an empty one as nothing in particular
    Dictionary<string, string> headers;
    float patience = 20;                     // seconds of game time that the exchange may take
    size_t mostBytes = size_t(256) << 20;    // a longer answer is refused
    bool isSentOnce = false;                 // the body moves away: a copy of a megabyte takes milliseconds

private:
    std::shared_ptr<struct WebExchange> exchange;    // the last one
};

/// A line to a server on which both sides talk when they like.
struct WebSocket : Object {
    explicit WebSocket(string url) : url(std::move(url)) {}
    ~WebSocket() override;

    Task<bool> Open();         // false: `error` says why
    bool Send(string text);    // false when it is not open
    void Close();              // `onClosed` is not called for this
    bool IsOpen() const { return isOpen; }

    Action<string> onText;
    Action<string> onClosed;    // the server or the network ended it; with the reason

    string url;    // ws or wss
    Dictionary<string, string> headers;
    float patience = 20;    // of Open
    string error;

private:
    friend struct Web;
    bool isOpen = false;
    std::shared_ptr<struct WebLine> line;
};

/// The network as a whole. Everything runs on the main thread: the program calls Update before each frame.
struct Web {
    static void Update();    // hands over what has arrived, gives up what took too long
    /// Waits, in real time, until no exchange is under way and all that the servers had to say is here.
    /// Unit tests call it between two frames; in scripted play it follows each frame.
    /// A server that nobody else has spoken to says nothing by itself. True: this game has spoken.
    static bool Settle(bool haveOthersSpoken = true);
    static bool IsBusy();    // an exchange is under way or waits for its turn

    /// "a b&c" as it may stand in an address.
    static string Escape(string_view text);
    /// Accepts the server with this certificate (SHA-256 in hex), which no authority has signed.
    static void Trust(const string& fingerprint);

    static inline bool isScripted = false;    // exchanges run one after another, and only in Settle
    static inline std::function<void(const string& line)>
        journal;    // hears of each exchange: "POST /path 12 bytes: 200, 34 bytes"
};
