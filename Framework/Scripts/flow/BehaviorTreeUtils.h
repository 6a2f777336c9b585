#pragma once
#include "behaviour/BehaviorTree.h"

/// Runs a tree that belongs to nobody, on an object of its own that goes with it.
struct BehaviorTreeUtils : Object {
    static Ref<BehaviorTreeUtils> instance() { return InstanceOf<BehaviorTreeUtils>(); }

    static Ref<ExternalBehavior> GetExternalBehavior(const string& url);    // below AI/
    Ref<BehaviorTree> RunExternalBehavior(const string& url, Action<Ref<BehaviorTree>> ended = {});
    Ref<BehaviorTree> RunExternalBehavior(const Ref<ExternalBehavior>& behavior, Action<Ref<BehaviorTree>> ended = {});
    static inline Ref<Entity> (*defaultParent)() = nullptr;    // the game says where such objects hang

    Dictionary<Ref<BehaviorTree>, Action<Ref<BehaviorTree>>> runingBehaviorTree;
private:
    void OnBehaviorEnd(Ref<BehaviorTree> tree);
};
