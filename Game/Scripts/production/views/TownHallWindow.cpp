/*
 * Fills the town hall's list of workshops, the helper slots inside each one, and a detail view of
 * what the helpers add to production. The entries carry little more than ids or slot data, and
 * each item looks up the rest in the modules and config tables when it loads. A tap on an open
 * slot leads to the animal selection window, whose answer goes back to TownHallModule rather than
 * into the item. Workshop items listen to that module's events, so a changed group or a newly
 * opened slot reaches them from there.
 */
#include "production/views/TownHallWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "animals/StarInfo.h"
#include "config/animals/AnimalStarLevelUpCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/town/BuildingObject_CombineCfg.h"
#include "config/town/BuildingObject_UnlockCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "player/PlayerModule.h"
#include "production/SLGModule.h"
#include "production/views/UnitWorkStateUI.h"
#include "town/build/InputControlModule.h"
#include "town/build/JumpTo.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/messages/BaseMessage.h"
#include "ui/widgets/PageIndexSelectUI.h"

// The two names in parentheses, notUnitActive and bg, are the ones tested for null before use; the
// others are used without a test.
DESCRIBE(TownHallUnitSelectItemUI, PlaySelectItemUI, unlockActive, lockActive, hasUnitActive, (notUnitActive),
    unlockSlotLivability, unitWorkStateUI, (bg));
DESCRIBE(TownHallUnitSelectUI, BasePageSelectUIAT);
DESCRIBE(TownHallBuildingSelectItemUI, PlaySelectItemUI, unitSelectUI, workingNumberUnlockTips, workingNumberTransform,
    unlockWorkingNumberColor, lockWorkingNumberColor, productPreview, nothingMade, pageIndexSelectUI, tagIcon,
    ClickEfficiencyDetail, ClickWorkingNumber, ClickProductPreview);
DESCRIBE(TownHallBuildingSelectUI, BaseGameSelectUIAT);
DESCRIBE(TownHallUI, BaseObject, buildingSelectUI);
DESCRIBE(TownHallAnimalInfoSelectItemUI, PlaySelectItemUI, talentName, talentDesc, addStack, produceLabel, scrollbar, starInfo,
    ClickAnimalInfo);
DESCRIBE(TownHallAnimalInfoSelectUI, BaseGameSelectUIAT);
DESCRIBE(TownHallBuildingInfoUI, BaseObject, title, addStack, buildingIcon, animalInfoSelectUI, notObjectShow);

static Ref<BuildingObjectSceneInfoVO> InfoOf(const string& buildingId) {
    return BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId);
}
static Ref<BuildingObject_TownHallVO> HelpOf(const string& buildingId) {
    return BuildingObject_TownHallCfg::Instance()->GetData(buildingId);
}

// ---- a place

string TownHallUnitSelectItemUI::Comfort() const {
    // The slot's index is also the index of its threshold: with thresholds 10 and 20, slot 1 gives
    // "20", while slot 2 is past the end, logs an error and gives an empty string.
    const auto opens = HelpOf(IData->slotData->buildingId)->UnlockSlotLivability;
    if (IData->slotData->index < opens.Count()) return Format("{0}", opens[IData->slotData->index]);
    LogError("buildingObjectTownHallVo.UnlockSlotLivability==null {0}", IData->slotData->buildingId);
    return {};
}
void TownHallUnitSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto& slot = IData->slotData;
    const bool isTaken = !slot->unitId.empty();
    unlockActive->SetActive(slot->IsUnlock);
    lockActive->SetActive(!slot->IsUnlock);
    hasUnitActive->SetActive(isTaken);
    if (notUnitActive) notUnitActive->SetActive(!isTaken);
    // Asked for locked slots only, so an open slot with no threshold of its own logs no error
    // here.
    if (!slot->IsUnlock) unlockSlotLivability->ChangeText(Comfort());
    // A taken slot can still yield no animal data. The icon and rarity colour need only the unit
    // id, but the work state is hidden unless the data is there.
    const auto animal = isTaken ? AnimalModule->GetAnimalData(slot->unitId) : nullptr;
    unitWorkStateUI->entity->SetActive(bool(animal));
    if (isTaken) SetData(AnimalModule->GetSceneUnitVO(slot->unitId)->GetIcon());
    if (isTaken && bg) bg->color = AnimalModule->GetRarityColor(slot->unitId);
    if (animal) unitWorkStateUI->SetUnitWorkState(animal);
}
void TownHallUnitSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    if (IData->slotData->IsUnlock) ChooseHelpers();
    else TopMiddleMessage::Show(Format(Localized("{0}宜居度解锁"), Comfort()));
}

/// Who is free comes first, then who is good at it, then who has the most strength.
void TownHallUnitSelectItemUI::ChooseHelpers() {
    const string building = IData->slotData->buildingId;
    TownHallModule->ClearSelectCache();
    TownHallModule->CheckAllVitality();
    const auto group = TownHallModule->GetSlotUnitList(building);
    // Leaves out those already in the group, because the two lists are joined below and a helper
    // would otherwise appear twice.
    auto others = TownHallModule->GetUnitList().Where([&](auto& unit) { return !group.Contains(unit); });
    // Tuples compare from left to right and false sorts before true; the minus signs put higher
    // values first. A free animal with talent 2 and strength 50 comes before a free one with
    // talent 1 and strength 90, and both come before a busy one with talent 5.
    others.SortBy([&](auto& unit) {
        return std::tuple(!TownHallModule->GetWorkingBuildingId(unit).empty(),
            -TownHallModule->GetAnimalTalentLevelByBuilding(unit, building), -ToInt(TownHallModule->GetAnimalVitality(unit)));
    });
    auto param = New<AnimalGroupSelectWindowParam>();
    param->selectCount = TownHallModule->GetUnlockSlotCount(building);
    param->startSelectingIndex = IData->slotData->index;    // on a later page, too
    // The present group keeps its own order at the head of the list; only the others were sorted.
    param->groupUnitList = param->unitList = group;
    param->unitList.AddRange(others);
    param->buildingId = building;
    param->attributeShowType = AnimalAttributeType::Produce;
    // Runs after this method has returned, so it holds its own copy of the building id and nothing
    // of the slot item, which may be showing other data by then.
    param->onSelect = {
        nullptr, [building](List<string> units) { ModuleControl::TownHallModule->SetSlotUnitList(building, units); }};
    AnimalGroupSelectWindow::ShowWindow(param);
}

// ---- a workshop

void TownHallBuildingSelectItemUI::OnEnable() {
    PlaySelectItemUIAT::OnEnable();
    Listen(TownHallModule->TownHallEvent, TownHallEventName::SetSlotUnitList, {this, &TownHallBuildingSelectItemUI::OnChanged});
    // This event hands over the slot rather than a building id, so the id is taken out here and
    // both events end in the same handler.
    Listen(TownHallModule->TownHallEvent, TownHallEventName::UnlockSlot,
        {this, [this](Ref<TownHallBuildingSlotData> slot) { OnChanged(slot->buildingId); }});
}
void TownHallBuildingSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const string& building = IData->buildingId;
    const auto info = InfoOf(building);
    SetData(info->BuildingName);
    SetData(info->GetIcon());
    tagIcon->sprite = info->TagData()->GetUpperTagIcon();
    // With 2 working places open and 4 markers, markers 0 and 1 get the open colour, 2 and 3 the
    // locked one.
    const int working = TownHallModule->GetUnlockWorkingNumber(building);
    for (int i = 0; i < workingNumberUnlockTips.Count(); ++i)
        workingNumberUnlockTips[i]->color = i < working ? unlockWorkingNumberColor : lockWorkingNumberColor;
    List<Ref<TownHallUnitSelectData>> places;
    for (auto& slot : TownHallModule->GetSlotListByBuildingId(building))
        places.Add(New<TownHallUnitSelectData>())->slotData = slot;
    unitSelectUI->Open(places);

    // The limit covers all buildings of this kind together: if the first gives 4 products and the
    // second has 3, only 2 of those are added.
    static constexpr int Most = 6;
    List<Ref<ProductPreviewData>> products;
    // Generic because farm data and production slots both pass through it. Missing or empty
    // entries are skipped and don't count towards the limit.
    const auto add = [&](const auto& made) {
        if (!made || made->IsEmpty() || products.Count() >= Most) return;
        auto product = products.Add(New<ProductPreviewData>());
        product->sprite = BuildingObject_CombineCfg::Instance()->GetData(made->combineId)->GetProductionIcon();
        product->isComplete = made->isComplete;
    };
    for (auto& uid : PlayerModule->GetBuildingObjectUIdList(building)) {
        add(SLGModule->GetFarmData(uid));
        for (auto& slot : SLGModule->GetProduceSequenceDatasBySort(uid)) add(slot);
    }
    productPreview.SetDatas(products);
    nothingMade->SetActive(products.IsEmpty());
    // Read after the places have been opened, as the pages come from them. With a single page the
    // indicator is hidden and given 0 pages; with 3 pages it is shown and given 3.
    const int pages = unitSelectUI->MaxPage();
    pageIndexSelectUI->entity->SetActive(pages > 1);
    pageIndexSelectUI->OpenPages(pages > 1 ? pages : 0, {Weak(this), &TownHallBuildingSelectItemUI::OnPageIndexChanged});
    pageIndexSelectUI->LoopIndex(0);
}
void TownHallBuildingSelectItemUI::ClickEfficiencyDetail() {
    auto param = New<TownHallBuildingInfoWindowParam>();
    param->buildingId = IData->buildingId;
    TownHallBuildingInfoWindow::Instance()->Show(param);
}
// The number already open serves as the index of the next threshold: with 1 open and thresholds 0,
// 20 and 50, the tip names 20. Nothing is shown once the maximum is reached or the thresholds run
// out.
void TownHallBuildingSelectItemUI::ClickWorkingNumber() {
    const int working = TownHallModule->GetUnlockWorkingNumber(IData->buildingId);
    const auto opens = HelpOf(IData->buildingId)->UnlockWorkingLivability;
    if (working < TownHallModule->GetMaxWorkingNumber(IData->buildingId) && working < opens.Count())
        UITipsMessage::Instance()->ShowTips(Format(Localized("{0}宜居度可提升协助人数"), opens[working]), workingNumberTransform);
}
void TownHallBuildingSelectItemUI::ClickProductPreview() {
    TownHallWindow::Instance()->Close();
    InputControlModule->AddLastBuildingObjectId(BuildingObjectId::TownHall);
    JumpTo::Building(IData->buildingId);
}

void TownHallUI::Open() {
    // Vitality is checked before the list opens, so the items load after the check.
    TownHallModule->CheckAllVitality();
    buildingSelectUI->OpenEach(TownHallModule->GetUnlockBuildingList(),
        [](const string& id, const Ref<TownHallBuildingSelectData>& entry) { entry->buildingId = id; });
}

// ---- what they add

void TownHallBuildingInfoUI::Open(Ref<TownHallBuildingInfoWindowParam> shown) {
    param = shown;
    const auto info = InfoOf(param->buildingId);
    title->ChangeText(info->BuildingName);
    buildingIcon->sprite = info->GetIcon();
    // The buff is already in percent, so 12.4 reads as 12; the share of a single animal further
    // down is a fraction and is multiplied by 100 first.
    addStack->ChangeText(Format(Localized("效率+{0}%"), RoundToInt(TownHallModule->GetBuffStage(param->buildingId))));
    const auto helpers = TownHallModule->GetSlotUnitList(param->buildingId);
    notObjectShow->SetActive(helpers.IsEmpty());
    animalInfoSelectUI->OpenEach(helpers, [&](const string& unitId, const Ref<TownHallAnimalInfoSelectData>& entry) {
        entry->unitId = unitId;
        entry->buildingId = param->buildingId;
    });
}
void TownHallAnimalInfoSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto row = AnimalModule->GetSceneUnitVO(IData->unitId);
    SetData(row->GetIcon());
    SetData(row->SceneUnitName);
    // Name and icon come from the config row, so they show even without animal data. Everything
    // else then falls back to empty text or zero, which also overwrites what a reused item showed
    // before.
    const auto animal = AnimalModule->GetAnimalData(IData->unitId);
    const auto talent = animal ? animal->GetAnimalTalentDataByLast(0) : nullptr;
    talentName->ChangeText(talent ? talent->TalentName : string());
    talentDesc->ChangeText(talent ? talent->TalentDesc : string());
    starInfo->UpdateStarInfo(animal ? animal->StarLevel() : 0);
    // One fraction drives both the bar and the text: 0.35 is passed to the bar as it is and reads
    // as 35%.
    const float share = animal ? animal->GetProduceToMagnification() : 0;
    scrollbar->Fill(share);
    produceLabel->ChangeText(Format(Localized("生产 {0}"), animal ? animal->GetProduce() : 0));
    addStack->ChangeText(Format(Localized("效率+{0}%"), RoundToInt(share * 100)));
}
void TownHallAnimalInfoSelectItemUI::ClickAnimalInfo() {
    if (IData) AnimalInfoWindow::ShowAnimal(IData->unitId);
}
