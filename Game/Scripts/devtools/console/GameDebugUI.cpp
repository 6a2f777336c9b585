/*
 * Runs the developers' console: it counts the clicks that unlock it, collects the tools of the
 * pages, triggers them by key and draws the window with the keys and sections. The console is made
 * on first need, and Created() then gathers one tool per key from its own entry, from the
 * BaseDebugDropdown classes and from those that AddDebugKey() kept waiting. A trigger usually
 * leads through KeyDebugTool::Page() to the list window, which takes the place of the keys while
 * it is open.
 */
#include "devtools/console/GameDebugUI.h"
#include "config/settings/GlobalSettingCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "devtools/console/ActionButtons.h"
#include "devtools/console/Console.h"
#include "devtools/console/GUILayoutEX.h"
#include "devtools/console/VokDebugger.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "player/PlayerModule.h"
#include "progress/ObjectStateModule.h"
#include "progress/TimeModule.h"
#include "scene/DayNightModule.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIExtensionModule.h"
#include "views/MainMenuView.h"
#include <imgui.h>

DESCRIBE(KeyDebugTool, Object);
DESCRIBE(BaseDebugDropdown, Object);
DESCRIBE(GameDebugUI, Object);

// ---- entries and tools

static Ref<DropdownSelectData> MakeEntry(string path, Action<> action) {
    auto entry = New<DropdownSelectData>();
    entry->path = std::move(path);
    entry->action = std::move(action);
    return entry;
}
void DebugEntries::Add(string path, Action<> action) { all.Add(MakeEntry(std::move(path), std::move(action))); }
void DebugEntries::Dangerous(string path, Action<> action) {
    all.Add(MakeEntry(std::move(path), std::move(action)))->isDangerous = true;
}

Ref<KeyDebugTool> KeyDebugTool::Page(string name, KeyCode key, Action<Ref<DebugEntries>> fill, bool worksInMenu) {
    auto tool = New<KeyDebugTool>();
    tool->name = std::move(name);
    tool->keyCode = key;
    // The tool comes in as an argument instead of being captured: after tools of one key are
    // joined, it is the joined one, and its dropdownSelectDatas hold the additions.
    tool->keyAction = {nullptr, [fill, worksInMenu](Ref<KeyDebugTool> pressed) {
        if (!worksInMenu && Visitor::View->IsCurrentView<MainMenuView>()) return TopMiddleMessage::Show("先进小岛");
        auto entries = New<DebugEntries>();
        fill(entries);
        pressed->OpenDropdownSelect(entries->all);
    }};
    return tool;
}
// Passes itself on, which is how the action of a page reaches OpenDropdownSelect().
void KeyDebugTool::Trigger() { keyAction.CallGuarded(this); }
void KeyDebugTool::OpenDropdownSelect(List<Ref<DropdownSelectData>> entries) {
    if (dropdownSelectDatas) entries.AddRange(dropdownSelectDatas());
    DropdownSelectListWindow::Show(entries);
}

void BaseDebugDropdown::AddEvent() {
    // The flag makes repeated calls harmless: OnAddEvent() runs again only after a RemoveEvent().
    if (!std::exchange(isLinkEvent, true)) OnAddEvent();
}
void BaseDebugDropdown::RemoveEvent() {
    if (std::exchange(isLinkEvent, false)) OnRemoveEvent();
}

// ---- the console

static PerGame<bool> hasConsole;    // most games never ask for one
// Tools may arrive before there is a console. They wait here until Created() takes them over.
static PerGame<List<Ref<KeyDebugTool>>> KeyDebugToolsEX;

// Tests the flag first, so that asking doesn't make a console. The counter isn't touched again
// once it has reached Threshold, so this stays true from then on.
bool GameDebugUI::IsActive() { return hasConsole.Get() && Instance()->clickOpen >= Threshold; }
bool GameDebugUI::IsShowDebugKey() { return hasConsole.Get() && Instance()->isShowDebugKey; }
string GameDebugUI::GetInitials(const string& text) { return Utf16Cut(text, 0, 1); }

void GameDebugUI::AddDebugKey(Ref<KeyDebugTool> tool) {
    KeyDebugToolsEX->Add(tool);
    if (hasConsole.Get()) Instance()->AddToKeyDebugTool(tool);
}

void GameDebugUI::Created() {
    Object::Created();
    hasConsole = true;
    ObjectStateModule->SetUnlock(UnlockId::GameDebugUI, false);
    // The console holds this tool, so the tool refers back weakly; otherwise the two would keep
    // each other alive.
    AddToKeyDebugTool(KeyDebugTool::Page("删除场景的所有障碍物", KeyCode::Delete, {Weak(this), [this](Ref<DebugEntries> page) {
        page->Dangerous("删除场景的所有障碍物", {this, &GameDebugUI::RemoveObstacles});
    }}));
    for (auto* known : Class::Of<BaseDebugDropdown>().Subclasses()) debugDropdowns.Add(As<BaseDebugDropdown>(known->make()));
    // A Guard for each page, so that one that fails doesn't take the others' keys with it.
    for (auto& page : debugDropdowns)
        Guard([&] {
            if (auto tool = page->LoadKeyDebugTool()) AddToKeyDebugTool(tool);
        });
    // Comes after the loop above, so a page's events are linked when the pages' tools are already
    // in place.
    for (auto& page : debugDropdowns) Guard([&] { page->AddEvent(); });
    for (auto& tool : KeyDebugToolsEX.Get()) AddToKeyDebugTool(tool);
    // Highest key number first: F8 with 289 leads and Delete with 127 comes last. Sorting and tips
    // happen once, so a tool with a new key that is added later stands at the end and isn't in the
    // tips.
    KeyDebugTools.SortCompare([](auto& a, auto& b) { return int(b->keyCode) - int(a->keyCode); });
    for (auto& tool : KeyDebugTools) tips += Format("{0}: {1}\n", NameOf(tool->keyCode), tool->name);
}

void GameDebugUI::AddToKeyDebugTool(const Ref<KeyDebugTool>& tool) {
    const auto known = KeyDebugTools.Find([&](auto& other) { return other->keyCode == tool->keyCode; });
    if (!known) {
        KeyDebugTools.Add(tool);
        return;
    }
    // The newcomer's actions go before those of the known tool. If both open a list, the known
    // one's comes last and is the one that stays. Name and place remain those of the known tool.
    auto actions = tool->keyAction;
    actions += known->keyAction;
    known->keyAction = actions;
    known->dropdownSelectDatas += tool->dropdownSelectDatas;
}

void GameDebugUI::ClickOpen(int weight) {
    if (clickOpen < Threshold) {
        constexpr float Quick = 0.5f;
        // A click half a second or more after the last starts over at 0, so the first never
        // counts. Corner clicks add 1 and need ten; Home adds 9 and needs two.
        clickOpen = Frame::time - lastClickTime < Quick ? clickOpen + weight : 0;
        lastClickTime = Frame::time;
        if (clickOpen < Threshold) return;
        // Reached once, by the click that unlocks. That click goes on below and shows the keys as
        // well.
        ObjectStateModule->ChangeState(StateId::GameDebugUI, 1);
    }
    isShowDebugKey = !isShowDebugKey;
    if (!isShowDebugKey) DropdownSelectListWindow::Instance()->Close();
    ObjectStateModule->SetUnlock(UnlockId::GameDebugUI, isShowDebugKey);
    // There are no test tools until the keys have been drawn for the first time.
    if (testTools) testTools->SetActive(isShowDebugKey);
}

void GameDebugUI::ClickDebugMenu() {
    if (!IsActive()) return;
    auto entries = New<DebugEntries>();
    // Choosing one of these closes the list before Trigger() runs, so the page can open its own
    // list in the same window.
    for (auto& tool : KeyDebugTools)
        entries->Add(Format("{0}: {1}", NameOf(tool->keyCode), tool->name), {tool, &KeyDebugTool::Trigger});
    DropdownSelectListWindow::Show(entries->all);
}
void GameDebugUI::TriggerKey(KeyCode key) {
    if (auto tool = KeyDebugTools.Find([&](auto& other) { return other->keyCode == key; })) tool->Trigger();
}

void GameDebugUI::HideUI() {
    const auto root = UIExtensionModule->GetRootCanvas();
    if (!root) return;
    auto group = root->GetOrAdd<CanvasGroup>();
    group->alpha = group->alpha > 0 ? 0 : 1;
    // A hidden interface must not take clicks either, so both flags follow alpha.
    group->interactable = group->blocksRaycasts = group->alpha == 1;
}

// Called from the dangerous entry made in Created(), so it runs after 确定 and whatever beforeDanger
// asks.
void GameDebugUI::RemoveObstacles() {
    for (auto& ruin : SceneBuildModule->GetCellObjects(BuildingType::ObstacleObject)) {
        SceneBuildModule->OnRemoveObstacleEnd(ruin);
        ruin->entity->SetActive(false);
    }
}

// ---- each frame

static Key KeyOfTool(KeyCode code) {
    // Carries the distance from Keypad0 over to Pad0: Keypad3 is 259, three further, and gives the
    // third after Pad0. This needs the pad keys of both enums to be consecutive.
    if (code >= KeyCode::Keypad0 && code <= KeyCode::Keypad9) return Key(int(Key::Pad0) + int(code) - int(KeyCode::Keypad0));
    switch (code) {
    case KeyCode::Delete: return Key::Delete;
    case KeyCode::KeypadDivide: return Key::PadDivide;
    case KeyCode::KeypadMultiply: return Key::PadMultiply;
    case KeyCode::KeypadMinus: return Key::PadMinus;
    case KeyCode::F8: return Key::F8;
    default: return Key::None;
    }
}
static bool IsTypingSomewhere() {
    // Text can go to a field of the console or to one of the game, and each has its own focus.
    // Either must hold back the tool keys.
    if (Console::IsTyping()) return true;
    const auto selected = EventSystem::Selected();
    const auto field = selected ? selected->GetComponent<InputField>() : nullptr;
    return field && field->IsFocused();
}

void GameDebugUI::Update() {
    // Stands before the keys are read, so in a deployed version none of those below has an effect.
    if (GlobalSettingCfg::Instance()->GetGlobalSettingData()->IsVersionDeployment) return;
    if (Input::WentDown(Key::Home)) ClickOpen(Threshold);
    if (Input::WentDown(Key::F12)) HideUI();
    if (IsActive()) {
        if (Input::WentDown(Key::LeftControl)) TimeModule->SetHSpeedMode(true);
        if (Input::WentUp(Key::LeftControl)) TimeModule->SetHSpeedMode(false);
    }
    if (!isShowDebugKey || IsTypingSomewhere()) return;
    // Walks a copy because a tool may add another through AddDebugKey() while it runs.
    for (auto& tool : List(KeyDebugTools))
        if (Input::WentDown(KeyOfTool(tool->keyCode))) tool->Trigger();
}

/// The trigger: a corner that no button fills.
static bool IsOnTrigger(const InputEvent& event) {
    const float side = 40 * Console::Unit();
    // y counts from the bottom, so this is the upper left corner, 40 units wide and high.
    return event.kind == InputKind::PointerDown && event.position.x < side && event.position.y > Screen::Size().y - side;
}
static const Core::InFrame watchingKeys(Phase::Update, [] {
    // The first touch of the corner makes the console, and so do Home and F12 below. Without them
    // no console is made here and Update() isn't called.
    for (auto& event : Input::Events())
        if (IsOnTrigger(event)) GameDebugUI::Instance()->ClickOpen();
    if (hasConsole.Get() || Input::WentDown(Key::Home) || Input::WentDown(Key::F12)) GameDebugUI::Instance()->Update();
});

// ---- the keys, the hour

string EventSystemDebug::DebugInfo() {
    const auto selected = EventSystem::Selected();
    return selected ? selected->Path() : string();
}

void GameDebugUI::MakeSections() {
    sections = New<GUIContentGroup>();
    sections->AddItem("时间", {Weak(this), &GameDebugUI::DrawTime});
    testTools = New<Entity>("TestToolMenu");
    testTools->SurviveLevels();
    // Kept inactive while it is put together, so that TestToolMenu already has its child when the
    // entity becomes active.
    testTools->SetActive(false);
    // Must stay the first child of testTools: DrawTestTools() finds the buttons there.
    auto tools = New<Entity>("Tools", testTools);
    tools->AddComponent<QuitGameButton>();
    tools->AddComponent<TestButton>();
    tools->AddComponent<RedeemCodeButton>();
    tools->AddComponent<DeleteGameDataButton>();
    testTools->AddComponent<TestToolMenu>()->child = tools;
    testTools->SetActive(true);
    sections->AddItem("测试工具", {Weak(this), &GameDebugUI::DrawTestTools});
}
void GameDebugUI::Draw() {
    // Made at the first drawing. The keys are shown at that moment, which is why MakeSections()
    // may leave testTools active.
    if (!sections) MakeSections();
    if (Console::Begin("控制台", {20, 60, 520, 0})) {
        if (Console::Button("全部按键")) ClickDebugMenu();
        ImGui::SameLine();
        if (Console::Button(isFold ? "展开" : "收起")) OnClickChangeFold();
        ImGui::SameLine();
        if (Console::Button("帧率")) VokDebugger::Instance()->Toggle();
        if (!isFold)
            for (auto& tool : List(KeyDebugTools)) {
                Console::Learn(tool->name);
                if (ImGui::Selectable(Format("{0}: {1}", NameOf(tool->keyCode), tool->name).c_str())) tool->Trigger();
                Console::Name(tool->name);
            }
        sections->OnGUI();
        if (const string selected = EventSystemDebug::DebugInfo(); !selected.empty()) {
            Console::Learn(selected);
            // The path goes in as an argument, so a percent sign in an object's name isn't read as
            // a format.
            ImGui::TextWrapped("%s", selected.c_str());
        }
    }
    ImGui::End();
}
void GameDebugUI::DrawTime() {
    for (auto* text : {"停住", "点"}) Console::Learn(text);
    // Hour and stop state are read from the module at each drawing, so the controls follow changes
    // made elsewhere.
    float hour = DayNightModule->GetDayNightTimeClamp();
    if (ImGui::SliderFloat("点", &hour, 0, 24, "%.1f")) {
        // This one takes minutes: 13.5 on the slider becomes 810. The save data below gets the
        // hour itself.
        DayNightModule->SetDayTimeM(hour * 60, true);
        DayNightModule->SetDayNightTimeHSaveData(hour);
    }
    Console::Name("点");
    bool isStopped = DayNightModule->GetIsStop();
    if (ImGui::Checkbox("停住", &isStopped)) DayNightModule->SetStop(isStopped);
    Console::Name("停住");
}
void GameDebugUI::DrawTestTools() {
    const auto tools = testTools->Children().First();
    // The buttons are offered only while the child of TestToolMenu is active; otherwise a line of
    // text stands in for them.
    if (!tools->IsActive()) {
        Console::Learn("只在测试模式里");
        return ImGui::TextUnformatted("只在测试模式里");
    }
    if (Console::Button("兑换码")) tools->GetComponent<RedeemCodeButton>()->OnClick();
    if (Console::Button("删除存档")) tools->GetComponent<DeleteGameDataButton>()->OnClick();
    if (Console::Button("锁上按键")) tools->GetComponent<TestButton>()->OnClick();
    if (Console::Button("退出游戏")) tools->GetComponent<QuitGameButton>()->OnClickQuit();
}
// IsShowDebugKey() comes first, so the list window isn't asked for as long as no keys are shown.
static const ConsolePart keysPart([] { return GameDebugUI::IsShowDebugKey() && !DropdownSelectListWindow::Instance()->IsOpen(); },
    [] { GameDebugUI::Instance()->Draw(); });
