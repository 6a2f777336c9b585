/*
 * Ties an item id to the tool that it stands for on the board, and declares the entry and the list
 * that show such tools.
 */
#pragma once
#include "minigames/match/MatchThreeGridData.h"
#include "modules/ModuleControl.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/lists/GameSelectUIAT.h"

struct MatchThreeToolItemUIData : SelectItemData {
    Ref<Sprite> Icon() const;
    MatchThreeToolType GetToolType() const;
    string toolItemId;
};
/// A hammer, a bomb or gloves, and how many there are.
struct MatchThreeToolItemUI : PlaySelectItemUIAT<MatchThreeToolItemUIData>, ModuleControl {
    void OnEnable() override;
    void OnLoadData() override;
    void OnLockIconDown();
    void OnLockIconUp();
    void SetSelectTip(bool isChosen);
    // The icon itself is the state: this holds what OnLoadData set last.
    bool Lock() const { return lockIcon->IsActive(); }
    bool NoItem() const { return Count() == 0; }
    int Count() const;

    Ref<Entity> lockIcon, unUseable;
    Ref<VokPlayTween> selectTip;
    int unlickAtLevel = 0;    // so many walks are open before
private:
    // Events come for all items and perhaps before there is data, so both are checked first.
    void OnPropChanged(const string& itemId) {
        if (IData && itemId == IData->toolItemId) ShowCount();
    }
    void ShowCount();
};
struct MatchThreeToolItemSelectUI : GameSelectUIAT<MatchThreeToolItemUI, MatchThreeToolItemUIData> {};
