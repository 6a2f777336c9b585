/*
 * Fills a debug page, opened with F8, with entries that bend the game's time: another date, or
 * faster orders, play, day and night, and vitality. Fill adds an entry for each choice; the work
 * is done later, when an entry's action runs and calls the module in charge. Choosing or resetting
 * a date also goes back to the menu.
 */
#include "devtools/console/GameDebugUI.h"
#include "frame/LevelManager.h"
#include "frame/Visitor.h"
#include "progress/OrderModule.h"
#include "progress/TimeModule.h"
#include "scene/DayNightModule.h"

/// Other days, and faster ones.
struct DebugDropdown_TimeDebug : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("调整游戏速度", KeyCode::F8, {this, &DebugDropdown_TimeDebug::Fill}, true);
    }
    void Fill(Ref<DebugEntries> page);
};
DESCRIBE(DebugDropdown_TimeDebug, BaseDebugDropdown);

void DebugDropdown_TimeDebug::Fill(Ref<DebugEntries> page) {
    // Adds one entry that sets the factor back to 1 and one for each factor, so {3, 5} makes three
    // entries. The actions copy set and factor, because they run when these locals are gone.
    const auto speeds = [&](const string& path, const List<int>& factors, const Action<float>& set) {
        page->Add(path + "/恢复", {this, [set] { set(1); }});
        for (int factor : factors) page->Add(Format("{0}/{1}倍", path, factor), {this, [set, factor] { set(float(factor)); }});
    };
    const List<int> powers{3, 9, 27, 81, 243, 729, 2187, 6561, 19683};
    const DateTime first = TimeModule->GetStartGameDate();
    for (int i = 0; i < 60; ++i) {
        // Day 0 is the player's first date itself; the path below groups the dates by month.
        const DateTime date = first.AddDays(i);
        page->Add(Format("覆盖游戏日期/{0}/{1}", date.ToText("MM"), date.ToText("yyyy-MM-dd")), {this, [date] {
            TimeModule->SetOverwriteTime(date);
            Visitor::Level()->BackToMenu();
        }});
    }
    page->Add("覆盖游戏日期/选定的日期会停住，等多久都不会到第二天", {});
    if (TimeModule->HasOverwriteTime())
        page->Add(Format("重置游戏日期/{0}/重置", TimeModule->GetOverwriteTime().ToText("yyyy-MM-dd")), {this, [] {
            TimeModule->ResetOverwriteTime();
            Visitor::Level()->BackToMenu();
        }});
    speeds("订单速度", {3, 5, 10, 60, 100, 1000}, {this, [](float speed) { TimeModule->SetOrderSpeed(speed); }});
    page->Add("重置订单奖励", {this, [] { OrderModule->ResetSubmitOrderCount(); }});
    page->Add("重置刷新次数", {this, [] { OrderModule->ResetRefreshOrderCount(); }});
    speeds("运行速度", {3, 5, 10, 60}, {this, [](float speed) { TimeModule->SetPlaySpeed(speed); }});
    speeds("昼夜速度", powers, {this, [](float speed) { DayNightModule->SetTimeSpeed(speed); }});
    speeds("动物体力恢复速度", powers, {this, [](float speed) { TimeModule->SetTimeScale(TimeScaleKey::Vitality, speed); }});
}
