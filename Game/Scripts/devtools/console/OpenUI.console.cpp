#include "config/minigames/VitalityCfg.h"
#include "devtools/console/GameDebugUI.h"
#include "outings/VitalityWindow.h"
#include "scene/RestWindow.h"
#include "ui/UIExtensionModule.h"

/// Opens windows without the conditions under which the game offers them.
struct DebugDropdown_OpenUI : BaseDebugDropdown, ModuleControl {
    Ref<KeyDebugTool> LoadKeyDebugTool() override {
        return KeyDebugTool::Page("打开UI", KeyCode::Keypad9, {this, &DebugDropdown_OpenUI::Fill}, true);
    }
    void Fill(Ref<DebugEntries> page);
};
DESCRIBE(DebugDropdown_OpenUI, BaseDebugDropdown);

void DebugDropdown_OpenUI::Fill(Ref<DebugEntries> page) {
    const auto add = [&](const string& path, const Action<>& open) {
        page->Add("打开UI/" + path, {this, [open] {
            UIExtensionModule->opensLocked = true;
            open.CallGuarded();
            UIExtensionModule->opensLocked = false;
        }});
    };
    const auto addWindow = [&](const char* path, const char* window) {
        add(path, {this, [window] { UIExtensionModule->ShowWindow(window); }});
    };
    add("昼夜过渡", {this, [] { RestWindow::Instance()->Show(New<RestWindowUIParam>()); }});
    addWindow("小岛手册", "TodoListWindow");
    for (auto& row : VitalityCfg::Instance()->ConfigList())
        add("恢复体力/" + row->GameName, {this, [row] {
            auto param = New<VITParam>();
            param->gameId = row->GameId;
            VitalityWindow::Instance()->Show(param);
        }});
    addWindow("建材交换", "BuildingMaterialsExchangeWindow");
    addWindow("市集", "MarketWindow");
    addWindow("学术建筑", "BuffInstituteWindow");
    addWindow("气象站", "BuffDeviceWindow");
    addWindow("月卡", "MonthlyCardWindow");
    addWindow("累计登录", "DailyLoginRewardWindow");
    addWindow("体育场", "AnimalSportsWindow");
    addWindow("成就窗口", "AchievementWindow");
    addWindow("博物馆", "MuseumWindow");
    addWindow("公会", "GuildSearchWindow");
    addWindow("玩家信息", "PlayerInfoWindow");
    addWindow("心愿栏", "LivabilityTaskWindow");
    addWindow("测试窗口", "UITestWindow");
}
