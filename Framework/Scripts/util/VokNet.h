#pragma once
#include "core/Core.h"

struct TextDoor;
struct TextLine;

struct VokNet {
    /// A call that answers by a callback, on whatever thread, as a task.
    template <class T> static Task<T> AsyncConvert(Action<Action<T>> start) {
        struct Answer {
            std::atomic<bool> isTaken = false, isThere = false;
            optional<T> value;
        };
        auto answer = std::make_shared<Answer>();
        start({nullptr, [answer](T value) {
            if (answer->isTaken.exchange(true)) throw Error("it has been answered already");
            answer->value = std::move(value);
            answer->isThere = true;
        }});
        if (!answer->isThere) co_await Until([answer] { return answer->isThere.load(); });
        co_return std::move(*answer->value);
    }
};

// Tools talk to a running game, and it to them: an event, and a text that goes with it.
// Listeners run on the thread of the line. What they want to do in the game they hand over to its own.

struct VokNetPackage : Object {
    optional<string> EventName, Message;
};
struct VokNetMessageInfo {
    string message;
};
struct VokNetServerMessageInfo : VokNetMessageInfo {
    Ref<TextLine> client;    // to answer on
};

/// To the terminal: the game's own log is for players' troubles.
struct NetLog {
    static void Log(const string& text);
    static void LogError(const string& text) { Log(text); }
};

/// What both ends do.
template <class T> struct BaseVokNetLink : Object {
    using Listener = Action<T>;
    void On(const string& eventName, const Listener& listener) {
        const std::lock_guard lock(mutex);
        NetEvent[eventName].Add(listener);
        NetLog::Log("+消息 => " + eventName);
    }
    void Off(const string& eventName, const Listener& listener) {
        const std::lock_guard lock(mutex);
        if (auto* listeners = NetEvent.Find(eventName)) listeners->Remove(listener);
        NetLog::Log("-消息 => " + eventName);
    }
    Dictionary<string, List<Listener>> NetEvent;
protected:
    void Receive(const string& text, T info);
    std::mutex mutex;
};

struct VokNetServerConfig {
    int ServerPort = 8888;
};
ENUM(VokGPTServerMode, LocalNet = 0, Server = 1);    // found by a call into the network; at ServerIP
struct VokNetClientConfig {
    VokGPTServerMode ServerMode = VokGPTServerMode::LocalNet;
    string ServerIP = "127.0.0.1";
    int ServerPort = 8888;
};

/// For programs on this machine: it asks nobody who he is, so it does not listen to the network.
struct VokNetServer : BaseVokNetLink<VokNetServerMessageInfo> {
    ~VokNetServer() override;
    void Init();
    void Send(const Ref<TextLine>& client, const string& eventName, const string& message);
    void Send(const Ref<TextLine>& client, const string& eventName, const Ref<Object>& message) {
        Send(client, eventName, ToJson(message));
    }
    VokNetServerConfig Config;
    bool IsRuning = false;
private:
    Ref<TextDoor> door;
};

struct VokNetClient : BaseVokNetLink<VokNetMessageInfo> {
    ~VokNetClient() override;
    bool IsInit() const;
    void Init();    // waits until it is connected, or knows that it can't be
    void Send(const string& eventName, const string& message);
    void Send(const string& eventName, const Ref<Object>& message) { Send(eventName, ToJson(message)); }

    /// Asks. The first package of that name is the answer.
    void NetAPI(const string& eventName, const string& values, const Action<string>& reply);
    Task<string> NetAPI(string eventName, string values);
    template <class T> Task<T> NetAPI(string eventName, string values) {
        co_return FromJson<T>(co_await NetAPI(eventName, values));
    }

    VokNetClientConfig Config;
    bool isLink = false;
    string server_ip;    // in use
private:
    Ref<TextLine> _tcpClient;
};

/// Asks a tool that listens on this machine.
struct VokNetTool : Object {
    static Ref<VokNetTool> Instance() { return InstanceOf<VokNetTool>(); }
    void Created() override;    // waits until it is connected, or knows that it can't be
    template <class T> Task<T> NetAPI(string eventName, string values) {
        return vokNetClient->NetAPI<T>(std::move(eventName), std::move(values));
    }
    Ref<VokNetClient> vokNetClient = New<VokNetClient>();
};
