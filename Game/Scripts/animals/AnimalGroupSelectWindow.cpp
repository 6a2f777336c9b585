/*
 * Lets the player put together a team of animals for work, fishing, an expedition or a game. Open
 * takes the window's param, which says who may be chosen, how many and for what purpose, and fills
 * the list from it. A touch on a card runs through CheckGroupAnimal, which changes the group and
 * refreshes the cards, the slots and the team value; SaveGroup hands the group to the caller. The
 * friend touched last is a separate matter: his details are shown whether or not he is in the
 * team.
 */
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalInfoWindow.h"
#include "animals/AnimalModule.h"
#include "animals/FriendFigure.h"
#include "animals/StarInfo.h"
#include "animals/TalentDescPanel.h"
#include "config/town/BuildingObjectCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "fishing/FishingModule.h"
#include "fishing/windows/FishingFriends.h"
#include "minigames/MiniGameModule.h"
#include "outings/BuiltInGameModule.h"
#include "production/TownHallModule.h"
#include "production/views/UnitWorkStateUI.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"
#include "ui/UIColorSettings.h"
#include "ui/UIExtensionModule.h"
#include "ui/UIRarityColorSettings.h"

DESCRIBE(TalentIconUI, BaseObject, icon, inactiveMask);
DESCRIBE(AnimalSelect, PlaySelectItemUI, animalAttributesValue, selectingIndex, fishingHelpTimesLabel, bgImg, buildingIcon,
    starInfo, animalTalentIconUI, unitWorkStateUI, selectStateMarks, buildingIconActive, fishingHelpTimesPanel);
DESCRIBE(ParticipateAnimalSelectUI, BaseScrollSelectUIAT);
DESCRIBE(ParticipateAnimalItem, BaseObject, animalAvatar, animalRarityBg, info, nullTip);
DESCRIBE(AnimalGroupUIControl, BaseObject, animItemSelectUI, selectAnimalItemList, strengths, Title, titleLabel, levelLabel,
    animalAttributeLabel, groupNumberLabel, teamValueLabel, hint, hasUnitActive, animalAttribute, fishingStrengths, chosenFriend,
    starInfo, talentDescPanel, SaveGroup, ClickUnitInfo, ClickUnitInfoBook);

using Attribute = AnimalAttributeType;

// The cards ask the open window for its purpose and their place in the team, so its param must be
// set before a card loads.
static Ref<AnimalGroupUIControl> GroupControl() { return AnimalGroupSelectWindow::Instance()->Control(); }

void TalentIconUI::SetData(const string& unitId) {
    icon->sprite = AnimalInfoCfg::Instance()->GetData(unitId)->GetTalentIcon();
    // Level 1 holds when no building is named. The versions with a building or a combineId call
    // this one first and then replace the level with their own.
    SetCanUseLevel(1);
}
void TalentIconUI::SetData(const string& unitId, const string& buildingId) {
    SetData(unitId);
    SetCanUseLevel(TownHallModule->GetAnimalTalentLevelByBuilding(unitId, buildingId));
}
void TalentIconUI::SetDataByCombineId(const string& unitId, const string& combineId) {
    SetData(unitId);
    SetCanUseLevel(TownHallModule->GetAnimalTalentLevelByCombineId(unitId, combineId));
}

// ---- a friend to choose

string AnimalSelect::ValueText(const AnimData& animal) const {
    const auto type = GroupControl()->Param().attributeShowType;
    if (type == Attribute::Produce) return Format(Localized("生产：{0}"), animal.GetProduce());
    return Format(Localized("综合能力：{0}"), ToInt(animal.GetAttributeValue(Attribute::Comprehensive)));
}
void AnimalSelect::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto& purpose = GroupControl()->Param();
    const string& unitId = IData->npcUnit;
    const auto animal = AnimalModule->GetAnimalData(unitId);
    SetData(animal->animalName(), animal->GetIcon());
    animalAttributesValue->ChangeText(ValueText(*animal));
    bgImg->sprite = UIRarityColorSettings::GetSlot(animal->GetRarity());

    // The purpose decides what a card shows: the workplace and work state for work, the remaining
    // helps for fishing, the stars for anything else.
    const bool isForWork = purpose.attributeShowType == Attribute::Produce,
               isForFishing = purpose.attributeShowType == Attribute::FishingComprehensive;
    starInfo->entity->SetActive(!isForWork && !isForFishing);
    starInfo->UpdateStarInfo(animal->StarLevel());
    fishingHelpTimesPanel->SetActive(isForFishing);
    if (isForFishing)
        fishingHelpTimesLabel->ChangeText(
            Format("{0}/{1}", FishingModule->GetAnimalRemainHelpTimes(unitId), FishingModule->GetAnimalCanHelpMaxTimes(unitId)));

    // Stays empty when the window is not about work or the friend has no workplace, and the
    // building icon is hidden in both cases.
    const string workplace = isForWork ? TownHallModule->GetWorkingBuildingId(unitId) : string();
    unitWorkStateUI->entity->SetActive(isForWork);
    if (isForWork) unitWorkStateUI->SetData(animal);
    buildingIconActive->SetActive(!workplace.empty());
    if (!workplace.empty()) buildingIcon->sprite = BuildingObjectSceneInfoCfg::Instance()->GetData(workplace)->GetIcon();
    if (isForWork) animalTalentIconUI->SetData(unitId, purpose.buildingId);
    else animalTalentIconUI->SetData(unitId);
    UpdateInfo();
}
void AnimalSelect::UpdateInfo() {
    // A number above 0 is his place in the team; otherwise the marks are hidden.
    const int place = GroupControl()->GetSelectingIndex(IData->npcUnit);
    selectStateMarks->SetActive(place > 0);
    selectingIndex->ChangeText(place);
}
void AnimalSelect::OnClick() {
    PlaySelectItemUIAT::OnClick();
    const bool isForWork = GroupControl()->Param().attributeShowType == Attribute::Produce;
    // Returning here leaves the group as it is, so for work a friend who is not resting can
    // neither join nor leave by a touch. The other purposes do not ask for his work state.
    if (isForWork && AnimalModule->GetAnimalData(IData->npcUnit)->GetWorkingState() != UnitWorkState::Resting)
        return TopMiddleMessage::Show("他正忙着呢，做完再说。");
    GroupControl()->CheckGroupAnimal(IData->npcUnit);
}

void ParticipateAnimalItem::UpdateInfo(const Ref<AnimData>& animal) {
    info->SetActive(bool(animal));
    nullTip->SetActive(!animal);
    // An empty slot keeps its last picture, but info, switched off above, is what counts.
    if (!animal) return;
    animalAvatar->sprite = animal->GetIcon();
    animalRarityBg->color = animal->GetRareColor();
}

// ---- the window

void AnimalGroupUIControl::Open(Ref<AnimalGroupSelectWindowParam> data) {
    // Both param and group are set before the list is filled, since the cards read them while they
    // load.
    param = std::move(data);
    group = param->groupUnitList;
    auto units = param->unitList;
    // Team members whom the caller left out of unitList are added, so that they have a card and
    // can be taken out again. AddOnce keeps those in both lists from showing twice.
    for (auto& unitId : group) units.AddOnce(unitId);
    units.RemoveWhere([](auto& unitId) { return !AnimalModule->GetAnimalData(unitId); });    // who has not moved in yet
    // Work and fishing share the last title; an expedition has its own, whatever attribute it
    // shows.
    Title->ChangeText(param->gameId == BuiltInGameId::Expedition             ? Localized("谁一起去", "UI_Team_Walk")
                      : param->attributeShowType == Attribute::Comprehensive ? Localized("谁来跑这一场", "UI_Team_Title")
                                                                             : Localized("谁来帮忙", "UI_TownHall_Title"));
    hint->SetActive(units.IsEmpty());
    // Set before SetSelectIndex below, so that the first choice already reaches UpdateSelecting.
    animItemSelectUI->OnChangedIndex = {Weak(this), [this](Ref<AnimalSelect>) { UpdateSelecting(); }};
    animItemSelectUI->ResetIndex();    // else the list runs to whom he touched last time
    animItemSelectUI->OpenEach(units, [](auto& unitId, auto& entry) { entry->npcUnit = unitId; });
    // The index counts in the list as it is after adding and removing. With 5 friends, 4 picks the
    // last one, and 5 becomes -1, which chooses nobody.
    animItemSelectUI->SetSelectIndex(param->startSelectingIndex < units.Count() ? param->startSelectingIndex : -1);
    CheckShowSelectedAnimal();
}

void AnimalGroupUIControl::ShowAgain() {
    // Loads the cards afresh, because levels, stars or work may have changed meanwhile. The group
    // itself is kept, with the choices not yet saved.
    for (auto& friendly : animItemSelectUI->GetListAT()) friendly->OnLoadData();
    CheckShowSelectedAnimal();
    UpdateSelecting();
}

void AnimalGroupUIControl::CheckGroupAnimal(const string& unitId) {
    // Remove tells whether he was in the team, so one touch takes him out and the next puts him at
    // the end. The limit is checked only for joining: with a selectCount of 3 and three members, a
    // fourth is turned away, but any of the three can still leave.
    if (!group.Remove(unitId)) {
        if (group.Count() >= param->selectCount) {
            AudioModule->PlayEffect(AudioKey::AnimalSelect_TeamFull);
            return TopMiddleMessage::Show(Format(Localized("这里最多{0}位伙伴"), param->selectCount));
        }
        group.Add(unitId);
    }
    AudioModule->PlayEffect(AudioKey::AnimalSelect_Click);
    // More than the touched card can change: when the first of three leaves, the second becomes
    // number 1 and the third number 2.
    for (auto& friendly : animItemSelectUI->GetListAT()) friendly->UpdateInfo();
    CheckShowSelectedAnimal();
}
void AnimalGroupUIControl::CheckShowSelectedAnimal() {
    // The slots are fixed in number and shown up to selectCount. With a selectCount of 3 and two
    // members, the first two slots are filled, the third shows its empty tip and any further ones
    // are hidden.
    for (int i = 0; i < selectAnimalItemList.Count(); ++i) {
        selectAnimalItemList[i]->entity->SetActive(i < param->selectCount);
        selectAnimalItemList[i]->UpdateInfo(i < group.Count() ? AnimalModule->GetAnimalData(group[i]) : nullptr);
    }
    groupNumberLabel->ChangeText(Format(Localized("编队人数：{0}/{1}"), group.Count(), param->selectCount));
    ShowTeamValue();
}
/// What the team is worth; an expedition says what it takes.
void AnimalGroupUIControl::ShowTeamValue() {
    teamValueLabel->entity->SetActive(param->attributeShowType != Attribute::Produce);
    // Sums first and divides once, so less is lost to rounding: friends with 181 and 182 points
    // over the three attributes make 363 / 3 = 121, while dividing one by one would give 60 + 60 =
    // 120. It is not an average over the team, so another member with points raises it.
    int sum = 0;
    for (auto& unitId : group)
        if (const auto animal = AnimalModule->GetAnimalData(unitId))
            sum += animal->GetSpeed() + animal->GetSkill() + animal->GetPower();
    const int worth = sum / 3;
    if (param->gameId != BuiltInGameId::Expedition) return teamValueLabel->ChangeText(Format(Localized("综合能力：{0}"), worth));
    const int demand =
        MiniGameModule->DailyRewardIdCache.empty() ? MiniGameModule->GetLevelDemanValue() : MiniGameModule->GetDemandValue();
    // Reaching the demand exactly is enough for green: 120 of 120 is green, 119 is red. The colour
    // is advice, as SaveGroup does not look at it.
    const auto colour = worth < demand ? UIColorType::GeneralRedText : UIColorType::GeneralGreenText;
    teamValueLabel->ChangeText(
        Format(Localized("推荐综合能力：{0}/{1}"), UIColorSettings::Instance()->GetHTMLColorString(worth, colour), demand));
}

// ---- the friend who was touched last

string AnimalGroupUIControl::ChosenUnit() const {
    // Gives an empty string when nobody is chosen. UpdateSelecting and ClickUnitInfo both test for
    // that before they look him up.
    const auto chosen = animItemSelectUI->SelectDataAT();
    return chosen ? chosen->npcUnit : string();
}
// Runs when the chosen card changes and from ShowAgain. At most one of the three detail panels is
// on: talents for work, fishing strengths for fishing, the plain strengths for the rest.
void AnimalGroupUIControl::UpdateSelecting() {
    const string unitId = ChosenUnit();
    const auto animal = unitId.empty() ? nullptr : AnimalModule->GetAnimalData(unitId);
    hasUnitActive->SetActive(bool(animal));
    titleLabel->ChangeText(animal ? animal->animalName() : Localized("请选定动物"));
    const bool isForWork = param->attributeShowType == Attribute::Produce,
               isForFishing = param->attributeShowType == Attribute::FishingComprehensive;
    starInfo->entity->SetActive(bool(animal));
    talentDescPanel->entity->SetActive(animal && isForWork);
    animalAttribute->SetActive(animal && !isForWork && !isForFishing);
    fishingStrengths->entity->SetActive(animal && isForFishing);
    // Must stay behind the switches above. With an earlier return, the panels of the last friend
    // would remain when nobody is chosen.
    if (!animal) return;
    chosenFriend->Show(unitId, "normal_eager");
    levelLabel->ChangeText(Format(Localized("{0}级"), animal->Level()));
    starInfo->UpdateStarInfo(animal->StarLevel());
    if (isForWork) talentDescPanel->SetData(animal, false);
    else if (isForFishing) fishingStrengths->UpdateAnimalAttribute(animal);
    else ShowStrengths(animal);
}
void AnimalGroupUIControl::ShowStrengths(const Ref<AnimData>& animal) {
    static constexpr Attribute Shown[] = {Attribute::Power, Attribute::Speed, Attribute::Skill};
    // The bars take their attribute from Shown by position, so strengths may hold no more than
    // three, in the order power, speed, skill.
    for (int i = 0; i < strengths.Count(); ++i) {
        auto strength = AnimalAttributeData::Of(*animal, Shown[i]);
        strength->valueMax = 300;    // one measure for all: it shows who is stronger
        strengths[i]->SetData(strength);
    }
    animalAttributeLabel->ChangeText(
        Format(Localized("综合能力：{0}"), ToInt(animal->GetAttributeValue(Attribute::Comprehensive))));
}

void AnimalGroupUIControl::ClickUnitInfo() {
    if (const string unitId = ChosenUnit(); !unitId.empty()) AnimalInfoWindow::ShowAnimal(unitId);
}
void AnimalGroupUIControl::ClickUnitInfoBook() { UIExtensionModule->ShowWindow("AnimalEncyclopediaWindow"); }
void AnimalGroupUIControl::SaveGroup() {
    AudioModule->PlayEffect(AudioKey::AnimalSelect_Save);
    // The group goes out as it stands, even when it is empty or smaller than selectCount. The
    // callback runs before the window is told to close.
    std::exchange(param->onSelect, {})(group);    // once, however often it is pressed
    AnimalGroupSelectWindow::Instance()->Close();
}
