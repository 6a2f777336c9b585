#pragma once
#include "animals/AnimalAttributeUI.h"
#include "ui/WindowOf.h"
#include "ui/lists/PlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

struct AnimData;
struct AnimalFishingAttributeGroupUI;
struct FriendFigure;
struct StarInfo;
struct TalentDescPanel;
struct UnitWorkStateUI;

/// Who may be chosen, how many of them, who is in the group already, and what for: that decides which of his strengths
/// stand beside a friend.
struct AnimalGroupSelectWindowParam : Object, IUIParam {
    void OnClosed() override { onClosed(); }
    int selectCount = 0, startSelectingIndex = -1;    // whom to show first; -1: nobody
    List<string> groupUnitList, unitList;
    string buildingId;    // where they shall work
    string gameId;        // BuiltInGameId::Expedition has a demand on its teams
    AnimalAttributeType attributeShowType{};
    Action<List<string>> onSelect;    // only when the player keeps his choice
    Action<> onClosed;
};

/// What a friend is gifted for; pale where it is of no use.
struct TalentIconUI : BaseObject, ModuleControl {
    void SetData(const string& unitId);
    void SetData(const string& unitId, const string& buildingId);
    void SetDataByCombineId(const string& unitId, const string& combineId);
    void SetCanUseLevel(int level) { inactiveMask->SetActive(level == 0); }
    Ref<Image> icon;
    Ref<Entity> inactiveMask;
};

/// A friend to choose.
struct AnimalSelectData : SelectItemData {
    string npcUnit;
};
struct AnimalSelect : PlaySelectItemUIAT<AnimalSelectData>, ModuleControl {
    void OnLoadData() override;
    void OnClick() override;
    void UpdateInfo();    // whether he is in the group, and where
    Ref<LocalizationLabel> animalAttributesValue, selectingIndex, fishingHelpTimesLabel;
    Ref<Image> bgImg, buildingIcon;
    Ref<StarInfo> starInfo;
    Ref<TalentIconUI> animalTalentIconUI;
    Ref<UnitWorkStateUI> unitWorkStateUI;
    Ref<Entity> selectStateMarks, buildingIconActive, fishingHelpTimesPanel;
private:
    string ValueText(const AnimData& animal) const;
};
struct ParticipateAnimalSelectUI : ScrollSelectUIAT<AnimalSelect, AnimalSelectData> {};

/// A place in the group.
struct ParticipateAnimalItem : BaseObject {
    void UpdateInfo(const Ref<AnimData>& animal);    // none: it is free
    Ref<Image> animalAvatar, animalRarityBg;
    Ref<Entity> info, nullTip;
};

/// Friends for a common task: a tap takes one in, the next one lets him go.
struct AnimalGroupUIControl : BaseObject, ModuleControl {
    void Open(Ref<AnimalGroupSelectWindowParam> data);
    void SaveGroup();
    void ClickUnitInfo();
    void ClickUnitInfoBook();
    void CheckGroupAnimal(const string& unitId);
    void ShowAgain();    // back from a friend's page: he may have grown
    int GetSelectingIndex(const string& unitId) const { return group.IndexOf(unitId) + 1; }    // 0: he is not in it
    const AnimalGroupSelectWindowParam& Param() const { return *param; }

    Ref<ParticipateAnimalSelectUI> animItemSelectUI;
    List<Ref<ParticipateAnimalItem>> selectAnimalItemList;
    List<Ref<AnimalAttributeUI>> strengths;
    Ref<LocalizationLabel> Title, titleLabel, levelLabel, animalAttributeLabel, groupNumberLabel, teamValueLabel;
    Ref<Entity> hint, hasUnitActive, animalAttribute;
    Ref<AnimalFishingAttributeGroupUI> fishingStrengths;
    Ref<FriendFigure> chosenFriend;
    Ref<StarInfo> starInfo;
    Ref<TalentDescPanel> talentDescPanel;
private:
    void CheckShowSelectedAnimal();
    void ShowTeamValue();
    void UpdateSelecting();
    void ShowStrengths(const Ref<AnimData>& animal);
    string ChosenUnit() const;
    Ref<AnimalGroupSelectWindowParam> param;
    List<string> group;
};
struct AnimalGroupSelectWindow : WindowOf<AnimalGroupSelectWindow, AnimalGroupUIControl, AnimalGroupSelectWindowParam> {
    bool NeedsParam() const override { return true; }
    void OnUnHide() override {
        WindowOf::OnUnHide();
        Control()->ShowAgain();
    }
    static void ShowWindow(const Ref<AnimalGroupSelectWindowParam>& param) { Instance()->Show(param); }
};
