/*
 * Puts the numbers behind fishing on screen for testing: what rod, line and ships give at first
 * and now, and what each helper and the whole team add. Choosing a tab picks the page with the
 * same testType, and loading a page reads all its figures afresh from FishingModule. A click on a
 * page opens the choice of helpers, and a button gives them back their turns. Both ways end in
 * OnLoadData, which is the only place where the figures are written.
 */
#include "fishing/windows/FishingFunctionTestWindow.h"
#include "animals/AnimData.h"
#include "animals/AnimalGroupSelectWindow.h"
#include "animals/AnimalModule.h"
#include "config/fishing/GearCfg.h"
#include "fishing/FishingModule.h"
#include "localization/LocalizationManager.h"
#include "progress/ObjectStateModule.h"
#include "ui/LocalizationLabel.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(FishingFunctionTest_AnimalSelectItemUI, PlaySelectItemUI, throwLabel, StrengthLabel, shipSpeedLabel, vitLabel);
DESCRIBE(FishingFunctionTest_AnimalSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingFunctionTestTagSelectItemUI, PlaySelectItemUI, testType);
DESCRIBE(FishingFunctionTestTagSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingFunctionTestViewSelectItemUI, PlaySelectItemUI, testType, animalSelectUI, throwDistanceLabel, strengthLabel,
    takeUpSpeedLabel, shipSpeedLabel, bonusSummarizeLabel, nobody, OnClickRecover);
DESCRIBE(FishingFunctionTestViewSelectUI, BaseGameSelectUIAT);
DESCRIBE(FishingFunctionTestUIControl, BaseWindowController, tagSelectUI, viewSelectUI);

using Attribute = AnimalAttributeType;

void FishingFunctionTestUIControl::Open() {
    FishingModule->SaveEquipmentStatus();    // away from the sea nobody has added it up
    // The pages are opened before the tabs, since choosing a tab looks for its page in
    // viewSelectUI.
    viewSelectUI->Open(Action<int>());
    tagSelectUI->Open(Action<int>());
    // Set before the first tab is selected, so that this selection already brings up its page. The
    // weak reference keeps the callback from holding the control alive.
    tagSelectUI->OnChangedIndex = {Weak(this), &FishingFunctionTestUIControl::OnChangedTag};
    tagSelectUI->SetSelectIndex(0);
}
void FishingFunctionTestUIControl::OnChangedTag(Ref<FishingFunctionTestTagSelectItemUI> tag) {
    // Paired by testType, so tabs and pages may stand in different orders. No tab, or a tab
    // without a page, gives -1 and leaves the current page in place.
    const int page = tag ? viewSelectUI->GetListAT().FindIndex([&](auto& one) { return one->testType == tag->testType; }) : -1;
    if (page >= 0) viewSelectUI->SetSelectIndex(page);
}

void FishingFunctionTest_AnimalSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    const auto animal = AnimalModule->GetAnimalData(IData->unitId);
    const auto level = animal->LevelVO();
    SetData(animal->GetIcon());
    SetData(Format("等级{0} 星级{1}", animal->Level(), animal->starLevelUPCount));
    // These three come straight from the animal's current level, not from the bonus that
    // FishingModule works out.
    throwLabel->ChangeText(Format("{0}%", level->LevelFishThrowDistance));
    StrengthLabel->ChangeText(Format("{0}%", level->LevelFishStrengthBroken));
    shipSpeedLabel->ChangeText(Format("{0}%", level->LevelFishShipSpeed));
    // Turns left, most turns, and vitality in brackets: "2/3(40)" is a friend with two of three
    // turns left and a vitality of 40.
    vitLabel->ChangeText(Format("{0}/{1}({2})", FishingModule->GetAnimalRemainHelpTimes(animal->npcUnit),
        FishingModule->GetAnimalCanHelpMaxTimes(animal->npcUnit), animal->GetVitality()));
}

void FishingFunctionTestViewSelectItemUI::OnLoadData() {
    PlaySelectItemUIAT::OnLoadData();
    animalSelectUI->OpenEach(FishingModule->GetHelpingAnimals(), [](auto& unitId, auto& entry) { entry->unitId = unitId; });
    // Stands in for the list when it has no entries.
    nobody->SetActive(FishingModule->GetHelpingAnimals().IsEmpty());
    // Each pair reads "first => now", so equal numbers on both sides mean that nothing has been
    // added.
    throwDistanceLabel->ChangeText(
        Format("{0} => {1}", FishingModule->GetInitThrowDistance(1), FishingModule->GetThrowDistance(1)));
    strengthLabel->ChangeText(Format("{0} => {1}", FishingModule->GetInitBrokenValue(), FishingModule->GetFishingLineStrength()));
    takeUpSpeedLabel->ChangeText(Format("{0} => {1}", FishingModule->GetInitTakeUpSpeed(), FishingModule->GetTakeUpSpeed()));
    // One line for each configured ship, owned or not, with its id in front to tell them apart.
    shipSpeedLabel->ChangeText(Join(FishingShipCfg::Instance()->ConfigList().Select([](auto& ship) {
        return Format("{0} {1} => {2}", ship->ShipId, FishingModule->GetShipInitSpeed(ship->ShipId),
            FishingModule->GetShipSpeed(ship->ShipId));
    }),
        "\n"));
    // Called with the same flag as on the page of friends, so the sums here can be held against
    // the ones the player sees.
    const auto bonus = [](Attribute type) { return FishingModule->GetAnimalBonusValue(type, true); };
    // Shows at most three decimals and drops closing zeros: 12.5 stays 12.5, and 3.14159 becomes
    // 3.142.
    bonusSummarizeLabel->ChangeText(Format("力量：{0:0.###}% 技巧：{1:0.###}% 速度：{2:0.###}%", bonus(Attribute::Power),
        bonus(Attribute::Skill), bonus(Attribute::Speed)));
}

void FishingFunctionTestViewSelectItemUI::OnClick() {
    PlaySelectItemUIAT::OnClick();
    // Changes the unlock state itself and not just this screen, so it still holds after the window
    // is closed.
    ObjectStateModule->SetUnlock(UnlockId::AnimalEncyclopedia, true);
    auto choice = New<AnimalGroupSelectWindowParam>();
    // No more friends can be picked than there are open seats; those who already help are handed
    // over as the current group.
    choice->selectCount = FishingModule->GetUnlockedAnimalSlotsCount();
    choice->startSelectingIndex = 0;
    choice->unitList = AnimalModule->GetUnlockPlayAnimList();
    choice->attributeShowType = Attribute::FishingComprehensive;
    choice->groupUnitList = FishingModule->GetHelpingAnimals();
    choice->onSelect = {this, &FishingFunctionTestViewSelectItemUI::OnTeamChosen};
    AnimalGroupSelectWindow::ShowWindow(choice);
}
void FishingFunctionTestViewSelectItemUI::OnTeamChosen(List<string> unitIds) {
    // One tired friend is enough to stop here, before the page is loaded again. Only the first is
    // named, by id: if the second and third of a team are tired, the message shows the second.
    if (const auto tired = unitIds.Where([](auto& id) { return !FishingModule->CheckIsAnimalCanHelp(id); }); !tired.IsEmpty())
        return TopMiddleMessage::Show(Format(Localized("{0}体力已耗尽"), tired[0]));
    OnLoadData();
}
void FishingFunctionTestViewSelectItemUI::OnClickRecover() {
    // The turns are reset before loading, because the helpers' entries read what is left while
    // they load.
    FishingModule->ResetAnimalHelpedTimes();
    OnLoadData();
}
