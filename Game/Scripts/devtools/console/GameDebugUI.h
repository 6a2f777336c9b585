#pragma once
#include "devtools/console/DropdownSelectListWindow.h"
#include "modules/ModuleControl.h"

struct GUIContentGroup;

/// The keys of the pages; their names stand in the hints, their numbers decide the order.
ENUM(KeyCode, None = 0, Delete = 127, Keypad0 = 256, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8,
    Keypad9, KeypadDivide = 267, KeypadMultiply, KeypadMinus, F8 = 289);

/// What a page offers, in its order.
struct DebugEntries : Object {
    void Add(string path, Action<> action);          // "道具/添加道具/贝壳"
    void Dangerous(string path, Action<> action);    // what can't be undone: red, last, and it asks
    List<Ref<DropdownSelectData>> all;
};

/// A key of the console. Tools of the same key become one.
struct KeyDebugTool : Object {
    string name;
    KeyCode keyCode{};
    Action<Ref<KeyDebugTool>> keyAction;
    Func<List<Ref<DropdownSelectData>>> dropdownSelectDatas;    // what others add to the page's list

    /// A key that opens a list. `fill` runs at each opening. Most of them need an island.
    static Ref<KeyDebugTool> Page(string name, KeyCode key, Action<Ref<DebugEntries>> fill, bool worksInMenu = false);
    void Trigger();
    void OpenDropdownSelect(List<Ref<DropdownSelectData>> entries);
};

/// A page of the console. It stands with its feature, in a file X.console.cpp, and is found by its DESCRIBE.
struct BaseDebugDropdown : Object {
    virtual Ref<KeyDebugTool> LoadKeyDebugTool() = 0;    // none: no key
    virtual void OnAddEvent() {}
    virtual void OnRemoveEvent() {}
    void AddEvent();
    void RemoveEvent();
private:
    bool isLinkEvent = false;
};

/// The object of the interface that keys go to.
struct EventSystemDebug {
    static string DebugInfo();
};

/// The console of developers: ten quick taps into the upper left corner, or Home twice, open it.
struct GameDebugUI : Object, ModuleControl {
    static Ref<GameDebugUI> Instance() { return InstanceOf<GameDebugUI>(); }
    static bool IsActive();                             // unlocked
    static bool IsShowDebugKey();                       // the keys are shown, and work
    static void AddDebugKey(Ref<KeyDebugTool> tool);    // from other features, at any time
    static string GetInitials(const string& text);

    static constexpr int ClickWeight = 1, Threshold = 9 * ClickWeight;    // the first click only starts the row
    void Created() override;
    void ClickOpen(int weight = ClickWeight);
    void ClickDebugMenu();    // all keys as a list
    void OnClickChangeFold() { isFold = !isFold; }
    void TriggerKey(KeyCode key);
    string GetDebugKeyTips() const { return tips; }
    void HideUI();
    void Update();
    void Draw();

    List<Ref<KeyDebugTool>> KeyDebugTools;
private:
    void AddToKeyDebugTool(const Ref<KeyDebugTool>& tool);
    void MakeSections();
    void DrawTime();
    void DrawTestTools();
    void RemoveObstacles();
    List<Ref<BaseDebugDropdown>> debugDropdowns;
    string tips;
    Ref<Entity> testTools;    // with the TestToolMenu
    Ref<GUIContentGroup> sections;
    int clickOpen = 0;
    double lastClickTime = -10;
    bool isShowDebugKey = false, isFold = false;
};
