/*
 * Runs behaviour trees that have no owner, each on an entity made for it. The caller's callback
 * waits in runingBehaviorTree until the tree ends; OnBehaviorEnd then takes it out, calls it and
 * destroys the entity.
 */
#include "flow/BehaviorTreeUtils.h"

Ref<ExternalBehavior> BehaviorTreeUtils::GetExternalBehavior(const string& url) { return Load<ExternalBehavior>("AI/" + url); }

Ref<BehaviorTree> BehaviorTreeUtils::RunExternalBehavior(const string& url, Action<Ref<BehaviorTree>> ended) {
    if (url.empty()) return nullptr;
    auto behavior = GetExternalBehavior(url);
    if (!behavior) LogError("找不到行为树: {0}", url);
    return RunExternalBehavior(behavior, std::move(ended));
}
Ref<BehaviorTree> BehaviorTreeUtils::RunExternalBehavior(const Ref<ExternalBehavior>& behavior, Action<Ref<BehaviorTree>> ended) {
    if (!behavior) return nullptr;
    auto holder = New<Entity>(behavior->name, defaultParent ? defaultParent() : nullptr);
    auto tree = holder->AddComponent<BehaviorTree>();
    tree->External(behavior);
    tree->onBehaviorEnd += {this, &BehaviorTreeUtils::OnBehaviorEnd};
    // Stored before EnableBehavior, so that an end reported during that call already finds its
    // callback.
    runingBehaviorTree[tree] = std::move(ended);
    tree->EnableBehavior();
    return tree;
}

void BehaviorTreeUtils::OnBehaviorEnd(Ref<BehaviorTree> tree) {
    tree->onBehaviorEnd -= {this, &BehaviorTreeUtils::OnBehaviorEnd};
    auto* known = runingBehaviorTree.Find(tree);
    // Copied, because Remove frees the entry that known points into. A tree without an entry gets
    // an empty action.
    const auto ended = known ? *known : Action<Ref<BehaviorTree>>();
    runingBehaviorTree.Remove(tree);
    ended.CallGuarded(tree);
    tree->entity->Destroy();
}
