/*
 * Shows slash-separated paths as a list window with a column per step, and runs the action of the
 * entry that is chosen. Show() fills the first column through BuildOpenData(); Select() cuts the
 * columns back to the one moved in and appends the children of the new choice, so selectGroupData
 * and selected keep the same length and only the last column may lack a choice. Choose() closes
 * the window and leaves the action in onSelectAction, which RunChosen() takes at the end of the
 * frame. lastPath keeps the place by names across lists and searches. PathTool works on its own
 * and shortens paths.
 */
#include "devtools/console/DropdownSelectListWindow.h"
#include "devtools/console/Console.h"
#include "input/Input.h"
#include "script/Script.h"
#include <imgui.h>
#include <imgui_stdlib.h>

DESCRIBE(DropdownSelectData, SelectItemData);
DESCRIBE(DropdownSelectListWindow, Object);

static PerGame<bool> hasOpenedList;    // nothing is made for the many games without a console
static bool IsListOpen() { return *hasOpenedList && DropdownSelectListWindow::Instance()->IsOpen(); }

void DropdownSelectListWindow::Show(const List<Ref<DropdownSelectData>>& entries) {
    hasOpenedList = true;
    Instance()->Open(entries);
}

// Makes new groups and leaves the given entries as they are. "A/B/1", "A/B/2" and "A" become one
// group "A" with the action of the plain "A" and the children "B/1" and "B/2"; the next call, on
// those children, splits off "B".
List<Ref<DropdownSelectData>> DropdownSelectListWindow::BuildOpenData(const List<Ref<DropdownSelectData>>& entries) {
    List<Ref<DropdownSelectData>> made;
    for (auto& entry : entries) {
        const size_t end = entry->path.find('/');
        const string step = entry->path.substr(0, end);
        auto group = made.Find([&](auto& other) { return other->path == step; });
        if (!group) {
            group = made.Add(New<DropdownSelectData>());
            group->path = step;
            group->isDangerous = true;    // until it holds something harmless
        }
        group->isDangerous &= entry->isDangerous;
        auto below = New<DropdownSelectData>();
        below->action = entry->action;
        below->icon = entry->icon;
        if (end != string::npos) {
            below->path = entry->path.substr(end + 1);
            below->isDangerous = entry->isDangerous;
            group->childList.Add(below);
        } else if (entry->isDangerous && step != Sure) {
            // A dangerous leaf gets no action of its own: a child named Sure carries it. When that
            // child is grouped in its turn, step equals Sure and it becomes a plain leaf, which
            // ends the chain.
            below->path = Sure;
            below->isDangerous = true;
            group->childList.Add(below);
        } else {
            group->action = entry->action;
            group->icon = entry->icon;
        }
    }
    auto sorted = made.Where([](auto& entry) { return !entry->isDangerous; });
    sorted.AddRange(made.Where([](auto& entry) { return entry->isDangerous; }));
    return sorted;
}

void DropdownSelectListWindow::Open(const List<Ref<DropdownSelectData>>& entries) {
    // Close() has saved the place of a closed window already. Saving again would wipe it, as
    // selected is empty by then.
    if (isOpen) SaveLastPath();
    onSelectAction = {};
    openDropdownActItems = entries;
    search.clear();
    isOpen = true;
    selectGroupData = {BuildOpenData(entries)};
    selected = {-1};
    for (auto& entry : selectGroupData[0]) Console::Learn(entry->path);
    if (!selectGroupData[0].IsEmpty()) Select(0, 0);
    LoadLastPath();
}
void DropdownSelectListWindow::Close() {
    // Draw() may get here after Choose() has closed the window; going on would empty lastPath.
    if (!std::exchange(isOpen, false)) return;
    SaveLastPath();
    selectGroupData.Clear();
    selected.Clear();
    openDropdownActItems.Clear();
}

// The column must exist and the index must lie in it. Moving in column 0 while three are open
// drops columns 1 and 2 and builds a new column 1, unless the entry has no children.
void DropdownSelectListWindow::Select(int column, int index) {
    selectGroupData = selectGroupData.Range(0, column + 1);
    selected = selected.Range(0, column + 1);
    selected[column] = index;
    const auto children = BuildOpenData(selectGroupData[column][index]->childList);
    for (auto& entry : children) Console::Learn(entry->path);
    if (children.IsEmpty()) return;
    selectGroupData.Add(children);
    selected.Add(-1);
}
void DropdownSelectListWindow::Choose() {
    int column = selected.Count() - 1;
    // The last column has no choice yet when the entry moved to has children: with selected {0,
    // -1} the entry meant is number 0 of column 0. If it has no action, being a mere group or
    // still unconfirmed, the window stays open.
    if (column > 0 && selected[column] < 0) --column;
    if (column < 0 || selected[column] < 0) return;
    const auto entry = selectGroupData[column][selected[column]];
    if (!entry->action) return;
    // Taken before Close(), which empties the columns that PathOf() reads.
    chosen = PathOf(column, entry->path);
    const auto action = entry->action;
    Close();
    // The question is put when the action is about to run, not here, so chosen names the entry
    // even if the answer is no.
    if (entry->isDangerous && beforeDanger)
        onSelectAction = {nullptr, [action] {
            if (beforeDanger()) action();
        }};
    else onSelectAction = action;
}
void DropdownSelectListWindow::RunChosen() {
    // Emptied before the call, so that a choice runs once and a list opened by the action starts
    // with nothing pending.
    if (onSelectAction) std::exchange(onSelectAction, {}).CallGuarded();
}

void DropdownSelectListWindow::StartSearch(const string& text) {
    SaveLastPath();
    search = text;
    Console::Learn(text);
    // Filters the full list by whole paths, not the columns in view, so a shorter text can bring
    // entries back.
    selectGroupData = {BuildOpenData(openDropdownActItems.Where([&](auto& entry) { return Contains(entry->path, text); }))};
    selected = {-1};
    if (!selectGroupData[0].IsEmpty()) Select(0, 0);
    LoadLastPath();
}

// Sure is left out: a list opened again shows the confirmation but doesn't stand on it. As Sure
// comes last, the n-th name still belongs to the n-th column.
void DropdownSelectListWindow::SaveLastPath() {
    lastPath.Clear();
    for (int column = 0; column < selected.Count(); ++column)
        if (selected[column] >= 0)
            if (auto& path = selectGroupData[column][selected[column]]->path; path != Sure) lastPath.Add(path);
}
void DropdownSelectListWindow::LoadLastPath() {
    // Select() replaces the columns further on, so their count is read anew at each turn. The walk
    // ends at the first name that is gone.
    for (int column = 0; column < lastPath.Count() && column < selectGroupData.Count(); ++column) {
        const int index = selectGroupData[column].FindIndex([&](auto& entry) { return entry->path == lastPath[column]; });
        if (index < 0) break;
        Select(column, index);
    }
    lastPath.Clear();
}

// ---- for scripts: words of a script have no blanks

static string WithoutBlanks(string text) {
    std::erase(text, ' ');
    return text;
}
// The columns before the given one must have a choice, as -1 is no index.
string DropdownSelectListWindow::PathOf(int column, const string& name) const {
    string path;
    for (int i = 0; i < column; ++i) path += selectGroupData[i][selected[i]]->path + "/";
    return path + name;
}
bool DropdownSelectListWindow::Reveal(const string& path) {
    const auto steps = Split(path, "/");
    for (int column = 0; column < int(steps.size()); ++column) {
        if (column >= selectGroupData.Count()) return false;
        const int index =
            selectGroupData[column].FindIndex([&](auto& entry) { return WithoutBlanks(entry->path) == steps[size_t(column)]; });
        if (index < 0) return false;
        // The last step is only looked for, not selected. A column that stands right already is
        // left alone, since Select() would drop those beyond the next one.
        if (column + 1 < int(steps.size()) && selected[column] != index) Select(column, index);
    }
    return true;
}

/// tap entry 道具/移除道具/贝壳/移除所有: opens the columns before it. With no list open it is a page of the console, by its name
static const ScriptPlace entryPlace("entry", [](const string& what, bool mayOpen) -> optional<Vector2> {
    if (IsListOpen() && mayOpen) DropdownSelectListWindow::Instance()->Reveal(what);
    return Console::Find(what);
});
/// expect chosen = "道具/移除道具/贝壳/移除所有"
static const ScriptEye chosenEntry("chosen", [](const string&) -> Value {
    return hasOpenedList.Get() && !DropdownSelectListWindow::Instance()->chosen.empty()
               ? Value(DropdownSelectListWindow::Instance()->chosen)
               : Value();
});
/// let search 贝壳: in the list that is open
static const ScriptWish searchEntry(
    "search", [](const string& what) { DropdownSelectListWindow::Instance()->StartSearch(what); });

// ---- the window

optional<int> DropdownSelectListWindow::DrawColumn(int column) const {
    // In a window 1600 wide with a unit of 1, three columns share 1540 and get about 503 each
    // after the gap. Five would get 298, so the minimum of 380 holds and they run past the edge.
    const float unit = Console::Unit(),
                share = (ImGui::GetWindowWidth() - 60 * unit) / float(std::max(3, selectGroupData.Count()));
    optional<int> pressed;
    // ImGui accepts no child window id of 0, hence the + 1.
    ImGui::BeginChild(column + 1, {std::max(380 * unit, share - 10 * unit), 0}, true);
    for (int index = 0; index < selectGroupData[column].Count(); ++index) {
        auto& entry = *selectGroupData[column][index];
        ImGui::PushID(index);
        if (entry.isDangerous) ImGui::PushStyleColor(ImGuiCol_Text, {1, 0.62f, 0.55f, 1});
        if (ImGui::Selectable(entry.path.c_str(), selected[column] == index)) pressed = index;
        // The same form that Reveal() compares with and that a script's `entry` looks up.
        Console::Name(WithoutBlanks(PathOf(column, entry.path)));
        if (!entry.childList.IsEmpty()) {
            ImGui::SameLine(ImGui::GetWindowWidth() - 40 * unit);
            ImGui::TextUnformatted(">");
        }
        if (entry.isDangerous) ImGui::PopStyleColor();
        ImGui::PopID();
    }
    ImGui::EndChild();
    return pressed;
}
void DropdownSelectListWindow::Draw() {
    for (auto* text : {"搜索", "关闭", "没有找到"}) Console::Learn(text);
    const float unit = Console::Unit();
    if (Console::Begin("调试", {160, 90, 1600, 900})) {
        ImGui::SetNextItemWidth(500 * unit);
        if (ImGui::InputText("搜索", &search)) StartSearch(string(search));
        ImGui::SameLine(ImGui::GetContentRegionAvail().x - 90 * unit);
        const bool closes = ImGui::Button("关闭") || (Input::WentDown(Key::Escape) && !Console::IsTyping());
        Console::Name("关闭");
        int pressed = -1, pressedIndex = 0;    // the columns stay as they are until all are drawn
        if (selectGroupData[0].IsEmpty()) ImGui::TextUnformatted("没有找到");
        for (int column = 0; column < selectGroupData.Count(); ++column) {
            if (column) ImGui::SameLine();
            if (const auto index = DrawColumn(column)) pressed = column, pressedIndex = *index;
        }
        if (pressed >= 0) {
            // Has to be worked out before Select() changes selected. With {0, -1}, pressing entry
            // 0 of column 0 again chooses it although it has children; with {0, 0, -1} the same
            // press only folds the deeper column away.
            const bool isSecond = selected[pressed] == pressedIndex && pressed >= selected.Count() - 2;
            const bool isLeaf = selectGroupData[pressed][pressedIndex]->childList.IsEmpty();
            Select(pressed, pressedIndex);
            if (isLeaf || isSecond) Choose();
        }
        if (closes) Close();
    }
    ImGui::End();
}
static const ConsolePart listPart(&IsListOpen, [] { DropdownSelectListWindow::Instance()->Draw(); });
// Asks for hasOpenedList rather than IsListOpen(), because the window is closed by the time a
// choice waits.
static const Core::InFrame runningChosen(Phase::EndOfFrame, [] {
    if (hasOpenedList.Get()) DropdownSelectListWindow::Instance()->RunChosen();
});

// ---- paths

List<string> PathTool::Shortened(const List<string>& paths) {
    const auto steps = paths.Select([](auto& path) { return Split(path, "/"); });
    List<string> result;
    for (int i = 0; i < paths.Count(); ++i) {
        List<int> others;
        for (int other = 0; other < paths.Count(); ++other)
            if (other != i) others.Add(other);
        string text;
        int passed = 0;
        for (size_t step = 0; step < steps[i].size(); ++step) {
            const int before = others.Count();
            others.RemoveWhere([&](int other) { return step >= steps[other].size() || steps[other][step] != steps[i][step]; });
            // At most two steps in a row are dropped; the third stays even if it tells nothing
            // apart.
            if (++passed <= 2 && others.Count() == before) continue;
            text += steps[i][step] + (step + 1 < steps[i].size() ? "/" : "");
            passed = 0;
        }
        result.Add(text);
    }
    return result;
}
void PathTool::ShortenPath(const List<Ref<DropdownSelectData>>& items) {
    // The results are complete before the first path is overwritten. The items themselves change,
    // for whoever else holds them too.
    const auto paths = Shortened(items.Select([](auto& item) { return item->path; }));
    for (int i = 0; i < items.Count(); ++i) {
        Log("路径转换: {0} => {1}", items[i]->path, paths[i]);
        items[i]->path = paths[i];
    }
}
