/*
 * Keeps a list of entries and on each Update runs and removes those marked as finished. The one
 * manager is made on first use and sits on an entity that outlives levels.
 */
#include "frame/MainThreadManager.h"

static PerGame<Ref<MainThreadManager>> instance;

Ref<MainThreadManager> MainThreadManager::Instance() {
    // The result is not assigned here: Awake sets instance, and the return below relies on that
    // having happened.
    if (!instance) New<Entity>("_MainThreadManager_")->AddComponent<MainThreadManager>();
    return instance;
}
bool MainThreadManager::IsInit() { return bool(instance); }
void MainThreadManager::Awake() {
    instance = this;
    entity->SurviveLevels();
}
void MainThreadManager::AddImmediatelyThread(Ref<MainThreadDelegete> entry) {
    entry->isFinish.store(true, std::memory_order_release);
    AddThread(entry);
}
void MainThreadManager::Update() {
    for (int i = 0; i < delegeteList.Count(); ++i) {    // its work may add and remove others
        auto entry = delegeteList[i];
        // Pairs with the release store, so that whatever a thread wrote before setting the flag is
        // visible to the work run here.
        if (!entry->isFinish.load(std::memory_order_acquire)) continue;
        Guard([&] { entry->Finished(); });
        // Removal shifts later entries down, so i steps back: once entry 2 is gone, the old entry
        // 3 stands at 2 and would be skipped.
        if (delegeteList.Remove(entry)) --i;
    }
}
