/*
 * Reads the text of .tree files into lists of nodes and variables, makes tasks from them and runs
 * these on an object, one turn a frame. The tasks are made late, by the first call that needs
 * them, so variables can be set beforehand. A start is only noted and the tree put into the loop's
 * list; its next turn builds it if need be and runs the root, whose status decides whether the run
 * goes on. Each run ends through Finish, which tells the listeners.
 */
#include "behaviour/BehaviorTree.h"
#include "core/Whim.h"
#include "figures/Clip.h"

DESCRIBE(ExternalBehavior, Resource, (name));
DESCRIBE(BehaviorTree, Component, (externalBehavior), behaviorName, startWhenEnabled, SendEvent, EnableBehavior, DisableBehavior);

namespace Core {
Ref<BehaviorTask> MakeTask(const string& name);
}

void ExternalBehavior::Read(string_view text) {
    List<string> faults;
    std::vector<std::pair<size_t, int>> above;    // how deep a node stands, and which it is
    int number = 0;
    for (auto& line : Split(text, "\n")) {
        ++number;
        try {
            const auto words = WordsOf(line);
            if (words.empty()) continue;
            const size_t depth = line.find_first_not_of(" \t");
            if (words[0] == "var") {
                if (words.size() < 3) throw Error("a variable needs a name and a type");
                variables.push_back({words[1], words[2], words.size() > 3 ? words[3] : string()});
                continue;
            }
            while (!above.empty() && above.back().first >= depth) above.pop_back();
            // What is left in above is shallower than this line, and its last entry is the parent.
            // After nodes at depths 0, 1 and 2, a line at depth 1 drops the last two and belongs
            // to the first; one at depth 0 empties the list and would be a second root.
            if (above.empty() && !nodes.empty()) throw Error("a tree has one root");
            if (!Core::MakeTask(words[0])) throw Error("there is no task {0}", words[0]);
            // A parent is stored before its children, so its index is always the smaller one. A
            // faulty line gets no node, and reading goes on, so that one error can name several
            // lines.
            nodes.push_back({number, above.empty() ? -1 : above.back().second, words});
            above.emplace_back(depth, int(nodes.size()) - 1);
        } catch (const std::exception& error) { faults.Add(Format("line {0}: {1}", number, error.what())); }
    }
    if (!faults.IsEmpty()) throw Error("{0}", Join(faults, "; "));
}

static const ResourceKind<ExternalBehavior> trees({".tree"}, [](const string& path, const string& file) {
    auto tree = New<ExternalBehavior>();
    tree->path = path;
    tree->name = tree->Name();
    tree->Read(LoadText(path, ".tree").value_or(""));
    return tree;
});

/// Trees take their turn after all updates of a frame.
struct BehaviorLoop {
    static inline PerGame<List<Ref<BehaviorTree>>> running;
    static void Run() {
        // Walks a copy, since a tick may enable another tree and so add to the list.
        for (auto& tree : List(running.Get())) Guard([&] { tree->Tick(); });
        running.Get().RemoveWhere([](const Ref<BehaviorTree>& tree) { return !tree->IsRunning(); });
    }
};
static const Core::InFrame turns(Phase::Behaviour, &BehaviorLoop::Run);

/// Puts the nodes together as the file has them.
struct BehaviorReader {
    static void Build(BehaviorTree& tree, List<Ref<BehaviorTask>>& tasks) {
        for (auto& node : tree.externalBehavior->nodes) {
            auto task = Core::MakeTask(node.words[0]);
            task->tree = &tree;
            task->id = tasks.Count();
            try {
                task->Read({node.words.begin() + 1, node.words.end()});
            } catch (const std::exception& error) {
                // The task stays in spite of its bad words: tasks and nodes must keep the same
                // numbering, as the parent is looked up in tasks by its node index.
                LogError("{0}.tree, line {1}: {2}", tree.externalBehavior->path, node.line, error.what());
            }
            for (auto* field : Class::Of(*task).AllFields())
                if (field->offset >= 0 && Core::IsShared(*field->type))
                    reinterpret_cast<SharedField*>(reinterpret_cast<char*>(task.Get()) + field->offset)->tree = &tree;
            tasks.Add(task);
            if (node.parent < 0) continue;
            auto parent = As<BehaviorComposite>(tasks[node.parent]);
            if (!parent) {
                LogError("{0}.tree, line {1}: nothing can stand below {2}", tree.externalBehavior->path, node.line,
                    tree.externalBehavior->nodes[size_t(node.parent)].words[0]);
                continue;
            }
            task->parent = parent.Get();
            parent->children.Add(task);
        }
        // A second pass, because the children of a composite are complete only now.
        for (auto& task : tasks)
            if (auto composite = As<BehaviorComposite>(task); composite && composite->watches)
                for (auto& child : composite->children)
                    if (auto* lead = BehaviorComposite::LeadOf(child.Get())) lead->isWatched = true;
    }
};

void BehaviorTree::Build() {
    // Marked as built before anything is made: an OnAwake that reads a variable comes back here
    // and must not build again.
    if (std::exchange(isBuilt, true) || !externalBehavior) return;
    for (auto& from : externalBehavior->variables) {
        // What was set before the build wins over the file.
        if (variables.Contains(from.name)) continue;
        const bool isObject = !from.value.empty() && (from.value[0] == '@' || from.value[0] == '#');
        // An object is looked up once, here; other text is stored as it stands and converted when
        // somebody reads it.
        variables[from.name] = from.value.empty() ? Value() : isObject ? Value(FindObject(from.value)) : Value(from.value);
    }
    BehaviorReader::Build(*this, tasks);
    if (entity && entity->IsLive())
        for (auto& task : List(tasks)) Guard([&] { task->OnAwake(); });
}

const List<Ref<BehaviorTask>>& BehaviorTree::Tasks() {
    Build();
    return tasks;
}

// The run is ended first, while its tasks are still there to be aborted. Values set earlier go
// with the old variables, so set new ones after this call.
void BehaviorTree::External(const Ref<ExternalBehavior>& value) {
    if (isRunning) DisableBehavior();    // asked to start it begins with the new one
    externalBehavior = value;
    tasks.Clear();
    variables.Clear();
    isBuilt = false;
}

void BehaviorTree::OnEnable() {
    if (startWhenEnabled) EnableBehavior();
}
void BehaviorTree::OnDisable() { DisableBehavior(); }
void BehaviorTree::OnDestroy() {
    tasks.Clear();
    variables.Clear();
    listeners = {};
}
void BehaviorTree::OnCopied(const Component& original) { variables = static_cast<const BehaviorTree&>(original).variables; }

void BehaviorTree::EnableBehavior() {
    if (!Enabled()) Enabled(true);
    if (IsRunning() || !entity->IsActiveInScene())
        return;    // not its own turn: a component before it may ask while the object appears
    shouldStart = true;
    BehaviorLoop::running.Get().AddOnce(this);
}

void BehaviorTree::DisableBehavior() {
    if (!IsRunning()) return;    // who was only asked to start ends, too: somebody may wait for it
    shouldStart = false;
    // A tree that was only asked to start has no started task to abort, but its listeners still
    // hear an end.
    if (auto root = isRunning && !tasks.IsEmpty() ? tasks[0] : nullptr) root->Abort();
    Finish();
}

// The state is cleared before the listeners are called, so one of them may enable the tree again
// and send it events that the new run will find.
void BehaviorTree::Finish() {
    isRunning = false;
    events.Clear();
    onBehaviorEnd.CallGuarded(this);
}

void BehaviorTree::Tick() {
    const Whim whim;
    if (std::exchange(shouldStart, false)) {
        Build();
        isRunning = true;
    }
    if (!isRunning) return;
    const Ref<BehaviorTask> root = tasks.IsEmpty() ? nullptr : tasks[0];
    // Failure stands for a tree without nodes and for a run that threw; both finish in this turn.
    auto status = TaskStatus::Failure;
    if (root.pointer && !Guard([&] { status = root->Run(); })) root->Abort();
    // A tree stopped from inside its own run has gone through Finish already. isRunning is false
    // then, and the end is not told twice.
    if (isRunning && status != TaskStatus::Running && status != TaskStatus::Inactive) Finish();
}

void BehaviorTree::SendEvent(const string& name) {
    if (isRunning || shouldStart) events.Add(name);
    // Calls a copy, as a listener may add or remove listeners of the same name.
    if (auto* known = listeners.Find(name)) Action<>(*known).CallGuarded();
}
void BehaviorTree::AddEventListener(const string& name, const Action<>& listener) { listeners[name] += listener; }
void BehaviorTree::RemoveEventListener(const string& name, const Action<>& listener) { listeners[name] -= listener; }
bool BehaviorTree::TakeEvent(const string& name) { return events.Remove(name); }

bool BehaviorTree::HasVariable(const string& name) {
    Build();
    return variables.Contains(name);
}
Value BehaviorTree::GetValue(const string& name) {
    Build();
    return variables.Get(name);
}
// Needs no Build before it: a later one leaves a name alone that is already there.
void BehaviorTree::SetValue(const string& name, const Value& value) { variables[name] = value; }
List<string> BehaviorTree::VariableNames() {
    Build();
    List<string> names;
    for (auto& [name, value] : variables) names.Add(name);
    return names;
}

// The text must have at least its sign. "@friend" is searched from the tree's object, "@" and "@."
// are that object itself, and "#id" gives null while no register is set.
Ref<Entity> BehaviorTree::FindObject(string_view text) const {
    const string name(text.substr(1));
    if (text[0] == '#') return findById ? findById(name) : nullptr;
    return name.empty() || name == "." ? Ref<Entity>(entity) : entity->Find(name);
}
