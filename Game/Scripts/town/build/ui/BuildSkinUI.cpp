/*
 * Lists the looks that one building can wear and dresses it in the one tapped. BuildSkinUI on the
 * town screen and BuildSkinSelectWindow both hand their building to
 * BuildSkinSelectUIControl::OnShowing, which builds the list, marks the worn look and remembers
 * the building in selectingCellObject. A tap goes through OnSelectSkin to ChangeSkin, which either
 * changes the object in place or has PutOn make a new object with the same uid. After PutOn
 * selectingCellObject is the new object, so anything that runs later must read it from there.
 */
#include "town/build/ui/BuildSkinUI.h"
#include "config/town/BuildingObjectCfg.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "scene/TumbroSceneInput.h"
#include "sound/AudioModule.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellLayout.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"
#include "views/LevelSceneView.h"

DESCRIBE(BuildingSkinSelectItemUI, PlaySelectItemUI, skinImg, (lockShow));
DESCRIBE(BuildingSkinSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuildSkinSelectUIControl, BaseObject, buildingSkinSelectUI);
DESCRIBE(BuildSkinUI, BaseActiveEffectUI, BuildSkinSelectUI, closeBtn, listShowObj, listHideObj, OpenList, CloseList, CloseUI);

// ---- a look

static Ref<BuildingObjectSkinVO> SkinRow(const string& skinId) {
    auto skins = BuildingObjectSkinCfg::Instance();
    // Null stands for the plain look as well as for an id that the table lacks.
    return !skinId.empty() && skins->HasData(skinId) ? skins->GetData(skinId) : nullptr;
}
// A place outside the list falls back to the first text: with two texts, places -1 and 5 both give
// texts[0]. An empty list gives an empty string.
static string OneOf(const List<string>& texts, int place) {
    return texts.IsEmpty() ? string() : texts[place >= 0 && place < texts.Count() ? place : 0];
}

string BuildingSkinSelectData::Name() const {
    if (buildingSkinId.empty()) return BuildingObjectSceneInfoCfg::Instance()->GetData(buildingId)->BuildingName;
    const auto row = SkinRow(buildingSkinId);
    if (!row || row->SkinName.IsEmpty())
        return LogError("未找到建筑名：建筑Id: {0} 皮肤Id: {1}", buildingId, buildingSkinId), string();
    return Localized(OneOf(row->SkinName, peSkinIndex));
}
Ref<Sprite> BuildingSkinSelectData::icon() const {
    const auto row = SkinRow(buildingSkinId);
    return BuildingObjectSceneInfoCfg::Instance()
        ->GetData(buildingId)
        ->GetIcon(row ? OneOf(row->SkinIcon, peSkinIndex) : string());
}
bool BuildingSkinSelectData::isUnlock() const {
    // Looks that the object carries itself count as unlocked without asking the player's data; the
    // others, the plain one included, are asked about.
    return peSkinIndex >= 0 || ModuleControl::PlayerModule->HasBuildingSkin(buildingId, buildingSkinId);
}

void BuildingSkinSelectItemUI::OnLoadData() {
    PlaySelectItemUI::OnLoadData();
    SetData(IData->Name());
    skinImg->sprite = IData->icon();
    if (lockShow) lockShow->SetActive(!IData->isUnlock());
}

// ---- those of a building

List<Ref<BuildingSkinSelectData>> BuildSkinSelectUIControl::LooksOf(const CellObject& object) {
    // The configured skin list goes first, the skins of the object count when that list is empty,
    // and the plain look is added when both gave nothing. So the result has at least one entry,
    // and HasChoice can ask for more than one.
    List<Ref<BuildingSkinSelectData>> looks;
    auto add = [&](const string& skinId, int place) {
        auto look = looks.Add(New<BuildingSkinSelectData>());
        look->buildingId = object.buildingObjectId;
        look->buildingSkinId = skinId;
        look->peSkinIndex = place;
    };
    const auto& listed = object.ConfigData()->SkinList;
    for (auto& skinId : listed) add(skinId, -1);
    // These entries share the row's SkinId and differ by their place in SkinRes. With SkinRes {a,
    // b} and an object that carries both, the places are 0 and 1.
    if (const auto row = BuildingObjectSkinCfg::Instance()->GetVOByBuildingId(object.buildingObjectId); row && listed.IsEmpty())
        for (auto& name : object.Skins()) add(row->SkinId, row->SkinRes.IndexOf(name));
    if (looks.IsEmpty()) add("", -1);
    return looks;
}
bool BuildSkinSelectUIControl::HasChoice(const Ref<CellObject>& object) { return object && LooksOf(*object).Count() > 1; }

void BuildSkinSelectUIControl::OnShowing(const Ref<CellObject>& object) {
    selectingCellObject = object;
    if (!object) return;
    const auto looks = LooksOf(*object);
    // The handler is taken off while the list is filled and marked, and put back at the end.
    // Otherwise a mark set here could come back as a tap, and on a locked look OnSelectSkin would
    // call this method again.
    buildingSkinSelectUI->OnChangedIndex = {};
    buildingSkinSelectUI->Open(looks);
    const string worn = object->CurrentSkin();
    // The two kinds are compared differently: a look from the table by its skin id, one of the
    // object by its name in SkinRes.
    buildingSkinSelectUI->SetSelectIndex(looks.FindIndex([&](auto& look) {
        return look->peSkinIndex < 0 ? look->buildingSkinId == worn
                                     : OneOf(SkinRow(look->buildingSkinId)->SkinRes, look->peSkinIndex) == worn;
    }));
    buildingSkinSelectUI->OnChangedIndex = {Weak(this), &BuildSkinSelectUIControl::OnSelectSkin};
}
void BuildSkinSelectUIControl::OnSelectSkin(Ref<BuildingSkinSelectItemUI> item) {
    if (!item) return;
    if (item->GetIData()->isUnlock()) ChangeSkin(*item->GetIData());
    else OnShowing(selectingCellObject);    // the mark stays where it was
}

void BuildSkinSelectUIControl::ChangeSkin(const BuildingSkinSelectData& look) {
    // Kept in a local because PutOn puts another object into selectingCellObject.
    const auto object = selectingCellObject;
    const string skinId =
        look.peSkinIndex < 0 ? look.buildingSkinId : OneOf(SkinRow(look.buildingSkinId)->SkinRes, look.peSkinIndex);
    // Tapping the look that is already worn ends here, so it causes neither a new object nor a
    // save.
    if (!object || object->buildingSkinId == skinId) return;
    const bool isInHand = InputControlModule->GetPickUpCellObjects().Contains(object);
    // Outside create mode a building that is still under construction keeps its look. The refusal
    // comes before anything has been changed.
    if (!InputControlModule->IsCreateMode() && !PlayerModule->IsBuildingComplete(object->GetUId()))
        return TopMiddleMessage::Show("建筑施工中");
    // A look of the object itself is switched on the same object; one from the table needs a new
    // object.
    if (look.peSkinIndex >= 0) {
        InputControlModule->ChangeObjectSkin(object, skinId);
        object->OnSkinChangedHandler();
        if (!isInHand) object->SetActiveOutline(false);
    } else PutOn(skinId);
    if (isInHand) return;    // saved when it is put down
    // Reads the field and not the local: after PutOn the local is the old object, whose entity is
    // destroyed.
    SceneBuildModule->CheckSave(selectingCellObject);
    SceneBuildModule->SaveSceneBuildData();
}

/// A look with a template of its own. The new object has the old one's uid, so it is the same house: lived in, counted
/// and paid once.
void BuildSkinSelectUIControl::PutOn(const string& skinId) {
    const auto old = selectingCellObject;
    const bool isInHand = InputControlModule->GetPickUpCellObjects().Contains(old);
    auto dressed =
        SceneBuildModule->CreateDynamicCellObject(old->buildingObjectId, old->GetUId(), old->Point(), skinId, old->Offset());
    // Nothing has been touched yet, so when no object could be made the old one simply stays.
    if (!dressed) return;
    dressed->SetFlip(old->GetFlip());
    // A building in hand only changes places with the new one in the input. One that stands is
    // exchanged in the layout and the scene, the old one leaving before the new one with the same
    // uid and point comes in.
    if (isInHand) {
        dressed->UpdateToPosition();
        TumbroSceneInput::Instance()->SetPickUp(dressed);
    } else {
        SceneBuildModule->GetCellLayout(old->buildingType)->Remove(old);
        SceneBuildModule->CheckSave(dressed);
        SceneBuildModule->AddSceneCellObject(dressed);
    }
    old->SetActiveOutline(false);
    // The local reference outlives the entity, so the comparison below still works.
    old->entity->Destroy();
    selectingCellObject = dressed;
    // BuildSkinUI takes its building from this slot first, so leaving the old object there would
    // have it show a destroyed building.
    if (InputControlModule->GetChangeSkincCellObject() == old) InputControlModule->SetChangeSkincCellObject(dressed);
}

// ---- on the town screen

void BuildSkinUI::OnEnable() {
    BaseActiveEffectUI::OnEnable();
    const auto news = InputControlModule->InputControlEvent;
    // A change of building has to refill the list as well; the mode and movement events below just
    // decide whether the panel is seen.
    for (auto name : {InputControlEventName::ChangeSkingBuildingChanged, InputControlEventName::PickUpBuildingChanged})
        Listen(news, name, {Weak(this), &BuildSkinUI::OnPickUpBuildingChanged});
    Listen(news, InputControlEventName::PickUpBuildingMoveStateChanged, {Weak(this), &BuildSkinUI::UpdateIsActive});
    Listen(LevelSceneView::Instance()->OnMultipleSelectModeStateChanged, {Weak(this), &BuildSkinUI::UpdateIsActive});
    Listen(LevelSceneView::Instance()->OnMultipleEditModeStateChanged, {Weak(this), &BuildSkinUI::UpdateIsActive});
}
// Also chooses the building that UpDataShow and OnShow work on, so it has to run before them. A
// building marked for a new look wins if it can't be picked up. Otherwise exactly one picked
// building that is not being moved will do: with two in hand the choice is null and the panel
// stays away.
bool BuildSkinUI::OnUpdateIsActive(bool isActive) {
    selectSkinCellObject = InputControlModule->GetChangeSkincCellObject();
    const auto& picked = InputControlModule->GetPickUpCellObjects();
    const bool isFixed = selectSkinCellObject && !selectSkinCellObject->IsCanPickUp();
    if (!isFixed) selectSkinCellObject = picked.Count() == 1 && !InputControlModule->IsMoveingBuilding() ? picked[0] : nullptr;
    return BaseActiveEffectUI::OnUpdateIsActive(isActive) && !InputControlModule->IsMultipleSelectMode() &&
           BuildSkinSelectUIControl::HasChoice(selectSkinCellObject);
}
void BuildSkinUI::OnPickUpBuildingChanged() {
    UpdateIsActive();
    // If the panel has gone while its list was open, CloseList also forgets that the player had
    // opened it and tells the input module.
    if (IsOpen()) UpDataShow();
    else if (isShowListing) CloseList();
}
void BuildSkinUI::UpDataShow() {
    if (!selectSkinCellObject) return;
    BuildSkinSelectUI->OnShowing(selectSkinCellObject);
    closeBtn->SetActive(!selectSkinCellObject->IsCanPickUp());
}
void BuildSkinUI::OnShow() {
    BaseActiveEffectUI::OnShow();
    UpDataShow();
    // A building that can't be picked up shows its list at once. For one that can, the list opens
    // if the player has opened it before. ShowList is reached without OpenList or CloseList here,
    // so that memory is left as it was.
    if (!selectSkinCellObject || (selectSkinCellObject->IsCanPickUp() && !isOpenListSet)) ICloseList();
    else IOpenList();
}
void BuildSkinUI::ShowList(bool isShown) {
    AudioModule->PlayEffect("Left_Flip");
    listShowObj->SetActive(isShown);
    listHideObj->SetActive(!isShown);
    isShowListing = isShown;
}
void BuildSkinUI::OpenList() {
    isOpenListSet = true;
    IOpenList();
    InputControlModule->OnSkinUIStateChanged(true);
}
void BuildSkinUI::CloseList() {
    isOpenListSet = false;
    ICloseList();
    InputControlModule->OnSkinUIStateChanged(false);
}
void BuildSkinUI::CloseUI() {
    if (auto input = TumbroSceneInput::Instance()) input->CloseCellObjectSkinView();
}

// ---- in a window

void BuildSkinSelectWindow::OnShowing(Ref<IUIParam> param) {
    WindowOf::OnShowing(param);
    const auto data = As<BuildSkinSelectWindowData>(param);
    if (!data) return;
    Asset()->FindComponent<BuildSkinSelectUIControl>(true)->OnShowing(data->BuildingCellObject);
    OnCloseAction = data->OnClose;
}
void BuildSkinSelectWindow::OnClosed() {
    WindowOf::OnClosed();
    // The field is emptied before the action runs, so one showing runs it once, and an action that
    // opens the window again does not lose the new one.
    std::exchange(OnCloseAction, {})();
}
