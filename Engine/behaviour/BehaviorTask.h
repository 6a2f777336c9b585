#pragma once
#include "behaviour/SharedVariable.h"

ENUM(TaskStatus, Inactive = 0, Failure = 1, Success = 2, Running = 3);

/// A node of a behaviour tree. It starts, is updated each frame until it no longer runs, and ends; also when the tree is stopped.
/// Its first update follows its start in the same frame.
struct BehaviorTask : Object {
    virtual void OnAwake() {}    // once, when its tree was put together
    virtual void OnStart() {}
    virtual TaskStatus OnUpdate() { return TaskStatus::Success; }
    virtual void OnEnd() {}
    /// What stands behind its name in the .tree file. The base fills the described fields: speed=4 target=$Target
    virtual void Read(const std::vector<string>& words);

    Ref<BehaviorTree> Owner() const { return tree; }
    Ref<Entity> Holder() const;      // the object of the tree
    int Id() const { return id; }    // its place in the tree's order, from 0
    bool IsRunning() const { return isRunning; }
    Ref<BehaviorTask> Parent() const { return parent; }

    /// For composites that run their children themselves. Inactive: the tree was stopped meanwhile.
    TaskStatus Run();
    virtual void Abort();

protected:
    friend struct BehaviorTree;
    friend struct BehaviorReader;
    friend struct BehaviorComposite;
    struct Link {
        const FieldInfo* field;
        string text;
    };
    void SetField(const string& name, const string& text);
    void FillLinks();    // references to objects, looked up at each start

    Back<BehaviorTree> tree;
    Back<BehaviorTask> parent;
    std::vector<Link> links;
    int id = 0;
    bool isRunning = false;
    bool isWatched = false;     // asked again while a later branch runs: it stays started
    bool isAnswered = false;    // it was just asked, and said yes
};

struct BehaviorAction : BehaviorTask {};
struct BehaviorCondition : BehaviorTask {};

/// A node with others below it. Its hooks decide which of them run; a composite of another kind replaces OnUpdate.
struct BehaviorComposite : BehaviorTask {
    virtual int CurrentChildIndex() { return childIndex; }
    virtual bool CanExecute() { return childIndex < children.Count(); }    // may another child run
    virtual void OnChildExecuted(TaskStatus status) { ++childIndex; }
    virtual void OnConditionalAbort(int index) { childIndex = index; }     // an earlier child takes over
    virtual TaskStatus OverrideStatus(TaskStatus last) { return last; }    // when no further child runs

    void OnStart() override { childIndex = 0; }
    TaskStatus OnUpdate() override;
    void Abort() override;
    void Read(const std::vector<string>& words) override;

    List<Ref<BehaviorTask>> children;
    bool watches = false;    // "watch": conditions that lead earlier children may take over
protected:
    int childIndex = 0;
private:
    friend struct BehaviorReader;
    static BehaviorTask* LeadOf(BehaviorTask* task);    // the condition that decides whether it goes on
    void Watch();
    Ref<BehaviorTask> running;
    int runningIndex = -1;
};

/// A word of .tree files that is no class name:
/// static const BehaviorWord waiting("wait", [] { return Ref<BehaviorTask>(New<Wait>()); });
struct BehaviorWord {
    BehaviorWord(const char* word, Ref<BehaviorTask> (*make)());
    const char* word;
    Ref<BehaviorTask> (*make)();
    const BehaviorWord* next;
};
