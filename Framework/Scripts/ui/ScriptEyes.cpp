// What scripted play sees of views and windows: expect view = MainMenuView, expect window = none
#include "frame/Visitor.h"
#include "resources/Resources.h"
#include "resources/Template.h"
#include "script/Diary.h"
#include "script/Script.h"
#include "ui/WindowManager.h"

// Gives the class name of the current view, or an empty Value while there is no view manager or no
// current view.
static const ScriptEye view("view", [](const string&) -> Value {
    auto current = Visitor::View ? Visitor::View->CurrentView() : nullptr;
    return current ? Value(ClassOf(current).name) : Value();
});
// Only the top window is named; a script can't tell from this what lies below it.
static const ScriptEye window("window", [](const string&) -> Value {
    auto top = Visitor::Window ? Visitor::Window->TopWindow() : nullptr;
    return top ? Value(ClassOf(top).name) : Value();
});
// The names come from the template files, not from open windows: UI/Window/Shop.xml is listed as
// Shop if HasWholeTemplate accepts it.
static const DiaryKind windows("window", [] {
    return FilesBelow("UI/Window", ".xml").Where([](auto& path) { return HasWholeTemplate(path); }).Select([](auto& path) {
        return std::filesystem::path(path).stem().string();
    });
});
