/*
 * Sorts the encounters by type once the table is read, so that a type and a place lead back to one
 * row, and loads the picture of a type.
 */
#include "config/minigames/AdventureEventItemCfg.h"
#include "graphics/Sprite.h"
#include "minigames/adventure/AdventureDiskData.h"

DESCRIBE(AdventureEventItemVO, Object, ID, AdventureType, UnlockLevels, MaxTriggerCount, Title, Desc, Options_A, Options_B,
    Desc_A, Desc_B, Subsequent_A, Subsequent_B, Reward_A, Reward_B);
DESCRIBE(AdventureEventItemCfg, BaseConfig);
DESCRIBE(BaseAdventureInfoVO, Object, ID, AdventureType, Icon);
DESCRIBE(BaseAdventureInfoCfg, BaseConfig);

void AdventureEventItemCfg::OnParserEndHandle() {
    adventureEvent.Clear();
    // Table order is kept within a type: of the rows Cave, Well, Cave the last gets place 1 among
    // the caves.
    for (auto& event : ConfigList()) adventureEvent[event->AdventureType].Add(event);
}
Ref<AdventureEventItemVO> AdventureEventItemCfg::GetAdventureEventItemVO(const AdventureEventItemData& event) const {
    return adventureEvent.At(event.adventureType)[event.adventureEventID];
}

Ref<Sprite> BaseAdventureInfoCfg::GetIcon(const string& id) { return Load<Sprite>("Icon/Adventure/" + GetData(id)->Icon); }
