#include "production/views/ProduceDrawSelectUI.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "graphics/Sprite.h"
#include "items/RequiredItemWindow.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/TownHallModule.h"
#include "production/views/CombineTipsUI.h"
#include "production/views/CombineViewUI.h"
#include "progress/TimeModule.h"
#include "scene/CameraModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/PageIndexSelectUI.h"

DESCRIBE(BaseProduceDrawSelectItemUI, BaseViewDrawSelectItemUI, unlockGo, panel, (taskTip), needUnlock, unlockText);
DESCRIBE(ProduceDrawSelectItemUI, BaseProduceDrawSelectItemUI);
DESCRIBE(ProduceDrawSelectUI, BasePageSelectUIAT, (pageIndexSelectUI));
DESCRIBE(CombineItemUsingUI, BaseActiveEffectUI, itemImage);

static Ref<BuildingObject_CombineVO> Recipe(const string& combineId) { return BuildingObject_CombineCfg::Instance()->GetData(combineId); }

// ---- an item of the list

void BaseProduceDrawSelectItemUI::OnLoadData() {
    BaseViewDrawSelectItemUI::OnLoadData();
    const auto recipe = Recipe(CombineId());
    useingItemId = recipe->GetFirstPropsId();
    const int stock = SLGModule->GetItemCount(useingItemId);
    SetData(stock > 0 ? Format("{0}", stock) : string(), recipe->GetProductionIcon());
    const bool isLocked = PlayerModule->GetLevel() < recipe->UnlockLevel;
    unlockGo->SetActive(isLocked);
    panel->SetActive(!isLocked);
    needUnlock->sprite = recipe->GetProductionIcon();
    if (isLocked) unlockText->ChangeText(Format("{0}{1}", recipe->UnlockLevel, LocalizationManager::Instance()->CheckLocalization("级解锁", "UI_ProduceDraw_Unlock")));
    Interactable(!isLocked);
    if (taskTip) taskTip->SetActive(false);          // no order and no ship asks for anything yet
}
void BaseProduceDrawSelectItemUI::OnPointerDownHandle(Ref<PointerEvent> event) {
    BaseViewDrawSelectItemUI::OnPointerDownHandle(event);
    if (auto tips = CombineTipsUI::Instance()) tips->ShowTips(CombineId(), entity);
}
void BaseProduceDrawSelectItemUI::OnBeginDragHandle(Ref<PointerEvent> event) {
    BaseViewDrawSelectItemUI::OnBeginDragHandle(event);
    if (auto tips = CombineTipsUI::Instance()) tips->CloseTips();
}
void BaseProduceDrawSelectItemUI::OnDisable() {
    BaseViewDrawSelectItemUI::OnDisable();
    if (auto tips = CombineTipsUI::Instance(); tips && !OnDisableUnCloseTip()) tips->CloseTips();
}

// ---- a recipe

void ProduceDrawSelectItemUI::OnPointerDownHandle(Ref<PointerEvent> event) {
    BaseProduceDrawSelectItemUI::OnPointerDownHandle(event);
    if (Interactable()) InputControlModule->SetProduceDrawing(CombineId());
}
void ProduceDrawSelectItemUI::OnTriggerOut() {
    BaseProduceDrawSelectItemUI::OnTriggerOut();
    imageUI->entity->localScale = Vector3(1.2f);
}
void ProduceDrawSelectItemUI::OnDisable() {
    BaseProduceDrawSelectItemUI::OnDisable();
    InputControlModule->SetProduceDrawing({});
}
void ProduceDrawSelectItemUI::OnPointerUpHandle(Ref<PointerEvent> event) {
    BaseProduceDrawSelectItemUI::OnPointerUpHandle(event);
    imageUI->entity->localScale = Vector3(1);
    InputControlModule->SetProduceDrawing({});
    const auto slots = std::exchange(CombineViewUI::SequenceCache(), {});
    auto building = InputControlModule->GetSelectingCellObject_UI();
    if (!building) return LogError("没有选中建筑物");
    if (!slots.IsEmpty()) Produce(slots, building);
}

void ProduceDrawSelectItemUI::Produce(const Slots& slots, const Ref<CellObject>& building) {
    static constexpr const char* Reminder = "CheckAddProduceSequence";
    const bool hasTownHall = PlayerModule->IsBuildingCompleteById(BuildingObjectId::TownHall);
    if (!hasTownHall || TownHallModule->GetUnitList().IsEmpty() || !TimeModule->IsShowAlertTips(Reminder) || !TownHallModule->GetSlotUnitList(building->buildingObjectId).IsEmpty())
        return CheckAddProduceSequence(slots, building);
    AlertWindow::Show({.content = "还没有伙伴协助这次生产，去镇公所安排一下吧？", .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this, [building] {
            InputControlModule->JumpToBuildingObject(BuildingObjectId::TownHall);
            InputControlModule->AddLastBuildingObjectId(building->buildingObjectId);
        }},
        .cancleAction = {this, [this, slots, building] { CheckAddProduceSequence(slots, building); }}, .tipKey = Reminder});
}

void ProduceDrawSelectItemUI::CheckAddProduceSequence(const Slots& slots, const Ref<CellObject>& building) {
    List<string> combineIds;
    List<int> indexes;
    for (auto& [slot, combineId] : slots) {
        combineIds.Add(combineId);
        indexes.Add(slot->GetIData<SequenceSelectData>()->slotIndex);
    }
    const auto produce = [uid = building->GetUId(), combineIds, indexes] {
        List<List<string>> units;
        return ModuleControl::SLGModule->AddProduceSequenceDatas(uid, combineIds, indexes, units);
    };
    const int missing = produce();
    if (auto tips = CombineTipsUI::Instance()) tips->CloseTips();
    if (missing < slots.Count()) return;

    auto data = New<RequiredItemOpenData>();
    for (auto& combineId : combineIds)
        for (auto& stuff : Recipe(combineId)->GetStuffList()) {
            if (auto known = data->needProp.Find([&](auto& one) { return one->ItemId == stuff->ItemId; })) known->Count += stuff->Count;
            else data->needProp.Add(ItemCount::Of(stuff->ItemId, std::max(stuff->Count - SLGModule->GetItemCount(stuff->ItemId), 0)));
        }
    data->hideShowEnough = true;
    data->triggerBuyAllOrOnlyOne = {nullptr, [produce] { produce(); }};
    RequiredItemWindow::Instance()->Show(data);
}

// ---- the list

void ProduceDrawSelectUI::OpenCombines(const List<string>& combineIds) {
    Open(combineIds.Select([](auto& combineId) {
        auto data = New<ProduceDrawSelectData>();
        data->combineId = combineId;
        return data;
    }));
}
void ProduceDrawSelectUI::OnSetDataCompleteHandle() {
    PageSelectUIAT::OnSetDataCompleteHandle();
    if (!pageIndexSelectUI) return;
    pageIndexSelectUI->entity->SetActive(MaxPage() > 1);
    pageIndexSelectUI->OpenPages(MaxPage(), {this, &ProduceDrawSelectUI::OnChangPageIndex});
    pageIndexSelectUI->SelectIndex(pageIndex);
}

// ---- under the finger

void CombineItemUsingUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::ChangedUsingCombineItemId, {this, &CombineItemUsingUI::UpdateIsActive});
}
bool CombineItemUsingUI::OnUpdateIsActive(bool isOpen) { return BaseActiveEffectUI::OnUpdateIsActive(isOpen) && InputControlModule->HasProduceDrawing(); }
void CombineItemUsingUI::OnShow() {
    BaseActiveEffectUI::OnShow();
    itemImage->sprite = Recipe(InputControlModule->GetProduceDrawing())->GetProductionIcon();
}
void CombineItemUsingUI::Update() { if (isOpen) itemImage->entity->Position(CameraModule->ScreenToUIPoint(InputControlModule->GetScreenInputPosition())); }
