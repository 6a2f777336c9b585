/*
 * Writes costs and the needed cosiness in red or green, depending on whether the player has
 * enough. Both windows let their base class fill things in first and then replace the text of a
 * label.
 */
#include "town/build/RepairBridgesWindow.h"
#include "config/items/ItemCfg.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(RepairBridgesPropAlertSelectItemUI, PropAlertSelectItemUI);
DESCRIBE(RepairBridgesWindow, CleanObstacleWindow);

// Having exactly enough counts as enough: 3 of 3 is green, 2 of 3 red.
static string Judged(int have, int need, const string& text) {
    return Format("<color={0}>{1}</color>", have < need ? "#ed5a5a" : "#3aca47", text);
}

void RepairBridgesPropAlertSelectItemUI::OnLoadData() {
    PropAlertSelectItemUI::OnLoadData();
    if (auto cost = GetIData<PropAlertSelectData>())
        countText->ChangeText(GetCountText(cost->itemId, cost->needCount, cost->showCoinStorage));
}
// The order of the cases matters: a coin price of 0 reads as free even when the storage is to be
// shown. Other coin prices without storage show the price alone, and the rest reads as have/need.
string RepairBridgesPropAlertSelectItemUI::GetCountText(const string& itemId, int needCount, bool showCoinStorage) {
    const int have = ModuleControl::SLGModule->GetItemCount(itemId);
    if (itemId == ItemId::Coin && needCount == 0)
        return Judged(have, 0, LocalizationManager::Instance()->CheckLocalization("免费", "UI_BuildingSelect_Free"));
    if (itemId == ItemId::Coin && !showCoinStorage) return Judged(have, needCount, Text(needCount));
    return Format("{0}/{1}", Judged(have, needCount, Text(have)), needCount);
}

void RepairBridgesWindow::OnShowing(Ref<IUIParam> param) {
    CleanObstacleWindow::OnShowing(param);
    // The label shows the needed value, and its colour tells whether the island reaches it.
    // Without obstacleParam it stays as it was.
    if (obstacleParam)
        Get<LocalizationLabel>("needlivabilityLabel")
            ->ChangeText(
                Judged(PlayerModule->GetLivability(), obstacleParam->needLivability, Text(obstacleParam->needLivability)));
}
