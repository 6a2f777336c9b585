/*
 * Fills a building's recipe list and turns a drag across its slots into orders for production.
 * Pressing an unlocked recipe stores its id in InputControlModule, which also holds the slots
 * collected on the way; releasing it reads those slots, clears them and starts production in the
 * selected building. Production may first stop at a reminder about helpers, and at a window for
 * missing goods if nothing could be started. While an id is stored, a separate picture of the
 * product follows the finger.
 */
#include "production/views/ProduceDrawSelectUI.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingTypes.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "items/RequiredItemWindow.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/TownHallModule.h"
#include "production/views/CombineTipsUI.h"
#include "production/views/CombineViewUI.h"
#include "progress/OrderModule.h"
#include "progress/TimeModule.h"
#include "scene/CameraModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "town/links/SceneBuildLinkModule.h"
#include "ui/AlertWindow.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/PageIndexSelectUI.h"
#include "ui/widgets/TimeCountdownUI.h"

// The members in brackets may be left unset; the code below tests for them before use.
DESCRIBE(BaseProduceDrawSelectItemUI, BaseViewDrawSelectItemUI, unlockGo, panel, (taskTip), needUnlock, unlockText, (needTime),
    (stuffs));
DESCRIBE(ProduceDrawSelectItemUI, BaseProduceDrawSelectItemUI);
DESCRIBE(ProduceDrawSelectUI, BasePageSelectUIAT, (pageIndexSelectUI));
DESCRIBE(CombineItemUsingUI, BaseActiveEffectUI, itemImage);

// ---- an item of the list

void BaseProduceDrawSelectItemUI::OnLoadData() {
    BaseViewDrawSelectItemUI::OnLoadData();
    const auto recipe = BuildingObject_CombineCfg::RowOf(CombineId());
    useingItemId = recipe->GetFirstPropsId();
    const int stock = SLGModule->GetItemCount(useingItemId);
    // With none in stock the number is left blank instead of showing a 0.
    SetData(stock > 0 ? Format("{0}", stock) : string(), recipe->GetProductionIcon());
    // A recipe with unlock level 5 is locked at level 4 and open at level 5.
    const bool isLocked = PlayerModule->GetLevel() < recipe->UnlockLevel;
    unlockGo->SetActive(isLocked);
    panel->SetActive(!isLocked);
    needUnlock->sprite = recipe->GetProductionIcon();
    if (isLocked)
        unlockText->ChangeText(LocalizationManager::Instance()->CheckLocalizationReplace(
            "{unlockLevel}级解锁", "UI_ProduceDraw_Unlock", "{unlockLevel}", Text(recipe->UnlockLevel)));
    if (needTime) needTime->SetTimeRemainderTime(recipe->GetNeedTimeS());
    // Prefabs without a list of materials, such as those of seeds, have no parent here.
    if (stuffs.parent) {
        stuffs.parent->SetActive(!isLocked);
        stuffs.SetDatas(recipe->GetStuffList());
    }
    Interactable(!isLocked);
    if (taskTip)
        taskTip->SetActive(OrderModule->HasNeedOrderItem(useingItemId) || SceneBuildLinkModule->HasNeedShipItem(useingItemId));
}
void BaseProduceDrawSelectItemUI::OnPointerDownHandle(Ref<PointerEvent> event) {
    BaseViewDrawSelectItemUI::OnPointerDownHandle(event);
    // No test for the lock here, so a locked entry still explains itself when it is pressed.
    if (auto tips = CombineTipsUI::Instance()) tips->ShowTips(CombineId(), entity);
}
void BaseProduceDrawSelectItemUI::OnBeginDragHandle(Ref<PointerEvent> event) {
    BaseViewDrawSelectItemUI::OnBeginDragHandle(event);
    if (auto tips = CombineTipsUI::Instance()) tips->CloseTips();
}
void BaseProduceDrawSelectItemUI::OnDisable() {
    BaseViewDrawSelectItemUI::OnDisable();
    // OnDisableUnCloseTip lets a subclass leave the tips open when its entry goes away.
    if (auto tips = CombineTipsUI::Instance(); tips && !OnDisableUnCloseTip()) tips->CloseTips();
}

// ---- a recipe

void ProduceDrawSelectItemUI::OnPointerDownHandle(Ref<PointerEvent> event) {
    BaseProduceDrawSelectItemUI::OnPointerDownHandle(event);
    // A locked recipe gets this far and shows its tips, but it must not become the one being
    // drawn.
    if (!Interactable()) return;
    InputControlModule->SetProduceDrawing(CombineId());
    // Outside the mask the icon stays visible when it is dragged beyond the edge of the list;
    // releasing it puts the mask back.
    imageUI->maskable = false;
}
void ProduceDrawSelectItemUI::OnTriggerOut() {
    BaseProduceDrawSelectItemUI::OnTriggerOut();
    imageUI->entity->localScale = Vector3(1.2f);
}
void ProduceDrawSelectItemUI::OnDisable() {
    BaseProduceDrawSelectItemUI::OnDisable();
    // An entry disabled in the middle of a drag may get no release, so the drawn recipe and the
    // collected slots are dropped here too.
    InputControlModule->SetProduceDrawing({});
    InputControlModule->ClearCombineSequenceCache();
}
void ProduceDrawSelectItemUI::OnPointerUpHandle(Ref<PointerEvent> event) {
    BaseProduceDrawSelectItemUI::OnPointerUpHandle(event);
    imageUI->maskable = true;
    imageUI->entity->localScale = Vector3(1);
    InputControlModule->SetProduceDrawing({});
    // The two lists run in parallel: combineIds[i] is to be made in slots[i].
    List<string> combineIds;
    List<int> slots;
    for (auto& [slot, combineId] : InputControlModule->GetCombineSequenceCacheDict()) {
        combineIds.Add(combineId);
        slots.Add(Cast<SequenceSelectItemUI>(slot)->GetIData<SequenceSelectData>()->slotIndex);
    }
    // Cleared after copying and before the exits below, so that the next drag starts with no slots
    // whatever happens here.
    InputControlModule->ClearCombineSequenceCache();
    auto building = InputControlModule->GetSelectingCellObject_UI();
    if (!building) return LogError("没有选中建筑物");
    if (!slots.IsEmpty()) Produce(combineIds, slots, building);
}

void ProduceDrawSelectItemUI::Produce(const List<string>& combineIds, const List<int>& slots, const Ref<CellObject>& building) {
    static constexpr const char* Reminder = "CheckAddProduceSequence";
    const string uid = building->GetUId(), id = building->buildingObjectId;
    const bool hasTownHall = PlayerModule->IsBuildingCompleteById(BuildingObjectId::TownHall);
    // The reminder comes only if the town hall is complete, there are units, none of them is
    // assigned to this building and the reminder is not switched off. Otherwise production starts
    // at once.
    if (!hasTownHall || TownHallModule->GetUnitList().IsEmpty() || !TimeModule->IsShowAlertTips(Reminder) ||
        !TownHallModule->GetSlotUnitList(id).IsEmpty())
        return CheckAddProduceSequence(combineIds, slots, uid);
    // Confirming leads to the town hall and starts nothing; cancelling goes on with production.
    // Both actions hold copies, because they run after this method has returned.
    AlertWindow::Show({.content = "还没有伙伴协助这次生产，去镇公所安排一下吧？",
        .buttonType = AlertButtonType::confirmAndCancel,
        .confirmAction = {this,
            [id] {
        TimeModule->SetAlertTipsShow(Reminder);    // whatever he chooses there, next time he wants to work
        InputControlModule->JumpToBuildingObject(BuildingObjectId::TownHall);
        InputControlModule->AddLastBuildingObjectId(id);
    }},
        .cancleAction = {this, [this, combineIds, slots, uid] { CheckAddProduceSequence(combineIds, slots, uid); }},
        .tipKey = Reminder});
}

void ProduceDrawSelectItemUI::CheckAddProduceSequence(
    const List<string>& combineIds, const List<int>& slots, const string& buildingUId) {
    // Called once now and perhaps again from the window, hence the copies of the ids, slots and
    // building.
    const auto produce = [=] {
        List<List<string>> units;
        return ModuleControl::SLGModule->AddProduceSequenceDatas(buildingUId, combineIds, slots, units);
    };
    const int missing = produce();
    if (auto tips = CombineTipsUI::Instance()) tips->CloseTips();
    // One started slot is enough to skip the window: with three slots a result of 2 ends here, and
    // only 3 goes on.
    if (missing < slots.Count()) return;

    List<Ref<ItemCount>> costs;
    // A recipe drawn over two slots adds its materials twice, so the window asks for enough for
    // both.
    for (auto& combineId : combineIds) costs.AddRange(BuildingObject_CombineCfg::RowOf(combineId)->GetStuffList());
    auto data = New<RequiredItemOpenData>();
    data->needProp = ItemModule->GetMissing(costs);
    // Bound to no owner, so the second try does not hang on this list entry.
    data->triggerBuyAllOrOnlyOne = {nullptr, [produce] { produce(); }};
    RequiredItemWindow::Instance()->Show(data);
}

// ---- the list

void ProduceDrawSelectUI::OpenCombines(const List<string>& combineIds) {
    OpenEach(combineIds, [](auto& combineId, auto& entry) { entry->combineId = combineId; });
}
void ProduceDrawSelectUI::OnSetDataCompleteHandle() {
    PageSelectUIAT::OnSetDataCompleteHandle();
    if (!pageIndexSelectUI) return;
    // A single page needs no page marks.
    pageIndexSelectUI->entity->SetActive(MaxPage() > 1);
    pageIndexSelectUI->OpenPages(MaxPage(), {this, &ProduceDrawSelectUI::OnChangPageIndex});
    pageIndexSelectUI->SelectIndex(pageIndex);
}

// ---- under the finger

void CombineItemUsingUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    Listen(InputControlModule->InputControlEvent, InputControlEventName::ChangedUsingCombineItemId,
        {this, &CombineItemUsingUI::UpdateIsActive});
}
bool CombineItemUsingUI::OnUpdateIsActive(bool isOpen) {
    // The stored recipe decides, so the picture goes when a release or a disabled entry empties
    // it.
    return BaseActiveEffectUI::OnUpdateIsActive(isOpen) && InputControlModule->HasProduceDrawing();
}
void CombineItemUsingUI::OnShow() {
    BaseActiveEffectUI::OnShow();
    // The row can be looked up because OnUpdateIsActive has made sure that a recipe is being
    // drawn.
    itemImage->sprite = BuildingObject_CombineCfg::RowOf(InputControlModule->GetProduceDrawing())->GetProductionIcon();
}
void CombineItemUsingUI::Update() {
    // The finger is given in screen coordinates and has to be converted to those of the UI.
    if (isOpen) itemImage->entity->Position(CameraModule->ScreenToUIPoint(InputControlModule->GetScreenInputPosition()));
}
