/*
 * Shows one friend with his tabs and pages, and lets the arrows leaf through the others.
 * ChangeAnimal looks him up, makes him the selected friend of AnimalModule, tells listeners if
 * asked to, and then sets up his figure, tabs and head. Pages ask AnimalModule for the friend, so
 * he must be selected there before any page is filled. While the open page is locked, tabs and
 * arrows do nothing.
 */
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "animals/Favorability.h"
#include "animals/FriendFigure.h"
#include "animals/OrderInfo.h"
#include "animals/StarInfo.h"
#include "config/units/SceneUnitCfg.h"
#include "core/Fresh.h"
#include "sound/AudioModule.h"
#include "graphics/Sprite.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/RedPointItem.h"
#include "ui/RedPointModule.h"
#include "ui/UIRarityColorSettings.h"

DESCRIBE(AnimalInfoTagSelectItemUI, PlaySelectItemUI, tagType);
DESCRIBE(AnimalInfoTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(AnimalInfoWindowSelectItemUI, BaseObject);
// The parts in parentheses may be absent from a layout, and the code tests them before use; the
// others are used without a test.
DESCRIBE(AnimalInfoUI, BaseObject, animalName, comprehensiveAbility, (tagTypeName), specialtyBuildingLabel, starInfo, detailsTag,
    animal, orderInfo, rightBtn, leftBtn, favorabilityInfo, attributeInfo, (infoHideObj), uiRarityColorItems, subViews,
    starRedPoints, favorability, (tagType), (tagTypeBg), (buildingBg), specialtyBuildingIcon, ClickRightBtn, ClickLeftBtn);

// ---- whom one can leaf through

static PerGame<List<Ref<AnimData>>> browseList;

/// Who has moved in since comes last; who has gone, or was another player's friend, is left out.
const List<Ref<AnimData>>& AnimalInfoWindow::UnlockAnim() {
    // The kept order wins over that of the module. With A, B, C kept and C, A, D living here, B is
    // dropped and D added, which gives A, C, D. The reference leads to the shared list, which the
    // next call may change.
    auto& animals = browseList.Get();
    const auto here = ModuleControl::AnimalModule->GetUnlockAnimlist();
    animals.RemoveWhere([&](auto& animal) { return !here.Contains(animal); });
    for (auto& animal : here) animals.AddOnce(animal);
    return animals;
}
// Takes the order as given; the next read strikes out those who are not here and appends those who
// are lacking.
void AnimalInfoWindow::UnlockAnim(const List<Ref<AnimData>>& animals) { browseList.Get() = animals; }

// ---- the window

void AnimalInfoWindow::Show(const Ref<AnimalInfoWindowParam>& param, bool hidesOthers) {
    // Has to be set before the window shows. OnClosed puts it back to true, so the choice holds
    // for this one opening.
    autoHideOtherWindow = hidesOthers;
    Show(param);
}
void AnimalInfoWindow::ShowAnimal(const string& unitId) {
    auto param = New<AnimalInfoWindowParam>();
    param->unitId = unitId;
    Instance()->Show(param);
}
void AnimalInfoWindow::OnClosed() {
    WindowOf::OnClosed();
    autoHideOtherWindow = true;
}
void AnimalInfoWindow::UpdateFavorabilityInfo() { Control()->orderInfo->UpdateFavorabilityInfo(); }

// ---- pages

void AnimalInfoTagSelectUI::OnClickActHandle(Ref<SelectItemUI> item) {
    // Leaves before the sound, so that a tap on the open tab, or on any tab of a locked page,
    // stays silent.
    if (AnimalInfoWindow::Instance()->IsLock() || item == SelectItem()) return;
    GameSelectUIAT::OnClickActHandle(item);
    AudioModule->PlayEffect(AudioKey::AnimalEncyclopedia_Click);
}

void AnimalInfoWindowSelectItemUI::OnEnable() {
    BaseObject::OnEnable();
    // A page follows a change of friend by overriding UpdateUiInfo. ChangeAnimal selects the
    // friend before it posts this event, so AnimalData already returns the new one.
    Listen(AnimalModule->AnimalEvent, AnimalEventName::UpdateAnialInfo_UI, {this, [this] { UpdateUiInfo(); }});
}
Ref<AnimData> AnimalInfoWindowSelectItemUI::AnimalData() const { return AnimalModule->GetSelectAnimData_UI(); }

// ---- the friend

void AnimalInfoUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(AnimalModule->AnimalEvent, AnimalEventName::UpdateAnialInfo_UI, {this, &AnimalInfoUI::CheckStarLevel});
}
void AnimalInfoUI::Open(Ref<AnimalInfoWindowParam> shown) {
    param = shown;
    if (infoHideObj) infoHideObj->SetActive(!param->onlyInfo);
    // Set before ChangeAnimal, which picks a tab at once: OnSelectTag is what brings up the page
    // for it.
    detailsTag->OnChangedSelectHandle = {Weak(this), &AnimalInfoUI::OnSelectTag};
    ChangeAnimal(false);
    // The arrows need somebody to lead to, and a friend who has a place in the list himself; a
    // stranger has none.
    const bool hasOthers = AnimalInfoWindow::UnlockAnim().Count() != 1 && AnimalModule->CheckIsUnlockAnimal(param->unitId);
    rightBtn->SetActive(hasOthers);
    leftBtn->SetActive(hasOthers);
}
void AnimalInfoUI::SetSelectAnimData() {
    animalNameId = param->unitId;
    selectAnimData = AnimalModule->GetAnimalData(param->unitId);
    if (selectAnimData) return;
    selectAnimData = New<AnimData>();    // a stranger is shown as he would begin
    selectAnimData->npcUnit = param->unitId;
}
void AnimalInfoUI::ChangeAnimal(bool isNeedUpdateUI) {
    SetSelectAnimData();
    // A stranger made by SetSelectAnimData is in no list, so his index is -1.
    selectIndex = AnimalInfoWindow::UnlockAnim().IndexOf(selectAnimData);
    AnimalModule->SetSelectAnimData_UI(selectAnimData);
    if (isNeedUpdateUI) AnimalModule->AnimalEvent->PostEvent(AnimalEventName::UpdateAnialInfo_UI);
    UpdateAnimalSpine(param->unitId);
    CheckStarLevel();
    UpdateColor(param->unitId);
}
void AnimalInfoUI::UpdateAnimalSpine(const string& npcUnit) {
    animal->Show(npcUnit);
    // The empty action is enough here, since choices are reported through OnChangedSelectHandle.
    detailsTag->Open(Action<int>());
    const bool canGrow = !param->onlyInfo && !SceneUnitCfg::Instance()->GetData(npcUnit)->IsNPC;
    const auto tabs = detailsTag->SelectList();
    // The first two tabs are for friends who can grow. The last one is decided afterwards by the
    // table of buffs, so with just two tabs that later rule settles the second.
    for (int i = 0; i < std::min(2, tabs.Count()); ++i) tabs[i]->entity->SetActive(canGrow);
    if (!tabs.IsEmpty()) tabs.Last()->entity->SetActive(AnimalAttributesbBuffInfoCfg::Instance()->HasData(npcUnit));
    starInfo->entity->SetActive(AnimalInfoCfg::Instance()->HasData(npcUnit));
    // Asked for after the tabs have been switched on or off, as the first entry decides which page
    // opens.
    const auto open = detailsTag->GetInteractableList();
    if (open.IsEmpty()) LogError("没有第一个tag");
    else detailsTag->SetSelectLoopIndex(open[0]->index);
}

void AnimalInfoUI::Step(int offset) {
    if (IsLock()) return;
    AudioModule->PlayEffect(AudioKey::Effect_Refresh);
    ChangeSelectAnimal(offset);
    ChangeAnimal(true);
}
void AnimalInfoUI::ChangeSelectAnimal(int offset) {
    const auto& animals = AnimalInfoWindow::UnlockAnim();
    if (animals.IsEmpty()) return;
    selectIndex = animals.IndexOf(selectAnimData) + offset;    // he may have got ahead of others meanwhile
    // Wraps at both ends: among three friends, 2 + 1 = 3 leads to 0, and 0 - 1 = -1 leads to 2.
    // Somebody not in the list starts from -1, so forward finds the first and back the last.
    if (selectIndex < 0) selectIndex = animals.Count() - 1;
    else if (selectIndex >= animals.Count()) selectIndex = 0;
    // A new parameter, so the one that the window was opened with keeps its friend.
    auto next = New<AnimalInfoWindowParam>();
    next->unitId = animals[selectIndex]->npcUnit;
    next->onlyInfo = param->onlyInfo;
    param = next;
}

void AnimalInfoUI::OnSelectTag(int index) {
    for (int i = 0; i < subViews.Count(); ++i) {
        // The page is switched on before it is filled. An index without a page hides them all.
        subViews[i]->entity->SetActive(i == index);
        if (i == index) subViews[i]->UpdateUiInfo();
    }
    UpdateShowInfo();
}
bool AnimalInfoUI::IsLock() const {
    const int page = detailsTag->LoopIndex();
    // With no tab chosen, or a tab that has no page, nothing is locked.
    return page >= 0 && page < subViews.Count() && subViews[page]->IsLock();
}

// ---- the head

void AnimalInfoUI::UpdateShowInfo() {
    const auto tab = detailsTag->SelectItemAT();
    // Before any tab is chosen, the head shows the attributes.
    const bool isAttribute = !tab || tab->tagType == AnimalInfoTag::Attribute;
    attributeInfo->SetActive(isAttribute);
    favorabilityInfo->SetActive(!isAttribute);
    starInfo->UpdateStarInfo(selectAnimData->starLevelUPCount);
    if (!isAttribute) return favorability->UpdateFavorability(selectAnimData->FavorabilityLevel());
    if (!AnimalInfoCfg::Instance()->HasData(animalNameId)) return;
    const auto row = AnimalInfoCfg::Instance()->GetData(animalNameId);
    if (tagType) tagType->sprite = row->GetTagSprit();
    if (tagTypeName) tagTypeName->ChangeText(row->GetTagName());
    if (tagTypeBg) tagTypeBg->color = row->GetAttributeColor();
    comprehensiveAbility->ChangeText(selectAnimData->GetAttributeValue(AnimalAttributeType::Comprehensive));
    specialtyBuildingLabel->ChangeText(row->GetSpecialtyBuildingName());
    if (buildingBg) buildingBg->color = row->GetBuildingTagColor();
    specialtyBuildingIcon->sprite = row->GetTalentIcon();
}
void AnimalInfoUI::CheckStarLevel() {
    // OnEnable starts listening on its own, so the event may come before Open has set a friend.
    if (!selectAnimData) return;
    UpdateShowInfo();
    // The path contains the friend's id, so the dots have to be pointed anew whenever he changes.
    for (auto& dot : starRedPoints) dot->SetRedPointPath(Format("{0}/{1}/StarUp", RedPath::AnimalStarLevelUp, animalNameId));
    animalName->ChangeText(selectAnimData->animalName());
}
void AnimalInfoUI::UpdateColor(const string& unitId) {
    for (auto& item : uiRarityColorItems) item->UpdateColorByUnit(unitId);
}
