/*
 * Declares a developer's window made of two lists: a strip of tags, and pages that show figures
 * and the animals that help. FishingFunctionTestUIControl holds both lists and takes a chosen tag
 * in OnChangedTag. Tag entries and page entries carry the same enum, and each page has its own
 * list of animals inside it.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"
#include "ui/lists/GameSelectUIAT.h"
#include "ui/lists/PlaySelectItemUI.h"

struct LocalizationLabel;

ENUM(FishingFunctionTestType, None, EditAnimal);

/// A friend who helps, and by how much.
struct FishingFunctionTest_AnimalSelectData : SelectItemData {
    string unitId;
};
struct FishingFunctionTest_AnimalSelectItemUI : PlaySelectItemUIAT<FishingFunctionTest_AnimalSelectData>, ModuleControl {
    void OnLoadData() override;
    // In the test, vitLabel begins with the help times left over the most there can be, as in
    // "3/3(" for a rested animal with three.
    Ref<LocalizationLabel> throwLabel, StrengthLabel, shipSpeedLabel, vitLabel;
};
struct FishingFunctionTest_AnimalSelectUI
    : GameSelectUIAT<FishingFunctionTest_AnimalSelectItemUI, FishingFunctionTest_AnimalSelectData> {};

struct FishingFunctionTestTagSelectData : SelectItemData {};
struct FishingFunctionTestTagSelectItemUI : PlaySelectItemUIAT<FishingFunctionTestTagSelectData> {
    FishingFunctionTestType testType = FishingFunctionTestType::None;
};
struct FishingFunctionTestTagSelectUI : GameSelectUIAT<FishingFunctionTestTagSelectItemUI, FishingFunctionTestTagSelectData> {};

/// What rod, line and boats do by themselves, and with the helpers.
struct FishingFunctionTestViewSelectData : SelectItemData {};
struct FishingFunctionTestViewSelectItemUI : PlaySelectItemUIAT<FishingFunctionTestViewSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;    // other helpers, to see whether they still can
    // Gives spent help times back. The test then reads new texts from the same page, so the labels
    // have to be refreshed as part of this call.
    void OnClickRecover();
    FishingFunctionTestType testType = FishingFunctionTestType::None;
    Ref<FishingFunctionTest_AnimalSelectUI> animalSelectUI;
    // throwDistanceLabel holds two figures, and without helpers both are equal, as in "20 => 20".
    Ref<LocalizationLabel> throwDistanceLabel, strengthLabel, takeUpSpeedLabel, shipSpeedLabel, bonusSummarizeLabel;
    // Active while no animal helps.
    Ref<Entity> nobody;
private:
    void OnTeamChosen(List<string> unitIds);
};
struct FishingFunctionTestViewSelectUI : GameSelectUIAT<FishingFunctionTestViewSelectItemUI, FishingFunctionTestViewSelectData> {
};

struct FishingFunctionTestUIControl : BaseWindowController, ModuleControl {
    void Open();
    Ref<FishingFunctionTestTagSelectUI> tagSelectUI;
    Ref<FishingFunctionTestViewSelectUI> viewSelectUI;
private:
    void OnChangedTag(Ref<FishingFunctionTestTagSelectItemUI> tag);
};
/// For developers: the figures behind fishing. A button at sea opens it.
struct FishingFunctionTestWindow : WindowOf<FishingFunctionTestWindow, FishingFunctionTestUIControl> {};
