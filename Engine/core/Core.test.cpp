/*
 * Tests the core by use: references, callbacks, JSON, enums, texts, containers, dates, values and
 * dice. Lamp and the types around it are small described classes for JSON and the lookup by name.
 * Lamp::log is shared by the tests that watch calls or destructors, so each clears it right before
 * the part it checks. The time zone and LogSink::isVerbose hold for the whole process, so the
 * tests that change them set them again afterwards.
 */
#include <gtest/gtest.h>
#include "core/Log.h"
#include "core/Whim.h"

// The gap before 10 leaves values without a name, such as 5, for the test of NameOf.
ENUM(LampMood, Calm, Merry, Dry = 10);
ENUM(LampFlags, None, Oil = 1, Gas = 2, Both = Oil | Gas);
NAMES(LampKey, Click, (Coin, "5001"));

namespace {

struct Bulb : Object {
    int watts = 40;
};

struct Lamp : Object {
    void Created() override { log += "created "; }
    void Shine(int count) { log += Format("shine{0} ", count); }
    void Rest() { log += "rest "; }
    // Getter and setter of one name form a property. Doubled has a getter alone: it is written to
    // JSON, but can't be set from it.
    int Level() const { return level; }
    void Level(int value) { level = value; }
    int Doubled() const { return level * 2; }

    string name = "lamp";
    LampMood mood = LampMood::Calm;
    float light = 0.1f;
    List<Ref<Bulb>> bulbs;
    Dictionary<LampMood, int> counts;
    optional<int> spare;
    string draft = "not saved";
    Ref<Lamp> next;
    int level = 1;
    static inline string log;
};

struct Candle : Lamp {};

struct Spot {
    int x = 0, y = 0;
    bool operator==(const Spot&) const = default;
};
struct Map : Object {
    List<Spot> spots;
    Dictionary<string, Value> values;
    DateTime day;
    UnreadJson rest;
    double huge = 0;
};

struct Errors {    // what went to the log as an error
    Errors() { LogSink::Add(listener); }
    ~Errors() { LogSink::Remove(listener); }
    List<string> lines;
    Action<LogLine> listener{nullptr, [this](const LogLine& line) {
        if (line.type != LogType::Log) lines.Add(line.text);
    }};
};

}    // namespace

DESCRIBE(Bulb, Object, watts);
DESCRIBE(Lamp, Object, name, mood, light, bulbs, counts, spare, (draft), next, Level, Doubled, Shine, Rest);
DESCRIBE(Spot, void, x, y);
DESCRIBE(Map, Object, spots, values, day, rest, huge);

TEST(Object, ReferencesAndTheirEnd) {
    Weak<Lamp> weak;
    {
        auto lamp = New<Lamp>();
        weak = lamp;
        EXPECT_TRUE(weak);
        Ref<Object> base = lamp;
        EXPECT_TRUE(As<Lamp>(base) == lamp);
        EXPECT_FALSE(As<Bulb>(base));
        EXPECT_THROW(Cast<Bulb>(base), Error);
        // Ends the object while lamp still holds its memory: the reference now counts as empty,
        // yet name can be read.
        lamp->MarkDestroyed();
        EXPECT_FALSE(lamp);
        EXPECT_EQ(lamp->name, "lamp");    // late calls are still answered
    }
    EXPECT_FALSE(weak);
    EXPECT_THROW(Ref<Lamp>()->Rest(), Error);
}

TEST(Log, AListenerMayAnswerEachLine) {
    int heard = 0;
    const Action<LogLine> echo{nullptr, [&](const LogLine&) {
        // Each answer calls this listener anew. The bound ends the test even if the log sets no
        // limit; the expectation below wants it to stop well before.
        if (++heard < 10'000) Log("echo");
    }};
    LogSink::isVerbose = false;
    LogSink::Add(echo);
    Log("first");
    LogSink::Remove(echo);
    LogSink::isVerbose = true;
    EXPECT_TRUE(heard > 1 && heard < 1000) << heard;
}

TEST(Callback, ComparesCombinesAndChangesDuringACall) {
    auto lamp = New<Lamp>();
    Lamp::log.clear();
    Action<int> shine{lamp, &Lamp::Shine};
    EXPECT_EQ(shine, Action<int>(lamp, &Lamp::Shine));
    EXPECT_NE(shine, Action<int>(New<Lamp>(), &Lamp::Shine));
    auto candle = New<Candle>();
    // Rest is declared in Lamp, so &Candle::Rest is a pointer to a method of Lamp. Func converts
    // the target to Lamp as well, and both handlers hold the same self and method.
    EXPECT_EQ(Action<>(candle, &Candle::Rest), Action<>(Ref<Lamp>(candle), &Lamp::Rest));    // whoever names it
    Action<> written;
    TypeOf<Action<>>().bind(&written, {candle, Class::Of<Lamp>().Method("Rest"), nullptr});    // as a template does
    EXPECT_EQ(written, Action<>(candle, &Candle::Rest));
    Lamp::log.clear();
    auto closure = [&lamp](int) { lamp->Rest(); };
    // Each callback moves its closure into memory of its own, and handlers compare that address,
    // so two made from one closure differ.
    EXPECT_NE(Action<int>(lamp, closure), Action<int>(lamp, closure));

    Action<int> all;
    all(1);    // empty: nothing
    all += shine;
    // The call with 2 runs over the old list, shine and this closure, and logs once. It leaves the
    // closure and two shines, so the call with 3 logs twice, although the closure changes the list
    // again first.
    all += Action<int>{nullptr, [&](int) {
        all -= shine;
        all += shine;
        all += shine;
    }};
    all(2);
    EXPECT_EQ(Lamp::log, "shine2 ");    // the change counts from the next call on
    all(3);
    EXPECT_EQ(Lamp::log, "shine2 shine3 shine3 ");
    // An empty callback with a result has no last handler to take it from, so it throws.
    EXPECT_THROW((Func<int>()()), Error);
}

/// A town of thousands of houses is left again and again: who has gone must not go on taking room.
TEST(Callback, StaysAsShortAsThoseWhoAreThere) {
    Action<> all;
    for (int visit = 0; visit < 50; ++visit) {
        List<Ref<Lamp>> town;
        for (int i = 0; i < 100; ++i) {
            town.Add(New<Lamp>());
            // Held weakly, the lamps end with their town. A plain reference would keep them, and
            // the log would exceed the 500 characters of 100 calls from the second visit on.
            all += {Weak(town.Last()), &Lamp::Rest};
        }
        Lamp::log.clear();
        all();
        EXPECT_EQ(Lamp::log.size(), 100 * string("rest ").size());
    }
    // 5,000 handlers were added in 50 visits, so those without a target must have been dropped
    // along the way.
    EXPECT_LT(all.Count(), 500);
}

TEST(Callback, HoldsItsTargetUntilThatIsDestroyed) {
    Action<> strong, weak;
    Weak<Lamp> seen;
    {
        auto lamp = New<Lamp>();
        seen = lamp;
        strong = {lamp, &Lamp::Rest};
        weak = {Weak(lamp), &Lamp::Rest};
    }
    Lamp::log.clear();
    strong();
    // Still heard, because strong keeps the lamp alive beyond its block.
    weak();
    EXPECT_EQ(Lamp::log, "rest rest ");
    seen.Lock()->MarkDestroyed();
    strong();
    EXPECT_EQ(Lamp::log, "rest rest ");
    EXPECT_FALSE((Action<>{seen, [] { Lamp::log += "late "; }}));    // nobody is left to hear it
    // Can be made, since a handler may have no owner; the call then finds no self and throws.
    EXPECT_THROW((Action<>{Ref<Lamp>(), &Lamp::Rest}()), Error);
}

TEST(Json, RecordGoesAndComesBack) {
    auto lamp = New<Lamp>();
    lamp->name = "a \"b\"\n雨";
    lamp->mood = LampMood::Dry;
    lamp->bulbs = {New<Bulb>(), nullptr};
    lamp->counts = {{LampMood::Merry, 2}, {LampMood::Calm, 1}};
    lamp->Level(7);
    const string text = ToJson(lamp);
    // An enum is a number as a value but a name as a key, and keys keep the order in which they
    // were given. The empty optional and references are written as null, draft not at all.
    EXPECT_EQ(text,
        R"({"name":"a \"b\"\n雨","mood":10,"light":0.1,"bulbs":[{"watts":40},null],"counts":{"Merry":2,"Calm":1},"spare":null,"next":null,"Level":7,"Doubled":14})");
    EXPECT_EQ(ToJson(FromJson<Ref<Lamp>>(text)), text);
    lamp->next = lamp;
    EXPECT_THROW(ToJson(lamp), Error);
    // Breaks the circle: a lamp that owns itself would never be freed.
    lamp->next = nullptr;

    // Names match whatever their case, unknown ones are passed over, and fields that aren't
    // mentioned keep their defaults.
    auto partly = FromJson<Ref<Lamp>>(R"({"MOOD":1,"unknown":[1,2],"draft":"x"})");
    EXPECT_EQ(partly->mood, LampMood::Merry);
    EXPECT_EQ(partly->name, "lamp");
    EXPECT_EQ(partly->draft, "not saved");
    // In turn: text for a number, an object for a list, a key that is no name of the enum, text
    // after the end, a missing bracket, nothing, a list for an object, and a number beyond int.
    for (auto* wrong : {R"({"light":"dark"})", R"({"bulbs":{}})", R"({"counts":{"Odd":1}})", R"({"name":"a"} x)",
             R"({"name":"a")", "", "[]", R"({"bulbs":[{"watts":3e10}]})"})
        EXPECT_THROW(FromJson<Ref<Lamp>>(wrong), Error) << wrong;
    try {
        FromJson<Ref<Lamp>>(R"({"bulbs":[{"watts":1},{"watts":"many"}]})");
    } catch (const Error& error) { EXPECT_EQ(error.message, "bulbs[1].watts: \"many\" is no whole number"); }

    auto map = FromJson<Ref<Map>>(
        R"({"spots":[{"x":1,"y":2}],"values":{"a":1,"b":[true,null],"c":"d"},"day":"2026-05-01T10:00:00.5Z","rest":{"k":[1, 2]},"huge":1e21})");
    EXPECT_EQ(map->spots, (List<Spot>{{1, 2}}));
    EXPECT_EQ(ToJson(map),
        R"({"spots":[{"x":1,"y":2}],"values":{"a":1,"b":[true,null],"c":"d"},"day":"2026-05-01T10:00:00.5Z","rest":{"k":[1,2]},"huge":1e+21})");
    EXPECT_EQ(FromJson<Ref<Map>>(ToJson(map))->huge, 1e21);
}

TEST(Enum, NamesAndValues) {
    EXPECT_EQ(NameOf(LampMood::Dry), "Dry");
    EXPECT_EQ(NameOf(LampMood(5)), "5");
    EXPECT_EQ(ValueOf<LampMood>("Calm"), LampMood::Calm);
    EXPECT_FALSE(ValueOf<LampMood>("calm"));
    EXPECT_EQ(ValueOf<LampMood>("10"), LampMood::Dry);
    // Has wants all the bits, HasAny one of them: Oil is 1 and Both is 3, so they share a bit, but
    // Oil lacks Gas.
    EXPECT_TRUE(
        Has(LampFlags::Both, LampFlags::Gas) && HasAny(LampFlags::Oil, LampFlags::Both) && !Has(LampFlags::Oil, LampFlags::Both));
    EXPECT_STREQ(LampKey::Coin, "5001");
}

TEST(Text, Formats) {
    // Doubled brackets stand for single ones, a place without an argument stays as written, and a
    // negative number that rounds to zero loses its sign.
    const std::pair<string, const char*> cases[] = {{Format("{0:00} 枚 {1}", 7, "x"), "07 枚 x"},
        {Format("{0} {0:F2} {0:0.#}", 2.5f), "2.5 2.50 2.5"}, {Format("{0}", 1e15), "1000000000000000"},
        {Format("{0:X2}{{0}}", 10), "0A{0}"}, {Format("{1} {0}", 1), "{1} 1"}, {Text(true), "True"},
        {Format("{0:N0}", 1234567), "1,234,567"}, {Format("{0:0}", 0.5f), "1"}, {Format("{0:0.00}", -0.001), "0.00"},
        {Format("{0}", LampMood::Dry), "Dry"}};
    for (auto& [given, wanted] : cases) EXPECT_EQ(given, wanted);
    EXPECT_EQ(Utf16Length("雨a😀"), 4);
    // The two units from 1 on are the "a" and the first half of the emoji, which takes two in
    // UTF-16.
    EXPECT_EQ(Utf16Cut("雨a😀b", 1, 2), "a");                               // half a character is none
    EXPECT_EQ(FromCharacters(ToCharacters("a\xED\xA0\x80")), "a\uFFFD");    // pasted from elsewhere; no text may hold it
    // Halves go to the even neighbor here, whereas the format "0" above turns 0.5 into 1.
    EXPECT_EQ(RoundToInt(2.5f), 2);
    EXPECT_EQ(ToInt(1e20), std::numeric_limits<int>::min());
}

TEST(List, TakesFromItself) {
    struct Branch {
        string name;
        List<Branch> twigs;
    };
    List<Branch> tree{{"a long name that has memory of its own", {{"twig", {}}, {"leaf", {}}}}};
    tree.AddRange(tree[0].twigs);
    // The argument lies in the list's own memory, which may move as it grows, so it must be copied
    // in time. Names then repeat in threes: long name, twig, leaf.
    for (int i = 0; i < 20; ++i) tree.Add(tree[i]);
    EXPECT_EQ(Join(tree.Range(0, 4).Select([](auto& branch) { return branch.name; }), " "),
        tree[0].name + " twig leaf " + tree[0].name);
    tree.AddRange(tree);
    tree.Insert(1, tree[2]);
    EXPECT_EQ(tree.Count(), 47);
    EXPECT_EQ(tree.TakeAt(1).name, "leaf");
    // 23 items held 7 leaves, at 2, 5 and so on to 20; adding the list to itself made 14. The
    // inserted one has just been taken out.
    EXPECT_EQ(tree.RemoveWhere([](auto& branch) { return branch.name == "leaf"; }), 14);
    EXPECT_EQ(tree[2].name, tree[0].name);
    // The source belongs to an item that this assignment destroys, so it must outlast the old
    // contents.
    tree = tree[0].twigs;
    EXPECT_EQ(tree[1].name, "leaf");
    EXPECT_THROW(tree.RemoveAt(2), Error);

    List<string> words{"pear", "fig", "plum", "kiwi", "nut"};
    // Words of equal length keep their order: fig before nut, and pear, plum, kiwi as they stood.
    EXPECT_EQ(words.SortBy([](auto& word) { return word.size(); }), (List<string>{"fig", "nut", "pear", "plum", "kiwi"}));
}

TEST(List, IsWholeWhileItsItemsEnd) {
    struct Guest : Object {
        explicit Guest(List<Ref<Guest>>& party) : party(party) {}
        ~Guest() override {
            // Looks at the list from within a removal: it must already be short by those that go,
            // and each guest left in it must still have an owner, else a "!" is logged.
            seen += Text(party.Count()) + (party.All([](auto& guest) { return guest->Owners() > 0; }) ? " " : "! ");
        }
        List<Ref<Guest>>& party;
        string& seen = Lamp::log;
    };
    List<Ref<Guest>> party;
    auto invite = [&](int count) {
        while (party.Count() < count) party.Add(New<Guest>(party));
    };
    Lamp::log.clear();
    invite(4);
    party.RemoveAt(1);
    party.erase(party.begin(), party.begin() + 2);
    party.Clear();
    invite(1);
    party = {};
    // RemoveAt leaves 3, the two that erase takes both see 1, and Clear and the assignment each
    // show an empty list to their last guest.
    EXPECT_EQ(Lamp::log, "3 1 1 0 0 ");
}

TEST(List, ChangesAsTheStandardOne) {
    auto compare = [](const char* what, auto change) {
        std::vector<string> standard{"pear", "a long name that has memory of its own", "fig", "plum"};
        List<string> own = standard;
        change(standard);
        change(own);
        EXPECT_EQ(own, List<string>(standard)) << what;
    };
    compare("erase none", [](auto& words) { words.erase(words.begin() + 1, words.begin() + 1); });
    compare("erase some", [](auto& words) { words.erase(words.begin() + 1, words.begin() + 3); });
    compare("erase all", [](auto& words) { words.erase(words.begin(), words.end()); });
    compare("insert one of its own", [](auto& words) { words.insert(words.begin(), words[3]); });
    compare("fill with one of its own", [](auto& words) { words.assign(9, words[1]); });
    compare("grow", [](auto& words) {
        words.resize(7, words[1]);
        words.resize(8);
    });
    compare("shrink", [](auto& words) { words.resize(1); });
    compare("assign itself", [](auto& words) {
        auto& same = words;
        words = same;
    });
    compare("swap with itself", [](auto& words) { std::swap(words, words); });
}

TEST(List, LetsGoOfAllWhenACopyThrows) {
    struct Fragile {
        explicit Fragile(const Ref<Bulb>& bulb) : bulb(bulb) {}
        Fragile(Fragile&&) = default;
        Fragile(const Fragile& other) : bulb(other.bulb) {
            if (!bulb->watts) throw Error("broken");
        }
        Ref<Bulb> bulb;
    };
    auto whole = New<Bulb>(), broken = New<Bulb>();
    broken->watts = 0;
    List<Fragile> bulbs;
    bulbs.Add(Fragile(whole));
    // Moved in, which doesn't throw; a copy of this one would.
    bulbs.Add(Fragile(broken));
    EXPECT_THROW(List<Fragile>{bulbs}, Error);
    EXPECT_THROW(bulbs.AddRange(bulbs), Error);
    // The copy of whole, made before broken threw, stays in the list. Once it is cleared, the
    // local reference must be the one owner left.
    EXPECT_EQ(bulbs.Count(), 3);
    bulbs.Clear();
    EXPECT_EQ(whole->Owners(), 1);
}

TEST(Dictionary, KeepsItsOrderAndItsPlaces) {
    Dictionary<string, int> counts;
    // 37 and 1000 share no factor, so the 1,000 keys are all different, and their order of
    // insertion is not their numeric order.
    for (int i = 0; i < 1000; ++i) counts[Text(i * 37 % 1000)] = i;
    int& kept = counts["5"];
    // Key "5" has the odd value 865, as 865 * 37 ends in 005, and is spared by name. With the 500
    // even values that leaves 501, and the reference kept must survive the removals.
    counts.RemoveWhere([](auto& key, int value) { return value % 2 == 1 && key != "5"; });
    kept = -1;
    EXPECT_EQ(counts.At("5"), -1);
    int last = -1;
    for (auto& [key, value] : counts)
        if (key != "5") {
            EXPECT_GT(value, last);
            last = value;
            EXPECT_EQ(counts.Get(key), value);
        }
    EXPECT_EQ(counts.Count(), 501);
    EXPECT_THROW(counts.At("none"), Error);
    counts.RemoveWhere([](auto& key, int) { return key != "5"; });
    counts["new"] = 1;    // a few after many
    counts["new"] = 2;
    EXPECT_EQ(counts, (Dictionary<string, int>{{"5", -1}, {"new", 2}}));
    EXPECT_THROW(List<int>{}[0], Error);
}

TEST(DateTime, KnowsWhatHasPassedWhenSummerBegins) {
    // A copy, because setenv may change the text that getenv points to.
    const string before = std::getenv("TZ") ? std::getenv("TZ") : "";
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    const DateTime evening(2026, 3, 28, 22, 0, 0, TimeZone::Local), morning(2026, 3, 29, 8, 0, 0, TimeZone::Local);
    // 22:00 is 21:00 in UTC, and 8:00 in summer time is 6:00, so 9 hours pass where the clocks
    // show 10.
    EXPECT_EQ(morning.HoursSince(evening), 9);                 // the night had one hour less
    EXPECT_EQ(morning.Date().DaysSince(evening.Date()), 1);    // and yet it was a day
    EXPECT_EQ(morning, DateTime(2026, 3, 29, 6, 0, 0, TimeZone::Utc));
    EXPECT_LT(morning, DateTime(2026, 3, 29, 7, 0, 0, TimeZone::Utc));
    EXPECT_EQ(morning.SecondsSince(DateTime(2026, 3, 29, 6, 0, 0, TimeZone::Utc)), 0);
    before.empty() ? unsetenv("TZ") : setenv("TZ", before.c_str(), 1);
    tzset();
}

TEST(DateTime, CalendarAndTexts) {
    const DateTime day(2024, 2, 29, 23, 59, 30);
    EXPECT_EQ(day.AddSeconds(30).ToText(), "2024-03-01 00:00:00");
    // February 2025 has no 29th, so the day falls back to the 28th.
    EXPECT_EQ(day.AddMonths(12).Day(), 28);
    EXPECT_EQ(day.DayOfWeek(), 4);
    EXPECT_EQ(DateTime::Parse("2026/5/1 9:05")->ToText("M-d H:mm"), "5-1 9:05");
    EXPECT_FALSE(DateTime::Parse("2026-02-30"));
    EXPECT_EQ(DateTime::FromOfficeDate(46143.5), DateTime(2026, 5, 1, 12));
    EXPECT_EQ(DateTime::Parse(day.ToUtc().ToIso())->ToUtc(), day.ToUtc());
    Frame::Run(2);
    EXPECT_NEAR(DateTime::UtcNow().SecondsSince(DateTime(2026, 5, 1, 10)), 2, 0.001);
}

TEST(Value, Converts) {
    Dictionary<string, Value> row{{"Level", 7}, {"Name", "a"}, {"Share", 0.1f}};
    // 7 plus the one character of "7".
    EXPECT_EQ(row["Level"].To<int>() + row["Level"].To<string>().size(), 8u);
    EXPECT_EQ(row["none"].To<int>(), 0);
    EXPECT_THROW(row["Name"].To<int>(), Error);
    // Widened bit by bit, 0.1f would give about 0.100000001; the nearest short decimal is wanted
    // instead.
    EXPECT_EQ(row["Share"].To<double>(), 0.1);
}

TEST(Whim, LeavesTheDiceOfTheGameAlone) {
    const auto roll = [] { return Random(0, 1000000); };
    Dice::Seed(5);
    const int next = roll();
    Dice::Seed(5);
    {
        const Whim stroll;
        const int first = roll();
        {
            const Whim hop;
            EXPECT_NE(roll(), first);
        }
        EXPECT_NE(roll(), first);
    }
    // The same roll as right after seeding, so neither whim, nested or not, has drawn from the
    // dice of the game.
    EXPECT_EQ(roll(), next);
}
