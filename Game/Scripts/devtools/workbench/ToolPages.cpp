#include "devtools/workbench/ToolPages.h"
#include "ui/lists/ChosenLook.h"

DESCRIBE(ToolPages, BaseObject, doors, place, first, ShowPage);

void ToolPages::OnStart() {
    BaseObject::OnStart();
    ShowPage(first);
}
/// Back from another page of the gallery: what was hidden has put its things away, so it begins anew.
void ToolPages::OnEnable() {
    BaseObject::OnEnable();
    if (page) ShowPage(first);
}
void ToolPages::ShowPage(string name) {
    first = name;
    for (auto& door : doors->Children()) door->GetComponent<ChosenLook>()->Show(door->name == name);
    if (page) page->DestroyNow();    // what it has changed outside is whole again before the next one begins
    page = Instantiate(LoadTemplate("UI/Gallery/" + name), place);
}
