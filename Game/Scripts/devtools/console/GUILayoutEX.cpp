/*
 * Draws drop-downs, grids and folding sections in ImGui's immediate style: callers pass the
 * current choice in and take the new one back. What is open outlasts the frame, in a shared list
 * of slots for drop-downs and in isOpen for sections.
 */
#include "devtools/console/GUILayoutEX.h"
#include "devtools/console/Console.h"
#include <imgui.h>

int GUILayoutEX::Popup(int conditionIndex, const List<string>& v) {
    if (conditionIndex < 0) LogError("Popup err:{0}", conditionIndex);
    const size_t own = size_t(PopupIndex++);
    if (own >= opens.size()) opens.resize(own + 1);
    // Read once, so a press changes the look from the next call on. A negative index still uses up
    // its slot, which keeps the numbers of later drop-downs steady.
    const bool isOpen = opens[own];
    int result = conditionIndex;
    ImGui::BeginGroup();
    ImGui::PushID(int(own));
    if (isOpen && conditionIndex >= 0 && conditionIndex < v.Count()) {
        Console::Learn(v[conditionIndex]);
        ImGui::TextUnformatted(("[" + v[conditionIndex] + "]").c_str());
    }
    for (int i = 0; i < v.Count(); ++i) {
        if (!isOpen && i != conditionIndex) continue;
        if (isOpen && i % lineSize) ImGui::SameLine();
        ImGui::PushID(i);
        if (Console::Button(v[i])) {
            opens[own] = !isOpen;
            result = i;
        }
        ImGui::PopID();
    }
    ImGui::PopID();
    ImGui::EndGroup();
    return result;
}
void GUILayoutEX::GridGUIShow(int lineCount, int maxCount, const std::function<void(int)>& shoGUI) {
    // Testing lineCount here also keeps the remainder below from dividing by zero.
    for (int cell = 0; cell < maxCount && lineCount > 0; ++cell) {
        if (cell % lineCount) ImGui::SameLine();
        if (shoGUI) shoGUI(cell);
    }
}

void GUIContentItem::OnGUI() {
    // Without this the numbers would grow with each frame, and a drop-down would lose its open
    // state.
    GUILayoutEX::PopupIndex = 0;
    ImGui::BeginGroup();
    onGUI();
    ImGui::EndGroup();
}
void GUIContentGroup::AddItem(const string& name, const Action<>& onGUI) {
    auto item = contentItems.Add(New<GUIContentItem>());
    item->name = name;
    item->onGUI = onGUI;
}
void GUIContentGroup::OnGUI() {
    // Walks a copy, so a section may add items while it draws.
    for (auto& item : List(contentItems)) {
        if (Console::Button(item->name)) {
            const bool opens = !item->isOpen;
            for (auto& other : contentItems) other->isOpen = opens && other == item;
        }
        if (item->isOpen) item->OnGUI();
    }
}
