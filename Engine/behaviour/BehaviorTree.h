#pragma once
#include "behaviour/BehaviorTask.h"
#include "resources/Resources.h"

/// A behaviour tree as it is written: Load<ExternalBehavior>("AI/_Default"). What stands deeper belongs to the node above it.
///   var Target StaticObject            a variable of the trees that run it; a value may follow
///   loop                               words of our own: seq any all loop not wait on send call set log
///     seq
///       BDAIMoveAction range=4,4       a class with its fields; $var, @child/path and #id stand for variables and objects
///       wait 2..5
struct ExternalBehavior : Resource {
    struct Node {
        int line = 0, parent = -1;
        std::vector<string> words;
    };
    struct Variable {
        string name, type, value;
    };
    void Read(string_view text);    // throws with all that is wrong

    string name;                // a copy may get another one
    std::vector<Node> nodes;    // in the tree's order
    std::vector<Variable> variables;
    bool isInitialized = false;    // for those who prepare a copy before it runs
};

/// Runs a tree on its object.
struct BehaviorTree : Component {
    Ref<ExternalBehavior> External() const { return externalBehavior; }
    /// Ends the running one. Variables are those of the new tree.
    void External(const Ref<ExternalBehavior>& value);
    Ref<ExternalBehavior> externalBehavior;
    string behaviorName;
    bool startWhenEnabled = true;

    /// The tree starts in its turn of this frame, not inside the call: what it needs may be set after it.
    void EnableBehavior();
    void DisableBehavior();    // ends it. Enabled again it begins anew; variables stay
    bool IsRunning() const { return isRunning || shouldStart; }

    /// Listeners hear it at once; a node that waits for it finds it in its turn.
    void SendEvent(const string& name);
    void AddEventListener(const string& name, const Action<>& listener);
    void RemoveEventListener(const string& name, const Action<>& listener);
    Action<Ref<BehaviorTree>> onBehaviorEnd;    // once for each run, whatever ended it

    bool HasVariable(const string& name);
    Value GetValue(const string& name);
    void SetValue(const string& name, const Value& value);    // an unknown name makes the variable
    template <class T> T GetVariable(const string& name) { return Core::FromValue<T>(GetValue(name)); }
    template <class T> void SetVariable(const string& name, const T& value) { SetValue(name, Core::ToValue(value)); }
    List<string> VariableNames();

    /// All nodes in the tree's order; also of a template, where nothing runs.
    const List<Ref<BehaviorTask>>& Tasks();
    template <class T> List<Ref<T>> FindTasks() {
        List<Ref<T>> found;
        for (auto& task : Tasks())
            if (auto fitting = As<T>(task)) found.Add(fitting);
        return found;
    }

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;    // its variables mostly refer to its own object
    void OnCopied(const Component& original) override;

    bool TakeEvent(const string& name);    // for waiting nodes: true once for each time it was sent
    /// "@child/path" from the tree's object, "#id" by the game's register.
    Ref<Entity> FindObject(string_view text) const;
    static inline Ref<Entity> (*findById)(const string& id) = nullptr;

private:
    friend struct BehaviorLoop;
    void Build();
    void Tick();
    void Finish();
    List<Ref<BehaviorTask>> tasks;
    Dictionary<string, Value> variables;
    Dictionary<string, Action<>> listeners;
    List<string> events;
    bool isBuilt = false, isRunning = false, shouldStart = false;
};
