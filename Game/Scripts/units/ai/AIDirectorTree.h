#pragma once
#include "modules/ModuleControl.h"

struct BehaviorTree;
struct ExternalBehavior;
struct SceneUnit;
struct StaticObject;

/// Who tells a figure what to do. The highest track that holds a tree wins.
struct TreeTrackIndex {
    static constexpr int OwnerBehavior = 0;         // its own life
    static constexpr int WorkBehavior = 2;          // the building where it works
    static constexpr int TaskEventBehavior = 5;     // a task that is about it
    static constexpr int OverwriteBehavior = 10;    // taps and stories
};

/// What a figure remembers, across the runs of its trees.
struct BaseDirector : Object {
    explicit BaseDirector(const Ref<StaticObject>& owner) : owner(owner) {}
    Ref<StaticObject> Owner() const { return owner.Lock(); }

    void SetMark(const string& key, const string& value);
    bool HasMark(const string& key) const { return AIMark.Contains(key); }
    string GetMark(const string& key) const { return AIMark.Get(key); }
    void RemoveMark(const string& key) { AIMark.Remove(key); }

    Dictionary<string, string> AIMark;
private:
    Weak<StaticObject> owner;
};

/// Decides which tree a figure follows, and when it may: not in stories, not while it is told to stop.
struct AIDirectorTree : BaseDirector, ModuleControl {
    AIDirectorTree(const Ref<StaticObject>& owner, const Ref<BehaviorTree>& tree);
    /// Its own tree, or else the one that the component holds.
    void Init(const Ref<BehaviorTree>& tree, Ref<ExternalBehavior> ownerBehavior = nullptr);

    int GetTreeTrackIndex() const;                                         // of the tree that wins
    void SetBehavior(int track, const Ref<ExternalBehavior>& behavior);    // none empties the track
    void SetOverwriteBehavior(const Ref<ExternalBehavior>& behavior);      // counts from the next frame on
    Ref<ExternalBehavior> OwnerBehavior() const { return externalBehaviors.Get(TreeTrackIndex::OwnerBehavior); }
    Ref<ExternalBehavior> OverwriteBehavior() const { return externalBehaviors.Get(TreeTrackIndex::OverwriteBehavior); }
    void UpdateBehavior();

    void SetStopAI(bool isStop);
    void CheckIsCanRun();
    void CheckRun();
    void SendEvent(const string& name);
private:
    void CheckTarget();
    Ref<SceneUnit> Unit() const;    // none for a fish
    Ref<BehaviorTree> behaviorTree;
    Dictionary<int, Ref<ExternalBehavior>> externalBehaviors;
    bool isRuning = false, isSetStopAI = false;
};
