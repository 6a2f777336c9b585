/*
 * Adds a page to the debug console that switches unlock states by hand. Fill makes an entry for
 * opening everything, one for the test mode and one for each row of the unlock table; each single
 * entry toggles its own id.
 */
#include "config/progress/ObjectUnlockCfg.h"
#include "devtools/console/GameDebugUI.h"
#include "progress/ObjectStateModule.h"

/// What opens later: one by one, or all of it.
struct DebugDropdown_Unlock : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("解锁或锁定", KeyCode::Keypad2, {this, &DebugDropdown_Unlock::Fill});
    }
    void Fill(Ref<DebugEntries> page);
    static void UnlockAll();
};
DESCRIBE(DebugDropdown_Unlock, BaseDebugDropdown);

/// Their group has another name in each language.
static bool IsForDevelopers(const string& unlockId) {
    // Matched by id: the prefix catches a whole family, the other two are compared exactly.
    return unlockId.starts_with("GameDebug") || unlockId == UnlockId::Fishing_Debug || unlockId == UnlockId::TestMode;
}

void DebugDropdown_Unlock::UnlockAll() {
    for (auto& row : ObjectUnlockCfg::Instance()->ConfigList()) {
        // What is open already keeps its first-time mark, and what belongs to developers stays as
        // it is.
        if (IsForDevelopers(row->UnlockId) || ObjectStateModule->IsUnlock(row->UnlockId)) continue;
        ObjectStateModule->SetUnlock(row->UnlockId, true);
        // The mark is set to true here, while a single entry sets it to false on opening.
        ObjectStateModule->SetFirstLock(row->UnlockId, true);
    }
}

void DebugDropdown_Unlock::Fill(Ref<DebugEntries> page) {
    const auto add = [&](const string& id, const string& name, bool hasFirstTime) {
        // Read while the page is filled, and used for the label alone.
        const bool isOpen = ObjectStateModule->IsUnlock(id);
        page->Add((isOpen ? "锁定/" : "解锁/") + name, {this, [id, hasFirstTime] {
            // Asked again at the click, so the entry toggles the state of that moment even if its
            // label is out of date. The id is captured by value because the action outlives this
            // call.
            const bool opens = !ObjectStateModule->IsUnlock(id);
            ObjectStateModule->SetUnlock(id, opens);
            if (hasFirstTime) ObjectStateModule->SetFirstLock(id, !opens);    // opened again, it introduces itself again
        }});
    };
    page->Add("解锁/解锁所有", {this, &DebugDropdown_Unlock::UnlockAll});
    add(UnlockId::TestMode, "测试模式", false);
    // Unlike UnlockAll, this list does not leave out the developers' ids.
    for (auto& row : ObjectUnlockCfg::Instance()->ConfigList()) add(row->UnlockId, row->UnlockInfo, true);
}
