/*
 * Shows one tool of the match-three window with its picture, its count and its lock. OnLoadData
 * fills it from IData, and afterwards PropChanged events keep the count up to date.
 */
#include "minigames/match/MatchThreeToolItemUI.h"
#include "config/items/ItemCfg.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "minigames/MiniGameModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/messages/PropDowningTip.h"

DESCRIBE(MatchThreeToolItemUI, PlaySelectItemUI, lockIcon, unUseable, selectTip, unlickAtLevel, OnLockIconDown, OnLockIconUp);
DESCRIBE(MatchThreeToolItemSelectUI, BaseGameSelectUIAT);

Ref<Sprite> MatchThreeToolItemUIData::Icon() const { return ItemCfg::Instance()->GetData(toolItemId)->GetIcon(); }
// An item that is none of the three gives None.
MatchThreeToolType MatchThreeToolItemUIData::GetToolType() const {
    return toolItemId == ItemId::Hammer      ? MatchThreeToolType::RemoveOneGrid
           : toolItemId == ItemId::CrossBomb ? MatchThreeToolType::RemoveCrossGrid
           : toolItemId == ItemId::Gloves    ? MatchThreeToolType::ChangeGridPosition
                                             : MatchThreeToolType::None;
}

void MatchThreeToolItemUI::OnEnable() {
    PlaySelectItemUI::OnEnable();
    Listen(ItemModule->ItemEventCenter, ItemEventName::PropChanged, {this, &MatchThreeToolItemUI::OnPropChanged});
}
void MatchThreeToolItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    SetData(IData->Icon());
    // Equal is still locked: with unlickAtLevel at 3 the tool opens when UnlockLevelCount gives 4.
    lockIcon->SetActive(unlickAtLevel >= MiniGameModule->UnlockLevelCount());
    ShowCount();
}
int MatchThreeToolItemUI::Count() const { return ItemModule->GetItemCount(IData->toolItemId); }
// Also runs on each change of this item, so unUseable comes and goes with the last one.
void MatchThreeToolItemUI::ShowCount() {
    SetData(Format("<color=#37B045>{0}</color>", Count()));
    unUseable->SetActive(NoItem());
}
void MatchThreeToolItemUI::SetSelectTip(bool isChosen) { selectTip->Play(isChosen); }
// The tip stays while the finger is down; OnLockIconUp closes it.
void MatchThreeToolItemUI::OnLockIconDown() {
    PropDowningTip::Instance()->ShowTip(Format(Localized("通过{0}个关卡后即可解锁"), unlickAtLevel), {}, entity->Position());
}
void MatchThreeToolItemUI::OnLockIconUp() { PropDowningTip::Instance()->CloseTip(); }
