#include "config/items/ItemCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "items/ItemModule.h"
#include "localization/RichTagManager.h"
#include "online/LCClassName.h"
#include "player/PlayerModule.h"

NAMES(DataClass_UserData, IslandName);

/// Which table, and what of it: "ItemName#1101".
struct RichTag_LoadDataParam : BaseKeyData {
    string dataClass, dataKey;
};
DESCRIBE(RichTag_LoadDataParam, BaseKeyData, dataClass, dataKey);

/// Puts the player's name, or that of an item, into a text: <LoadData=UserData#IslandName>. What he can't make yet
/// stays a secret.
struct RichTag_LoadData : BaseRichTagData, ModuleControl {
    string OnGetResult(const string&, const string& parameter) override {
        string plain = parameter;
        if (plain.starts_with('"')) {
            while (plain.starts_with('"')) plain.erase(0, 1);
            while (plain.ends_with('"')) plain.pop_back();
        }
        RichTag_LoadDataParam wanted;
        wanted.Init(plain);
        if (wanted.dataClass == LCClassName::UserData && wanted.dataKey == DataClass_UserData::IslandName)
            return PlayerModule->GetPlayerName();
        if (wanted.dataClass != "ItemName") return plain;
        const int level = BuildingObject_CombineCfg::Instance()->GetUnlockLevel(wanted.dataKey);
        return level > PlayerModule->GetLevel() ? "???" : ItemModule->GetItemName(wanted.dataKey);
    }
};
DESCRIBE(RichTag_LoadData, BaseRichTagData);
