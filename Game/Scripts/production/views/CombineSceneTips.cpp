/*
 * Shows the finished products of a building as icons and harvests them at a tap. SetData reduces
 * the ready slots to one icon per recipe; OnClick goes through those recipes, harvests their slots
 * and shows a tip for what was gained. Harvesting stops altogether at the first slot that is
 * refused.
 */
#include "production/views/CombineSceneTips.h"
#include "config/KeyRecords.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingTypes.h"
#include "graphics/Sprite.h"
#include "production/SLGModule.h"
#include "scene/CameraModule.h"
#include "town/build/InputControlModule.h"
#include "tweens/Tweeners.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/TipsModule.h"

DESCRIBE(CombineSceneTipsItem, BaseObject, icon, (tweenScale));
DESCRIBE(CombineSceneTipsUI, BaseObject, product, products, (tweenScale), OnClick);

void CombineSceneTipsItem::SetData(const string& combineId) {
    icon->sprite = BuildingObject_CombineCfg::RowOf(combineId)->GetProductionIcon();
}
void CombineSceneTipsItem::PlayTweenEffect(bool forward) {
    if (tweenScale) tweenScale->Play(forward);
}

void CombineSceneTipsUI::SetData(const Ref<CombineSceneTipsData>& data) {
    if (!data) return;
    combineData = data;
    combineIds.Clear();
    for (auto& slot : SLGModule->GetProduceSequenceDatas(data->buildingUId))
        if (slot->IsReady()) combineIds.AddOnce(slot->combineId);
    // Slots A, B, A give the list A, B and so the icons B, A.
    std::reverse(combineIds.begin(), combineIds.end());
    // The pattern and parent must be known before SetDatas creates icons from them.
    iconUIContainer.Template(product);
    iconUIContainer.Parent(products);
    iconUIContainer.SetDatas(combineIds);
}

void CombineSceneTipsUI::OnClick() {
    const string building = combineData->buildingUId;
    const auto waiting = combineIds;    // each harvest shows anew what is left
    // Read before the first harvest, since refreshing the icons could move or remove them.
    const auto places = iconUIContainer.Objects().Select([](auto& icon) { return icon->entity->Position(); });
    // Marks the whole loop as one harvest; every way out of the loop reaches the reset below.
    InputControlModule->SetIsHarvestSequence(true);
    for (int i = 0; i < waiting.Count(); ++i) {
        const string& combineId = waiting[i];
        const auto slots = SLGModule->GetProduceSequenceDatas(building).Where(
            [&](auto& slot) { return slot->isComplete && slot->combineId == combineId; });
        // Falls back to the building's own tip when there is no icon for this recipe.
        const Vector3 place = i < places.Count() ? places[i] : entity->Position();
        int taken = 0;
        for (auto& slot : slots) {
            if (!SLGModule->HarvestProduce(building, slot->slotIndex, nullptr)) break;
            ++taken;
        }
        for (auto& product : BuildingObject_CombineCfg::RowOf(combineId)->Production) {
            if (taken == 0) break;
            // One tip per product for all slots together: a count of 2 from 3 slots shows 6.
            TipsModule->ShowGetItemTips(
                ItemCount::Of(product->ItemId, product->Count * taken), CameraModule->WorldToScreenPoint(place));
            SLGModule->CombineSceneTipsUIClickedPosCache.push_back(place);
        }
        // Leaves the remaining recipes untouched as well.
        if (taken < slots.Count()) break;    // no room for more
    }
    InputControlModule->SetIsHarvestSequence(false);
}
void CombineSceneTipsUI::PlayEffectReverse() {
    if (tweenScale) tweenScale->PlayReverse();
}
