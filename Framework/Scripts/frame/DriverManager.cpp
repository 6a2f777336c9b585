/*
 * Makes the driver on first demand; after its destruction Instance gives null, so late callers
 * cannot make another.
 */
#include "frame/DriverManager.h"

static PerGame<Ref<DriverManager>> m_instance;
static PerGame<bool> isDestroy;

Ref<DriverManager> DriverManager::Instance() {
    if (isDestroy) return nullptr;
    // Awake sets m_instance during AddComponent, so the return below finds it.
    if (!m_instance) New<Entity>("_DriverManager_")->AddComponent<DriverManager>();
    return m_instance;
}
void DriverManager::Awake() {
    m_instance = this;
    isDestroy = false;
    entity->SurviveLevels();
}
void DriverManager::OnDestroy() { isDestroy = true; }

RunningRoutine DriverManager::StartOneRoutine(Routine routine) {
    return routine ? StartRoutine(std::move(routine)) : RunningRoutine();
}
