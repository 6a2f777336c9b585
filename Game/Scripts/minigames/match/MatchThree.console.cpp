/*
 * Adds a page to the debug console, bound to the minus key of the keypad, whose one entry plays
 * the ring effect and enters the expedition scene from its callback.
 */
#include "devtools/console/GameDebugUI.h"
#include "minigames/MiniGameModule.h"
#include "scene/EffectModule.h"

/// To the walks without the way there.
struct DebugDropdown_MatchThree : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("三消", KeyCode::KeypadMinus, {this, [this](Ref<DebugEntries> page) {
            page->Add("三消/打开主面板", {this, [] {
                EffectModule->PlayCutToEffect(
                    CutToEffectId::CutToEffect_Ring, 1, {nullptr, [] { MiniGameModule->EnterExpeditionScene(); }});
            }});
        }});
    }
};
DESCRIBE(DebugDropdown_MatchThree, BaseDebugDropdown);
