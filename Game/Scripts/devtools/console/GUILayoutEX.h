#pragma once
#include "core/Core.h"

/// More to draw with in a window of the console.
struct GUILayoutEX {
    static constexpr int lineSize = 4;    // choices in a row
    /// A drop-down: its choice, all of them once it is pressed. Returns what is chosen after that. Who draws several
    /// sets PopupIndex to 0 before the first one: the n-th remembers whether the n-th is open.
    static int Popup(int conditionIndex, const List<string>& v);
    static inline int PopupIndex = 0;
    /// Cells in rows; `shoGUI` draws each, by its number.
    static void GridGUIShow(int lineCount, int maxCount, const std::function<void(int)>& shoGUI);
private:
    static inline std::vector<bool> opens;
};

struct GUIContentItem : Object {
    void OnGUI();
    string name;
    Action<> onGUI;
    bool isOpen = false;
};
/// Sections with a heading each. At most one is open.
struct GUIContentGroup : Object {
    void AddItem(const string& name, const Action<>& onGUI);
    void OnGUI();
    List<Ref<GUIContentItem>> contentItems;
};
