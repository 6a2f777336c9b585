/*
 * Carries named texts as JSON packages over a line between a server and its clients. Send packs a
 * name and a message into a frame; at the other end Receive unpacks it and calls the listeners
 * kept under that name. Listeners may be added and removed from other threads, so their table is
 * used under the mutex. Init has to come before Send, which otherwise drops the package. A
 * question is built from the same parts: a listener that takes itself off, and a Send.
 */
#include "util/VokNet.h"
#include "net/Link.h"
#include <cstdio>

DESCRIBE(VokNetPackage, Object, EventName, Message);

void NetLog::Log(const string& text) { std::fputs((text + "\n").c_str(), stdout); }

static string FrameOf(const string& eventName, const string& message) {
    auto package = New<VokNetPackage>();
    package->EventName = eventName;
    package->Message = message;
    return ToJson(package);
}

template <class T> void BaseVokNetLink<T>::Receive(const string& text, T info) {
    NetLog::Log("收到数据包 => " + text);
    Ref<VokNetPackage> package;
    // A text that can't be read leaves the package empty. It is logged and dropped, and the line
    // goes on.
    try {
        package = FromJson<Ref<VokNetPackage>>(text);
    } catch (const std::exception&) {}
    if (!package) return NetLog::LogError("解析失败");
    List<Listener> listeners;    // they may come and go meanwhile
    {
        const std::lock_guard lock(mutex);
        auto* known = NetEvent.Find(package->EventName.value_or(""));
        NetLog::Log("收到消息: " + text + (known ? " => 事件数量：" + Text(known->Count()) : " => 不存在事件"));
        // Copied under the lock and called after it is released: a listener may call On or Off,
        // which take the same mutex and would otherwise wait for themselves.
        if (known) listeners = *known;
    }
    info.message = package->Message.value_or("");
    for (auto& listener : listeners) listener.CallGuarded(info);
}

// ---- the server

VokNetServer::~VokNetServer() {
    if (door) door->Close();
}
void VokNetServer::Init() {
    // A second call changes nothing, so the port has to be set before the first.
    if (IsRuning) return;
    door = New<TextDoor>(Config.ServerPort);
    NetLog::Log("服务器启动成功: " + Text(door->Port()));
    IsRuning = true;
    // The server owns the door, so a strong reference in here would keep both alive for good. The
    // line is held weakly for the same reason.
    door->Welcome([self = Weak(this)](const Ref<TextLine>& line) {
        line->Hear([self, line = Weak(line)](const string& text) {
            if (auto server = self.Lock()) server->Receive(text, {{}, line.Lock()});
        });
    });
}
void VokNetServer::Send(const Ref<TextLine>& client, const string& eventName, const string& message) {
    if (!IsRuning) return;
    const string frame = FrameOf(eventName, message);
    NetLog::Log("发送数据包 => " + frame);
    NetLog::Log("Send => " + Text(frame.size() + 1));
    client->Say(frame);
}

// ---- the client

VokNetClient::~VokNetClient() {
    if (_tcpClient) _tcpClient->HangUp();
}
// Asks the line itself, while isLink only tells that the last Init got through.
bool VokNetClient::IsInit() const { return _tcpClient && _tcpClient->IsOpen(); }

void VokNetClient::Init() {
    constexpr int QuestionPort = 9999;
    constexpr float Patience = 3;
    isLink = false;
    // Init may be called again to connect anew. The old line is hung up first, so after a failure
    // IsInit is false.
    if (_tcpClient) _tcpClient->HangUp();
    server_ip = Config.ServerIP;
    if (Config.ServerMode == VokGPTServerMode::LocalNet) {
        NetLog::Log("开始查找服务器IP");
        NetLog::Log("等待服务器返回IP地址");
        // In this mode the address found replaces ServerIP, and an empty one means that nobody
        // answered.
        server_ip = AskNetwork("vokLink", QuestionPort, Patience);
        if (server_ip.empty()) return NetLog::Log("没有找到服务器IP");
        NetLog::Log("找到服务器IP => " + server_ip);
    }
    if (server_ip.empty()) return NetLog::LogError("未配置服务器IP");
    const string place = server_ip + ":" + Text(Config.ServerPort);
    NetLog::Log("连接服务器中 => " + place);
    try {
        _tcpClient = TextLine::Open(server_ip, Config.ServerPort);
    } catch (const std::exception& error) { return NetLog::LogError(string("连接服务器失败 => ") + error.what()); }
    NetLog::Log("连接服务器成功 => " + place);
    isLink = true;
    NetLog::Log("连接成功！");
    _tcpClient->Hear([self = Weak(this)](const string& text) {
        if (auto client = self.Lock()) client->Receive(text, {});
    });
}

void VokNetClient::Send(const string& eventName, const string& message) {
    // Without an open line the package is dropped silently; IsInit tells beforehand.
    if (!IsInit()) return;
    const string frame = FrameOf(eventName, message);
    NetLog::Log("发送数据包 => " + frame);
    _tcpClient->Say(frame);
}

namespace {
/// Hears one package, and no second.
struct ReplyListener : Object {
    void Hear(VokNetMessageInfo info) {
        // Taken off before the reply runs, so that the reply may ask again under the same name.
        // The client is held weakly, since this listener stands in the client's own table.
        if (auto asking = client.Lock()) asking->Off(eventName, {this, &ReplyListener::Hear});
        reply(info.message);
    }
    Weak<VokNetClient> client;
    string eventName;
    Action<string> reply;
};
}    // namespace

void VokNetClient::NetAPI(const string& eventName, const string& values, const Action<string>& reply) {
    auto listener = New<ReplyListener>();
    listener->client = this;
    listener->eventName = eventName;
    listener->reply = reply;
    // Listens before it sends: the answer comes on the line's thread and could otherwise arrive
    // before anyone hears it.
    On(eventName, {listener, &ReplyListener::Hear});
    Send(eventName, values);
}
Task<string> VokNetClient::NetAPI(string eventName, string values) {
    // The answer completes the task. A second one would throw there, which is why the listener
    // hears only one package.
    return VokNet::AsyncConvert<string>(
        {this, [this, eventName, values](const Action<string>& answer) { NetAPI(eventName, values, answer); }});
}

void VokNetTool::Created() {
    // Has to be set before Init, which would otherwise search the network instead of going to
    // ServerIP.
    vokNetClient->Config.ServerMode = VokGPTServerMode::Server;
    vokNetClient->Init();
}
