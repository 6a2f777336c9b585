/*
 * Brings levels into the running game, either within the call or as a task that waits for the file
 * first. Both ways build the whole level before the old scene is cleared, so a level that is
 * missing or broken leaves the old one standing. A shared counter of single requests lets a
 * waiting load notice that a newer one has replaced it.
 */
#include "resources/Level.h"
#include "resources/Markup.h"
#include "resources/Template.h"

static PerGame<string> current;
static PerGame<int> journeys;    // single levels asked for: only the last one comes
static PerGame<bool> hasStarted;
// A constant start value, so it is set before constructors in other source files push themselves
// on.
static AfterFirstLevel* firstWork = nullptr;

AfterFirstLevel::AfterFirstLevel(void (*work)()) : work(work), next(std::exchange(firstWork, this)) {}

const string& Level::Current() { return *current; }
bool Level::Exists(const string& name) { return FindFile("Levels/" + name, ".xml").has_value(); }

static string Missing(const string& name) { return Format("there is no level {0}: Levels/{0}.xml is missing", name); }

static BuiltTemplates Build(const string& name) {
    const auto file = FindFile("Levels/" + name, ".xml");
    if (!file) throw Error(Missing(name));
    FaultList faults(*file);
    auto built = BuildAll(*file, faults);
    faults.Log();
    // Faults alone don't stop a level: it fails only when nothing at all could be built.
    if (built.roots.IsEmpty() && !faults.IsEmpty()) throw Error("the level {0} is broken: {1}", name, faults.ToText());
    return built;
}

static void Enter(const string& name, LevelMode mode, BuiltTemplates built) {
    if (mode == LevelMode::Single) {
        Scene::Clear(false);
        *current = name;
    }
    for (auto& root : built.roots)
        Guard([&] { root->SetParent(nullptr, false); });    // in the file's order: the launcher comes first
    if (std::exchange(*hasStarted, true)) return;
    // The list has the newest first, so it is walked backwards to run the works in the order they
    // were made.
    std::vector<AfterFirstLevel*> works;
    for (auto* work = firstWork; work; work = work->next) works.push_back(work);
    for (auto work = works.rbegin(); work != works.rend(); ++work) Guard([&] { (*work)->work(); });
}

void Level::LoadNow(const string& name, LevelMode mode) {
    if (mode == LevelMode::Single) ++*journeys;
    Enter(name, mode, Build(name));
}

static void Finish(const Ref<LevelLoad>& load, const string& error = {}) {
    load->error = error;
    load->progress = 1;
    load->isDone = true;
    if (!error.empty()) LogError("{0}", error);
}

static Task<> Bring(Ref<LevelLoad> load, string file, LevelMode mode) {
    // An additive load only notes the count. Noted at 3, it is dropped when a single request makes
    // it 4 meanwhile.
    const int own = mode == LevelMode::Single ? ++*journeys : *journeys;
    const auto read = Core::RequestResource([] { return Ref<Object>(); }, {file});
    co_await Until([read] { return read->isDone; });
    if (own != *journeys) {
        load->error = Format("another level has been asked for instead of {0}", load->name);
        load->isDone = true;
        co_return;
    }
    load->progress = 0.5f;
    try {
        auto built = Build(load->name);
        load->progress = 0.9f;
        Enter(load->name, mode, std::move(built));
        Finish(load);
    } catch (const std::exception& error) { Finish(load, error.what()); }
}

Ref<LevelLoad> Level::Load(const string& name, LevelMode mode) {
    auto load = New<LevelLoad>();
    load->name = name;
    if (const auto file = FindFile("Levels/" + name, ".xml")) Bring(load, *file, mode);
    else Finish(load, Missing(name));
    return load;
}
