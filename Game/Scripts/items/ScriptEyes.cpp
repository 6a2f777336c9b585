// What scripted play can ask of the player's things: expect item 5001 = 480
#include "items/ItemModule.h"
#include "player/PlayerModule.h"
#include "script/Script.h"
#include "ui/Graphic.h"
#include "views/hud/TownInfoUI.h"

static const ScriptEye item("item", [](const string& id) -> Value { return ModuleControl::ItemModule->GetItemCount(id); });
/// The experience that the town's bar shows: expect bar = 4. And how far it is ahead of the record: expect bar ahead = 0
static const ScriptEye bar("bar", [](const string& what) -> Value {
    const auto info = FindInScene<UserInfo_SceneUI>(true);
    const auto& player = ModuleControl::PlayerModule;
    return info ? RoundToInt(info->expImage->fill * float(player->GetLevelUpNeedExp())) - (what == "ahead" ? player->GetExp() : 0)
                : -1;
});
