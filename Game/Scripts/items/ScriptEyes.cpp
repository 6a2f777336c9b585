// What scripted play can ask of the player's things: expect item 5001 = 480
#include "items/ItemModule.h"
#include "script/Script.h"

static const ScriptEye item("item", [](const string& id) -> Value { return ModuleControl::ItemModule->GetItemCount(id); });
