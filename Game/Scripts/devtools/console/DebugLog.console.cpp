/*
 * Offers a switch for each type of log message that the settings know.
 */
#include "devtools/console/GameDebugUI.h"
#include "frame/TestDebugLog.h"

/// What the log tells about.
struct DebugDropdown_DebugLog : BaseDebugDropdown {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("debug日志开关", KeyCode::Keypad1,
            {nullptr,
                [](Ref<DebugEntries> page) {
            for (auto& type : TestDebugLog::debugSettings().Keys()) {
                // Read as the page is filled; label and action both follow from it. An open type
                // is listed under "关闭/" and choosing it sets false.
                const bool isOpen = TestDebugLog::GetOpen(type);
                page->Add(
                    (isOpen ? "关闭/" : "打开/") + type, {nullptr, [type, isOpen] { TestDebugLog::SetOpen(type, !isOpen); }});
            }
        }},
            true);
    }
};
DESCRIBE(DebugDropdown_DebugLog, BaseDebugDropdown);
