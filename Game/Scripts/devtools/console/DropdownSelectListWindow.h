#pragma once
#include "ui/lists/SelectItemUI.h"

/// One thing to choose. "道具/移除道具/贝壳" stands in the third column, below the two before it.
struct DropdownSelectData : SelectItemData {
    string path;
    Action<> action;
    Ref<Sprite> icon;
    List<Ref<DropdownSelectData>> childList;
    bool isDangerous = false;    // red, stands last, and asks before it does anything
};

/// The list of a page's entries: a column for each step of their paths.
struct DropdownSelectListWindow : Object {
    static Ref<DropdownSelectListWindow> Instance() { return InstanceOf<DropdownSelectListWindow>(); }
    static void Show(const List<Ref<DropdownSelectData>>& entries);
    /// The entries of one column: the first step of each path, with what follows below it.
    static List<Ref<DropdownSelectData>> BuildOpenData(const List<Ref<DropdownSelectData>>& entries);
    static inline bool (*beforeDanger)() = nullptr;    // keeps a copy of what a dangerous entry may spoil; false: it doesn't run
    static constexpr const char* Sure = "确定";        // stands below each dangerous entry

    bool IsOpen() const { return isOpen; }
    void Close();
    void Select(int column, int index);    // moves there; its children fill the next column
    void Choose();                         // what was moved to: runs once the window has closed
    void StartSearch(const string& text);
    bool Reveal(const string& path);    // moves to the column that shows it; false when there is none
    void Draw();
    void RunChosen();

    string chosen;                                          // the whole path of the last one
    List<List<Ref<DropdownSelectData>>> selectGroupData;    // a list for each column
    List<int> selected;                                     // in each; -1: none
private:
    void Open(const List<Ref<DropdownSelectData>>& entries);
    optional<int> DrawColumn(int column) const;    // which entry was pressed
    void SaveLastPath();
    void LoadLastPath();
    string PathOf(int column, const string& name) const;
    List<Ref<DropdownSelectData>> openDropdownActItems;
    List<string> lastPath;
    Action<> onSelectAction;
    string search;
    bool isOpen = false;
};

/// Shortens paths to what tells them apart.
struct PathTool {
    static void ShortenPath(const List<Ref<DropdownSelectData>>& items);
    static List<string> Shortened(const List<string>& paths);
};
