/*
 * Checks asset folders, settings, templates, background loads and levels by loading real files.
 * Each test gets a folder of its own from the fixture, writes small files there and loads them
 * through the same functions that the game calls. Tune and Hooked add each call of their life
 * cycle to a static log, so a test can compare the order of calls as one string. The fixture
 * empties these logs beforehand and gathers what is logged as a complaint.
 */
#include "core/Log.h"
#include "resources/Level.h"
#include "resources/Template.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"

namespace {

struct Step : Object {
    float seconds = 0;
};
struct MoveStep : Step {
    Vector3 to{0};
};
struct Layer {
    string tag;
    float height = 0;
    Color tint;
};
struct Tune : SettingsAsset {
    // The number of steps shows that the fields were filled before Awake: 2 steps in the file give
    // "awake2 ".
    void Awake() override { log += Format("awake{0} ", steps.Count()); }
    void OnEnable() override { log += "enable "; }
    void OnDisable() override { log += "disable "; }
    void OnDestroy() override { log += "destroy "; }
    string title;
    List<Ref<Step>> steps;
    List<Layer> layers;
    List<string> words;
    Dictionary<string, int> counts;
    Curve curve;
    Gradient fade;
    Ref<Tune> other;
    Ref<Entity> lamp;
    static inline string log;
};
struct Hooked : Component {
    void Awake() override { log += Name() + "+ "; }
    void OnDestroy() override { log += Name() + "- "; }
    static inline string log;
};
struct Staying : Component {
    void Awake() override { entity->SurviveLevels(); }
};
// The files below leave `part` unwritten, so it has to be found by its name.
struct Holder : Component {
    Ref<Entity> part, self;
};

struct Files : testing::Test {
    Files() {
        std::filesystem::remove_all(folder);
        AssetFolders::Add(folder);
        Tune::log.clear();
        Hooked::log.clear();
        // The listener is added last and removed first, so the cleaning of the folder on either
        // side is not heard.
        LogSink::Add(listener);
    }
    ~Files() override {
        LogSink::Remove(listener);
        std::filesystem::remove_all(folder);
    }
    void Write(const string& name, string_view text) {
        // An ofstream makes no folders, so without this a name such as "Tunes/First.asset" would
        // write nothing.
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / name, std::ios::binary) << text;
    }
    // Process number and test name keep tests that run at the same time out of each other's files.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() /
        Format("assets-{0}-{1}", int(getpid()), testing::UnitTest::GetInstance()->current_test_info()->name()) / "Assets";
    string errors;
    Action<LogLine> listener{nullptr, [this](const LogLine& line) {
        // Warnings count as well as errors, so an empty string means that nothing but plain log
        // lines came.
        if (line.type != LogType::Log) errors += line.text + "\n";
    }};
};

}    // namespace

DESCRIBE(Step, Object, seconds);
DESCRIBE(MoveStep, Step, to);
DESCRIBE(Layer, void, tag, height, tint);
DESCRIBE(Tune, SettingsAsset, title, steps, layers, words, counts, curve, fade, other, lamp);
DESCRIBE(Hooked, Component);

TEST_F(Files, DoorsToWindowsWhoseClassesAreStillToComeStayAway) {
    Write("UI/Window/Later.xml", "<ui><obj name=\"Later\"><NobodyWroteThis/></obj></ui>");
    Write("UI/Window/Now.xml", "<ui><obj name=\"Now\"><Hooked/></obj></ui>");
    Write("Doors.xml", "<ui><obj name=\"Doors\"><obj name=\"later\" when=\"UI/Window/Later\"/><obj name=\"now\" "
                       "when=\"UI/Window/Now\"><Hooked when=\"UI/Window/Now\"/></obj></obj></ui>");
    const auto doors = LoadTemplate("Doors");
    // Later.xml names a component that no class provides, so the object whose `when` points to it
    // is left out without a fault.
    EXPECT_FALSE(doors->Child("later"));
    ASSERT_TRUE(doors->Child("now"));
    EXPECT_TRUE(doors->Child("now")->GetComponent<Hooked>());
}
DESCRIBE(Staying, Component);
DESCRIBE(Holder, Component, part, (self));

TEST_F(Files, PathsHaveExactCaseAndNoEnding) {
    Write("Config/Items.csv", "Id");
    Write("Config/Map.json", "{}");
    Write("Config/More/Apple.csv", "Id");
    EXPECT_EQ(LoadText("Config/Items"), "Id");
    EXPECT_EQ(LoadText("Config/Map"), "{}");
    // Must fail even where the file system itself takes config and Config for the same folder.
    EXPECT_FALSE(LoadText("config/Items"));
    EXPECT_FALSE(LoadText("Config/items"));
    // The file would be reached this way, yet a path with .. in it is refused.
    EXPECT_FALSE(LoadText("Config/../Config/Items"));
    const auto tables = FilesBelow("Config/More", ".csv");
    EXPECT_EQ(tables, List<string>({"Config/More/Apple"}));
    Write("Config/New.csv", "later");    // a file that comes while the game runs
    EXPECT_EQ(LoadText("Config/New"), "later");
    EXPECT_EQ(errors, "");
}

TEST_F(Files, SettingsHoldWhateverTheirClassDescribes) {
    // In a raw string \n stays a backslash and an n; the reader has to make the line break that is
    // expected below.
    Write("Tunes/First.asset",
        R"(<Tune title="one\ntwo" words="a;b" counts="x=1; y=2" curve="0:0 1:3" fade="0:white 1:clear" other="Tunes/Second" lamp="Things/Lamp">
 <steps><Step seconds="1.5"/><MoveStep to="1 2 3" seconds="2"/></steps>
 <layers><Layer tag="DiKuai" height="-0.01" tint="teal"/></layers>
</Tune>)");
    Write("Tunes/Second.asset", "<Tune title=\"second\" other=\"Tunes/First\"/>");
    Write("Things/Lamp.xml", "<scene><obj name=\"Lamp\"/></scene>");
    auto tune = Load<Tune>("Tunes/First");
    ASSERT_TRUE(tune) << errors;
    EXPECT_EQ(errors, "");
    EXPECT_EQ(tune->title, "one\ntwo");
    EXPECT_EQ(tune->words, List<string>({"a", "b"}));
    EXPECT_EQ(tune->counts.Get("y"), 2);
    EXPECT_EQ(As<MoveStep>(tune->steps[1])->to, Vector3(1, 2, 3));
    EXPECT_EQ(tune->layers[0].tag, "DiKuai");
    // The name teal stands for a colour of the game's own here, not for the #008080 of CSS.
    EXPECT_EQ(tune->layers[0].tint.ToHex(), Color::Parse("#236F78")->ToHex());
    EXPECT_FLOAT_EQ(tune->curve.Evaluate(1), 3);
    EXPECT_FLOAT_EQ(tune->fade.Evaluate(1).a, 0);
    EXPECT_EQ(tune->other->other, tune);    // two that know each other
    EXPECT_EQ(tune->lamp, LoadTemplate("Things/Lamp"));
    // Second is read while the fields of First are being filled, so it wakes first, with 0 steps;
    // First follows with its 2.
    EXPECT_EQ(Tune::log, "awake0 enable awake2 enable ");
    EXPECT_EQ(Load<Tune>("Tunes/First"), tune);
    // The slash at the end of the folder must not show up as a double one in the paths.
    EXPECT_EQ(
        LoadFolder<Tune>("Tunes/").Select([](auto& one) { return one->path; }), List<string>({"Tunes/First", "Tunes/Second"}));
    // Gives up the test's own reference, so that only the keeping of settings can hold the asset.
    tune = nullptr;
    UnloadUnused();
    EXPECT_EQ(Load<Tune>("Tunes/Second")->title, "second");
    EXPECT_EQ(Tune::log, "awake0 enable awake2 enable ");    // settings are kept
    // A missing file gives none and is no fault: the errors stay empty.
    EXPECT_FALSE(Load<Tune>("Tunes/Third"));
    EXPECT_EQ(errors, "");
}

TEST_F(Files, ABrokenAssetIsToldWithItsLineAndTheRestCounts) {
    const HeardLog log{"Tune has no field titel", "this is no XML", "there is no component Holdr"};
    Write("Tunes/Bad.asset", "<Tune title=\"bad\" titel=\"x\">\n <steps><MoveStep too=\"1\"/><Stepp/></steps>\n</Tune>");
    Write("Tunes/Worse.asset", "<Tune title=\"bad\"");
    Write("Windows/Broken.xml", "<ui><obj name=\"Broken\"><Holdr/></obj></ui>");
    // A wrong attribute costs only itself: titel is told and title is still read.
    EXPECT_EQ(Load<Tune>("Tunes/Bad")->title, "bad");
    // The element is never closed, so there is no tree to read and no object at all.
    EXPECT_FALSE(Load<Tune>("Tunes/Worse"));
    EXPECT_EQ(LoadTemplate("Windows/Broken")->name, "Broken");
    // Each load logs its faults before it returns, so they stand here in the order of the three
    // loads above.
    EXPECT_EQ(errors, "Assets/Tunes/Bad.asset:1: Tune: Tune has no field titel (did you mean title?)\n"
                      "Assets/Tunes/Bad.asset:2: Tune: MoveStep has no field too (did you mean to?)\n"
                      "Assets/Tunes/Bad.asset:2: Tune: there is no class Stepp (did you mean Step?)\n"
                      "Assets/Tunes/Worse.asset:1: this is no XML: error parsing start element tag\n"
                      "Assets/Windows/Broken.xml:1: Broken: there is no component Holdr (did you mean Holder?)\n");
}

TEST_F(Files, TemplatesAreSharedUntilNobodyUsesThem) {
    // One file holds three templates: Box, and one piece that `for` turns into both Cup and Jug.
    // What stands in proto is kept aside, outside of the tree.
    Write("Things/templates.xml", "<scene><obj name=\"Box\"><Holder self=\".\"/><obj name=\"part\"/></obj><obj for=\"Cup "
                                  "Jug\"><proto><obj name=\"part\"/></proto><Holder/></obj></scene>");
    EXPECT_EQ(LoadFolder<Entity>("Things").Select([](auto& made) { return made->name; }), List<string>({"Box", "Cup", "Jug"}));
    // Weak references, so that the test does not count as a user of the templates.
    Weak<Entity> box = LoadTemplate("Things/Box"), cup = LoadTemplate("Things/Cup");
    EXPECT_EQ(Load<Holder>("Things/Box")->part, box->Child("part"));
    auto copy = Instantiate(LoadTemplate("Things/Cup"));
    const auto part = copy->GetComponent<Holder>()->part;
    EXPECT_FALSE(part->IsLive());    // the copy refers to what was kept aside
    UnloadUnused();
    // Nobody outside refers to Box. Cup stays because the Holder of the copy, and `part` here,
    // refer to an object that Cup keeps aside.
    EXPECT_FALSE(box);
    EXPECT_TRUE(cup);
    // The same object as before, so Cup was not built a second time.
    EXPECT_EQ(LoadTemplate("Things/Cup")->GetComponent<Holder>()->part, part);
    EXPECT_FALSE(LoadTemplate("Things/Mug"));
    EXPECT_EQ(errors, "");
}

TEST_F(Files, LoadsBesideTheGame) {
    Write("Things/Lamp.xml", "<scene><obj name=\"Lamp\"/></scene>");
    auto lamp = LoadAsync<Entity>("Things/Lamp"), none = LoadAsync<Entity>("Things/None");
    EXPECT_FALSE(lamp.IsDone());
    // The limit of 100 frames makes a load that never ends fail the test instead of hanging it.
    for (int i = 0; i < 100 && !(lamp.IsDone() && none.IsDone()); ++i) Frame::Step();
    EXPECT_EQ(lamp.Asset(), LoadTemplate("Things/Lamp"));
    // A template that does not exist also ends its load: done, with full progress and no asset.
    EXPECT_TRUE(none.IsDone());
    EXPECT_FALSE(none.Asset());
    EXPECT_EQ(none.Progress(), 1);
}

TEST_F(Files, ALevelReplacesAllThatDoesNotStay) {
    const HeardLog errors{"there is no level Nowhere"};
    Write("Levels/One.xml", "<scene><obj name=\"first\" pos=\"1 2 3\"><Hooked/></obj><obj name=\"second\"><Hooked/></obj><obj "
                            "name=\"canvas\"><Staying/></obj></scene>");
    Write("Levels/Two.xml", "<scene><obj name=\"third\"><Hooked/></obj></scene>");
    Level::LoadNow("One");
    EXPECT_EQ(Scene::Find("first")->Position(), Vector3(1, 2, 3));
    EXPECT_EQ(Hooked::log, "first+ second+ ");
    auto load = Level::Load("Two");
    EXPECT_FALSE(load->isDone);
    for (int i = 0; i < 100 && !load->isDone; ++i) Frame::Step();
    EXPECT_EQ(load->error, "");
    // The old level is taken down before the first object of the new one wakes. The canvas stays,
    // since Staying asked for it in Awake.
    EXPECT_EQ(Hooked::log, "first+ second+ first- second- third+ ");
    EXPECT_TRUE(Scene::Find("canvas"));
    EXPECT_EQ(Level::Current(), "Two");
    Level::LoadNow("One", LevelMode::Additive);
    EXPECT_TRUE(Scene::Find("third"));
    EXPECT_EQ(errors.All(), "");

    // The fault is known at once, without a frame in between, and the present level is left as it
    // is.
    EXPECT_EQ(Level::Load("Nowhere")->error, "there is no level Nowhere: Levels/Nowhere.xml is missing");
    EXPECT_TRUE(Scene::Find("third"));
    // Takes even the canvas, which outlives levels; the count of 0 shows it.
    Scene::Clear(true);
    EXPECT_EQ(Scene::Count(), 0);
}
