/*
 * Holds a small game and the tests that play it with scripts. PlayStory takes a script and returns
 * the exit code, what was said and the journal, and the tests compare these. In the game, a button
 * starts some work and the result ends up in one status line, where `see` finds it. The eyes, the
 * place and the records below let a script look past the screen: they read Preferences, the
 * frame's time, or what TestGame has put into its static members.
 */
#include "script/Program.h"
#include "net/Web.h"
#include "resources/Preferences.h"
#include "resources/Profile.h"
#include "script/Script.h"
#include "text/Label.h"
#include "ui/BasicControls.h"
#include "Tests/Stories.h"
#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <csignal>
#include <thread>

namespace {

// ---- a small game, which this very program plays when a conductor starts it

ENUM(BasketMood, Empty, Full = 5);
struct Apple : Object {
    string kind;
};
struct BasketData : Object {
    Dictionary<string, int> counts{{"red", 2}};
    List<Ref<Apple>> apples;
    BasketMood mood = BasketMood::Empty;
    bool isOpen = true;
};
// These names are the steps of a path such as BasketData.apples.0.kind, and their order is the one
// in which a failed `expect` lists them.
DESCRIBE(Apple, Object, kind);
DESCRIBE(BasketData, Object, counts, apples, mood, isOpen);

// The error comes when a frame is drawn, not when the button adds the object, so a later step has
// to bring it to light.
struct Torn : Graphic {
    void Draw(DrawList&, const Brush&) override { throw Error("a torn picture"); }
};

// The status line has room for one message: whatever speaks last replaces what was there, and the
// stories count on that.
struct TestGame : Component {
    Ref<Entity> Add(const string& name, Vector2 place, Vector2 size, const string& text, Ref<Entity> parent = nullptr) {
        auto made = New<Entity>(name, parent ? parent : Ref<Entity>(entity));
        auto rect = RectTransform::Of(made);
        rect->AnchorMin(Vector2(0));
        rect->AnchorMax(Vector2(0));
        rect->AnchoredPosition(place);
        rect->Size(size);
        auto label = New<Entity>(name + "Label", made);
        RectTransform::Of(label)->Fill();
        label->AddComponent<SdfText>()->text = text;
        return made;
    }
    Ref<Entity> AddButton(const string& name, Vector2 place, const string& text, Action<> action, Ref<Entity> parent = nullptr) {
        auto made = Add(name, place, {300, 80}, text, parent);
        made->AddComponent<Image>();
        made->AddComponent<Button>()->onClick += action;
        return made;
    }
    void Awake() override {
        // The count comes from Preferences, so after a restart the first picture already shows
        // what the player had.
        status = Add("Status", {960, 1000}, {1800, 60}, Format("baskets {0}", Preferences::Get("baskets", 0)))
                     ->FindComponent<SdfText>();
        AddButton("AddBtn", {200, 100}, "<b>Add</b>", {this, &TestGame::AddBasket});
        AddButton("AskBtn", {600, 100}, "Ask", {this, [this] { Ask("time"); }});
        AddButton("SaveBtn", {1000, 100}, "Save", {this, [this] { Save(); }});
        AddButton("SignBtn", {1400, 100}, "Sign up", {this, [this] { SignUp(); }});
        AddButton("JoinBtn", {1400, 500}, "Join", {this, [this] { Join(); }});
        AddButton("CallBtn", {1000, 700}, "Call", {this, &TestGame::CallFriend});
        AddButton("LateBtn", {200, 300}, "Later", {this, [this] { StartRoutine(ShowLate()); }});
        AddButton("QuitBtn", {200, 500}, "Quit", &Program::Quit);
        AddButton("CrashBtn", {600, 500}, "Crash", [] { std::abort(); });
        AddButton("TearBtn", {600, 700}, "Tear", {this, [this] { New<Entity>("Torn", entity)->AddComponent<Torn>(); }});
        // Both have the same place and size, and Cover is added later, so it lies on top. A press
        // on "Covered" is refused with the path of what hides it, Root/Cover.
        AddButton("Covered", {600, 300}, "Covered", [] {});
        AddButton("Cover", {600, 300}, "Cover", [] {});
        for (const string name : {"Bread", "Cake"}) {
            // Each entry has a button of the same name and text, so that a script must say which
            // it means: `tap "Buy" in "Cake"`. The button's place counts within its entry.
            auto entry = Add(name + "Entry", {name == "Bread" ? 1000 : 1400, 300}, {300, 120}, name);
            AddButton("BuyBtn", {150, 40}, "Buy", {this, [this, name] { Say("bought " + name); }}, entry);
        }
        auto field = Add("Account", {1000, 500}, {300, 80}, "");
        field->AddComponent<Image>();
        auto input = field->AddComponent<InputField>();
        input->label = field->FindComponent<SdfText>();
        input->onEndEdit += {this, [this](string text) { Say("typed " + text); }};
    }
    void Say(const string& text) { status->text = text; }
    void AddBasket() {
        Preferences::Set("baskets", Preferences::Get("baskets", 0) + 1);
        // Written out at once, because `kill` leaves the game no time to do it at its end.
        Preferences::Flush();
        Say(Format("baskets {0}", Preferences::Get("baskets", 0)));
        data->apples.Add(New<Apple>())->kind = "gala";
        data->mood = BasketMood::Full;
        ScriptNews::Tell("BasketAdded");
    }
    Routine ShowLate() {
        co_await Seconds(8);
        Say("at last");
        co_await Seconds(1);
        Say("over");
    }
    Task<> Ask(string) {
        // Several questions can be under way, and each reply is shown when it arrives. If the
        // first is 5 s late, the second one's time appears before it, and the first then replaces
        // whatever stands there.
        auto reply = co_await Post("/cloud-storage/common/server/getServerTimestamp", "{}");
        Say(reply.IsOk() ? "time " + reply.body : "no answer: " + reply.error);
    }
    Task<> SignUp() {
        const string body = ToJson(Dictionary<string, Value>{{"operateType", 0}, {"account", Profile::Name()},
            {"password", "quiet_apple"}, {"nickName", ""}, {"phone", ""}, {"captcha", ""}});
        // The reply to the registration is not looked at: whether the player is in shows only in
        // the login that follows.
        co_await Post("/wendle/register", body);
        auto reply = co_await Post("/wendle/playerLogin", body);
        auto answer = FromJson<Value>(reply.body).To<Value::Fields>();
        // The reply is nested twice: `data` holds the token and another `data`, which holds the
        // userId.
        auto login = answer["data"].To<Value::Fields>();
        token = login["token"].ToText();
        user = player.Get() = login["data"].To<Value::Fields>()["userId"].ToText();
        // This must come before IdOf below: the first player looks up "player1" too, and finds the
        // file just written here.
        WriteFileSafely(Profile::Folder() + "-id", user);    // for the other
        // The first is everybody's friend.
        co_await Execute(
            "create", "INSERT INTO UserData (objectId, Friends) VALUES (?, ?)", {nullptr, ToJson(List{IdOf("player1")})});
        Say(token.empty() ? "refused: " + reply.body : "signed up");
    }
    Task<> Join() {
        // Only the front of the address changes: http becomes ws, and https becomes wss. The token
        // is that of SignUp, which has to be done before.
        line = New<WebSocket>(Replace(Program::services, "http", "ws") + "/im/ws?projectName=wendle&token=" + token);
        // Set before Open, so that no early message is missed. The friend's call carries the
        // channel and shows as "called"; other texts, as the reply to the caller, show as
        // "answered".
        line->onText += {this, [this](string text) { Say(Contains(text, "ChatChannelId") ? "called" : "answered"); }};
        line->onClosed += {this, [this](string reason) { Say("cut off"); }};
        Say(co_await line->Open() ? "joined" : "not joined: " + line->error);
    }
    void CallFriend() {
        const string other = IdOf("player2");
        // Needs the line from Join and the id from SignUp. The channel's name is put together from
        // both ids, the friend's first.
        line->Send(ToJson(Value::Fields{{"event", "EVENT_MESSAGE"}, {"requestId", "1"},
            {"body", Value::Fields{{"eventType", 1}, {"targetUseridList", Value::Items{other}},
                         {"params", Value::Fields{{"ChatChannelId", "Friend_" + other + "_" + user}}}}}}));
    }
    // The file lies beside the profile folders, not in them, so each player can read the other's:
    // from one profile, "player2" leads to ../player2-id. Without the file the id is empty.
    static string IdOf(const string& player) { return ReadFile(Profile::Path("../" + player + "-id")).value_or(""); }
    Task<> Save() {
        auto reply = co_await Execute("update",
            "UPDATE GameSaveData SET WendleGameSystemUserId = ?, DataFactory_ItemDiskData = ? WHERE objectId = ?",
            {user, Text(Preferences::Get("baskets", 0)), user});
        // A reply that arrived well can still carry a refusal in its body, so both are asked.
        Say(reply.IsOk() && Contains(reply.body, "\"code\":\"200\"") ? "saved" : "refused: " + reply.error + reply.body);
    }
    Task<WebReply> Execute(string verb, string sql, Value::Items values) {
        return Post("/cloud-storage/execute/" + verb,
            ToJson(Value::Fields{{"sql", sql}, {"placeholderParamList", values}, {"className", nullptr}}));
    }
    Task<WebReply> Post(string path, string body) {
        auto keys = FromJson<Dictionary<string, string>>(ReadFile(Program::servicesFolder + "/keys.json").value_or("{}"));
        const string time = Text((long long)(DateTime::UtcNow().ToUnixSeconds() * 1000));
        unsigned char digest[EVP_MAX_MD_SIZE];
        unsigned length = 0;
        // One `time` serves the digest, the timestamp and the sign header. Taken anew for each, it
        // could differ by a millisecond, and the digest would no longer fit the time sent along.
        const string signedText = time + keys["masterKey"];
        EVP_Digest(signedText.data(), signedText.size(), digest, &length, EVP_md5(), nullptr);
        string sign;
        // Two digits for each byte, with a leading zero: 10 gives "0a". The 16 bytes of MD5 make
        // 32 signs.
        for (unsigned i = 0; i < length; ++i) sign += Format("{0:x2}", int(digest[i]));
        auto request = New<WebRequest>("POST", Program::services + path, body);
        request->headers = {
            {"token", token}, {"App-Id", keys["appId"]}, {"timestamp", time}, {"sign", sign + "," + time + ",master"}};
        co_return co_await request->Send();
    }
    Ref<SdfText> status;
    Ref<WebSocket> line;
    string token, user;
    static inline PerGame<Ref<BasketData>> shared;
    static inline PerGame<string> player;
    // One new basket for each game, held both here and in `shared`, so what AddBasket changes is
    // what `records` shows.
    Ref<BasketData> data = shared.Get() = New<BasketData>();
};

const ScriptEye baskets(
    "baskets", [](const string& what) -> Value { return what == "none" ? Value() : Value(Preferences::Get("baskets", 0)); });
// In whole milliseconds: at 144 Hz a frame lasts 6.94 ms, which gives 7.
const ScriptEye pace("pace", [](const string&) -> Value { return RoundToInt(Frame::unscaledDeltaTime * 1000); });
const ScriptEye player("player", [](const string&) { return Value(TestGame::player.Get()); });
// The same point as the place of AddBtn, so `tap corner add` adds a basket. Other words have no
// place.
const ScriptPlace corner("corner",
    [](const string& what, bool) -> optional<Vector2> { return what == "add" ? optional(Vector2(200, 100)) : std::nullopt; });
const ScriptRecords records(
    [](const string& name) -> Ref<Object> { return name == "BasketData" ? Ref<Object>(TestGame::shared.Get()) : nullptr; });

const GameOfStories game([] {
    auto root = New<Entity>("Root");
    root->AddComponent<Canvas>();
    root->AddComponent<CanvasScaler>();
    root->AddComponent<TestGame>();
});

TEST(Script, PlaysAStory) {
    auto played = PlayStory(R"(
# everything that a finger can do
see "baskets 0"
tap "Add"                       # the text of the button, without its tags
tap AddBtn in Root
tap corner add
expect baskets = 3
expect baskets > 2
expect baskets none = none
wait event BasketAdded
expect BasketData.apples.count = 3
expect BasketData.apples.0.kind = "gala"
expect BasketData.apples.7 = none
expect BasketData.counts.red = 2
expect BasketData.mood = Full
expect BasketData.mood = 5
expect BasketData.isOpen = true
tap "Buy" in "Cake"
see "bought Cake"
tap BuyBtn in BreadEntry
see "bought Bread"
type Account "anna"
tap "Add"
type Account "russet 苹果"
key Return
see "typed russet 苹果"
gone "baskets"
tap "Later"
see "at last"                   # after eight seconds
gone "at last"
drag 900,500 to 700,500
hold "Covered" 1s within 1s
)");
    EXPECT_EQ(played.code, 1);
    EXPECT_TRUE(Contains(played.said, ":32: hold \"Covered\" 1s within 1s")) << played.said;
    EXPECT_TRUE(Contains(played.said, "\"Covered\" can't be pressed: Root/Cover")) << played.said;
    EXPECT_TRUE(played.said.ends_with("29 passed, 1 failed\n")) << played.said;
}

TEST(Script, TellsWhatWasThereInstead) {
    const struct {
        const char* story;
        const char* report;
    } cases[] = {
        {"tap \"Nowhere\" within 1s", "there is no \"Nowhere\". On the screen: \"baskets 0\", \"Add\""},
        {"tap \"Add\"\nexpect baskets = 2 within 1s", "it is \"1\""},
        {"expect BasketData.pears = 2", "a BasketData has no \"pears\"; it has counts, apples, mood, isOpen"},
        {"wait event Never within 1s", "heard so far: nothing"},
        {"tap \"Crash\"", "has ended by signal 6"},
        {"tap \"Quit\"\nsee \"Add\"", "the game has ended; `restart` starts it again"},
        {"tap \"Add\"\nfly away\ntap", ":2: there is no step \"fly\""},
        {"include nothing.play", ":1: there is no script"},
        {"display 0Hz", ":1: write: display 144Hz"},
        {"tap \"Add\"\narguments --gallery", ":2: arguments --gallery\n    the game has begun without them"},
    };
    Profile::Folder();    // made once, before several want it
    std::vector<std::thread> threads;
    for (auto& one : cases)
        threads.emplace_back([&one] {
            auto played = PlayStory(one.story);
            EXPECT_EQ(played.code, 1) << one.story;
            EXPECT_TRUE(Contains(played.said, one.report)) << one.story << "\n" << played.said;
            EXPECT_TRUE(played.said.ends_with("1 failed\n"));
        });
    // The threads use `cases` by reference, and the pictures looked for next are left by their
    // plays, so all must have ended here.
    for (auto& thread : threads) thread.join();
    EXPECT_TRUE(std::any_of(std::filesystem::directory_iterator(Profile::Folder()), {},
        [](auto& file) { return file.path().string().ends_with("-failed.png"); }));
}

TEST(Script, PlaysOnAnyDisplay) {
    // `pace` is read after each change of the display, while the eight seconds of "Later" must
    // come out the same in frames of uneven length. The limit of 0.3 minutes is 18 seconds.
    auto played = PlayStory(R"(
tap "Add"
expect pace = 40
display 144Hz
tap "Add"
expect pace = 7
display uneven
tap "Add"
expect pace > 16
tap "Later"
see "at last"                   # after eight seconds, in any frames
seed 5
display any                     # as the seed has it
expect pace = 7
expect baskets = 3
expect minutes < 0.3
)");
    EXPECT_EQ(played.code, 0) << played.said;
}

/// Also when nobody wants to have the picture.
TEST(Script, FindsWhatCannotBeDrawn) {
    for (const string folder : {"", "--shots ''"}) {
        // The first shot shows that drawing works. After "Tear" the picture holds a Torn, and its
        // error must end the play.
        auto played = PlayStory("shot before\ntap \"Tear\"\nshot torn", folder);
        EXPECT_EQ(played.code, 1);
        EXPECT_TRUE(Contains(played.said, "a torn picture")) << played.said;
    }
}

TEST(Script, KeepsWhatAPlayerHas) {
    // Three ways to end are tried: `restart`, `kill` and the game's own Quit. Each time the count
    // must come back from the profile. The second client starts at 0, as its profile is another
    // one, and must leave the first one's 2 untouched.
    auto played = PlayStory(R"(
tap "Add"
restart
expect baskets = 1
tap "Add"
kill
see "baskets 2"
client 2
see "baskets 0"
tap "Add"
client 1
see "baskets 2"
tap "Quit"
restart
see "baskets 2"
)");
    EXPECT_EQ(played.code, 0) << played.said;
}

// The row follows the count of baskets: 2 after the first save. With 25 s of delay the game gives
// up after 20 s, yet the save is still carried out: the row stays at 2 and turns 3 within 6 s
// more. With 5 s the game waits long enough, and the row goes from 3 to 4 after "saved" can be
// seen. Two tests share this story.
constexpr const char* withServices = R"(
clock 2026-12-24 18:00
tap "Ask"
see "time {"
services refuse time 1
tap "Ask"
see "\"code\":"
services hang time 1
tap "Ask"
see "no answer: no answer within 20 s" within 21s
services garble time 1
tap "Ask"
wait 1s
services late time 1 5s
tap "Ask"
tap "Ask"
see "time {"                    # of the second
tap "Add"
see "baskets 1"
see "time {" within 5s          # of the first
services down
tap "Ask"
see "no answer: Connection refused"
services up
tap "Sign up"
see "signed up"
tap "Add"
tap "Save"
see "saved"
expect row GameSaveData DataFactory_ItemDiskData = 2
services slow save 1 25s
tap "Add"
tap "Save"
see "refused: no answer within 20 s" within 21s
expect row GameSaveData DataFactory_ItemDiskData = 2
expect row GameSaveData DataFactory_ItemDiskData = 3 within 6s
services slow save 1 5s
tap "Add"
tap "Save"
expect row GameSaveData DataFactory_ItemDiskData = 3
see "saved"
expect row GameSaveData DataFactory_ItemDiskData = 4
row GameSaveData DataFactory_ItemDiskData = "{broken"
expect row GameSaveData DataFactory_ItemDiskData = "{broken"
tap "Join"
see "joined"
client 2
tap "Sign up"
see "signed up"
tap "Join"
see "joined"
client 1
tap "Call"
see "answered"
tap "Ask"
client 2
see "called"
tap "Ask"
see "time {"
services down
see "cut off"
)";

TEST(Script, LeadsTheServices) {
    auto played = PlayStory(withServices);
    EXPECT_EQ(played.code, 0) << played.said;
    // The 2 bytes are the "{}" that Ask sends.
    EXPECT_TRUE(Contains(played.journal, "POST /cloud-storage/common/server/getServerTimestamp 2 bytes: 200")) << played.journal;
}

TEST(Script, JoinsAnotherMachine) {
    const string program = std::filesystem::read_symlink("/proc/self/exe").parent_path().string() + "/Services/services";
    // The shell prints its own process number, and `exec` then puts the services into that same
    // process, so the number read first is the one to end later.
    FILE* host = popen(Format("echo $$; exec '{0}' --lan --port 0 --data '{1}'", program, Profile::Path("host")).c_str(), "r");
    string line(10'000, 0);
    const auto read = [&] { return fgets(line.data(), int(line.size()), host) ? string(line.c_str()) : ""; };
    const int process = ParseNumber<int>(Trim(read())).value_or(0);
    read();
    const string code = FromJson<Dictionary<string, string>>(read())["join"];
    // The code is given as people may paste it: within its whole JSON line, and broken after 76
    // signs. OnlyCode has to find its begin and drop the break.
    auto played =
        PlayStory("tap \"Ask\"\nsee \"time {\"", "--join '{\"join\":\"" + code.substr(0, 76) + "\n" + code.substr(76) + "\"}'");
    auto wrong = PlayStory("see \"Ask\"", "--join " + code.substr(0, 40));
    // Before pclose, which waits for the process to end. If no number could be read, it is 0, and
    // `kill` would then reach the test's own process group.
    if (process > 1) kill(process, SIGTERM);
    pclose(host);
    EXPECT_EQ(played.code, 0) << played.said;
    EXPECT_TRUE(Contains(wrong.said, "This is no join code.")) << wrong.said;
}

// Each journal line carries the frame's number and the time, so a reply that comes even one frame
// earlier or later makes the texts differ. One play alone gives the measure; eight at once then
// compete for the machine and must match it.
TEST(Script, IsTheSameEachTime) {
    const auto first = PlayStory(withServices, "--quiet");
    EXPECT_EQ(first.code, 0) << first.said;
    // Made in full size beforehand: each thread writes to a string of its own, and none of them
    // moves meanwhile.
    std::vector<string> journals(8);    // all at once: whoever waits for whom must make no difference
    std::vector<std::thread> threads;
    for (auto& journal : journals) threads.emplace_back([&] { journal = PlayStory(withServices, "--quiet").journal; });
    for (auto& thread : threads) thread.join();
    for (auto& journal : journals) EXPECT_EQ(journal, first.journal);
}

}    // namespace
